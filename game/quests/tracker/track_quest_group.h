#pragma once

#include <string>
#include <vector>

#include "game/quests/tracker/track_quest_hud_controller.h"

class Label;
class PagedList;
class QuestCountdown;
namespace GameTasks {
class BaseGameTask;
}
namespace QuestRuntime {
class Quest;
}

// The pages behind one tab of the tracker. The one that the player has turned to stays open.
class TrackQuestGroup : public Component {
 public:
  // Makes all pages anew, and answers with their ids.
  std::vector<std::string> RefreshTrackQuestScrollSnap(const TrackQuestConfig& config);
  void turnPage();

  void onStart() override;

  Ref<PagedList> scrollSnap;
  Ref<Object> panelPrefab;
  Ref<Object> nothingToDo;
  Ref<Object> nextPage;  // there while there are several

  FIELDS(scrollSnap, panelPrefab, nothingToDo, nextPage)
  OPERATIONS(turnPage)

 protected:
  virtual std::vector<std::string> addPanels(const TrackQuestConfig& config);

 private:
  std::string selectionKey_;
  std::vector<std::string> ids_;
};

// The tracker's pages for the tasks of the day.
class TrackDailyQuestGroup : public TrackQuestGroup {
 protected:
  std::vector<std::string> addPanels(const TrackQuestConfig&) override;
};

// One page. Its text is written anew at most once a frame.
class TrackQuestPanelBase : public Component, public QuestRuntime::MessageListener {
 public:
  virtual void ShowJournal() = 0;

  void onLateFrame() override;

  Ref<Label> DescriptionText;
  Ref<QuestCountdown> countdown;

  FIELDS(DescriptionText, countdown)
  OPERATIONS(ShowJournal)

 protected:
  virtual std::string GetDescription() const = 0;
  void Refresh();
  void refreshSoon() { needRefresh = true; }

 private:
  void OnMessage(const QuestRuntime::Message&) override { refreshSoon(); }

  bool needRefresh = false;
};

// The page of one quest.
class TrackQuestPanel : public TrackQuestPanelBase {
 public:
  void StartTrackingQuest(QuestRuntime::Quest& tracked);
  void ShowJournal() override;

 protected:
  std::string GetDescription() const override;

 private:
  Ref<QuestRuntime::Quest> quest;
};

// The page of one daily task.
class TrackDailyTaskQuestPanel : public TrackQuestPanelBase {
 public:
  void StartTrackingDailyTask(GameTasks::BaseGameTask& task);
  void ShowJournal() override;

 protected:
  std::string GetDescription() const override;

 private:
  Ref<GameTasks::BaseGameTask> dailyTask;
};
