/*
 * Spares the wearer of listed headgear from an area's radiation, and opens the bank's window where
 * the scene has one.
 */
#include "game/npcs/small_inventory_parts.h"

#include "engine/core/scene.h"
#include "engine/widgets/label.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/known_stats.h"

REGISTER(Corvane::Inventory::AreaStatAffectorExtention)
REGISTER(Corvane::Inventory::BankObject)
REGISTER(Corvane::Inventory::AttackDialog)
REGISTER(Corvane::Inventory::BagsSaverLoader)

namespace Corvane::Inventory {

void AreaStatAffectorExtention::ChangeStat(IStat& statToChange, const Vector3& place, float amount) {
  const InventoryItemBase* onHead = InventoryManager::GetCurrentEquippableItem(EquipmentName::Head, 0);
  // Compares by ID, so another piece of the same kind counts too; a bare head matches no row.
  const auto isWorn = [onHead](const ItemRow& row) { return onHead && row.item && row.item->ID() == onHead->ID(); };
  if (stat == KnownStats::statRadiation.get() && std::ranges::any_of(excludEquippableItems, isWorn)) return;
  AreaStatAffector::ChangeStat(statToChange, place, amount);
}

void BankObject::ShowWindow() {
  const Object* window = findObject("BankWindow");
  // With no such object, or no BankUI on it, nothing is opened, and OnTriggerUsed then releases
  // the trigger.
  if (const auto* bank = window ? window->find<Framework::Inventory::BankUI>() : nullptr) open(*bank);
}

}  // namespace Corvane::Inventory
