/*
 * Places a quest's wave by the survivor's tier, one enemy after the other, and reports its end
 * when a set share has died. StartWave runs spawnWave, where place creates an enemy and stamp ties
 * it to the quest; deaths arrive in OnDeadWaveEnemy, and both sides call checkEnd. spawnStart
 * holds the end back while enemies are still coming, and meanwhile a debt in PlaceDebts stands in
 * for it whenever all placed so far are dead. AdditionalSpawn remembers how many enemies a
 * location first had and, on a later visit, calls spawnPartofEnemy for enemies outside that count.
 */
#include "game/locations/spawners/simple_wave_spawn.h"

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/enemies/shooting_enemy.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/locations/location_settings.h"
#include "game/locations/map_marker.h"
#include "game/locations/save/place_debts.h"
#include "game/locations/spawners/spawning.h"
#include "game/scripts/motion.h"
#include "game/world/interaction/container_object.h"

REGISTER(SimpleWaveSpawn)
REGISTER(AdditionalInfoForSpawnPoint)
REGISTER(AdditionalSpawn)

namespace {

using Hero = PlayerMainCharacterController;

constexpr float kPauseForLocation = 0.5f;
constexpr float kMarkSecondsAfterDeath = 0.5f;
constexpr float kShareForNegative = 0.1f;
// Compared with a squared length, so the distance itself is about 3.46.
constexpr float kSquaredDistanceToKeep = 12;
constexpr int kFramesToSettle = 3;

void classify(EnemyCharacterController& enemy, const WaveEnemySettings& entry) {
  if (entry.BeingClassificators.empty()) return;
  enemy.ShowingClassificationsCount = entry.ShowingClassificatorCount;
  // Clearing has to come before ClearDoubles, which drops what the enemy already has. An enemy
  // with A that is given A and B gains only B when adding; when replacing, it ends with just A and
  // B.
  if (!entry.AddClassificators) enemy.Classifications.clear();
  for (const Classification kind : SimpleWaveSpawn::ClearDoubles(entry.BeingClassificators, &enemy))
    enemy.Classifications.push_back(kind);
}

// Holds a Ref and tests it after the frames have passed, as the enemy may be gone by then.
Routine saveWhenSettled(Ref<EnemyCharacterController> enemy) {
  for (int frame = 0; frame < kFramesToSettle; ++frame) co_await nextFrame();
  if (enemy) enemy->Save();
}

int livingEnemies() {
  const LocationSettings* location = LocationSettings::Instance;
  if (!location) return 0;
  return static_cast<int>(std::ranges::count(location->EnemyBaseControllers, false, &isExplosive));
}

}  // namespace

void SimpleWaveSpawn::onStart() {
  // A wave already being placed sets its own counts, so the restored enemies are not looked up on
  // top of it.
  if (isRestoredLocation() && !spawnStart) afterEnemysLoad = start(findRestored());
  if (Hero::Instance) Hero::Instance->OnReanimateCompleted.add(this, &SimpleWaveSpawn::OnPlayerReanimation);
}

WaveSpawnSettings SimpleWaveSpawn::LevelBaseSpawn(const std::vector<::WaveSpawnSettings>& waves) {
  if (waves.empty()) return {};
  const Tier tier = GameManager::Instance ? GameManager::Instance->Tier() : Tier::T1;
  const auto own = std::ranges::find(waves, tier, &::WaveSpawnSettings::WaveTier);
  if (own != waves.end()) return *own;
  // Reached only when no wave has the very tier. With waves for T1 and T3, a survivor of T2 gets
  // T1, because T3 is not below him; one of T4 gets T3.
  const auto [lowest, highest] = std::ranges::minmax_element(waves, {}, &::WaveSpawnSettings::WaveTier);
  return highest->WaveTier < tier ? *highest : *lowest;
}

void SimpleWaveSpawn::StartWave() {
  start(spawnWave(LevelBaseSpawn(WaveSpawnSettings)));
}

Routine SimpleWaveSpawn::spawnWave(::WaveSpawnSettings wave) {
  spawnedCount = countofDeadEnemy = 0;
  spawnStart = true;
  // findRestored may still be waiting for the location. Left running, it would overwrite
  // spawnedCount with the number of restored enemies in the middle of this wave.
  afterEnemysLoad.stop();
  co_await seconds(SpawnStep);
  if (wave.EnemySettings.empty() || SpawnPoints.empty()) {
    // Without this reset checkEnd would stay blocked and the spawner would go on counting as busy.
    spawnStart = false;
    co_return;
  }

  // Lives as long as the routine, so that place can use up the points across all entries and not
  // begin anew with each.
  Points unused;
  for (const WaveEnemySettings& entry : wave.EnemySettings) {
    logEntry(entry);
    for (int placed = 0; placed < entry.Count; ++placed) {
      co_await seconds(SpawnStep);
      const Ref<EnemyCharacterController> enemy = place(entry, unused);
      if (!enemy) continue;
      ++spawnedCount;
      // Has to follow place without a wait between them, since stamp reads the point from
      // currentPos, which the next placing replaces.
      stamp(*enemy, entry);
      if (RemovePartOfHealth >= 1) {
        co_await nextFrame();
        // The enemy may have died or vanished during the frame, hence the second test. A start
        // health of 200 with RemovePartOfHealth 25 leaves 150.
        if (enemy && !enemy->isDie) enemy->Health = enemy->StartHealth - enemy->StartHealth * RemovePartOfHealth / 100;
      }
      questEnemy.push_back(enemy);
      co_await saveWhenSettled(enemy);
      // The new enemy may have outdated a debt made while all before it were dead, so the state is
      // worked out again after each placing.
      oweEndWhileNoneIsLeft();
    }
  }
  // They may all have died while the last ones came.
  spawnStart = false;
  oweEndWhileNoneIsLeft();
  checkEnd();
}

