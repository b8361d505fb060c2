#pragma once

#include "game/locations/save/saver_loaders.h"

// What is kept of a bunker's glass container: whether it is broken or empty, and its herb.
class GlassConainerSaver : public SelfSavingLoader {
 protected:
  void write(Values& values) const override;
  void read(const Values& values) override;
};
