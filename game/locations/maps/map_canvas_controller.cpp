/*
 * Moves the map under the hero instead of moving the hero: each late frame turns the panel and
 * shifts the canvas by his negated map position. Markers come in through SetMarker(). A routine
 * compares their distance to him once a second and shows or hides their icons, while those that
 * move or turn are also updated each frame.
 */
#include "game/locations/maps/map_canvas_controller.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/widgets/widget.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/locations/map_marker.h"

REGISTER(MapCanvasController)

namespace {

constexpr double kSecondsBetweenLooks = 1;

// Only a real change has the canvas drawn anew.
void turn(Object& widget, float degrees) {
  const Rotation turned = Rotation::about(kForward, degrees);
  if (widget.localRotation() != turned) widget.setLocalRotation(turned);
}

}  // namespace

void MapCanvasController::onEnable() {
  if (Instance && Instance != this) return logError("MapCanvasController must be singletion");
  Instance = this;
  // Read once, on enabling, so later turns of the camera don't change which way is up. Without a
  // camera the last value stays.
  if (CameraController::Instance) heading_ = CameraController::Instance->Rotation.y;
  // Stopped first, so that enabling again doesn't leave two routines running.
  switching_.stop();
  switching_ = start(switchNearAndFar());
}

void MapCanvasController::onDisable() {
  if (Instance == this) Instance = nullptr;
}

Object* MapCanvasController::layerOf(CategoryOfMarkers category) {
  // The first call makes one layer for each category, in the order of the enumeration. The
  // category's value is then the index, which holds only while the values run from 0 without gaps.
  if (layers_.empty()) {
    for (const CategoryOfMarkers each : membersOf<CategoryOfMarkers>()) {
      Object& layer = createObject(textOf(each), &RectCanvas->object());
      needRectangle(layer).setSize({});
      layers_.emplace_back(&layer);
    }
  }
  return layers_.at(static_cast<size_t>(category));
}

void MapCanvasController::SetMarker(MapMarker& marker) {
  if (marker.UpgratePosition || marker.UpgrateRotation) Markers.emplace_back(&marker);
  AllMarkers.emplace_back(&marker);
  showIfNear(marker);
}

bool MapCanvasController::hasMarkerAt(Vector3 place, std::string_view sprite, float reach) const {
  return std::ranges::any_of(AllMarkers, [&](const MapMarker* marker) {
    return marker && marker->markerSprite == sprite && marker->isRunning() &&
           (marker->getPosition() - place).atHeight(0).length() < reach;
  });
}

Routine MapCanvasController::switchNearAndFar() {
  for (co_await nextFrame();; co_await seconds(kSecondsBetweenLooks)) {
    // Empty entries go first, because the loop below dereferences each one unchecked.
    std::erase(Markers, nullptr);
    std::erase(AllMarkers, nullptr);
    for (const MapMarker* marker : AllMarkers) showIfNear(*marker);
  }
}

void MapCanvasController::showIfNear(const MapMarker& marker) const {
  // In all these cases the icon stays as it was, neither shown nor hidden.
  if (!heroObject() || !isActiveChanging || !marker.isActive || marker.NotDisable || !marker.MarkerImage) return;
  marker.MarkerImage->object().setActive(distance(marker.getPosition(), heroObject()->position()) < minDistance);
}

void MapCanvasController::onLateFrame() {
  if (!heroObject() || Instance != this) return;
  for (MapMarker* marker : Markers) {
    if (marker) marker->CustomUpdate();
  }
  const float facing = heroObject()->rotation().euler().y;
  const float up = rotateMap ? facing : heading_;
  turn(markersPanel->object(), up);
  // With a heading of 90 and the survivor facing 120, the arrow is turned by -30. With rotateMap
  // both are 120 and it gets 0.
  if (mapArrow) turn(*mapArrow, up - facing);
  const Vector3 place = placeOnMap(heroObject()->position());
  if (RectCanvas->object().localPosition() != -place) RectCanvas->setOffset({-place.x, -place.y});
}

void MapCanvasController::ShowGlitchEffect() {
  setShown(glitchImage, true);
}

void MapCanvasController::HideGlitchEffect() {
  setShown(glitchImage, false);
}
