#pragma once

#include "engine/core/component.h"

class BaseCharacterController;

// Makes a character burst a moment after his death. A ring warns of it; whoever still stands inside is hurt, friend or
// foe.
class AreaExplosionController : public Component {
 public:
  void ExplosionTrigger(BaseCharacterController*) { start(Explosion()); }

  void onStart() override;

  float ExplosionRadius = 1;
  int ExplosionDamage = 5;
  float delayBeforeExplosion = 1;
  Ref<Object> aoeMarker;           // of one metre's radius
  Ref<Object> ExplosionParticles;  // plays when it is shown

  FIELDS(ExplosionRadius, ExplosionDamage, delayBeforeExplosion, aoeMarker, ExplosionParticles)

 private:
  Routine Explosion();
  std::vector<Ref<BaseCharacterController>> affectedCharacters() const;
};
