#include "game/quests/tracker/step_at_rim.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets/rectangle.h"
#include "game/core/player/the_hero.h"
#include "game/locations/maps/map_canvas_controller.h"
#include "game/quests/story/step_marks.h"
#include "game/quests/tracker/track_quest_group.h"

REGISTER(StepAtRim)

namespace {

constexpr float kSecondsBetweenSteps = 0.3f;

// From the middle of the small map to the nearest mark of that step; none where it has no mark.
std::optional<Vector2> wayToStep() {
  const MapCanvasController* map = MapCanvasController::Instance;
  std::optional<Vector2> nearest;
  if (!map || !heroObject()) return nearest;
  for (const StepMark& mark : stepMarksHere()) {
    if (!TrackQuestGroup::isFollowed(mark.quest())) continue;
    const Vector3 way = Rotation::about(kUp, -map->heading()) * (mark.place - heroObject()->position());
    const Vector2 onMap = Vector2(way.x, way.z) * MapCanvasController::speed;
    if (!nearest || onMap.length() < nearest->length()) nearest = onMap;
  }
  return nearest;
}

}  // namespace

Routine StepAtRim::watch() {
  for (;; co_await seconds(kSecondsBetweenSteps)) {
    const auto way = wayToStep();
    const float farthest = way ? std::max(std::abs(way->x), std::abs(way->y)) : 0;
    const bool isBeyond = farthest > reach;
    sign->object().setActive(isBeyond);
    // By whole units, so that the map is not drawn anew for each step of his.
    if (isBeyond) sign->setOffset({std::round(way->x * reach / farthest), std::round(way->y * reach / farthest)});
  }
}
