#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"
#include "game/quests/tracker/track_quest_save_data.h"
#include "quest_runtime/messages.h"

class TrackQuestGroup;
class TrackQuestToggle;
namespace GameTasks {
class BaseGameTask;
}
namespace QuestRuntime {
class Journal;
class Quest;
}  // namespace QuestRuntime

// Which quests a tab shows.
class TrackQuestConfig : public Asset {
 public:
  TrackQuestTypeQuest typeQuest{};
  std::vector<std::string> labelList;
  bool onTimer = false;  // with the time that they have left

  FIELDS(typeQuest, labelList, onTimer)
};

// The corner of the screen that says what to do next. It has a tab for each kind of quest, behind each tab a group, and
// in each group a panel for every quest that is active.
class TrackQuestHUDController : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<TrackQuestHUDController>> Instance;
  static constexpr StoredValue<bool> isTrackQuestHUDExpand{"TrackQuestHUDExpand", true};  // or rolled up

  // The name of the kind whose tab is open.
  static std::string currentToggleIndex();
  static void setCurrentToggleIndex(TrackQuestTypeQuest typeQuest);

  // What to do now, in one paragraph: the last text for the HUD, or else for the journal, or else the title.
  static std::string GetDescription(QuestRuntime::Quest& quest);
  static std::string GetDescriptionDaylyTask(const GameTasks::BaseGameTask& task);

  static TrackQuestSaveData Load();
  const TrackQuestConfig* configOf(TrackQuestTypeQuest typeQuest) const;

  void Refresh();
  void UpdateGlow();
  void UpdateCounters();
  void HideGlow(TrackQuestTypeQuest typeQuest);  // the player has seen what is there
  void SetOnCurrentToggle();
  const TrackQuestGroup* openGroup() const;  // that of the open tab, if there is one
  void turnTo(const std::string& questID);

  void ShowQuestsJournal(const std::string& questID);
  void ShowDailyTaskJournal(const std::string& taskID);

  void onCreate() override;
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onLateFrame() override;
  void onDisable() override;

  std::vector<Ref<TrackQuestConfig>> configList;
  Ref<Object> toggleGroupObject;
  Ref<QuestRuntime::Journal> questJournal;
  std::vector<Ref<TrackQuestToggle>> toggles;  // the main road first
  TrackQuestSaveData saveData;

  FIELDS(configList, toggleGroupObject, toggles)

 private:
  static constexpr const char* _keySave = "TrackQuestSave";

  void OnMessage(const QuestRuntime::Message&) override { refreshSoon(); }
  void refreshSoon() { needRefresh = true; }
  void leaveEmptiedTab();
  void save() const;

  bool needRefresh = false;
};
