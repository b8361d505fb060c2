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

REGISTER(BuildingCameraController)

namespace {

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
  rig_ = CameraController::Instance ? &CameraController::Instance->object() : &camera_->object();
  usualFieldOfView_ = CameraController::Instance ? CameraController::Instance->FOV : camera_->fieldOfView;
  isMouseDown = false;

  // It begins with the view as it is. The distance stays, and with it the haze; the view widens instead.
  const Vector3 angles = rig_->rotation().euler();
  view_ = {groundUnder({rig_->position(), rig_->forward()}), angles.x, camera_->fieldOfView};
  heading_ = angles.y;
  distance_ = std::max(distance(view_.focus, rig_->position()), 1.f);
  const float height = viewHeight * (CameraController::CAMERA_FURTHER_SETTING.get() ? furtherCoef : 1);
  const View wide{FixCameraPosition(view_.focus), pitch, toDegrees(2 * std::atan(height / 2 / distance_))};
  glideTo(wide, isAutoBuild ? 0 : kGlideSeconds);
}

// The survivor's camera finds back to him by itself.
void BuildingCameraController::leaveBuildingMode() {
  gliding_.stop();
  if (camera_) gliding_ = start(restoreFieldOfView(kGlideSeconds));
}

Routine BuildingCameraController::restoreFieldOfView(float seconds) {
  for (float elapsed = 0; camera_; elapsed += time().realDelta()) {
    camera_->fieldOfView = mix(view_.fieldOfView, usualFieldOfView_, clamp01(elapsed / seconds));
    if (elapsed >= seconds) break;
    co_await nextFrame();
  }
}

void BuildingCameraController::apply(const View& view) {
  view_ = view;
  if (!rig_ || !camera_) return;
  const Rotation turn = Rotation::fromEuler({view.pitch, heading_, 0});
  rig_->setRotation(turn);
  rig_->setPosition(view.focus - turn.forward() * distance_);
  camera_->fieldOfView = view.fieldOfView;
}

void BuildingCameraController::glideTo(const View& view, float seconds) {
  goal_ = view;
  gliding_.stop();
  gliding_ = start(ChangeCameraView(seconds));
}

Routine BuildingCameraController::ChangeCameraView(float seconds) {
  const View from = view_;
  for (float elapsed = 0; elapsed < seconds; elapsed += time().realDelta()) {
    const float part = elapsed / seconds;
    apply({lerp(from.focus, goal_.focus, part), mix(from.pitch, goal_.pitch, part),
           mix(from.fieldOfView, goal_.fieldOfView, part)});
    co_await nextFrame();
  }
  apply(goal_);
}

void BuildingCameraController::MoveCameraToPosition(Vector3 pos) {
  if (!isEnabled()) return;
  isMouseDown = false;
  pos -= Rotation::about(kUp, heading_).right() * cameraMoverDelta;
  glideTo({FixCameraPosition(pos), goal_.pitch, goal_.fieldOfView}, kMoveSeconds);
}

Vector3 BuildingCameraController::FixCameraPosition(Vector3 vec) const {
  return {std::clamp(vec.x, minPosX, maxPosX), object().position().y, std::clamp(vec.z, minPosZ, maxPosZ)};
}

void BuildingCameraController::SetCameraPosition(Vector3 vec) {
  glideTo({FixCameraPosition(vec), goal_.pitch, goal_.fieldOfView}, 0);
}

void BuildingCameraController::onFrame() {
  const BuildingAssistant* assistant = BuildingAssistant::Instance;
  if (!assistant || !assistant->isBuildingMode || !camera_) return;

  // The keys that walk the survivor move the view while he builds.
  const Vector3 wish{input().axis("Horizontal"), 0, input().axis("Vertical")};
  if (wish != Vector3())
    SetCameraPosition(view_.focus + Rotation::about(kUp, heading_) * wish * (kKeySpeed * time().realDelta()));

  if (input().touches().empty()) return;
  const Touch touch = input().touches().front();
  if (touch.phase == Touch::Phase::Began) return MouseDown(touch.position);
  if (!isMouseDown) return;

  DoSwipe(touch.position);
  if (touch.isDown()) return;
  isMouseDown = false;
  if (touch.phase == Touch::Phase::Ended && !isDraging && !IsPointerOverUIObject(touch.position))
    BuildingClick(touch.position);
}

void BuildingCameraController::MouseDown(Vector2 pointer) {
  isMouseDown = !IsPointerOverUIObject(pointer);
  isDraging = false;
  startTouch = lastTouch_ = pointer;
}

// The ground stays under the finger.
void BuildingCameraController::DoSwipe(Vector2 pointer) {
  isDraging = isDraging || (pointer - startTouch).length() > kLongestTap;
  if (!isDraging) return;
  const Vector3 held = groundUnder(camera_->rayThroughScreen(std::exchange(lastTouch_, pointer)));
  SetCameraPosition(view_.focus + held - groundUnder(camera_->rayThroughScreen(pointer)));
}

Vector3 BuildingCameraController::groundUnder(const Ray& ray, float height) const {
  return ray.at(ray.distanceToPlane(object().position() + kUp * height, kUp).value_or(0));
}

// Floors lie above the ground, and hide what is behind them.
Vector3 BuildingCameraController::pointOfGrid(const Ray& ray) const {
  const BuildingAssistant& assistant = *BuildingAssistant::Instance;
  const Vector3 onFloor = groundUnder(ray, assistant.floorHeight);
  return assistant.heightAt(assistant.addressOf(onFloor)) > 0 ? onFloor : groundUnder(ray);
}

void BuildingCameraController::BuildingClick(Vector2 pointer) {
  const BuildingAssistant& assistant = *BuildingAssistant::Instance;
  const Ray ray = camera_->rayThroughScreen(pointer);
  if (!assistant.currentBlueprint) return selectThingOn(ray);
  if (assistant.currentBlueprint->constructionType == BuildingAssistant::Blueprint::ConstructionTypes::FurnitureFixed)
    return;

  const Vector3 point = pointOfGrid(ray);
  if (const CellController* cell = assistant.controllerAt(assistant.addressOf(point)))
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
    if (!away || *away >= least) continue;
    least = *away;
    nearest = thing;
  }
  if (nearest) return nearest->Select();
  assistant.HideSelectedIndicator();
  assistant.ResetCurrentBuildingItem();
}

// Where the view lies beside the grid, the nearest cell of its border stands in.
void BuildingCameraController::SetCentralCell() {
  const BuildingAssistant& assistant = *BuildingAssistant::Instance;
  const Vector3 point = camera_ ? pointOfGrid(camera_->rayThroughView(kFirstPlace)) : object().position();
  const Cell under = assistant.addressOf(point);
  const Cell nearest(std::clamp(under.mapI, 1, assistant.maxI), std::clamp(under.mapJ, 1, assistant.maxJ));
  assistant.controllerAt(nearest)->SelectObject(point, true, true);
}
