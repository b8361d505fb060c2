// From a blueprint in hand to a thing that stands: its preview, whether it may stand there, and its price.

#include <fmt/format.h>

#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/widgets/widget.h"
#include "game/building/building_assistant.h"
#include "game/building/building_events.h"
#include "game/building/built_contents.h"
#include "game/building/stock.h"
#include "game/building/windows/building_camera_controller.h"
#include "game/building/windows/building_hints.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/core/event_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_shape.h"
#include "game/locations/kit/land.h"
#include "game/locations/map_marker.h"
#include "quest_runtime/messages.h"

using Blueprint = BuildingAssistant::Blueprint;
using enum Blueprint::ConstructionTypes;

namespace {

// SetCurrentBuildingItem takes a blueprint in hand and InitCell gives it a cell.
// PrepareDrawInventoryItem keeps that cell or goes back to InitCell with a better one, until
// DrawInventoryItem makes the preview. PlaceBuildingItem asks whyNotPlace and then either puts up
// a new thing and pays for it or, in Update mode, gives a standing thing its new place. The steps
// share currentBlueprint, currentCell, currRotationPrepareBuilding and preparedBuildingItemGO, and
// a preview exists only while a blueprint is in hand. SavePlacedBuildingItem enters a new thing in
// the model and in the list of records together, and asks for a save.
constexpr float kPreviewScale = 1.05f;  // so that it is seen where something stands already
constexpr float kFacingTheView = 180;
constexpr float kTurnSeconds = 0.25f;
constexpr float kDropHeight = 0.45f;
constexpr float kDropSeconds = 0.12f;
constexpr float kDustSeconds = 2;
constexpr float kHeardWithin = 200;  // the view may be far from the survivor's ears

// Only what is seen of a shape: a preview neither works nor saves nor stands in the way.
void copyLooks(const Object& from, Object& to) {
  if (const auto* model = from.find<Model>()) {
    auto& copy = to.add<Model>();
    copy.look = model->look;
    copy.castsShadow = false;
  }
  for (const Object* child : from.children()) {
    // Parts that are switched off are not seen, and a branch without any model would only add
    // empty objects.
    if (!child->active() || !child->findBelow<Model>(Inactive::Include)) continue;
    Object& part = createObject(child->name(), &to);
    // Each part keeps its place relative to its parent. The topmost object is not moved here; its
    // place is up to the caller.
    part.setLocalPosition(child->localPosition());
    part.setLocalRotation(child->localRotation());
    part.setLocalScale(child->localScale());
    copyLooks(*child, part);
  }
}

// The thing is in its new place already; its looks only catch up. They go by steps that add up to nothing, so any
// number of these can run at once.
Routine catchUp(Ref<Object> looks, float angle, float height, float seconds) {
  float behind = 0;
  for (float progress = 0; looks; progress += time().realDelta() / seconds) {
    const float part = clamp01(progress);
    // The first step is the whole way back, from 0 to 1, and the later ones are negative. For a
    // turn of 90 the looks jump back by 90, are 45 behind at half time and 0 at the end. Because
    // only the difference is applied, a second turn begun meanwhile adds to this one instead of
    // overwriting it.
    const float step = 1 - part * part * (3 - 2 * part) - behind;
    behind += step;
    looks->setLocalRotation(Rotation::about(kUp, -angle * step) * looks->localRotation());
    looks->setLocalPosition(looks->localPosition() + kUp * (height * step));
    // part is held at 1, so the last step always brings what is left to zero, even after a long
    // frame. The loop also ends if the looks are destroyed on the way.
    if (part == 1) break;
    co_await nextFrame();
  }
}

}  // namespace

void BuildingAssistant::SetCurrentBuildingItem(Blueprint& blueprint, bool isAutoSelectCell,
                                               BuildingModes buildingMode) {
  // The angle starts anew only with another blueprint, so several of the same can be placed in a
  // row with the turn the player chose.
  if (currentBlueprint != &blueprint && buildingMode == BuildingModes::Create) {
    const bool hasFront = blueprint.isRotate && buildingTypeOf(blueprint) == BuildingType::Furniture;
    currRotationPrepareBuilding = hasFront ? kFacingTheView : 0;
  }
  currentBuildingMode = buildingMode;
  currentBlueprint = &blueprint;
  isGridStale_ = true;

  if (blueprint.constructionType == FurnitureFixed) {
    // Fixed furniture has no place to choose. Its cell only carries a number, and the search for a
    // free one stands in for the player's tap.
    InitCell(nextFixedCell(blueprint), false, false);
  } else if (buildingMode == BuildingModes::Create) {
    // A new thing has nothing to do with the one selected before. In Update mode the record has to
    // stay, since it is what is being moved.
    currentBuildingItemGameObject = nullptr;
    if (currentCell) {
      InitCell(currentCell, isAutoSelectCell, false);
    } else if (BuildingCameraController::Instance) {
      BuildingCameraController::Instance->SetCentralCell();
    }
  }

  // There may have been no place for it at all.
  if (!currentBlueprint) return void(BuildingHints::refuse(BuildingHints::whereToPut(blueprint)));
  if (buildingMode == BuildingModes::Create)
    EventManager::TriggerEvent(BuildingEvent::CHECK_INVENTORY_ITEM, &blueprint);
}

