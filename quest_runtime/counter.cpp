/*
 * Keeps a quest's count within its limits and turns messages that match its entries into changes,
 * which pass through setValue so that the quest tells of each real one.
 */
#include "quest_runtime/counter.h"

#include <algorithm>

#include "quest_runtime/journal.h"

namespace QuestRuntime {

bool CounterMessage::matches(const Message& heard, const Quest& quest) const {
  return heard.text == filled(message, quest) && (parameter.empty() || heard.parameter == filled(parameter, quest));
}

void Counter::setValue(int value) {
  // With limits 0 and 10, 12 becomes 10 and -3 becomes 0. Should max lie below min, min wins.
  value = std::max(min, std::min(value, max));
  if (value == value_) return;
  value_ = value;
  if (quest_) quest_->tell(kCounterChanged, name, value_);
}

void Counter::restore(int value, int maximum) {
  max = maximum;
  value_ = std::max(min, std::min(value, max));
}

void Counter::add(int amount) {
  // A sum beyond the whole numbers stops at their end.
  const std::int64_t sum = std::int64_t{value_} + amount;
  setValue(static_cast<int>(
      std::clamp<std::int64_t>(sum, std::numeric_limits<int>::min(), std::numeric_limits<int>::max())));
}

void Counter::hear(const Message& message) {
  for (std::size_t place = 0; place < messages.size(); ++place) {
    const CounterMessage& entry = messages[place];
    if (!entry.matches(message, *quest_)) continue;
    const auto value = message.number();
    if (entry.change == CounterChange::Add) {
      add(entry.amount);
    } else if (!value) {
      // When the message has no number, AddValue and SetValue both count one.
      add(1);
    } else if (entry.change == CounterChange::AddValue) {
      add(*value);
    } else {
      setValue(*value);
    }
  }
}

}  // namespace QuestRuntime
