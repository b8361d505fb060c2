#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/text/numbers.h"

// One value for a placeholder: a number keeps its kind, so that "{0:00}" can work on it; all else is text.
class FormatValue {
 public:
  template <std::integral T>
  FormatValue(T value) : value_(static_cast<int64_t>(value)) {}
  FormatValue(bool value) : value_(toText(value)) {}
  FormatValue(float value) : value_(value) {}
  FormatValue(double value) : value_(value) {}
  FormatValue(std::string value) : value_(std::move(value)) {}
  FormatValue(std::string_view value) : value_(std::string(value)) {}
  FormatValue(const char* value) : value_(std::string(value)) {}

  // In the given form: "D2", "N2", "P0", "F1", or digits such as "00", "0.#" and "0.00". Empty: the plain text.
  std::string text(std::string_view form) const;

 private:
  std::variant<int64_t, float, double, std::string> value_;
};

// Replaces "{0}", "{1:00}" and their like by the values. Anything else, a stray "{" of a player's name or a
// placeholder without a value included, stays as it stands.
std::string formatText(std::string_view pattern, const std::vector<FormatValue>& values);

template <class... Values>
std::string formatText(std::string_view pattern, const Values&... values) {
  return formatText(pattern, std::vector<FormatValue>{FormatValue(values)...});
}

// One number in a form such as "0.#" or "N2".
inline std::string formatNumber(const FormatValue& value, std::string_view form) {
  return value.text(form);
}
