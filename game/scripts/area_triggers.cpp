/*
 * Reacts when something enters or leaves an area of the scene. Some components take the collider
 * events themselves and decide by a hero check, a tag or a name whether to answer; the others
 * override the hero hooks of `HeroArea`. The effects go straight to an object, the status display
 * or the camera, and the shared instances are tested first because they may be absent.
 */
#include "game/scripts/area_triggers.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/the_hero.h"
#include "game/ui/hud/status.h"
#include "game/world/scene_effects.h"

REGISTER(SurvivorDestroyer)
REGISTER(TeleportMessage)
REGISTER(TeleportMobileRun)
REGISTER(BunkerBubbleComputer)
REGISTER(TriggerZoomCamera)
REGISTER(Moving_Corpse)
REGISTER(BedContoller)

namespace {

constexpr float kFastestExit = 20;
constexpr double kSecondsOfBubble = 1;
constexpr float kSecondsOfTwitching = 7;

}  // namespace

void SurvivorDestroyer::onAreaExit(Collider& other) {
  if (isHero(other) && NPC) NPC->setActive(false);
}

void TeleportMessage::onAreaEnter(Collider& other) {
  if (isHero(other) && Status::Instance) Status::Instance->AddQuestMessage("EventShowMessage/Message_portal_enable");
}

void TeleportMobileRun::onAreaEnter(Collider& other) {
  Object& vehicle = other.object();
  if (vehicle.tag() != "Car") return;
  const Vector3 exit = teleportOut->position();
  logInfo("teleport {} OUT ({}, {}, {})", vehicle.name(), exit.x, exit.y, exit.z);
  vehicle.setPosition(exit);
  vehicle.setRotation(teleportOut->rotation());

  // A vehicle without a body has been moved by now all the same; only its speed needs one.
  auto* body = vehicle.find<Body>();
  if (!body) return;
  const float speed = body->velocity().length();
  logInfo("velocity {}", speed);
  // The old direction is dropped: the speed, up to the cap, is turned along the exit's forward
  // axis. A car that comes in at 35 leaves at 20, one at 12 keeps its 12.
  body->setVelocity(teleportOut->forward() * std::min(speed, kFastestExit));
}

void BunkerBubbleComputer::heroEntered() {
  tellPlayer(Bubble);
  // No flag is kept for the remark: the whole object goes after a second, and this area with it.
  destroy(&object(), kSecondsOfBubble);
}

void TriggerZoomCamera::PlayerIsInRange() {
  if (CameraController::Instance) CameraController::Instance->ZoomCamera(true);
}

void TriggerZoomCamera::PlayerIsOutRange() {
  if (CameraController::Instance) CameraController::Instance->ZoomCamera(false);
}

void Moving_Corpse::heroEntered() {
  if (OneTimeDeath) start(twitch());
}

Routine Moving_Corpse::twitch() {
  if (auto* groan = object().find<SoundSource>()) groan->play();
  // Held as a `Ref` and tested again after the wait, since seconds pass between the two uses.
  const Ref<Animator> body = object().find<Animator>();
  if (body) body->setFlag("Moving", true);
  co_await seconds(kSecondsOfTwitching);
  if (body) body->setFlag("Moving", false);
  // From here on `heroEntered` starts nothing more. The flag is a plain member, so a newly made
  // corpse twitches again.
  OneTimeDeath = false;
}

// Both area events end here. The name has to match exactly, so other visitors leave `canInteract`
// as it is.
void BedContoller::setTaken(const Collider& by, bool isTaken) {
  auto* bed = object().findAbove<InteractionObject>();
  if (bed && by.object().name() == "Mariner_Wounded") bed->canInteract = !isTaken;
}
