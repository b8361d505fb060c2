#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/core/per_run.h"
#include "game/core/names/tier.h"
#include "game/core/scene_name.h"

class LocationSpawnSettings;
namespace GlobalMap {
class BaseMapLocationConfiguration;
}

// When a location is filled anew: never, after a time, or whenever the survivor sets off on the global map.
ENUM(TypeScene, _unknow = 1, onceGenerate, afterPastTime, afterMoving)

struct TierLocationSpawnSettings {
  Tier tier = Tier::None;
  std::string spawnSettingsResources;

  FIELDS(tier, spawnSettingsResources)
};

// Whoever is hit after its message is brought to the place with which it stands.
struct Ambush {
  std::string message;
  std::string quest;  // that has to hear when he can escape

  FIELDS(message, quest)
};

// What the game knows of one location before it is entered.
struct SettingLocation {
  // Of its saves. All neighbours have their yard in one scene, and each has saves of his own: those of the neighbour he
  // was at last, unless another one is named.
  std::string GetKeyPP(const std::string& neighbour = "") const;
  std::string GetKeyNonRemoveObjectsPP(const std::string& neighbour = "") const;
  // The table for every tier, or that of the survivor's own, the nearest below it, the nearest above it; or none.
  LocationSpawnSettings* GetActualSpawnSettings() const;
  std::vector<const LocationSpawnSettings*> tablesOfAllTiers() const;

  SceneName nameScene = SceneName::_Unknow;
  int number = 0;  // of a scene that `SceneName` doesn't list
  int minLVL = 0;
  Ref<GlobalMap::BaseMapLocationConfiguration> mapLocationConfiguration;
  std::string spawnSettingsResources;
  std::vector<TierLocationSpawnSettings> tierLocationSpawnSettings;
  bool IsUndegroundLocation = false;
  std::string ResourcePathBackgroundInventory;  // the picture behind the bag there; empty for the usual one
  int capsForErrand = 20;                       // what Jill pays for a thing that lies there
  int creditsForErrand = 100;                   // and Larson
  bool isNewOnEachTrip = false;                 // even while a quest keeps other places as they are
  std::string ship;                             // that it lies on, by the name that calls her back to the map
  std::vector<Ambush> ambushes;
  std::string lootOfAmbushes;  // under which key he can win his things back there

  FIELDS(nameScene, number, minLVL, mapLocationConfiguration, spawnSettingsResources, tierLocationSpawnSettings,
         IsUndegroundLocation, ResourcePathBackgroundInventory, capsForErrand, creditsForErrand, isNewOnEachTrip, ship,
         ambushes, lootOfAmbushes)
};

using SettingLocationOneGenerate = SettingLocation;
using SettingLocationAfterPastTime = SettingLocation;
using SettingLocationAfterMoving = SettingLocation;

// The list of all locations, content/GlobalSettingsLocations.json. A scene that is not in it is neither filled nor
// saved.
class GlobalSettingsLocations : public Asset {
 public:
  static inline PerRun<Ref<GlobalSettingsLocations>> Instance;
  static void Init();
  // Of the list in force; none, and no complaint, for a scene that is no location.
  static const SettingLocation* settingOf(SceneName sceneName);
  static std::vector<const SettingLocation*> all();

  const SettingLocation* GetSettingLocation(SceneName nameScene) const;  // none is logged as an error
  static const SettingLocation* GetSettingLocationFrom(SceneName sceneName, std::span<const SettingLocation> settings);
  TypeScene GetTypeSceneName(SceneName sceneName) const;
  bool IsUndegroundLocation(SceneName sceneName) const;

  std::string staticKeySaveTemplate;  // "{0}" stands for the scene's file
  std::string staticKeySaveNonRemoveObjectsTemplate;
  std::vector<SettingLocationOneGenerate> locationsOnceGenerate;
  std::vector<SettingLocationAfterPastTime> locationsAfterPastTime;
  std::vector<SettingLocationAfterMoving> locationsAfterMoving;
  std::vector<SettingLocation> locationsNearHome;  // the older map renews its places itself

  FIELDS(staticKeySaveTemplate, staticKeySaveNonRemoveObjectsTemplate, locationsOnceGenerate, locationsAfterPastTime,
         locationsAfterMoving, locationsNearHome)

 private:
  std::array<std::span<const SettingLocation>, 4> lists() const;
  const SettingLocation* find(SceneName sceneName) const;
};
