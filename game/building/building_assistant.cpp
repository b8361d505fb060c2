// The base as a whole: setting it up, building mode, and how things look in there.

#include "game/building/building_assistant.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/audio/sound.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/text/strings.h"
#include "game/building/building_events.h"
#include "game/building/building_item_controller.h"
#include "game/building/built_contents.h"
#include "game/building/grid_markers.h"
#include "game/building/ways_at_home.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/characters/camera/object_dissolve.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/event_manager.h"
#include "game/core/exception_extention.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/saved_game.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_shape.h"
#include "game/locations/map_marker.h"
#include "game/quests/belongings.h"
#include "quest_runtime/messages.h"

// Turns the building model of a base into objects in the scene and keeps a list of records that
// tie each item to its object. Creation fetches the model and lays out the grid; the start then
// draws the items, builds the navigation mesh and makes room for the survivor. Later changes of
// condition go through the same records. In building mode, what is in hand and what is selected
// are shared by the methods and cleared together by one reset. Materials are swapped for dimming
// and marking, and put back from those kept in the record.
REGISTER(BuildingAssistant)

using enum BuildingAssistant::Blueprint::ConstructionTypes;

namespace {

// Takes for granted that there is a controller; DrawPlaceBuildingItem adds one where the shape has
// none. Inactive objects are searched too, so a hidden part does not make it fail.
BuildingItemController& controllerOf(const Object& thing) {
  return *thing.findBelow<BuildingItemController>(Inactive::Include);
}

// One material replaces the whole list of the model. Null leaves the model as it is, so this
// cannot be used to clear it.
void setMaterial(Model& model, Material* material) {
  if (material) model.materials = {material};
}

}  // namespace

void BuildingAssistant::onCreate() {
  BuildingDataModel = BuildingModel::of(buildingScene);
  // A change of the model just sets a flag here, so several changes in a row cost no more than
  // one.
  BuildingDataModel->changed.add(this, [this] { isGridStale_ = true; });
  // The flag is taken down as it is read, so a corrected name is written once and not again with
  // the next save.
  SavedGame::Writing.add(this, [this] {
    if (std::exchange(needExternalSave, false)) BuildingDataModel->SaveCollection();
  });
  // A place is loaded beside the one that is left.
  if (!Instance || Instance->object().scene() != object().scene()) Instance = this;
  // The cells have to exist before they can be drawn.
  FIllGrid();
  DrawGrid();
}

int BuildingAssistant::startOrder() const {
  return kStartOrder;
}

// The order matters: the things stand before the message tells that they were spawned and before
// the mesh is built around them, and the survivor is moved after that. Without a GameManager
// nothing is set up.
void BuildingAssistant::onStart() {
  if (!GameManager::Instance) return;
  DrawBuiltItems();
  QuestRuntime::sendComposite(this, "BuiltItemsSpawn");
  UpdateNavMesh();
  makeRoomForHero();
  // Drawing may have corrected names of contents. They are saved at once, so that the model and
  // the stored contents do not stay apart until the next save.
  if (std::exchange(needExternalSave, false)) BuildingDataModel->SaveCollection();
}

// He stands where he always arrives. He may have built there since.
void BuildingAssistant::makeRoomForHero() {
  Object* hero = heroObject();
  if (!hero || PlayerMainCharacterController::IsArriving) return;
  // Without an answer he stays where he is.
  if (const auto ground = groundWithWayOut(hero->position())) hero->setPosition(*ground);
}

// He may have laid floors all around himself, or taken away the steps, and have nothing left for others.
void BuildingAssistant::helpBuilderDown() {
  auto* hero = PlayerMainCharacterController::Instance.get();
  if (!hero) return;
  if (const auto ground = groundBelowFloor(hero->object())) hero->movementController->TeleportTo(*ground);
}

void BuildingAssistant::onDestroy() {
  // The model is shared and may outlive this component, so it must not go on holding something as
  // lifted for a builder who is gone.
  BuildingDataModel->setLifted(nullptr);
  if (needExternalSave && !SavedGame::isClosed()) BuildingDataModel->SaveCollection();
}

