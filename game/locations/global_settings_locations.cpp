/*
 * Finds what is known of a location: its entry in one of four lists, the keys of its saves, its
 * spawn tables, and when it is filled anew. The lists belong to one asset, which Init loads and
 * Instance holds. settingOf and all call Init themselves, but the save keys read Instance
 * directly, so it has to be loaded before they are asked for.
 */
#include "game/locations/global_settings_locations.h"

#include "engine/content/content_store.h"
#include "engine/content/new_members.h"
#include "engine/core/log.h"
#include "engine/text/strings.h"
#include "game/core/game_manager.h"
#include "game/global_map/classic/classic_values.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/location_spawn_settings.h"

REGISTER(GlobalSettingsLocations)

namespace {

constexpr const char* kFile = "GlobalSettingsLocations";

// Offers the nameScene of each location in the content to the SceneName enumeration. It walks the
// parsed document, first the lists and then their locations; if there is no document, it adds
// nothing.
NewMembers newScenes(enumerationOf(SceneName()), [](NewMembers& found) {
  std::string file;
  const auto settings = ContentStore::current().parse(kFile, file);
  for (const ContentValue& list : settings ? settings->entries : std::vector<ContentValue>()) {
    for (const ContentValue& location : list.entries) found.add(file, location, "nameScene");
  }
});

// Puts the scene's file name into the template: "save_{0}" and a file "Yard" would give
// "save_Yard". A scene without a file gives an empty string.
std::string keyOf(const std::string& keyTemplate, SceneName scene) {
  const std::string* file = GameManager::Scenes().find(scene);
  return file ? replaced(keyTemplate, "{0}", *file) : "";
}

// The suffix that keeps the neighbours' saves apart in their shared scene. Elsewhere it is empty,
// so a neighbour passed in for another scene doesn't change the key.
std::string ownerOf(SceneName scene, const std::string& neighbour) {
  if (scene != SceneName::Neighbour_yard) return "";
  return neighbour.empty() ? Classic::kLastNeighbour.get() : neighbour;
}

LocationSpawnSettings* loadTable(const std::string& path) {
  return path.empty() ? nullptr : loadAsset<LocationSpawnSettings>(path);
}

// One pass keeps the exact match, the highest tier below and the lowest above. With tables for T1,
// T3 and T6, T4 gets T3 and T0 gets T1; an empty list gives nullptr. The result points into the
// list, so it must not outlive it.
const TierLocationSpawnSettings* nearestTo(Tier tier, const std::vector<TierLocationSpawnSettings>& tables) {
  const TierLocationSpawnSettings *exact = nullptr, *below = nullptr, *above = nullptr;
  for (const TierLocationSpawnSettings& table : tables) {
    if (table.tier == tier) exact = &table;
    if (table.tier < tier && (!below || table.tier > below->tier)) below = &table;
    if (table.tier > tier && (!above || table.tier < above->tier)) above = &table;
  }
  if (exact) return exact;
  // The log says that the tier wanted was not found and a lower one was taken; the next one says
  // the same of a higher tier.
  if (below) logInfo("Нужный тир не найден. Взят ниже {}", textOf(below->tier));
  if (!below && above) logInfo("Нужный тир не найден. Взят выше {}", textOf(above->tier));
  return below ? below : above;
}

}  // namespace

std::string SettingLocation::GetKeyPP(const std::string& neighbour) const {
  return keyOf(GlobalSettingsLocations::Instance->staticKeySaveTemplate, nameScene) + ownerOf(nameScene, neighbour);
}

std::string SettingLocation::GetKeyNonRemoveObjectsPP(const std::string& neighbour) const {
  return keyOf(GlobalSettingsLocations::Instance->staticKeySaveNonRemoveObjectsTemplate, nameScene) +
         ownerOf(nameScene, neighbour);
}

