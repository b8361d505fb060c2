/*
 * Runs the main window of building mode: a row of tabs, the cards of the open tab and a line of
 * hints. Enabling it fills the tabs and lights the first one, whose toggle event opens the tab in
 * the assistant and fills the cards. Choosing a card puts its blueprint in the assistant's hand.
 * Events lead the other way and relight a card, refresh prices or rebuild the cards when the
 * furniture changes. The assistant holds the current tab and blueprint, so an open window cannot
 * do without it.
 */
#include "game/building/windows/building_wnd_controller.h"

#include <fmt/format.h>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/building/building_assistant.h"
#include "game/building/building_events.h"
#include "game/building/windows/building_camera_controller.h"
#include "game/building/windows/building_hints.h"
#include "game/building/windows/building_resource_controller.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/event_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/input_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/ui/hud/status.h"

REGISTER(InventoryTypeToggleController)
REGISTER(InventoryToggleController)
REGISTER(BuildingWndController)

using Blueprint = CraftingBlueprint;

namespace {

std::string groundOf(const Blueprint& blueprint) {
  using enum Blueprint::ConstructionTypes;
  const auto text = [](const char* term) { return localisation().textOrTerm(std::string("Building_Popup/") + term); };
  if (blueprint.needConstructionType == Ground) return text("GROUND");
  if (blueprint.needConstructionType == GroundOrFloor) return text("GROUND_OR_FLOOR");
  if (blueprint.needConstructionType != Floor) return "";
  // A level below 1 is shown as 1, so 0 and 1 read alike, while 2 gives 2. Ground types not named
  // above leave the line empty.
  return replaced(text("FLOOR_{0}_LVL"), "{0}", std::to_string(std::max(blueprint.needConstructionLevel, 1)));
}

}  // namespace

void InventoryTypeToggleController::FillItemInfo(const BuildingInventoryType& type) {
  buildingType = type;
  object().setName(textOf(type.type) + "Tab");
  title->setTerm(type.titleLocKey());
  icon->setSprite(type.icon_n);
  UpdateFurnMarkCountInf();
}

void InventoryTypeToggleController::UpdateFurnMarkCountInf() {
  // Tabs other than furniture get an empty list, which hides their mark. The furniture tab counts
  // the same list that fills its cards, so number and cards agree.
  const auto waiting = buildingType.type == BuildingType::Furniture ? BuildingAssistant::GetFurnitureBlueprint()
                                                                    : std::vector<Blueprint*>();
  markCount->setActive(!waiting.empty());
  if (waiting.empty()) return;
  markCountText->setText(std::to_string(waiting.size()));
  // Reported only while the tab is not lit, when its cards are still out of the player's sight.
  if (!object().find<Toggle>()->isOn()) BuildingDeeds::SawFurnitureTab(waiting, hint);
}

void InventoryToggleController::FillItemInfo(Blueprint& blueprint) {
  itemBlueprint = &blueprint;
  object().setName(blueprint.name());
  // A blueprint needs at least one result, as the card takes its icon and name from the first.
  const auto& item = *blueprint.resultItems.front().item;
  resultItemIcon->setSprite(item.icon());
  resultItemName->setTerm(item.nameKeyLocalize());

  const bool isFurniture = buildingTypeOf(blueprint) == BuildingType::Furniture;
  constructionInf->setActive(!isFurniture);
  furnitureInf->setActive(isFurniture);
  // It looks at whether constructionInf is active, so the two panels have to be switched before.
  // Furniture gets no list of materials this way.
  FillRequiredItemInfo();
  requiredPlace->setText(fmt::format("{} x {}", blueprint.row, blueprint.col));
  requiredConstruction->setText(groundOf(blueprint));

  const bool isLimited =
      blueprint.isLimitedCount && BuildingAssistant::Instance->buildingScene == BuildingSceneName::Home;
  furniturePlaced->object().setActive(isLimited);
  if (isLimited) {
    // With two built of at most four it reads 2/4.
    furniturePlaced->setText(
        fmt::format("{}/{}", BuildingAssistant::Instance->BuildingDataModel->GetCountBuildedBlueprint(blueprint),
                    blueprint.maxCount));
  }
  BuildingDeeds::SawCard(&blueprint, hintContainer);
}

void InventoryToggleController::FillRequiredItemInfo() {
  if (constructionInf->active()) requiredResource->listIn(*constructionInf, itemBlueprint->requiredItems);
}

// These listeners are set once, and onDisable does not take them off, so a handler may be called
// while the window is shut.
void BuildingWndController::onCreate() {
  EventManager::StartListening(UIEvent::UNCHECK_ALL_INVENTORY_ITEM_TOGGLE, this,
                               &BuildingWndController::UncheckAllInventoryItemToggle);
  EventManager::StartListening(UIEvent::UPDATE_BUILDING_HINT, this, &BuildingWndController::showHint);
  EventManager::StartListening(BuildingEvent::CHECK_INVENTORY_ITEM, this, &BuildingWndController::OnCheckInventoryItem);
  EventManager::StartListening(BuildingEvent::UPDATE_REQUIRED_INVENTORY_ITEM, this,
                               &BuildingWndController::OnRequiredItemInfUpdated);
  EventManager::StartListening(BuildingEvent::UPDATE_FURNITURE_ITEMS, this,
                               &BuildingWndController::OnUpdateFurnitureItems);
}

