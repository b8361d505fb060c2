// What can be done with a thing that stands: choosing, moving, turning, improving, removing, taking it back.

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "engine/text/strings.h"
#include "game/building/building_assistant.h"
#include "game/building/building_events.h"
#include "game/building/building_item_controller.h"
#include "game/building/built_contents.h"
#include "game/building/grid_markers.h"
#include "game/building/stock.h"
#include "game/building/windows/building_camera_controller.h"
#include "game/building/windows/building_hints.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/core/event_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/world/countdown.h"

using Blueprint = BuildingAssistant::Blueprint;
using enum Blueprint::ConstructionTypes;

namespace {

// The commands for moving, turning, removing and taking back act on currentBuildingItemGameObject,
// the record that SelectBuildedItem sets, and do nothing while currentBlueprint is set, because
// something is then in hand already. Moving only lowers the thing and hands its blueprint to the
// placing code in Update mode; the new cell is written when the player confirms. Removing, taking
// back, improving and assembling all go through RemoveBuildingItemGameObject, which drops
// selection, record, saved item and scene object together. Improving and assembling then put the
// successor up with DrawPlaceBuildingItem and SavePlacedBuildingItem, at the old angle.
constexpr float kAssembledHintDelay = 0.5f;
constexpr float kOutOfSight = 100;  // what is being moved waits below the ground, where a bench works on
constexpr float kSmallestFrame = 0.8f;

// One component with a countdown above zero is enough to block the whole thing, however deep it
// sits below it.
bool isCoolingDown(const Object& thing) {
  const auto parts = thing.findAllBelow<Component>();
  return std::any_of(parts.begin(), parts.end(), [](Component* part) {
    auto* countdown = dynamic_cast<ICountdown*>(part);
    return countdown && countdown->Countdown() > 0;
  });
}

// Gives null when there is nothing better, so whyNotImprove has to ask before anyone dereferences
// the result.
Blueprint* nextLevelOf(const BuildingItem& item) {
  return BuildingModel::improvementOf(*item.BuildingInventoryItem());
}

}  // namespace

void BuildingAssistant::SelectBuildedItem(const BuildingItem& buildingItem, Vector3 position, Vector3 size) {
  // The old selection is replaced before the check, so an item without a record leaves nothing
  // selected and the commands below do nothing.
  currentBuildingItemGameObject = recordOf(buildingItem);
  if (!currentBuildingItemGameObject) return;

  const bool isFurniture = currentBuildingType == BuildingType::Furniture;
  // With no building type chosen neither window opens, but the hint, the frame and the camera
  // still follow the selection.
  if (currentBuildingType)
    (isFurniture ? BuildingUIController::OpenManageFurnitureWnd : BuildingUIController::OpenManageBuildingWnd)();
  EventManager::TriggerEvent(BuildingEvent::UPDATE_BUILDING_IMPROVE_INF);
  std::string hint;
  // Furniture sends an empty text. For the rest the player learns beforehand what
  // MoveCurrentBuildingItemGameObject and RemoveCurrentBuildingItemGameObject would refuse, by the
  // same test that they use.
  if (!isFurniture)
    hint = carriesSomething(buildingItem) ? BuildingHints::floorCarriesSomething() : BuildingHints::nothingComesBack();
  EventManager::TriggerEvent(UIEvent::UPDATE_BUILDING_HINT, hint);

  // The height comes from the thing's own cell, which is the base plus floorHeight where a floor
  // lies, and not from the position passed in.
  const float standsOn = buildingsCont->position().y + heightAt(buildingItem.CellItem());
  ShowSelectedIndicator(position.atHeight(standsOn), size);
  if (BuildingCameraController::Instance)
    BuildingCameraController::Instance->MoveCameraToPosition(position.atHeight(standsOn));
}

void BuildingAssistant::ShowSelectedIndicator(Vector3 position, Vector3 size) {
  selectIndicator->setPosition(position);
  selectIndicator->setActive(true);
  // The frame is held to a least size on each axis: a thing 0.3 wide and 2 long gets a frame of
  // 0.8 by 2.
  selectIndicator->find<SelectItemController>()->ChangeArea(highest(size, kOne * kSmallestFrame));

  // The earlier thing is unmarked before the new one is marked. In the other order, choosing the
  // same thing twice would leave it unmarked.
  if (const Built before = std::exchange(marked_, currentBuildingItemGameObject)) SetUnmarkMaterial(before);
  SetMarkMaterial(marked_);
}