void BuildingAssistant::AutoBuildFurniture(Blueprint* blueprint) {
  if (!blueprint) return;
  BuildingUIController::OpenBuildingWnd(true, buildingTypeOf(*blueprint));
  SetCurrentBuildingItem(*blueprint, true, BuildingModes::Create);
}

// The first number that no thing of that kind has.
Cell BuildingAssistant::nextFixedCell(const Blueprint& blueprint) const {
  // The probe is never saved; it only asks recordOf for one number after another. With numbers 0
  // and 2 in use it stops at 1, so the number of a removed thing is used again.
  BuildingItem probe("", blueprint, {0, 0}, 0, 0);
  while (recordOf(probe)) ++probe.cellJ;
  return probe.CellItem();
}

void BuildingAssistant::InitCell(std::optional<Cell> cell, bool isAutoSelectCell, bool isFirstTimeAutoSelectCell) {
  // No cell means that no place was found, and the blueprint is given up with it.
  // SetCurrentBuildingItem looks for that afterwards.
  if (!cell) return ResetCurrentBuildingItem();
  currentCell = cell;
  isGridStale_ = true;
  // The old preview goes before a new one is made, so there is never more than one. Without a
  // blueprint the cell is only remembered.
  RemovePreparedBuildingItem();
  if (currentBlueprint) PrepareDrawInventoryItem(*cell, isAutoSelectCell, isFirstTimeAutoSelectCell);
}

void BuildingAssistant::PrepareDrawInventoryItem(const Cell& cell, bool isAutoSelectCell, bool isFirstAutoSelectCell) {
  // Only a wall minds which edge was tapped.
  if (currentBlueprint->constructionType != Construction) currentCell->position = Cell::Positions::Left;
  // When the game chooses the cell itself, it passes over one that is allowed but would block a
  // doorway. A cell the player has chosen is not questioned for that.
  const bool isAnotherBetter = isAutoSelectCell && BuildingDataModel->blocksDoorway(*currentBlueprint, cell);
  if (!isAnotherBetter && IsBuildingPermitted(*currentBlueprint, cell, true)) return DrawInventoryItem(cell);

  const auto kind = currentBlueprint->constructionType;
  // A wall first tries its own search. When the last flag says that this has been done, it goes
  // the way of a floor through ReinitBuildingCell.
  if (isAutoSelectCell && kind == Construction && !isFirstAutoSelectCell) return InitAutoConstructionCell(cell);
  if (isAutoSelectCell && (kind == Floor || kind == Construction)) return ReinitBuildingCell(cell);

  // A tap beside a floor means its wall as well as a tap on it.
  const auto better = isAutoSelectCell       ? GetNearestCell(cell)
                      : kind == Construction ? CheckCorrectionCell(cell)
                                             : std::nullopt;
  // The new try runs with automatic choice off, so GetNearestCell is not asked a second time.
  if (better) return InitCell(better, false, false);
  // With nothing better the preview still appears here, in the look of a place that is not
  // allowed, and the hint says why.
  DrawInventoryItem(cell);
}

void BuildingAssistant::DrawInventoryItem(const Cell& cell) {
  if (currentBlueprint->constructionType == Ladder) {
    // The first angle in this order that leads to a floor wins. If none does, the old angle stays
    // and whyNotHere refuses the place.
    for (const float angle : {180.f, 0.f, 270.f, 90.f}) {
      if (!BuildingDataModel->IsLadderConnectedWithFloors(cell, angle)) continue;
      currRotationPrepareBuilding = angle;
      break;
    }
  }

  Object& preview = createObject("Preview", buildingsCont);
  // The looks are a child of the preview, so the preview can turn at once while the looks follow
  // slowly. RotateInventoryItem finds them by this name.
  copyLooks(ItemShape::of(*currentBlueprint->resultItems.front().item), createObject("Looks", &preview));
  putInPlace(preview, *currentBlueprint, cell, currRotationPrepareBuilding);
  preview.setName("Preview");
  preview.setLocalScale(kOne * kPreviewScale);
  // This has to be set before SetAvaliableBuildingView, which paints the preview and whose hint is
  // empty without one.
  preparedBuildingItemGO = &preview;

  SetAvaliableBuildingView(!whyNotHere());
  BuildingUIController::CloseConfirmBuildingWnd();
  BuildingUIController::OpenConfirmBuildingWnd();
  if (BuildingCameraController::Instance) BuildingCameraController::Instance->MoveCameraToPosition(preview.position());
}

