/*
 * One routine, begun at start, carries the whole visit through to the destruction of its own
 * object. It awaits each stage, so the hero is revived only after the flight and the effect have
 * ended.
 */
#include "game/world/scripts/rescue_drone.h"

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"

REGISTER(DroneController)

Routine DroneController::rescue() {
  const Ref<PlayerMainCharacterController> hero = PlayerMainCharacterController::Instance.get();
  if (hero) co_await fly(hero->object().position() + offset, translationTime);
  setShown(effect, true);
  co_await seconds(reanimationTime);
  setShown(effect, false);
  if (hero) hero->Reanimate();
  co_await fly(object().position() + offsetOut, translationOutTime);
  destroy(&object());
}

Routine DroneController::fly(Vector3 to, float flightSeconds) {
  const Vector3 from = object().position();
  // A straight climb or drop gives no direction to turn to. Otherwise the target is taken at the
  // drone's own height, which keeps it level.
  if (from.atHeight(to.y) != to) object().lookAt(to.atHeight(from.y));
  for (float flown = 0; flown < flightSeconds; flown += time().delta()) {
    object().setPosition(lerp(from, to, smoothStep(0, 1, flown / flightSeconds)));
    co_await nextFrame();
  }
  // The loop stops short of the target, and a flight of zero seconds skips it altogether.
  object().setPosition(to);
}
