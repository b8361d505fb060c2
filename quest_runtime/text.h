#pragma once

#include <string>
#include <string_view>

#include "engine/core/reflection.h"

namespace QuestRuntime {

class Quest;

// Replaces what a text says about a quest: its tags ("{item}"), its counters ("{counter.Bamboo}", "{max.Bamboo}",
// and "{left.Bamboo}" for the difference). Anything else in braces stays.
std::string filled(std::string_view text, const Quest& quest);

// What a quest says: a localisation term, or a text of its own, which then wins.
struct Text {
  Text() = default;
  explicit(false) Text(std::string localisationTerm) : term(std::move(localisationTerm)) {}
  explicit(false) Text(const char* localisationTerm) : term(localisationTerm) {}

  bool empty() const { return term.empty() && text.empty(); }
  // In the current language; the term itself where it has no translation.
  std::string raw() const;
  std::string filled(const Quest& quest) const { return QuestRuntime::filled(raw(), quest); }

  std::string term;
  std::string text;
  FIELDS(term, text)
};

// A whole number, or a text that is one once it is filled: "{max.CountMade}".
class Number {
 public:
  Number() = default;
  explicit(false) Number(int number);
  explicit(false) Number(std::string text) : text_(std::move(text)) {}

  bool isGiven() const { return !text_.empty(); }
  const std::string& text() const { return text_; }
  // 0, with an error in the log, where the text is no number.
  int in(const Quest& quest) const;

 private:
  std::string text_;
};

}  // namespace QuestRuntime
