#pragma once

#include "game/quest_scenes/scripts/quest_script.h"

class Label;

// The clock of an experiment. It shows what is left of its quest's counter "Timer", for as long as a row shows it.
class QuestRecklessExperiments3Controller : public QuestScript {
 public:
  void onFrame() override;

  Ref<Label> TimerText;

  FIELDS(TimerText)
};
