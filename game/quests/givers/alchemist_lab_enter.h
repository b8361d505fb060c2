#pragma once

#include "engine/core/component.h"

// The door in the wall behind which the alchemist works.
class AlchemistLabEnter : public Component {
 public:
  bool isDoorOpen = false;
  Ref<Object> intoAlchemistSceneExit;
};
