/*
 * Runs the repair window and the popup that confirms a payment. Opening it turns repair mode on
 * and builds the tabs; the tab that is switched on builds the list, and the line that is switched
 * on becomes chosen_. From that line UpdateWnd makes a new RepairOffer and draws the condition,
 * the materials and the gold price from it. The popup works on its own copy of the offer, and
 * after a payment it raises UPDATE_REPAIR_BUILDING_WND, which leads back to UpdateWnd.
 */
#include "game/building/windows/repair_building_wnd_controller.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/maths/rounding.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/building/building_assistant.h"
#include "game/building/building_events.h"
#include "game/building/stock.h"
#include "game/building/windows/building_resource_controller.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/ui/helpers/button_keys.h"

REGISTER(RepairEntry)
REGISTER(ConfirmRepairBuildingWndController)
REGISTER(RepairBuildingWndController)

namespace {

constexpr int kWornAt = 50;  // percent

// A group with nothing built gets the largest float, so it comes last when the most worn line is
// looked for.
float conditionOf(const Object* line) {
  const BuildingItems& items = line->find<RepairEntry>()->items;
  return items.empty() ? std::numeric_limits<float>::max() : RepairOffer::GetRealDurabilityPercent(items);
}

}  // namespace

std::string ConstructionLevel::title() const {
  return localisation().textOr("Building_Popup/" + _title, _title);
}

void RepairEntry::FillInf(BuildingItems group, const std::string& picture, const std::string& name) {
  // Set first, because showCondition reads the items and not the arguments.
  items = std::move(group);
  icon->setSprite(picture);
  title->setText(name);
  showCondition();
}

void RepairEntry::showCondition() {
  durability->object().setActive(!items.empty());
  // The slider wants a part of one, so 75 percent becomes 0.75.
  durability->setPart(RepairOffer::GetRealDurabilityPercent(items) / 100);
}

void ConfirmRepairBuildingWndController::FillInf(const RepairOffer& offer, PriceType type) {
  offer_ = offer;
  priceType = type;
  object().setActive(true);
  const int newDurability = offer.points(type);
  newDurabilityText->setText(fmt::format("+{}%", newDurability));
  // When the payment would add nothing, the popup shows "+0%" and has no button to confirm with.
  confirmBtn->object().setActive(newDurability > 0);
  ButtonKey::rest(*confirmBtn, type == PriceType::Gold);
}

// Swaps the offer but keeps the chosen way of paying. The test matters, since FillInf activates
// the popup and would open it by itself.
void ConfirmRepairBuildingWndController::follow(const RepairOffer& offer) {
  if (object().active()) FillInf(offer, priceType);
}

void ConfirmRepairBuildingWndController::ConfirmRepair() {
  if (BuildingAssistant::Instance->RepairBuiltItems(offer_, priceType))
    InventoryManager::PlaySound(BuildingAssistant::Instance->placeSound);
  // Closed before the event goes out, so that the follow call in UpdateWnd finds it inactive and
  // does not fill it again. Both steps run after a refused repair too; only the sound depends on
  // success.
  OnCloseBtnClick();
  EventManager::TriggerEvent(BuildingEvent::UPDATE_REPAIR_BUILDING_WND);
}

void RepairBuildingWndController::onCreate() {
  EventManager::StartListening(BuildingEvent::UPDATE_REPAIR_BUILDING_WND, this,
                               &RepairBuildingWndController::UpdateWnd);
}

// Raiders strike on while the window is open.
void RepairBuildingWndController::onFrame() {
  // Equality of floats is enough here: both come from conditionOf, and unchanged items give the
  // same number. UpdateWnd stores the new value, so a change is handled once.
  if (!chosen_ || conditionOf(&chosen_->object()) == toldCondition_) return;
  // Ruined furniture has no place in the list, so the list must be built anew. The lines for walls
  // stay, and redrawing the chosen one will do.
  const bool isRubble = std::ranges::any_of(chosen_->items, [](const auto& item) {
    return item->isRuined() && buildingTypeOf(*item->BuildingInventoryItem()) == BuildingType::Furniture;
  });
  isRubble ? SelectBuildingType(BuildingType::Furniture) : UpdateWnd();
}

