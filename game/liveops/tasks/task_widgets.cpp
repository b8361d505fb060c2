/*
 * Shows a task to the player, as a message when it is done and as a button in a list. Both take
 * the prize from prizeOf, so they agree on what the task brings.
 */
#include "game/liveops/tasks/task_widgets.h"

#include <fmt/format.h>

#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/liveops/tasks/game_task.h"
#include "game/ui/hud/status.h"

REGISTER(GameTasks::BaseTaskButtonUI)

namespace GameTasks {

namespace {

// The first of what a task brings: a thing, or the season's points.
struct Prize {
  std::string icon;
  // A key for the localisation, not yet text; announceDone looks it up.
  std::string nameTerm;
  int number;
};

Prize prizeOf(const TaskTemplate& task) {
  // An empty reward marks a task that pays in points, and the icon then comes from the season's
  // configuration.
  if (task.reward.empty()) return {BattlePassController::Instance->config->icon, "BattlePass/Points", task.points};
  const StoreItem& line = task.reward.front();
  return {line.icon(), ItemManager::database()->item(line.item)->nameKeyLocalize(), line.number};
}

}  // namespace

void announceDone(const BaseGameTask& task) {
  // Without a status display the message is dropped, not kept for later.
  if (!Status::Instance) return;
  const Prize prize = prizeOf(task.written);
  Status::Instance->AddQuestMessage(localisation().filled(localisation().textOrTerm("BattlePass/TaskDone"),
                                                          {{"task", task.title()},
                                                           {"prize", localisation().textOrTerm(prize.nameTerm)},
                                                           {"number", toText(prize.number)}}));
}

void BaseTaskButtonUI::show(const BaseGameTask& task, bool isLocked) {
  taskID = task.id;
  icon->setSprite(task.icon());
  title->setText(task.title());
  amount->setText(fmt::format("{}/{}", task.amountCurrent, task.amountNeed));
  // Cast before dividing, because whole numbers would give 0 until the task is full; 3 of 4 has to
  // give 0.75.
  progress->setPart(static_cast<float>(task.amountCurrent) / static_cast<float>(task.amountNeed));
  const Prize brought = prizeOf(task.written);
  prizeIcon->setSprite(brought.icon);
  prize->setText(toText(brought.number));
  // Whatever state is not Active shows the tick.
  setShown(tick, !task.isActive());
  setShown(lock, isLocked);
}

}  // namespace GameTasks
