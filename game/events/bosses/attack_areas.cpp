/*
 * Plays a rocket strike: the chosen pattern is switched on, shows its warning area, and then gives
 * way to sound and blast. The damage runs on a delay of its own, counted from when its object is
 * switched on.
 */
#include "game/events/bosses/attack_areas.h"

#include "engine/audio/sound_source.h"
#include "engine/physics/collider.h"
#include "game/characters/combat.h"
#include "game/core/player/audio_settings.h"
#include "game/core/player/the_hero.h"

REGISTER(AttackPointSettings)
REGISTER(ShootAreaSettings)
REGISTER(AttackDamage)

void AttackPointSettings::onCreate() {
  for (Object* area : {OneShootArea, TwoShootsArea, FourShootsArea, LineShootArea}) area->setActive(false);
}

void AttackPointSettings::ShowAttackArea(int type) {
  Object* const areas[] = {OneShootArea, TwoShootsArea, FourShootsArea, LineShootArea};
  // Patterns run from 0 to 3, and any other number shows nothing.
  if (type < 0 || type >= std::ssize(areas)) return;
  areas[type]->setActive(true);
  areas[type]->find<ShootAreaSettings>()->ShowEffects();
}

Routine ShootAreaSettings::warnAndBlast() {
  Area->setActive(true);
  co_await seconds(ExplosiveDelay);
  Area->setActive(false);
  if (sound && AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(sound);
  if (sound) sound->play();
  Effect->setActive(true);
}

void AttackDamage::onEnable() {
  // The object may be switched on repeatedly, and a mark left from the last time would hurt a
  // survivor who is no longer there.
  playerEnter = false;
  callLater(
      [this] {
        // What counts is where he stands when the delay ends: with 0.75 seconds, whoever leaves
        // after 0.6 is spared.
        if (playerEnter) hurtHero(Damage);
      },
      ExplosiveDelay, WhenHidden::Drop);
}

void AttackDamage::onAreaEnter(Collider& other) {
  if (isHero(other)) playerEnter = true;
}

void AttackDamage::onAreaExit(Collider& other) {
  if (isHero(other)) playerEnter = false;
}
