#pragma once

#include <limits>

#include "quest_runtime/messages.h"
#include "quest_runtime/text.h"

namespace QuestRuntime {

ENUM(CounterChange, Add, AddValue, SetValue)

// A message that changes a counter. Its texts may hold tags of the quest.
struct CounterMessage {
  bool matches(const Message& message, const Quest& quest) const;

  std::string message;
  std::string parameter;  // empty for any
  CounterChange change = CounterChange::Add;
  int amount = 1;
  FIELDS(message, parameter, change, amount)
};

// Something that a quest counts: bamboo cut, raiders beaten, seconds left.
class Counter {
 public:
  // What a counter has whose quest file forgot to say how far it goes.
  static constexpr int kNoMaximum = std::numeric_limits<int>::min();

  int value() const { return value_; }
  // Keeps within `min` and `max`, and tells everybody when the value really changes.
  void setValue(int value);
  void add(int amount);

  // Silently, as a saved game has it.
  void restore(int value, int maximum);
  // Back to the value with which its quest begins.
  void reset() { setValue(first); }

  std::string name;
  int first = 0;  // "value" in a quest file
  int min = 0;
  int max = kNoMaximum;
  std::vector<CounterMessage> messages;

  template <class Described>
  static void describeFields(Described& description) {
    description.field("name", &Counter::name);
    description.field("value", &Counter::first);
    description.field("min", &Counter::min);
    description.field("max", &Counter::max);
    description.field("messages", &Counter::messages);
  }

 private:
  friend class Quest;
  friend struct Description;

  void hear(const Message& message);

  int value_ = 0;
  Quest* quest_ = nullptr;
};

}  // namespace QuestRuntime
