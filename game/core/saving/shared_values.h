#pragma once

#include "game/core/names/transport.h"
#include "game/core/saving/stored_value.h"
#include "game/core/scene_files.h"
#include "game/core/scene_name.h"

// Values of the saved game that more than one subsystem reads. Those of one subsystem stand in its own room.
namespace Stored {

constexpr StoredValue<bool> kLicenseAgree{"LicenseAgree"};
constexpr StoredValue<std::string> kPlayerName{"PlayerName"};
constexpr StoredValue<float> kLevel{"LVL", 1};  // the game manager has it, once there is one
constexpr StoredValue<bool> kCameraFurther{"SettingCameraFurther"};

// The first hours of a new game.
constexpr StoredValue<bool> kIsNewGame{"ItsMyFirstTime"};
constexpr StoredValue<bool> kFlagTutorial{"FlagTutorial", true};
constexpr StoredValue<bool> kFlagTutorialHome{"FlagTutorialHome"};
constexpr StoredValue<bool> kNewTutorial{"NewTutorial"};
constexpr StoredValue<int> kTutorialVersion{"TutorialVersion"};

// Hints that are not shown again. Those that count as seen wait until a tutorial asks for them.
constexpr StoredValue<bool> kJoystickHintSeen{"Hint_Joystic"};
constexpr StoredValue<bool> kAttackHintSeen{"Hint_Attack"};
constexpr StoredValue<bool> kSneakHintSeen{"Hint_Sneak"};
constexpr StoredValue<bool> kAutoHintSeen{"Hint_Auto"};
constexpr StoredValue<bool> kTakeAllHintSeen{"Inventory_HintBox_TakeAll"};
constexpr StoredValue<bool> kMailHintSeen{"Hint_Mail", true};
constexpr StoredValue<bool> kBuildingHintSeen{"Hint_Building", true};
constexpr StoredValue<bool> kCraftHintSeen{"Hint_FirstCraft_AxeVizudoz", true};

// Where the survivor is.
constexpr StoredValue<bool> kFlagTraining{"FlagTraining"};  // he has been on the map, and the game begins there
constexpr StoredValue<std::string> kNameNextScene{"NameNextScene", SceneFiles::kMap};
constexpr StoredValue<std::string> kNameNextSceneParent{"NameNextSceneParent"};
constexpr StoredValue<std::string> kNameNextSceneSub{"NameNextSceneSub", SceneFiles::kHome};
constexpr StoredValue<std::string> kCurrentLocation{"CurrentLocation"};  // on the map
constexpr StoredValue<bool> kIsUndergroundLocation{"IsUndergroundLocation"};
constexpr StoredValue<bool> kBunkerEnter{"BunkerEnter"};    // he is on his way up from a scene below
constexpr StoredValues<std::string> kExitName{"ExitName"};  // by scene: where he left it
constexpr StoredValue<std::string> kBlockedSceneName{"BlockedSceneName"};
constexpr StoredDate kTimeAtHome{"TimeAtHome"};  // since when

// The keys of what he carries, which he loses when he dies.
constexpr const char* kBagKey = "Collection_Inventory";
constexpr const char* kCarriedKeys[] = {kBagKey, "Collection_Character", "Collection_Skillbar"};

// Where he is, as the older map keeps it.
constexpr StoredValue<std::string> kLocName{"LocName", SceneFiles::kHome};
constexpr StoredValue<std::string> kLocNameForeDie{"LocNameForeDie", SceneFiles::kHome};
constexpr StoredValue<bool> kContinueChimLab{"ContinueChimLab"};
constexpr StoredValue<int> kDieCounts{"DieCounts"};
constexpr StoredDate kLeftMapAt{"sysString"};

// Where he died, and where his bag lies: the location, and the scene of it.
constexpr auto kNowhere = static_cast<SceneName>(-100);
constexpr StoredValue<SceneName> kSceneOfDeath{"LocationNameLastDie", kNowhere};
constexpr StoredValue<SceneName> kSceneOfBag{"LocationNameBackpackDie", kNowhere};
constexpr StoredValue<SceneName> kInnerSceneOfBag{"LocationSubNameBackpackDie", kNowhere};
constexpr StoredValue<std::string> kQuestItemsAfterDeath{"UniqueQuestItemAfterDeath"};

// His time in the raiders' prison.
constexpr StoredValue<bool> kPrisonEventActive{"PrisonEventActive"};
constexpr StoredValue<bool> kNeedClearPrisonLocationSave{"NeedClearPrisonLocationSave"};
constexpr StoredValue<int> kBuildingNumberPrison{"BuildingNumberPrison", -1};
constexpr StoredValue<std::string> kLootTakenInPrison{"LootPlayerWhenKidnapping"};

// How far he has come with the big repairs: the last step that is done.
constexpr StoredValue<int> kBridgeRepaired{"Bridge1Repaired"};
constexpr StoredValue<int> kPierRepaired{"PierRepaired"};
constexpr StoredValue<int> kBoatRepaired{"BoatRepaired"};
constexpr StoredValue<int> kATVRepaired{"ATVRepaired"};
constexpr StoredValue<int> kATVUpgrade{"ATVUpgrade"};
constexpr StoredValue<int> kWatermillRepaired{"Watermill1Repaired"};
constexpr StoredValue<int> kFishingSpiderRepaired{"FishingSpider1Repaired"};
constexpr StoredValue<bool> kSteelBracketsRepaired{"QuestSteelBrackets_v2"};

// What he travels with.
constexpr StoredValue<Transport> kTransport{"TravelTransport"};
constexpr StoredValue<SceneName> kSceneOfBoat{"TravelTransportScene_1"};
constexpr StoredValues<bool> kIsAssembled{"IsTrasportCompleted_"};  // by the name of the kit's blueprint
constexpr StoredValue<bool> kHasATV{"IsTrasportCompleted_ATV"};

// What goes on in the world. Whole numbers are times of `currentDate`.
constexpr StoredValue<int> kGeneratorTime{"GeneratorTime"};       // it runs until then
constexpr StoredValues<int> kRenewalTime{"LocationUpdateTime_"};  // by scene
constexpr StoredValue<int> kTraderDate{"TraderDat"};
constexpr StoredValue<bool> kRadioIsImproved{"isRadioImproved"};
constexpr StoredValues<bool> kNoteIsRead{"NoteStatus_"};
constexpr StoredValue<std::string> kLocationsEvents{"LocationsEvents"};
constexpr StoredDate kTornadoAppearTime{"TornadoAppearTime", StoredDate::Form::Text};
constexpr StoredDate kKilledBySurvivorAt{"PlayerKilledBot"};

// The season of the battle pass.
constexpr StoredValue<std::string> kSeasonNumber{"BP_SeasonNumber"};
constexpr StoredValue<bool> kSeasonNeedsTasks{"BP_firstInitTask"};
constexpr StoredDate kSeasonStart{"BP_StartDate"};
constexpr StoredDate kSeasonEnd{"BP_EndDate"};

}  // namespace Stored
