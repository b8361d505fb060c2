/*
 * Moves the map's camera by finger or by a glide, and opens the place that is tapped. One
 * component keeps the grabbed point of the ground under the finger, inside a rectangle; the other
 * pans by the movement on the screen, inside circles, and tells a tap from a drag. Both remember a
 * press from its first frame and drop it when the touch ends. They share the glide, which runs as
 * a routine beside their frames.
 */
#include "game/global_map/scenery/map_camera.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/layers.h"
#include "engine/core/scene.h"
#include "engine/physics/physics.h"
#include "engine/platform/input.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/widget.h"
#include "game/global_map/hud/location_marker.h"
#include "game/global_map/hud/map_status.h"
#include "game/global_map/places/base_location.h"

REGISTER(ViewDrag)
REGISTER(GlobalMap::GlobalMapCameraBoundsController)
REGISTER(GlobalMap::GlobalMapCameraController)

namespace {

constexpr float kGlideSpeed = 400;

// Under a finger the map stands still, or a tap would miss what it was meant for. A drag ends the glide.
Routine glide(Object& camera, Vector3 target) {
  // Ends only on reaching the target exactly. A touch merely holds it up, and whoever wants it
  // gone must stop the routine.
  while (camera.position() != target) {
    if (input().touches().empty())
      camera.setPosition(moveTowards(camera.position(), target, kGlideSpeed * time().realDelta()));
    co_await nextFrame();
  }
}

// The labels of places lie on the map, and move with it.
bool isOnMap(Vector2 pixel) {
  const std::vector<Widget*> widgets = widgetsAt(pixel);
  return widgets.empty() || widgets.front()->object().findAbove<LocationMarker>();
}

bool hasWandered(const Touch& touch, Vector2 pressedAt) {
  return distance(touch.position, pressedAt) > pointers().dragThreshold();
}

}  // namespace

void ViewDrag::onCreate() {
  // The first one stays, unlike the bounds below, where the newest replaces the one before.
  if (!Instance) Instance = this;
}

void ViewDrag::onFrame() {
  const Touch* touch = input().touches().empty() ? nullptr : &input().touches().front();
  if (!touch || !touch->isDown()) {
    isDragging = false;
    pressedAt_.reset();
    return;
  }
  if (touch->phase == Touch::Phase::Began && isOnMap(touch->position)) {
    pressedAt_ = touch->position;
    held_ = groundAt(touch->position);
  }
  // A press that began on a widget, or off the ground, never becomes a drag, wherever the finger
  // goes.
  if (!pressedAt_ || !held_) return;

  // Once begun, a drag lasts until the finger lifts, even if it returns to where it started.
  isDragging = isDragging || hasWandered(*touch, *pressedAt_);
  const auto underFinger = groundAt(touch->position);
  if (!isDragging || !underFinger) return;
  glide_.stop();
  // If the finger held x 10 and is now over 7, the camera moves by 3, which brings 10 back under
  // it. The ground must be looked up again afterwards, because the answer depends on where the
  // camera stands.
  object().setPosition(inside(object().position() + *held_ - *underFinger));
  // At the edge the finger slides over the map, so that turning back answers at once.
  held_ = groundAt(touch->position);
}

void ViewDrag::onPause(bool) {
  // The finger may lift during a pause, so a drag needs a new press afterwards.
  isDragging = false;
  pressedAt_.reset();
}

void ViewDrag::standOver(Vector3 position) {
  object().setPosition(standpointFor(position));
}

void ViewDrag::MoveSmoothlyCameraToPosition(Vector3 position) {
  glide_.stop();
  glide_ = start(glide(object(), standpointFor(position)));
}

void ViewDrag::FixStartPositionCamera() {
  object().setPosition(inside(object().position()));
}

Vector3 ViewDrag::standpointFor(Vector3 position) const {
  // The camera keeps its height, and the limits apply to where it stands, not to the point it
  // looks at.
  return inside(position.atHeight(object().position().y) + cameraOffset);
}

