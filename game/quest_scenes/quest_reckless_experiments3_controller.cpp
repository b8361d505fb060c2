/*
 * Writes the quest's counter "Timer" into the label in each frame in which the label's object is
 * active in the scene. Without the quest or the counter the last text stays.
 */
#include "game/quest_scenes/quest_reckless_experiments3_controller.h"

#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/player/player_quests.h"
#include "quest_runtime/quest.h"

REGISTER(QuestRecklessExperiments3Controller)

void QuestRecklessExperiments3Controller::onFrame() {
  if (!TimerText || !TimerText->object().activeInScene()) return;
  QuestRuntime::Quest* quest = playerQuest(questId());
  if (const auto* left = quest ? quest->counter("Timer") : nullptr)
    TimerText->setText(minutesText(static_cast<int>(left->value())));
}
