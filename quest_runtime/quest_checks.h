#pragma once

#include <vector>

#include "quest_runtime/quest.h"

class ContentReader;
struct ContentValue;

namespace QuestRuntime {

// A condition, an action or a content with the line of the file that it stands in.
struct WrittenPart {
  Ref<Referable> part;
  int line;
};

// Looks for what would leave the player stuck: names of nothing, roads that lead nowhere, nodes that nobody reaches.
// Each fault is told with its line.
void checkQuest(ContentReader& reader, Quest& quest, const ContentValue& from, const std::vector<WrittenPart>& parts);

}  // namespace QuestRuntime
