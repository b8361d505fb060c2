#pragma once

#include "quest_runtime/quest.h"

namespace QuestRuntime {

struct CounterProgress {
  int value = 0;
  int max = 0;
  FIELDS(value, max)
};

// Begins the tags for what has counted once. Whoever begins the quest anew counts it again.
constexpr const char* kCountedTag = "Counted ";

// How far a quest has come, as a saved game keeps it.
struct Progress {
  QuestState state = QuestState::WaitingToStart;
  Dictionary<std::string, NodeState> nodes;       // those that have begun, by id
  Dictionary<std::string, std::vector<int>> met;  // places of the conditions that active nodes have seen met
  Dictionary<std::string, CounterProgress> counters;
  Dictionary<std::string, std::string> tags;
  FIELDS(state, nodes, met, counters, tags)
  REQUIRED(state, nodes)
};

Progress progressOf(const Quest& quest);

// Without actions and messages. A quest that has lost the node where it stood begins again; what it counted stays.
void apply(const Progress& progress, Quest& quest);

}  // namespace QuestRuntime
