/*
 * Moves enemies from a queue of templates into the location. A check runs after each addition,
 * after each counted death and once the wait following the loading screen is over, and it lets in
 * at most one. The list of counted enemies ties this together: it holds those already present, if
 * they are roused, as well as the newcomers, and its live entries decide whether there is room.
 * The queue is saved, the list is not.
 */
#include "game/events/houses/raid_enemy_spawner.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/enemies/special_enemies.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_loader.h"
#include "game/locations/spawners/spawning.h"

REGISTER(RaidEnemySpawnerBehaviour)

namespace {

constexpr double kSecondsUntilNoticed = 5;
constexpr float kOutOfSight = 7.5f;
constexpr int kMostMetresOffPoint = 3;

}  // namespace

void RaidEnemySpawnerBehaviour::onEnable() {
  LocationLoader::IntermediateScreenHidden.add(this, &RaidEnemySpawnerBehaviour::StartWait);
}

void RaidEnemySpawnerBehaviour::onDisable() {
  LocationLoader::IntermediateScreenHidden.remove(this);
}

void RaidEnemySpawnerBehaviour::onStart() {
  joinLocation();
  if (PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance) {
    hero->OnReanimateCompleted.add(this, &RaidEnemySpawnerBehaviour::OnReanimatePlayer);
  }
}

Routine RaidEnemySpawnerBehaviour::countThoseAround() {
  co_await realSeconds(kSecondsUntilNoticed);
  if (rousesThePlace) {
    for (EnemyCharacterController* enemy : findEvery<EnemyCharacterController>()) {
      if (enemy->isDead() || !enemy->movementController) continue;
      enemy->movementController->SearchRange = std::numeric_limits<float>::max();
      // Those already here take up places too: with three of them alive, nobody new comes until
      // one dies.
      count(*enemy);
    }
  }
  CheckCountAndSpawnIfNeed();
}

void RaidEnemySpawnerBehaviour::count(EnemyCharacterController& enemy) {
  enemy.movementController->isHunting = true;
  // A second entry would take two places and hear of the death twice; hunting is set above even
  // for those already counted.
  if (std::ranges::count(counted_, &enemy, &Ref<EnemyCharacterController>::get) > 0) return;
  counted_.emplace_back(&enemy);
  enemy.OnDeath.add(this, &RaidEnemySpawnerBehaviour::OnEnemyDeath);
}

int RaidEnemySpawnerBehaviour::CurrentCount() const {
  return static_cast<int>(std::ranges::count_if(counted_, [](const auto& enemy) { return !!enemy; }));
}

void RaidEnemySpawnerBehaviour::OnEnemyDeath(BaseCharacterController* enemy) {
  // Taken out before the check, so that the freed place can be filled in the same call.
  std::erase_if(counted_, [&](const auto& one) { return one.get() == enemy; });
  CheckCountAndSpawnIfNeed();
}

void RaidEnemySpawnerBehaviour::OnReanimatePlayer() {
  for (const auto& enemy : counted_) {
    if (enemy && enemy->movementController) enemy->movementController->isHunting = true;
  }
}

void RaidEnemySpawnerBehaviour::AddEnemyToSpawn(EnemyMovementController& enemy) {
  EnemiesQueue.emplace_back(&enemy.object());
  Save();
  CheckCountAndSpawnIfNeed();
}

void RaidEnemySpawnerBehaviour::CheckCountAndSpawnIfNeed() {
  std::vector<Vector3> unseen;
  for (const auto& point : pointsSpawn) {
    // Distance alone decides, and it must be more than 7.5 metres; without a hero no point
    // qualifies.
    if (heroObject() && distance(point->position(), heroObject()->position()) > kOutOfSight)
      unseen.push_back(point->position());
  }
  // Four additions in a row to an empty place let in three, and the fourth waits for a death. With
  // no point far enough the queue stays as it is until the next check.
  if (CurrentCount() < MAX_ENEMIES_COUNT && !EnemiesQueue.empty() && !unseen.empty()) {
    CreateEnemy(*EnemiesQueue.front(), dice().pick(unseen));
    EnemiesQueue.pop_front();
    Save();
  }
  logInfo("Current count enemies: {}", EnemiesQueue.size());
}

void RaidEnemySpawnerBehaviour::CreateEnemy(Object& pattern, Vector3 point) {
  const auto aside = [] { return static_cast<float>(dice().whole(-kMostMetresOffPoint, kMostMetresOffPoint)); };
  // Up to 3 metres off along each axis, then pulled to walkable ground; if there is none that
  // near, the point itself serves.
  const Vector3 place = navigation().nearest(point + Vector3{aside(), 0, aside()}, kMostMetresOffPoint).value_or(point);
  Object& made = instantiate(pattern, place, Rotation(), GameManager::GetParentOfTag(Tags::kEnemy));
  standApart(made);
  if (auto* special = made.find<EnemySpecialCharacterController>()) special->StartPeriodicityHealing();
  count(*made.find<EnemyCharacterController>());
}

void RaidEnemySpawnerBehaviour::write(RaidEnemiesSpawner_DataSO& record) const {
  for (const auto& pattern : EnemiesQueue) {
    // Only the path is kept, and a pattern without a LocationSavingObject is left out.
    if (const auto* kind = pattern->find<LocationSavingObject>()) record.enemiesQueue.push_back(kind->namePrefab);
  }
}

// Whoever is no enemy any more, or no template at all, does not come.
void RaidEnemySpawnerBehaviour::read(const RaidEnemiesSpawner_DataSO& record) {
  for (const std::string& path : record.enemiesQueue) {
    Object* pattern = loadTemplate(path);
    // CreateEnemy and count rely on both controllers without asking again.
    if (pattern && pattern->find<EnemyMovementController>() && pattern->find<EnemyCharacterController>())
      EnemiesQueue.emplace_back(pattern);
  }
}
