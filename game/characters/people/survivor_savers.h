#pragma once

#include <vector>

#include "game/core/place_saving/saver_loader_object_base.h"

class SurvivorCharacterController;

// The health of a hostile survivor, where he belongs, and what was drawn for him. It is read before he starts.
class SaverLoaderSurvivor : public SaverLoaderObjectBase {
 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};

// The body and the clothes of a dead one. Without the survivor himself beside it, it makes that body anew.
class SaverLoaderSurvivorDeathAppearance : public SaverLoaderObjectBase {
 public:
  Ref<SurvivorCharacterController> SCC;
  std::vector<Ref<Object>> SurvivorVariant;
  uint32_t HeadID = 0, BodyID = 0, LegsID = 0, BootsID = 0;
  int AppearanceNum = 0;

  FIELDS(SCC, SurvivorVariant)

 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};
