#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/quests/tracker/track_quest_save_data.h"

class PagedList;
class TrackQuestConfig;
class TrackQuestHUDController;
namespace GameTasks {
class BaseGameTask;
}
namespace QuestRuntime {
class Quest;
}

// Panels beside each other, of which one is in sight. A swipe or the arrow brings the next.
class TrackQuestDynamicContent : public Component {
 public:
  // `onTimer`: with the time that the quest has left.
  void Add(int index, QuestRuntime::Quest& quest, bool onTimer);
  void AddDailyTask(int index, GameTasks::BaseGameTask& task);
  void AddToBack(QuestRuntime::Quest& quest, bool onTimer) { Add(count(), quest, onTimer); }
  void AddToBack(GameTasks::BaseGameTask& task) { AddDailyTask(count(), task); }
  void Remove(int index);
  int count() const;
  void turnPage();  // after the last comes the first

  Ref<Object> panelPrefab;
  Ref<PagedList> scrollSnap;

  FIELDS(panelPrefab, scrollSnap)
  OPERATIONS(turnPage)
};

// What lies behind one tab of the tracker. The panel that the player has turned to stays in sight.
class TrackQuestGroup : public Component {
 public:
  // The one in sight behind the open tab; none until he has turned to one.
  static std::string followedQuest();
  static bool isFollowed(const std::string& quest);  // until he has turned to one, that is the main road
  static void follow(const std::string& id);  // from the next scene on

  // Makes all panels anew.
  void RefreshTrackQuestScrollSnap(TrackQuestTypeQuest kind);
  bool isEmpty() const { return ids_.empty(); }
  const std::vector<std::string>& ids() const { return ids_; }  // of the panels
  std::string shown() const;                                    // the id of the panel in sight
  bool turnTo(const std::string& id);                           // false, if there is no panel of that id
  void markSeen();
  TrackQuestHUDController& tracker() const;

  void onCreate() override;

  Ref<TrackQuestDynamicContent> dynamicContent;
  TrackQuestTypeQuest typeQuest{};
  Ref<Object> nextPage;  // there while there are several

  FIELDS(dynamicContent, typeQuest, nextPage)

 protected:
  // Answers with the ids of what they show.
  virtual std::vector<std::string> addPanels(const TrackQuestConfig& config);

 private:
  static constexpr const char* kSelection = "TrackQuestPanel";

  std::string selectionKey() const { return kSelection + textOf(typeQuest); }
  void rememberSelection(int page);
  void restoreSelection();

  std::vector<std::string> ids_;
};

// The same for the tasks of the day.
class TrackDailyQuestGroup : public TrackQuestGroup {
 protected:
  std::vector<std::string> addPanels(const TrackQuestConfig&) override;
};
