#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "engine/core/per_run.h"
#include "engine/text/date_time.h"
#include "game/core/names/difficulty_type.h"
#include "game/core/names/ratio.h"
#include "game/core/names/short_names.h"
#include "game/core/names/tags.h"
#include "game/core/names/transport.h"
#include "game/core/player/boost_names.h"
#include "game/core/player/survivor_numbers.h"
#include "game/core/records/learned_blueprints.h"
#include "game/core/records/trade_records.h"
#include "game/core/records/world_time.h"
#include "game/core/scene_name.h"

class BuildingModel;
class ContentFiles;
class Label;
class Scene;
enum class InteractionTypeIcons : int;
enum class LocationName : int;

namespace Corvane::Inventory {
struct ItemsLooting;
}

// How a scene is to be loaded: from the game itself or from a downloaded bundle.
struct SceneOptions {
  std::string name;
  bool loadFromBundle = false;

  FIELDS(name, loadFromBundle)
};

// The name of a place on the global map.
struct LocationParams {
  SceneName sceneName = SceneName::_Unknow;
  std::string localizationNameKey;

  FIELDS(sceneName, localizationNameKey)
};

// Where many screens find what they share: his numbers and records, each kept by a class of its own, the scene that he
// is in, and the hour. There is one, from the start of the game to its end.
class GameManager : public Component,
                    public SurvivorNumbers,
                    public BoostNames,
                    public LearnedBlueprints,
                    public TradeRecords {
 public:
  static inline PerRun<Ref<GameManager>> Instance;
  static constexpr int SECONDS_IN_DAY = 86400;
  static constexpr int SECONDS_IN_HOUR = 3600;
  static constexpr const char* URL_APP_STORE = "";  // the game's page in a store, once there is one

  // Whole seconds since 1970 by the clock that a player can't set: the stamp of most timers and saved dates.
  static int CurrentDate();
  static int CurrentDateLocal();
  int GetCurrentDate() const { return CurrentDate(); }

  // Scenes, the day, and what is saved when the player leaves.

  static const Dictionary<SceneName, std::string>& Scenes();  // the file of each scene
  static const std::vector<LocationParams>& LocationParamsList();
  static inline PerRun<bool> isQuiting;
  static const std::set<SceneName>& unGameableSceneName();

  static SceneName ConvertToSceneName(std::string_view sceneNameString);
  static SceneName GetActiveSceneName();
  static SceneName GetNextSceneName();
  static SceneName GetNextOrParentSceneName();
  static std::string GetSceneNameLocalizationKey(SceneName sceneName);
  static void SetCurrentLocationName(LocationName name);
  static LocationName GetCurrentLocationName(bool withGlobalMap);
  static int TimeLastSaveOnDevice();
  static void SetTimeLastSaveOnDevice(int date);

  void LoadScene(const std::string& sceneName);
  void SaveInventory();
  void DeleteInventory();
  void StartEventsQuests();
  bool TryShowQuestBasedRating();

  float CurrentTimeOfDay() const;  // 0 to 1
  void SetCurrentTimeOfDay(float part) { _currentTimeOfDay = part; }
  void UpdateWorldTime();
  static float WorldTimeToInt(const WorldTime& time);

  SceneName CurrentSceneName = SceneName::_Unknow;
  float _currentTimeOfDay = 0.47f;
  int SecondsInFullDayInMap = 2880;
  int SecondsInFullDayInLocation = 1440;
  WorldTime LocalTime;

  // Shops, blueprints and the radio. `ShopGenerator` knows what a shop stocks.

  int GetCountBlueprintsNotLearning(int catID) const;  // −1: in all categories
  void GenarateTheShop(Shop& shop, Corvane::Inventory::TypeShop typeShop);
  void GenerateBarMenu(int size);
  void RemoveItemShop(Shop& shop, int itemID, int amount);
  bool GetQuestStateForAlchemy(int id);

  void RadioMsg(int msg, int send);  // message 1 to 7 is on the air, or not
  std::string GetRadioMsg() const;

  // Travel, death and the first day.

  void SaveTravelTransport(Transport vehicle, const std::string& name);
  Transport travelTransport = Transport::None;
  std::string travelTransportName;      // of the vehicle's own object
  bool travelTransportDriving = false;  // driven, not pushed

  static bool DoRestartHeroAfterDeath();
  static void SetDoRestartHeroAfterDeath(bool restart);
  static std::string UniqueQuestItemAfterDeath();  // quest items that are kept
  static void SetUniqueQuestItemAfterDeath(const std::string& items);

  static DateTime dateLiveInGame();
  static void SetDateLiveInGame(const DateTime& date);

  // What many screens need.

  static ::Ratio GetRatio();
  static Object* GetParentOfTag(const std::string& nameTag);  // gathers what spawners make
  static bool IsInternetAvailable();
  bool InternetAvailable() const { return IsInternetAvailable(); }
  static std::string VersionApp();  // of this device, not of the saved game
  static void SetVersionApp(const std::string& version);

  std::string EnglishName(std::string_view key) const;
  void UpdateCounter(int number, Label* counter);  // a badge, hidden at 0
  void OpenStore(const std::string& sourse, std::string_view section);
  void HideInventoryWindows(bool bag);
  std::vector<Corvane::Inventory::ItemsLooting> ItemsBuilding() const;
  bool IsCurrency(int itemID) const;
  static DateTime ReadTimestamp(std::string_view key, const DateTime& defaultValue);
  static void WriteTimestamp(std::string_view key, const DateTime& time);
  void DisableHints();
  Routine LoadTerrainAssetBundle(std::string path);

  DifficultyType difficulty = DifficultyType::None;
  std::vector<std::string> tags{Tags::kEnemy, Tags::kResource, Tags::kDoorOpen};
  std::string CurrentNeighbor;
  float timerlock = 0;  // the older map clears it whenever a passing place comes or goes
  int selectCraftBlueprint = -1;
  bool isFirstScreen = false;
  bool isFirstHP = true;
  std::vector<SceneOptions> SceneOptionsList;
  std::shared_ptr<BuildingModel> BuildingDataModel;
  std::shared_ptr<ContentFiles> AssetBundleTerrain;
  std::shared_ptr<ContentFiles> AssetBundleScenes;
  Dictionary<InteractionTypeIcons, std::string> InteractionIcons;  // pictures

  void onCreate() override;
  void onStart() override;
  void onFrame() override;
  void onQuit() override;

  FIELDS(SceneOptionsList)

 private:
  void onSceneLoaded(Scene& scene);
  void restoreTimeOfDay();
  void noteSave();
  void readTravelTransport();
  void loadInteractionIcons();
};
