#pragma once

#include <set>
#include <string>

#include "game/core/scene_name.h"

// The steps for which something stands in a place, as its files tell: for whoever is elsewhere.
const std::set<std::string>& stepsIn(SceneName place);
