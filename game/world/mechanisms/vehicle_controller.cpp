/*
 * Brings a vehicle into a scene. Arrive starts a routine that carries the object along a straight
 * line, frame by frame, and EndRoutine settles it at the end: the obstacle goes on, the engine
 * falls silent, the hero gets his arrival completed and the stored transport may be cleared. The
 * drive flag set by Arrive decides the animation, the engine sound and the way of dismounting, so
 * it has to be set before the routine starts.
 */
#include "game/world/mechanisms/vehicle_controller.h"

#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/scene_files.h"

REGISTER(VehicleController)

namespace {

constexpr float kArrived = 0.1f;  // metres from its end

}  // namespace

void VehicleController::onStart() {
  joinLocation();
  if (!animator) animator = object().find<Animator>();
  if (!NavObstacle) NavObstacle = object().find<NavigationObstacle>();
}

// So that it goes when the survivor leaves. One that is in its place stays there, also behind the loading screen.
void VehicleController::joinLocation() {
  // Asked at the start and again after the arrival. Once the object has moved out of the loading
  // screen, the second call does nothing.
  const bool isBesidePlaces = !object().parent() && object().scene()->name() == SceneFiles::kLoadingScreen;
  if (isBesidePlaces) scenes().move(object(), scenes().active());
}

void VehicleController::Arrive(Vector3 startPosition, Vector3 endPosition, float arriveTime, bool drive) {
  this->drive = drive;
  if (animator) {
    animator->setTrigger("Move");
    animator->setTrigger(drive ? "Drive" : "Push");
  }
  start(move(startPosition, endPosition, arriveTime));
}

Routine VehicleController::move(Vector3 from, Vector3 to, float arriveTime) {
  OnArriveStarted();
  if (auto* engine = object().find<SoundSource>(); engine && drive) engine->play();
  // The distance ends the loop, not the time. With an arriveTime of 4, one second brings it a
  // quarter of the way; with 0 or less it is put at its end in the first pass, without a division
  // by zero.
  for (float elapsed = 0; (object().position() - to).length() > kArrived;) {
    elapsed += time().delta();
    object().setPosition(lerp(from, to, arriveTime > 0 ? elapsed / arriveTime : 1));
    co_await nextFrame();
  }
  EndRoutine();
}

void VehicleController::EnableObstacle() {
  if (NavObstacle) NavObstacle->setEnabled(true);
}

void VehicleController::EndRoutine() {
  EnableObstacle();
  if (auto* engine = object().find<SoundSource>()) engine->stop();
  if (animator) animator->setTrigger("Idle");
  OnArriveStopped();
  if (auto* hero = PlayerMainCharacterController::Instance.get()) {
    hero->ArrivalCompleted(drive ? UnmountDriveAnimation : UnmountPushAnimation);
  }
  joinLocation();

  GameManager* game = GameManager::Instance;
  const bool isHome = game && game->CurrentSceneName == SceneName::Home;
  // With the default flags, only an arrival at home clears the transport; elsewhere it stays
  // stored.
  if (game && (DisableArrivalOnEnd || (DisableArrivalOnHome && isHome))) game->SaveTravelTransport(Transport::None, "");
}
