/*
 * Sets the world's clock to an hour, unless the time already lies between that hour and until.
 */
#include "game/quests/actions/time_of_day_action.h"

#include "game/core/game_manager.h"

REGISTER(TimeOfDayQuestAction)

void TimeOfDayQuestAction::run(QuestRuntime::Quest&) {
  if (!GameManager::Instance) return;
  const float now = GameManager::Instance->CurrentTimeOfDay() * 24;
  // Counts on past midnight: with hour 22 and until 4, a time of 1 gives 3, less than 6, so the
  // clock stays.
  const auto hoursSince = [this](float time) { return time < hour ? time + 24 - hour : time - hour; };
  if (until && hoursSince(now) < hoursSince(*until)) return;
  GameManager::Instance->SetCurrentTimeOfDay(hour / 24);
}
