/*
 * Shows the older daily tasks as rows, with a countdown and a short note of gold just paid. While
 * enabled, the list listens to DailyTasksOld: a change rebuilds all rows, a payment starts the
 * note. Each row remembers its task's place in the full list and hands it back when one of its
 * buttons asks for the reward or an advert.
 */
#include "game/liveops/older_tasks/daily_task_list_old.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/liveops/older_tasks/daily_tasks_old.h"

REGISTER(DailyTaskItemOld)
REGISTER(DailyTaskListOld)

namespace {

constexpr double kSecondsOfReward = 1.5;

// "07h 05m 09s", without the parts that are nothing.
std::string countdownText(int seconds) {
  const auto part = [](int number, const char* unit) {
    return fmt::format("{:02}{}", number, localisation().textOr(fmt::format("DefaultPattern/{}_Char", unit), ""));
  };
  std::string text;
  if (seconds >= kSecondsInHour) text += part(seconds / kSecondsInHour, "Hour") + " ";
  // Only leading parts fall away: 45 seconds give "45s", but 3605 give "01h 00m 05s", with the
  // empty minutes kept.
  if (seconds >= kSecondsInMinute) text += part(seconds % kSecondsInHour / kSecondsInMinute, "Minute") + " ";
  return text + part(seconds % kSecondsInMinute, "Second");
}

}  // namespace

void DailyTaskItemOld::show(const DailyTask& task, std::size_t place) {
  place_ = place;
  // Null for a task that asks for no item. The row then has the video icon and no progress bar,
  // and offers the advert until the task can be paid.
  const InventoryItemBase* item = task.asksForItem() ? ItemManager::database()->item(int64_t{task.itemID}) : nullptr;
  const int reached = task.progress();
  icon->setSprite(item ? item->icon() : "video");
  description->setParameter("item", item ? item->nameKeyLocalize() : "");
  description->setParameter("count", toText(task.count));
  description->setParameter("countFact", toText(reached));
  description->setTerm(task.message);
  rewardText->setText(toText(task.reward));

  progress->setActive(item && task.count > 0);
  // Multiplied in 64 bits before dividing, so large counts do not overflow: 1 of 3 gives 33. The
  // clamp holds 7 of 3 at 100, and a count of zero is never divided by.
  const int64_t percent = task.count > 0 ? std::clamp<int64_t>(int64_t{reached} * 100 / task.count, 0, 100) : 0;
  percentSlider->setFill(static_cast<float>(percent) / 100);
  percentText->setText(toText(percent) + "%");

  // Exactly one of the two buttons is seen: the advert while it is still needed, otherwise the one
  // for the reward, which can be tapped only when the task can be paid.
  const bool needsAdvert = !item && !task.canBePaid();
  setShown(buttonVideo, needsAdvert);
  setShown(buttonAction, !needsAdvert);
  buttonVideo->setInteractive(AdManager::Instance);
  buttonAction->setInteractive(task.canBePaid());
}

void DailyTaskItemOld::GetReward() {
  DailyTasksOld::Instance->GetReward(place_);
}

void DailyTaskItemOld::Reclama() {
  DailyTasksOld::Instance->watchAdvertFor(place_);
}

void DailyTaskListOld::onEnable() {
  DailyTasksOld* tasks = DailyTasksOld::Instance;
  if (!tasks) return;
  tasks->changed.add(this, &DailyTaskListOld::ShowTasksList);
  tasks->paid.add(this, [this](int gold) {
    // If gold is paid twice within 1.5 seconds, the first routine would wipe the second text too
    // early, so it is stopped.
    reward_.stop();
    reward_ = start(showReward(gold));
  });
  // The list opens without a note, whatever an earlier showing left there.
  EffectReward->setText("");
  ShowTasksList();
}

void DailyTaskListOld::onDisable() {
  if (!DailyTasksOld::Instance) return;
  DailyTasksOld::Instance->changed.remove(this);
  DailyTasksOld::Instance->paid.remove(this);
}

void DailyTaskListOld::onFrame() {
  if (!DailyTasksOld::Instance) return;
  // Parts of a second are cut off, and a time that has run out stays at zero.
  const int seconds = std::max(0, static_cast<int>(DailyTasksOld::Instance->totalTime()));
  timer->setText(localisation().textOr("Quest_Popup/DailyTasksTimer", "") + countdownText(seconds));
}

void DailyTaskListOld::ShowTasksList() {
  // The old rows go first, since every open task gets a new one below.
  clearChildren(*content);
  const std::vector<DailyTask>& tasks = DailyTasksOld::Instance->taskList();
  for (std::size_t place = 0; place < tasks.size(); ++place) {
    // Tasks that are not open are passed over but still counted: if the first is done, the first
    // row has place 1, which is the index that DailyTasksOld is given.
    if (tasks[place].isOpen()) instantiate(*dailyTaskItem, content).show(tasks[place], place);
  }
  allDone->setActive(DailyTasksOld::Instance->NumberTasks() == 0);
}

Routine DailyTaskListOld::showReward(int gold) {
  EffectReward->setText("+" + toText(gold));
  co_await realSeconds(kSecondsOfReward);
  EffectReward->setText("");
}
