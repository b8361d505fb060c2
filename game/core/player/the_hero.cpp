/*
 * Free functions that look up the current controller at each call and test it for null, so callers
 * need neither the controllers' headers nor a check of their own. No pointer is kept between
 * calls.
 */
#include "game/core/player/the_hero.h"

#include "engine/physics/collider.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/names/tags.h"

Object* heroObject() {
  return PlayerMainCharacterController::Instance ? &PlayerMainCharacterController::Instance->object() : nullptr;
}

bool isHero(const Collider& collider) {
  return collider.object().tag() == Tags::kPlayer;
}

// False also where there is no survivor, so false doesn't prove that he is alive.
bool isHeroDead() {
  const auto* movement = PlayerMovementController::Instance.get();
  return movement && movement->State == BaseMovementController::CharacterState::Dead;
}

bool isHeroSneaking() {
  return PlayerMovementController::Instance && PlayerMovementController::Instance->isSneaking;
}

void hurtHero(int damage, DamageType kind) {
  if (auto* hero = PlayerMainCharacterController::Instance.get()) hero->TakeDamage(damage, kind, true, false, 0);
}

// Only the direction depends on the place: from x = 1 to a hero at x = 3 the difference 2 is
// normalised to 1, and `force` alone sets the strength.
void knockHeroAwayFrom(Vector3 place, float force) {
  auto* hero = PlayerMainCharacterController::Instance.get();
  if (hero) hero->ApplyForce((hero->object().position() - place).normalised(), force);
}

void shakeCamera(Shake shake) {
  auto* camera = CameraController::Instance.get();
  if (!camera) return;
  shake == Shake::Heavy ? camera->DoShakeForTutorial() : camera->DoShake();
}
