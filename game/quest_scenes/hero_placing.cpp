/*
 * Sets the hero down at a place in the story, and makes him drop whatever he is doing.
 */
#include "game/quest_scenes/hero_placing.h"

#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/physics.h"
#include "engine/widgets/controls/joystick.h"
#include "game/building/ways_at_home.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/player/the_hero.h"
#include "game/locations/spawners/spawning.h"

namespace {

constexpr float kReachOfGround = 2;

}  // namespace

void putHeroOn(const Object& spot, const Object* seen) {
  Object* hero = heroObject();
  if (!hero) return;
  auto* legs = hero->find<Agent>();
  // The agent is off during the jump, so that it does not hold him to the old place, and comes
  // back on where he lands.
  if (legs) legs->setEnabled(false);
  // First choice is ground with a way out, then plain ground within 2 metres, and at last the spot
  // itself, walkable or not.
  auto ground = groundWithWayOut(spot.position());
  if (!ground) ground = navigation().nearest(spot.position(), kReachOfGround, kPlainGround);
  hero->setPosition(ground.value_or(spot.position()));
  if (seen && seen != &spot) hero->lookAt(seen->position().atHeight(hero->position().y));
  if (legs) legs->setEnabled(true);
  physics().sync();
}

void JoystickSnapOff() {
  // Sticks are released even where there is no living hero; the rest needs one.
  for (Joystick* stick : findEvery<Joystick>()) stick->release();
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero || hero->isDead()) return;
  hero->DisableAuto();
  hero->StopMovingToEnemy();
  hero->StopAttack();
  hero->StopMovingToInteractable();
  hero->StopInteract();
  // Someone who was not walking keeps the state he is in.
  if (hero->movementController->State != BaseMovementController::CharacterState::Moving) return;
  hero->movementController->Stop();
  hero->movementController->SetIdle();
}
