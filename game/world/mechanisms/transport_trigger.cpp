/*
 * Opens the transport window for a parked vehicle, with baggage and picture to suit its stage. The
 * stage is worked out from the stored repairs at each call and not kept, so an upgrade counts from
 * the next use. The window's fields are filled before the base class takes over the use.
 */
#include "game/world/mechanisms/transport_trigger.h"

#include "engine/core/log.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/world/mechanisms/mechanism_trigger.h"
#include "game/world/mechanisms/transport_ui.h"

REGISTER(Corvane::Inventory::TransportTrigger)

namespace Corvane::Inventory {

namespace {

// Slots, by stage.
constexpr uint32_t kBaggageOfBoat[] = {3, 4, 6};
constexpr uint32_t kBaggageOfATV[] = {4, 8, 10};

}  // namespace

int TransportTrigger::stage() const {
  // The boat's count includes the first repair, so 1 is stage 0 and 3 is stage 2. The ATV's
  // upgrades are stored apart and count from 0.
  const int upgrades = uniqueName() == kBoat  ? Stored::kBoatRepaired.get() - 1
                       : uniqueName() == kATV ? Stored::kATVUpgrade.get()
                                              : 0;
  // A boat not yet repaired gives -1, which becomes 0. This keeps the stage within the tables of
  // slots and the icons.
  return upgrades == 1 || upgrades == 2 ? upgrades : 0;
}

uint32_t TransportTrigger::ingredientSlots() const {
  if (uniqueName() == kBoat) return kBaggageOfBoat[stage()];
  return uniqueName() == kATV ? kBaggageOfATV[stage()] : static_cast<uint32_t>(baggageSize);
}

void TransportTrigger::onStart() {
  if (auto* saver = object().find<ObjectSaverLoader>()) saver->LoadBuiltObject(uniqueName());
  if (uniqueName() == kBoat) object().setActive(Stored::kBoatRepaired.get() > 0);
  if (uniqueName() == kATV) object().setActive(Stored::kATVRepaired.get() > 0);
}

void TransportTrigger::SetWindow() {
  craftingWindow = TransportUI::Instance.get();
  if (!craftingWindow) logWarning("Transport trigger in scene, but no Transport window found");
}

void TransportTrigger::OnTriggerUsed(Player* player) {
  // Fitted at each use: a boat whose stored repair has gone from 1 to 2 now gets 4 slots instead
  // of 3.
  if (craftingItemsCollection) craftingItemsCollection->Resize(ingredientSlots());
  if (TransportUI* window = TransportUI::Instance) {
    window->uniqueName = uniqueName();
    window->transport = transport;
    window->baggageSize = static_cast<int>(ingredientSlots());
    window->icon = std::array{icon1, icon2, icon3}[stage()];
    // The window switches this object off when an upgrade is opened.
    window->transportTrigger = &object();
    window->upgradeTrigger1 = upgradeTrigger1;
    window->upgradeTrigger2 = upgradeTrigger2;
  }
  if (uniqueName() == kBoat) showSeaBehindBag(true);
  CraftingLayoutTrigger::OnTriggerUsed(player);
}

void TransportTrigger::OnTriggerUnUsed(Player* player) {
  if (uniqueName() == kBoat) showSeaBehindBag(false);
  CraftingLayoutTrigger::OnTriggerUnUsed(player);
}

}  // namespace Corvane::Inventory
