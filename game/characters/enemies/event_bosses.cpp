/*
 * Gives two bosses their own rules for damage, attack and death. The dancer loses one point a
 * blow, stands still between special attacks, and leaves a mark in the saved preferences when he
 * dies. The island boss is open to full damage only while poisoned, and each share of health in
 * kCalls that he falls to stops him until StopNewWaveSpawn lets him hunt again. Every save notes
 * the time while he lives; when he is read back, that time gives him health, and his health tells
 * which calls are behind him.
 */
#include "game/characters/enemies/event_bosses.h"

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/physics/collider.h"
#include "engine/scenery/particles.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/weapon_controller.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/utility_date_time.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/location_manager.h"
#include "game/store/store_mail_box.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/messages.h"

REGISTER(HalloweenDancerCharacterController)
REGISTER(HalloweenDancerMovementController)
REGISTER(IslandKadavrBossController)

namespace {

constexpr int kScratch = 1;

constexpr const char* kDancerIsDead = "HalloweenBossDead";

constexpr const char* kLeftAt = "IslandBossLocationLeaveTimestamp";
constexpr float kSoundSeconds = 7;
constexpr float kRottingSeconds = 10;
constexpr float kPoisonedSeconds = 5;
constexpr float kPoisonedSpeed = 0.45f;
// The share of his health at which he calls, and what the quests hear.
constexpr std::pair<float, const char*> kCalls[] = {
    {0.75f, "BossHPFirstWave"}, {0.5f, "BossHPSecondWave"}, {0.25f, "BossHPThirdWave"}};

}  // namespace

void HalloweenDancerCharacterController::onStart() {
  EnemyCharacterController::onStart();
  // Killed earlier in this game, he is removed again one second after he starts.
  if (PlayerPrefsExtend::GetInt(kDancerIsDead) == 1) destroy(&object(), 1);
}

// The damage passed in is ignored, so his Health is the number of blows he takes: 20 points need
// 20 blows from any weapon. Further blows call Die again, where beginDeath decides whether
// anything happens.
int HalloweenDancerCharacterController::TakeDamage(int, DamageType tDamage, bool, bool, float) {
  bleed(tDamage);
  Health = std::max(Health - kScratch, 0);
  if (Health == 0) Die();
  if (Health > 0 && enemyAudioController) enemyAudioController->PlayTakeDamage();
  showDamage(kScratch);
  return kScratch;
}

// Calls the loot class's Die directly and passes over that of EnemyCharacterController, so the
// event is triggered here. The mark is set before the mailbox is looked for: the death counts even
// where there is none to take the gifts.
void HalloweenDancerCharacterController::Die() {
  if (!beginDeath()) return;
  LootCharacterController::Die();
  EventManager::TriggerEvent(GameEvents::kEnemyDied);
  PlayerPrefsExtend::SetInt(kDancerIsDead, 1);

  auto* mail = findFirst<StoreMailBox>(Inactive::Include);
  if (!mail) return;
  if (Status::Instance) Status::Instance->AddQuestMessage(localisation().textOrTerm("Celebrate/Helloween/GiftOnMail"));
  for (const auto& [item, amount] : gifts) mail->NewMailItem(static_cast<int>(item), amount);
}

// Prey and distance play no part. He is not moved and HeroSpotted is not called, so his attacks do
// not add him to the hero's hunters.
void HalloweenDancerMovementController::HauntPlayer(BaseCharacterController&, float) {
  recoverFromAttack();
  if (!isSpecialAttackAvailable()) return ChangeState(CharacterState::Idle);
  ChangeState(CharacterState::Attacking);
  SpecialAttack();
}

void IslandKadavrBossController::onStart() {
  EnemyCharacterController::onStart();
  if (RottingParticles) start(rot());
  SavedGame::Writing.add(this, &IslandKadavrBossController::noteLeaving, SavedGame::kHandBack);
}

// Begins with 7 seconds without rot, then 10 with it, and so on. blow reads isRotting for its
// bonus, so the particles also show when he strikes harder.
Routine IslandKadavrBossController::rot() {
  while (!isDie) {
    if (isRotting) RottingParticles->play();
    co_await seconds(isRotting ? kRottingSeconds : kSoundSeconds);
    isRotting = !isRotting;
  }
}

// Each cloud is counted and ends by its own timer. With clouds at 0 and 3 seconds, the timer at 5
// leaves one and he stays poisoned until 8. The poison must be set before TakeDamage, or the brew
// would do 1 point instead of DevilsBrewDamage.
void IslandKadavrBossController::onAreaEnter(Collider& other) {
  if (isDie || other.object().tag() != "DevilsBrewToxicCloud") return;
  ++toxicCloudCount;
  setPoisoned(true);
  TakeDamage(DevilsBrewDamage, DamageType::None, false, false, 0);
  callLater(this, &IslandKadavrBossController::OnDevilsBrewEffectEnd, kPoisonedSeconds);
}

void IslandKadavrBossController::OnDevilsBrewEffectEnd() {
  toxicCloudCount = std::max(toxicCloudCount - 1, 0);
  if (toxicCloudCount == 0) setPoisoned(false);
}

