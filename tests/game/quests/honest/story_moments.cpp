/*
 * Leads a quest through its steps in a journal that sleeps, and notes for each step what the
 * player's journal would hold on coming to it. momentsOf() passes one active step after another,
 * while enterStep() and passStep() change nothing but the quest's own nodes and counters. The
 * player's journal loses the quest at the beginning and doesn't get it back.
 */
#include "tests/game/quests/honest/story_moments.h"

#include <nlohmann/json.hpp>
#include <set>

#include "engine/core/scene.h"
#include "game/core/player/player_quests.h"
#include "quest_runtime/actions.h"
#include "quest_runtime/conditions.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

namespace {

using QuestRuntime::Inform, QuestRuntime::NodeState;

// Of all that a step does, only what changes the quest itself.
void enterStep(QuestRuntime::Node& node, NodeState state) {
  node.setState(state, Inform::No);
  const auto* actions = node.actions.find(state);
  if (!actions) return;
  for (const auto& action : *actions) {
    if (const auto* change = action.as<QuestRuntime::NodeStateAction>())
      node.quest().node(change->node)->setState(*change->state, Inform::No);
    if (const auto* count = action.as<QuestRuntime::CounterAction>())
      const_cast<QuestRuntime::CounterAction*>(count)->run(node.quest());
  }
}

// What it has waited for beside the road is done, too.
void passStep(QuestRuntime::Node& node) {
  for (const auto& condition : node.conditions) {
    const auto* beside = condition.as<QuestRuntime::NodeStateCondition>();
    if (beside && beside->state == NodeState::True) enterStep(*node.quest().node(beside->node), NodeState::True);
  }
  enterStep(node, NodeState::True);
}

}  // namespace

std::vector<StoryMoment> momentsOf(const std::string& id) {
  // Both traces have to go before the record is taken, as the quest's own entry is appended to it
  // for each moment.
  playerJournal()->remove(id);
  std::erase(playerJournal()->deletedIds(), id);
  const auto soFar = nlohmann::json::parse(playerJournal()->record());

  // A journal that never wakes runs nothing.
  Object& asleep = createObject("Sketch");
  asleep.setActive(false);
  auto& sketch = asleep.add<QuestRuntime::Journal>();
  QuestRuntime::Quest& quest = *sketch.add(QuestRuntime::findQuest(id));
  quest.setState(QuestRuntime::QuestState::Active, Inform::No);
  for (const std::string& first : quest.firstNodes()) enterStep(*quest.node(first), NodeState::Active);

  std::vector<StoryMoment> moments;
  std::set<std::string> seen;
  // The first node only lets the loop begin; next is chosen anew before anything is passed.
  for (QuestRuntime::Node* next = &quest.nodes.front(); next;) {
    auto journal = soFar;
    const auto own = nlohmann::json::parse(sketch.record());
    for (const char* list : {"staticQuestIds", "staticQuestData"}) journal[list].push_back(own[list].front());

    next = nullptr;
    for (QuestRuntime::Node& node : quest.nodes) {
      if (node.state() != NodeState::Active || node.repeat) continue;
      // Steps that are active together share one journal: if A leads to B and C, both are noted
      // with B and C active.
      if (seen.insert(node.id).second) moments.push_back({id, node.id, journal.dump()});
      // A step that ends the quest or has no followers is noted but never passed. Once only such
      // steps remain, the loop is over.
      if (!next && !node.ends && !node.followers().empty()) next = &node;
    }
    if (!next) break;
    passStep(*next);
    for (const std::string& follower : next->followers()) {
      QuestRuntime::Node* node = quest.node(follower);
      // Steps already noted aren't entered again, or followers that lead back would go round in a
      // circle.
      if (node && node->state() == NodeState::Inactive && !seen.contains(follower)) enterStep(*node, NodeState::Active);
    }
  }
  destroyNow(&asleep);
  return moments;
}
