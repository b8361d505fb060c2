/*
 * Gives an object its icon on the small map and keeps the two in step. Since the map may come
 * later than the object, a routine waits for it and then calls Init, which makes the icon in the
 * layer of its category. Until then isActive holds the wish to be seen and needRepaintMarker the
 * wish to be green. Updates move and turn the icon, and hiding only deactivates it so that it can
 * come back.
 */
#include "game/locations/map_marker.h"

#include "engine/widgets/image.h"
#include "game/characters/base_movement_controller.h"
#include "game/core/if_present.h"
#include "game/locations/maps/map_canvas_controller.h"

REGISTER(MapMarker)
REGISTER(MapMarkerTimelineNPC)

namespace {

constexpr Colour kQuestGreen{0.24313726f, 0.8901961f, 0.039215688f, 1};
constexpr float kSmallestPulse = 10;
constexpr float kLargestPulse = 30;
constexpr float kPulseSpeed = 10;

// The map is seen from above, and turns the other way than headings count.
Rotation turnOnMap(float heading) {
  return Rotation::about(kForward, -heading);
}

}  // namespace

void MapMarker::onStart() {
  hasStarted_ = true;
  if (isActive) start(initWhenMapIsThere());
}

Routine MapMarker::initWhenMapIsThere() {
  while (!MapCanvasController::Instance) co_await nextFrame();
  // The marker may have been hidden during the wait, or another wait may have made the icon
  // already.
  if (isActive && !MarkerImage) Init();
}

void MapMarker::Init() {
  MapCanvasController* map = MapCanvasController::Instance;
  if (!map || MarkerImage) return;
  auto& icon = createObject("Marker", map->layerOf(markerCategory)).add<Image>();
  icon.setSprite(markerSprite.empty() ? "map_" + textOf(markerCategory) : markerSprite);
  putOnMap(icon);
  map->SetMarker(*this);

  // What is not turned like its object stands upright on the screen.
  const bool isTurned = markerSprite.empty() && markerCategory >= CategoryOfMarkers::fence;
  const bool showsHeading = isSetRotationOnceAtStart || UpgrateRotation || isTurned;
  // An upright icon is given the map's own heading, which cancels the turn of the map around it.
  icon.object().setLocalRotation(turnOnMap(showsHeading ? object().rotation().euler().y : map->heading()));
  if (needRepaintMarker) icon.setColour(kQuestGreen);
  legs_ = object().find<BaseMovementController>();
  if (isAnimated) start(pulse());
}

void MapMarker::putOnMap(Widget& picture) {
  // MarkerImage is set first, because setLocalPos does nothing without it.
  MarkerImage = &picture;
  picture.setStopsPointer(false);
  picture.rectangle().setSize({markerSize, markerSizeY == 0 ? markerSize : markerSizeY});
  setLocalPos(MapCanvasController::placeOnMap(getPosition()));
  isActive = true;
}

void MapMarker::show() {
  isActive = true;
  if (MarkerImage) return MarkerImage->object().setActive(true);
  start(initWhenMapIsThere());
}

void MapMarker::hide() {
  // This also stops a wait under way from making the icon.
  isActive = false;
  setShown(MarkerImage, false);
}

bool MapMarker::isVisible() const {
  return MarkerImage && MarkerImage->object().active();
}

void MapMarker::setLocalPos(Vector3 position) {
  if (MarkerImage && MarkerImage->object().localPosition() != position) {
    MarkerImage->rectangle().setOffset({position.x, position.y});
  }
}

void MapMarker::setOpacity(float opacity) {
  // The colour is replaced as a whole, so this takes away the quest's green as well;
  // ResetColorMarkerToQuest relies on that.
  if (MarkerImage) MarkerImage->setColour({1, 1, 1, opacity});
}

void MapMarker::SetGreenColorMarkerToQuest() {
  // Without an icon the wish is kept for Init; with one it is fulfilled at once.
  needRepaintMarker = !MarkerImage;
  if (MarkerImage) MarkerImage->setColour(kQuestGreen);
}

void MapMarker::ResetColorMarkerToQuest() {
  needRepaintMarker = false;
  setOpacity(1);
}

void MapMarker::CustomUpdate() {
  // legs_ is found in Init, so an object without a movement controller stays put here unless
  // IgnoreEnemyCobdition is set.
  if (IgnoreEnemyCobdition || (legs_ && legs_->State == BaseMovementController::CharacterState::Moving)) follow(0);
}

void MapMarker::follow(float turnedBy) {
  if (!MarkerImage) return;
  if (UpgratePosition) setLocalPos(MapCanvasController::placeOnMap(getPosition()));
  if (UpgrateRotation) MarkerImage->object().setLocalRotation(turnOnMap(object().rotation().euler().y - turnedBy));
}

Routine MapMarker::pulse() {
  while (MarkerImage) {
    const float width = MarkerImage->rectangle().width();
    // Grows by 10 a second in real time, then falls from 30 back to 10, so a full round takes
    // about two seconds. The width sets both sides, which makes the icon square.
    const float next =
        width < kLargestPulse ? std::min(width + kPulseSpeed * time().realDelta(), kLargestPulse) : kSmallestPulse;
    MarkerImage->rectangle().setSize({next, next});
    co_await endOfFrame();
  }
}

void MapMarker::onEnable() {
  if (enableReShowing && MarkerImage && !isActive) show();
  // Its wait for the map has ended when its object was hidden.
  if (hasStarted_ && isActive && !MarkerImage) start(initWhenMapIsThere());
}

// One that has no icon yet still gets it.
void MapMarker::onDisable() {
  // Without an icon isActive must stay true, or onEnable would not resume the wait.
  if (MarkerImage) hide();
}

void MapMarker::onDestroy() {
  // The icon hangs in the map's layer and not below this object, so it would outlast it.
  if (MarkerImage) destroy(&MarkerImage->object());
}
