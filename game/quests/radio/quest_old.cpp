/*
 * Keeps the radio tasks of the running game in one list and binds that list to the HUD and its
 * windows. When the scene's HUD is made, the list is built from the table and stored values, and
 * only then does the component listen for crafting and filled places. AgreeQuest is the way into a
 * running task, for the adventurer and the raiders alike: it stores the new state, refreshes the
 * badge and asks for a save. The windows are made on first use and then shared through QuestInit.
 */
#include "game/quests/radio/quest_old.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/belongings.h"
#include "game/quests/member_named.h"
#include "game/quests/radio/quest_list.h"
#include "game/quests/radio/quest_task.h"
#include "game/ui/hud/badge.h"

REGISTER(QuestOld)

namespace {

constexpr double questNext = 0.5;  // days
constexpr const char* kCrafted = "Craft";
constexpr const char* kPlaceIsFilled = "LocationManagerLoaded";
constexpr StoredValue<int> kNumberAllQuest{"numberAllQuest"};
constexpr StoredValue<bool> kQuestWindow{"QuestWindow"};

}  // namespace

void QuestOld::onCreate() {
  // Without a game manager Instance stays unset, and onStart then leaves this component idle.
  if (!GameManager::Instance) return;
  Instance = this;
  // The list is filled before listening starts, since a craft message walks raiderTasks(), which
  // skips the first 20 entries.
  GetQuestList();
  QuestRuntime::listen(this, kCrafted);
  QuestRuntime::listen(this, kPlaceIsFilled);
}

void QuestOld::onStart() {
  if (Instance != this) return;
  endTasksThatRanOut();
  for (auto* place : placesAtHand()) Framework::Inventory::changesOf(*place).add(this, &QuestOld::OnAddQuestItem);
  UpdateCounter();
}

void QuestOld::OnMessage(const QuestRuntime::Message& message) {
  // Boxes fill themselves in their first frame.
  if (message.text == kPlaceIsFilled) return callLater(this, &QuestOld::AddQuestItemInBox, 0);
  // A name that is no ItemName is ignored, and a message without a number counts as one thing
  // made.
  if (const auto made = memberNamed<ItemName>(message.parameter))
    RaiderQuestCraftFinish(*made, message.number().value_or(1));
}

void QuestOld::GetQuestList() {
  isDrawn_ = kQuestActive.get();
  for (int place = 0; place < std::ssize(RadioTables::get().tasks); ++place) {
    TaskQuestOld& task = taskList_.emplace_back(place);
    // Until a task has been accepted, the adventurer's entries stay as the table has them, while
    // the raiders' are restored at once.
    if ((!isDrawn_ && !task.isOfRaiders()) || task.restore()) continue;
    logWarning("Radio task {} can't be read, and is drawn anew", place);
    // A failed restore may have changed some members already, so the entry is rebuilt before it is
    // drawn.
    task = TaskQuestOld(place);
    task.draw();
    task.save();
  }
}

// The adventurer's tasks begin afresh, and the raiders' go on.
void QuestOld::CreateQuestList() {
  for (TaskQuestOld& task : adventurerTasks()) {
    task = TaskQuestOld(task.place);
    task.draw();
  }
  // Once QuestActive is set, GetQuestList restores the adventurer's tasks too, so the whole list
  // needs a record, not just the accepted task.
  for (const TaskQuestOld& task : taskList_) task.save();
  kNumberAllQuest.set(static_cast<int>(taskList_.size()));
  isDrawn_ = true;
}

bool QuestOld::isHere(const TaskQuestOld& task) {
  return task.location && task.location->scene == scenes().active().name() &&
         task.location->difficulty == static_cast<int>(GameManager::Instance->difficulty);
}

void QuestOld::AgreeQuest(int index) {
  // This has to precede setStatus, because the redraw gives the adventurer's tasks their table
  // status again and would undo the acceptance.
  if (!isDrawn_) CreateQuestList();
  const DateTime now = trustedLocalNow();
  TaskQuestOld& task = taskList_.at(index);
  kQuestActive.set(true);
  task.setStatus(QuestStatus::Agree);
  task.setProgress(0);
  task.setDeadline(now + TimeSpan::ofDays(questDayes));
  // Only an adventurer's task starts the half-day wait: accepted at 08:00, it stores 20:00 of the
  // same day.
  if (!task.isOfRaiders()) kQuestNext.set(toText(now + TimeSpan::ofDays(questNext)));
  UpdateCounter();
  SavedGame::askForSave();
}

int QuestOld::NumberQuests() const {
  return static_cast<int>(std::ranges::count_if(taskList_, &TaskQuestOld::isRunning));
}

bool QuestOld::QuestExist() const {
  // A raiders' task that is finished stays listed but isn't counted: with three given and one
  // done, NumberQuests gives 2.
  return std::ranges::any_of(taskList_, &TaskQuestOld::isListed);
}

void QuestOld::UpdateCounter() {
  GameManager* game = GameManager::Instance;
  if (!game) return;
  const std::function<int()>& countDaily = openDailyTasks;
  const int daily = countDaily ? countDaily() : 0;
  // In the bunker there is another radio to answer.
  setShown(listButton, (QuestExist() || daily > 0) && !Stored::kFlagTutorial.get());
  // With two radio tasks running and one daily task open, the badge shows 3 and the tabs show 2
  // and 1.
  game->UpdateCounter(NumberQuests() + daily, listCounter);
  const std::function<bool()>& isAnythingPaid = hasDailyReward;
  markAsTakeable(listCounter, isAnythingPaid && isAnythingPaid());
  if (const QuestInit* shown = QuestInit::Instance) {
    game->UpdateCounter(NumberQuests(), shown->questCounter);
    game->UpdateCounter(daily, shown->tasksCounter);
  }
}

// Most visits never open one of them.
QuestInit& QuestOld::windows() {
  // QuestInit::onCreate sets Instance while the template is instantiated, which the return below
  // relies on.
  if (!QuestInit::Instance) instantiate(*loadTemplate("radio/Windows"));
  return *QuestInit::Instance;
}

void QuestOld::OpenTaskWnd() {
  const TaskQuestOld* offer = currentOffer();
  if (!offer) return OpenDialogWnd("NoneTask");
  windows().taskWnd->QuestInfo(offer->place);
  kQuestWindow.set(false);
}

void QuestOld::OpenListWnd() {
  windows().questListWnd->open(false);
  // Opening may have just created the tab labels, so they get their numbers afterwards.
  UpdateCounter();
}

void QuestOld::openListForRaider() {
  windows().questListWnd->open(true);
  UpdateCounter();
}

void QuestOld::OpenDialogWnd(const std::string& key) {
  windows().dialogWnd->Message(key);
}
