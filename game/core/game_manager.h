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
#include "game/core/names/tier.h"
#include "game/core/names/transport.h"
#include "game/core/player/boosts.h"
#include "game/core/records/cap_shop_item.h"
#include "game/core/records/world_time.h"
#include "game/core/saving/hidden_number.h"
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

// Keeps the survivor's numbers and the small records that many screens share, runs the day, and decides what happens
// when a scene has been entered. There is one, from the start of the game to its end.
class GameManager : public Component {
 public:
  static inline PerRun<Ref<GameManager>> Instance;
  static constexpr int SECONDS_IN_DAY = 86400;
  static constexpr int SECONDS_IN_HOUR = 3600;
  static constexpr const char* URL_APP_STORE = "";  // the game's page in a store, once there is one

  // Whole seconds since 1970 by the clock that a player can't set: the stamp of most timers and saved dates.
  static int CurrentDate();
  static int CurrentDateLocal();
  int GetCurrentDate() const { return CurrentDate(); }

  // The survivor's numbers. `Set…` changes what the game sees; `Save…` also writes it and refreshes the screen.

  float gold() const { return gold_; }
  void SetGold(float gold);
  void SaveGold(float gold);

  static constexpr float kFullEnergy = 100;
  float Energy() const;  // from 0 to that
  void SetEnergy(float energy);
  int EnergyInt() const;
  Event<float> EnergyChange;

  float HP() const { return HP_; }
  void SetHP(float HP) { HP_ = HP; }
  void SaveHP(float HP, bool fireEvents);  // 0 to GetMaxEHP()
  int GetMaxHP() const;
  int GetMaxEHP() const;  // what radiation leaves of it

  int reanimator() const;
  void SetReanimator(int reanimator);
  void SaveReanimator(int reanimator) { SetReanimator(reanimator); }

  int LVL() const { return LVL_; }
  void SetLVL(int LVL) { LVL_ = LVL; }
  void SaveLVL(float LVL, bool fireEvents);  // grants the level's points each time
  ::Tier Tier() const;

  int Experience() const { return Experience_; }
  void SetExperience(int experience) { Experience_ = experience; }
  void SaveExperience(float experience, bool fireEvents);
  void AddExperience(int deltaExp);
  DateTime ExperienceTime() const;  // the end of the double experience
  void SetExperienceTime(const DateTime& end);
  bool ExperienceIsActive() const;
  void OnZaderadePerk_ExperienceBoost(IStat* stat);

  float radiation() const { return radiation_; }
  void SetRadiation(float radiation) { radiation_ = radiation; }
  void SaveRadiation(float radiation, bool fireEvents);

  float hunger() const { return hunger_; }
  void SetHunger(float hunger) { hunger_ = hunger; }
  void SaveHunger(float hunger, bool fireEvents);

  float water() const { return water_; }
  void SetWater(float water) { water_ = water; }
  void SaveWater(float water, bool fireEvents);

  float fuelBoat() const { return fuelBoat_; }
  float fuelATV() const { return fuelATV_; }
  void ChangeFuel(Transport vehicle, float fuelAddOrSub);
  float GetFuel(Transport vehicle) const;
  float GetTank(Transport vehicle) const;
  Event<int> FuelChange;
  float tankBoat = 200;
  float tankATV = 200;

  int points() const { return points_; }  // for learning blueprints
  void ChangePoints(int pointsAddOrSub);
  int skill_points() const;
  void SetSkillPoints(int points);

  int Reputation() const { return Reputation_; }
  void SetReputation(int reputation);
  int Cap() const { return Cap_; }
  void SetCap(int caps);
  int Credit() const;
  void SetCredit(int credits);
  int ArenaCredit() const;
  void SetArenaCredit(int credits);
  int ArenaCredit2() const;
  void SetArenaCredit2(int credits);

  float perk_ExperienceBoost = 1;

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
  std::string CurrentLocation;
  float _currentTimeOfDay = 0.47f;
  int SecondsInFullDayInMap = 2880;
  int SecondsInFullDayInLocation = 1440;
  WorldTime LocalTime;

  // The survivor's boosts under their older names; `Boost` keeps them.

  float& damageColdWeapons = Boost::of(Boost::MeleeDamage).strength;
  int& damageColdWeaponsDate = Boost::of(Boost::MeleeDamage).end;
  int& damageColdWeaponsIcon = Boost::of(Boost::MeleeDamage).icon;
  float& resistanceDamage = Boost::of(Boost::Resistance).strength;
  int& resistanceDamageDate = Boost::of(Boost::Resistance).end;
  int& resistanceDamageIcon = Boost::of(Boost::Resistance).icon;
  float& invisibleGenom = Boost::of(Boost::Invisibility).strength;
  int& invisibleGenomDate = Boost::of(Boost::Invisibility).end;
  int& invisibleGenomIcon = Boost::of(Boost::Invisibility).icon;
  float& healthRegenerator = Boost::of(Boost::HealthRegeneration).strength;
  int& healthRegeneratorDate = Boost::of(Boost::HealthRegeneration).end;
  int& healthRegeneratorIcon = Boost::of(Boost::HealthRegeneration).icon;
  float& speedAccelerator = Boost::of(Boost::Speed).strength;
  int& speedAcceleratorDate = Boost::of(Boost::Speed).end;
  int& speedAcceleratorIcon = Boost::of(Boost::Speed).icon;
  float& unarmedDamage = Boost::of(Boost::UnarmedDamage).strength;
  int& unarmedDamageDate = Boost::of(Boost::UnarmedDamage).end;
  int& unarmedDamageIcon = Boost::of(Boost::UnarmedDamage).icon;
  float& energyRecovery = Boost::of(Boost::EnergyRecovery).strength;
  int& energyRecoveryDate = Boost::of(Boost::EnergyRecovery).end;
  int& energyRecoveryIcon = Boost::of(Boost::EnergyRecovery).icon;

