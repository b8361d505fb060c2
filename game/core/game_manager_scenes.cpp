/*
 * Ties scene files to SceneName values, runs the clock of the game day, and saves whenever the
 * player sets off or quits. Scenes() is the one table between files and values, and
 * ConvertToSceneName searches it for the other lookups. LoadScene saves, then hands over to the
 * LocationLoader; onSceneLoaded notes the arrival in CurrentSceneName. The clock is
 * _currentTimeOfDay, a part of a day that onFrame moves on and UpdateWorldTime turns into
 * LocalTime; noteSave and restoreTimeOfDay carry it from one run to the next.
 */
#include <algorithm>
#include <cmath>

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/maths/rounding.h"
#include "game/core/game_manager.h"
#include "game/core/names/location_name.h"
#include "game/core/names/map_scenes.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/core/windows/ui_window.h"
#include "game/global_map/classic/passing_place.h"
#include "game/global_map/map_popups.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/messages.h"

namespace {

constexpr const char* kLocationNameKey = "LocationNameID";
constexpr const char* kTimeOfDayKey = "LocalTime";
constexpr const char* kLastSaveKey = "TimeLastSaveDevice";
constexpr const char* kTalkWindow = "Npc";
constexpr double kSecondsToEventQuests = 0.5;

// Quests of events begin on the map only, a moment later, and not behind a popup.
Routine checkEventQuestsSoon(const GameManager& game) {
  co_await seconds(kSecondsToEventQuests);
  // All this is asked after the wait, since within that half second the player may have left the
  // map or opened a popup.
  if (game.CurrentSceneName != SceneName::MapScene || isMapPopupOpen() || !QuestsController::Instance) co_return;
  QuestsController::Instance->CheckRuntEventQuests(game.CurrentSceneName);
}

}  // namespace

const Dictionary<SceneName, std::string>& GameManager::Scenes() {
  static PerRun<Dictionary<SceneName, std::string>> files;
  // Filled at the first call. A file is named like its enumerator, except for Cave2, whose file
  // name has a space and a dot that no identifier can hold. _Unknow stays out, as it is the answer
  // for a failed search.
  if (files.empty()) {
    for (const SceneName scene : membersOf<SceneName>()) {
      if (scene != SceneName::_Unknow) files[scene] = scene == SceneName::Cave2 ? "Cave 2.0" : textOf(scene);
    }
  }
  return files;
}

// The first letter of the bridge's plateau is Cyrillic, as in the texts.
const std::vector<LocationParams>& GameManager::LocationParamsList() {
  // These terms take precedence: GetSceneNameLocalizationKey turns to the configuration of a
  // location only for scenes that are not in this list.
  static const std::vector<LocationParams> places{
      {SceneName::LevelJungleEasy, "Destinations_Name/Forest"},
      {SceneName::LevelJungleMedium, "Destinations_Name/RainForests"},
      {SceneName::LevelRocksEasy, "Destinations_Name/Rocks"},
      {SceneName::LevelRocksMedium, "Destinations_Name/CurveRock"},
      {SceneName::Small_Cave_4_T1_CopyToQuest, "Destinations_Name/KarstCave"},
      {SceneName::Singing_Caves, "Destinations_Name/SingingCaves"},
      {SceneName::Abandoned_mine, "Destinations_Name/DesolateMine"},
      {SceneName::Nameless_cave, "Destinations_Name/NamelessCave"},
      {SceneName::GhostTownHospital, "Destinations_Name/GhostTownHospital"},
      {SceneName::AbandonedMinersVillage, "Destinations_Name/AbandonedMinersVillage"},
      {SceneName::Hospital, "Destinations_Name/Hospital"},
      {SceneName::Abandoned_observer_station, "Destinations_Name/Abandoned_observer_station"},
      {SceneName::ClassicMap, "Destinations_Name/ClassicMap"},
      {SceneName::Wasteland, "Destinations_Name/Wasteland"},
      {SceneName::Military_bunker, "Destinations_Name/MilitaryBunker"},
      {SceneName::Second_Isle_Behind_the_bridge, "Destinations_Name/ВridgeSidePlateau"}};
  return places;
}

