/*
 * Scripts for areas, terrain and torches, driven by engine callbacks and one broadcast. The area
 * scripts first check who has entered or left, and act on the hero or on an object tagged "Car"
 * while ignoring others. The torch script gathers its lights and flames once at creation and from
 * then on only reacts to changes of the day stage.
 */
#include "game/ui/helpers/place_scripts.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/scenery/light.h"
#include "engine/scenery/particles.h"
#include "engine/scenery/terrain.h"
#include "game/core/broadcasts.h"
#include "game/core/player/the_hero.h"
#include "game/environment/day_stage_model.h"
#include "game/environment/environment_events.h"
#include "game/ui/hud/status.h"

REGISTER(SurvivorDestroyer)
REGISTER(TeleportMessage)
REGISTER(TeleportMobileRun)
REGISTER(TempoAnimationEventResiver)
REGISTER(TerrainGrass)
REGISTER(TorchlightsController)

namespace {

constexpr float kFastestExit = 20;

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

  auto* body = vehicle.find<Body>();
  // A vehicle without a body has still been moved and turned by now; only the push is left out.
  if (!body) return;
  const float speed = body->velocity().length();
  logInfo("velocity {}", speed);
  // The old direction is dropped and only the speed is kept, up to the limit: 35 comes out as 20,
  // while 12 stays 12.
  body->setVelocity(teleportOut->forward() * std::min(speed, kFastestExit));
}

void TerrainGrass::onStart() {
  TerrainData* ground = object().find<Terrain>()->data;
  if (ground && !ground->details.empty()) std::ranges::fill(ground->details.front(), 0);
}

void TorchlightsController::onCreate() {
  Broadcasts::listen(EnvironmentEvents::DAY_STAGE_CHANGED, this, &TorchlightsController::onStageChanged);
  if (!LightSource) return;
  for (Light* light : LightSource->findAllBelow<Light>()) lightSource.emplace_back(light);
  for (Particles* flame : LightSource->findAllBelow<Particles>()) lightParticles.emplace_back(flame);
}

void TorchlightsController::onStageChanged(DayStages stage, bool rulesTheLight) {
  // Stages other than Night and Day leave the torches as they were, and so does a broadcast that
  // doesn't rule the light.
  if (!rulesTheLight || (stage != DayStages::Night && stage != DayStages::Day)) return;
  const bool burns = stage == DayStages::Night;
  for (Light* light : lightSource) light->object().setActive(burns);
  // Lights are switched by their whole object, flames only by playing and stopping, so a flame's
  // object stays active.
  for (Particles* flame : lightParticles) burns ? flame->play() : flame->stop();
}
