/*
 * Turns the names that a tour uses into objects of the running scene, either as a pointer that may
 * be null or as a reference that throws.
 */
#include "player/tour/lookup.h"

#include <stdexcept>

#include "engine/core/scene.h"
#include "engine/widgets/label.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/slots/item_collection_slot_ui.h"

namespace {

constexpr std::string_view kCarried = "bag:";

// The first slot of the open bag that holds such an item.
Object* slotWith(const std::string& itemName) {
  // A name that is no item matches no slot, so the search ends with null.
  const auto wanted = parseEnum<ItemName>(itemName);
  for (auto* slot : findEvery<ItemCollectionSlotUI>()) {
    const bool isOfBag = slot->object().name().starts_with("Inventory ");
    if (isOfBag && wanted && slot->item() && slot->item()->ID() == static_cast<uint32_t>(*wanted))
      return &slot->object();
  }
  return nullptr;
}

}  // namespace

// The order decides between equal names: active objects first, then visible texts, then inactive
// objects.
Object* findNamed(const std::string& name) {
  if (name.starts_with(kCarried)) return slotWith(name.substr(kCarried.size()));
  if (Object* object = findObject(name)) return object;
  for (const Label* label : findEvery<Label>()) {
    if (label->isRunning() && label->text() == name) return &label->object();
  }
  return findObject(name, Inactive::Include);
}

Object& objectNamed(const std::string& name) {
  Object* object = findNamed(name);
  if (!object) throw std::runtime_error("there is no " + name);
  return *object;
}