const std::set<SceneName>& GameManager::unGameableSceneName() {
  static const std::set<SceneName> scenes{SceneName::Init, SceneName::IntermediateScene, SceneName::MainMenu,
                                          SceneName::Resources, SceneName::Intro};
  return scenes;
}

// Compares the whole file name, so "Cave 2.0" gives Cave2, while "Cave2" is logged as an error and
// gives _Unknow. Callers get a value in either case and have to reckon with _Unknow.
SceneName GameManager::ConvertToSceneName(std::string_view sceneNameString) {
  for (const auto& [scene, file] : Scenes()) {
    if (file == sceneNameString) return scene;
  }
  logError("{} was not added in GameManager.Scenes", sceneNameString);
  return SceneName::_Unknow;
}

SceneName GameManager::GetActiveSceneName() {
  return ConvertToSceneName(scenes().active().name());
}

SceneName GameManager::GetNextSceneName() {
  return ConvertToSceneName(Stored::kNameNextScene.get());
}

SceneName GameManager::GetNextOrParentSceneName() {
  // The parent comes first and wins when both names are stored. With neither, the player goes to
  // the map.
  for (const auto& stored : {Stored::kNameNextSceneParent, Stored::kNameNextScene}) {
    const std::string name = stored.get();
    if (!name.empty()) return ConvertToSceneName(name);
  }
  return SceneName::MapScene;
}

std::string GameManager::GetSceneNameLocalizationKey(SceneName sceneName) {
  for (const LocationParams& place : LocationParamsList()) {
    if (place.sceneName == sceneName) return place.localizationNameKey;
  }
  const SettingLocation* setting = GlobalSettingsLocations::settingOf(sceneName);
  // An empty key means that neither the list nor the configuration of the location knows a name.
  return setting && setting->mapLocationConfiguration ? setting->mapLocationConfiguration->nameTerm() : "";
}

void GameManager::SetCurrentLocationName(LocationName name) {
  PlayerPrefsExtend::SetInt(kLocationNameKey, static_cast<int>(name));
}

LocationName GameManager::GetCurrentLocationName(bool withGlobalMap) {
  // The map is recognised by the active scene, not by the stored number. Without withGlobalMap, a
  // call from the map still gives the location stored last, or Home when none was stored.
  if (withGlobalMap && SceneFiles::isMap(scenes().active().name())) return LocationName::GlobalMap;
  return static_cast<LocationName>(PlayerPrefsExtend::GetInt(kLocationNameKey, static_cast<int>(LocationName::Home)));
}

int GameManager::TimeLastSaveOnDevice() {
  return PlayerPrefsExtend::GetInt(kLastSaveKey);
}

void GameManager::SetTimeLastSaveOnDevice(int date) {
  PlayerPrefsExtend::SetInt(kLastSaveKey, date);
}

void GameManager::LoadScene(const std::string& sceneName) {
  // Whoever has died while he was setting off goes nowhere but where he wakes.
  if (isHeroDead()) return;
  // Saving comes before the loader is asked, so the inventory is saved even when no journey
  // follows.
  SaveInventory();
  // A location that is still being set up is not saved, as its state is not complete yet.
  if (LocationManager::Instance && LocationManager::Instance->isInitializationCompleted) {
    LocationManager::Instance->SaveLocation();
  }
  LocationLoader* loader = LocationLoader::Instance;
  // While one journey is loading, a second request is dropped and not queued.
  if (!loader || loader->IsWorked()) return;
  // Leaving is told while the old scene is still the active one. The map is no location, so
  // nothing is told there.
  if (!SceneFiles::isMap(scenes().active().name())) LocationExit::tellOfLeaving(*this, sceneName);
  loader->LoadSceneByName(sceneName);
}

