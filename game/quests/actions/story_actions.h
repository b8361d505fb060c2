#pragma once

#include <string>
#include <vector>

#include "game/core/scene_name.h"
#include "game/global_map/places/location_keys.h"
#include "game/inventory/items/quest_deal_item_base.h"
#include "quest_runtime/action.h"
#include "quest_runtime/text.h"

// What quests do to other quests, to the map and to the saves of places.

// Starts a quest from its beginning.
class LaunchQuestQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::string questID;
  float delay = 0;

  FIELDS(questID, delay)
};

// A line on the HUD, which stops nothing.
class BubbleQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest&) override;

  QuestRuntime::Text bubble;
  float delay = 0;

  FIELDS(bubble, delay)
};

// Asks the survivor for things, in the popup of those who deal with him.
class ShowNpcDealPopupQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::string popupTitle;
  std::vector<QuestDealItemBase> questDealItemBase;
  int dealID = 0;

  FIELDS(popupTitle, questDealItemBase, dealID)
};

// Hides the place until a cutscene has begun.
class ShowTimelineCoverQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;
};

// These places stay as they are while the quest runs.
class BlockClearSaveSceneQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::vector<SceneName> scenes;

  FIELDS(scenes)
};

// Lets go of the scenes that the quest has kept from being renewed.
class UnblockClearSaveSceneQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;
};

// The map renews these places at its next chance.
class AddScenesToClearSaveListQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::vector<SceneName> sceneNames;

  FIELDS(sceneNames)
};

// The next visit finds the place renewed.
class ClearSceneSaveQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest&) override;

  SceneName scene = SceneName::_Unknow;

  FIELDS(scene)
};

// Puts a place on the map for so many seconds.
class SpawnDynamicLocationQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest&) override;

  GlobalMap::LocationNameKey location = GlobalMap::LocationNameKey::None;
  int timeExistLocation = 0;

  FIELDS(location, timeExistLocation)
};

// Sends a message if a value of the saved game is, or is not, a certain one.
class ConditionPlayerPrefsValueMessageQuestAction : public QuestRuntime::Action {
 public:
  MEMBER_ENUM(ValueType, Int, Float, String)
  MEMBER_ENUM(Comparison, Equal, NotEqual)

  void run(QuestRuntime::Quest& quest) override;

  std::string _PP_key;
  ValueType _PP_type = ValueType::Int;
  Comparison _PP_Condition = Comparison::Equal;
  std::string _PP_value;
  std::string message;
  std::string value;

  FIELDS(_PP_key, _PP_type, _PP_Condition, _PP_value, message, value)

 private:
  bool isStored(const std::string& key, const std::string& wanted) const;
};
