/*
 * Runs the watch of a condition between begin and end: the subclass reports through setMet, and a
 * real change makes the quest judge the waiting node.
 */
#include "quest_runtime/condition.h"

#include <algorithm>

#include "quest_runtime/quest.h"

namespace QuestRuntime {

std::optional<MessageListener::Rank> Condition::rank() const {
  if (!node_) return std::nullopt;
  const std::vector<Node>& nodes = quest_->nodes;
  auto rank = quest_->rank();
  rank->node =
      static_cast<int>(std::ranges::find(nodes, node_, [](const Node& node) { return &node; }) - nodes.begin());
  return rank;
}

void Condition::begin(Quest& quest, Node& node) {
  end();
  quest_ = &quest;
  node_ = &node;
  if (!isEvent()) met_ = false;
  guarded("start of a quest condition", this, [&] { start(quest, node); });
}

void Condition::end() {
  if (!node_) return;
  guarded("stop of a quest condition", this, [&] { stop(); });
  unlisten(this);
  node_ = nullptr;
}

void Condition::setMet(bool met) {
  // A repeated report changes nothing, one that comes after end is ignored, and an event can't be
  // taken back.
  if (met == met_ || !node_ || (isEvent() && !met)) return;
  met_ = met;
  quest_->judge(*node_);
}

}  // namespace QuestRuntime
