/*
 * Moves the view while somebody builds, and turns taps into choices on the grid. Moves of the view
 * set a goal, and a routine brings the rig there, at once for keys and drags. New places are
 * mostly reckoned from the goal and not from the rig, so a glide that is cut short does not
 * distort them. A touch is followed from press to release, and becomes a tap when it was no drag
 * and ended off the widgets. SetBuildingMode has to run first, because it finds the camera and the
 * rig that the rest works with.
 */
#include "game/building/windows/building_camera_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/platform/input.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/controls/pointer.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/grid_markers.h"
#include "game/characters/camera/camera_controller.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/ui/helpers/tap_sounds.h"

REGISTER(BuildingCameraController)

namespace {

constexpr float kFurtherTurn = 1.9f, kFurtherGlide = 0.5f;  // what the far view makes of the offsets
constexpr float kMoveSeconds = 0.2f;
constexpr float kKeySpeed = 18;             // metres a second
constexpr float kLongestTap = 5;            // pixels
constexpr Vector2 kFirstPlace{0.5f, 0.6f};  // of the view: just beyond the survivor

bool IsPointerOverUIObject(Vector2 pointer) {
  return !widgetsAt(pointer).empty();
}

}  // namespace

void BuildingCameraController::onCreate() {
  if (!Instance || Instance->object().scene() != object().scene()) Instance = this;
}

void BuildingCameraController::SetBuildingMode(bool isAutoBuild) {
  camera_ = mainCamera();
  if (!camera_) return;
  // Where there is a CameraController its object is moved, otherwise the camera itself.
  rig_ = CameraController::Instance ? &CameraController::Instance->object() : &camera_->object();
  isMouseDown = false;

  const bool isFurther = CameraController::Instance && CameraController::CAMERA_FURTHER_SETTING.get();
  const Vector3 shift =
      isFurther ? buildingOffsetPos * CameraController::Instance->offsetFurtherCoef : buildingOffsetPos;
  // In the far view an offset of 10 degrees becomes 19.
  const Vector3 turn = buildingOffsetRotation * (isFurther ? kFurtherTurn : 1);
  glideTo({FixCameraPosition(rig_->position() + shift), Rotation::fromEuler(rig_->rotation().euler() + turn)},
          isAutoBuild ? 0 : kGlideSeconds);
}

void BuildingCameraController::glideTo(const View& view, float seconds) {
  goal_ = view;
  // Two glides at once would both write to the rig, so the old one ends before the new one starts.
  gliding_.stop();
  if (rig_) gliding_ = start(ChangeCameraView(seconds));
}

Routine BuildingCameraController::ChangeCameraView(float seconds) {
  const View from{rig_->position(), rig_->rotation()};
  for (float elapsed = 0; rig_; elapsed += time().realDelta()) {
    // With 0 seconds the comparison fails at once, so nothing is divided by zero and the first
    // pass lands on the goal. With 0.2 seconds, an elapsed 0.05 gives a quarter of the way.
    const float part = elapsed < seconds ? elapsed / seconds : 1;
    rig_->setPosition(lerp(from.position, goal_.position, part));
    rig_->setRotation(lerp(from.rotation, goal_.rotation, part));
    // An exact comparison will do, because the last part is set to 1 and not summed up.
    if (part == 1) break;
    co_await nextFrame();
  }
}

void BuildingCameraController::MoveCameraToPosition(Vector3 pos) {
  if (!isEnabled()) return;
  // Ends a drag that is under way, or the finger would pull the view off its new place.
  isMouseDown = false;
  const float share = CameraController::CAMERA_FURTHER_SETTING.get() ? kFurtherGlide : 1;
  pos += Vector3{cameraMoverDeltaX, 0, cameraMoverDeltaZ} * share;
  // Only x and z come from the position; height and rotation stay those of the goal.
  glideTo({FixCameraPosition(pos.atHeight(goal_.position.y)), goal_.rotation}, kMoveSeconds);
}

Vector3 BuildingCameraController::FixCameraPosition(Vector3 vec) const {
  // The height is let through unchanged; the limits hold for the ground plan alone.
  return {std::clamp(vec.x, minPosX, maxPosX), vec.y, std::clamp(vec.z, minPosZ, maxPosZ)};
}

void BuildingCameraController::SetCameraPosition(Vector3 vec) {
  glideTo({FixCameraPosition(vec), goal_.rotation}, 0);
}

