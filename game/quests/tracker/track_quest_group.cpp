/*
 * Builds the row of panels behind a tab and keeps the player's choice among them through each
 * rebuild. A refresh empties the row, lets addPanels() fill it from the journal or the daily
 * tasks, turns back to the stored choice and reports the ids to the tracker's save data. Page n of
 * the row belongs to ids_[n], so panels and ids must be added in the same order. The choice is
 * stored as an id under a key for each kind of quest, which lets the static methods read it
 * without any group at hand.
 */
#include "game/quests/tracker/track_quest_group.h"

#include "engine/storage/stored_settings.h"
#include "engine/widgets/controls/paged_list.h"
#include "game/core/player/player_quests.h"
#include "game/liveops/tasks/daily_tasks_controller.h"
#include "game/quests/controller/timed_events.h"
#include "game/quests/tracker/task_on_map.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/quests/tracker/track_quest_panel.h"
#include "quest_runtime/journal.h"

REGISTER(TrackQuestDynamicContent)
REGISTER(TrackQuestGroup)
REGISTER(TrackDailyQuestGroup)

using QuestRuntime::Quest;

void TrackQuestDynamicContent::Add(int index, Quest& quest, bool onTimer) {
  auto& panel = *scrollSnap->add(*panelPrefab, index).find<TrackQuestPanel>();
  panel.StartTrackingQuest(quest);
  if (onTimer) panel.SetTimer(timeLeftOf(quest));
}

void TrackQuestDynamicContent::AddDailyTask(int index, GameTasks::BaseGameTask& task) {
  scrollSnap->add(*panelPrefab, index).find<TrackDailyTaskQuestPanel>()->StartTrackingDailyTask(task);
}

void TrackQuestDynamicContent::Remove(int index) {
  scrollSnap->remove(index);
}

int TrackQuestDynamicContent::count() const {
  return scrollSnap->count();
}

void TrackQuestDynamicContent::turnPage() {
  // With three panels, page 2 leads to (2 + 1) % 3 = 0. The check on count() also keeps the
  // remainder from dividing by zero.
  if (count() > 0) scrollSnap->goTo((scrollSnap->selected() + 1) % count());
}

void TrackQuestGroup::onCreate() {
  dynamicContent->scrollSnap->changed.add(this, &TrackQuestGroup::rememberSelection);
}

TrackQuestHUDController& TrackQuestGroup::tracker() const {
  return *object().findAbove<TrackQuestHUDController>(Inactive::Include);
}

void TrackQuestGroup::markSeen() {
  tracker().HideGlow(typeQuest);
}

void TrackQuestGroup::RefreshTrackQuestScrollSnap(TrackQuestTypeQuest kind) {
  const TrackQuestConfig* config = tracker().configOf(kind);
  if (!config) return;
  // selectionKey() and markSeen() go by this kind, so it has to be set before the selection is
  // restored below.
  typeQuest = kind;

  // Without ids nothing is remembered, while the list turns its pages by itself.
  ids_.clear();
  while (dynamicContent->count() > 0) dynamicContent->Remove(0);
  ids_ = addPanels(*config);
  restoreSelection();

  dynamicContent->object().setActive(!isEmpty());
  nextPage->setActive(ids_.size() > 1);
  // Comes last, because the save data compares these ids with those of the previous refresh to
  // tell whether something is new.
  tracker().saveData.SetQuestsIDListSav(kind, ids_);
}

std::vector<std::string> TrackQuestGroup::addPanels(const TrackQuestConfig& config) {
  std::vector<std::string> ids;
  for (Quest* quest : tracker().questJournal->quests()) {
    // One label in common is enough, so a quest can appear behind several tabs; an empty labelList
    // matches no quest.
    const bool belongsHere = std::ranges::find_first_of(quest->labels, config.labelList) != quest->labels.end();
    if (quest->state() != QuestRuntime::QuestState::Active || !belongsHere) continue;
    dynamicContent->AddToBack(*quest, config.onTimer);
    ids.push_back(quest->id);
  }
  return ids;
}

std::vector<std::string> TrackDailyQuestGroup::addPanels(const TrackQuestConfig&) {
  std::vector<std::string> ids;
  for (GameTasks::BaseGameTask* task : DailyTasks::DailyTasksController::activeTasks()) {
    dynamicContent->AddToBack(*task);
    ids.push_back(task->id);
  }
  return ids;
}

// At once, since every step of any quest makes the panels anew. By itself the list only turns to what is remembered.
void TrackQuestGroup::rememberSelection(int page) {
  // An id that is stored already ends here, so turning back to it after a rebuild does not move
  // the map's camera.
  if (page >= std::ssize(ids_) || ids_[page] == storedSettings().getText(selectionKey())) return;
  storedSettings().setText(selectionKey(), ids_[page]);
  TaskOnMap::show(ids_[page]);
}

std::string TrackQuestGroup::shown() const {
  const int page = dynamicContent->scrollSnap->selected();
  return page < std::ssize(ids_) ? ids_[page] : "";
}

bool TrackQuestGroup::turnTo(const std::string& id) {
  if (!std::ranges::count(ids_, id)) return false;
  // Stored before the page turns, so that rememberSelection() finds the id unchanged when the list
  // reports the new page.
  storedSettings().setText(selectionKey(), id);
  restoreSelection();
  return true;
}

std::string TrackQuestGroup::followedQuest() {
  // The same key that selectionKey() makes for the open tab: the prefix and then the text of the
  // kind. A stored quest that is no longer active counts as none.
  const std::string id = storedSettings().getText(kSelection + TrackQuestHUDController::currentToggleIndex());
  return isQuestActive(id) ? id : "";
}

bool TrackQuestGroup::isFollowed(const std::string& quest) {
  const std::string followed = followedQuest();
  if (!followed.empty()) return quest == followed;
  const Quest* own = playerQuest(quest);
  // With nothing followed, this holds for each quest labelled "Main", so more than one may answer
  // true.
  return own && own->hasLabel("Main");
}

void TrackQuestGroup::follow(const std::string& id) {
  // Only the stored id changes; the row turns to it when restoreSelection() next runs.
  storedSettings().setText(kSelection + TrackQuestHUDController::currentToggleIndex(), id);
}

void TrackQuestGroup::restoreSelection() {
  const auto selected = std::ranges::find(ids_, storedSettings().getText(selectionKey()));
  // If the remembered panel is missing, the row stays where it is and the stored id is not erased
  // here, so a later rebuild can still find it.
  if (selected != ids_.end()) dynamicContent->scrollSnap->goTo(static_cast<int>(selected - ids_.begin()), true);
}
