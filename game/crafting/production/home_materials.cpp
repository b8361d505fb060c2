/*
 * Fills the collection beside a bench with copies of the boxed items that its recipes use, and
 * takes out of the boxes whatever is moved away. The list is built anew each time a bench category
 * is chosen. The overrides that move a stack run the base class's move inside handOut, which
 * compares the counts before and after it and charges the difference to the stock. SwapOrMerge
 * only decides which kind of move it becomes.
 */
#include "game/crafting/production/home_materials.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/building/stock.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/production/production_rules.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(Corvane::Inventory::HomeMaterials)

namespace Corvane::Inventory {

namespace {

// Goes through recipesAt and needsOf, so a thing that only an unlearned recipe or a disabled
// pattern asks for does not count as used.
bool isUsedBy(const CraftingCategory& bench, uint32_t id) {
  for (const auto* recipe : recipesAt(bench)) {
    for (const auto& pattern : recipe->blueprintLayouts) {
      for (const auto& need : needsOf(pattern)) {
        if (need.kind->ID() == id) return true;
      }
    }
  }
  return false;
}

}  // namespace

void HomeMaterials::onCreate() {
  ItemCollectionBase::onCreate();
  EventManager::StartListening(GameEvents::kBenchCategoryChosen, this, &HomeMaterials::GetItemsFromBoxes);
}

void HomeMaterials::GetItemsFromBoxes() {
  // The old copies are cleared by RemoveUnits and not by handOut, so the boxes keep what these
  // stood for.
  for (const auto& copy : AllItems()) RemoveUnits(*copy, copy->currentStackSize);
  // Without a window or a chosen category this is null; then nothing is copied, the panel is
  // hidden and the collection shrinks to no slots.
  const auto* bench = CraftingWindowLayout::Instance ? CraftingWindowLayout::Instance->currentCategory.get() : nullptr;
  Items copies;
  for (const auto& box : Stock::forCrafting().boxes()) {
    for (const auto& item : box->items()) {
      if (item && bench && isUsedBy(*bench, item->ID())) copies.emplace_back(&item->CreateCopy());
    }
  }
  // Brings stacks of one kind together, while those of the same kind stay in the order of the
  // boxes.
  std::ranges::stable_sort(copies, {}, [](const auto& copy) { return copy->ID(); });
  setShown(panel, !copies.empty());
  Resize(static_cast<uint32_t>(copies.size()), true);
  SetItems(copies, true);
}

bool HomeMaterials::handOut(uint32_t slot, const std::function<bool()>& move) {
  if (!itemAt(slot)) return false;
  // Read before the move, as the slot may be empty after it. With 30 of a kind before and 18
  // after, 12 leave the boxes; a move that fails takes nothing.
  const uint32_t id = itemAt(slot)->ID(), before = GetItemCount(id);
  if (!move()) return false;
  Stock::forCrafting().takeFromBoxes(id, before - GetItemCount(id));
  return true;
}

// A stack that does not fit whole fills up the other one.
bool HomeMaterials::SwapOrMerge(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint) {
  if (!handler2 || !handler2->canPutItemsInCollection || !itemAt(slot1)) return false;
  const auto* there = handler2->itemAt(slot2);
  if (!there || CanMergeSlots(slot1, handler2, slot2)) {
    return ItemCollectionBase::SwapOrMerge(slot1, handler2, slot2, repaint);
  }
  // With 15 lying in a stack of at most 20, 5 go over. The min keeps the unsigned difference at 0
  // if the stack is already above its limit.
  const uint32_t room = there->maxStackSize - std::min(there->maxStackSize, there->currentStackSize);
  return UnstackSlot(slot1, handler2, slot2, room, repaint);
}

// Nothing comes in exchange: it would be gone with the window.
bool HomeMaterials::SwapSlots(uint32_t fromSlot, ItemCollectionBase* toCollection, uint32_t toSlot, bool repaint,
                              bool fireEvents) {
  if (!toCollection || toCollection->itemAt(toSlot)) return false;
  return handOut(fromSlot,
                 [&] { return ItemCollectionBase::SwapSlots(fromSlot, toCollection, toSlot, repaint, fireEvents); });
}

bool HomeMaterials::MergeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint,
                               bool fireEvents) {
  return handOut(slot1, [&] { return ItemCollectionBase::MergeSlots(slot1, collection2, slot2, repaint, fireEvents); });
}

bool HomeMaterials::MergeAddSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint,
                                  bool fireEvents) {
  return handOut(slot1,
                 [&] { return ItemCollectionBase::MergeAddSlots(slot1, collection2, slot2, repaint, fireEvents); });
}

bool HomeMaterials::UnstackSlot(uint32_t slot, ItemCollectionBase* toCollection, uint32_t toSlot, uint32_t amount,
                                bool repaint) {
  return handOut(slot, [&] { return ItemCollectionBase::UnstackSlot(slot, toCollection, toSlot, amount, repaint); });
}

}  // namespace Corvane::Inventory
