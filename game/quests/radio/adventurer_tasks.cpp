// The adventurer's tasks: which one he offers, where its thing is hidden, and how it ends.

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/core/capped_sum.h"
#include "game/core/saving/saved_game.h"
#include "game/quests/belongings.h"
#include "game/quests/radio/quest_old.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/open_boxes.h"
#include "game/world/interaction/container_object.h"

namespace {

// With fewer tasks than this to choose from, a repeat is allowed.
constexpr size_t kFewestToAvoidRepeats = 5;
constexpr int kTasksWithoutPause = 3;
constexpr StoredValue<int> kPreviousIndex{"QuestPreviousIndex"};
constexpr StoredValue<int> kTasksFinished{"QuestLimit"};

}  // namespace

// Keeps to the task already chosen as long as it is on offer or running, and draws a new one
// otherwise. The saved index is checked first, because it is used to reach into the list.
const TaskQuestOld* QuestOld::currentOffer() {
  if (!isDrawn_) CreateQuestList();
  const int index = kCurrentIndex.get();
  if (index < 0 || index >= kAdventurerTasks) return GenerateQuest();
  const TaskQuestOld& task = taskList_[index];
  return task.status == QuestStatus::In || task.isRunning() ? &task : GenerateQuest();
}

std::vector<int> QuestOld::offerableTasks() {
  std::vector<int> places;
  for (const TaskQuestOld& task : adventurerTasks()) {
    if (task.status == QuestStatus::In) places.push_back(task.place);
  }
  return places;
}

const TaskQuestOld* QuestOld::GenerateQuest() {
  // Draws the list afresh when it was never drawn or nothing in it is on offer. The candidates are
  // read only afterwards, as the new list may have changed them.
  if (!isDrawn_ || offerableTasks().empty()) CreateQuestList();
  std::vector<int> candidates = offerableTasks();
  if (candidates.empty()) return nullptr;

  // While he has a choice, he does not ask for the same thing twice running.
  if (kPreviousIndex.get() < 0 || kPreviousIndex.get() >= kAdventurerTasks) kPreviousIndex.set(1);
  const ItemName last = taskList_[kPreviousIndex.get()].item->index;
  const auto repeats = [&](int place) { return taskList_[place].asksFor(last); };
  // With 5 candidates of which 2 ask for the last thing, 3 remain. If all 5 ask for it none is
  // removed, since the pick below needs at least one.
  if (candidates.size() >= kFewestToAvoidRepeats && !std::ranges::all_of(candidates, repeats))
    std::erase_if(candidates, repeats);

  const int index = dice().pick(candidates);
  kCurrentIndex.set(index);
  return &taskList_[index];
}

void QuestOld::endTasksThatRanOut() {
  for (TaskQuestOld& task : adventurerTasks()) {
    // Tasks that are not running, or that have no deadline, are never taken back here.
    const auto deadline = task.isRunning() ? task.deadline() : std::nullopt;
    if (deadline && *deadline < trustedLocalNow()) takeBack(task);
  }
}

void QuestOld::takeBack(TaskQuestOld& task) {
  task.putBack();
  kCurrentIndex.set(kNone);
  kQuestNext.set("");
  UpdateCounter();
}

// Once in each visit, until he has found one.
void QuestOld::AddQuestItemInBox() {
  for (const TaskQuestOld& task : adventurerTasks()) {
    // Only an accepted task whose thing is hidden in this place gets a box. Once CheckItem has
    // moved it on to TakeItem, nothing more is laid out.
    if (task.status != QuestStatus::Agree || !isHere(task)) continue;
    std::vector<ContainerObject*> boxes = boxesOfThePlace();
    preferOpenOnes(boxes);
    if (boxes.empty()) return;
    BoxTrigger& box = *dice().pick(boxes)->boxTrigger;
    box.AddItem(static_cast<uint32_t>(task.item->index), 1, 0);
    box.SearchingForQuestItem();
    // Saved after the item is in, so that the box keeps it.
    box.SaveStateOnLocation();
  }
}

bool QuestOld::IsFoundQuestItem(ItemName item) const {
  return std::ranges::any_of(taskList_, [&](const TaskQuestOld& task) {
    return !task.isOfRaiders() && task.status == QuestStatus::Agree && task.asksFor(item) && isHere(task);
  });
}

void QuestOld::OnAddQuestItem() {
  for (const TaskQuestOld& task : adventurerTasks()) CheckItem(task.place);
}

void QuestOld::CheckItem(int index) {
  TaskQuestOld& task = taskList_.at(index);
  // The status test makes repeated calls harmless: a task moves on from Agree once, and its
  // followers are unlocked with it.
  if (task.status != QuestStatus::Agree || countAtHand(task.item->index) == 0) return;
  task.setStatus(QuestStatus::TakeItem);
  for (const int unlocked : task.row().unlocks) taskList_[unlocked].setStatus(QuestStatus::In);
}

int QuestOld::GetBlueprint() {
  const auto tasks = adventurerTasks();
  const auto found = std::ranges::find(tasks, QuestStatus::TakeItem, &TaskQuestOld::status);
  if (found == tasks.end()) return kNone;
  // Remembers the task for QuestFinish, which does nothing unless a task was found here first.
  finishedQuestIndex = found->place;
  return found->item->blueprint;
}

void QuestOld::QuestFinish() {
  if (finishedQuestIndex < 0) return;
  taskList_[finishedQuestIndex].setStatus(QuestStatus::Success);
  // The exchange clears the remembered index in the same step, so a second call ends at the check
  // above and does not count the task twice.
  kPreviousIndex.set(std::exchange(finishedQuestIndex, kNone));
  kCurrentIndex.set(kNone);
  kTasksFinished.set(cappedSum(kTasksFinished.get(), 1));
  // The third finished task still clears the wait for the next one, as 3 <= 3. From the fourth on,
  // kQuestNext is left as it is.
  if (kTasksFinished.get() <= kTasksWithoutPause) kQuestNext.set("");

  // When every task has succeeded, a new list is drawn, so that the adventurer has something to
  // offer again.
  if (std::ranges::count(adventurerTasks(), QuestStatus::Success, &TaskQuestOld::status) == kAdventurerTasks) {
    kQuestActive.set(false);
    CreateQuestList();
  }
  UpdateCounter();
  RaiderQuestAdventurer();
  SavedGame::askForSave();
}

void QuestOld::QuestDelete() {
  const int index = kCurrentIndex.get();
  // Only a task whose thing has been found can be given up, which is also when the details show
  // that button.
  if (index < 0 || index >= kAdventurerTasks || taskList_[index].status != QuestStatus::TakeItem) return;
  takeBack(taskList_[index]);
  SavedGame::askForSave();
}