void BuildingAssistant::DrawBuiltItems() {
  // The list is emptied before the old objects are destroyed, so nobody finds a record in it whose
  // object is already gone, and a second call does not double the base.
  for (const Built& record : std::exchange(buildedItemsGO, {})) destroyNow(record->buildingItemGO);
  for (const auto& item : BuildingDataModel->GetAllBuildingItems()) {
    // A record that cannot be drawn is reported and left out, and the others are still set up.
    try {
      DrawBuildedItem(item);
    } catch (const std::exception& failure) {
      ExceptionExtention::ShowException("Draw BuildingItem:" + item->blueprintName, failure);
    }
  }
}

// The item is remembered before its condition is shown, because showCondition works on the record.
// A whole item needs no such call after being created. Contents are loaded last, for rubble as
// well. A missing blueprint throws before any object is created, and DrawBuiltItems catches it.
void BuildingAssistant::DrawBuildedItem(const std::shared_ptr<BuildingItem>& item) {
  const Blueprint* blueprint = item->BuildingInventoryItem();
  if (!blueprint) throw std::runtime_error("there is no such blueprint");
  Object& thing = DrawPlaceBuildingItem(*blueprint, item->CellItem(), item->rotateAngle);
  const Built record = remember(item, thing);
  if (item->isRuined()) showCondition(record);
  FillLootInBuiltGO(*item, thing);
}

Object& BuildingAssistant::DrawPlaceBuildingItem(const Blueprint& blueprint, const Cell& cell, float angle) {
  // Created where it stands: at one point, all colliders of a large home would meet each other.
  const Stand stand = standOf(blueprint, cell, angle);
  // The stand is given in the frame of the container, while instantiate is given world terms,
  // hence the conversion of place and turn.
  Object& thing =
      instantiate(ItemShape::of(*blueprint.resultItems.front().item), buildingsCont->toWorld().point(stand.place),
                  buildingsCont->rotation() * stand.turn, buildingsCont);
  // controllerOf follows the pointer without a check, so a shape without a controller gets one
  // here, before anything asks for it.
  if (!thing.findBelow<BuildingItemController>(Inactive::Include)) thing.add<BuildingItemController>();
  putInPlace(thing, blueprint, cell, angle);
  return thing;
}

// The group is looked up by the item's name without the space: "Corner Shelf" is sought as
// "CornerShelf". With no such group, or no anchors on it, the answer is an empty list and standOf
// falls back to the container itself.
std::vector<Ref<Object>> BuildingAssistant::fixedPointsOf(const Blueprint& blueprint) const {
  const Object* group = furnitureFixedPoints->child(replaced(blueprint.resultItems.front().item->name(), " ", ""));
  const auto* anchors = group ? group->find<FurnitureFixedPoints>() : nullptr;
  return anchors ? anchors->points : std::vector<Ref<Object>>();
}

BuildingAssistant::Stand BuildingAssistant::standOf(const Blueprint& blueprint, const Cell& address,
                                                    float angle) const {
  // The address that comes in may lack place and size, so they are worked out here before they are
  // used.
  const Cell cell = located(address);
  if (blueprint.constructionType == FurnitureFixed) {
    const auto points = fixedPointsOf(blueprint);
    const Object* point = furnitureFixedPoints;
    // For fixed furniture mapJ is the number of an anchor, not a column or row. With three
    // anchors, 2 takes the third, while 5 or -1 takes the first, as a negative number turns into a
    // huge one in the cast.
    if (!points.empty()) point = points[static_cast<size_t>(cell.mapJ) < points.size() ? cell.mapJ : 0];
    return {buildingsCont->toWorld().inverse().point(point->position()),
            buildingsCont->rotation().inverse() * point->rotation()};
  }

  // A wall stands on its edge, anything else on the middle of the cells that it covers.
  Vector3 place{cell.PosX, blueprint.constructionType == Floor ? 0 : heightAt(cell), cell.PosZ};
  // An angle saved for something that cannot be rotated is ignored.
  float heading = blueprint.isRotate ? angle : 0;
  if (blueprint.constructionType == Construction) {
    // The side of the cell gives a wall its shift and its turn; an angle of its own is added to
    // that.
    place += cell.DeltaPosition();
    heading += cell.DeltaRotation().y;
  } else {
    // One column and one row give no shift. Three columns and one row take 2 * deltaX from x and
    // nothing from z.
    place -=
        {cell.deltaX * static_cast<float>(blueprint.col - 1), 0, cell.deltaZ * static_cast<float>(blueprint.row - 1)};
  }
  return {place, Rotation::about(kUp, heading)};
}

