#pragma once

#include "engine/core/component.h"

class InteractionObject;

// An exclamation mark on the use button, while a press would go to whom or to what a quest waits for. In a crowd it
// tells him whether he stands before the right one.
class MarkOnUseButton : public Component {
 public:
  static bool isMarked(const InteractionObject& thing);  // an exclamation mark stands over it

  void onEnable() override { start(watch()); }

  Ref<Object> sign;

  FIELDS(sign)

 private:
  Routine watch();
};
