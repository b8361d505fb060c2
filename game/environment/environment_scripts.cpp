/*
 * Carries out a handful of scene helpers that do not depend on one another. Two build the walkable
 * ground through the same function, and a door shuts itself when the hero leaves its area. The
 * others are tools that scale an object, shift the time of day by touch, or log names.
 */
#include "game/environment/environment_scripts.h"

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/physics/collider.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/text/strings.h"
#include "game/core/game_manager.h"
#include "game/core/names/tags.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_manager.h"
#include "game/world/boxes/loot_generators.h"

REGISTER(BuildNavMeshController)
REGISTER(UpdateNavMeshController)
REGISTER(DoorObjectUnableToFixAfterPassing)
REGISTER(ResizeScale)
REGISTER(DemoMobileControls)
REGISTER(FillTheTable)

namespace {

constexpr float kPartOfDayPerTap = 0.05f;

// A scene without a surface is left as it is; of several, only the one found first is built.
void buildGround() {
  if (auto* surface = findFirst<NavigationSurface>()) surface->Build();
}

}  // namespace

void BuildNavMeshController::onStart() {
  buildGround();
}

void UpdateNavMeshController::UpdateNavmesh() {
  buildGround();
}

void DoorObjectUnableToFixAfterPassing::onCreate() {
  // A door that has a name keeps it. Another gets one from a new id, such as BunkerDoor_7, before
  // the base class sets itself up.
  if (LocationManager::Instance && uniqueName.empty())
    uniqueName = "BunkerDoor_" + std::to_string(LocationManager::Instance->GetNewId());
  DoorObject::onCreate();
}

void DoorObjectUnableToFixAfterPassing::onAreaExit(Collider& other) {
  if (isHero(other)) CloseTheDoor();
}

void DoorObjectUnableToFixAfterPassing::CloseTheDoor() {
  // A door that is shut already neither moves nor sounds again.
  if (!IsOpen()) return;
  if (auto* clips = object().find<ClipPlayer>()) clips->play("Close");
  if (auto* sound = object().find<SoundSource>()) sound->play();
  setOpen(false);
}

void ResizeScale::Resize() {
  const Vector3 scale = object().localScale();
  // With 90 a scale of 180 becomes 2, while the height becomes 1 whatever it was. Each further
  // call divides again.
  object().setLocalScale({scale.x / scaleD, 1, scale.z / scaleD});
}

void DemoMobileControls::onFrame() {
  const Touch* finger = input().touch(0);
  // Only the frame in which the finger comes down counts, so a long touch is still one step.
  if (!finger || finger->phase != Touch::Phase::Began || !GameManager::Instance) return;
  const bool isLeft = finger->position.x <= windowSize().x / 2;
  GameManager::Instance->_currentTimeOfDay += isLeft ? -kPartOfDayPerTap : kPartOfDayPerTap;
}

void FillTheTable::Calculate() {
  std::vector<Object*> firstFloor = findAllByTag(Tags::kEnemy);
  for (const auto* loot : findEvery<InventoryItemPercentageLootGenerator>()) firstFloor.push_back(&loot->object());
  logInfo("==========First Floor=============");
  for (const Object* thing : firstFloor) logInfo("{}", replaced(thing->name(), "(Clone)", ""));
}