// Used for new things and for putting a moved one back. Just the object changes; the model keeps
// its address and angle. The name is made from the address, j first: a Chest at j 3, i 5 starts
// with "Chest_3,5_", and its side follows.
void BuildingAssistant::putInPlace(Object& thing, const Blueprint& blueprint, const Cell& cell, float angle) {
  const std::string& name = blueprint.resultItems.front().item->name();
  thing.setName(fmt::format("{}_{},{}_{}", name, cell.mapJ, cell.mapI, textOf(cell.position)));
  const auto [place, turn] = standOf(blueprint, cell, angle);
  thing.setLocalPosition(place);
  thing.setLocalRotation(turn);
}

BuildingAssistant::Built BuildingAssistant::remember(std::shared_ptr<BuildingItem> item, Object& thing) {
  // Has to come before the item is moved into the record in the next line, which leaves the
  // argument empty. From then on the object leads to its item and the record leads to both.
  controllerOf(thing).buildingItem = item;
  return buildedItemsGO.emplace_back(std::make_shared<BuildingItemGameObject>(std::move(item), thing));
}

// A failure to load is reported here and goes no further, so the thing stays standing and in the
// list, with its name unchanged.
void BuildingAssistant::FillLootInBuiltGO(BuildingItem& item, Object& thing) {
  try {
    const std::string name = BuiltContents(thing).load(item.uniqueName);
    // Exchange answers the old name. If the item had "a" and loading answers "b", it now holds "b"
    // and a save is asked for; with equal names nothing is written.
    if (std::exchange(item.uniqueName, name) != name) needExternalSave = true;
  } catch (const std::exception& failure) {
    ExceptionExtention::ShowException("Fill loot in building object", failure);
  }
}

// Works in both directions, for damage as for repair. Use is switched first, so that a selected
// thing is let go before its looks change.
void BuildingAssistant::showCondition(const Built& record) {
  const bool isWhole = !record->buildingItem->isRuined();
  setUsable(record, isWhole);
  BuildingItemController& controller = controllerOf(*record->buildingItemGO);
  isWhole ? controller.ShowBuildingModel() : controller.ShowDestroyedModel();
}

// Whoever is at work on what comes down has to let go of it.
void BuildingAssistant::setUsable(const Built& record, bool usable) {
  // Records are compared by identity. If it was just being moved, the reset also puts it back in
  // its saved place, so the rubble lies where the model has it.
  if (!usable && record == currentBuildingItemGameObject) {
    HideSelectedIndicator();
    ResetCurrentBuildingItem();
  }
  // Trigger, interaction and marker may each be missing. The trigger is released on the way to
  // rubble and needs nothing when the thing is whole again; the other two are set both ways.
  if (auto* trigger = record->buildingItemGO->find<TriggerBase>(); trigger && !usable) trigger->UnUse();
  if (auto* use = record->buildingItemGO->find<InteractionObject>()) use->canInteract = usable;
  if (auto* marker = record->buildingItemGO->findBelow<MapMarker>()) usable ? marker->show() : marker->hide();
}

