#pragma once

#include "engine/core/component.h"
#include "game/core/place_saving/i_saveable.h"

class LocationSavingObject;

// Saves a place that chance has put into a location: a camp, a wreck, the mouth of a cave. What lies in it belongs to
// it as other things belong to their scene.
class SaverLoaderInterestPlace : public Component, public ISaveable {
 public:
  void Save() override;
  void Load(const std::string& dataJson) override;
  void Remove() override;
  std::string CreateSaveState() const;

  std::string QuestName;

  void onCreate() override;
  void onStart() override;

  FIELDS(QuestName)

 private:
  Ref<LocationSavingObject> iSO;
};
