#pragma once

// The events of `EventManager` that are sent in one room and heard in another.
namespace GameEvents {

constexpr const char* kPlayerDamageTaken = "PlayerDamageTaken";
constexpr const char* kEnemyDied = "EnemyDied";
constexpr const char* kStopInteraction = "STOP_INTERACTION";  // a talk is over
constexpr const char* kRewardAdvertWatched = "ReclamaQuestReward";

constexpr const char* kLearnableChanged = "ChangeCountBlueprintsNotLearning";  // how many blueprints he could learn
constexpr const char* kBenchGridChanged = "SetBlueprint";
constexpr const char* kBenchCategoryChosen = "SetCategoryBlueprint";
constexpr const char* kBenchRenamed = "ChangeNameCraftingLayout";

}  // namespace GameEvents
