// Who comes into the ring, who is still in it, and its traps.

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/devices/sweeping_turrets.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/core/player/the_hero.h"
#include "game/events/arena/arena_configuration.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/arena/arena_statistics.h"
#include "game/events/arena/elevators.h"
#include "game/events/arena/enemy_catalogue.h"
#include "game/events/arena/gates_and_traps.h"
#include "game/locations/location_settings.h"

namespace Arena {

namespace {

constexpr float kSearchRangeInTheRing = 500;
constexpr float kLeastDistanceOfBarrel = 2;
constexpr float kSecondsOfDust = 2;

// All whom the location lists as enemies, and who are not dead. A follower is never among them.
std::vector<Ref<BaseCharacterController>> theLiving() {
  if (!LocationSettings::Instance) return {};
  // This is a copy, so callers may kill or discard characters while they go through it, even if
  // the location's own list changes meanwhile.
  std::vector<Ref<BaseCharacterController>> living = LocationSettings::Instance->EnemyBaseControllers;
  std::erase_if(living, [](const auto& character) { return !character || character->isDead(); });
  return living;
}

// Barrels and turrets may outlast a round. This agrees with enemiesToCome_, which counts the enemy
// route only.
bool keepsRoundGoing(const BaseCharacterController* character) {
  return !isExplosive(character) && !dynamic_cast<const EnemyTurretController*>(character);
}

void raiseDust(const Object& point) {
  if (Object* dust = loadTemplate("Arena/Dust")) destroy(&instantiate(*dust, point.position(), {}), kSecondsOfDust);
}

}  // namespace

// Those whom the place's save has brought back belong to a battle that is over.
Routine ArenaController::ClearEnemy() {
  co_await endOfFrame();
  logInfo("Arena count enemy {}", theLiving().size());
  // The wait leaves time for a battle to begin, and its fresh enemies must not be swept away.
  if (!isInBattle_) sweep();
}

void ArenaController::sweep() {
  for (const auto& character : theLiving()) Catalogue::discard(character->object());
}

int ArenaController::enemiesLeft() const {
  // With 5 planned, 2 of them spawned and 1 of those dead, this is 3 + 1 = 4.
  return enemiesToCome_ + static_cast<int>(std::ranges::count_if(theLiving(), keepsRoundGoing));
}

void ArenaController::spawn(const std::string& prefabPath) {
  switch (Catalogue::routeOf(prefabPath)) {
    case Catalogue::Route::Lift:
      return SpawnTurret(prefabPath);
    case Catalogue::Route::Barrel:
      return SpawnBarrel(prefabPath);
    case Catalogue::Route::Enemy:
      // He is taken off the count before he is made, so if no point or object can be had the round
      // does not wait for him for ever. SpawnEnemy called directly leaves this count alone.
      --enemiesToCome_;
      return SpawnEnemy(prefabPath);
  }
}

// Any that is far enough from the survivor and was not the last; failing that, the farthest.
const Object* ArenaController::choosePoint(const std::vector<Ref<Object>>& points, float leastDistance) {
  if (points.empty() || !heroObject()) return nullptr;
  const auto away = [](const Object* point) { return distance(point->position(), heroObject()->position()); };
  std::vector<const Object*> fitting;
  for (const Object* point : points) {
    // The distance must be greater than the least one, not equal to it. Points are told apart by
    // name, so two of the same name count as one, and enemies and barrels share the memory of the
    // last.
    if (away(point) > leastDistance && point->name() != namePointLastSpawn) fitting.push_back(point);
  }
  // When nothing fits, the farthest point is taken even if it is too near or was the last one
  // used. With a single point, each spawn lands there.
  const Object* chosen = fitting.empty() ? std::ranges::max_element(points, {}, away)->get() : dice().pick(fitting);
  namePointLastSpawn = chosen->name();
  return chosen;
}

void ArenaController::SpawnEnemy(const std::string& prefabPath) {
  const Object* point = choosePoint(pointSpawnList, MinSpawnDistanceToPlayer);
  Object* made = point ? Catalogue::create(prefabPath, *point, enemyContainer) : nullptr;
  if (!made) return;
  made->setName(
      fmt::format("{} Stage {} Round {} {}", made->name(), _stageIndexCurrent, roundIndexCurrent, enemySpawnedCount));
  raiseDust(*point);

  // The prefab must carry both the movement and the character controller, since neither is tested
  // before use.
  EnemyMovementController& legs = *made->find<EnemyMovementController>();
  legs.SearchRange = kSearchRangeInTheRing;
  legs.HeroSpotted();
  EnemyCharacterController& enemy = *made->find<EnemyCharacterController>();
  enemy.QuestEnemy = true;
  enemy.QuestName = QuestName;
  enemy.Register();  // he counts from now on, not from his first frame

  ++enemySpawnedCount;
  // His starting health goes into the round's total, from which both the reward for kills and the
  // record time are worked out.
  arenaStatistics->AddEnemy(_stageIndexCurrent, roundIndexCurrent, 1, enemy.StartHealth);
}

void ArenaController::SpawnBarrel(const std::string& prefabPath) {
  const Object* point = choosePoint(pointSpawnBarrelList, kLeastDistanceOfBarrel);
  if (point && Catalogue::create(prefabPath, *point, enemyContainer)) raiseDust(*point);
}

void ArenaController::SpawnTurret(const std::string& prefabPath) {
  elevators->SpawnTurret(prefabPath);
}

// They die in place instead of being discarded as in sweep. Living enemies are not touched here.
void ArenaController::blowUpBarrels() {
  for (const auto& character : theLiving()) {
    if (isExplosive(character)) character->Die();
  }
}

void ArenaController::TrapManagement(bool offline) {
  const std::vector<TypeTrap> wanted = config->GetTrapsStage(_stageIndexCurrent);
  for (ArenaTrap* trap : arenaTrapsList) {
    // Each trap is set either way, so those of the previous stage go off when the new stage does
    // not want them.
    if (trap) trap->SetState(!offline && std::ranges::count(wanted, trap->typeTrap) > 0);
  }
  if (!offline) elevators->LiftDownAll();
}

void ArenaController::AddArenaTrap(ArenaTrap* arenaTrap) {
  arenaTrapsList.emplace_back(arenaTrap);
}

void ArenaController::RemoveArenaTrap(ArenaTrap* arenaTrap) {
  // AddArenaTrap does not look for duplicates, but this removes every entry of the trap at once.
  std::erase(arenaTrapsList, arenaTrap);
}

}  // namespace Arena
