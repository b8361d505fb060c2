#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/enumeration.h"
#include "engine/core/ref.h"
#include "game/core/names/tier.h"
#include "game/store/catalogue/pack_data.h"

namespace QuestRuntime {
struct Message;
}

namespace GameTasks {

ENUM(GameTaskState, None, Active, Completed)

ENUM(TaskType, None, VisitToLocation, MinedResources, CraftItems, CompleteAdventureQuests, CookFood, Eat, KillEnemy,
     FindPutBackPack, Grow, KillAllOnLocation, DamageDeal, DamageDealOnLocation, DamageDealEnemy,
     DamageDealFromInvisibility, NumberOfShots, NumberOfShotsFromInvisibility, Drink, UseMedicine,
     FindPutBackPackResources, FindPutBackPackFood, FindPutBackPackMedicine, CraftMedicine, DisassembleTrash,
     HitLongRangeWeapon, HitMeleeWeapon, SaleToJill, CompleteTaskLaboratory, CompleteBartenderTasks,
     CompleteOldRossTasks, CompleteVavoVizudozTasks, CompleteLarsonQuests, WeaponModification, ArenaChallenge,
     ClearingLocation, BuildingInVillage, DeliveryVegetables, DeliveryResource, DeliveryFish, DeliveryMedicine,
     DeliveryFood, DeliveryItems, BuildingInChristmasVillage, ChristmasDeliveryVegetables, ChristmasDeliveryResource,
     ChristmasDeliveryFish, ChristmasDeliveryMedicine, ChristmasDeliveryFood, ChristmasDeliveryItems)

// A task as content writes it down.
struct TaskTemplate {
  bool suits(Tier tier) const { return fromTier <= tier && tier <= toTier; }

  std::string id;
  TaskType taskType = TaskType::None;
  std::optional<ItemName> item;  // what is made, used, mined or delivered
  std::string target;            // or the place or the enemy, as messages spell it; without either, anything counts
  std::string named;             // the term for "{[name]}", where that is not the item's name
  std::string icon;              // where that is not the item's
  int amount = 1;
  int morePerTier = 0;
  Tier fromTier = Tier::T0;
  Tier toTier = Tier::T7;
  bool isPremium = false;
  std::vector<StoreItem> reward;  // of a daily task
  int points = 0;                 // of a season's

  FIELDS(id, taskType, item, target, named, icon, amount, morePerTier, fromTier, toTier, isPremium, reward, points)
};

// How a task is called: the name of its kind, and what stands for "{[name]}" in that kind's text.
struct TaskInfo {
  std::string taskType;
  std::string taskNameParam;
};

// Something small to do, which counts what the game tells its quests.
class BaseGameTask : public Referable {
 public:
  // Of the class that goes with its kind. The template has to outlive it.
  static std::shared_ptr<BaseGameTask> make(const TaskTemplate& from, TaskType kind, Tier tier);
  BaseGameTask(const TaskTemplate& from, TaskType kind, Tier forTier);

  // All the messages that any task counts.
  static std::vector<std::string_view> countedMessages();
  // What that message adds to its amount, or takes off.
  int worthOf(const QuestRuntime::Message& message) const;

  virtual TaskInfo GetInfoTask() const;
  std::string title() const;
  std::string description() const;  // how it is done
  const std::string& icon() const;
  bool isActive() const { return state == GameTaskState::Active; }

  const TaskTemplate& written;
  std::string id;
  TaskType taskType;
  Tier tier;
  GameTaskState state = GameTaskState::Active;
  bool isPremium;
  int amountNeed;
  int amountCurrent = 0;
};

}  // namespace GameTasks

namespace DailyTasks {

// Things that the chief of the season's village asks for.
class DailyTaskDelivery : public GameTasks::BaseGameTask {
 public:
  using BaseGameTask::BaseGameTask;

  ItemName itemName = written.item.value_or(ItemName{});
};

// Stages of the arena.
class DailyTaskArenaChallenge : public GameTasks::BaseGameTask {
 public:
  using BaseGameTask::BaseGameTask;
};

}  // namespace DailyTasks