void BuildingCameraController::onFrame() {
  const BuildingAssistant* assistant = BuildingAssistant::Instance;
  if (!assistant || !assistant->isBuildingMode || !camera_) return;

  // The keys that walk the survivor move the view while he builds.
  const Vector3 wish{input().axis("Horizontal"), 0, input().axis("Vertical")};
  // The wish is turned by the heading alone, so that forward runs level however steeply the view
  // looks down. At 18 metres a second, a frame of 0.05 seconds moves it 0.9.
  if (wish != Vector3())
    SetCameraPosition(goal_.position +
                      Rotation::about(kUp, goal_.rotation.euler().y) * wish * (kKeySpeed * time().realDelta()));

  if (input().touches().empty()) return;
  const Touch touch = input().touches().front();
  if (touch.phase == Touch::Phase::Began) return MouseDown(touch.position);
  // A touch that began on a widget is ignored up to its release, even when it slides off.
  if (!isMouseDown) return;

  // Runs for the release too, so that a last jump of the finger still counts as a drag before the
  // tap is decided.
  DoSwipe(touch.position);
  if (touch.isDown()) return;
  isMouseDown = false;
  // A touch that stops in another way than by Ended is no tap.
  if (touch.phase == Touch::Phase::Ended && !isDraging && !isRest_ && !IsPointerOverUIObject(touch.position))
    BuildingClick(touch.position);
}

// A tap moves the view, so that the rest of a series would meet another cell.
void BuildingCameraController::MouseDown(Vector2 pointer) {
  isMouseDown = !IsPointerOverUIObject(pointer);
  isDraging = false;
  isRest_ = pointers().isRestOfSeries();
  startTouch = lastTouch_ = pointer;
}

// The ground stays under the finger.
void BuildingCameraController::DoSwipe(Vector2 pointer) {
  // Once it is a drag it stays one, even if the finger comes back to where it started.
  isDraging = isDraging || (pointer - startTouch).length() > kLongestTap;
  if (!isDraging) return;
  // The last touch is left alone until the drag begins, so the first pixels are made up for. From
  // 100 to 104 nothing moves; at 107 the view follows the whole 7.
  const Vector3 held = groundUnder(camera_->rayThroughScreen(std::exchange(lastTouch_, pointer)));
  // Both points are taken with the camera where it stands now, and their difference is what the
  // view has to move.
  SetCameraPosition(goal_.position + held - groundUnder(camera_->rayThroughScreen(pointer)));
}

Vector3 BuildingCameraController::groundUnder(const Ray& ray, float height) const {
  // A ray that does not meet the plane gives distance 0, which is its own starting point.
  return ray.at(ray.distanceToPlane(object().position() + kUp * height, kUp).value_or(0));
}

// Floors lie above the ground, and hide what is behind them.
Vector3 BuildingCameraController::pointOfGrid(const Ray& ray) const {
  const BuildingAssistant& assistant = *BuildingAssistant::Instance;
  const Vector3 onFloor = groundUnder(ray, assistant.floorHeight);
  // The point at floor height counts just when its cell has a height above 0. Otherwise the ray is
  // followed down to the ground, which may be another cell.
  return assistant.heightAt(assistant.addressOf(onFloor)) > 0 ? onFloor : groundUnder(ray);
}

void BuildingCameraController::BuildingClick(Vector2 pointer) {
  const BuildingAssistant& assistant = *BuildingAssistant::Instance;
  const Ray ray = camera_->rayThroughScreen(pointer);
  // Without a blueprint in hand, a tap picks among the things already built.
  if (!assistant.currentBlueprint) return selectThingOn(ray);
  if (assistant.currentBlueprint->constructionType == BuildingAssistant::Blueprint::ConstructionTypes::FurnitureFixed)
    return;

  const Vector3 point = pointOfGrid(ray);
  const CellController* cell = assistant.controllerAt(assistant.addressOf(point));
  // Beside the grid there is no cell, and the tap passes without a sound.
  if (!cell) return;
  TapSounds::accept();
  cell->SelectObject(point, false, false);
}

// What belongs to the other tab is seen through, and tapped through.
void BuildingCameraController::selectThingOn(const Ray& ray) {
  BuildingAssistant& assistant = *BuildingAssistant::Instance;
  BuildingItemController* nearest = nullptr;
  float least = std::numeric_limits<float>::infinity();
  for (const auto& built : assistant.buildedItemsGO) {
    auto* thing = built->buildingItemGO->findBelow<BuildingItemController>();
    const auto away = thing && thing->isSelectable() ? ray.distanceTo(thing->selectionBounds()) : std::nullopt;
    // A miss is skipped, and of two things equally far away the first in the list stays.
    if (!away || *away >= least) continue;
    least = *away;
    nearest = thing;
  }
  if (nearest) {
    TapSounds::accept();
    return nearest->Select();
  }
  // A tap that meets nothing takes back the selection.
  assistant.HideSelectedIndicator();
  assistant.ResetCurrentBuildingItem();
}

// Where the view lies beside the grid, the nearest cell of its border stands in.
void BuildingCameraController::SetCentralCell() {
  const BuildingAssistant& assistant = *BuildingAssistant::Instance;
  const Vector3 point = camera_ ? pointOfGrid(camera_->rayThroughView(kFirstPlace)) : object().position();
  const Cell under = assistant.addressOf(point);
  // Cells are numbered from 1, so on a grid of 10 by 10 the address 0, 12 becomes 1, 10. The point
  // itself is handed on as it was.
  const Cell nearest(std::clamp(under.mapI, 1, assistant.maxI), std::clamp(under.mapJ, 1, assistant.maxJ));
  assistant.controllerAt(nearest)->SelectObject(point, true, true);
}
