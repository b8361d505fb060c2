/*
 * Decides on repairs, carries them out, prices them and shows the result. Two numbers of a thing
 * matter: repair is the percent lost for good, and durability() counts wear upwards, so
 * MaxDurability() minus durability() is what is left. A repair raises the first and lowers the
 * second.
 */
#include "game/crafting/improving/repair_rules.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"

namespace Corvane::Inventory {

namespace {

constexpr int kWhole = 100;  // percent

// With MaxDurability() 150, maxRepair 100, repair 5 and a step of 10 this is 150 * 85 / 100 =
// 127.5, cut to 127.
int strengthAfter(const InventoryItemBase& item, int step) {
  return item.MaxDurability() * (item.maxRepair - item.repair - step) / kWhole;
}

}  // namespace

bool gainsByRepair(const InventoryItemBase& item, int step) {
  // Both comparisons are strict: at repair 90, step 10 and maxRepair 100 the answer is no, since
  // nothing would be left of the thing.
  return item.repair + step < item.maxRepair && item.MaxDurability() - item.durability() < strengthAfter(item, step);
}

bool repairItem(InventoryItemBase& item, int step) {
  if (!gainsByRepair(item, step)) return false;
  // Worked out before repair grows, because strengthAfter subtracts the step itself and would
  // otherwise count it twice.
  const int strength = strengthAfter(item, step);
  item.repair += step;
  item.SetDurability(item.MaxDurability() - strength);
  return true;
}

uint32_t repairCost(uint32_t amount, float share, const InventoryItemBase& item) {
  // An amount of 10, a share of 0.5 and a condition of 0.75 cost 10 * 0.5 * 0.25 = 1.25, rounded
  // up to 2.
  const float worn = item.MaxDurability() > 0 ? clamp01(1 - item.DurabilityPercentage()) : 0;
  return static_cast<uint32_t>(std::ceil(share * static_cast<float>(amount) * worn));
}

void showChangeOf(InventoryItemBase& item) {
  if (item.itemCollection) item.itemCollection->Item(item.index).Repaint();
  const auto* worn = dynamic_cast<EquippableInventoryItem*>(&item);
  if (!worn || !worn->isEquipped()) return;
  // What was broken counts again from here on.
  item.SetDurability(item.durability());
  InventoryManager::EquipItemVisually();
  if (PlayerMainCharacterController::Instance) PlayerMainCharacterController::Instance->WeaponSwitch();
}

void showRepairBars(const InventoryItemBase& item, int step, const std::vector<Ref<Slider>>& bars,
                    const std::vector<Ref<Label>>& numbers) {
  const float lost = static_cast<float>(item.repair), lostAfter = static_cast<float>(item.repair + step);
  // Repair 10, step 10 and a condition of 0.55 give 10, 55, 20 and 80.
  const float percents[] = {lost, kWhole * clamp01(item.DurabilityPercentage()), lostAfter, kWhole - lostAfter};
  for (size_t bar = 0; bar < std::size(percents); ++bar) {
    if (bar < bars.size() && bars[bar]) bars[bar]->setPart(percents[bar] / kWhole);
    if (bar < numbers.size() && numbers[bar]) numbers[bar]->setText(fmt::format("{}%", std::nearbyint(percents[bar])));
  }
}

}  // namespace Corvane::Inventory
