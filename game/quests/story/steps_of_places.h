#pragma once

#include <optional>
#include <set>
#include <string>

#include "game/core/scene_name.h"

namespace QuestRuntime {
class Quest;
}

// Where a quest goes on, as its file says; none where that is anywhere. Of several steps that he can take now, the last
// counts, as in the tracker.
std::optional<SceneName> placeOf(const QuestRuntime::Quest& quest);
// Those of all his tasks together.
const std::set<SceneName>& placesOfTasks();

// Whether it goes on in this place, or in one below it; none where it goes on anywhere.
std::optional<bool> goesOnHere(const std::string& quest);