void BuildingWndController::onEnable() {
  if (!BuildingAssistant::Instance) return;
  if (PlayerMainCharacterController::Instance) PlayerMainCharacterController::Instance->StartBuilding();
  BuildingAssistant::Instance->AllBuildsSetBuildingControllerEnable(true);
  BuildingAssistant::Instance->ChangeInventoryTriggerForAllBuilding(false);
  FillHeaderContent();
  // onDisable lifts this limit, so input comes back whichever way the window is switched off.
  InputManager::LimitPlayerInputTo(object());
  BuildingDeeds::OpenedBuilding();
  BuildingUIController::HideRepairBuldingItemBtn();
}

void BuildingWndController::onDisable() {
  InputManager::RemovePlayerInputLimit(object());
}

void BuildingWndController::OnCloseBtnClick() {
  // The assistant leaves building mode and the survivor's camera starts its way back first; the
  // event then reaches BuildingUIController, which closes the side windows and calls Hide here.
  BuildingAssistant::Instance->ExitFromBuildingMode();
  if (CameraController::Instance) CameraController::Instance->SetNormalMode(BuildingCameraController::kGlideSeconds);
  BuildingUIController::HideBuildingMode();
}

void BuildingWndController::Hide() {
  clearChildren(inventoryTypeGroup->object());
  clearChildren(inventoryItemsContainer->object());
  object().setActive(false);

  // The close button has already left building mode by now; this catches a closing that came by an
  // event alone.
  if (BuildingAssistant::Instance->isBuildingMode) BuildingAssistant::Instance->ExitFromBuildingMode();
  // From here on it reverses what onEnable set: the building controllers go off, the inventory
  // triggers come on again and the survivor stops building. The save is asked for after that, when
  // the mode has been left.
  BuildingAssistant::Instance->AllBuildsSetBuildingControllerEnable(false);
  BuildingAssistant::Instance->ChangeInventoryTriggerForAllBuilding(true);
  BuildingAssistant::Instance->HideRoofs();
  BuildingAssistant::Instance->UpdateNavMesh();
  BuildingAssistant::Instance->helpBuilderDown();
  if (PlayerMainCharacterController::Instance) PlayerMainCharacterController::Instance->EndBuilding();
  SavedGame::askForSave();
  if (Status::Instance) Status::Instance->CheckEnergyBuff();
}

void BuildingWndController::FillHeaderContent() {
  const auto& types = object().findAbove<BuildingUIController>()->buildingTypes;
  // The list of tabs must not be empty even if a type was asked for, since front() is evaluated
  // either way.
  const BuildingType first = BuildingAssistant::Instance->autoBuildingType.value_or(types.front().type);
  Toggle* opened = nullptr;
  // No tab is lit while they are being made, so the group has to allow that for now. Once one is
  // lit the permission goes, and the player can't switch off the last.
  inventoryTypeGroup->setAllowsNone(true);
  for (const BuildingInventoryType& type : types) {
    auto& tab = instantiate(*inventoryTypePrefab, &inventoryTypeGroup->object());
    tab.FillItemInfo(type);
    auto* toggle = tab.object().find<Toggle>();
    toggle->setGroup(inventoryTypeGroup);
    toggle->changed.add(this, [this, &tab](bool value) { SelectItem(value, tab); });
    if (type.type == first) opened = toggle;
  }
  // The listeners are in place by now, so lighting the tab runs SelectItem, which fills the cards.
  if (opened) opened->setOn(true);
  inventoryTypeGroup->setAllowsNone(false);
}

void BuildingWndController::SelectItem(bool value, InventoryTypeToggleController& tab) {
  tab.icon->setSprite(value ? tab.buildingType.icon_hl : tab.buildingType.icon_n);
  // A tab that goes out only changes its icon, and so does one whose type is already open;
  // otherwise the cards would be built again for nothing.
  if (!value || BuildingAssistant::Instance->currentBuildingType == tab.buildingType.type) return;
  BuildingAssistant::Instance->openTab(tab.buildingType.type);
  FillInventoryItemsContainer();
  inventoryScrollRect->setVertical(1);
  BuildingDeeds::ChoseTab(tab.hint);
}

