/*
 * Counts running quests, tasks of the day or both for a badge, and shows the gold in a label. Both
 * components listen only while enabled and refresh on being enabled, which makes up for changes
 * they missed meanwhile. For the badge, messages and the journal's own list event lead to the same
 * recount, which compares the new number with the last one to decide on the glow. The tab's pages
 * are handled apart from the counting.
 */
#include "game/quests/tracker/active_quests_counter.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/map_events.h"
#include "game/liveops/tasks/daily_tasks_controller.h"
#include "quest_runtime/journal.h"

REGISTER(ActiveQuestsCounter)
REGISTER(GetCoins)

using QuestRuntime::Journal;

void ActiveQuestsCounter::onStart() {
  if (auto* button = object().find<Button>()) button->tapped.add(this, &ActiveQuestsCounter::GlowStop);
  if (auto* tab = object().find<Toggle>()) {
    tab->changed.add(this, &ActiveQuestsCounter::showWindows);
    // The event tells of changes only, so a tab that is already on has to show its pages here.
    showWindows(tab->isOn());
  }
}

void ActiveQuestsCounter::onEnable() {
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
  QuestRuntime::listen(this, DailyTasks::kStateChanged);
  if (Journal* journal = playerJournal()) journal->listChanged.add(this, &ActiveQuestsCounter::RefreshCounter);
  RefreshCounter();
}

void ActiveQuestsCounter::onDisable() {
  QuestRuntime::unlisten(this);
  if (Journal* journal = playerJournal()) journal->listChanged.remove(this);
}

void ActiveQuestsCounter::showWindows(bool isOn) {
  // Switching off hides nothing here; pages are put away by the list of the tab that is switched
  // on.
  if (!isOn) return;
  setShown(windowsToActivate, true);
  setShown(windowsToDeactivate, false);
}

void ActiveQuestsCounter::RefreshCounter() {
  const Journal* journal = playerJournal();
  if (!journal) return;
  int count = 0;
  // One without a title works unseen.
  const auto isListed = [](const QuestRuntime::Quest* quest) {
    return quest->state() == QuestRuntime::QuestState::Active && !quest->title.empty();
  };
  // Each kind is left out only by the type that asks for the other, so All adds both: 3 titled
  // active quests and 2 tasks show 5.
  if (typeCounter != TypeCounter::DailyTasks) count += std::ranges::count_if(journal->quests(), isListed);
  if (typeCounter != TypeCounter::Quests) count += std::ssize(DailyTasks::DailyTasksController::activeTasks());

  imageBack->setActive(count > 0);
  textCounter->setText(toText(count));
  // The first count only sets the mark to compare with, as -1 fails the test. After that, going
  // from 3 to 4 lights the glow, while falling to 2 leaves it as it is. The last count outlives
  // disabling, so a quest gained meanwhile glows on return.
  if (countQuestsSav >= 0 && count > countQuestsSav) flagGlow = true;
  countQuestsSav = count;
  setShown(imageGlow, flagGlow);
}

void ActiveQuestsCounter::GlowStop() {
  flagGlow = false;
  setShown(imageGlow, false);
}

void GetCoins::onEnable() {
  textCoints = object().find<Label>();
  EventManager::StartListening(MapEvents::UPDATE_COIN_ENERGY, this, &GetCoins::RefreshGold);
  RefreshGold();
}

void GetCoins::onDisable() {
  EventManager::StopListening(MapEvents::UPDATE_COIN_ENERGY, this, &GetCoins::RefreshGold);
}

void GetCoins::RefreshGold() {
  // Fractions are cut off, not rounded up: 12.9 shows as 12, so he never sees a coin he doesn't
  // have yet.
  if (GameManager::Instance) showText(textCoints, toText(towardZero(GameManager::Instance->gold())));
}
