/*
 * Ties a delayed burst to the death of the character on the same object. OnDeath starts a routine
 * that shows the ring, waits, and then hurts those in reach.
 */
#include "game/events/horde/area_explosion_controller.h"

#include "game/characters/base_character_controller.h"
#include "game/characters/combat.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_settings.h"

REGISTER(AreaExplosionController)

void AreaExplosionController::onStart() {
  if (auto* bcc = object().find<BaseCharacterController>())
    bcc->OnDeath.add(this, &AreaExplosionController::ExplosionTrigger);
}

Routine AreaExplosionController::Explosion() {
  if (aoeMarker) aoeMarker->setLocalScale({ExplosionRadius, 1, ExplosionRadius});
  setShown(aoeMarker, true);
  co_await seconds(delayBeforeExplosion);
  setShown(aoeMarker, false);
  setShown(ExplosionParticles, true);
  shakeCamera(Shake::Light);
  // Who is hit is settled only now, after the delay, so whoever has left the ring in time goes
  // unhurt.
  for (BaseCharacterController* character : affectedCharacters()) {
    // Damage dealt earlier in this loop may have killed or removed someone further down the list.
    if (character && !character->isDead()) character->TakeDamage(ExplosionDamage, DamageType::Trap, true, false, 0);
  }
}

// A copy, since those who die leave the location's list.
std::vector<Ref<BaseCharacterController>> AreaExplosionController::affectedCharacters() const {
  std::vector<Ref<BaseCharacterController>> characters;
  if (LocationSettings::Instance) characters = LocationSettings::Instance->EnemyBaseControllers;
  // This may be null if the hero is dead; the filter below drops it.
  characters.emplace_back(livingHero());
  std::erase_if(characters, [this](const auto& character) {
    return !character || distance(character->object().position(), object().position()) > ExplosionRadius;
  });
  return characters;
}