void SimpleWaveSpawn::spawnPartofEnemy(float percentage) {
  // A negative share stands for a tenth, and one above 1 is cut to the full wave.
  start(spawnPart(LevelBaseSpawn(WaveSpawnSettings), percentage < 0 ? kShareForNegative : std::min(percentage, 1.0f)));
}

Routine SimpleWaveSpawn::spawnPart(::WaveSpawnSettings wave, float share) {
  co_await seconds(SpawnStep);
  Points unused;
  for (const WaveEnemySettings& entry : wave.EnemySettings) {
    logEntry(entry);
    // Rounded for each entry by itself: with a share of 0.3, an entry of four gives 1.2 and so one
    // enemy, while an entry of one gives none.
    for (int left = halfToEven(share * static_cast<float>(entry.Count)); left > 0; --left) {
      co_await seconds(SpawnStep);
      // Neither stamp nor spawnedCount is touched here, so these enemies don't shift the end of
      // the wave.
      if (EnemyCharacterController* enemy = place(entry, unused)) co_await saveWhenSettled(enemy);
    }
  }
}

EnemyCharacterController* SimpleWaveSpawn::place(const WaveEnemySettings& entry, Points& unused) {
  // Points are drawn without repeats until none is left, then all return. Seven enemies on three
  // points make two full rounds and one more. The caller's list is changed, even if nothing can be
  // placed at the point drawn.
  if (unused.empty()) unused = SpawnPoints;
  if (unused.empty()) return nullptr;
  const auto point = unused.begin() + dice().index(unused.size());
  // Copied before the erase, which makes the iterator invalid.
  currentPos = *point;
  unused.erase(point);

  Object* copy = spawnAt(entry.Enemy, currentPos, kReachToGround, EnemyContainer);
  auto* enemy = copy ? copy->find<EnemyCharacterController>() : nullptr;
  if (!enemy) return nullptr;
  alert(*enemy);
  classify(*enemy, entry);
  if (generateLoot) enemy->rollLoot(entry.LootReplace);
  return enemy;
}

void SimpleWaveSpawn::stamp(EnemyCharacterController& enemy, const WaveEnemySettings& entry) {
  enlist(enemy);
  const auto* info = currentPos->find<AdditionalInfoForSpawnPoint>();
  // Overrides the range for this enemy only if its point carries the extra component; otherwise
  // the template's range stays.
  if (info && enemy.movementController) enemy.movementController->SearchRange = static_cast<float>(info->EnemyAgrRange);
  auto* loot = enemy.LootContainer ? enemy.LootContainer->find<ContainerObject>() : nullptr;
  if (loot && entry.ShowLootQuestmark) loot->ItsQuestLoot = true;
  if (ShowExclamatoryNote) ExclamatoryNoteSettings(enemy);
}

// A survivor who takes himself for invisible is shown that this one has seen him.
void SimpleWaveSpawn::alert(EnemyCharacterController& enemy) {
  Object* icon = hunting && Hero::IsInvisibleGenomActive ? loadTemplate("DetectionIcon") : nullptr;
  if (icon && enemy.DetectedIconPoint) instantiate(*icon, enemy.DetectedIconPoint);
  sendHunting(enemy);
}

void SimpleWaveSpawn::ExclamatoryNoteSettings(EnemyCharacterController& enemy) {
  if (!ExclamatoryNote || !enemy.DetectedIconPoint) return;
  if (auto* bobbing = instantiate(*ExclamatoryNote, enemy.DetectedIconPoint).findBelow<UpDownMotion>())
    bobbing->speed = 0;
  if (auto* marker = enemy.object().find<MapMarker>()) marker->markerSize = marker->markerSizeY = 1;
}

std::vector<Classification> SimpleWaveSpawn::ClearDoubles(std::vector<Classification> wanted,
                                                          const BaseCharacterController* character) {
  if (!character) return wanted;
  for (const Classification own : character->Classifications) std::erase(wanted, own);
  return wanted;
}

