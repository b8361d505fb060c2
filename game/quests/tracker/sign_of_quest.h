#pragma once

#include "engine/core/component.h"

// The exclamation mark over a spot, and on the small map. It is large for the quest that the tracker shows, and small
// for all others. At home it goes along with whoever has to step aside there.
class SignOfQuest : public Component {
 public:
  void onEnable() override { start(watch()); }

  Ref<Object> sign;

  FIELDS(sign)

 private:
  Routine watch();
  void stayWithGuest();

  Vector3 aside_;
};