void BuildingAssistant::SetAvaliableBuildingView(bool isActive) {
  // The colour tells only whether the thing may stand here, while the hint also minds the price. A
  // preview can therefore look allowed while the hint says that something is lacking.
  SetMaterialToObject(preparedBuildingItemGO, isActive ? prepareActiveDrawMaterial : prepareNotActiveDrawMaterial);
  EventManager::TriggerEvent(UIEvent::UPDATE_BUILDING_HINT,
                             whyNotPlace().value_or(BuildingHints::whereToPut(*currentBlueprint)));
}

void BuildingAssistant::RemovePreparedBuildingItem() {
  if (preparedBuildingItemGO) destroyNow(preparedBuildingItemGO);
}

// What is longer than wide keeps to the cells that it covers.
float BuildingAssistant::turnOf(const Blueprint& blueprint) {
  // A thing of 1 by 2 turned by 90 would cover 2 by 1, so it turns by 180 instead; a square one
  // can take quarter turns.
  return blueprint.row == blueprint.col ? 90 : 180;
}

float BuildingAssistant::RotateInventoryItem() {
  // Without a preview there may be no blueprint either, so that is asked first. The angle then
  // comes back unchanged.
  if (!preparedBuildingItemGO || !currentBlueprint->isRotate) return currRotationPrepareBuilding;
  const float turn = turnOf(*currentBlueprint);
  currRotationPrepareBuilding = std::fmod(currRotationPrepareBuilding + turn, 360.f);
  // The preview itself stands turned at once, and the next line lets its looks catch up.
  preparedBuildingItemGO->setLocalRotation(Rotation::about(kUp, turn) * preparedBuildingItemGO->localRotation());
  RotatePreparedBuildingItemGO(preparedBuildingItemGO->child("Looks"), turn);
  // The turn can change the answer, since a ladder connects with floors only at some angles.
  SetAvaliableBuildingView(!whyNotHere());
  return currRotationPrepareBuilding;
}

void BuildingAssistant::RotatePreparedBuildingItemGO(Object* looks, float angle) {
  start(catchUp(looks, angle, 0, kTurnSeconds));
}

bool BuildingAssistant::isAtItsLimit(const Blueprint& blueprint) const {
  // The limit counts only at home. With maxCount at 3, the third thing still goes up and the
  // fourth is refused.
  return buildingScene == BuildingSceneName::Home && blueprint.isLimitedCount &&
         BuildingDataModel->GetCountBuildedBlueprint(blueprint) >= blueprint.maxCount;
}

// Asks from the cheapest question to the model's. Fixed furniture is done after the limit, since
// it takes no cells; what needs a support other than the ground is left to the model entirely. The
// angle is not looked at here, so whyNotHere adds that question for ladders.
bool BuildingAssistant::IsBuildingPermitted(const Blueprint& blueprint, const Cell& cell, bool isTakeMaxCount) const {
  if (isTakeMaxCount && isAtItsLimit(blueprint)) return false;
  if (blueprint.constructionType == FurnitureFixed) return true;
  if (!IsBuildingOnGrid(blueprint, cell) || IsBuildingOnCellWithSomeResouce(blueprint, cell)) return false;

  const BuildingModel& model = *BuildingDataModel;
  const auto support = blueprint.needConstructionType;
  if (support != Ground && support != GroundOrFloor) return model.IsCanBuildingOnPlace(blueprint, cell);

  const bool isFree = support == Ground ? model.IsCanBuildingOnGround(blueprint, cell)
                                        : model.IsCanBuildingOnGroundOrFloor(blueprint, cell);
  // Even where the ground is free, the thing may not cross a wall that stands there.
  if (!isFree || model.IsCrossConstruction(blueprint, cell)) return false;
  if (blueprint.constructionType == Ladder) return model.IsFloorNearConstruction(cell);
  // A fence shares its edge with nothing, and runs through nothing.
  if (blueprint.constructionType == Construction) {
    return !model.IsExistConstructionPositionOnNearCell(blueprint, cell) &&
           model.IsCanBuildConstructionOnCellWithFurniture(blueprint, cell);
  }
  return model.IsCanBuildFurnitureOnCellWithConstruction(blueprint, cell);
}

