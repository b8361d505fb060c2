/*
 * Drives the tracker: changes to quests, daily tasks, the journal's list or the language only set
 * needRefresh, and onLateFrame() answers them all with a single rebuild. A rebuild has each tab's
 * group make its panels and write their ids into saveData; glow, counters and the visibility of
 * tabs are then read from there. After that the remembered tab is opened, or another if nothing
 * would be in sight. saveData is loaded on enabling and written with the saved game and on
 * disabling, while the open tab's name lives in the stored settings. Panels also come here for
 * their texts and for the way into the journal.
 */
#include "game/quests/tracker/track_quest_hud_controller.h"

#include <fmt/format.h>

#include "engine/content/json_records.h"
#include "engine/localisation/localisation.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/widget_group.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_record.h"
#include "game/core/string_extension.h"
#include "game/liveops/tasks/daily_tasks_controller.h"
#include "game/liveops/tasks/daily_tasks_ui.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/tracker/task_on_map.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/tracker/track_quest_toggle.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(TrackQuestConfig)
REGISTER(TrackQuestHUDController)

using QuestRuntime::Category;
using QuestRuntime::Quest;

namespace {

constexpr const char* kCurrentTabKey = "TrackQuestHUDCurrentToggleIndex";
constexpr float kSecondsOfFading = 0.2f;

std::string titleLine(const Quest& quest) {
  // An untitled quest gives an empty line, which is then the whole description if no body text
  // replaces it.
  if (quest.title.empty()) return "";
  const bool isDone = quest.state() == QuestRuntime::QuestState::Successful;
  return StringExtension::Color(quest.title.filled(quest), "#62C6DCFF") +
         (isDone ? StringExtension::Color(" ✓ ", "#38f7baFF") : "");
}

Object& openOnTab(QuestRuntime::JournalWindow& window, const std::string& tab) {
  window.show();
  // Without a button of that name the window is still shown, and its tab is left as it is.
  if (Object* button = window.object().descendant(tab)) button->find<Toggle>()->setOn(true);
  return window.object();
}

}  // namespace

std::string TrackQuestHUDController::currentToggleIndex() {
  return storedSettings().getText(kCurrentTabKey, textOf(TrackQuestTypeQuest::MainQuest));
}

void TrackQuestHUDController::setCurrentToggleIndex(TrackQuestTypeQuest typeQuest) {
  storedSettings().setText(kCurrentTabKey, textOf(typeQuest));
}

std::string TrackQuestHUDController::GetDescription(Quest& quest) {
  std::string description = titleLine(quest);
  // Each text found replaces the one before, so the order of the categories is their rank. With
  // the journal texts "A" and "B" the result is "B"; a further HUD text "C" makes it "C".
  for (const Category category : {Category::Journal, Category::Hud}) {
    const QuestRuntime::Contents contents = quest.contents(category);
    QuestUtilities::UpdateTagItemInventoryFromContents(quest, contents);
    for (const auto& content : contents) {
      const auto* body = content.as<QuestRuntime::BodyContent>();
      if (body && !QuestUtilities::isListOfThings(*body)) description = body->text.filled(quest);
    }
  }
  // The pair "\r\n" goes first; the other way round, a "\r" would be left in front of each space.
  return replaced(replaced(description, "\r\n", " "), "\n", " ");
}

std::string TrackQuestHUDController::GetDescriptionDaylyTask(const GameTasks::BaseGameTask& task) {
  const std::string name = task.title();
  // A task that needs 5 and has 2 reads as its title and "2/5"; one that needs nothing to be
  // counted shows the title alone.
  return task.amountNeed < 1 ? name : fmt::format("{} {}/{}", name, task.amountCurrent, task.amountNeed);
}

TrackQuestSaveData TrackQuestHUDController::Load() {
  return readRecord(_keySave, TrackQuestSaveData(),
                    [](const auto& text) { return fromJson<TrackQuestSaveData>(text); });
}

void TrackQuestHUDController::save() const {
  PlayerPrefsExtend::SetString(_keySave, toJson(saveData));
}

const TrackQuestConfig* TrackQuestHUDController::configOf(TrackQuestTypeQuest typeQuest) const {
  const auto found = std::ranges::find(configList, typeQuest, [](const auto& config) { return config->typeQuest; });
  // Null for a kind without a config, upon which the group leaves its panels untouched.
  return found == configList.end() ? nullptr : found->get();
}

void TrackQuestHUDController::onCreate() {
  // The first controller keeps the place; a later one does not push it out.
  if (!Instance) Instance = this;
}

void TrackQuestHUDController::onEnable() {
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
  QuestRuntime::listen(this, DailyTasks::kStateChanged);
  localisation().changed.add(this, &TrackQuestHUDController::refreshSoon);
  SavedGame::Writing.add(this, [this] { save(); });
  // A quest that is taken out of the journal sends no message.
  questJournal = playerJournal();
  if (questJournal) questJournal->listChanged.add(this, &TrackQuestHUDController::refreshSoon);

  // At once for the tabs that are to be there, and again when the scene has given its quests.
  saveData = Load();
  // Needs both the journal and the loaded record: without the journal it returns at once, and
  // against an empty record every listed id would count as new.
  Refresh();
  refreshSoon();
}

void TrackQuestHUDController::onStart() {
  // Refresh() itself opens no tab, so the remembered one is opened here for the first time.
  SetOnCurrentToggle();
}

