#pragma once

#include "engine/core/component.h"

class Rectangle;

// On the small map: the mark of the step that the tracker shows, at the rim on its side, as long as it lies beyond.
class StepAtRim : public Component {
 public:
  void onEnable() override { start(watch()); }

  Ref<Rectangle> sign;
  float reach = 96;  // units of the map from its middle to the sign

  FIELDS(sign, reach)

 private:
  Routine watch();
};