  void SaveDamageColdWeapons(float value) { Boost::of(Boost::MeleeDamage).saveStrength(value); }
  void SaveDamageColdWeaponsDate(int date) { Boost::of(Boost::MeleeDamage).saveEnd(date); }
  void SaveDamageColdWeaponsIcon(int id) { Boost::of(Boost::MeleeDamage).saveIcon(id); }
  void SaveResistanceDamage(float value) { Boost::of(Boost::Resistance).saveStrength(value); }
  void SaveResistanceDamageDate(int date) { Boost::of(Boost::Resistance).saveEnd(date); }
  void SaveResistanceDamageIcon(int id) { Boost::of(Boost::Resistance).saveIcon(id); }
  void SaveInvisibleGenom(float value) { Boost::of(Boost::Invisibility).saveStrength(value); }
  void SaveInvisibleGenomDate(int date) { Boost::of(Boost::Invisibility).saveEnd(date); }
  void SaveInvisibleGenomIcon(int id) { Boost::of(Boost::Invisibility).saveIcon(id); }
  void SaveHealthRegenerator(float value) { Boost::of(Boost::HealthRegeneration).saveStrength(value); }
  void SaveHealthRegeneratorDate(int date) { Boost::of(Boost::HealthRegeneration).saveEnd(date); }
  void SaveHealthRegeneratorIcon(int id) { Boost::of(Boost::HealthRegeneration).saveIcon(id); }
  void SaveSpeedAccelerator(float value) { Boost::of(Boost::Speed).saveStrength(value); }
  void SaveSpeedAcceleratorDate(int date) { Boost::of(Boost::Speed).saveEnd(date); }
  void SaveSpeedAcceleratorIcon(int id) { Boost::of(Boost::Speed).saveIcon(id); }
  void SaveUnarmedDamage(float value) { Boost::of(Boost::UnarmedDamage).saveStrength(value); }
  void SaveUnarmedDamageDate(int date) { Boost::of(Boost::UnarmedDamage).saveEnd(date); }
  void SaveUnarmedDamageIcon(int id) { Boost::of(Boost::UnarmedDamage).saveIcon(id); }
  void SaveEnergyRecovery(float value) { Boost::of(Boost::EnergyRecovery).saveStrength(value); }
  void SaveEnergyRecoveryDate(int date) { Boost::of(Boost::EnergyRecovery).saveEnd(date); }
  void SaveEnergyRecoveryIcon(int id) { Boost::of(Boost::EnergyRecovery).saveIcon(id); }

  // Blueprints: learned with points, or found in the world.

  void AddBlueprintPoints(int id, int points);  // a blueprint that is learned already stays as it is
  void ClearBlueprintPoints();
  int GetCountBlueprintsNotLearning(int catID) const;  // −1: in all categories
  bool WasLearnedFoundingBlueprint(int id) const;
  void AddSpecialBlueprint(int id);
  Dictionary<std::string, int> blueprintPoints;
  std::vector<int> foundingBlueprints;
  float costResetPoints = 5;

  // The wandering trader, the scavenger, the shops and the radio.

  int GetTrader(std::string_view name);  // 1: due, 2: here, −1: gone, 0: neither
  void SaveTrader(std::string_view name, int blueprintID);
  void GenerateTrader(std::string_view name);
  int traderDat = 0;
  int traderBlueprintID = 0;
  int traderInterval = 86400;
  int traderDurability = 43200;

  void GenarateScavenger(std::string_view currency);  // none: the lines for caps, any other: those for credits
  void SaveScavenger(bool ind);                       // true: the lines for credits
  int scavengerLine1 = 1, scavengerLine2 = 0, scavengerLine3 = 0;
  int creditScavengerLine1 = 1, creditScavengerLine2 = 0, creditScavengerLine3 = 0;
  int costOpenScavenger = 10;

  using Shop = Dictionary<int, Corvane::Inventory::CapShopItem>;  // by slot
  void GenarateReputationShop();
  void GenarateScavengerShop();
  void RemoveItemReputationShop(int itemID);
  void RemoveItemScavengerShop(int itemID);
  void GenarateTheShop(Shop& shop, Corvane::Inventory::TypeShop typeShop);
  void GenerateBarMenu(int size);
  void RemoveItemShop(Shop& shop, int itemID, int amount);
  bool GetQuestStateForAlchemy(int id);
  Dictionary<int, int> reputationShop;  // item by slot
  Dictionary<int, int> scavengerShop;
  Shop capShop;
  Shop creditShop;
  Shop bar;
  Shop arenaCreditShop;
  Shop arena2CreditShop;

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
  void readNumbers();
  void healLegacyEnergy();

  void onSceneLoaded(Scene& scene);
  bool actOnEntry();
  bool actOnMap();
  bool showPopupOnMap();
  bool actAtHome();
  Routine actOnMapWhenQuiet();
  Routine checkEventQuestsSoon();
  void restoreTimeOfDay();
  void noteSave();

  void readRecords();
  std::vector<std::pair<const char*, int*>> scavengerLines();  // with their keys
  static void removeFirst(Dictionary<int, int>& shop, int itemID);
  void readTravelTransport();
  void loadInteractionIcons();

  HiddenNumber<float> gold_, HP_, radiation_, hunger_, water_, fuelBoat_, fuelATV_;
  HiddenNumber<int> LVL_, Experience_, points_;
  float energy_ = kFullEnergy;
  int Reputation_ = 0;
  int Cap_ = 0;
};
