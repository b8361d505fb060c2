#pragma once

#include <optional>
#include <set>
#include <string>

#include "game/core/scene_name.h"

namespace QuestRuntime {
class Quest;
}

// Where the steps of a quest go on that he can take now, as its file says; empty where that is anywhere.
std::set<SceneName> placesOf(const QuestRuntime::Quest& quest);
// Those of all his tasks together.
const std::set<SceneName>& placesOfTasks();

// Whether it goes on in this place, or in one below it; none where it goes on anywhere.
std::optional<bool> goesOnHere(const std::string& quest);
