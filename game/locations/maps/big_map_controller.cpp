/*
 * Opens the small map as a full view by borrowing its rectangle: BigMapShow hangs it into the
 * dragging area, and BigMapHide returns it to the parent it came from. While it is there,
 * MapDragging shifts the surrounding objTransform and scales the map inside it. Wheel, slider
 * steps and pinches end in zoomTo, which keeps the scale in its range and the offset within the
 * borders. A chosen zoom lasts beyond closing the map, until a double tap resets it.
 */
#include "game/locations/maps/big_map_controller.h"

#include "engine/widgets/controls/control.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/maps/ground_markers.h"
#include "game/locations/maps/map_canvas_controller.h"
#include "game/quests/story/step_marks.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/quest.h"

REGISTER(MapDragging)
REGISTER(BigMapController)

namespace {

constexpr float kZoomOfWheel = 0.25f;
constexpr double kLongAgo = -10;
constexpr float kPartOfView = 0.85f;  // within which the next step is well in sight

void hangInto(Rectangle& map, Object& parent, float scale) {
  // Local values are kept on the move, then scale and offset are set afresh, so nothing of the
  // former place carries over.
  map.object().setParent(&parent, Keep::Local);
  map.object().setSiblingIndex(0);
  map.object().setLocalScale(kOne * scale);
  map.setOffset({});
}

// The largest scale, up to the usual one, at which the next step of his task is in sight. He is in the middle.
float scaleWithNextStep(float usual, Vector2 view) {
  const MapCanvasController* map = MapCanvasController::Instance;
  if (!map || !heroObject()) return usual;
  float best = 0;
  for (const StepMark& mark : stepMarksHere()) {
    if (!TrackQuestGroup::isFollowed(mark.quest())) continue;
    const Vector3 way = Rotation::about(kUp, -map->heading()) * (mark.place - heroObject()->position());
    // He stands in the middle, so a step has only half the view on its side; hence the doubling,
    // and the division leaves a margin at the edge.
    const Vector2 onMap = Vector2(std::abs(way.x), std::abs(way.z)) * (MapCanvasController::speed * 2 / kPartOfView);
    // A step 400 by 100 in a view of 800 by 600 allows min(2, 6) = 2. The largest value over all
    // marks wins, so it is enough that the easiest step is in sight. The floor of 1 avoids
    // dividing by zero when he stands on the step.
    best = std::max(best, std::min(view.x / std::max(onMap.x, 1.0f), view.y / std::max(onMap.y, 1.0f)));
  }
  return best > 0 ? std::min(usual, best) : usual;
}

}  // namespace

void MapDragging::SetZoomTarget(Object* target) {
  // A slider whose range changes tells of it, and that is not the player's choice.
  zoomTarget = nullptr;
  if (zoomSlider) zoomSlider->setRange(minZoomScale, maxZoomScale);
  zoomTarget = target;
  // A distance from an earlier pinch would make the new target jump.
  _prevPinchDistance.reset();
  if (!target) return;
  // The scale the target comes with becomes the default, so it must be set before this call.
  _defaultZoomScale = target->localScale().x;
  showScale(_sessionZoomScale.value_or(_defaultZoomScale));
}

// Any corner of the ground can be brought to the middle of the view, and no farther.
void MapDragging::RefreshBorders() {
  const Object* floors = zoomTarget ? zoomTarget->descendant(textOf(CategoryOfMarkers::floor)) : nullptr;
  if (!floors) return;
  // Starting from zero keeps the centred position within the borders, whatever the ground covers.
  farUpLeft = farDownRight = {};
  for (const Widget* ground : floors->findAllBelow<Widget>()) {
    const Area area = ground->rectangle().worldArea();
    const Vector2 low = objTransform->toLocal({area.low.x, area.low.y, 0});
    const Vector2 high = objTransform->toLocal({area.high.x, area.high.y, 0});
    // The signs turn because the map moves against the view: ground from -300 to 500 across allows
    // offsets from -500 to 300.
    farUpLeft = {std::min(farUpLeft.x, -high.x), std::max(farUpLeft.y, -low.y)};
    farDownRight = {std::max(farDownRight.x, -low.x), std::min(farDownRight.y, -high.y)};
  }
}

void MapDragging::ClampPosition() {
  // Sets the present offset again, which pulls it inside borders that have shrunk.
  MoveToPoint(objTransform->offset().x, objTransform->offset().y);
}

void MapDragging::MoveToPoint(float x, float y) {
  objTransform->setOffset({clamp(x, farUpLeft.x, farDownRight.x), clamp(y, farDownRight.y, farUpLeft.y)});
}

void MapDragging::ResetZoom() {
  // Forgotten, so that the next opening starts from the default scale too.
  _sessionZoomScale.reset();
  objTransform->setOffset({});
  showScale(_defaultZoomScale);
}

