/*
 * Carries the quest name to and from the saved record. Before onStart joins the location, onCreate
 * hands each child to makeStatic with the prefab name of the place; without a saving object it
 * leaves them alone.
 */
#include "game/locations/save/saver_loader_interest_place.h"

#include "game/core/place_saving/location_saving_object.h"
#include "game/core/place_saving/saved_record.h"

REGISTER(SaverLoaderInterestPlace)

void SaverLoaderInterestPlace::onCreate() {
  const LocationSavingObject* saving = savingObject();
  if (!saving) return;
  for (Object* part : object().children()) LocationSavingObject::makeStatic(*part, saving->namePrefab);
}

void SaverLoaderInterestPlace::write(Resource_LocationDataSO& record) const {
  record.questName = QuestName;
}

void SaverLoaderInterestPlace::read(const Resource_LocationDataSO& record) {
  QuestName = record.questName;
}