// The objects stay, so a bench works on and a box keeps what lies in it.
void BuildingAssistant::ReDrawBuiltItems(const BuildingItems& items) {
  for (const auto& item : items) {
    // Items without a record are skipped. The mesh is built once after the loop, not for each
    // item.
    if (const Built record = recordOf(*item)) showCondition(record);
  }
  UpdateNavMesh();
}

// Compares address and blueprint, not pointers, so another copy of the item finds the record too.
// The cell alone would not do: a floor and what stands on it can share one. Null when nothing
// matches.
BuildingAssistant::Built BuildingAssistant::recordOf(const BuildingItem& item) const {
  const auto found = std::find_if(buildedItemsGO.begin(), buildedItemsGO.end(), [&](const Built& record) {
    return record->buildingItem->CellItem() == item.CellItem() &&
           record->buildingItem->blueprintName == item.blueprintName;
  });
  return found == buildedItemsGO.end() ? nullptr : *found;
}

void BuildingAssistant::UpdateNavMesh() {
  // Looked up once and then kept. Another place may be loaded at the same time, so just a surface
  // in the same scene counts; without one no mesh is built.
  if (!navMeshSurface) {
    for (auto* surface : findEvery<NavigationSurface>()) {
      if (surface->object().scene() == object().scene()) navMeshSurface = surface;
    }
  }
  if (navMeshSurface) navMeshSurface->Build();
}

void BuildingAssistant::EnterToBuildingMode(std::optional<BuildingType> type) {
  ResetCurrentBuildingItem();
  // Must follow the reset, which clears the tab that was asked for.
  autoBuildingType = type;
  isBuildingMode = true;
  markTakenCells();
  showWhereItFits();
  gridCont->setActive(true);
}

void BuildingAssistant::ExitFromBuildingMode() {
  isBuildingMode = false;
  // Forgotten before the looks are restored, so a later HideSomeBuildings does nothing until a tab
  // is opened again.
  currentBuildingType.reset();
  ResetCurrentBuildingItem();
  HideSelectedIndicator();
  gridCont->setActive(false);
  ShowAllBuildigs();
}

void BuildingAssistant::openTab(BuildingType type) {
  // Set first, because HideSomeBuildings compares with it.
  currentBuildingType = type;
  ResetCurrentBuildingItem();
  HideSelectedIndicator();
  HideSomeBuildings();
  markTakenCells();
}

// Safe to call with empty hands: each step then has nothing to undo or sets what is already set.
void BuildingAssistant::ResetCurrentBuildingItem() {
  currRotationPrepareBuilding = 0;
  autoBuildingType.reset();

  // What was being moved has been saved in its old place all along.
  const bool wasMoving = std::exchange(currentBuildingMode, BuildingModes::None) == BuildingModes::Update;
  // Must be read before the record is let go below. In any mode but Update this stays empty, as a
  // thing that is merely selected has not left its place.
  if (const Built moved = wasMoving ? currentBuildingItemGameObject : nullptr) {
    const BuildingItem& item = *moved->buildingItem;
    putInPlace(*moved->buildingItemGO, *item.BuildingInventoryItem(), item.CellItem(), item.rotateAngle);
  }
  BuildingDataModel->setLifted(nullptr);

  EventManager::TriggerEvent(UIEvent::UNCHECK_ALL_INVENTORY_ITEM_TOGGLE);
  currentBuildingItemGameObject = nullptr;
  currentBlueprint = nullptr;
  currentCell.reset();
  RemovePreparedBuildingItem();
  BuildingUIController::CloseConfirmBuildingWnd();
  isGridStale_ = true;
  EventManager::TriggerEvent(UIEvent::UPDATE_BUILDING_HINT, std::string());
}

// With off, the range handler and the extra selection parts disappear. A missing record, or one
// whose object is destroyed, is passed over.
void BuildingAssistant::ChangeInventoryTrigger(const Built& record, bool on) {
  if (!record || !record->buildingItemGO) return;
  const BuildingItemController& controller = controllerOf(*record->buildingItemGO);
  setShown(controller._RangeHandler, on);
  for (Object* extra : controller._extraSelectGOs) setShown(extra, on);
  // Walls turn clear for the survivor, but not for the builder.
  if (auto* clearing = record->buildingItemGO->findBelow<ObjectDissolveController>(Inactive::Include))
    clearing->setEnabled(on);
}

