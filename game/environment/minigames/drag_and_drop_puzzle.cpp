/*
 * Lets a finger drag a puzzle piece about its parent's area, and settles on release where it ends
 * up. A press goes through onPanStarted(), drags move the piece, and the release ends in
 * onPanCompleted(). Derived classes decide through two calls: DragnDropStarted() may refuse the
 * drag, and DragnDropCanceled() returns true to send the piece back to its start. The sorting
 * order is a number on each piece, carried out as its place among the parent's children.
 */
#include "game/environment/minigames/drag_and_drop_puzzle.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/widgets/rectangle.h"
#include "engine/widgets/widget.h"
#include "game/environment/minigames/puzzles_gameplay.h"

REGISTER(DragAndDropPuzzle)
REGISTER(PuzzlesPieceDragAndDrop)

namespace {

constexpr int kHeldOverLoose = 2;
constexpr float kWithinTheEdge = 90;  // the middle of what is dragged stays so far inside

Vector2 fingerOn(const Rectangle& table, const PointerEvent& event) {
  return table.toLocal({event.position.x, event.position.y, 0});
}

}  // namespace

void DragAndDropPuzzle::onPress(PointerEvent& event) {
  // onPanStarted() is asked last because it already raises the piece and plays the sound.
  if (finger_ || event.button != MouseButton::Left || !onPanStarted()) return;
  const Rectangle& table = needRectangle(*object().parent());
  finger_ = event.pointer;
  // The distance from finger to piece is kept, or the piece would jump under the finger at the
  // first drag.
  grip_ = table.toLocal(object().position()) - fingerOn(table, event);
}

bool DragAndDropPuzzle::onPanStarted() {
  if (GameplayStatus() != Status::InProcess || !DragnDropStarted()) return false;
  startPosition = object().localPosition();
  ChangeSortingOrder(layerOrderDelta, true);
  Minigames::playOnWindow(object(), soundStartDrag);
  return true;
}

void DragAndDropPuzzle::onDrag(PointerEvent& event) {
  if (finger_ != event.pointer) return;
  const Rectangle& table = needRectangle(*object().parent());
  const Area reach = table.area().grown(-kWithinTheEdge);
  const Vector2 wish = fingerOn(table, event) + grip_;
  object().setPosition(
      table.toWorld({clamp(wish.x, reach.low.x, reach.high.x), clamp(wish.y, reach.low.y, reach.high.y)}));
}

void DragAndDropPuzzle::onRelease(PointerEvent& event) {
  if (finger_ != event.pointer) return;
  finger_.reset();
  onPanCompleted();
}

void DragAndDropPuzzle::onPanCompleted() {
  if (DragnDropCanceled()) object().setLocalPosition(startPosition);
  ChangeSortingOrder(layerOrderDelta, false);
}

bool DragAndDropPuzzle::targetPositionTest(Vector3 position) const {
  // Measured in the target's own space: with a width of 100, a piece 49 to the side fits and one
  // 50 away does not.
  const Vector2 away = targetPosition->toLocal(position);
  return std::abs(away.x) < targetPosition->width() / 2 && std::abs(away.y) < targetPosition->height() / 2;
}

void DragAndDropPuzzle::onComplete() {
  ChangeSortingOrder(layerOrderDelta, false);
  if (auto* widget = object().find<Widget>()) widget->setStopsPointer(false);
  if (coreGameplay) coreGameplay->Complete();
}

void DragAndDropPuzzle::ChangeSortingOrder(int delta, bool isNew) {
  // The mark keeps the delta from being added or taken off twice, as both onPanCompleted() and
  // onComplete() lower the piece.
  if (delta == 0 || std::exchange(isOrderChanged, isNew) == isNew) return;
  setSortingOrder(sortingOrder_ + (isNew ? delta : -delta));
}

void DragAndDropPuzzle::setSortingOrder(int order) {
  sortingOrder_ = order;
  // Counts what goes below: everything that is no piece, and pieces of the same or a lower order.
  // Beside a background and pieces of order 1 and 3, order 2 gives index 2.
  const auto liesBelow = [&](const Object* beside) {
    const auto* other = beside->find<DragAndDropPuzzle>();
    return other != this && (!other || other->sortingOrder_ <= order);
  };
  object().setSiblingIndex(static_cast<int>(std::ranges::count_if(object().parent()->children(), liesBelow)));
}

bool PuzzlesPieceDragAndDrop::DragnDropStarted() {
  setSortingOrder(startOrderInLayer + kHeldOverLoose);
  // The scale of a loose piece is divided out while it is held, and multiplied in again if it fits
  // nowhere.
  object().setLocalScale(object().localScale() / scale);
  object().setLocalRotation({});
  return true;
}

bool PuzzlesPieceDragAndDrop::DragnDropCanceled() {
  const bool fits = targetPositionTest(object().position());
  setSortingOrder(fits ? endOrderInLayer : startOrderInLayer);
  Minigames::playOnWindow(object(), fits ? completeSound : soundCancel);
  if (fits) {
    object().setPosition(targetPosition->object().position());
    start(DoScale());
    Complete();
  } else {
    object().setLocalScale(object().localScale() * scale);
  }
  // Never sends the piece back: one that misses stays where it was dropped.
  return false;
}
