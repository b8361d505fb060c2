#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/quests/story/step_marks.h"

namespace QuestRuntime {
class Quest;
enum class QuestState;
}  // namespace QuestRuntime

// Lets the arrow at the survivor's feet lead him to the mark of his step, around whatever is in the way, and out again
// once he is done in a place. The task that the tracker shows comes first. It hangs beside the arrow, and comes before
// the paths that a place has laid.
class ArrowToMarks : public Component {
 public:
  void onStart() override;

  int newcomerUntil = 0;  // the level from which on he finds his way in side tasks, too

  FIELDS(newcomerUntil)

 private:
  Routine lead();
  bool isLedIn(const QuestRuntime::Quest& quest) const;
  std::vector<std::string> ledIn(QuestRuntime::QuestState state) const;
  static bool isToldSomethingElse();
  std::optional<StepMark> nextMark(const std::vector<StepMark>& marks) const;
  std::optional<StepMark> wayOut(bool hasLed) const;

  std::vector<std::string> finished_;  // when he came
};