Vector3 ViewDrag::inside(Vector3 position) const {
  const Vector3 upLeft = farUpLeft->position(), downRight = farDownRight->position();
  // On the screen x grows to the left and z downwards, so the upper left corner has the greatest x
  // and the least z. Swapped corners would turn both ranges round.
  return {clamp(position.x, downRight.x, upLeft.x), position.y, clamp(position.z, upLeft.z, downRight.z)};
}

std::optional<Vector3> ViewDrag::groundAt(Vector2 pixel) const {
  const Ray ray = object().find<Camera>()->rayThroughScreen(pixel);
  // A level or rising ray does not come down to the ground. Otherwise the ray is followed to
  // height 0: from 50 high with a slope of −0.5 that is 100 along it.
  if (ray.direction.y >= 0) return std::nullopt;
  return (ray.origin - ray.direction * (ray.origin.y / ray.direction.y)).atHeight(0);
}

namespace GlobalMap {

void GlobalMapCameraBoundsController::onCreate() {
  if (Instance) destroy(Instance);
  Instance = this;
}

bool GlobalMapCameraBoundsController::IsPositionInBounds(Vector3 position) const {
  // The circles work as one area, and one of them is enough. A box always answers no, which stops
  // panning. The centres belong at height 0, because only the position is flattened.
  return Type == BoundsType::Circle && std::ranges::any_of(_cameraBoundsData, [&](const MapCameraBoundsData& circle) {
           return distance(position.atHeight(0), circle.BoundCircleCenter->position()) <= circle.BoundRadius;
         });
}

Camera& GlobalMapCameraController::MapCamera() const {
  return *object().find<Camera>();
}

void GlobalMapCameraController::MoveSmoothlyCameraToPosition(Vector3 position) {
  glide_.stop();
  // Unlike a pan, a glide is not held to the circles.
  glide_ = start(glide(object(), position.atHeight(object().position().y) + cameraOffset));
}

void GlobalMapCameraController::onFrame() {
  // A second finger or a running glide cancels the press, so lifting one of two fingers does not
  // count as a tap.
  if (glide_ || input().touches().size() != 1) return pressedAt_.reset();
  const Touch& touch = input().touches().front();
  // Any widget stops the press here, the labels of places included.
  if (touch.phase == Touch::Phase::Began && widgetsAt(touch.position).empty() && !pointers().isRestOfSeries()) {
    pressedAt_ = touch.position;
    isTap_ = true;
  }
  if (!pressedAt_) return;

  isTap_ = isTap_ && !hasWandered(touch, *pressedAt_);
  // Panning starts at once; the threshold decides only whether this is still a tap.
  if (touch.isDown()) return pan(touch);
  pressedAt_.reset();
  // A touch that was cancelled rather than ended chooses nothing.
  if (isTap_ && touch.phase == Touch::Phase::Ended) choosePlaceAt(touch.position);
}

void GlobalMapCameraController::onLateFrame() {
  MapCamera().fieldOfView = clamp(MapCamera().fieldOfView, MinFOV, MaxFOV);
}

void GlobalMapCameraController::pan(const Touch& touch) {
  // Twice the orthographic size is the height of the view, so this turns pixels into map units.
  // With a size of 50 on 1000 pixels, 10 pixels are 1 unit.
  const Vector2 moved = touch.moved * (2 * MapCamera().orthographicSize / MapCamera().targetSize().y);
  const Vector3 next = object().position() + Vector3{moved.x, 0, moved.y};
  const auto* bounds = GlobalMapCameraBoundsController::Instance.get();
  // A step that would leave the circles is dropped whole, and without bounds there is no panning.
  if (bounds && bounds->IsPositionInBounds(next)) object().setPosition(next);
}

void GlobalMapCameraController::choosePlaceAt(Vector2 pixel) const {
  const auto hit = physics().castRay(MapCamera().rayThroughScreen(pixel),
                                     {.length = MapCamera().farthest, .layers = 1 << static_cast<int>(Layer::Map)});
  if (hit && MapStatus::Instance) MapStatus::Instance->choose(hit->object().find<BaseLocation>());
}

}  // namespace GlobalMap
