#pragma once

#include <memory>
#include <vector>

#include "quest_runtime/action.h"

// Pays what the table of chapters says of this main quest: experience, things and plans.
class StoryRewardAction : public QuestRuntime::Action {
 public:
  // The same as plain actions, for whoever shows a reward.
  static std::vector<std::unique_ptr<QuestRuntime::Action>> partsFor(const QuestRuntime::Quest& quest);

  void prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) override;
  void run(QuestRuntime::Quest& quest) override;
};

// Gives what the camp sends after a death: the parcel of the chapter that his level belongs to, and the energy to run
// back. Whoever dies again in the same main quest gets old gear, or dying would be a trade.
class StoryParcelAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;
};
