#include "game/quests/tracker/track_quest_group.h"

#include <fmt/format.h>

#include "engine/localisation/localisation.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/paged_list.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/liveops/daily_tasks_controller.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/player_quests.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/windows/quest_countdown.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(TrackQuestGroup)
REGISTER(TrackDailyQuestGroup)
REGISTER(TrackQuestPanelBase)
REGISTER(TrackQuestPanel)
REGISTER(TrackDailyTaskQuestPanel)

using QuestRuntime::Journal;
using QuestRuntime::Quest;

namespace {

QuestRuntime::JournalWindow& openJournal(const char* tab, Quest* first) {
  QuestRuntime::JournalWindow& window = playerJournal()->window();
  window.firstQuest = first;
  window.show();
  if (Object* button = window.object().descendant(tab)) button->find<Toggle>()->setOn(true);
  return window;
}

}  // namespace

void TrackQuestGroup::onStart() {
  scrollSnap->changed.add(this, [this](int page) {
    if (page >= 0 && page < std::ssize(ids_)) storedSettings().setText(selectionKey_, ids_[page]);
  });
}

void TrackQuestGroup::turnPage() {
  scrollSnap->goTo((scrollSnap->selected() + 1) % std::max(scrollSnap->count(), 1));
}

std::vector<std::string> TrackQuestGroup::RefreshTrackQuestScrollSnap(const TrackQuestConfig& config) {
  selectionKey_ = "TrackQuestPanel" + textOf(config.typeQuest);
  ids_.clear();
  scrollSnap->clear();
  std::vector<std::string> ids = addPanels(config);
  const auto selected = std::ranges::find(ids, storedSettings().getText(selectionKey_));
  scrollSnap->goTo(selected == ids.end() ? 0 : static_cast<int>(selected - ids.begin()), true);
  nothingToDo->setActive(ids.empty());
  scrollSnap->object().find<Image>()->setEnabled(!ids.empty());
  nextPage->setActive(ids.size() > 1);
  return ids_ = std::move(ids);
}

std::vector<std::string> TrackQuestGroup::addPanels(const TrackQuestConfig& config) {
  std::vector<std::string> ids;
  for (Quest* quest : playerJournal()->quests()) {
    const bool belongsHere = std::ranges::find_first_of(quest->labels, config.labelList) != quest->labels.end();
    if (quest->state() != QuestRuntime::QuestState::Active || !belongsHere) continue;
    auto& panel = *scrollSnap->add(*panelPrefab).find<TrackQuestPanel>();
    panel.StartTrackingQuest(*quest);
    if (config.onTimer) panel.countdown->StartTimer(QuestsController::Instance->GetTimeLeft(quest->id));
    ids.push_back(quest->id);
  }
  return ids;
}

std::vector<std::string> TrackDailyQuestGroup::addPanels(const TrackQuestConfig&) {
  std::vector<std::string> ids;
  for (GameTasks::BaseGameTask* task : DailyTasks::DailyTasksController::activeTasks()) {
    scrollSnap->add(*panelPrefab).find<TrackDailyTaskQuestPanel>()->StartTrackingDailyTask(*task);
    ids.push_back(task->id);
  }
  return ids;
}

void TrackQuestPanelBase::onLateFrame() {
  if (std::exchange(needRefresh, false)) Refresh();
}

void TrackQuestPanelBase::Refresh() {
  DescriptionText->setText(GetDescription());
}

void TrackQuestPanel::StartTrackingQuest(Quest& tracked) {
  quest = &tracked;
  Refresh();
  QuestRuntime::listen(this, QuestRuntime::kCounterChanged, tracked.id);
  // Its text may count what he carries.
  for (auto* collection : Framework::Inventory::InventoryManager::GetLootToCollections())
    changesOf(*collection).add(this, [this] { refreshSoon(); });
}

std::string TrackQuestPanel::GetDescription() const {
  return quest ? QuestUtilities::nextStep(*quest) : "";
}

void TrackQuestPanel::ShowJournal() {
  openJournal("TaskButton", quest);
}

void TrackDailyTaskQuestPanel::StartTrackingDailyTask(GameTasks::BaseGameTask& task) {
  dailyTask = &task;
  Refresh();
  QuestRuntime::listen(this, DailyTasks::kChanged, task.id);
}

std::string TrackDailyTaskQuestPanel::GetDescription() const {
  if (!dailyTask) return "";
  const GameTasks::TaskInfo info = dailyTask->GetInfoTask();
  const std::string name = replaced(localisation().textOrTerm("BattlePass/Type_" + info.taskType + "_selection"),
                                    "{[name]}", info.taskNameParam);
  return dailyTask->amountNeed < 1 ? name
                                   : fmt::format("{} {}/{}", name, dailyTask->amountCurrent, dailyTask->amountNeed);
}

void TrackDailyTaskQuestPanel::ShowJournal() {
  auto* page = openJournal("DailyTasksButton", nullptr).object().findBelow<DailyTasks::DailyTasksUI>();
  if (page && dailyTask) page->SelectedTask(dailyTask->id);
}
