/*
 * Opens a door with its sound and its animator flag and keeps that in CanInteract, which write()
 * and read() carry to and from the place's record. A start that finds it set opens the door again.
 */
#include "game/quest_scenes/open_door_script.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "game/core/place_saving/saved_record.h"

REGISTER(OpenDoorScript)

void OpenDoorScript::onStart() {
  joinLocation();
  if (CanInteract) DoorOpen();
}

void OpenDoorScript::DoorOpen() {
  if (auto* sound = object().find<SoundSource>()) sound->play();
  if (auto* animator = object().find<Animator>()) animator->setFlag("DoorOpen", true);
  CanInteract = true;
  Save();
}

void OpenDoorScript::write(Resource_LocationDataSO& record) const {
  record.canInteract = CanInteract;
}

void OpenDoorScript::read(const Resource_LocationDataSO& record) {
  CanInteract = record.canInteract;
}
