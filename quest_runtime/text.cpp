/*
 * Resolves what quests say: terms into texts, tags and counters into values, and filled texts into
 * numbers. `Number::in` and `Text::filled` both go through `filled`, so they know the same names.
 */
#include "quest_runtime/text.h"

#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "quest_runtime/quest.h"

namespace QuestRuntime {

namespace {

// "{counter.Bamboo}", "{max.Bamboo}" or "{left.Bamboo}", braces included.
std::optional<std::string> counterText(std::string_view key, const Quest& quest) {
  for (const std::string_view kind : {"{counter.", "{max.", "{left."}) {
    if (!key.starts_with(kind)) continue;
    // Cuts off the kind and the closing brace: "{max.Bamboo}" has 12 characters, less 5 and 1
    // leaves the 6 of "Bamboo".
    const Counter* counter = quest.counter(key.substr(kind.size(), key.size() - kind.size() - 1));
    if (!counter) break;
    // With a maximum of 5 and a value of 2 this says 3.
    if (kind == "{left.") return toText(counter->max - counter->value());
    return toText(kind == "{max." ? counter->max : counter->value());
  }
  return std::nullopt;
}

}  // namespace

std::string filled(std::string_view text, const Quest& quest) {
  std::string result;
  while (true) {
    const auto open = text.find('{');
    const auto close = text.find('}', open);
    if (open == text.npos || close == text.npos) return result.append(text);

    result.append(text.substr(0, open));
    text.remove_prefix(open);
    const std::string key(text.substr(0, close - open + 1));
    // Tags are stored with their braces, and they win over counters.
    const std::string* tag = quest.tags.find(key);
    const auto value = tag ? *tag : counterText(key, quest);
    // What stands for nothing may still hold something after its first brace.
    result.append(value ? *value : "{");
    // Values go straight into the result and aren't filled again. For "{a {item}}" the key "{a
    // {item}" is unknown, so only its first brace is passed over, and "{item}" is found in the
    // next round.
    text.remove_prefix(value ? key.size() : 1);
  }
}

std::string Text::raw() const {
  return text.empty() ? localisation().textOrTerm(term) : text;
}

Number::Number(int number) : text_(toText(number)) {}

int Number::in(const Quest& quest) const {
  const std::string text = filled(text_, quest);
  if (const auto number = fromText<int>(text)) return *number;
  logError("the quest {} needs a whole number, not \"{}\"", quest.id, text);
  return 0;
}

}  // namespace QuestRuntime