Routine SimpleWaveSpawn::findRestored() {
  co_await locationIsReady(kPauseForLocation);
  for (EnemyCharacterController* enemy : restoredEnemies()) {
    // Exact types again: the plain and the shooting enemy are taken, other derived classes are
    // passed over.
    if (typeid(*enemy) != typeid(EnemyCharacterController) &&
        typeid(*enemy) != typeid(EnemyCharacterControllerShooting))
      continue;
    questEnemy.push_back(enemy);
    if (ShowExclamatoryNote) ExclamatoryNoteSettings(*enemy);
    alert(*enemy);
    enlist(*enemy);
  }
  spawnedCount = static_cast<int>(questEnemy.size());
}

void SimpleWaveSpawn::OnDeadWaveEnemy(BaseCharacterController* controller) {
  if (auto* enemy = dynamic_cast<EnemyCharacterController*>(controller)) {
    if (enemy->DetectedIconPoint) destroy(enemy->DetectedIconPoint, kMarkSecondsAfterDeath);
    // Only a death under this spawner's QuestName moves the count; the checks below run in either
    // case.
    if (enemy->QuestName == QuestName) ++countofDeadEnemy;
  }
  oweEndWhileNoneIsLeft();
  checkEnd();
}

// Those who have yet to come are not saved. If he leaves or quits now, no later visit finds anybody to end the wave.
void SimpleWaveSpawn::oweEndWhileNoneIsLeft() {
  // Two placed and both dead gives 2 >= 2, and the end is owed; when the third arrives, 2 >= 3
  // fails and the debt is withdrawn.
  const bool isWipedOut = spawnStart && !startSendMessage && countofDeadEnemy >= spawnedCount;
  // Acts on a change only. Without this, a death during the delay in checkEnd would take back the
  // end that has just been owed.
  if (std::exchange(owesEnd_, isWipedOut) == isWipedOut) return;
  if (isWipedOut) return PlaceDebts::owe(this, endMessage());
  PlaceDebts::takeBack(endMessage());
}

void SimpleWaveSpawn::checkEnd() {
  if (spawnStart || startSendMessage) return;
  // Five enemies and a HowManyKill of 0.5 make 2.5, which rounds to the even 2, so the second
  // death is enough. If nobody could be placed, zero deaths suffice.
  if (countofDeadEnemy < halfToEven(HowManyKill * static_cast<float>(spawnedCount))) return;
  // Keeps further deaths from telling the same end again while the delay runs.
  startSendMessage = true;
  PlaceDebts::owe(this, endMessage(), WaveEliminationMessageDelay);
  callLater([this] { startSendMessage = false; }, WaveEliminationMessageDelay);
}

void SimpleWaveSpawn::GenerateLoot() {
  for (const WaveEnemySettings& entry : LevelBaseSpawn(WaveSpawnSettings).EnemySettings) {
    for (EnemyCharacterController* enemy : questEnemy) {
      // A copy's name need only contain the template's, so additions to the name do no harm.
      // Enemies that are gone and entries without a template are skipped.
      if (enemy && entry.Enemy && enemy->object().name().find(entry.Enemy->name()) != std::string::npos)
        enemy->rollLoot(entry.LootReplace);
    }
  }
}

bool SimpleWaveSpawn::IsAppropriateDistanceToPlayer() const {
  // Without a survivor or before the first placing there is nothing to measure, and the answer is
  // yes.
  if (!Hero::Instance || !currentPos) return true;
  return (currentPos->position() - Hero::Instance->object().position()).squaredLength() >= kSquaredDistanceToKeep;
}

void AdditionalSpawn::onCreate() {
  QuestRuntime::listen(this, "AdditionalSpawn", "QuestName");
}

void AdditionalSpawn::OnMessage(const QuestRuntime::Message& message) {
  if (!message.values.empty()) PlayerPrefsExtend::SetString(locationName + QuestNameKey, message.value());
}

std::vector<SimpleWaveSpawn*> AdditionalSpawn::FindQuestSpawner(const std::string& questName) const {
  // An empty text is found in every name, so without this line all spawners would match.
  if (questName.empty()) return {};
  std::vector<SimpleWaveSpawn*> spawners = object().findAllBelow<SimpleWaveSpawn>();
  std::erase_if(spawners, [&](const auto* spawner) { return spawner->QuestName.find(questName) == std::string::npos; });
  return spawners;
}

Routine AdditionalSpawn::topUp() {
  co_await locationIsReady(kPauseForLocation);
  // On the first visit the count is only recorded, a second after the location is ready, as the
  // measure for later visits.
  if (!isRestoredLocation()) {
    co_await seconds(1);
    PlayerPrefsExtend::SetInt(locationName + BaseSpawnCountKey, livingEnemies());
    co_return;
  }
  const int baseCountOfEnemy = PlayerPrefsExtend::GetInt(locationName + BaseSpawnCountKey);
  // With ten at first and a share of 0.3, two left bring a top-up and four do not.
  if (PartOfSpawn * static_cast<float>(baseCountOfEnemy) <= static_cast<float>(livingEnemies())) co_return;
  for (SimpleWaveSpawn* spawner : FindQuestSpawner(PlayerPrefsExtend::GetString(locationName + QuestNameKey)))
    spawner->spawnPartofEnemy(PartOfSpawn);
}
