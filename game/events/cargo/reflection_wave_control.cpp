/*
 * Leads the defence of a cargo through its three waves and keeps the progress with the location.
 * onStart restores refWaveData, then either shows the loot of a finished defence or looks for
 * enemies who are still about. FirstStart launches defend, a routine that for each wave pauses,
 * sends the enemies one by one, and waits until nobody in enemyCC is alive. refWaveData is what
 * outlasts a restart; the phase and its end are set anew. News of another cargo stops the routine
 * and begins from nothing.
 */
#include "game/events/cargo/reflection_wave_control.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/saving/game_saver.h"
#include "game/events/cargo/cargo_box.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/location_saver.h"
#include "game/locations/save/place_debts.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/quest_values.h"
#include "game/services/game_analitics_manager.h"
#include "quest_runtime/quest.h"

REGISTER(WaveSettings)
REGISTER(ReflectionWaveControl)

namespace {

constexpr const char* kNodesOfWaves[] = {"FirstWave", "SecondWave", "ThirdWave"};
constexpr int kLastWave = 2;
constexpr float kReachOfSpawnPoint = 2;
constexpr float kNearMovePoint = 1;

// One template for each enemy, in the order in which they come.
std::vector<Ref<Object>> TierBaseSpawn(const std::vector<WaveSpawnSettings>& sets, const std::string& tier) {
  // Without this, front() below would be called on an empty list.
  if (sets.empty()) return {};
  const auto own = std::ranges::find(sets, tier, [](const WaveSpawnSettings& set) { return textOf(set.WaveTier); });
  std::vector<Ref<Object>> all;
  for (const WaveEnemySettings& kind : (own == sets.end() ? sets.front() : *own).EnemySettings) {
    // Two of A and three of B become A A B B B. enemiesSent is an index into this list, so the
    // order must come out the same when a wave is resumed. A negative count adds nobody.
    all.insert(all.end(), static_cast<std::size_t>(std::max(kind.Count, 0)), kind.Enemy);
  }
  return all;
}

LocationManager* savingLocation() {
  return GameSaver::locationSaver ? LocationManager::Instance.get() : nullptr;
}

}  // namespace

void ReflectionWaveControl::onCreate() {
  Instance = this;
  // The news arrives in OnMessage.
  QuestRuntime::listen(this, "CargoFind");
}

void ReflectionWaveControl::onStart() {
  takeUpProgress();
  // His quest may have missed the news of a wave that he has beaten.
  const int beaten = refWaveData.DefendCompleted ? kLastWave + 1 : refWaveData.CurrentWave;
  for (int wave = 0; wave < beaten; ++wave) {
    if (isNodeActive(QuestID, kNodesOfWaves[wave])) tellOwnQuest(wave);
  }
  if (PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance) {
    hero->OnReanimateCompleted.add(this, &ReflectionWaveControl::OnPlayerReanimation);
  }
  if (refWaveData.DefendCompleted) {
    enter(Phase::Won, 0);
    return load->EnableLoot();
  }
  // It searches the scene, so it can only find enemies who are there by the time it runs.
  callLater(this, &ReflectionWaveControl::gatherRestoredEnemies, 0);
}

// A location that was renewed under a running quest learns from that quest how far he has come.
void ReflectionWaveControl::takeUpProgress() {
  // The location's own record comes first. The quest is asked only if that is missing or can't be
  // read.
  const LocationManager* location = savingLocation();
  if (location && location->HasAdditionalData(EventProgressionData)) {
    try {
      refWaveData = fromJson<RefWaveData>(location->GetAdditionalData(EventProgressionData));
      // The number serves as an index into the waves, their quest nodes and their tasks; a stored
      // 7 becomes 2.
      refWaveData.CurrentWave = clamp(refWaveData.CurrentWave, 0, kLastWave);
      return;
    } catch (const RecordError& error) {
      GameSaver::locationSaver->keepAside(error.what());
    }
  }
  for (int wave = 0; wave <= kLastWave && isQuestActive(QuestID); ++wave) {
    const QuestRuntime::Node* node = playerQuest(QuestID)->node(kNodesOfWaves[wave]);
    // The last node that has left Inactive wins. If the first is done, the second active and the
    // third inactive, he is at wave 1, counted from 0.
    if (node && node->state() != QuestRuntime::NodeState::Inactive) refWaveData.CurrentWave = wave;
  }
}

