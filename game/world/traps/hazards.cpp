/*
 * Dangers of a place and the effects that go with them. A Hazard runs its harm routine from the
 * moment the hero enters until he leaves or the hazard is disabled, and the derived classes decide
 * the pace and the conditions. The vents and pipes time their own puffs and tie the harm to them,
 * either through isShow or by enabling and disabling the SmokeDamage on a leak. Stakes and wiring
 * stand apart: the first act on contact, the second only make sparks.
 */
#include "game/world/traps/hazards.h"

#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/physics/collider.h"
#include "engine/scenery/particles.h"
#include "engine/text/strings.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/names/tags.h"
#include "game/core/player/the_hero.h"
#include "game/world/scene_effects.h"

REGISTER(Hazard)
REGISTER(ElectricDamage)
REGISTER(SmokeDamage)
REGISTER(SmokeHarm)
REGISTER(SmokeEmissionTrigger)
REGISTER(SmokePipeEffect)
REGISTER(SmokeTrigger)
REGISTER(StakesDamage)
REGISTER(BreakWiringInLocation)
REGISTER(DeleteOnTime)

namespace {

// Seconds, at least and at most.
constexpr Vector2 kPuffOfAVent{2, 5};
constexpr Vector2 kPauseOfAVent{5, 10};
constexpr Vector2 kPuffOfAPipe{2, 3};
constexpr Vector2 kPauseOfAPipe{5, 15};
constexpr float kSecondsOfABreath = 1;

Wait someSeconds(Vector2 range) {
  return seconds(dice().between(range.x, range.y));
}

void setLeaking(Particles& leak, SoundSource* hiss, bool leaking) {
  leaking ? leak.play() : leak.stop();
  if (hiss) leaking ? hiss->play() : hiss->stop();
  // The zone on the leak's own object goes on and off with the smoke.
  if (auto* zone = leak.object().find<BoxCollider>()) zone->setEnabled(leaking);
}

}  // namespace

void Hazard::heroEntered() {
  // Stopped first, so that entering again can't leave two routines hurting him at once.
  harm_.stop();
  if (isEnabled()) harm_ = start(harm());
}

void Hazard::onDisable() {
  HeroArea::onDisable();
  // Without this, a routine begun earlier would go on hurting him after the hazard was switched
  // off.
  harm_.stop();
}

Routine ElectricDamage::harm() {
  while (isHeroInside() && !isHeroDead()) {
    hurtHero(Damage, DamageType::None);
    co_await seconds(hitDamageFrequency);
  }
}

void SmokeDamage::onCreate() {
  routeSoundsToEffects(object());
}

Routine SmokeDamage::harm() {
  // Death does not end this loop, unlike that of the live wires. If he is revived inside the
  // smoke, the harm resumes without his stepping in again.
  while (isHeroInside()) {
    if (!isHeroDead()) hurtHero(Damage, DamageType::ToxicGas);
    co_await seconds(kSecondsOfABreath);
  }
}

Routine SmokeHarm::harm() {
  while (isHeroInside()) {
    const auto* vent = object().find<SmokeEmissionTrigger>();
    // Without a vent the smoke always hurts. With one, its state is looked at once per period, so
    // a puff that begins in between is felt at the next look.
    if (!vent || vent->isShow) hurtHero(Damage, DamageType::ToxicGas);
    co_await seconds(damageTimePeriod);
  }
}

void SmokeEmissionTrigger::heroEntered() {
  // The routine outlasts his leaving, as it finishes its puff and pause first. If he comes back
  // meanwhile it simply goes on, and a second one would fight it over isShow.
  if (!puffing_) puffing_ = start(puff());
}

Routine SmokeEmissionTrigger::puff() {
  while (isHeroInside()) {
    setPlaying(&object(), isShow = true);
    co_await someSeconds(kPuffOfAVent);
    setPlaying(&object(), isShow = false);
    co_await someSeconds(kPauseOfAVent);
  }
}

void SmokePipeEffect::heroEntered() {
  // An empty list must not get through: puffInTurn takes the first leak at once and divides by the
  // size.
  if (!puffing_ && !smokeList.empty()) puffing_ = start(puffInTurn());
}

void SmokePipeEffect::heroLeft() {
  puffing_.stop();
  // The stopped routine can no longer shut the leak it had open, so all are shut here.
  for (const auto& leak : smokeList) setPuffing(leak, false);
}

Routine SmokePipeEffect::puffInTurn() {
  // Three leaks go 0, 1, 2, 0 and so on, with a pause after each, so one puffs at a time.
  for (size_t leak = 0;; leak = (leak + 1) % smokeList.size()) {
    setPuffing(smokeList[leak], true);
    co_await someSeconds(kPuffOfAPipe);
    setPuffing(smokeList[leak], false);
    co_await someSeconds(kPauseOfAPipe);
  }
}

void SmokePipeEffect::setPuffing(Particles* leak, bool puffing) {
  if (!leak) return;
  // The leaks of a pipe share the sound found below the pipe itself, while those of a SmokeTrigger
  // each use one below their own object.
  setLeaking(*leak, object().findBelow<SoundSource>(), puffing);
  if (auto* harm = leak->object().find<SmokeDamage>()) harm->setEnabled(puffing);
}

void SmokeTrigger::setSmoking(bool smoking) {
  for (const auto& leak : smokeList) {
    if (leak) setLeaking(*leak, leak->object().findBelow<SoundSource>(), smoking);
  }
}

void StakesDamage::ApplayDamage() {
  hurtHero(Damage, DamageType::None);
}

void StakesDamage::onAreaEnter(Collider& other) {
  // Only enemies are hurt by touching the stakes. The hero's damage comes through ApplayDamage,
  // which has to be called.
  auto* enemy = other.object().tag() == Tags::kEnemy ? other.object().find<EnemyCharacterController>() : nullptr;
  if (enemy) enemy->TakeDamage(Damage, DamageType::Hit, true, false, 0);
}

void BreakWiringInLocation::onCreate() {
  for (const Object* room : object().children()) {
    if (!contains(room->name(), roomNameContains)) continue;
    for (Object* cable : room->children()) {
      // Those on the far side of a wall are not seen.
      const bool facesCamera = wrap(cable->localRotation().euler().y, 360) < 180;
      // A cable turned by 90 degrees is taken, one turned by 200 is not.
      if (facesCamera && contains(cable->name(), cableNameContains)) cables.emplace_back(cable);
    }
  }
  if (cables.empty()) return logInfo("Cables were not found");
  // spark needs both a prefab and at least one cable, so it is started only after both checks.
  // Cables are gathered just this once.
  if (lightningWiringPrefab) start(spark());
}

Routine BreakWiringInLocation::spark() {
  for (;;) {
    Object& spark = instantiate(*lightningWiringPrefab, dice().pick(cables));
    spark.setLocalPosition({});
    // Each spark carries its own end, so the loop need not wait for it. If its life is longer than
    // the pause, several are seen together.
    spark.add<DeleteOnTime>().StartDelete(dice().between(minTimeBlink, maxTimeBlink));
    co_await someSeconds({minTimeCreateNewBlink, maxTimeCreateNewBlink});
  }
}

void DeleteOnTime::StartDelete(float timeOfLife) {
  destroy(&object(), timeOfLife);
}
