/*
 * Lists carried equippables that are not ranged weapons and have extendBySlots unset, and shows
 * the chosen one with its stats. OnWindowShown builds the list and picks its first thing; a tap on
 * another changes currentItem, and RepaintLayout draws the whole window from that one field.
 */
#include "game/crafting/improving/upgrade_ui.h"

#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"

REGISTER(Corvane::Inventory::UpgradeUI)

namespace Corvane::Inventory {

void UpgradeUI::onCreate() {
  Instance = this;
  ItemListWindow::onCreate();
  if (upgradeButton) upgradeButton->tapped.add(this, &UpgradeUI::Upgrade);
}

void UpgradeUI::OnWindowShown() {
  const Items things = carried([](const Thing& thing) {
    const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(&thing);
    return equippable && !equippable->extendBySlots && thing.weaponType != WeaponType::Range;
  });
  // With nothing to list, currentItem is null: the name goes blank, the icon is hidden and the
  // button is disabled.
  currentItem = things.empty() ? nullptr : things.front();
  listToChoose(things, [this](Thing& chosen) {
    currentItem = &chosen;
    RepaintLayout();
  });
  RepaintLayout();
}

void UpgradeUI::RepaintLayout() {
  // Compared by address, so of two equal things just the chosen one is marked.
  mark([this](const Thing& thing) { return &thing == currentItem; });
  showText(upgradeItemName, currentItem ? currentItem->nameLocalize() : "");
  setShown(upgradeItemIcon, currentItem);
  if (upgradeItemIcon && currentItem) upgradeItemIcon->setSprite(currentItem->icon());
  showStats(statContainer, statPrefab, currentItem);
  if (upgradeButton) upgradeButton->setInteractive(CanUpgrade());
}

void UpgradeUI::Upgrade() {
  if (!CanUpgrade()) return;
  RepaintLayout();
  InventoryManager::PlaySound(repairAudioClip);
}

}  // namespace Corvane::Inventory
