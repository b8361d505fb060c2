/*
 * Lets quests act on other quests, on popups and covers, on the map and on the saves of scenes.
 * The actions are thin: they fill their texts from the quest where they have any and hand over to
 * the controller in charge. Where that controller may be absent, they do nothing or log a warning.
 * Blocking and unblocking scenes belong together through the quest's id.
 */
#include "game/quests/actions/story_actions.h"

#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "game/core/game_clock.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/global_map/global_map.h"
#include "game/global_map/global_map_handle.h"
#include "game/global_map/timed/dynamic_location_controller.h"
#include "game/global_map/timed/dynamic_locations_save.h"
#include "game/locations/save/location_saver.h"
#include "game/npcs/deals/npc_ui_controller.h"
#include "game/quest_scenes/cutscenes/timeline_loading_cover.h"
#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/journal.h"

REGISTER(LaunchQuestQuestAction)
REGISTER(BubbleQuestAction)
REGISTER(ShowNpcDealPopupQuestAction)
REGISTER(ShowTimelineCoverQuestAction)
REGISTER(BlockClearSaveSceneQuestAction)
REGISTER(UnblockClearSaveSceneQuestAction)
REGISTER(AddScenesToClearSaveListQuestAction)
REGISTER(ClearSceneSaveQuestAction)
REGISTER(SpawnDynamicLocationQuestAction)
REGISTER(ConditionPlayerPrefsValueMessageQuestAction)

using QuestRuntime::Quest;

void LaunchQuestQuestAction::run(Quest& quest) {
  if (QuestsController::Instance) QuestsController::Instance->LaunchQuest(filled(questID, quest), delay);
}

void BubbleQuestAction::run(Quest& quest) {
  // A new text is built with nothing but the filled line, so the action's own bubble stays
  // unfilled for the next run.
  QuestRuntime::Text said;
  said.text = bubble.filled(quest);
  if (QuestsController::Instance) QuestsController::Instance->LaunchBubble(said, delay);
}

void ShowNpcDealPopupQuestAction::run(Quest& quest) {
  if (!NpcUIController::Instance) return logWarning("Nobody is here to show the deal of the quest {}", quest.id);
  NpcUIController::Instance->ShowNpcDealPopup(quest.id, filled(popupTitle, quest), questDealItemBase, dealID);
}

void ShowTimelineCoverQuestAction::run(Quest& quest) {
  TimelineLoadingCover* cover = TimelineLoadingCover::Get();
  if (!cover) return logWarning("The quest {} finds no cover for its cutscene", quest.id);
  cover->Show();
}

void BlockClearSaveSceneQuestAction::run(Quest& quest) {
  logInfo("Scenes has been blocked");
  // The scenes are filed under the quest's id, which is all that the unblocking action passes on.
  QuestsController::AddSceneQuestListToBlockSave(quest.id, scenes);
}

void UnblockClearSaveSceneQuestAction::run(Quest& quest) {
  QuestsController::RemoveSceneQuestListFromBlockSave(quest.id);
}

void AddScenesToClearSaveListQuestAction::run(Quest& quest) {
  // This only puts the scenes on a list, together with the quest's id, whereas
  // ClearSceneSaveQuestAction clears a save directly.
  for (const SceneName scene : sceneNames)
    GlobalMap::GlobalMapHandle::Instance().AddSceneForCleaning(textOf(scene), quest.id);
}

void ClearSceneSaveQuestAction::run(Quest&) {
  LocationSaver::ClearSave(scene);
}

void SpawnDynamicLocationQuestAction::run(Quest&) {
  // The place is listed first so that the spawning below can take it into account. Without a map
  // only the listing happens.
  DynamicLocationsSpawnList::AddLocationToList(location, currentDate(), timeExistLocation);
  const GlobalMap::GlobalMap* map = GlobalMap::GlobalMap::Instance;
  if (map && map->DynamicLocationController) map->DynamicLocationController->SpawnEventLocations();
}

void ConditionPlayerPrefsValueMessageQuestAction::run(Quest& quest) {
  // Sends when the result of the comparison agrees with the condition: a differing value gives
  // false, which matches NotEqual, and so the message goes out. Message and value are joined
  // before filling, so "OPEN" and "door" are sent as "OPEN:door".
  if (isStored(filled(_PP_key, quest), filled(_PP_value, quest)) == (_PP_Condition == Comparison::Equal))
    QuestRuntime::sendComposite(quest.journal(), filled(message + ":" + value, quest));
}

bool ConditionPlayerPrefsValueMessageQuestAction::isStored(const std::string& key, const std::string& wanted) const {
  // The wanted text is read as the chosen type before comparing. As a Float, "5.0" matches a
  // stored 5, while as a String every character must agree. Floats are compared exactly, with no
  // tolerance.
  if (_PP_type == ValueType::Int) return fromText<int>(wanted) == PlayerPrefsExtend::GetInt(key);
  if (_PP_type == ValueType::Float) return fromText<float>(wanted) == PlayerPrefsExtend::GetFloat(key);
  return wanted == PlayerPrefsExtend::GetString(key);
}
