/*
 * Decides whether a gesture or a mouse button with its key fits a configured slot action, and
 * loads the settings that hold these actions.
 */
#include "game/inventory/slots/inventory_action_input.h"

#include <stdexcept>

#include "engine/content/content.h"
#include "engine/widgets/controls/pointer.h"

REGISTER(Framework::Inventory::InventorySettingsDatabase)

namespace Framework::Inventory {

bool InventoryActionInput::AllPressed(MobileUIActions actionPerformed, EventType eventUsed,
                                      const PointerEvent* data) const {
  // All skips the check of the phase, and None never matches. Otherwise the phase has to be the
  // configured one.
  if (eventUsed != EventType::All && (eventUsed == EventType::None || eventUsed != eventType)) return false;
  const bool byGesture = input().isTouchScreen() || alwaysTriggerMobileActions;
  return (byGesture && mobileAction == actionPerformed) || FitsButton(data);
}

bool InventoryActionInput::FitsButton(const PointerEvent* data) const {
  return data && data->button == button && (keyCode == Key::None || input().isDown(keyCode));
}

InventorySettingsDatabase& InventorySettingsManager::database() {
  auto* found = loadAsset<InventorySettingsDatabase>("inventory/settings");
  // Callers get a reference and need no null check, since a missing asset throws here.
  if (!found) throw std::runtime_error("content/inventory/settings.json is missing");
  return *found;
}

}  // namespace Framework::Inventory
