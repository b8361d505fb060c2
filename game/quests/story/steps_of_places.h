#pragma once

#include <optional>
#include <set>
#include <string>

#include "game/core/scene_name.h"

namespace QuestRuntime {
class Quest;
}

// The steps for which something stands in a place, as its files tell: for whoever is elsewhere.
const std::set<std::string>& stepsIn(SceneName place);

// The places with whose names its goals begin: "Rebels' camp: find Pierre, who eats alone."
std::set<SceneName> placesNamedIn(const QuestRuntime::Quest& quest);
// Those of all his tasks together.
const std::set<SceneName>& placesOfTasks();

// Whether its goal begins with the name of this place, or of one below it; none where it names no place.
std::optional<bool> isGoalHere(const std::string& quest);
