#pragma once

#include "game/core/place_saving/saver_loader_object_base.h"

// What is kept of a bunker's glass container: whether it is broken or empty, its herb, and where it stands.
class GlassConainerSaver : public SaverLoaderObjectBase {
 public:
  bool saveCurrentPosoion = true;  // else the place where it began

  FIELDS(saveCurrentPosoion)

 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};
