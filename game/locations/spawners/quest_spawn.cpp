/*
 * Places a quest's wave, chosen by the survivor's level, and sends the end message when the count
 * of its enemies runs out. StartWave either places everything in one go or hands the wave to a
 * routine that pauses after each copy. Both ways lead through place, which adds to spawnedCount
 * what OnDeadWaveEnemy later takes off. In a restored location findRestored sets that count from
 * the enemies already there.
 */
#include "game/locations/spawners/quest_spawn.h"

#include "engine/core/run.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/locations/loot_generator_settings.h"
#include "game/locations/spawners/spawning.h"
#include "game/world/scene_effects.h"

REGISTER(QuestSpawn)

namespace {

constexpr float kPauseBeforeQuestSpawn = 1;
constexpr float kReachAtOnce = 1;

}  // namespace

void QuestSpawn::onStart() {
  if (isRestoredLocation()) start(findRestored());
  if (PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance)
    hero->OnReanimate.add(this, &QuestSpawn::OnPlayerReanimation);
}

WaveSpawnSettings QuestSpawn::LevelBaseSpawn(const std::vector<::WaveSpawnSettings>& waves) {
  if (waves.empty()) return {};
  // The first match in list order wins, so the list has to rise by HeroLevel. With waves for 10
  // and 20, level 10 gets the one for 20 because the test is strict, and level 25 gets it as the
  // last.
  const auto own = std::ranges::find_if(waves, [](const auto& wave) { return wave.HeroLevel > survivorLevel(); });
  return own == waves.end() ? waves.back() : *own;
}

void QuestSpawn::StartWave() {
  if (InstaSpawn) return SpawnEnemy(LevelBaseSpawn(WaveSpawnSettings));
  start(SpawnWithStep(LevelBaseSpawn(WaveSpawnSettings)));
}

void QuestSpawn::SpawnEnemy(const ::WaveSpawnSettings& wave) {
  spawnedCount = 0;
  for (const WaveEnemySettings& entry : wave.EnemySettings) {
    logEntry(entry);
    for (int placed = 0; placed < entry.Count; ++placed) place(entry.Enemy, kReachAtOnce, nullptr);
  }
}

// The wave is taken by value: the routine outlives StartWave, whose temporary would be gone after
// the first wait.
Routine QuestSpawn::SpawnWithStep(::WaveSpawnSettings wave) {
  co_await locationIsReady(kPauseBeforeQuestSpawn);
  co_await spawnOneByOne(std::move(wave));
}

Routine QuestSpawn::spawnOneByOne(::WaveSpawnSettings wave) {
  spawnedCount = 0;
  if (wave.EnemySettings.empty() || SpawnPoints.empty()) co_return;
  for (const WaveEnemySettings& entry : wave.EnemySettings) {
    logEntry(entry);
    for (int placed = 0; placed < entry.Count; ++placed) {
      place(entry.Enemy, kReachToGround, entry.LootReplace);
      co_await seconds(SpawnStep);
    }
  }
  // With a count of zero no further death can bring the end, so it is told from here: the call
  // takes 0 to -1, which passes the test.
  if (spawnedCount < 1) OnDeadWaveEnemy(nullptr);
}

const Object* QuestSpawn::placeOfNext() const {
  return dice().pick(SpawnPoints);
}

// One template may hold a whole group.
void QuestSpawn::place(Object* pattern, float reach, LootGeneratorSettings* loot) {
  Object* copy = spawnAt(pattern, placeOfNext(), reach, EnemyContainer);
  if (!copy) return;
  // Enemies are counted, not copies: two copies of a template that holds three make spawnedCount
  // 6.
  for (auto* enemy : copy->findAllBelow<EnemyCharacterController>()) {
    sendHunting(*enemy);
    enlist(*enemy);
    ++spawnedCount;
  }
  if (generateLoot) rollLootBelow(*copy, loot);
}

void QuestSpawn::OnDeadWaveEnemy(BaseCharacterController*) {
  if (--spawnedCount <= 0) QuestRuntime::sendComposite(this, endMessage());
}

Routine QuestSpawn::findRestored() {
  co_await locationIsReady(kPauseBeforeQuestSpawn);
  for (EnemyCharacterController* enemy : restoredEnemies()) {
    // The exact type is compared, so enemies of derived classes are left out of the count.
    if (typeid(*enemy) != typeid(EnemyCharacterController)) continue;
    questEnemy.push_back(enemy);
    sendHunting(*enemy);
    enlist(*enemy);
  }
  spawnedCount = static_cast<int>(questEnemy.size());
}
