/*
 * Swings, shuts and unlocks doors as the hero walks through their areas. A built door has three
 * zones that work on the same animator: two of them each open it in one direction, the third shuts
 * both, and all go through `swing`, which changes flag, passage and sound together. Whether such a
 * door is open is known only from the animator's flags, so the zones need no link to each other.
 * The remaining doors keep a state of their own.
 */
#include "game/scripts/doors.h"

#include <utility>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/audio/sound.h"
#include "engine/audio/sound_source.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/collider.h"
#include "game/core/player/audio_settings.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_manager.h"
#include "game/quest_scenes/portal_light_controller.h"
#include "game/world/scene_effects.h"
#include "game/world/scripts/effect_switches.h"

REGISTER(BuildingDoorZone)
REGISTER(BuildingDoorForwardWayController)
REGISTER(BuildingDoorBackwardWayController)
REGISTER(BuildingDoorController)
REGISTER(DoorObjectUnableToFixAfterPassing)
REGISTER(BunkerDoor)
REGISTER(OpenDoorTrigger)

namespace {

constexpr const char* kForwards = "IsOpenForward";
constexpr const char* kBackwards = "IsOpenBackward";
constexpr Colour kGreen{0, 1, 0, 1};

}  // namespace

bool BuildingDoorZone::isOpen(const char* way) const {
  return door->find<Animator>()->flag(way);
}

void BuildingDoorZone::open(const Collider& visitor, const char* way, const char* otherWay, Sound* sound) {
  // On his way through he also enters the opposite zone while the door is still open. The test of
  // `otherWay` keeps that zone from opening it in the second direction too.
  if (isHero(visitor) && !isOpen(otherWay)) swing(way, true, sound);
}

void BuildingDoorZone::swing(const char* way, bool opens, Sound* sound) {
  // Nothing happens, and nothing is heard, when the flag already has that value.
  // `BuildingDoorController` relies on this: it shuts both directions, and only the open one makes
  // a sound.
  if (isOpen(way) == opens) return;
  door->find<Animator>()->setFlag(way, opens);
  passageWay->setActive(!opens);

  auto* source = door->find<SoundSource>();
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(source);
  if (source) source->playOnce(sound);
}

void BuildingDoorForwardWayController::onAreaEnter(Collider& other) {
  open(other, kForwards, kBackwards, doorSoundOpen);
}

void BuildingDoorBackwardWayController::onAreaEnter(Collider& other) {
  open(other, kBackwards, kForwards, doorSoundOpen);
}

void BuildingDoorController::onAreaExit(Collider& other) {
  if (!isHero(other)) return;
  swing(kForwards, false, doorSoundClose);
  swing(kBackwards, false, doorSoundClose);
}

void DoorObjectUnableToFixAfterPassing::onCreate() {
  // The name is made up before the base class's `onCreate` runs, so that it finds one already set.
  // A name given in the scene is kept.
  if (LocationManager::Instance && uniqueName.empty())
    uniqueName = "BunkerDoor_" + std::to_string(LocationManager::Instance->GetNewId());
  DoorObject::onCreate();
}

void DoorObjectUnableToFixAfterPassing::onAreaExit(Collider& other) {
  if (isHero(other)) CloseTheDoor();
}

void DoorObjectUnableToFixAfterPassing::CloseTheDoor() {
  // Walking out past a shut door plays nothing. Clip and sound are both optional, and the door
  // counts as shut without them too.
  if (!IsOpen()) return;
  if (auto* clips = object().find<ClipPlayer>()) clips->play("Close");
  if (auto* sound = object().find<SoundSource>()) sound->play();
  setOpen(false);
}

void BunkerDoor::OpenDoor() {
  // `exchange` sets the flag and returns its old value, so the first call goes on and each later
  // one ends here.
  if (std::exchange(isOpen, true)) return;
  playClipOf(&object());
  for (const Ref<Object>& cover : hiddenRoomObjects) {
    // Empty entries and objects without a `HiddenRoom` are passed over, and the rest are still
    // opened.
    if (auto* room = cover ? cover->find<HiddenRoom>() : nullptr) room->OpenRoom();
  }
  if (MeshObstracle) MeshObstracle->setEnabled(false);
}

void OpenDoorTrigger::onStart() {
  door = object().findAbove<DoorObject>();
  // Locked from the start; only `heroEntered` unlocks it. Without a door above, the area still
  // turns its lamp green.
  if (door) door->canInteract = false;
}

void OpenDoorTrigger::heroEntered() {
  // Leaving the area doesn't take this back, so one visit is enough.
  if (door) door->canInteract = true;
  // Both colours get the same value, so the lamp is green whichever of them it shows.
  if (lightLamp) lightLamp->firstColor = lightLamp->secondColor = kGreen;
}
