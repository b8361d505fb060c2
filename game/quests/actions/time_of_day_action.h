#pragma once

#include <optional>

#include "quest_runtime/action.h"

// Puts the world's clock to an hour, for a scene of the story that needs its light. Best while a place loads.
class TimeOfDayQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest&) override;

  float hour = 12;
  std::optional<float> until;  // between the two the clock is left alone

  FIELDS(hour, until)
};
