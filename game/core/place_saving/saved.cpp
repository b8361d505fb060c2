/*
 * Ties a saved component to the `LocationSavingObject` on the same object. Saving joins the
 * location, then makes sure of an id, then hands over the state; loading restores a record or, for
 * an empty one, takes the object away. Without that neighbour, saving, removing and moving back do
 * nothing.
 */
#include "game/core/place_saving/saved.h"

#include "engine/core/scene.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/location_saving_object.h"

Object& SavedThing::thing() const {
  // A cast across to the other base: whatever derives from this must also be a `Component`, or the
  // cast throws `std::bad_cast`.
  return dynamic_cast<const Component&>(*this).object();
}

LocationSavingObject* SavedThing::savingObject() const {
  return thing().find<LocationSavingObject>();
}

void SavedThing::joinLocation() {
  if (LocationSavingObject* saving = savingObject()) saving->DoFirstInit(*this);
}

void SavedThing::Save() {
  LocationSavingObject* saving = savingObject();
  if (!saving || thing().isBeingDestroyed()) return;
  joinLocation();  // a script may change it before it starts: nothing is written over what has not been read
  saving->AssingID();
  // Passed on even when it is none, as for a thing that is used up.
  saving->SetSavedState(CreateSaveState());
}

void SavedThing::Load(const std::string& dataJson) {
  dataJson.empty() ? beGone() : restore(dataJson);
}

void SavedThing::Remove() {
  if (LocationSavingObject* saving = savingObject()) saving->RemoveSavedState();
}

void SavedThing::beGone() {
  destroy(&thing());
}

void SavedThing::introduce(PlacedLocationDataSO& record) const {
  if (LocationSavingObject* saving = savingObject()) saving->introduce(record);
  record.position = thing().position();
  record.rotation = thing().rotation();
}

void SavedThing::returnTo(const PlacedLocationDataSO& record) {
  const LocationSavingObject* saving = savingObject();
  if (!saving || (saving->isStatic && !walks())) return;
  thing().setPosition(record.position);
  thing().setRotation(record.rotation);
}
