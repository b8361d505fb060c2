#pragma once

#include "engine/core/component.h"

class Image;
class Translation;

// The gauge of the settings: how hard the chosen picture works the device, beside the richest one it can show.
class SetPhoneLoad : public Component {
 public:
  enum class Level { Low, Middle, High };
  struct Load {
    Level level;
    float part;  // 0 to 1
  };

  static Load current();
  static int GetFPSValue();  // the points that the chosen frame rate weighs
  void UpdateParams();

  Ref<Translation> load_level;
  Ref<Image> handle;

  FIELDS(load_level, handle)
};
