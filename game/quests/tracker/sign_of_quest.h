#pragma once

#include "engine/core/component.h"

// The exclamation mark over a spot, and on the small map. It is large for the quest that the tracker shows, and small
// for all others.
class SignOfQuest : public Component {
 public:
  void onEnable() override { start(watch()); }

  Ref<Object> sign;

  FIELDS(sign)

 private:
  Routine watch();
};
