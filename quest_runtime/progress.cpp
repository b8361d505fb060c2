/*
 * Takes down how far a quest has come and puts it back into a quest that may have other content by
 * then. Nodes are matched by id and counters by name; saved entries that the quest no longer has
 * are skipped.
 */
#include "quest_runtime/progress.h"

#include <algorithm>

namespace QuestRuntime {

Progress progressOf(const Quest& quest) {
  Progress progress;
  progress.state = quest.state();
  progress.tags = quest.tags;
  for (const Counter& counter : quest.counters) progress.counters[counter.name] = {counter.value(), counter.max};
  for (const Node& node : quest.nodes) {
    if (node.state() == NodeState::Inactive) continue;
    progress.nodes[node.id] = node.state();
    if (!node.isWatching() || node.metConditions() == 0) continue;
    for (std::size_t place = 0; place < node.conditions.size(); ++place) {
      if (node.conditions[place]->isMet()) progress.met[node.id].push_back(static_cast<int>(place));
    }
  }
  return progress;
}

void apply(const Progress& progress, Quest& quest) {
  // Tags that the quest has gained since then stay.
  for (const auto& [name, value] : progress.tags) quest.tags[name] = value;
  for (const auto& [name, saved] : progress.counters) {
    if (Counter* counter = quest.counter(name)) counter->restore(saved.value, saved.max);
  }

  // If node "B" was active and is gone, and no other saved active node is found, all nodes go back
  // to Inactive. One active node that is still there prevents this.
  bool isLost = false, stands = false;
  for (const auto& [id, state] : progress.nodes) {
    Node* node = quest.node(id);
    (node ? stands : isLost) |= state == NodeState::Active;
    if (!node) continue;
    const std::vector<int>* met = progress.met.find(id);
    node->restore(state, met ? *met : std::vector<int>());
  }
  if (isLost && !stands) {
    for (Node& node : quest.nodes) node.restore(NodeState::Inactive, {});
  }
  // The state comes last, since entering it may start the conditions of nodes, which have to be
  // restored by then.
  quest.setState(progress.state, Inform::No);
}

}  // namespace QuestRuntime