void RepairBuildingWndController::RepairSomeFurniture(std::shared_ptr<BuildingItem> bi) {
  if (!BuildingAssistant::Instance || BuildingAssistant::Instance->isBuildingMode) return;
  // Must be set before the tabs are filled, because the furniture list looks for this item to
  // switch its line on.
  currBuildingItem = std::move(bi);
  BuildingAssistant::Instance->isRepairMode = true;
  object().setActive(true);
  FillBuildingTypeContainer(currBuildingItem ? BuildingType::Furniture : BuildingType::Building);
}

void RepairBuildingWndController::OnCloseBtnClick() {
  // The popup has its own active state and would otherwise still be open when the window is next
  // shown.
  repairConfirmWnd->OnCloseBtnClick();
  object().setActive(false);
}

// Repair mode ends here and not in the close handler, so it also ends when something else disables
// the window.
void RepairBuildingWndController::onDisable() {
  currBuildingItem = nullptr;
  if (BuildingAssistant::Instance) BuildingAssistant::Instance->isRepairMode = false;
}

void RepairBuildingWndController::FillBuildingTypeContainer(BuildingType opened) {
  clearChildren(buildingTypeGroup->object());
  // No tab is on while they are being made, so the group has to permit that until the loop is
  // done.
  buildingTypeGroup->setAllowsNone(true);
  for (const BuildingInventoryType& type : object().findAbove<BuildingUIController>()->buildingTypes) {
    Toggle& tab = instantiate(*buildingTypePrefab, &buildingTypeGroup->object());
    tab.object().setName(textOf(type.type) + "Tab");
    tab.object().findBelow<Translation>()->setTerm(type.titleLocKey());
    tab.setGroup(buildingTypeGroup);
    tab.changed.add(this, [this, kind = type.type](bool value) {
      if (value) SelectBuildingType(kind);
    });
    // Comes after the listener is added, since it is the change to on that fills the list through
    // SelectBuildingType.
    if (type.type == opened) tab.setOn(true);
  }
  buildingTypeGroup->setAllowsNone(false);
}

void RepairBuildingWndController::SelectBuildingType(BuildingType buildingType) {
  clearChildren(entries->object());
  // Its line has just been cleared away. The null also lets the test below see whether the filling
  // has chosen a line itself.
  chosen_ = nullptr;
  entries->setAllowsNone(true);
  buildingType == BuildingType::Furniture ? FillFurnitureItemsContainer() : FillConstructionLevelsContainer();
  const auto& lines = entries->object().children();
  // If no line was asked for, the most worn one is taken: of 80, 35 and a level with nothing
  // built, the 35. Switching it on sets chosen_ through the listener in addEntry.
  if (!chosen_ && !lines.empty()) (*std::ranges::min_element(lines, {}, conditionOf))->find<Toggle>()->setOn(true);
  entries->setAllowsNone(false);
  emptyFurnitureText->setActive(lines.empty());
  UpdateWnd();
}

void RepairBuildingWndController::FillConstructionLevelsContainer() {
  for (const ConstructionLevel& level : constructionLevelList) {
    // Fetched again for each level, because the walls of other levels are erased from this list
    // and the rest is moved into the line.
    BuildingItems walls = BuildingAssistant::Instance->BuildingDataModel->GetAllConstructions();
    std::erase_if(walls, [&](const auto& wall) { return wall->BuildingInventoryItem()->level != level.level; });
    // Counted before the move below empties the list. A level without walls keeps its line and
    // shows 0.
    const size_t count = walls.size();
    Object& line = addEntry(std::move(walls), level.icon, level.title()).object();
    line.setName(level._title);
    line.find<RepairEntry>()->countItems->setText(std::to_string(count));
  }
}

// What needs it most comes first. Rubble is cleared away, not mended.
void RepairBuildingWndController::FillFurnitureItemsContainer() {
  BuildingItems furniture = BuildingAssistant::Instance->BuildingDataModel->GetBuiltFurniture();
  std::ranges::stable_sort(furniture, {}, [](const auto& item) { return item->durabilityPercent(); });
  for (const auto& item : furniture) {
    if (!item->canBeRuined() || item->isRuined()) continue;
    const auto& kind = *item->BuildingInventoryItem()->resultItems.front().item;
    Toggle& line = addEntry({item}, kind.icon(), kind.nameLocalize());
    line.object().setName(item->blueprintName);
    // Chooses the item the window was opened for, which keeps SelectBuildingType from picking the
    // most worn one.
    if (item == currBuildingItem) line.setOn(true);
  }
}

