#include "game/quests/actions/time_of_day_action.h"

#include "game/core/game_manager.h"

REGISTER(TimeOfDayQuestAction)

void TimeOfDayQuestAction::run(QuestRuntime::Quest&) {
  if (GameManager::Instance) GameManager::Instance->SetCurrentTimeOfDay(hour / 24);
}