void MapDragging::ApplyZoomStep(float step) {
  if (zoomTarget) zoomTo(zoomTarget->localScale().x + step);
}

void MapDragging::zoomTo(float scale) {
  if (!zoomTarget) return;
  // From scale 1 to 2 the offset doubles, say from 50 to 100. The old scale is read from the
  // target, so this must come before showScale changes it.
  _sessionZoomScale = clamp(scale, minZoomScale, maxZoomScale);
  // What lies in the middle of the view stays there.
  objTransform->setOffset(objTransform->offset() * (*_sessionZoomScale / zoomTarget->localScale().x));
  showScale(*_sessionZoomScale);
}

void MapDragging::showScale(float scale) {
  if (!zoomTarget) return;
  zoomTarget->setLocalScale(kOne * scale);
  // The borders are measured on the scaled ground, so they follow the new scale, and the offset is
  // clamped only after that. The slider is set silently, or it would report the change as the
  // player's and zoom again.
  RefreshBorders();
  ClampPosition();
  if (zoomSlider) zoomSlider->setValueSilently(scale);
}

void MapDragging::onPress(PointerEvent& event) {
  if (input().touches().size() > 1) return;
  const bool isSecond = time().realNow() - _lastTapTime <= doubleTapInterval &&
                        (event.position - _lastTapPos).length() <= doubleTapMaxDistance;
  // After a double tap the time is thrown far back, so that a quick third tap begins a new pair.
  _lastTapTime = isSecond ? kLongAgo : time().realNow();
  _lastTapPos = event.position;
  if (isSecond) ResetZoom();
}

void MapDragging::onDrag(PointerEvent& event) {
  if (input().touches().size() > 1) return;
  // Pointer movement is divided by the world scale, so that the map keeps up with the finger on
  // every screen size.
  const Vector2 moved = objTransform->offset() + event.moved / object().worldScale().x;
  MoveToPoint(moved.x, moved.y);
}

void MapDragging::onScroll(PointerEvent& event) {
  ApplyZoomStep(event.scrolled.y * kZoomOfWheel);
}

void MapDragging::onFrame() {
  const auto& fingers = input().touches();
  if (fingers.size() < 2 || !zoomTarget) return _prevPinchDistance.reset();
  const float spread = (fingers[0].position - fingers[1].position).length();
  // The first frame with two fingers only records their distance, and zooming starts with the
  // next.
  const auto before = std::exchange(_prevPinchDistance, spread);
  // With a sensitivity of 0.01, fingers going from 200 to 220 apart scale the map by 1.2.
  if (before && spread != *before) zoomTo(zoomTarget->localScale().x * (1 + (spread - *before) * pinchSensitivity));
}

bool BigMapController::InitVariables() {
  radar = findFirst<GroundLocationMarkerBehaviour>();
  return radar;
}

// Beside an open window its corner can still be tapped, and the map would come up behind that one.
void BigMapController::BigMapShow() {
  if (isFullScreenMap || MenuExit::isAnyOpen()) return;
  isFullScreenMap = true;
  if (!radar) InitVariables();
  // A scene without a radar counts as having a signal.
  const bool hasSignal = !radar || !radar->IsNotShow();
  fullView->setActive(true);
  const Status* hud = Status::Instance;
  showTerm(locationName, hud && hud->LocationName ? hud->LocationName->term() : "");
  setShown(noSignalLabel, !hasSignal);
  mapDragging->setEnabled(hasSignal);
  if (hasSignal) {
    // Remembered before the map is moved, as BigMapHide needs it for the way back.
    home_ = miniMapRectTransform->object().parent();
    mapDragging->objTransform->setOffset({});
    const Vector2 view = mapDragging->object().find<Rectangle>()->size();
    // The next step may ask for a smaller scale than the zoom allows, so the minimum has the last
    // word.
    const float scale = std::max(scaleWithNextStep(scaleFullMap, view), mapDragging->minZoomScale);
    hangInto(*miniMapRectTransform, mapDragging->objTransform->object(), scale);
    // Must follow hangInto, since the scale set there is taken as the default and the borders are
    // measured in the new place.
    mapDragging->SetZoomTarget(&miniMapRectTransform->object());
  }
  corner->setActive(false);
}

void BigMapController::BigMapHide() {
  if (!isFullScreenMap) return;
  isFullScreenMap = false;
  corner->setActive(true);
  // Let go before the map returns to its corner, so that gestures no longer scale it there.
  mapDragging->SetZoomTarget(nullptr);
  // home_ is empty if the view has so far opened only without a signal, and then the map never
  // left its corner.
  if (home_) hangInto(*miniMapRectTransform, *home_, 1);
  fullView->setActive(false);
}