void IslandKadavrBossController::setPoisoned(bool poisoned) {
  vulnerability = poisoned;
  setShown(DevilsBrewEffect, poisoned);
  movementController->MovingSpeedMultiplayer = poisoned ? kPoisonedSpeed : 1;
  // The factor has to be set first, since this works the agent's speed out from it.
  movementController->takeUpSpeed();
  movementController->UpdateMovingSpeed();
}

int IslandKadavrBossController::TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool, float) {
  const int damage =
      EnemyCharacterController::TakeDamage(vulnerability ? clearDamage : kScratch, tDamage, playSound, false, 0);
  if (!isDie) callForHelpIfDue();
  return damage;
}

// At most one call for each blow, even if it costs him the health of two.
void IslandKadavrBossController::callForHelpIfDue() {
  if (wavesCalled_ >= std::ssize(kCalls)) return;
  // With a StartHealth of 1000 the calls fall due at 750, 500 and 250 or less, in this order.
  const auto& [share, message] = kCalls[wavesCalled_];
  if (static_cast<float>(Health) > share * static_cast<float>(StartHealth)) return;
  ++wavesCalled_;
  QuestRuntime::send(this, message);
  StartNewWaveSpawnTrigger();
}

// IsStopMoving keeps onFrame from deciding anything until the clip calls StopNewWaveSpawn.
// Meanwhile he is taken off the hero's count, and HeroSpotted puts him back on it.
void IslandKadavrBossController::StartNewWaveSpawnTrigger() {
  movementController->Stop();
  movementController->stopHunting();
  movementController->IsStopMoving = true;
  movementController->ChangeState(BaseMovementController::CharacterState::Idle);
  movementController->CloseRangeAttack(false);
  animator->setTrigger("StartNewWaveSpawnTrigger");
}

void IslandKadavrBossController::StopNewWaveSpawn() {
  movementController->IsStopMoving = false;
  movementController->HeroSpotted();
}

// The reach is measured when the clip lands the blow, so a hero who has stepped away in time is
// missed. The sound is played either way and told which it was.
void IslandKadavrBossController::blow(bool knocksOver) {
  BaseCharacterController* hero = livingHero();
  if (!hero || isDie) return;
  const bool reaches =
      distance(object().position(), hero->object().position()) <= movementController->CloseAttackRange + kLongBlowReach;
  if (enemyAudioController && knocksOver) enemyAudioController->PlaySpecialAtack(reaches);
  if (enemyAudioController && !knocksOver) enemyAudioController->PlayAtack(reaches);
  if (!reaches) return;

  if (weaponController) weaponController->OnHit(true);
  TotalDealtDamage += HitDamage;
  TotalDealtPassedDamage +=
      hero->TakeDamage(HitDamage + (isRotting ? RottingBonusDamage : 0), DamageType::Hit, true, false, 0);
  if (knocksOver) knockHeroOver(object());
}

void IslandKadavrBossController::Die() {
  if (isDie) return;
  EnemyCharacterController::Die();
  QuestRuntime::sendComposite(this, "BossDead:" + LocalizationNameKey);
  // One who falls by his own weight has no clip that could call it. And the place then keeps both, or neither.
  if (ragdollDie) SpawnNextEnemy();
  if (pathNextEnemyAfterDeath != "RobotSelenSmall_Follower") return;
  if (Object* spot = findObject("GB2_SpiderSpawnSpot")) spot->setPosition(object().position());
}

void IslandKadavrBossController::SpawnNextEnemy() {
  Object* next = pathNextEnemyAfterDeath.empty() ? nullptr : loadTemplate(pathNextEnemyAfterDeath);
  if (!next) return;
  auto* enemy = instantiate(*next, object().position(), {}).find<EnemyCharacterController>();
  if (enemy) enemy->rollLoot();
}

// With every save, since any of them may be the last of this visit.
void IslandKadavrBossController::noteLeaving() {
  if (!isDie && LocationManager::Instance)
    LocationManager::Instance->SetAdditionalData(kLeftAt, toText(trustedLocalNow()));
}

void IslandKadavrBossController::read(const Enemy_LocationDataSO& record) {
  EnemyCharacterController::read(record);
  if (isDie) return;
  // Must come before the count below, which goes by the health he has now. Out of 1000, a saved
  // 400 would mean two calls made; if he has regained 600 it is one, and the second can come
  // again.
  regain();
  // Whom he has called is there already, or has been beaten.
  wavesCalled_ = static_cast<int>(std::ranges::count_if(kCalls, [this](const auto& call) {
    return static_cast<float>(Health) <= call.first * static_cast<float>(StartHealth);
  }));
}

// Dividing by 6000 turns percent a minute into a share a second. At 0.5 with a StartHealth of
// 1000, an hour away gives 0.5 / 6000 * 1000 * 3600 = 300 points, up to StartHealth at most. The
// outer maximum keeps a clock that was set back from costing him health.
void IslandKadavrBossController::regain() {
  const LocationManager* location = LocationManager::Instance;
  if (!location || !location->HasAdditionalData(kLeftAt)) return;
  const auto left = dateFromRecord(location->GetAdditionalData(kLeftAt));
  if (!left) return;

  const auto absence = static_cast<float>((trustedLocalNow() - *left).totalSeconds());
  const float regained = HealthRecoveryRatePerMinute / 6000 * static_cast<float>(StartHealth) * absence;
  Health =
      std::max(Health, halfToEven(std::min(regained + static_cast<float>(Health), static_cast<float>(StartHealth))));
}
