#pragma once

#include <deque>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

class Label;
class QuestAlertWindow;
class QuestRewardStrip;
class SoundSource;
class WidgetGroup;
namespace QuestRuntime {
class Quest;
}

// Brings the quests' news to the screen, each in its turn and when the player is free: first what people say, then what
// came by mail. A banner, which stops nothing, celebrates each quest that is done.
class QuestHerald : public Component, public QuestRuntime::MessageListener {
 public:
  void onCreate() override;
  void onFrame() override;

  Ref<QuestAlertWindow> alerts;
  Ref<WidgetGroup> banner;
  Ref<Label> doneTitle;
  Ref<QuestRewardStrip> doneReward;
  Ref<SoundSource> fanfare;

  FIELDS(alerts, banner, doneTitle, doneReward, fanfare)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  Routine celebrate(Ref<QuestRuntime::Quest> quest);

  std::deque<Ref<QuestRuntime::Quest>> done_;
};
