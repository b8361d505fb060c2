#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

// Small scripts by which single scenes answer a message, an area or their own start.

// Below ground the survivor carries his own light, and there is no day.
class UndegroundHeroLightControll : public Component {
 public:
  void onStart() override;
};
