/*
 * Twice a second, sets the size of a quest sign and of its image on the map by whether the tracker
 * follows the quest of the gate above it. Where a BuildingAssistant exists, it first shifts the
 * sign aside with whoever stands there. The shift now in force is kept in aside_, from which the
 * original spot is worked out again at each check.
 */
#include "game/quests/tracker/sign_of_quest.h"

#include <algorithm>

#include "engine/widgets/widget.h"
#include "game/building/building_assistant.h"
#include "game/core/player/player_quests.h"
#include "game/locations/map_marker.h"
#include "game/locations/maps/map_canvas_controller.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/scripts/home_fittings.h"

REGISTER(SignOfQuest)

namespace {

constexpr float kSecondsBetweenChecks = 0.5f;
constexpr float kSizeBesideTheWay = 0.6f;

// What only offers something, a letter or an errand, lies beside the way as well.
bool isOnHisWay(const StoryGate& gate) {
  const auto step = std::ranges::find_if(gate.during, isStepActive);
  // Only the first active step of the gate counts. The quest's name is what stands before the
  // slash, "a" for "a/b"; without a slash it is the whole text.
  return step != gate.during.end() && TrackQuestGroup::isFollowed(step->substr(0, step->find('/')));
}

}  // namespace

Routine SignOfQuest::watch() {
  for (;; co_await seconds(kSecondsBetweenChecks)) {
    if (BuildingAssistant::Instance) stayWithGuest();
    const auto* gate = object().findAbove<StoryGate>();
    // A sign under no gate has full size.
    const float size = !gate || isOnHisWay(*gate) ? 1 : kSizeBesideTheWay;
    sign->setLocalScale({size, size, size});
    const auto* marker = object().find<MapMarker>();
    if (marker && marker->MarkerImage) marker->MarkerImage->object().setLocalScale({size, size, size});
  }
}

void SignOfQuest::stayWithGuest() {
  // Taking off the old shift first keeps the sign from drifting. At 12 with a shift of 2 the spot
  // is 10; if the way aside from 10 is still 2, nothing moves, and if it is 0, the sign goes back
  // to 10.
  const Vector3 spot = object().position() - aside_, aside = ObstacleCellController::wayAsideFrom(spot);
  if (aside == aside_ || object().findAbove<ObstacleCellController>()) return;
  object().setPosition(spot + aside);
  // Must change together with the position, or the next check would start from a wrong spot.
  aside_ = aside;
  auto* marker = object().find<MapMarker>();
  if (marker && marker->MarkerImage) marker->setLocalPos(MapCanvasController::placeOnMap(marker->getPosition()));
}