void GameManager::SaveInventory() {
  // The loop goes over a copy, so a loader that joins or leaves the list during a save cannot
  // upset it. References that have become empty are skipped.
  const std::vector<Ref<ObjectSaverLoader>> loaders = ObjectSaverLoader::loaders;
  for (const Ref<ObjectSaverLoader>& loader : loaders) {
    if (loader) loader->Save(false);
  }
  // The preferences are saved after all loaders have written to them, and the quests hear of it
  // last.
  PlayerPrefsExtend::Save();
  QuestRuntime::send(this, "SaveInventory");
}

void GameManager::DeleteInventory() {
  // Only the stored records go; nothing that is already loaded is touched here.
  for (const char* key : Stored::kCarriedKeys) PlayerPrefsExtend::DeleteKey(key);
}

void GameManager::onSceneLoaded(Scene& scene) {
  CurrentSceneName = ConvertToSceneName(scene.name());
}

void GameManager::StartEventsQuests() {
  start(checkEventQuestsSoon(*this));
}

float GameManager::CurrentTimeOfDay() const {
  return std::clamp(_currentTimeOfDay, 0.0f, 1.0f);
}

void GameManager::UpdateWorldTime() {
  // A part of 0.40625 makes 9.75 hours, which is 9 o'clock and 0.75 * 60 = 45 minutes. Both
  // numbers are cut, not rounded, so the minutes never reach 60.
  const float hours = _currentTimeOfDay * 24;
  LocalTime.SetTime(towardZero(hours), towardZero((hours - std::floor(hours)) * 60));
}

float GameManager::WorldTimeToInt(const WorldTime& time) {
  return time.partOfDay();
}

void GameManager::restoreTimeOfDay() {
  // Without a stored value the present time of day stays. LocalTime is renewed at once, so that it
  // agrees before the next frame.
  _currentTimeOfDay = std::clamp(PlayerPrefsExtend::GetFloat(kTimeOfDayKey, _currentTimeOfDay), 0.0f, 1.0f);
  UpdateWorldTime();
}

void GameManager::onFrame() {
  const std::string& scene = scenes().active().name();
  if (scene != SceneFiles::kMainMenu) {
    // The day has one length on the map and another in locations, and stands still in the main
    // menu. If a full day took 1200 seconds, a frame of 0.03 seconds would add 0.000025. Neither
    // length may be 0, as it is the divisor.
    const int secondsOfDay = SceneFiles::isMap(scene) ? SecondsInFullDayInMap : SecondsInFullDayInLocation;
    _currentTimeOfDay += time().delta() / static_cast<float>(secondsOfDay);
  }
  // What runs over the end of the day is dropped: 1.0003 becomes 0, not 0.0003.
  if (_currentTimeOfDay >= 1) _currentTimeOfDay = 0;
  UpdateWorldTime();
}

void GameManager::onQuit() {
  // Set before anything else, so that whatever runs during the closing below can already see it.
  isQuiting = true;
  // The talk is closed before the saving, so that anything its closing changes still gets into the
  // save.
  if (UIWindow* talk = UIWindow::find(kTalkWindow); talk && talk->isVisible()) talk->Hide();
  SaveInventory();
  if (LocationManager::Instance) LocationManager::Instance->SaveLocation();
  Classic::PassingPlace::noteTime();
  logInfo("Date in game {}", LocalTime.ToString());
}

// Start-up compares the moment of the last save with that of the copy in the cloud.
void GameManager::noteSave() {
  SetTimeLastSaveOnDevice(CurrentDate());
  // Written under the key that restoreTimeOfDay reads, so the clock goes on from the last save and
  // not from the moment of quitting.
  PlayerPrefsExtend::SetFloat(kTimeOfDayKey, _currentTimeOfDay);
}