// The next step is not given away before somebody has finished asking for it.
void TrackQuestHUDController::onFrame() {
  const float wanted = QuestRuntime::QuestWindow::isAnyVisible() ? 0 : 1;
  WidgetGroup& all = *object().find<WidgetGroup>();
  // The step is the frame's share of the fading time: a frame of 0.05 seconds moves the opacity by
  // 0.05 / 0.2 = 0.25, so a full fade takes four such frames.
  all.setOpacity(moveTowards(all.opacity(), wanted, time().realDelta() / kSecondsOfFading));
}

void TrackQuestHUDController::onLateFrame() {
  // The flag is cleared before the work, so a change that is reported during the rebuild is kept
  // for the next frame.
  if (!std::exchange(needRefresh, false)) return;
  Refresh();
  SetOnCurrentToggle();
  // Has to follow SetOnCurrentToggle(), since it judges by the group that is active once the
  // remembered tab has had its chance.
  leaveEmptiedTab();
}

void TrackQuestHUDController::onDisable() {
  // onEnable() reads the record from storage again, so without this the news and seen marks since
  // the last writing would be lost.
  save();
  QuestRuntime::unlisten(this);
  localisation().changed.remove(this);
  SavedGame::Writing.remove(this);
  if (questJournal) questJournal->listChanged.remove(this);
}

void TrackQuestHUDController::Refresh() {
  // Returning here keeps the panels and saved ids as they were, instead of replacing them with
  // empty lists.
  if (!questJournal || questJournal->BeforeOnDestroy()) return;
  // Runs before the two updates below, which read the ids that the groups store here.
  for (TrackQuestToggle* tab : toggles) tab->group->RefreshTrackQuestScrollSnap(tab->typeQuest);
  UpdateGlow();
  UpdateCounters();
}

void TrackQuestHUDController::UpdateGlow() {
  for (TrackQuestToggle* tab : toggles) {
    const TrackQuestSaveDataDetail& detail = saveData.GetSavDetail(tab->typeQuest);
    const bool isEmpty = detail.questsIDListSav.empty();
    tab->showIfOfUse(!isEmpty);
    tab->questGlow->setActive(detail.questUpdated && !isEmpty);
  }
}

void TrackQuestHUDController::UpdateCounters() {
  for (TrackQuestToggle* tab : toggles) tab->UpdateCounter();
}

void TrackQuestHUDController::HideGlow(TrackQuestTypeQuest typeQuest) {
  // The ids stay in the record, so the same quests do not count as new at the next rebuild.
  saveData.GetSavDetail(typeQuest).questUpdated = false;
  UpdateGlow();
}

// While the tracker is rolled up, the tab waits.
void TrackQuestHUDController::SetOnCurrentToggle() {
  // A stored text that names no kind yields no value, which equals no tab's kind, so none is
  // opened.
  const auto current = parseEnum<TrackQuestTypeQuest>(currentToggleIndex());
  for (TrackQuestToggle* tab : toggleGroupObject->findAllBelow<TrackQuestToggle>()) {
    // An empty tab is not opened, though its name stays stored and is tried again after the next
    // rebuild.
    if (tab->isRunning() && tab->typeQuest == current && !tab->group->isEmpty()) tab->toggle->setOn(true);
  }
}

const TrackQuestGroup* TrackQuestHUDController::openGroup() const {
  const auto open = std::ranges::find_if(toggles, [](const auto& tab) { return tab->group->object().active(); });
  return open == toggles.end() ? nullptr : (*open)->group.get();
}

void TrackQuestHUDController::turnTo(const std::string& questID) {
  // The search itself acts: the group that holds the id stores it and turns its page. Later tabs
  // are not asked, so a quest listed behind two tabs is shown in the earlier one.
  const auto holdsIt = [&](const auto& tab) { return tab->group->turnTo(questID); };
  const auto tab = std::ranges::find_if(toggles, holdsIt);
  if (tab == toggles.end()) return;
  (*tab)->toggle->setOn(true);
  setCurrentToggleIndex((*tab)->typeQuest);  // it may have been open in place of an empty one
}

// An open tab with nothing behind it would leave him without a next step. The main road takes its place back as soon as
// it goes on.
void TrackQuestHUDController::leaveEmptiedTab() {
  const auto showsSomething = [](const TrackQuestToggle* tab) {
    return tab->group->object().active() && !tab->group->isEmpty();
  };
  // A tab that is open and has entries is left alone, even if it is not the main one.
  if (std::ranges::any_of(toggles, showsSomething)) return;
  const auto other = std::ranges::find_if(toggles, [](const auto& tab) { return !tab->group->isEmpty(); });
  if (other != toggles.end()) (*other)->toggle->setOn(true);
  // Must come after the tab is opened, because OnValueChaged() stores that tab's kind. With
  // MainQuest written last, the next rebuild opens the main tab if it has entries again.
  setCurrentToggleIndex(TrackQuestTypeQuest::MainQuest);
}

void TrackQuestHUDController::ShowQuestsJournal(const std::string& questID) {
  // Once he has read the page, the map shows where that is.
  TaskOnMap::show(questID);
  QuestRuntime::JournalWindow& window = questJournal->window();
  // Set before openOnTab() shows the window, so that the page is known by then.
  window.firstQuest = QuestsController::Instance->GetQuestFromJournal(questID, false);
  openOnTab(window, "TaskButton");
}

void TrackQuestHUDController::ShowDailyTaskJournal(const std::string& taskID) {
  const Object* page = openOnTab(questJournal->window(), "DailyTasksButton").descendant("DailyTasksWindow");
  // If the page or its list of tasks is not found, the journal simply stays open without a task
  // selected.
  if (auto* tasks = page ? page->find<DailyTasks::DailyTasksUI>() : nullptr) tasks->SelectedTask(taskID);
}