void ReflectionWaveControl::tellOwnQuest(int beatenWave) {
  // Waves count from 0 here and from 1 in the message: wave 0 of a quest "Q" gives
  // "CargoWave1Beaten:Q".
  PlaceDebts::owe(this, fmt::format("CargoWave{}Beaten:{}", beatenWave + 1, QuestID), WaveEliminationMessageDelay);
}

void ReflectionWaveControl::saveProgress() {
  if (const QuestRuntime::Quest* quest = playerQuest(QuestID)) {
    // A missing or unreadable tag gives T1. Without a quest, the tier stays as it was.
    refWaveData.EventTier = parseEnum<Tier>(quest->tag("Tier", "T1")).value_or(Tier::T1);
  }
  if (LocationManager* location = savingLocation()) {
    location->SetAdditionalData(EventProgressionData, toJson(refWaveData));
  }
}

void ReflectionWaveControl::gatherRestoredEnemies() {
  // If the defence has begun in the meantime, its routine fills enemyCC itself, and gathering
  // would enter enemies twice.
  if (phase_ != Phase::Waiting) return;
  for (EnemyCharacterController* enemy : findEvery<EnemyCharacterController>()) {
    if (!enemy->QuestEnemy || enemy->QuestName != QuestName || enemy->isDead()) continue;
    enemyCC.emplace_back(enemy);
    setOnHisWay(*enemy);
  }
  // Survivors of a broken-off wave set it going again without waiting for the hero to walk up.
  if (isAnyAlive()) FirstStart();
}

// A new cargo has been announced.
void ReflectionWaveControl::OnMessage(const QuestRuntime::Message&) {
  // The routine must stop before its enemies go. Otherwise it would find nobody alive and count
  // the wave as beaten.
  defence_.stop();
  DestroyZombies();
  refWaveData = {};
  // This also creates the record by which awaitsHero knows that a cargo was announced, even if no
  // quest is active.
  saveProgress();
  enter(Phase::Waiting, 0);
  load->hideLoot();
}

bool ReflectionWaveControl::awaitsHero() const {
  const LocationManager* location = savingLocation();
  const bool wasAnnounced = location && location->HasAdditionalData(EventProgressionData);
  return phase_ == Phase::Waiting && (wasAnnounced || isQuestActive(QuestID));
}

void ReflectionWaveControl::FirstStart() {
  // In any other phase the call does nothing. A second routine would work on the same refWaveData
  // and enemyCC as the first.
  if (phase_ == Phase::Waiting) defence_ = start(defend());
}

void ReflectionWaveControl::enter(Phase phase, float secondsOfIt) {
  phase_ = phase;
  // The end is kept as a point in time: entered at 100 with 30 seconds, secondsLeft gives 18 at
  // 112, and 0 from 130 on.
  endOfPhase_ = time().now() + secondsOfIt;
}

float ReflectionWaveControl::secondsLeft() const {
  return static_cast<float>(std::max(endOfPhase_ - time().now(), 0.0));
}

Routine ReflectionWaveControl::defend() {
  // WaveSettings must sit on this same object and hold three waves, since at() throws for one that
  // is missing.
  const std::vector<WaveSettings::Wave> waves = object().find<WaveSettings>()->waves;
  while (!refWaveData.DefendCompleted) {
    saveProgress();
    // A wave is over only when all have been sent and none is alive. Killing the first few while
    // others are still to come doesn't end it.
    co_await SpawnWithStep(waves.at(static_cast<std::size_t>(refWaveData.CurrentWave)));
    co_await until([this] { return !isAnyAlive(); });

    PlaceDebts::owe(this, "EndWaveZombies:" + std::to_string(refWaveData.CurrentWave + 1), WaveEliminationMessageDelay);
    tellOwnQuest(refWaveData.CurrentWave);
    // Decided before the counter moves on. The other way round, the step from 1 to 2 would end the
    // defence with the last wave still to fight.
    refWaveData.DefendCompleted = refWaveData.CurrentWave == kLastWave;
    refWaveData.CurrentWave = std::min(refWaveData.CurrentWave + 1, kLastWave);
    refWaveData.enemiesSent = 0;
  }
  // The loop saves at its start, so the final change needs this save. onStart reads it to go
  // straight to the loot.
  saveProgress();
  enter(Phase::Won, 0);
  load->ChoiseLoot();
  logInfo("WaveEnd");
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->StopEnemyWave();
}

