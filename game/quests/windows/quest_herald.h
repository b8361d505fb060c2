#pragma once

#include <deque>
#include <functional>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "quest_runtime/messages.h"

class Label;
class QuestAlertWindow;
class QuestRewardStrip;
class SoundSource;
class Translation;
class WidgetGroup;
namespace QuestRuntime {
class Quest;
}

// Brings the quests' news to the screen when the player is free: a banner, which stops nothing, for each quest that is
// done and each new level; what people say; and after both, what came by mail.
class QuestHerald : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<QuestHerald>> Instance;

  // Nothing of all that is on the screen or waits for it, and the player is free.
  static bool isQuiet();
  // For all that comes to the player unasked: it is shown when nothing else has him, one after the other, unless `who`
  // has gone by then: whoever calls, or the scene that he must not have left.
  static void whenQuiet(Referable& who, std::function<void()> show);

  void onCreate() override;
  void onFrame() override;

  Ref<QuestAlertWindow> alerts;
  Ref<WidgetGroup> banner;
  Ref<Label> doneTitle;
  Ref<QuestRewardStrip> doneReward;
  Ref<SoundSource> fanfare;
  Ref<WidgetGroup> levelBanner;
  Ref<Translation> newLevel;

  FIELDS(alerts, banner, doneTitle, doneReward, fanfare, levelBanner, newLevel)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  bool isCalm() const;
  bool isCelebrating() const;
  void celebrate(const QuestRuntime::Quest& quest);
  void noteLevel();
  void celebrateLevel();
  Routine raise(Ref<WidgetGroup> raised, float duration);

  struct Caller {
    Ref<Referable> who;
    std::function<void()> show;
  };

  std::deque<Caller> callers_;
  std::deque<Ref<QuestRuntime::Quest>> done_;
  bool isLevelNew_ = false;
  RoutineHandle raisingLevel_;
};
