/*
 * Mends a carried, equippable thing with a kit and uses up one unit of it. repairItem has to be
 * set before the window is shown, since OnWindowShown looks up the kit's kind from it. listThings
 * then filters what is carried, settles on a thing and has RepaintLayout draw it. A repair goes
 * through listThings again, so that list, kit count and button follow the change.
 */
#include "game/crafting/improving/repair_kit_ui.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/improving/repair_rules.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/player_deeds.h"
#include "quest_runtime/messages.h"

REGISTER(Corvane::Inventory::RepairKitUI)

namespace Corvane::Inventory {

namespace {

constexpr float kUsedUpAlpha = 0.4f;

}  // namespace

void RepairKitUI::onCreate() {
  Instance = this;
  ItemListWindow::onCreate();
  if (repairButton) repairButton->tapped.add(this, &RepairKitUI::Repair);
}

void RepairKitUI::OnWindowShown() {
  kit_ = repairItem ? ItemManager::database()->item(int64_t{repairItem->ID()}) : nullptr;
  currentItem = nullptr;
  listThings();
  PlayerDeeds::OpenedRepairKit();
}

void RepairKitUI::listThings() {
  const Items things = carried([this](const Thing& thing) {
    const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(&thing);
    return equippable && !equippable->extendBySlots && kit_ && std::ranges::count(kit_->mends, thing.category) > 0;
  });
  if (!currentItem && !things.empty()) {
    // The first thing that gains from a repair goes before one that is merely first in the list.
    // This runs only while nothing is chosen, so after a repair the same thing stays selected.
    const auto worn =
        std::ranges::find_if(things, [&](const auto& one) { return gainsByRepair(*one, incrementRepair); });
    currentItem = worn != things.end() ? *worn : things.front();
  }
  listToChoose(things, [this](Thing& chosen) {
    currentItem = &chosen;
    RepaintLayout();
    PlayerDeeds::ChoseForRepair(chosen.ID());
  });
  RepaintLayout();
}

bool RepairKitUI::CanRepair2() const {
  return currentItem && gainsByRepair(*currentItem, incrementRepair);
}

bool RepairKitUI::CanRepair() const {
  return CanRepair2() && repairItem && repairItem->currentStackSize > 0;
}

void RepairKitUI::Repair() {
  if (!CanRepair()) return;
  const Ref<Thing> mended = currentItem;
  const uint32_t id = mended->ID();
  // The full name is needed because the member repairItem hides the function. Its answer can be
  // ignored, as CanRepair has just asked gainsByRepair with the same step.
  Corvane::Inventory::repairItem(*mended, incrementRepair);
  // This comes before listThings, so that the repaint there counts one kit less and disables the
  // button when none is left.
  spendKit();
  showChangeOf(*mended);
  listThings();
  InventoryManager::PlaySound(repairAudioClip);
  QuestRuntime::sendComposite(this, QuestMessages::kRepaired + mended->name());
  PlayerDeeds::RepairedWithKit(id);
}

void RepairKitUI::spendKit() {
  if (repairItem->itemCollection) repairItem->itemCollection->RemoveUnits(*repairItem, 1);
}

void RepairKitUI::RepaintLayout() {
  mark([this](const Thing& thing) { return &thing == currentItem; });
  // Drawn ahead of the return below, so the number of kits shows even when there is nothing to
  // mend.
  showKit();
  setShown(details, currentItem);
  setShown(emptyPage, !currentItem);
  if (repairButton) repairButton->setInteractive(CanRepair());
  if (!currentItem) return;
  showText(repairItemName, currentItem->nameLocalize());
  if (repaireItemIcon) repaireItemIcon->setSprite(currentItem->icon());
  showOffer();
  showRepairBars(*currentItem, incrementRepair, slider, percent);
  showStats(statContainer, statPrefab, currentItem);
}

void RepairKitUI::showKit() {
  if (!repairKitSlot || !kit_) return;
  const uint32_t left = repairItem ? repairItem->currentStackSize : 0;
  showKind(*repairKitSlot, *kit_, std::to_string(left), left ? itemsAvailableColor : itemsNotAvailableColor);
  if (repairKitSlot->icon) repairKitSlot->icon->setAlpha(left ? 1 : kUsedUpAlpha);
}

void RepairKitUI::showOffer() {
  if (!restoreDescription || !loseDescription) return;
  const int lost = currentItem->repair + incrementRepair;
  // With repair at 10, a step of 10 and a condition of 0.55, lost is 20 and gain is 80 - 55, shown
  // as +25%.
  const float gain = static_cast<float>(100 - lost) - 100 * clamp01(currentItem->DurabilityPercentage());
  restoreDescription->setParameter("restoreDurability", fmt::format("+{}%", std::nearbyint(gain)));
  loseDescription->setParameter("CategoryName", currentItem->categoryNameLocalize());
  loseDescription->setParameter("loseDurability", fmt::format("{}%", lost));
  // CanRepair2 leaves the kit out of account, so the text still offers a repair when only the kits
  // have run out.
  restoreDescription->setTerm(CanRepair2() ? "Inventory/RepairKitRestore_Text" : "Inventory/NonRepair_Text");
  loseDescription->setTerm(CanRepair2() ? "Inventory/RepairKitLose_Text" : "Inventory/MaxDurability_Text");
}

}  // namespace Corvane::Inventory
