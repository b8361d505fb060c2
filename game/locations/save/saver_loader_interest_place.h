#pragma once

#include "engine/core/component.h"
#include "game/core/place_saving/saved.h"

struct Resource_LocationDataSO;

// Saves a place that chance has put into a location: a camp, a wreck, the mouth of a cave. What lies in it belongs to
// it as other things belong to their scene.
class SaverLoaderInterestPlace : public Component, public Saved<Resource_LocationDataSO> {
 public:
  std::string QuestName;

  void onCreate() override;
  void onStart() override { joinLocation(); }

  FIELDS(QuestName)

 protected:
  void write(Resource_LocationDataSO& record) const override;
  void read(const Resource_LocationDataSO& record) override;
};
