/*
 * Adds the creatures and items that quests need to a location. One component passes extra spawn
 * tables to the location manager, chosen by scene and tier, and another keeps a pool of beasts
 * that it sends out at random intervals. A third puts a gift into a box once two messages have
 * arrived, and the last widens the search range of a quest's enemies.
 */
#include "game/quests/scene_blocks/quest_spawners.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/people/quest_character_controller.h"
#include "game/core/game_manager.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/locations/location_spawn_settings.h"
#include "game/quests/quest_values.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(SpawnerQuestObjects)
REGISTER(QuestObjectPool)
REGISTER(TrainingNeedSpawn)
REGISTER(StartHunting)

namespace {

constexpr float kShortestWaitForBeast = 0.5f;
constexpr float kLongestWaitForBeast = 1.5f;
constexpr const char* kHomeLoaded = "LocationManagerLoaded";
constexpr const char* kHomeBuilt = "BuiltItemsSpawn";
constexpr int kDurabilityOfGift = 20;
constexpr float kRangeOfHunt = 300;

}  // namespace

void SpawnerQuestObjects::onCreate() {
  if (!spawnOnAwake) return;
  // A delay of zero or less spawns inside onCreate, without the scheduler.
  if (delay <= 0) return SpawnObjects();
  callLater(this, &SpawnerQuestObjects::SpawnObjects, delay, WhenHidden::Drop);
}

void SpawnerQuestObjects::SpawnObjects() {
  const auto here =
      std::ranges::find(spawnQuestSettings, GameManager::GetActiveSceneName(), &SpawnQuestSettings::nameScene);
  // The check for an empty table list also protects the call to front below.
  if (here == spawnQuestSettings.end() || here->spawnSettings.empty() || !LocationManager::Instance) return;
  const auto& tables = here->spawnSettings;
  // If the list holds tables for tiers A and B and the player is in tier C, nothing is found and
  // the table for A is used, because it stands first.
  const auto his = std::ranges::find(tables, GameManager::Instance->Tier(), &TierLocationSpawnSettings::Tier);
  LocationManager::Instance->GenerateDynamicObjects(
      (his == tables.end() ? tables.front() : *his).locationSpawnSettings);
}

void QuestObjectPool::onStart() {
  pooledObjects.clear();
  // The prefab is tested here because SpawnPoolObject dereferences it unchecked. Without one the
  // pool stays empty, and release merely waits from round to round.
  for (int made = 0; made < amountToPool && objectToPool; ++made) pooledObjects.emplace_back(&SpawnPoolObject());
}

Object& QuestObjectPool::SpawnPoolObject() {
  Object& creature = instantiate(*objectToPool, objectPoolContainer);
  if (auto* runner = creature.find<QuestHippoController>()) runner->destinations = finishPoints;
  putAtStart(creature);
  // Being inactive is what marks a creature as free: GetPooledObject looks for nothing else.
  creature.setActive(false);
  return creature;
}

Object* QuestObjectPool::GetPooledObject() const {
  // References that have become empty are passed over, so a destroyed creature only makes the pool
  // smaller.
  const auto isResting = [](const Object* creature) { return creature && !creature->activeInScene(); };
  const auto found = std::ranges::find_if(pooledObjects, isResting);
  return found == pooledObjects.end() ? nullptr : found->get();
}

Routine QuestObjectPool::release() {
  // The loop has no end of its own; onDisable stops it through the handle. When every creature is
  // out, a round passes without a release, and the next try comes 0.5 to 1.5 seconds later.
  while (true) {
    if (Object* creature = GetPooledObject()) {
      // Moved while still inactive, so that it appears at a start point and not where its last run
      // ended. The point is drawn anew for each run.
      putAtStart(*creature);
      creature->setActive(true);
    }
    co_await seconds(dice().between(kShortestWaitForBeast, kLongestWaitForBeast));
  }
}

void QuestObjectPool::putAtStart(Object& creature) const {
  const Object* point = startPoints.empty() ? nullptr : dice().pick(startPoints).get();
  // Without a start point the creature keeps the position and rotation it has.
  if (!point) return;
  creature.setPosition(point->position());
  creature.setRotation(point->rotation());
}

void TrainingNeedSpawn::onEnable() {
  // The loaded message counts only for the home, while the built message below is taken without a
  // parameter.
  QuestRuntime::listen(this, kHomeLoaded, "Home");
  QuestRuntime::listen(this, kHomeBuilt);
}

void TrainingNeedSpawn::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == kHomeBuilt) {
    isBuilt_ = true;
  } else {
    // A number of 0 with the flag unset gives true; a number of 1, or a set flag, gives false.
    isNew = message.number() == 0 && !Stored::kFlagTrainingNeed.get();
  }
  // The two messages come in either order.
  if (isNew && isBuilt_ && !flagItem) Spawn();
}

void TrainingNeedSpawn::Spawn() {
  const auto boxes = findEvery<BoxTrigger>();
  const auto found = std::ranges::find(boxes, box, &BoxTrigger::uniqueName);
  // flagItem is still false here, so if the box isn't found the next message tries again.
  if (found == boxes.end()) return;
  (*found)->AddItem(static_cast<uint32_t>(itemName), 1, kDurabilityOfGift);
  // Set only after the item is in the box; from then on OnMessage doesn't call Spawn again.
  flagItem = true;
  logInfo("{} add bat", box);
  // The box is saved at once, so that the added item is part of its stored contents.
  if (auto* saver = (*found)->object().find<ObjectSaverLoader>()) saver->Save(true);
}

void StartHunting::HuntingAll() {
  if (!LocationSettings::Instance) return;
  for (BaseCharacterController* character : LocationSettings::Instance->EnemyBaseControllers) {
    // Bosses and other kinds of their own keep their ways.
    if (!character || typeid(*character) != typeid(EnemyCharacterController)) continue;
    // The comparison of exact types above is what makes this cast valid.
    auto& enemy = static_cast<EnemyCharacterController&>(*character);
    if (enemy.QuestEnemy && enemy.QuestName == QuestName && enemy.MovementController())
      enemy.MovementController()->SearchRange = kRangeOfHunt;
  }
}
