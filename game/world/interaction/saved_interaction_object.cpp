#include "game/world/interaction/saved_interaction_object.h"

#include "engine/core/scene.h"
#include "game/core/place_saving/location_saving_object.h"

REGISTER(SavedInteractionObject)

void SavedInteractionObject::onCreate() {
  iSO = object().find<LocationSavingObject>();
}

void SavedInteractionObject::onStart() {
  Register();
  if (iSO) iSO->DoFirstInit(*this);
}

void SavedInteractionObject::Save() {
  // What is on its way out must not write itself back.
  if (!iSO || object().isBeingDestroyed()) return;
  iSO->AssingID();
  iSO->SetSavedState(CreateSaveState());
}

void SavedInteractionObject::Remove() {
  if (iSO) iSO->RemoveSavedState();
}

void SavedInteractionObject::Load(const std::string& dataJson) {
  if (!dataJson.empty()) return restore(dataJson);
  canInteract = false;
  destroy(&object());
}

int SavedInteractionObject::savedID() const {
  return iSO ? iSO->ID() : 0;
}

std::string SavedInteractionObject::namePrefab() const {
  return iSO ? iSO->namePrefab : "";
}

bool SavedInteractionObject::isPlacedInScene() const {
  return !iSO || iSO->isStatic;
}

// What the scene has placed stands where the scene says, also after an update has moved it.
void SavedInteractionObject::returnTo(Vector3 position, Rotation rotation) {
  if (isPlacedInScene()) return;
  object().setPosition(position);
  object().setRotation(rotation);
}
