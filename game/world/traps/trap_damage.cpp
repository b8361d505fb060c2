/*
 * Turns presence in an area into hurt. TrapZone runs one routine for the survivor and one for all
 * listed enemies: entering starts them, his leaving or that of the last enemy stops them, and
 * derived classes supply the rhythm of the blows. The blast areas have no rhythm; they strike when
 * the area reports someone, and two of them then switch their object off.
 */
#include "game/world/traps/trap_damage.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/physics/collider.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/names/tags.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_settings.h"
#include "game/world/scene_effects.h"

REGISTER(TrapZone)
REGISTER(TrapDamage)
REGISTER(ElectricPulse)
REGISTER(OneAndTimeTrapDamage)
REGISTER(DisableTrapController)
REGISTER(CarExplodeDamage)
REGISTER(KarstCaveExplodeDamage)
REGISTER(EnemyExplosionDamage)

namespace {

constexpr float kForceOfASnare = 200;
constexpr float kForceOfABlast = 500;
constexpr float kSecondsOfABlast = 0.5f;

// An enemy who dies loses his tag.
bool isLivingEnemy(const Component* enemy) {
  return enemy && enemy->object().tag() == Tags::kEnemy;
}

}  // namespace

// His posture counts only at the moment of entry. The old routine is stopped first, so that two
// never strike him side by side.
void TrapZone::heroEntered() {
  heroRoutine_.stop();
  const bool slipsUnder = object().tag() == "Sit_trap" && isHeroSneaking();
  if (DamagePlayer && !slipsUnder) heroRoutine_ = start(strikeHero());
}

// An enemy with several colliders may enter several times but is listed once. One routine serves
// the whole list, so a latecomer joins its running beat.
void TrapZone::onAreaEnter(Collider& other) {
  HeroArea::onAreaEnter(other);
  auto* enemy = DamageEnemy && isLivingEnemy(&other) ? other.object().find<EnemyCharacterController>() : nullptr;
  if (!enemy) return;
  if (std::ranges::count(enemies_, enemy, &Ref<EnemyCharacterController>::get) == 0) enemies_.emplace_back(enemy);
  if (!enemyRoutine_) enemyRoutine_ = start(strikeEnemies());
}

void TrapZone::onAreaExit(Collider& other) {
  HeroArea::onAreaExit(other);
  if (enemies_.empty()) return;
  std::erase(enemies_, other.object().find<EnemyCharacterController>());
  if (enemies_.empty()) enemyRoutine_.stop();
}

void TrapZone::hurtEnemies() {
  // Goes through a copy, so that a change of enemies_ during a blow can't upset the loop.
  for (const auto& enemy : std::vector(enemies_)) {
    if (isLivingEnemy(enemy)) enemy->TakeDamage(EDamage, EDamageType, true, false, 0);
  }
  std::erase_if(enemies_, [](const auto& enemy) { return !isLivingEnemy(enemy); });
}

// With the flags down a later entry starts nothing; stopping the routines spares those already
// inside.
void TrapZone::disarm() {
  DamagePlayer = DamageEnemy = false;
  PDamage = EDamage = 0;
  heroRoutine_.stop();
  enemyRoutine_.stop();
  setEnabled(false);
}

void TrapDamage::onCreate() {
  if (RepitingDamage) applyDamage = true;
}

// With a delay of 1 he is struck at 0, 1 and 2 seconds if he stays for 2.5. While applyDamage is
// off the beat goes on without blows, so a trap switched on between two beats strikes at the next.
Routine TrapDamage::strikeHero() {
  while (isHeroInside()) {
    if (applyDamage && !isHeroDead()) hurtHero(PDamage, PDamageType);
    co_await seconds(PDamageDelay);
  }
}

Routine TrapDamage::strikeEnemies() {
  // One whom the location has just brought back, in the middle of the trap, has to wake first.
  co_await nextFrame();
  // Has no end of its own: onAreaExit or disarm stops it.
  for (;;) {
    if (applyDamage) hurtEnemies();
    co_await seconds(EDamageDelay);
  }
}

void ElectricPulse::onAreaEnter(Collider& other) {
  const auto* enemy = other.object().find<EnemyCharacterController>();
  if (enemy && std::ranges::count(enemy->Classifications, Classification::Robot)) TrapDamage::onAreaEnter(other);
}

// With an animator the flag decides, so that clips can set the trap again. Without one hasSprung_
// is never lowered, and the trap springs once.
bool OneAndTimeTrapDamage::isSprung() const {
  auto* animator = object().find<Animator>();
  return animator ? animator->flag("Active") : hasSprung_;
}

// Both strike routines share this state: the one that springs the trap makes the other wait until
// it is set again.
Routine OneAndTimeTrapDamage::spring(float delay) {
  while (isSprung()) co_await nextFrame();
  hasSprung_ = true;
  if (auto* animator = object().find<Animator>()) animator->setFlag("Active", true);
  if (auto* sound = object().find<SoundSource>()) sound->play();
  setShown(Marker, false);
  co_await seconds(delay);
}

Routine OneAndTimeTrapDamage::strikeHero() {
  for (;; co_await nextFrame()) {
    co_await spring(PSec);
    if (!isHeroInside()) co_return;
    hurtHero(PDamage, PDamageType);
    knockHeroAwayFrom(object().position(), kForceOfASnare);
  }
}

Routine OneAndTimeTrapDamage::strikeEnemies() {
  for (;; co_await nextFrame()) {
    co_await spring(ESec);
    hurtEnemies();
  }
}

void DisableTrapController::OnApply() {
  if (auto* zone = Trap ? Trap->find<TrapZone>() : nullptr) zone->disarm();
  if (auto* sound = Trap ? Trap->find<SoundSource>() : nullptr) sound->setEnabled(false);
  setShown(TrapEffects, false);
  tellQuests(this, "TrapDisabled");
  tellPlayer("Tutorial/Tutorial/computerDialogueOut");
}

// Who comes to look at the crater is not struck by it.
void CarExplodeDamage::onEnable() {
  // A call left over from an earlier blast would cut this one short of its half second.
  cancelCalls(&CarExplodeDamage::dieDown);
  callLater(this, &CarExplodeDamage::dieDown, kSecondsOfABlast);
}

void CarExplodeDamage::heroEntered() {
  hurtHero(damage, DamageType::None);
  dieDown();
}

void KarstCaveExplodeDamage::heroEntered() {
  CarExplodeDamage::heroEntered();
  knockHeroAwayFrom(object().position(), kForceOfABlast);
}

// Distance plays no part: the area only gives the signal, and each enter or stay event strikes the
// whole list again.
void EnemyExplosionDamage::strike() const {
  if (!LocationSettings::Instance) return;
  // Whoever dies of it leaves the list.
  for (const auto& enemy : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
    if (enemy) enemy->TakeDamage(damage, DamageType::None, true, false, 0);
  }
}
