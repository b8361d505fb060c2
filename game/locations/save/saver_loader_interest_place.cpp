#include "game/locations/save/saver_loader_interest_place.h"

#include "engine/content/json_records.h"
#include "engine/core/scene.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/location_saving_object.h"

REGISTER(SaverLoaderInterestPlace)

void SaverLoaderInterestPlace::onCreate() {
  iSO = object().find<LocationSavingObject>();
  if (!iSO) return;
  for (Object* part : object().children()) LocationSavingObject::makeStatic(*part, iSO->namePrefab);
}

void SaverLoaderInterestPlace::onStart() {
  if (iSO) iSO->DoFirstInit(*this);
}

std::string SaverLoaderInterestPlace::CreateSaveState() const {
  auto record = iSO->record<Resource_LocationDataSO>();
  record.questName = QuestName;
  return toJson(record);
}

void SaverLoaderInterestPlace::Save() {
  if (iSO) iSO->SetSavedState(CreateSaveState());
}

void SaverLoaderInterestPlace::Load(const std::string& dataJson) {
  if (dataJson.empty()) return destroy(&object());
  const auto record = fromJson<Resource_LocationDataSO>(dataJson);
  object().setPosition(record.position);
  object().setRotation(record.rotation);
  QuestName = record.questName;
}

void SaverLoaderInterestPlace::Remove() {
  if (iSO) iSO->RemoveSavedState();
}