LocationSpawnSettings* SettingLocation::GetActualSpawnSettings() const {
  // The common table goes before those by tier, but a path that yields no table falls through to
  // them.
  if (LocationSpawnSettings* forEveryTier = loadTable(spawnSettingsResources)) return forEveryTier;
  // Without a game manager the search still runs, with Tier::None.
  const Tier tier = GameManager::Instance ? GameManager::Instance->Tier() : Tier::None;
  const TierLocationSpawnSettings* chosen = nearestTo(tier, tierLocationSpawnSettings);
  return chosen ? loadTable(chosen->spawnSettingsResources) : nullptr;
}

std::vector<const LocationSpawnSettings*> SettingLocation::tablesOfAllTiers() const {
  std::vector<const LocationSpawnSettings*> tables{loadTable(spawnSettingsResources)};
  for (const auto& [tier, path] : tierLocationSpawnSettings) tables.push_back(loadTable(path));
  // Empty paths have left nullptr in the list; taking them out here spares callers the check. A
  // table named for two tiers stays in twice.
  std::erase(tables, nullptr);
  return tables;
}

void GlobalSettingsLocations::Init() {
  // Does nothing once Instance is set, so it can be called before each use. If loading gave
  // nothing, the next call tries again.
  if (!Instance) Instance = loadAsset<GlobalSettingsLocations>(kFile);
}

const SettingLocation* GlobalSettingsLocations::settingOf(SceneName sceneName) {
  Init();
  return Instance ? Instance->find(sceneName) : nullptr;
}

std::vector<const SettingLocation*> GlobalSettingsLocations::all() {
  Init();
  std::vector<const SettingLocation*> settings;
  if (!Instance) return settings;
  for (const auto list : Instance->lists()) {
    // The pointers lead into the asset's own vectors, so they hold only as long as those stay
    // unchanged.
    for (const SettingLocation& setting : list) settings.push_back(&setting);
  }
  return settings;
}

// The order matters to find: if a scene stands in several lists, the entry from the earliest one
// here is taken.
std::array<std::span<const SettingLocation>, 4> GlobalSettingsLocations::lists() const {
  return {locationsOnceGenerate, locationsAfterMoving, locationsAfterPastTime, locationsNearHome};
}

const SettingLocation* GlobalSettingsLocations::find(SceneName sceneName) const {
  for (const auto list : lists()) {
    if (const SettingLocation* setting = GetSettingLocationFrom(sceneName, list)) return setting;
  }
  return nullptr;
}

const SettingLocation* GlobalSettingsLocations::GetSettingLocation(SceneName nameScene) const {
  const SettingLocation* setting = find(nameScene);
  if (!setting) logError("Didn`t find settings for {} in GlobalSettingsLocation", textOf(nameScene));
  return setting;
}

const SettingLocation* GlobalSettingsLocations::GetSettingLocationFrom(SceneName sceneName,
                                                                       std::span<const SettingLocation> settings) {
  for (const SettingLocation& setting : settings) {
    if (setting.nameScene == sceneName) return &setting;
  }
  return nullptr;
}

// A scene of locationsNearHome ends at _unknow, just like one that no list has.
TypeScene GlobalSettingsLocations::GetTypeSceneName(SceneName sceneName) const {
  if (GetSettingLocationFrom(sceneName, locationsOnceGenerate)) return TypeScene::onceGenerate;
  if (GetSettingLocationFrom(sceneName, locationsAfterPastTime)) return TypeScene::afterPastTime;
  if (GetSettingLocationFrom(sceneName, locationsAfterMoving)) return TypeScene::afterMoving;
  return TypeScene::_unknow;
}

bool GlobalSettingsLocations::IsUndegroundLocation(SceneName sceneName) const {
  const SettingLocation* setting = GetSettingLocation(sceneName);
  // A scene without an entry counts as above ground, after GetSettingLocation has logged the
  // error.
  return setting && setting->IsUndegroundLocation;
}