// Takes away the windows, the frame and the marking, but leaves currentBuildingItemGameObject as
// it is. A move relies on that: it hides the frame first, and PlaceBuildingItem still needs the
// record at its end.
void BuildingAssistant::HideSelectedIndicator() {
  BuildingUIController::CloseManageBuildingWnd();
  BuildingUIController::CloseManageFurnitureWnd();
  selectIndicator->setActive(false);
  if (const Built before = std::exchange(marked_, nullptr)) SetUnmarkMaterial(before);
}

// Only a floor can carry something; for any other kind the model is not asked. Moving or removing
// such a floor would take the support from furniture, walls or ladders that stay behind.
bool BuildingAssistant::carriesSomething(const BuildingItem& item) const {
  const BuildingModel& model = *BuildingDataModel;
  const Cell cell = item.CellItem();
  return item.BuildingInventoryItem()->constructionType == Floor &&
         (model.IsFloorUnderFurniture(cell) || model.IsConstructionOnFloor(cell) ||
          model.IsFloorConntectedWithLadder(cell));
}

void BuildingAssistant::MoveCurrentBuildingItemGameObject() {
  const Built record = currentBuildingItemGameObject;
  if (!record || currentBlueprint) return;
  const BuildingItem& item = *record->buildingItem;
  if (carriesSomething(item)) return void(BuildingHints::refuse(BuildingHints::floorCarriesSomething()));

  HideSelectedIndicator();
  // The object is neither destroyed nor switched off. PlaceBuildingItem puts this same object in
  // its new cell through UpdatePlacedBuildingItem.
  record->buildingItemGO->setLocalPosition(record->buildingItemGO->localPosition() - kUp * kOutOfSight);
  // The model has to know of the lifted thing before InitCell below, which already asks it whether
  // the blueprint fits the cell.
  BuildingDataModel->setLifted(&item);
  // Brings the angle to whole degrees from 0 to 359. The added 360 is for negative angles, since %
  // keeps the sign: -90 gives 270, and 450 gives 90.
  currRotationPrepareBuilding = static_cast<float>((halfToEven(item.rotateAngle) % 360 + 360) % 360);
  // Update mode keeps the angle set above and the selected record. Create mode would clear the
  // record and could start the angle anew.
  SetCurrentBuildingItem(*item.BuildingInventoryItem(), false, BuildingModes::Update);
  // For a thing on the grid, Update mode has made no preview yet, so it is made here, starting in
  // the cell the thing already has.
  InitCell(item.CellItem(), false, false);
}

// Turns the thing where it stands, with no preview and no question to the model, because turnOf
// keeps it on the same cells. Ladders are left out: their angle has to lead to a floor, and
// DrawInventoryItem chooses it.
void BuildingAssistant::RotateCurrentBuildingItemGameObject() {
  const Built record = currentBuildingItemGameObject;
  if (!record || currentBlueprint) return;
  const BuildingItem& item = *record->buildingItem;
  const Blueprint& blueprint = *item.BuildingInventoryItem();
  if (!blueprint.isRotate || blueprint.constructionType == Ladder) return;

  // The angle stays below a full turn: 270 and a turn of 90 give 0. It is saved and the thing
  // stands turned before the animation starts.
  UpdatePlacedBuildingItem(record, item.CellItem(), std::fmod(item.rotateAngle + turnOf(blueprint), 360.f));
  record->buildingItemGO->findBelow<BuildingItemController>()->SetSelectedObject();
  // The animation turns the looks apart from the thing, so it runs only where the model is an
  // object of its own.
  if (record->buildingItemModel != record->buildingItemGO)
    RotatePreparedBuildingItemGO(record->buildingItemModel, turnOf(blueprint));
}

void BuildingAssistant::RemoveCurrentBuildingItemGameObject() {
  const Built record = currentBuildingItemGameObject;
  if (!record || currentBlueprint) return;
  if (carriesSomething(*record->buildingItem))
    return void(BuildingHints::refuse(BuildingHints::floorCarriesSomething()));
  // Dust and sound need the position, so they come before the object is gone.
  raiseDust(record->buildingItemGO->position(), removeSound);
  RemoveBuildingItemGameObject(record, true);
}

