#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/raid_factions.h"
#include "game/core/scene_name.h"
#include "game/global_map/places/location_keys.h"

// A scene that quests have changed, and is made anew once none of them runs.
struct ClearingLocationData {
  std::string sceneName;
  std::vector<std::string> questIDs;

  FIELDS(sceneName, questIDs)
};

struct DataAboutClearingLocations {
  std::vector<ClearingLocationData> locationsList;

  FIELDS(locationsList)
};

namespace GlobalMap {

// A quest that keeps the survivor at one place while it runs.
struct MovementRestrictionDueToTheQuest {
  std::string QusestID;
  LocationNameKey LocationKey = LocationNameKey::None;
  ::SceneName SceneName = ::SceneName::_Unknow;

  FIELDS(QusestID, LocationKey, SceneName)
};

// Speaks for the map while its scene is not there: where the survivor stands, whether he may leave, which of the
// raiders' places are to show, and which scenes are cleared after their quests.
class GlobalMapHandle : public Component {
 public:
  static constexpr int CampTimeLife = 12600;

  // Made from its template when it is first asked for.
  static GlobalMapHandle& Instance();

  void SetCurrentLocationOnTheMap(std::string_view locationNameKeyString);
  void SetCurrentLocationOnTheMap(LocationNameKey locationNameKey);
  // True when he may go where he likes; otherwise the arguments name the quest and the scene that it binds him to.
  bool CheckRestrictionOfMovementOnTheMapWithQuest(std::string& questID, SceneName& sceneName) const;
  bool CheckIfTheGlobalMapIsTheCurrentLocation() const;

  // On the map a place shows at once, otherwise when the map next opens. It can't be hidden from under the survivor.
  void ShowRaiderLocation(RaidFactions faction);
  void HideRaiderLocation();
  bool GetAbilityToHideRaiderLocation() const;
  void ShowRobberyLocation(RaidFactions faction);
  void HideRobberyLocation();
  bool GetAbilityToHideRobberyLocation() const;

  void AddSceneForCleaning(const std::string& sceneName, const std::string& questID);
  void RemoveSceneForCleaning(const std::string& sceneName);
  DataAboutClearingLocations GetCleaningLocations() const;
  static void SaveDataAboutClearingLocations(const DataAboutClearingLocations& data);

  void onCreate() override;

  std::vector<MovementRestrictionDueToTheQuest> MovementRestrictionDueToTheQuestList;

  FIELDS(MovementRestrictionDueToTheQuestList)

 private:
  static inline PerRun<Ref<GlobalMapHandle>> instance_;
};

}  // namespace GlobalMap