void BuildingAssistant::ChangeInventoryTriggerForAllBuilding(bool on) {
  for (const Built& record : buildedItemsGO) ChangeInventoryTrigger(record, on);
}

void BuildingAssistant::AllBuildsSetBuildingControllerEnable(bool on) {
  for (const Built& record : buildedItemsGO) {
    if (record->buildingItemGO) controllerOf(*record->buildingItemGO).setEnabled(on);
  }
}

void BuildingAssistant::HideSomeBuildings() {
  if (!currentBuildingType) return;
  for (const Built& record : buildedItemsGO) {
    const Blueprint& blueprint = *record->buildingItem->BuildingInventoryItem();
    // Floors and ladders keep their looks whichever tab is open.
    if (blueprint.constructionType == Floor || blueprint.constructionType == Ladder) continue;
    // The matching ones are restored as well, since the tab that was open before may have dimmed
    // them.
    buildingTypeOf(blueprint) == currentBuildingType ? SetNormalMaterial(record) : SetHideMaterial(record);
  }
}

void BuildingAssistant::ShowAllBuildigs() {
  for (const Built& record : buildedItemsGO) SetNormalMaterial(record);
}

void BuildingAssistant::SetNormalMaterial(const Built& record) {
  if (!record->buildingItemModel) return;
  const auto models = record->buildingItemModel->findAllBelow<Model>(Inactive::Include);
  // Models and saved materials are paired by their order, inactive parts included. Where the
  // counts differ the shorter one decides: of five models with four saved materials, the fifth is
  // left alone.
  for (size_t part = 0; part < std::min(models.size(), record->defaultMaterials.size()); ++part) {
    // One that has never been shown had none yet.
    Material* before = record->defaultMaterials[part];
    // setMaterial ignores null, so a part that had no material is cleared directly.
    before ? setMaterial(*models[part], before) : models[part]->materials.clear();
  }
}

void BuildingAssistant::SetHideMaterial(const Built& record) {
  SetMaterialToObject(record->buildingItemModel, hiddenDrawMaterial);
}

void BuildingAssistant::SetMarkMaterial(const Built& record) {
  SetMaterialToObject(record->buildingItemModel, markMaterial);
}

// Nothing is saved here. Undoing it relies on the materials that the record took earlier.
void BuildingAssistant::SetMaterialToObject(Object* object, Material* material) {
  if (!object) return;
  for (Model* model : object->findAllBelow<Model>(Inactive::Include)) setMaterial(*model, material);
}

// The answer is ordered by category and blueprint, not by slot. Two slots with the same chair give
// its blueprint twice.
std::vector<BuildingAssistant::Blueprint*> BuildingAssistant::GetFurnitureBlueprint() {
  using enum BlueprintCategory;
  InventoryManager::Items carried;
  for (const auto* place : placesAtHand()) std::ranges::copy(place->AllItems(), std::back_inserter(carried));
  std::vector<Blueprint*> found;
  for (const auto category : {Furniture, CarpetWeavingMachine, HomeFurniture}) {
    for (Blueprint* blueprint : InventoryManager::GetBlueprints(category)) {
      // The comparison below reads the first result, which an empty list does not have.
      if (blueprint->resultItems.empty()) continue;
      for (const auto& item : carried) {
        if (item->ID() == blueprint->resultItems.front().item->ID()) found.push_back(blueprint);
      }
    }
  }
  return found;
}

// Null and a blueprint without results count as not carried, and are ruled out before the first
// result is read.
bool BuildingAssistant::IsFurnitureInInventory(const Blueprint* blueprint) {
  return blueprint && !blueprint->resultItems.empty() && countAtHand(*blueprint->resultItems.front().item) > 0;
}