// Every way of taking a thing out of the base ends here. isSendMess is false where the caller has
// a message of its own for quests, as in improving or putting back, so that they do not hear of a
// removal too.
void BuildingAssistant::RemoveBuildingItemGameObject(Built record, bool isSendMess) {
  if (!record) return;
  // The selection goes first, because unmarking still works on the thing that is destroyed below.
  if (record == currentBuildingItemGameObject) {
    HideSelectedIndicator();
    ResetCurrentBuildingItem();
  }
  std::erase(buildedItemsGO, record);
  BuildingDataModel->RemoveItemFromCollection(*record->buildingItem);
  if (record->buildingItemGO) BuiltContents(*record->buildingItemGO).destroyWithThing();
  SavedGame::askForSave();
  if (isSendMess) tellQuests("BuildingRemoved", *record->buildingItem->BuildingInventoryItem());
}

// For callers that hold only the saved item. An item without a record is ignored by the method
// above, and the ways for walkers are renewed here only outside building mode.
void BuildingAssistant::RemoveBuildingItemGameObject(const BuildingItem& buildingItem) {
  RemoveBuildingItemGameObject(recordOf(buildingItem), true);
  if (!isBuildingMode) UpdateNavMesh();
}

// The first reason found is the one the player reads; an empty answer means that the thing may go
// into the bag.
BuildingAssistant::Refusal BuildingAssistant::whyNotPutBack(const Built& record) const {
  if (record->buildingItem->isRuined()) return BuildingHints::liesInRuins();
  if (isCoolingDown(*record->buildingItemGO)) return BuildingHints::isBlocked();
  if (!BuiltContents(*record->buildingItemGO).isEmpty()) return BuildingHints::isNotEmpty();
  if (!InventoryManager::CanAddItems(record->buildingItem->BuildingInventoryItem()->resultItems))
    return BuildingHints::bagIsFull();
  return std::nullopt;
}

void BuildingAssistant::PutBackInInventoryCurrentBuildingItemGameObject() {
  const Built record = currentBuildingItemGameObject;
  // refuse shows the reason, if there is one, and says whether there was, so it serves as the
  // condition.
  if (!record || currentBlueprint || BuildingHints::refuse(whyNotPutBack(record))) return;
  const Blueprint& blueprint = *record->buildingItem->BuildingInventoryItem();
  // The bag is changed before the thing is removed. If that fails, the method leaves with the
  // thing still standing and nothing lost.
  if (!InventoryManager::RemoveItemsThenAdd(blueprint.resultItems, {})) return;

  raiseDust(record->buildingItemGO->position(), removeSound);
  RemoveBuildingItemGameObject(record, false);
  tellQuests("BuildingPutInBackpack", blueprint);
  EventManager::TriggerEvent(BuildingEvent::UPDATE_FURNITURE_ITEMS);
}

// A wall between two floors may stand on the better one.
std::optional<Cell> BuildingAssistant::placeForImproved(const BuildingItem& item, const Blueprint& next) const {
  const Cell cell = item.CellItem();
  // What can stand on bare ground keeps its cell without a look at the floor.
  const bool needsNoFloor = next.needConstructionType == Ground || next.needConstructionType == GroundOrFloor;
  if (needsNoFloor || BuildingDataModel->IsEnoughNecessaryConstructions(next, cell)) return cell;
  // Only a wall gets a second try, from the cell on the other side of its edge. That is why the
  // successor may be saved under another cell than the thing it replaces.
  const bool isCarriedBeside =
      next.constructionType == Construction && BuildingDataModel->IsEnoughNecessaryConstructions(next, cell.across());
  return isCarriedBeside ? std::optional(cell.across()) : std::nullopt;
}