bool BuildingAssistant::IsBuildingOnGrid(const Blueprint& blueprint, const Cell& cell) const {
  const Footprint place = footprintOf(blueprint, cell);
  // Two opposite corners are enough, because the footprint and the grid are both rectangles.
  return cellAt(place.firstI, place.firstJ) && cellAt(place.lastI, place.lastJ);
}

bool BuildingAssistant::IsBuildingOnCellWithSomeResouce(const Blueprint& blueprint, const Cell& cell) const {
  const Footprint place = footprintOf(blueprint, cell);
  for (int j = place.firstJ; j <= place.lastJ; ++j) {
    for (int i = place.firstI; i <= place.lastI; ++i) {
      const Cell* covered = cellAt(i, j);
      // Cells beyond the edge are passed over and not counted as taken; IsBuildingOnGrid answers
      // for those.
      if (covered && (covered->isPlacedSomeResource || covered->isPlacedHero)) return true;
    }
  }
  return false;
}

// Needs both a blueprint and a cell in hand. An empty answer means that the place is good; the
// price is not asked here.
BuildingAssistant::Refusal BuildingAssistant::whyNotHere() const {
  const Blueprint& blueprint = *currentBlueprint;
  if (!IsBuildingPermitted(blueprint, *currentCell, true)) {
    const bool isOnGrid = blueprint.constructionType != FurnitureFixed;
    // Separates a cell that something stands in from a place that is wrong for this kind, so that
    // the player gets the fitting hint.
    const bool isTaken = isOnGrid && IsBuildingOnCellWithSomeResouce(blueprint, *currentCell);
    return isTaken ? BuildingHints::cellIsTaken() : BuildingHints::whereToPut(blueprint);
  }
  const bool leadsNowhere = blueprint.constructionType == Ladder &&
                            !BuildingDataModel->IsLadderConnectedWithFloors(*currentCell, currRotationPrepareBuilding);
  return leadsNowhere ? Refusal(BuildingHints::ladderNeedsFloor()) : std::nullopt;
}

BuildingAssistant::Refusal BuildingAssistant::whyNotPlace() const {
  // An empty text is still a refusal, only one without words, unlike the empty answer that means
  // yes.
  if (!preparedBuildingItemGO) return "";
  if (Refusal reason = whyNotHere()) return reason;
  // What is being moved was paid for when it was built.
  if (currentBuildingMode == BuildingModes::Update) return std::nullopt;

  // Furniture is paid with itself.
  const bool isAffordable = buildingTypeOf(*currentBlueprint) == BuildingType::Furniture
                                ? IsFurnitureInInventory()
                                : BuildingModel::IsRequiredInventoryEnough(*currentBlueprint, true);
  return isAffordable ? Refusal() : BuildingHints::notEnough();
}

bool BuildingAssistant::PlaceBuildingItem() {
  if (!preparedBuildingItemGO || BuildingHints::refuse(whyNotPlace())) return false;
  Blueprint& blueprint = *currentBlueprint;
  // Cell, angle and blueprint are taken out first, since resetting or paying below may change what
  // is in hand.
  const Cell cell = *currentCell;
  const float angle = currRotationPrepareBuilding;
  RemovePreparedBuildingItem();
  BuildingUIController::CloseConfirmBuildingWnd();

  if (currentBuildingMode == BuildingModes::Update) {
    // The record is held before the reset clears the hand. Then the thing gets its new place, and
    // the dust rises there and not where it came from.
    const Built moved = currentBuildingItemGameObject;
    ResetCurrentBuildingItem();
    UpdatePlacedBuildingItem(moved, cell, angle);
    celebrate(moved);
    CheckQuest(blueprint);
    tellQuests("BuildingUpdated", blueprint);
    return true;
  }

  // The thing stands and is saved before it is paid for; whyNotPlace has already found that the
  // price is there. The quests hear of it last, when both are done.
  celebrate(SavePlacedBuildingItem(DrawPlaceBuildingItem(blueprint, cell, angle), blueprint, cell, angle));
  WriteOffRequeredInventory(blueprint);
  CheckQuest(blueprint);
  tellQuests("BuildingCreated", blueprint);

  // The next one is in hand already, unless that was the last.
  if (currentBlueprint)
    InitCell(blueprint.constructionType == FurnitureFixed ? nextFixedCell(blueprint) : cell, true, false);
  return true;
}