void BuildingWndController::FillInventoryItemsContainer() {
  clearChildren(inventoryItemsContainer->object());
  const auto blueprints = BuildingAssistant::Instance->currentBuildingType == BuildingType::Furniture
                              ? BuildingAssistant::GetFurnitureBlueprint()
                              : BuildingModel::GetBuildingBlueprints(1);
  inventoryInfoText->setActive(blueprints.empty());
  // New cards start with none chosen. chooseCard withdraws this with the first choice, after which
  // one card stays lit.
  inventoryItemsContainer->setAllowsNone(true);
  for (Blueprint* blueprint : blueprints) {
    auto& card = instantiate(*inventoryItemPrefab, &inventoryItemsContainer->object());
    card.FillItemInfo(*blueprint);
    auto* toggle = card.object().find<Toggle>();
    toggle->setGroup(inventoryItemsContainer);
    toggle->changed.add(this, [this, &card](bool isOn) {
      // The card that goes out needs no answer, because the one that comes on replaces what is in
      // hand.
      if (isOn) chooseCard(card);
    });
  }
}

std::vector<InventoryToggleController*> BuildingWndController::cards() const {
  return inventoryItemsContainer->object().findAllBelow<InventoryToggleController>();
}

void BuildingWndController::chooseCard(InventoryToggleController& card) {
  Blueprint& blueprint = *card.itemBlueprint;
  inventoryItemsContainer->setAllowsNone(false);
  BuildingAssistant::Instance->HideSelectedIndicator();

  // Only constructions are checked for materials; furniture on these cards is already made and
  // waits to be placed.
  const bool isTooDear =
      buildingTypeOf(blueprint) == BuildingType::Building && !BuildingModel::IsRequiredInventoryEnough(blueprint, true);
  // What is in hand is dropped in two cases: the new choice can't be paid for, or the assistant
  // was improving something, which a choice from the cards brings to an end. A card that is too
  // dear stays lit, but its blueprint is not taken up.
  if (isTooDear || BuildingAssistant::Instance->currentBuildingMode == BuildingAssistant::BuildingModes::Update)
    BuildingAssistant::Instance->ResetCurrentBuildingItem();
  if (isTooDear) return void(BuildingHints::refuse(BuildingHints::notEnough()));

  // Choosing what is already in hand does not start its placing afresh.
  if (&blueprint != BuildingAssistant::Instance->currentBlueprint) {
    BuildingAssistant::Instance->SetCurrentBuildingItem(blueprint, true, BuildingAssistant::BuildingModes::Create);
  }
  BuildingDeeds::ChoseCard(&blueprint, card.hintContainer);
}

// Of two cards for the same thing, the one that was tapped stays lit.
void BuildingWndController::OnCheckInventoryItem(Blueprint* blueprint) {
  const Toggle* lit = inventoryItemsContainer->on();
  if (lit && lit->object().find<InventoryToggleController>()->itemBlueprint == blueprint) return;
  // The group has to allow none before all are switched off. If no card matches, the loop runs out
  // and it stays that way, with nothing lit.
  inventoryItemsContainer->setAllowsNone(true);
  inventoryItemsContainer->switchAllOff(false);
  for (InventoryToggleController* card : cards()) {
    if (card->itemBlueprint != blueprint) continue;
    // Lit silently, as the event would run chooseCard as though the player had tapped the card.
    card->object().find<Toggle>()->setOnSilently(true);
    return inventoryItemsContainer->setAllowsNone(false);
  }
}

void BuildingWndController::OnRequiredItemInfUpdated(Blueprint*) {
  // The blueprint in the event is ignored: things share materials, so one change can alter whether
  // the others can be paid for.
  for (InventoryToggleController* card : cards()) card->FillRequiredItemInfo();
}

void BuildingWndController::OnUpdateFurnitureItems() {
  // A shut window has nothing to refresh, as onEnable builds its tabs anew.
  if (!isRunning()) return;
  for (auto* tab : object().findAllBelow<InventoryTypeToggleController>()) tab->UpdateFurnMarkCountInf();
  FillInventoryItemsContainer();
  if (!BuildingAssistant::Instance->IsFurnitureInInventory())
    return BuildingAssistant::Instance->ResetCurrentBuildingItem();
  // Filling the container made new cards and lost the lit one, so the card of the blueprint in
  // hand is looked up again, and only after the refill.
  OnCheckInventoryItem(BuildingAssistant::Instance->currentBlueprint);
}

void BuildingWndController::showHint(std::string text) {
  const Blueprint* inHand = BuildingAssistant::Instance->currentBlueprint;
  const bool isFloor = inHand && inHand->constructionType == Blueprint::ConstructionTypes::Floor;
  // Just the general hint on where a floor goes gets the sentence about the ladder; a refusal is
  // shown as it came. The comparison is by wording, so the sender has to take its text from
  // whereToPut for the same blueprint.
  const bool needsLadder = isFloor && text == BuildingHints::whereToPut(*inHand);
  hintText->setText(needsLadder ? text + " " + BuildingHints::floorNeedsLadder() : text);
  // An empty text hides the parent, so that no bare strip is left on the screen.
  hintText->object().parent()->setActive(!text.empty());
}
