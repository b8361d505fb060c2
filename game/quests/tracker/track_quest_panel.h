#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/quests/windows/quest_countdown.h"
#include "quest_runtime/messages.h"

class Label;
namespace GameTasks {
class BaseGameTask;
}
namespace QuestRuntime {
class Quest;
}

// Leads from a panel of the tracker to its page in the journal. The panels' own buttons call it at the first tap.
class TrackQuestButtonUIBase : public Component {
 public:
  virtual void OnDoubleClick() = 0;

  OPERATIONS(OnDoubleClick)

 protected:
  void markSeen();
};

class TrackQuestButtonUI : public TrackQuestButtonUIBase {
 public:
  void OnDoubleClick() override;

  std::string questID;
};

class TrackDailyTaskQuestButtonUI : public TrackQuestButtonUIBase {
 public:
  void OnDoubleClick() override;

  std::string taskID;
};

// One thing to do, as the tracker says it. Its text is written anew at most once a frame.
class TrackQuestPanelBase : public Component, public QuestRuntime::MessageListener {
 public:
  virtual void Refresh() = 0;
  void SetTimer(double timeLeft);  // seconds; without any there is no countdown

  void onFrame() override;
  void onLateFrame() override;

  Ref<Label> DescriptionText;
  Ref<Label> TimeTMP;
  Ref<TrackQuestButtonUIBase> buttonUI;

  FIELDS(DescriptionText, TimeTMP, buttonUI)

 protected:
  void refreshSoon() { needRefresh = true; }

 private:
  void OnMessage(const QuestRuntime::Message&) override { refreshSoon(); }
  void showTime();

  QuestCountdown countdown_;
  bool needRefresh = false;
};

class TrackQuestPanel : public TrackQuestPanelBase {
 public:
  void StartTrackingQuest(QuestRuntime::Quest& tracked);
  void Refresh() override;

  std::string questID;

 private:
  Ref<QuestRuntime::Quest> quest;
};

class TrackDailyTaskQuestPanel : public TrackQuestPanelBase {
 public:
  void StartTrackingDailyTask(GameTasks::BaseGameTask& task);
  void Refresh() override;

  std::string dailyTaskID;

 private:
  Ref<GameTasks::BaseGameTask> dailyTask;
};