Toggle& RepairBuildingWndController::addEntry(BuildingItems group, const std::string& picture,
                                              const std::string& name) {
  RepairEntry& entry = instantiate(*entryPrefab, &entries->object());
  entry.FillInf(std::move(group), picture, name);
  Toggle& toggle = *entry.object().find<Toggle>();
  toggle.setGroup(entries);
  // The listener belongs to the toggle on the entry's own object, so the captured reference lives
  // as long as it is needed. The line being switched off is ignored; the one switched on replaces
  // it.
  toggle.changed.add(this, [this, &entry](bool value) {
    if (!value) return;
    chosen_ = &entry;
    UpdateWnd();
  });
  return toggle;
}

void RepairBuildingWndController::UpdateWnd() {
  addGoldText->setText(std::to_string(halfToEven(GameManager::Instance->gold())));
  // With no line chosen the main part is hidden, but the gold above has already been brought up to
  // date.
  mainPart->setActive(chosen_);
  if (!chosen_) return;
  chosen_->showCondition();
  toldCondition_ = conditionOf(&chosen_->object());
  offer_ = RepairOffer(chosen_->items);
  FillMainPart();
  repairConfirmWnd->follow(offer_);
}

void RepairBuildingWndController::FillMainPart() {
  const int percent = RepairOffer::GetDurabilityPercent(offer_.items);
  const bool isBuilt = !offer_.items.empty();
  title->setText(upperCase(chosen_->title->text()));
  mainIcon->setSprite(chosen_->icon->sprite());
  const std::string condition =
      localisation().textOrTerm(isBuilt ? "Building_Popup/Durability" : "Building_Popup/NoneBuilt");
  durabilityText->setText(replaced(condition, "{durability}", std::to_string(percent)));
  durablityImage->setFill(static_cast<float>(percent) / 100);
  // Exactly 50 still gets wornColour; soundColour begins at 51.
  durablityImage->setColour(percent > kWornAt ? soundColour : wornColour);

  // Three cases: with nothing built both the note and the buttons are hidden, at 100 only the note
  // shows, and below 100 only the buttons.
  const bool isWorn = isBuilt && percent < 100;
  repairNotNessText->setActive(isBuilt && !isWorn);
  repairInfContBtns->setActive(isWorn);
  // Done before the return, so that the materials of the line chosen earlier do not linger.
  clearChildren(*resourcesContainer);
  if (!isWorn) return;
  for (const auto& [item, amount] : offer_.requiredResources) {
    // Amounts can be fractions and are rounded up, so 2.3 asks for 3. What is owned is capped at
    // that: 10 in the bag are passed on as 3.
    const int needed = roundedUp(amount);
    const int owned = static_cast<int>(Stock::inBag().count(item->ID()));
    instantiate(*requiredResource, resourcesContainer).FillItemInfo(*item, needed, std::min(owned, needed));
  }
  repairForResouresBtn->setInteractive(offer_.hasSomeOfEach());
  const int gold = towardZero(GameManager::Instance->gold());
  // With a price of 120, 250 gold reads "120/120" and 45 reads "45/120". Part of a coin is
  // dropped.
  repairPriceText->setText(fmt::format("{}/{}", std::min(gold, offer_.requiredGold), offer_.requiredGold));
}

// Nothing is paid here; that waits for ConfirmRepair in the popup.
void RepairBuildingWndController::RepairForResources() {
  repairConfirmWnd->FillInf(offer_, RepairOffer::PriceType::Resources);
}

void RepairBuildingWndController::RepairForGold() {
  // Only an empty purse leads to the store. Less gold than the full price still opens the popup,
  // which shows how far it gets.
  if (GameManager::Instance->gold() <= 0) return AddGold();
  repairConfirmWnd->FillInf(offer_, RepairOffer::PriceType::Gold);
}

void RepairBuildingWndController::AddGold() {
  GameManager::Instance->OpenStore("Bagpack", "coins");
}
