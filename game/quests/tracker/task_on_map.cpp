#include "game/quests/tracker/task_on_map.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/tracker/task_of_place.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/tracker/track_quest_hud_controller.h"

REGISTER(TaskOnMap)

namespace {

constexpr float kSecondsBetweenGlances = 0.3f;

// Rolled up, the tracker shows what it did before.
std::pair<std::string, std::optional<SceneName>> shownStep() {
  const auto* tracker = TrackQuestHUDController::Instance.get();
  const TrackQuestGroup* open = tracker && tracker->isRunning() ? tracker->openGroup() : nullptr;
  const std::string task = open ? open->shown() : TrackQuestGroup::followedQuest();
  const auto* quest = playerQuest(task);
  return {task, quest ? placeOf(*quest) : std::nullopt};
}

void lookAt(const Object& place) {
  if (ViewDrag::Instance) ViewDrag::Instance->MoveSmoothlyCameraToPosition(place.position());
}

}  // namespace

void TaskOnMap::onCreate() {
  Instance = this;
  TaskOfPlace::turnBack();
}

Object* TaskOnMap::spotOf(const std::string& quest) {
  if (!GlobalMap::GlobalMap::Instance || !playerQuest(quest)) return nullptr;
  const auto& map = *GlobalMap::GlobalMap::Instance;
  const auto place = placeOf(*playerQuest(quest));
  if (!place) return nullptr;
  Object* nearest = nullptr;
  const auto metres = [&](const Object& spot) { return distance(spot.position(), map.survivorPosition()); };
  for (const auto& spot : map.AllLocations) {
    if (spot->GetConfiguration()->leadsTo(*place) && (!nearest || metres(spot->object()) < metres(*nearest)))
      nearest = &spot->object();
  }
  return nearest;
}

void TaskOnMap::lookAtPlaceOf(const std::string& quest) {
  const Object* place = spotOf(quest);
  if (!place) return;
  seen_ = shownStep();
  lookAt(*place);
}

// Places come up while the map is open. Behind a talk the game nearly stands still, but not the map.
Routine TaskOnMap::followTracker() {
  for (;;) {
    co_await realSeconds(kSecondsBetweenGlances);
    const auto step = shownStep();
    const Object* place = step == seen_ ? nullptr : spotOf(step.first);
    if (!place) continue;
    lookAt(*place);
    seen_ = step;
  }
}
