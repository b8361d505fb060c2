#include "game/quests/tracker/task_on_map.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/story/story_arrow.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/tracker/track_quest_hud_controller.h"

REGISTER(TaskOnMap)

namespace {

constexpr float kSecondsBetweenGlances = 0.3f;

// Rolled up, the tracker shows what it did before.
std::string shownTask() {
  const auto* tracker = TrackQuestHUDController::Instance.get();
  const TrackQuestGroup* open = tracker && tracker->isRunning() ? tracker->openGroup() : nullptr;
  return open ? open->shown() : TrackQuestGroup::followedQuest();
}

bool isStepOf(const std::string& quest, const std::string& step) {
  return step.substr(0, step.find('/')) == quest && isStepActive(step);
}

// Where an arrow already leads.
Object* arrowsGoal(const std::string& quest) {
  for (const StoryArrow* arrow : findEvery<StoryArrow>()) {
    const auto* gate = arrow->object().find<StoryGate>();
    const auto* pointer = arrow->object().findBelow<TutorialMapArrowController>();
    const auto leadsThere = [&](const std::string& step) { return isStepOf(quest, step); };
    if (gate && pointer && pointer->target && std::ranges::any_of(gate->during, leadsThere)) return pointer->target;
  }
  return nullptr;
}

// Of several places the nearest.
const Object* nearestPlaceOf(const std::string& quest) {
  if (!GlobalMap::GlobalMap::Instance) return nullptr;
  const auto& map = *GlobalMap::GlobalMap::Instance;
  const auto away = [&](const Object* place) { return distance(place->position(), map.survivorPosition()); };
  const Object* nearest = nullptr;
  for (const auto& spot : map.AllLocations) {
    const auto isHere = [&](const GlobalMap::BaseMapLocationConfiguration* scene) {
      return scene && std::ranges::any_of(stepsIn(scene->sceneToLoad),
                                          [&](const std::string& step) { return isStepOf(quest, step); });
    };
    const auto* own = spot->GetConfiguration();
    const Object* place = &spot->object();
    if ((!nearest || away(place) < away(nearest)) && (isHere(own) || isHere(own->nestedLocation))) nearest = place;
  }
  return nearest;
}

void lookAt(const Object& place) {
  if (ViewDrag::Instance) ViewDrag::Instance->MoveSmoothlyCameraToPosition(place.position());
}

}  // namespace

void TaskOnMap::lookAtPlaceOf(const std::string& quest) {
  lastTask_ = shownTask();
  lastGoal_ = arrowsGoal(lastTask_);
  Object* goal = arrowsGoal(quest);
  if (const Object* place = goal ? goal : nearestPlaceOf(quest)) lookAt(*place);
}

// Places and arrows come up while the map is open. Behind a talk the game nearly stands still, but not the map.
Routine TaskOnMap::followTracker() {
  for (;;) {
    co_await realSeconds(kSecondsBetweenGlances);
    const std::string task = shownTask();
    Object* goal = arrowsGoal(task);
    if (task.empty() || (task == lastTask_ && goal == lastGoal_)) continue;
    const Object* place = goal ? goal : nearestPlaceOf(task);
    if (!place) continue;
    lookAt(*place);
    lastTask_ = task;
    lastGoal_ = goal;
  }
}
