/*
 * Links a built thing in the scene to its record and switches between its whole, falling and
 * ruined looks. A tap passes through Select, SelectObject and SetSelectedObject, each with its own
 * test, and ends at the assistant with the frame to draw. A fall shows the falling model first and
 * leaves a delayed call to bring the rubble; standing the thing up again cancels that call.
 */
#include "game/building/building_item_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/physics/collider.h"
#include "engine/scenery/particles.h"
#include "game/building/building_assistant.h"
#include "game/core/if_present.h"

REGISTER(BuildingItemController)

namespace {

constexpr int kWornBelow = 50;  // percent

void show(Object* holder, Object* filling) {
  if (!holder) return;
  // Filled only while the holder has no children, so a second fall reuses the first copy.
  if (filling && holder->children().empty()) instantiate(*filling, holder);
  holder->setActive(true);
}

}  // namespace

void BuildingItemController::onCreate() {
  setEnabled(BuildingAssistant::Instance && BuildingAssistant::Instance->isBuildingMode);
}

void BuildingItemController::Select() {
  const BuildingAssistant* assistant = BuildingAssistant::Instance;
  if (assistant && assistant->isBuildingMode && !assistant->currentBlueprint) SelectObject();
}

bool BuildingItemController::isSelectable() const {
  const BuildingAssistant* assistant = BuildingAssistant::Instance;
  return assistant && buildingItem && !buildingItem->isRuined() &&
         assistant->currentBuildingType == buildingTypeOf(*buildingItem->BuildingInventoryItem());
}

void BuildingItemController::SelectObject() {
  if (isSelectable()) SetSelectedObject();
}

void BuildingItemController::SetSelectedObject() {
  // The open tab is not tested here, so a direct call can select a thing from another tab.
  if (!buildingItem || buildingItem->isRuined()) return;
  const Bounds frame = selectionBounds();
  BuildingAssistant::Instance->SelectBuildedItem(*buildingItem, frame.centre, frame.size());
}

Bounds BuildingItemController::selectionBounds() const {
  const Object& shape = selectItemObj ? *selectItemObj : buildingModel ? *buildingModel : object();
  // Starts as a point at the shape's position, so a shape without models still gives a valid,
  // empty frame there.
  Bounds all{shape.position(), {}};
  for (const Model* model : shape.findAllBelow<Model>()) all.include(model->bounds());
  return all;
}

bool BuildingItemController::asksForRepair() const {
  return buildingItem && buildingItem->canBeRuined() && !buildingItem->isRuined() &&
         buildingTypeOf(*buildingItem->BuildingInventoryItem()) == BuildingType::Furniture &&
         buildingItem->durabilityPercent() < kWornBelow;
}

// Rubble is in nobody's way.
void BuildingItemController::setWhole(bool whole) {
  setShown(buildingModel, whole);
  for (Collider* collider : object().findAll<Collider>()) {
    // Areas stay switched on, so they still work around rubble.
    if (!collider->isArea) collider->setEnabled(whole);
  }
  // Raised after the model and colliders have changed but before the falling model or rubble is
  // shown. A fall with a falling model raises it twice, at its start and when the rubble comes.
  ConditionChanged();
}

void BuildingItemController::PlayDesoroyingAnim() {
  if (!destroyingModel) return ShowDestroyedModel();
  setWhole(false);
  show(destroyingModel, destroyingModelPrefab);
  show(destroyingParticles, destroyingParticlesPrefab);
  callLater(this, &BuildingItemController::ShowDestroyedModel, destroyingTime);

  // Looked up only after the holder was filled, because the animator may be part of the fresh
  // copy.
  if (auto* animator = destroyingModel->findBelow<Animator>()) animator->setTrigger("destroy");
  if (!destroyingParticles) return;
  for (Particles* particles : destroyingParticles->findAllBelow<Particles>()) particles->play();
}

void BuildingItemController::ShowDestroyedModel() {
  setWhole(false);
  setShown(destroyingModel, false);
  setShown(destroyingParticles, false);
  show(destroyedModel, destroyedModelPrefab);
}

void BuildingItemController::ShowBuildingModel() {
  // Without this, a thing restored within destroyingTime of its fall would still turn to rubble
  // when the delayed call arrives.
  cancelCalls(&BuildingItemController::ShowDestroyedModel);
  setWhole(true);
  setShown(destroyingModel, false);
  setShown(destroyedModel, false);
}
