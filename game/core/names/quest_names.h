#pragma once

// What code in more than one place knows of quests by name. Quest files spell the same names.

namespace QuestMessages {

constexpr const char* kPause = "Pause Player";
constexpr const char* kUnpause = "Unpause Player";
constexpr const char* kBlockScene = "BlockScene";
constexpr const char* kTrainingNeed = "TrainingNeed";
constexpr const char* kYes = "YES";  // the parameter of an answer
constexpr const char* kNo = "NO";

constexpr const char* kEnemyAdded = "EnemyAdded";
constexpr const char* kPasswordConfirmed = "NpcPasswordConfirm";
constexpr const char* kATVCreated = "ATV:Created";
constexpr const char* kScrewdriverUsed = "ScrewdriverUsed";
constexpr const char* kDroneRepaired = "DroneRepaired";
constexpr const char* kDroneBroken = "DroneBroken";

// Beginnings of composite messages: a name follows.
constexpr const char* kEnemyDead = "EnemyDead:";
constexpr const char* kLooted = "Loot:";
constexpr const char* kRepaired = "Repaired:";
constexpr const char* kTalkedTo = "NPC_PLAYER_INTERACTED:";
constexpr const char* kLeftLocation = "ExitFromLocation:";

}  // namespace QuestMessages

namespace QuestIds {

constexpr const char* kBunkerTutorial = "Bunker_Tutorial";
constexpr const char* kOpensCraftQuests = "Main_adv_DavaZivOruraru_1";
constexpr const char* kRepairBridge = "Main_RepairBridge";
constexpr const char* kSteelBrackets = "Side_OperationSteelBrackets_repair2";

}  // namespace QuestIds

// Tags that hold the date on which a quest's time is up.
namespace QuestTags {

constexpr const char* kTimeExpired = "TimeExpired";
constexpr const char* kTimeExpiredDelete = "TimeExpiredDelete";
constexpr const char* kTimeExpiredWithoutDelete = "TimeExpiredWithoutDelete";

}  // namespace QuestTags
