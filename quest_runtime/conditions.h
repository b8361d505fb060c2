#pragma once

#include <optional>

#include "quest_runtime/node.h"

// What quests of every game wait for.
namespace QuestRuntime {

class Journal;

ENUM(CountMode, AtLeast, AtMost)

// Met when such a message arrives. Empty fields match all; texts may hold tags of the quest.
class MessageCondition : public Condition {
 public:
  bool isEvent() const override { return true; }
  void prepare(const Quest& quest, const Fault& fault) override;

  std::string message;
  std::string parameter;
  std::optional<Value> value;  // the message's first, as text or as number
  std::string from;            // name of the sending object
  std::string to;
  FIELDS(message, parameter, value, from, to)

 protected:
  void start(Quest& quest, Node& node) override;
  void OnMessage(const Message& heard) override;
  bool matches(const Message& heard) const;
};

// Met while a counter of the quest is at a value, its maximum if none is given, or beyond it.
class CounterCondition : public Condition {
 public:
  void prepare(const Quest& quest, const Fault& fault) override;

  std::string counter;
  CountMode mode = CountMode::AtLeast;
  Number value;
  FIELDS(counter, mode, value)

 protected:
  void start(Quest& quest, Node& node) override;
  void OnMessage(const Message&) override { compare(); }

 private:
  void compare() override;
};

// Met while a node of the quest is in a state. So two roads can meet.
class NodeStateCondition : public Condition {
 public:
  void prepare(const Quest& quest, const Fault& fault) override;

  std::string node;
  NodeState state = NodeState::True;
  FIELDS(node, state)

 protected:
  void start(Quest& quest, Node& waiting) override;
  void OnMessage(const Message&) override { compare(); }

 private:
  void compare() override;
};

// Met while a quest of the journal is in a state. One that is missing counts as waiting to start.
class QuestStateCondition : public Condition {
 public:
  std::string quest;
  QuestState state = QuestState::Successful;
  FIELDS(quest, state)

 protected:
  void start(Quest& waiting, Node& node) override;
  void stop() override;
  void OnMessage(const Message&) override { compare(); }

 private:
  void compare() override;

  Ref<Journal> journal_;
};

// Met when a counter has run down to its minimum; it loses 1 in each second of game time.
class TimerCondition : public Condition {
 public:
  bool isEvent() const override { return true; }
  void prepare(const Quest& quest, const Fault& fault) override;

  std::string counter;
  FIELDS(counter)

 protected:
  void start(Quest& quest, Node& node) override;
  void stop() override { ++round_; }

 private:
  void countDown();
  void awaitSecond();

  double due_ = 0;
  int round_ = 0;  // calls that were made before the last start are void
};

// Never met: only code or an action moves the node on.
class ManualCondition : public Condition {
 protected:
  void start(Quest&, Node&) override {}
};

}  // namespace QuestRuntime
