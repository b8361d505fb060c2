#include "game/quests/tracker/task_of_place.h"

#include <algorithm>
#include <optional>

#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/stored_value.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/spawners/spawning.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quests/story/step_marks.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/quests/tracker/track_quest_toggle.h"
#include "quest_runtime/windows/quest_window.h"

REGISTER(TaskOfPlace)

namespace {

// The task to which the tracker has turned, while that has something to do here, and which it showed before; with the
// names of their tabs.
constexpr StoredValue<std::string> kTask{"TaskOfPlace", ""}, kItsTab{"TaskOfPlace_Tab", ""},
    kOwnTask{"TaskBeforePlace", ""}, kOwnTab{"TaskBeforePlace_Tab", ""};
constexpr float kSecondsUntilNextLook = 1;
constexpr float kSecondsForNews = 1.5f;  // his arrival may begin a step, or bring a quest

// Also one without a mark. What goes on anywhere may have something here, too.
bool hasStepHere(const std::string& quest) {
  if (const auto isHere = goesOnHere(quest)) return *isHere;
  const auto isItsStep = [&](const std::string& step) {
    return step.substr(0, step.find('/')) == quest && isStepActive(step);
  };
  return std::ranges::any_of(findEvery<StoryGate>(),
                             [&](const StoryGate* gate) { return std::ranges::any_of(gate->during, isItsStep); }) ||
         std::ranges::any_of(findEvery<StoryFight>(), isItsStep, &StoryFight::step);
}

// Where he has left his things when he died. They don't lie there for long, and all that calls him at home can wait.
std::string taskOfLostBag(const TrackQuestHUDController& tracker) {
  if (GameManager::GetActiveSceneName() != SceneName::Home || !HeroLootManager::isAnyBagWaiting()) return "";
  for (const TrackQuestToggle* tab : tracker.toggles) {
    const auto bag = std::ranges::find_if(tab->group->ids(), HeroLootManager::leadsToBag);
    if (bag != tab->group->ids().end()) return *bag;
  }
  return "";
}

// The main road comes first. Whoever only has to fight or gather here has no mark; at home he prepares for anything.
std::string taskHere(const TrackQuestHUDController& tracker) {
  const std::vector<StepMark> marks = stepMarksHere();
  const bool isAtHome = GameManager::GetActiveSceneName() == SceneName::Home;
  for (const TrackQuestToggle* tab : tracker.toggles) {
    for (const std::string& quest : tab->group->ids()) {
      if (std::ranges::count(marks, quest, &StepMark::quest)) return quest;
      if (!isAtHome && goesOnHere(quest).value_or(false)) return quest;
    }
  }
  return "";
}

// He has not turned to something else meanwhile.
bool isStillShown() {
  const std::string followed = TrackQuestGroup::followedQuest(), task = kTask.get();
  const bool isItsTabOpen = TrackQuestHUDController::currentToggleIndex() == kItsTab.get();
  return !task.empty() && isItsTabOpen && (followed == task || followed.empty());
}

// That task goes on elsewhere, but his own is to come back once he has his things, from every bag.
bool isOnWayToBag() {
  return HeroLootManager::leadsToBag(kTask.get()) && HeroLootManager::isAnyBagWaiting() && isStillShown();
}

}  // namespace

void TaskOfPlace::turnBack() {
  if (isOnWayToBag()) return;
  const auto own = isStillShown() ? parseEnum<TrackQuestTypeQuest>(kOwnTab.get()) : std::nullopt;
  kTask.set("");
  if (!own) return;
  if (kOwnTab.get() == kItsTab.get()) return TrackQuestGroup::follow(kOwnTask.get());
  TrackQuestHUDController::setCurrentToggleIndex(*own);
}

Routine TaskOfPlace::turnTracker() {
  auto& tracker = *object().find<TrackQuestHUDController>();
  co_await locationIsReady(kSecondsUntilNextLook);
  co_await seconds(kSecondsForNews);
  for (; !hasLooked_; co_await seconds(kSecondsUntilNextLook)) {
    if (CutSceneManager::isShowing() || QuestRuntime::QuestWindow::isAnyVisible()) continue;
    if (isOnWayToBag()) continue;
    if (!kTask.get().empty()) {
      followTask(tracker);
      continue;
    }
    const TrackQuestGroup* open = tracker.openGroup();
    // Tasks of the day are done anywhere.
    hasLooked_ = open && open->typeQuest == TrackQuestTypeQuest::DailyTasksQuests;
    if (open && hasStepHere(open->shown())) seenHere_ = open->shown();
    std::string task = hasLooked_ ? "" : taskOfLostBag(tracker);
    if (task.empty() && !hasLooked_ && !hasStepHere(seenHere_)) task = taskHere(tracker);
    if (task.empty()) continue;
    kOwnTab.set(TrackQuestHUDController::currentToggleIndex());
    kOwnTask.set(TrackQuestGroup::followedQuest());
    tracker.turnTo(task);
    kItsTab.set(TrackQuestHUDController::currentToggleIndex());
    kTask.set(task);
  }
}

// Once it is done, his own comes back; after a chapter of the main road he sees the next one. What goes on elsewhere is
// what he is about now.
void TaskOfPlace::followTask(TrackQuestHUDController& tracker) {
  const std::string task = kTask.get();
  const bool isDone = !isQuestActive(task);
  const bool roadGoesOn = kItsTab.get() == textOf(TrackQuestTypeQuest::MainQuest);
  if (isDone && !roadGoesOn && isStillShown()) {
    tracker.turnTo(kOwnTask.get());
    const auto own = parseEnum<TrackQuestTypeQuest>(kOwnTab.get());
    if (own) TrackQuestHUDController::setCurrentToggleIndex(*own);
    tracker.SetOnCurrentToggle();  // his own task may be done, too
  }
  hasLooked_ = !isDone && !hasStepHere(task) && !std::ranges::count(stepMarksHere(), task, &StepMark::quest);
  if (isDone || hasLooked_) kTask.set("");
}
