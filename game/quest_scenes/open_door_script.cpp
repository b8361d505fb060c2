#include "game/quest_scenes/open_door_script.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/content/json_records.h"
#include "engine/core/scene.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/location_saving_object.h"

REGISTER(OpenDoorScript)

void OpenDoorScript::onStart() {
  if (auto* saving = object().find<LocationSavingObject>()) saving->DoFirstInit(*this);
  if (CanInteract) DoorOpen();
}

void OpenDoorScript::DoorOpen() {
  if (auto* sound = object().find<SoundSource>()) sound->play();
  if (auto* animator = object().find<Animator>()) animator->setFlag("DoorOpen", true);
  CanInteract = true;
  Save();
}

void OpenDoorScript::Save() {
  LocationSavingObject::saveCanInteract(object(), CanInteract);
}

void OpenDoorScript::Load(const std::string& dataJson) {
  if (dataJson.empty()) return destroy(&object());
  CanInteract = fromJson<Resource_LocationDataSO>(dataJson).canInteract;
}

void OpenDoorScript::Remove() {
  if (auto* saving = object().find<LocationSavingObject>()) saving->RemoveSavedState();
}