BuildingAssistant::Built BuildingAssistant::SavePlacedBuildingItem(Object& thing, const Blueprint& blueprint,
                                                                   const Cell& cell, float rotateAngle) {
  // The name is made first, because the saved item is created under it.
  const std::string name = BuiltContents(thing).nameAnew(blueprint.name());
  const auto item = std::make_shared<BuildingItem>(name, blueprint, cell, rotateAngle, blueprint.maxDurability);
  BuildingDataModel->AddItemToCollection(item);
  SavedGame::askForSave();
  const Built record = remember(item, thing);
  // While building, the trigger of its inventory stays off.
  ChangeInventoryTrigger(record, !isBuildingMode);
  return record;
}

// The saved item changes before the object in the scene, and putInPlace gets the same cell and
// angle, so both agree. Moving and turning both come through here.
void BuildingAssistant::UpdatePlacedBuildingItem(const Built& record, const Cell& cell, float rotateAngle) {
  BuildingItem& item = *record->buildingItem;
  item.SetCellItem(cell);
  item.rotateAngle = rotateAngle;
  BuildingDataModel->SaveCollection();
  SavedGame::askForSave();
  putInPlace(*record->buildingItemGO, *item.BuildingInventoryItem(), cell, rotateAngle);

  // Grass makes way for it here as well, and its mark on the small map is made anew.
  if (auto* bare = record->buildingItemGO->find<BareGround>()) bare->onStart();
  auto* marker = record->buildingItemGO->findBelow<MapMarker>();
  // A mark that is not shown now needs no renewing.
  if (!marker || !marker->isVisible()) return;
  // The old image has to go before show makes another, or two would be left on the map.
  destroyNow(&marker->MarkerImage->object());
  marker->show();
}

// It comes down with a thud.
void BuildingAssistant::celebrate(const Built& record) {
  // The looks start 0.45 above their place and fall within 0.12 seconds. Where the model is the
  // thing itself there are no separate looks to move, and only dust and sound are left.
  if (record->buildingItemModel != record->buildingItemGO)
    start(catchUp(record->buildingItemModel, 0, kDropHeight, kDropSeconds));
  raiseDust(record->buildingItemGO->position(), placeSound);
}

void BuildingAssistant::raiseDust(Vector3 place, Sound* sound) {
  playSoundAt(sound, place, 1, nullptr, kHeardWithin);
  // The dust removes itself after two seconds; without a prefab there is just the sound.
  if (dustPrefab) destroy(&instantiate(*dustPrefab, place, dustPrefab->localRotation(), &object()), kDustSeconds);
}

void BuildingAssistant::CheckQuest(const Blueprint& blueprint) {
  const auto kind = blueprint.constructionType;
  // Floors and walls are told by their kind alone, furniture by its ID. The message about the
  // first result item is sent for every kind.
  if (kind == Floor || kind == Construction) QuestRuntime::sendComposite(this, "Building:" + textOf(kind));
  if (kind == Furniture) QuestRuntime::sendComposite(this, fmt::format("Building:Furniture_{}", blueprint.ID));
  const auto item = static_cast<ItemName>(blueprint.resultItems.front().item->ID());
  QuestRuntime::sendComposite(this, "PlaceBuildingItem:" + textOf(item));
}

void BuildingAssistant::tellQuests(const char* deed, const Blueprint& blueprint) {
  // The parts are the deed, the scene and the number of the first result item, joined by colons.
  // Quests get this as one text, so its order is part of the agreement with them.
  const std::string text =
      fmt::format("{}:{}:{}", deed, textOf(buildingScene), blueprint.resultItems.front().item->ID());
  logInfo("{}", text);
  QuestRuntime::sendComposite(this, text);
}

void BuildingAssistant::WriteOffRequeredInventory(Blueprint& blueprint) {
  // Furniture is used up as an item from the bag, and the rest is paid in materials from the
  // building stock. whyNotPlace makes the same distinction, so the two have to change together.
  if (buildingTypeOf(blueprint) == BuildingType::Furniture) {
    Stock::inBag().take(blueprint.resultItems);
    EventManager::TriggerEvent(BuildingEvent::UPDATE_FURNITURE_ITEMS);
  } else {
    Stock::forBuilding().take(blueprint.requiredItems);
    EventManager::TriggerEvent(BuildingEvent::UPDATE_REQUIRED_INVENTORY_ITEM, &blueprint);
  }
}
