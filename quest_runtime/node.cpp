/*
 * Carries a node of a quest from state to state and decides what follows. `setState` does the full
 * change: it enters the state, runs its actions, tells the quest and goes on to an ending or to
 * the next nodes, while `enter` changes only the state and whether the conditions listen.
 * Conditions lead back here through `followConditions`, which sets the node true or, if it lapses,
 * active again.
 */
#include "quest_runtime/node.h"

#include <algorithm>

#include "quest_runtime/journal.h"

namespace QuestRuntime {

void Node::setState(NodeState state, Inform inform) {
  if (state == state_) return;
  if (inform == Inform::No || !quest_ || !quest_->journal()) return enter(state);
  quest_->change([&] {
    enter(state);
    runAll(actions.find(state), *quest_);
    quest_->tell(kStateChanged, id, textOf(state));
    // The actions and messages above may have ended the quest or moved this node on. Then its
    // followers are no longer due from here.
    if (quest_->isRunning() && state_ == state) goOn();
  });
}

void Node::enter(NodeState state) {
  const bool wasWatching = isWatching();
  state_ = state;
  // A lapsing node goes on watching once it is true, so its conditions are neither stopped nor
  // made to forget.
  if (wasWatching && isWatching() && state == NodeState::True) return;
  if (wasWatching) stopConditions();
  if (!isWatching()) return;
  for (const auto& condition : conditions) condition->forget();
  if (quest_ && quest_->isListening_) startConditions();
}

void Node::restore(NodeState state, const std::vector<int>& met) {
  // Has to come first, because entering a watching state makes the conditions forget. Places
  // beyond the present conditions are skipped.
  enter(state);
  for (const int place : met) {
    if (place >= 0 && place < std::ssize(conditions)) conditions[place]->met_ = true;
  }
}

// What follows from the state that the node has just reached.
void Node::goOn() {
  if (state_ == NodeState::Active) return quest_->judge(*this);
  if (state_ != NodeState::True) return;

  if (ends) {
    quest_->setState(*ends);
  } else {
    for (const std::string& id : followers()) {
      Node* follower = quest_->node(id);
      // Only inactive followers are started, so a node that is already active or true isn't set
      // back.
      if (follower && follower->state() == NodeState::Inactive) follower->setState(NodeState::Active);
    }
  }
  // Uses `enter`, so the return to active runs no actions and sends no message. The state is
  // checked again because the followers may have changed it.
  if (repeat && quest_->isRunning() && state_ == NodeState::True) enter(NodeState::Active);
}

std::vector<std::string> Node::followers() const {
  // A given list wins even when it is empty, which means that nothing follows.
  if (next) return *next;
  if (byCode || ends || !quest_) return {};
  const std::vector<Node>& nodes = quest_->nodes;
  // The pointer arithmetic needs this node to stand in the quest's own vector. From the second of
  // five nodes the search starts at the third and passes over those set by code.
  const auto follower = std::find_if(nodes.begin() + (this - nodes.data()) + 1, nodes.end(),
                                     [](const Node& node) { return !node.byCode; });
  if (follower == nodes.end()) return {};
  return {follower->id};
}

int Node::metConditions() const {
  return static_cast<int>(
      std::count_if(conditions.begin(), conditions.end(), [](const auto& condition) { return condition->isMet(); }));
}

bool Node::isSatisfied() const {
  // Without conditions a node is satisfied at once, unless code alone sets its state.
  if (conditions.empty()) return !byCode;
  const int met = metConditions();
  return when == When::Any ? met > 0 : met == std::ssize(conditions);
}

void Node::followConditions() {
  const auto due = [this] { return isSatisfied() ? NodeState::True : NodeState::Active; };
  if (!isWatching() || due() == state_) return;
  // News of a change may still be on its way to a condition.
  for (const auto& condition : conditions)
    guarded("look of a quest condition", condition.get(), [&] { condition->compare(); });
  // Worked out anew after the conditions have looked again. If it now equals the present state,
  // `setState` does nothing.
  setState(due());
}

void Node::startConditions() {
  for (const auto& condition : conditions) condition->begin(*quest_, *this);
}

void Node::stopConditions() {
  for (const auto& condition : conditions) condition->end();
}

}  // namespace QuestRuntime
