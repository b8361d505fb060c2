/*
 * Doors, a terminal and hidden objects that react to the survivor. The area classes override
 * heroEntered and heroLeft, and the doors that need it also narrow or widen isAwaited, which
 * decides whose collider counts. A door's state lives in its animator's flag: swing sets it with a
 * sound, hold without one.
 */
#include "game/world/scripts/automatic_doors.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/physics/collider.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/the_hero.h"
#include "game/world/scene_effects.h"

REGISTER(SimpleColliderDoorOpen)
REGISTER(LvlSimpleColliderDoorOpen)
REGISTER(Broken_Open_Door)
REGISTER(TerminalLvlRestriction)
REGISTER(ColliderObjectHide)
REGISTER(ColliderObjectHideNew)

namespace {

// The beat of a broken door behind the survivor.
constexpr float kSecondsOpen = 1.5f;
constexpr float kSecondsShut = 3;

void hold(const Object& door, bool open) {
  if (auto* animator = door.find<Animator>()) animator->setFlag("OpenDoor", open);
}

void swing(const Object& door, bool open) {
  if (auto* sound = door.find<SoundSource>()) sound->play();
  hold(door, open);
}

}  // namespace

bool SimpleColliderDoorOpen::isAwaited(const Collider& other) const {
  return isHero(other) || other.object().tag() == "NPC_Assistant";
}

void SimpleColliderDoorOpen::heroEntered() {
  swing(object(), true);
}

void SimpleColliderDoorOpen::heroLeft() {
  swing(object(), false);
}

bool LvlSimpleColliderDoorOpen::isAwaited(const Collider& other) const {
  // The level is read at each check and not kept from the start, so a survivor who has risen to
  // minLVL is let in at the next one.
  return survivorLevel() >= minLVL && SimpleColliderDoorOpen::isAwaited(other);
}

Routine Broken_Open_Door::cycle() {
  for (;;) {
    swing(object(), true);
    co_await seconds(tTrapEnabled);
    swing(object(), false);
    co_await seconds(tTrapDisabled);
  }
}

void Broken_Open_Door::heroEntered() {
  // The cycle has to stop first, or its next step would shut the door on him. The door may already
  // be open, so it is held without a sound.
  cycle_.stop();
  hold(object(), true);
}

void Broken_Open_Door::heroLeft() {
  // From the first visit on, this fixed beat replaces the times set in the fields. The new cycle
  // begins with the opening.
  tTrapEnabled = kSecondsOpen;
  tTrapDisabled = kSecondsShut;
  cycle_ = start(cycle());
}

void TerminalLvlRestriction::onStart() {
  auto* thing = object().find<InteractionObject>();
  // Judged once, at the start. It only takes the use away and never grants it, so a thing that was
  // already barred stays barred.
  if (thing && survivorLevel() < LvlRequired) thing->canInteract = false;
}

void ColliderObjectHide::setHidden(bool hidden) {
  if (!HideObject) return logError("Отсутствует обьект для включения/выключения");
  HideObject->setActive(!hidden);
}

void ColliderObjectHideNew::heroEntered() {
  if (!HideObject) return;
  // With Check at 0 the first crossing hides the object and sets Check to 1; the second shows it
  // and sets 0 again. An object that starts hidden therefore needs a Check other than 0.
  HideObject->setActive(Check != 0);
  Check = Check == 0;
}
