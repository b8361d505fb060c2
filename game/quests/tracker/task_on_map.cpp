#include "game/quests/tracker/task_on_map.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/quests/actions/game_conditions.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/story/story_arrow.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/tracker/task_of_place.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "quest_runtime/quest.h"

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

// How sure it is that a task goes on in a place.
enum class Clue { SaidFirst, SentThere, StepIsThere, SomebodyKnowsOfIt, None };

bool isSentTo(SceneName scene, const QuestRuntime::Quest& quest) {
  return std::ranges::any_of(quest.nodes, [&](const QuestRuntime::Node& node) {
    return node.state() == QuestRuntime::NodeState::Active && !node.repeat &&
           std::ranges::any_of(node.conditions, [&](const auto& condition) {
             const auto* arrival = condition.template as<LocationRelatedQuestCondition>();
             return arrival && arrival->m_parameter == scene &&
                    arrival->m_message != LocationRelatedQuestCondition::LocationMessages::ExitFromLocation;
           });
  });
}

Clue clueTo(const std::string& id, const GlobalMap::BaseMapLocationConfiguration& place) {
  if (isSentTo(place.sceneToLoad, *playerQuest(id))) return Clue::SentThere;
  Clue best = place.nestedLocation ? clueTo(id, *place.nestedLocation) : Clue::None;
  for (const std::string& step : stepsIn(place.sceneToLoad)) {
    if (isStepOf(id, step)) best = std::min(best, step == id ? Clue::SomebodyKnowsOfIt : Clue::StepIsThere);
  }
  return best;
}

// What he has lost lies where its tags say, or below there.
std::set<SceneName> placesOf(const QuestRuntime::Quest& quest) {
  std::set<SceneName> places = placesNamedIn(quest);
  for (const char* tag : {"above", "location"}) {
    const auto place = parseEnum<SceneName>(quest.tag(tag));
    if (places.empty() && place) places.insert(*place);
  }
  return places;
}

// Of several places the nearest.
const Object* placeOf(const std::string& quest) {
  if (!GlobalMap::GlobalMap::Instance || !playerQuest(quest)) return nullptr;
  const auto& map = *GlobalMap::GlobalMap::Instance;
  const std::set<SceneName> named = placesOf(*playerQuest(quest));
  std::pair best(Clue::None, 0.0f);
  const Object* found = nullptr;
  for (const auto& spot : map.AllLocations) {
    const auto& place = *spot->GetConfiguration();
    const bool isNamed = std::ranges::any_of(named, [&](SceneName scene) { return place.leadsTo(scene); });
    const std::pair here(isNamed ? Clue::SaidFirst : clueTo(quest, place),
                         distance(spot->object().position(), map.survivorPosition()));
    if (here >= best) continue;
    best = here;
    found = &spot->object();
  }
  return found;
}

void lookAt(const Object& place) {
  if (ViewDrag::Instance) ViewDrag::Instance->MoveSmoothlyCameraToPosition(place.position());
}

}  // namespace

void TaskOnMap::onCreate() {
  Instance = this;
  TaskOfPlace::turnBack();
}

void TaskOnMap::lookAtPlaceOf(const std::string& quest) {
  lastTask_ = shownTask();
  lastGoal_ = arrowsGoal(lastTask_);
  Object* goal = arrowsGoal(quest);
  if (const Object* place = goal ? goal : placeOf(quest)) lookAt(*place);
}

// Places and arrows come up while the map is open. Behind a talk the game nearly stands still, but not the map.
Routine TaskOnMap::followTracker() {
  for (;;) {
    co_await realSeconds(kSecondsBetweenGlances);
    const std::string task = shownTask();
    Object* goal = arrowsGoal(task);
    if (task.empty() || (task == lastTask_ && goal == lastGoal_)) continue;
    const Object* place = goal ? goal : placeOf(task);
    if (!place) continue;
    lookAt(*place);
    lastTask_ = task;
    lastGoal_ = goal;
  }
}