// A missing record is answered like a thing that has no next level. ImproveBuildingItemGameObject
// relies on an empty answer here meaning that both the next level and a place for it exist.
BuildingAssistant::Refusal BuildingAssistant::whyNotImprove(const Built& record) const {
  const Blueprint* next = record ? nextLevelOf(*record->buildingItem) : nullptr;
  if (!next) return BuildingHints::isAtItsBest();
  const BuildingItem& item = *record->buildingItem;
  if (item.isRuined()) return BuildingHints::liesInRuins();
  if (!BuildingModel::IsRequiredInventoryEnough(*item.BuildingInventoryItem(), *next, true))
    return BuildingHints::notEnough();
  if (placeForImproved(item, *next)) return std::nullopt;
  const Blueprint& blueprint = *item.BuildingInventoryItem();
  // With an unchanged footprint, room cannot be the trouble, so the floor is named. From 1 by 1 to
  // 1 by 1 the floor is too plain; from 1 by 1 to 1 by 2 the player is told where it goes.
  const bool needsNoMoreRoom = next->row == blueprint.row && next->col == blueprint.col;
  return needsNoMoreRoom ? BuildingHints::floorIsTooPlain(*next) : BuildingHints::whereToPut(*next);
}

BuildingAssistant::Built BuildingAssistant::ImproveBuildingItemGameObject(Built record) {
  if (!record || currentBlueprint || BuildingHints::refuse(whyNotImprove(record))) return nullptr;
  const BuildingItem& item = *record->buildingItem;
  Blueprint& next = *nextLevelOf(item);

  // A box may pay with what lies in it; the rest moves over.
  Stock::forBuilding().take(BuildingModel::priceOfImproving(*item.BuildingInventoryItem(), next));
  const Cell cell = *placeForImproved(item, next);
  // The contents are read after the price is taken and before the removal, which destroys them
  // along with the thing.
  const BuiltContents::Inheritance contents = BuiltContents(*record->buildingItemGO).inheritance();
  RemoveBuildingItemGameObject(record, false);
  Object& thing = DrawPlaceBuildingItem(next, cell, item.rotateAngle);
  const Built improved = SavePlacedBuildingItem(thing, next, cell, item.rotateAngle);
  // The new thing gets its name in SavePlacedBuildingItem, so the contents come in only after
  // that.
  BuiltContents(thing).inherit(contents);

  tellQuests("BuildingImproved", next);
  EventManager::TriggerEvent(BuildingEvent::UPDATE_REQUIRED_INVENTORY_ITEM, &next);
  // The removal has dropped the selection, so while building the successor is selected in its
  // place.
  if (isBuildingMode) {
    thing.findBelow<BuildingItemController>()->SelectObject();
  } else {
    UpdateNavMesh();
  }
  celebrate(improved);
  return improved;
}

void BuildingAssistant::SaveAssembledFurniture(const BuildingItem& buildingItem) {
  const Built kit = recordOf(buildingItem);
  const Blueprint* assembled =
      kit ? BuildingModel::GetAssembledMechanismBleprint(*buildingItem.BuildingInventoryItem()) : nullptr;
  if (!assembled) return;

  // Cell and angle are copied out first, because the kit is removed before the finished thing is
  // put up in the same spot. Nothing is paid and no place is checked.
  const Cell cell = kit->buildingItem->CellItem();
  const float angle = kit->buildingItem->rotateAngle;
  RemoveBuildingItemGameObject(kit, true);
  celebrate(SavePlacedBuildingItem(DrawPlaceBuildingItem(*assembled, cell, angle), *assembled, cell, angle));
  UpdateNavMesh();
  BuildingUIController::ShowBuildingHint(BuildingHints::isAssembled(), kAssembledHintDelay);
}

// It takes over the parts that an earlier one has left in the saved game, and stands beside the grid.
void BuildingAssistant::CustomCreateAtv() {
  constexpr std::string_view kParts = "_ItemsCollection";
  const Blueprint* atv = InventoryManager::GetBuildingBlueprint("ATV");
  if (!atv) return;
  const auto& keys = PlayerPrefsExtend::ListOfKeyString();
  const auto earlier = std::find_if(keys.begin(), keys.end(), [&](const std::string& key) {
    return key.find("ATV_") != key.npos && key.find(kParts) != key.npos;
  });
  // The name is the saved key without its ending: ATV_5_ItemsCollection gives ATV_5. By that name
  // the new item finds the old parts.
  const std::string name = earlier == keys.end() ? "ATV_1000000000000" : replaced(*earlier, kParts, "");
  // The arguments run as in SavePlacedBuildingItem, so the angle is 0 and the durability 1000000
  // instead of the blueprint's own. Only the collection gets the item; nothing is drawn here.
  BuildingDataModel->AddItemToCollection(std::make_shared<BuildingItem>(name, *atv, Cell(25, 5), 0, 1000000));
}
