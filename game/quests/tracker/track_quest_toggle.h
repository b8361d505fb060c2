#pragma once

#include "engine/core/component.h"
#include "game/quests/tracker/track_quest_save_data.h"

class Label;
class Toggle;
class TrackQuestGroup;

// One tab of the tracker, with the number of its entries and a glow while some are new.
class TrackQuestToggle : public Component {
 public:
  void UpdateCounter();
  void OnValueChaged(bool isOn);
  // The notice board's tab is there only while it has entries.
  void showIfOfUse(bool hasEntries);

  void onEnable() override;
  void onDisable() override;

  Ref<Toggle> toggle;
  TrackQuestTypeQuest typeQuest{};
  Ref<TrackQuestGroup> group;
  Ref<Object> counterGameObject;
  Ref<Label> counterText;
  Ref<Object> questGlow;

  FIELDS(typeQuest, group, counterGameObject, counterText, questGlow)
};