Routine ReflectionWaveControl::SpawnWithStep(WaveSettings::Wave wave) {
  // A count above 0 means that the wave was broken off: with 4 of 10 sent, there is no second
  // pause, and the fifth comes next.
  if (refWaveData.enemiesSent <= 0) {
    refWaveData.enemiesSent = 0;
    enter(Phase::Pause, wave.timePause);
    co_await seconds(wave.timePause);
  }
  // The duration only feeds the clock. A wave that takes longer goes on with the clock at zero.
  enter(Phase::Fight, wave.durationWave);
  // Another event may have come since.
  const QuestRuntime::Quest* quest = playerQuest(QuestID);
  const std::string tier = quest ? quest->tag("Tier") : "";
  const auto enemies = TierBaseSpawn(wave.SpawnSettings, tier.empty() ? Stored::kTempEventTier.get() : tier);
  while (refWaveData.enemiesSent < std::ssize(enemies)) {
    // The count goes up even if nobody could be made, so that one bad template doesn't hold up the
    // wave.
    spawn(enemies[static_cast<std::size_t>(refWaveData.enemiesSent++)], wave.GenLoot);
    // He is saved in his first frame, and counted with that.
    co_await nextFrame();
    saveProgress();
    if (!enemyCC.empty() && enemyCC.back()) setOnHisWay(*enemyCC.back());
    co_await seconds(wave.stepQue);
  }
}

void ReflectionWaveControl::spawn(Object* pattern, bool withLoot) {
  Object* made = spawnAt(pattern, dice().pick(spawnerPoints).get(), kReachOfSpawnPoint, &object());
  auto* enemy = made ? made->find<EnemyCharacterController>() : nullptr;
  // One without this controller never enters enemyCC, and so the end of the wave doesn't wait for
  // him.
  if (!enemy) return;
  // By these two marks gatherRestoredEnemies tells its own enemies from others in the scene.
  enemy->QuestEnemy = true;
  enemy->QuestName = QuestName;
  if (withLoot) enemy->rollLoot();
  enemyCC.emplace_back(enemy);
}

// If the hero can be seen, the enemy goes for him. If he is invisible, the enemy walks to
// MovePoint or else to the cargo, and stays put if no ground is near it.
void ReflectionWaveControl::setOnHisWay(EnemyCharacterController& enemy) const {
  EnemyMovementController* legs = enemy.movementController;
  if (!legs) return;
  if (!PlayerMainCharacterController::IsInvisibleGenomActive) return legs->HeroSpotted();
  const auto goal = navigation().nearest((MovePoint ? *MovePoint : load->object()).position(), kNearMovePoint);
  if (!goal) return logInfo("{} far from navmesh", MovePoint ? "MovePoint" : "DefendBox");
  legs->ReturnToSpawnPosition = false;
  legs->MoveTo(*goal, kNearMovePoint);
}

bool ReflectionWaveControl::isAnyAlive() const {
  // The dead stay in the list until DestroyZombies, and a Ref may have become empty, so both are
  // passed over.
  return std::ranges::any_of(enemyCC, [](const auto& enemy) { return enemy && !enemy->isDie; });
}

void ReflectionWaveControl::DestroyZombies() {
  // The list is emptied before anyone is removed, so that nothing finds a half-removed enemy in it
  // meanwhile.
  for (const auto& enemy : std::exchange(enemyCC, {})) {
    if (!enemy || enemy->isDie) continue;
    enemy->Remove();
    destroy(&enemy->object());
  }
}

void ReflectionWaveControl::OnPlayerReanimation() {
  for (const auto& enemy : enemyCC) {
    if (enemy && enemy->movementController) enemy->movementController->HeroSpotted();
  }
}
