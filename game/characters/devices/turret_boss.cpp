/*
 * Runs the fight with a boss that stands still, and keeps its state in the player's saved values.
 * onStart() restores one of three states; StartBossBattle() leads from the first to the second and
 * Die() to the last, and each change is stored at once. In battle onFrame() waits out a pause,
 * draws an attack by weight and starts perform(), which marks the areas and deals the gun's
 * damage. Rocket effects and shot sounds come from the clips' calls, which the transfer class
 * passes on.
 */
#include "game/characters/devices/turret_boss.h"

#include <array>

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/scenery/particles.h"
#include "game/characters/combat.h"
#include "game/core/draw_by_weight.h"
#include "game/core/if_present.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/events/bosses/attack_areas.h"
#include "game/locations/location_manager.h"
#include "game/world/interaction/container_object.h"

REGISTER(TurretBossCharacterController)
REGISTER(TurretBossEventTransfer)

namespace {

constexpr float kRange = 30;
constexpr float kGunRange = 10;
constexpr int kGunDamage = 40;
constexpr int kMostArmour = 95;
constexpr float kSalvoSpacing = 0.6f;
constexpr float kShortPause = 1;
constexpr float kPauseOnReturn = 5;
constexpr float kSecondsToLand = 1;

// In the order of the attacks.
struct Pattern {
  const char* trigger;
  int areas;
  float pauseAfter;
};
// An Attack value is the index here, so the enum and this table must change together: kSalvo is 3
// and finds "4Shoot", four areas and a pause of 7 seconds.
constexpr Pattern kPatterns[] = {{"", 0, kShortPause}, {"1Shoot", 1, 6},     {"2Shoot", 2, 6},
                                 {"4Shoot", 4, 7},     {"LineAttack", 1, 6}, {"GunShoot", 0, 3}};

void burst(Particles* effect) {
  if (effect) effect->play();
}

}  // namespace

std::string TurretBossCharacterController::Name() const {
  return nameOfNpc(LocalizationNameKey);
}

void TurretBossCharacterController::onStart() {
  BaseCharacterController::onStart();
  if (!Instance) Instance = this;
  UnRegister();  // while it sleeps it is nobody's enemy
  start(StationaryCalculateDistanceToPlayer());
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(object().find<SoundSource>());

  // The clamp keeps a stored number within the three states: 7 would be read as 2, Destroyed.
  encounterState = static_cast<Encounter>(clamp(PlayerPrefsExtend::GetInt(UniqName), 0, 2));
  if (encounterState == Encounter::Destroyed) {
    TurretPadAnimator->setTrigger("DestroyedBoth");
    TurretAnimator->setTrigger("Dead");
    retire(*this);
    // What was left in it is still there, until the place is made anew.
    setShown(Loot, LocationManager::Instance && !LocationManager::Instance->isNew);
  } else if (encounterState == Encounter::InBattle) {
    // A battle already begun is taken up here, since StartBossBattle() does nothing unless the
    // state is NotMet. The hero gets five seconds before the first attack instead of one.
    OpenTurretBase();
    ShowTurret();
    fight(kPauseOnReturn);
  }
}

void TurretBossCharacterController::OpenTurretBase() {
  TurretPadAnimator->setTrigger("Open");
}

void TurretBossCharacterController::ShowTurret() {
  TurretAnimator->setTrigger("Open");
}

void TurretBossCharacterController::PreWarmBossBattle() {
  TurretAnimator->setFlag("InBattle", true);
}

void TurretBossCharacterController::StartBossBattle() {
  if (encounterState != Encounter::NotMet) return;
  setEncounter(Encounter::InBattle);
  fight(kShortPause);
}

void TurretBossCharacterController::fight(float firstDelay) {
  PreWarmBossBattle();
  attackDelay = firstDelay;
  // Takes back the UnRegister() of onStart(), now that the fight is on.
  Register();
}

void TurretBossCharacterController::setEncounter(Encounter state) {
  encounterState = state;
  PlayerPrefsExtend::SetInt(UniqName, static_cast<int>(state));
}

void TurretBossCharacterController::onFrame() {
  // No time is counted while an attack runs, so the pause begins when perform() has ended.
  if (encounterState != Encounter::InBattle || currentAttack || holdsFire) return;
  waited_ += time().delta();
  if (waited_ < attackDelay) return;
  // Reset before the range is tested: if the hero is too far away, the whole pause passes again
  // before the next try.
  waited_ = 0;
  const BaseCharacterController* hero = livingHero();
  const float away = hero ? distance(object().position(), hero->object().position()) : kUnreachable;
  if (away > kRange) return;

  Attack attack = chooseAttack();
  // A gun drawn from ten metres or more becomes a pause of one second. perform() does not run
  // then, so lastAttack_ stays as it was.
  if (attack == kGun && away >= kGunRange) attack = kHoldFire;
  attackDelay = kPatterns[attack].pauseAfter;
  if (attack != kHoldFire) currentAttack = start(perform(attack));
}

