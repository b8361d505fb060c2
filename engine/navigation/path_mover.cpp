/*
 * Turns speed and frame time into a distance and spends it along the anchors, so that a fast
 * object can pass several in one frame.
 */
#include "engine/navigation/path_mover.h"

#include "engine/core/clock.h"

REGISTER(PathMover)

void PathMover::onStart() {
  if (startsItself) StartMoving();
}

void PathMover::StartMoving() {
  next_ = 0;
  moving_ = !anchors.empty();
}

void PathMover::onFrame() {
  float left = speed * time().delta();
  while (moving_ && left > 0) {
    // Anchors that are gone are left out.
    if (const Object* anchor = anchors[next_]) {
      Vector3 from = object().position();
      Vector3 way = anchor->position() - from;
      if (turns && way.atHeight(0).length() > kShortestLength) {
        object().setRotation(Rotation::looking(way.atHeight(0)));
      }
      object().setPosition(moveTowards(from, anchor->position(), left));
      // Out of reach for this frame: next_ stays, and the next frame goes on towards the same
      // anchor.
      if (way.length() > left) return;
      left -= way.length();
    }
    if (++next_ < anchors.size()) continue;
    next_ = 0;
    moving_ = goesRound;
    if (goesRound) return;  // one round a frame is enough
  }
}
