/*
 * Replaces a built piece of furniture with its improved successor. Open stores the opener's
 * window, the name and the item number, and OnWindowShown works out from them the next blueprint,
 * its heading and its needs. Upgrade finds the built thing by uniqueName, has its user let go,
 * lets BuildingAssistant build the successor and starts openSuccessor. That routine waits a
 * moment, closes both windows and uses the new thing, unless the old window has been closed
 * meanwhile.
 */
#include "game/crafting/improving/upgrade_dialog.h"

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "game/building/building_assistant.h"
#include "game/building/stock.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/crafting/table/crafting_table_trigger.h"
#include "game/inventory/items/item_shape.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(Corvane::Inventory::UpgradeDialog)

namespace Corvane::Inventory {

namespace {

constexpr float kSecondsUntilSuccessorOpens = 0.5f;

BuildingAssistant::Built builtUnder(const std::string& uniqueName) {
  // Null also stands for a missing BuildingAssistant, which lets CanUpgrade use Instance once a
  // thing has been found.
  if (!BuildingAssistant::Instance || uniqueName.empty()) return nullptr;
  for (const auto& built : BuildingAssistant::Instance->buildedItemsGO) {
    if (built->buildingItem->uniqueName == uniqueName) return built;
  }
  return nullptr;
}

// A box is known by its slots, a desk by its level.
std::string headingFor(const InventoryItemBase& target) {
  const Object& shape = ItemShape::of(target);
  const auto* box = shape.find<BoxTrigger>();
  const auto* desk = shape.find<CraftingTableTrigger>();
  // A box of size 12 puts 12 into the text; a thing that is neither box nor desk gives 0.
  const int number = box ? box->BoxSize : desk ? static_cast<int>(desk->level) : 0;
  return formatText(localisation().textOr(desk ? "Inventory/Upgrade_Title2" : "Inventory/Upgrade_Title", "{0}"),
                    {number});
}

}  // namespace

// Goes from the item to the blueprint that makes it, from there to the improved blueprint, and on
// to that one's product. A gap in the chain gives nullopt.
std::optional<int> UpgradeDialog::targetOf(int itemID) {
  const Blueprint* blueprint = blueprintMaking(static_cast<int>(BlueprintCategory::Furniture), itemID);
  const Blueprint* next = blueprint ? BuildingModel::improvementOf(*blueprint) : nullptr;
  return next ? std::optional(static_cast<int>(productOf(*next).ID())) : std::nullopt;
}

void UpgradeDialog::onCreate() {
  Instance = this;
  ItemListWindow::onCreate();
  if (upgradeButton) upgradeButton->tapped.add(this, &UpgradeDialog::Upgrade);
}

void UpgradeDialog::Open(Window* opener, const std::string& name, int id) {
  // The former opener must lose its handler, or closing it later would hide the dialog under the
  // new one.
  if (wndUI) wndUI->OnHide.remove(this);
  wndUI = opener;
  // Whoever lets go of a thing, or sees it smashed, has nothing to improve any more.
  if (wndUI) wndUI->OnHide.add(this, [this] { window()->Hide(); });
  uniqueName = name;
  itemID = id;
  window()->Show();
}

void UpgradeDialog::OnWindowShown() {
  // An item without an improvement leaves -1 here; when no blueprint makes that number, the dialog
  // hides again at once.
  itemIDNew = targetOf(itemID).value_or(-1);
  currentBlueprint = blueprintMaking(static_cast<int>(BlueprintCategory::Furniture), itemIDNew);
  if (!currentBlueprint) return window()->Hide();

  const Thing& target = productOf(*currentBlueprint);
  showText(title, headingFor(target));
  showText(description, currentBlueprint->hintLocalize());
  if (iconNow) iconNow->setSprite(ItemManager::database()->item(static_cast<int64_t>(itemID))->icon());
  if (iconNext) iconNext->setSprite(target.icon());
  listNeeds(needs(), [stock = Stock::forBuilding()](uint32_t id) { return stock.count(id); });
  if (upgradeButton) upgradeButton->setInteractive(CanUpgrade());
}

// The thing itself stands there already.
UpgradeDialog::Rows UpgradeDialog::needs() const {
  Rows rows = currentBlueprint->requiredItems;
  // If a recipe asks for the old box and 10 planks, only the planks are listed. currentBlueprint
  // must not be null here, which OnWindowShown ensures.
  std::erase_if(rows, [this](const auto& row) { return static_cast<int>(row.item->ID()) == itemID; });
  return rows;
}

bool UpgradeDialog::CanUpgrade() const {
  const auto built = builtUnder(uniqueName);
  return currentBlueprint && built && !BuildingAssistant::Instance->whyNotImprove(built);
}

void UpgradeDialog::Upgrade() {
  if (!CanUpgrade()) return;
  // Disabled at once, so that the button takes no second tap during the wait before the successor
  // opens.
  if (upgradeButton) upgradeButton->setInteractive(false);
  const auto built = builtUnder(uniqueName);

  // The survivor lets go of it, while its window stays until the new one opens.
  if (auto* trigger = built->buildingItemGO->find<TriggerBase>(); trigger && trigger->isUsed()) {
    // The flag is set before UnUse(), so that it already holds while the release is handled.
    if (auto* box = built->buildingItemGO->find<BoxTrigger>()) box->upgradeBox = true;
    if (auto* desk = built->buildingItemGO->find<CraftingTableTrigger>()) desk->upgradeBox = true;
    trigger->UnUse();
  }
  const auto successor = BuildingAssistant::Instance->ImproveBuildingItemGameObject(built);
  if (!successor) return;
  BuildingAssistant::Instance->ChangeInventoryTrigger(successor, true);
  if (wndUI) wndUI->lock();
  start(openSuccessor(successor->buildingItemGO));
}

// The Ref is passed by value so that the routine has its own across the wait, and it is tested
// afterwards in case the object is gone.
Routine UpgradeDialog::openSuccessor(Ref<Object> successor) {
  co_await realSeconds(kSecondsUntilSuccessorOpens);
  window()->Hide();
  // Whatever has closed the old window meanwhile is not followed by a new one.
  if (wndUI && !wndUI->isVisible()) co_return;
  // This has to follow the visibility check above, which could otherwise not tell this closing
  // from an earlier one.
  if (wndUI) wndUI->Hide();
  if (auto* trigger = successor ? successor->find<TriggerBase>() : nullptr) trigger->UseFromHere();
}

}  // namespace Corvane::Inventory
