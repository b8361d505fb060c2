#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/core/not_built.h"
#include "game/core/scene_name.h"

// Shows the places of events on the map while they last.
class DynamicLocationController : public Component {
 public:
  // `name` is the text of a LocationNameKey, `time` the place's end.
  void EnableLoc(const std::string&, int, bool, bool) { notBuilt("DynamicLocationController::EnableLoc"); }
  bool IsDynamicLocation(SceneName) const { return false; }
};
