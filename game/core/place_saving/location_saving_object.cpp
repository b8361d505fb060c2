/*
 * Ties a thing to its record in the open location's save. In `DoFirstInit` a static thing looks
 * for its old record by a number made from its name, while others draw a number and save
 * themselves. Later saves pass through `SetSavedState`, which picks the non-removable, static or
 * dynamic store. Once a thing is forgotten, neither way writes for it any more. With no save open,
 * reading gives none and writing does nothing.
 */
#include "game/core/place_saving/location_saving_object.h"

#include <zlib.h>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/saving/game_saver.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/location_saver.h"

REGISTER(LocationSavingObject)

namespace {

// The manager, while a location's save is open.
LocationManager* openLocation() {
  return GameSaver::locationSaver ? LocationManager::Instance.get() : nullptr;
}

}  // namespace

void LocationSavingObject::makeStatic(Object& tree, const std::string& owner) {
  for (LocationSavingObject* saving : tree.findAllBelow<LocationSavingObject>(Inactive::Include)) {
    // A number means that the thing came later, so it keeps its own identity.
    if (saving->_id != 0) continue;
    saving->isStatic = true;
    if (!saving->uniqueName.empty()) continue;
    Vector3 place;
    // Climbs to the top of the tree, taking in each turn and shift. Without turns, (1, 0, 0) under
    // a top at (5, 0, 2) ends the name with "6.00 0.00 2.00". Moving or renaming the thing gives
    // it another name, and its old record isn't found.
    for (const Object* step = &saving->object(); step != tree.parent(); step = step->parent()) {
      place = step->localPosition() + step->localRotation() * place;
    }
    saving->uniqueName =
        fmt::format("{}/{} {:.2f} {:.2f} {:.2f}", owner, saving->object().name(), place.x, place.y, place.z);
  }
}

int LocationSavingObject::ID() const {
  if (!isStatic || uniqueName.empty()) return _id;
  // The same name gives the same number in each run, so two things with one name would share a
  // record.
  return static_cast<int>(crc32_z(0, reinterpret_cast<const Bytef*>(uniqueName.data()), uniqueName.size()));
}

void LocationSavingObject::AssingID() {
  LocationManager* location = LocationManager::Instance;
  if (isStatic || _id != 0 || !location) return;
  const auto& kept = GameSaver::locationSaverNonRemovableObjects;
  _id = isNonRemove && kept ? kept->GetNewId() : location->GetNewId();
}

void LocationSavingObject::DoFirstInit(ISaveable& saveableObject) {
  if (!NeedFirstInit || isForgotten_ || !openLocation()) return;
  if (isStatic && uniqueName.empty()) logError("{} was instaled how static, but uniqueName is Empty", object().name());
  // Lowered before `Load` and `Save`, or a save from within them would be reported as coming too
  // soon.
  NeedFirstInit = false;
  if (isStatic && restore(saveableObject)) return;
  AssingID();
  saveableObject.Save();
}

// A thing whose record can't be read is as it was at first.
bool LocationSavingObject::restore(ISaveable& saveableObject) {
  LocationManager& location = *openLocation();
  if (location.isNew || !location.HasStateObjectStatic(ID())) return false;
  const std::string state = location.GetStateObjectStatic(ID());
  try {
    // An empty record marks the thing as gone before `Load` hears of it, so nothing saved during
    // `Load` brings it back.
    isForgotten_ = state.empty();
    if (!isForgotten_) readPlacement(state);
    saveableObject.Load(state);
  } catch (const std::exception& error) {
    GameSaver::locationSaver->keepAside(error.what());
    // `DoFirstInit` then goes on to save the thing as new.
    return false;
  }
  return true;
}

void LocationSavingObject::SetSavedState(const std::optional<std::string>& dataJson) {
  LocationManager* location = openLocation();
  if (!location || isForgotten_) return;
  // Clears the record without forgetting the thing: a later save may write it again.
  if (!dataJson || dataJson->empty()) return clearState();
  if (!isStatic && _id == 0) logError("ERROR!!! : ID for {} wasn`t initizlized", object().name());
  if (!isStatic && namePrefab.empty()) logError("ERROR!!! : namePrefab for {} wasn`t filled", object().name());

  // What belongs to the scene reads what was saved of it before it writes anything.
  const bool comesTooSoon = std::exchange(NeedFirstInit, false) && isStatic && !location->isNew;
  if (comesTooSoon && location->HasStateObjectStatic(ID())) logError("Ошибка инициализации");
  if (isNonRemove) return location->SetStateNonRemoveObject(ID(), *dataJson);
  if (isStatic) return location->SetStateObjectStatic(ID(), *dataJson);
  location->SetStateObjectDynamic(ID(), *dataJson);
}

std::optional<std::string> LocationSavingObject::GetSavedState() const {
  const LocationManager* location = openLocation();
  if (!location) return std::nullopt;
  if (isNonRemove) {
    if (location->HasStateNonRemoveObject(ID())) return location->GetStateNonRemoveObject(ID());
  } else if (isStatic) {
    if (location->HasStateObjectStatic(ID())) return location->GetStateObjectStatic(ID());
  } else if (location->HasStateObjectDynamic(ID())) {
    return location->GetStateObjectDynamic(ID());
  }
  return std::nullopt;
}

void LocationSavingObject::RemoveSavedState() {
  isForgotten_ = true;
  // `clearState` doesn't ask whether the thing is forgotten, so the record still goes.
  clearState();
}

void LocationSavingObject::clearState() {
  LocationManager* location = openLocation();
  if (!location) return;
  if (isNonRemove) return location->ClearNonRemoveObject(ID());
  if (isStatic) return location->ClearObjectStatic(ID());
  location->ClearObjectDynamic(ID());
}

void LocationSavingObject::introduce(PlacedLocationDataSO& record) {
  // The number must be drawn before it is copied into the record.
  if (openLocation()) AssingID();
  record.ID = ID();
  record.namePrefab = namePrefab;
}
