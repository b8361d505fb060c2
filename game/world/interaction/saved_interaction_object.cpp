/*
 * Ties a usable thing to its location's memory: on start it registers before it joins the
 * location, and its quest name goes into the record beside what SavedThing writes there.
 */
#include "game/world/interaction/saved_interaction_object.h"

#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/location_saving_object.h"

REGISTER(SavedInteractionObject)

void SavedInteractionObject::onStart() {
  Register();
  joinLocation();
}

void SavedInteractionObject::beGone() {
  // Use is switched off before the base class carries out the removal.
  canInteract = false;
  SavedThing::beGone();
}

void SavedInteractionObject::introduce(PlacedLocationDataSO& record) const {
  SavedThing::introduce(record);
  record.questName = questName;
}

std::string SavedInteractionObject::namePrefab() const {
  const LocationSavingObject* saving = savingObject();
  return saving ? saving->namePrefab : "";
}
