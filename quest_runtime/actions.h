#pragma once

#include <optional>

#include "quest_runtime/node.h"

// What quests of every game do.
namespace QuestRuntime {

// Sends a message, with the quest's journal as its sender.
class MessageAction : public Action {
 public:
  void run(Quest& quest) override;
  // Cuts up a composite text, so that code finds "BlockScene" and its parameter.
  void prepare(const Quest& quest, const Fault& fault) override;

  std::string message;
  std::string parameter;
  std::optional<Value> value;
  std::string to;
  FIELDS(message, parameter, value, to)
};

// Shows its contents to the player.
class AlertAction : public Action {
 public:
  void run(Quest& quest) override;

  Contents contents;
  FIELDS(contents)
};

ENUM(CounterOperation, Add, Set)

// Changes a counter of the quest.
class CounterAction : public Action {
 public:
  void run(Quest& quest) override;
  void prepare(const Quest& quest, const Fault& fault) override;

  std::string counter;
  CounterOperation change = CounterOperation::Add;
  Number value;
  FIELDS(counter, change, value)
};

// Sets the state of a node of the quest. So a road can be walked again.
class NodeStateAction : public Action {
 public:
  void run(Quest& quest) override;
  void prepare(const Quest& quest, const Fault& fault) override;

  std::string node;
  std::optional<NodeState> state;
  FIELDS(node, state)
};

// Sets the state of this quest, or of another one in its journal.
class QuestStateAction : public Action {
 public:
  void run(Quest& running) override;
  void prepare(const Quest& running, const Fault& fault) override;

  std::string quest;  // empty for this one
  std::optional<QuestState> state;
  FIELDS(quest, state)
};

}  // namespace QuestRuntime
