#pragma once

#include <functional>

#include "quest_runtime/contents.h"

namespace QuestRuntime {

// Shows contents below each other in a column. A button calls `press` with its place among the buttons.
void showContents(Object& column, const Contents& contents, const Quest* quest, Component& owner,
                  const std::function<void(int)>& press);

}  // namespace QuestRuntime
