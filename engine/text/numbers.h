#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

// Numbers and flags as text and back, always in the run's one culture, en-US, whatever the device says.

// What a text that should have held a value raises.
struct TextError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::string toText(float value);   // at most 7 significant digits: "0.1", "1E-05", "1.234568E+07"
std::string toText(double value);  // at most 15 significant digits
std::string toText(bool value);    // "True" or "False"

template <std::integral T>
std::string toText(T value) {
  return std::to_string(value);
}

// The fewest digits that read back as exactly the same number; records use it.
std::string shortestText(float value);
std::string shortestText(double value);

// The value that a text holds, or none. Blanks around it and any case of "true" are accepted.
// For flags, 32- and 64-bit integers, float and double.
template <class T>
std::optional<T> fromText(std::string_view text);
template <>
std::optional<bool> fromText(std::string_view text);
template <>
std::optional<int32_t> fromText(std::string_view text);
template <>
std::optional<uint32_t> fromText(std::string_view text);
template <>
std::optional<int64_t> fromText(std::string_view text);
template <>
std::optional<uint64_t> fromText(std::string_view text);
template <>
std::optional<float> fromText(std::string_view text);
template <>
std::optional<double> fromText(std::string_view text);

// The same for callers that can't go on without the value.
template <class T>
T valueOf(std::string_view text) {
  if (auto value = fromText<T>(text)) return *value;
  throw TextError("\"" + std::string(text) + "\" is not a value of the expected kind");
}
