#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "engine/core/per_run.h"
#include "quest_runtime/messages.h"

class Label;
class Toggle;
class TrackQuestGroup;

// The texts are stored.
ENUM(TrackQuestTypeQuest, None, MainQuest, EventQuest, SideQuests, CallboardQuests, DailyTasksQuests)

// Which quests a tab shows.
struct TrackQuestConfig {
  TrackQuestTypeQuest typeQuest{};
  std::vector<std::string> labelList;
  bool onTimer = false;  // with the time that they have left

  FIELDS(typeQuest, labelList, onTimer)
};

// What a tab showed last, and whether some of it is new to the player.
struct TrackQuestSaveDataDetail {
  TrackQuestTypeQuest typeQuests{};
  std::vector<std::string> questsIDListSav;
  bool questUpdated = false;

  FIELDS(typeQuests, questsIDListSav, questUpdated)
};

struct TrackQuestSaveData {
  TrackQuestSaveDataDetail& GetSavDetail(TrackQuestTypeQuest typeQuests);
  // An id that the tab did not have makes it new.
  void SetQuestsIDListSav(TrackQuestTypeQuest typeQuests, std::vector<std::string> ids);

  std::vector<TrackQuestSaveDataDetail> savDetailList;

  FIELDS(savDetailList)
};

// One tab of the tracker, with the number of its entries and a glow while some are new.
class TrackQuestToggle : public Component {
 public:
  void show(const TrackQuestSaveDataDetail& detail);

  TrackQuestTypeQuest typeQuest{};
  Ref<TrackQuestGroup> group;
  Ref<Object> counterGameObject;
  Ref<Label> counterText;
  Ref<Object> questGlow;

  FIELDS(typeQuest, group, counterGameObject, counterText, questGlow)
};

// The corner of the screen that says what to do next: a tab for each kind of quest, and a page for each that is active.
class TrackQuestHUDController : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<TrackQuestHUDController>> Instance;

  void Refresh();

  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override;

  std::vector<TrackQuestConfig> configList;
  std::vector<Ref<TrackQuestToggle>> toggles;

  FIELDS(configList, toggles)

 private:
  void OnMessage(const QuestRuntime::Message&) override { refreshSoon(); }
  void refreshSoon() { needRefresh = true; }
  void SetOnCurrentToggle();
  void OnValueChaged(TrackQuestToggle& tab, bool isOn);
  void save() const;

  TrackQuestSaveData saveData;
  bool needRefresh = false;
};
