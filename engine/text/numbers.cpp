/*
 * Converts numbers and flags to text and back without using the device's locale. Writing sorts out
 * NaN and infinity first and leaves finite numbers to DecimalDigits; toText and shortestText
 * differ in the digits kept, the limit for plain notation and the word for infinity. Reading trims
 * the text, drops a leading plus and demands that from_chars uses up all the rest, so that
 * trailing characters make the whole text unreadable.
 */
#include "engine/text/numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/text/decimal_digits.h"
#include "engine/text/strings.h"

namespace {

constexpr int kShortestFixedPoint = 15;

template <class T>
std::string generalText(T value, int significant, int largestFixedPoint, const char* infinity) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return (value < 0 ? "-" : "") + std::string(infinity);
  return DecimalDigits::of(value, significant).text(largestFixedPoint);
}

// from_chars knows no leading "+".
bool dropPlus(std::string_view& text) {
  if (!text.starts_with('+')) return true;
  text.remove_prefix(1);
  // With the plus gone, "+-5" would otherwise read as -5. "++5" needs no test, as from_chars stops
  // at the second plus.
  return !text.starts_with('-');
}

template <class T>
std::optional<T> wholeNumber(std::string_view text) {
  text = trimmed(text);
  if (!dropPlus(text)) return {};
  T value;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // A number outside the range of T is refused rather than clipped: 300 digits, or "-1" for an
  // unsigned type, give none. An empty text fails here too.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

template <class T>
std::optional<T> realNumber(std::string_view text) {
  text = trimmed(text);
  if (!dropPlus(text)) return {};
  std::string plain(text);
  std::erase(plain, ',');  // groups of thousands

  // Any number that is too large or too small for T still reads, as infinity or zero.
  long double wide;
  T value;
  const char* last = plain.data() + plain.size();
  auto result = std::from_chars(plain.data(), last, value);
  if (result.ec == std::errc::result_out_of_range) {
    result = std::from_chars(plain.data(), last, wide);
    value = static_cast<T>(wide);
  }
  // from_chars also knows "inf", "infinity" and "nan" in any case, so the words written by toText
  // and shortestText can be read back.
  if (result.ec != std::errc() || result.ptr != last) return {};
  return value;
}

}  // namespace

std::string toText(float value) {
  // The 7 serves twice, as the digits kept and as the largest point written without an exponent:
  // 12345678 has point 8 and becomes "1.234568E+07".
  return generalText(value, kFloatDigits, kFloatDigits, "Infinity");
}

std::string toText(double value) {
  return generalText(value, kDoubleDigits, kDoubleDigits, "Infinity");
}

std::string toText(bool value) {
  return value ? "True" : "False";
}

std::string shortestText(float value) {
  // The float must not be widened to double first: the shortest digits for 0.1f are "0.1", but the
  // same value as a double needs many more.
  return generalText(value, DecimalDigits::kShortest, kShortestFixedPoint, "INF");
}

std::string shortestText(double value) {
  return generalText(value, DecimalDigits::kShortest, kShortestFixedPoint, "INF");
}

template <>
std::optional<bool> fromText(std::string_view text) {
  text = trimmed(text);
  if (equalsIgnoringCase(text, "true")) return true;
  if (equalsIgnoringCase(text, "false")) return false;
  return {};
}

template <>
std::optional<int32_t> fromText(std::string_view text) {
  return wholeNumber<int32_t>(text);
}

template <>
std::optional<uint32_t> fromText(std::string_view text) {
  return wholeNumber<uint32_t>(text);
}

template <>
std::optional<int64_t> fromText(std::string_view text) {
  return wholeNumber<int64_t>(text);
}

template <>
std::optional<uint64_t> fromText(std::string_view text) {
  return wholeNumber<uint64_t>(text);
}

template <>
std::optional<float> fromText(std::string_view text) {
  return realNumber<float>(text);
}

template <>
std::optional<double> fromText(std::string_view text) {
  return realNumber<double>(text);
}