TurretBossCharacterController::Attack TurretBossCharacterController::chooseAttack() const {
  std::array<float, kAttacks> weights{NoShootAttackWeight,    OneShootAttackWeight,  TwoShootsAttackWeight,
                                      FourShootsAttackWeight, LineShootAttackWeight, GunShootAttackWeight};
  // kAttacks means that there was no attack yet, and it would index past the end. With the default
  // weights a salvo just fired drops from 20 in 75 to 10 in 65, so a repeat is rarer but possible.
  if (lastAttack_ != kAttacks) weights[lastAttack_] *= AfterShootMultiplayer;
  const int drawn = drawByWeight(weights, std::identity());
  return drawn < 0 ? kGun : static_cast<Attack>(drawn);
}

Routine TurretBossCharacterController::perform(Attack attack) {
  const Pattern& pattern = kPatterns[attack];
  lastAttack_ = attack;
  if (attack == kSalvo) rocketSpacing_ = kSalvoSpacing;
  // He is looked at as if he stood at the turret's own height, so the figure turns without
  // tipping.
  if (const BaseCharacterController* hero = livingHero())
    TurretAnimator->object().lookAt(hero->object().position().atHeight(TurretAnimator->object().position().y));
  TurretAnimator->setTrigger(pattern.trigger);

  std::vector<Ref<Object>> damageAreaObjects;
  // The hero is looked up for each mark, so every area lies where he stands at that moment, and
  // marking stops if he dies meanwhile. A full salvo waits 0.6 seconds after each of its four
  // marks and one second more, so the areas go together after about 3.4 seconds.
  for (int marked = 0; marked < pattern.areas && livingHero() && !isDead() && !holdsFire; ++marked) {
    Object& area = instantiate(*DamageAreaPrefab, livingHero()->object().position(), {});
    // Counted from kRocket, so the attacks with areas pass 0 to 3; the gun has none and does not
    // get here.
    area.find<AttackPointSettings>()->ShowAttackArea(attack - kRocket);
    damageAreaObjects.push_back(&area);
    if (pattern.areas > 1) co_await seconds(rocketSpacing_);
  }
  co_await seconds(kSecondsToLand);
  for (Object* area : damageAreaObjects) destroy(area);
  // The range was tested when the gun was drawn; by now the hero is hit however far he has gone.
  if (attack == kGun && !holdsFire) hurtHero(kGunDamage);
}

// With both sides false, as DoubleShoot() calls it, only the sound is played.
void TurretBossCharacterController::launch(bool left, bool right) {
  if (left) burst(LeftRocket);
  if (right) burst(RightRocket);
  play(RocketShootSound);
}

void TurretBossCharacterController::play(Sound* sound) {
  if (auto* source = object().find<SoundSource>()) source->playSound(sound);
}

int TurretBossCharacterController::TakeDamage(int clearDamage, DamageType tDamage, bool, bool, float) {
  const int damage = afterArmour(clearDamage, clamp(Armor, 0, kMostArmour));
  if (encounterState == Encounter::Destroyed) return damage;
  Health -= damage;
  showHit(tDamage);
  showDamage(damage);
  // Both tests run on the same hit: a fall from 350 to 150 with the default limits passes stage 2
  // and ends in stage 3, and both reactors burst.
  if (stage == 1 && Health < SecondStageHealthTreshold) {
    stage = 2;
    TurretPadAnimator->setTrigger("DestroyedLeft");
    burst(LeftReactorDead);
  }
  if (stage <= 2 && Health < ThirdStageHealthTreshold) {
    stage = 3;
    TurretPadAnimator->setTrigger("DestroyedBoth");
    burst(RightReactorDead);
  }
  if (Health < 1) Die();
  return damage;
}

void TurretBossCharacterController::Die() {
  if (encounterState == Encounter::Destroyed) return;
  // Stored before the other steps, so a further hit or a second Die() changes nothing and the loot
  // is made once.
  setEncounter(Encounter::Destroyed);
  BaseCharacterController::Die();
  retire(*this);
  TurretAnimator->setTrigger("Dead");
  burst(DeathParticles);
  if (!Loot) return;
  Loot->setActive(true);
  auto* chest = Loot->find<ContainerObject>();
  chest->generateLoot();
  // Saved as soon as it is filled, because onStart() only shows the loot of a destroyed boss and
  // does not generate it again.
  chest->Save();
}

void TurretBossEventTransfer::onCreate() {
  if (!TurretBoss) TurretBoss = object().findAbove<TurretBossCharacterController>();
}
