/*
 * Takes a number apart into a sign, decimal digits and the place of the point, so that rounding
 * and writing work on digits instead of binary fractions. The value is 0.digits times ten to the
 * power of point: 12.5 is "125" with point 2, 0.05 is "5" with point -1. Zero has no digits and no
 * sign. roundTo changes the digits in place, so it comes before wholePart, fraction or text.
 */
#include "engine/text/decimal_digits.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

namespace {

constexpr int kSmallestFixedPoint = -3;  // 0.0001 is written out, 0.00001 as 1E-05

template <class T>
DecimalDigits takeApart(T value, int significant) {
  char buffer[64];
  const auto end =
      significant == DecimalDigits::kShortest
          ? std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific)
          : std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific, significant - 1);

  DecimalDigits result;
  const char* at = buffer;
  if (*at == '-') {
    result.negative = true;
    ++at;
  }
  for (; *at != 'e'; ++at) {
    if (*at != '.') result.digits += *at;
  }
  if (*++at == '+') ++at;
  std::from_chars(at, end.ptr, result.point);
  // The exponent counts from behind the first digit, point from before it: 1.25e+01 gives 2.
  ++result.point;

  result.digits.erase(result.digits.find_last_not_of('0') + 1);
  if (result.digits.empty()) result = {};
  return result;
}

}  // namespace

DecimalDigits DecimalDigits::of(float value, int significant) {
  return takeApart(value, significant);
}

DecimalDigits DecimalDigits::of(double value, int significant) {
  return takeApart(value, significant);
}

DecimalDigits DecimalDigits::of(int64_t value) {
  DecimalDigits result;
  result.digits = std::to_string(value);
  result.negative = value < 0;
  // The sign is cut from the text, as the smallest int64_t has no positive counterpart.
  if (result.negative) result.digits.erase(0, 1);
  result.point = static_cast<int>(result.digits.size());
  if (value == 0) result = {};
  return result;
}

void DecimalDigits::roundTo(int places) {
  const int kept = point + places;
  if (kept >= static_cast<int>(digits.size())) return;

  // With kept below 0 the first dropped place is a zero before the digits, so nothing rounds up.
  // 0.07 to one place has kept 0, and its 7 makes 0.1.
  const bool up = kept >= 0 && digits[kept] >= '5';
  digits.resize(std::max(kept, 0));
  if (up) {
    // 9s roll over to the next digit, and 9.99 to 10.
    while (!digits.empty() && digits.back() == '9') digits.pop_back();
    if (digits.empty()) {
      digits = "1";
      ++point;
    } else {
      ++digits.back();
    }
  }
  digits.erase(digits.find_last_not_of('0') + 1);
  if (digits.empty()) *this = {};
}

std::string DecimalDigits::wholePart() const {
  if (point <= 0) return "";
  std::string whole = digits.substr(0, point);
  // Fills up large numbers: "12" with point 4 is 1200.
  whole.resize(point, '0');
  return whole;
}

std::string DecimalDigits::fraction(int atLeast) const {
  std::string places;
  if (point < 0) places.assign(-point, '0');
  if (point < static_cast<int>(digits.size())) places += digits.substr(std::max(point, 0));
  if (static_cast<int>(places.size()) < atLeast) places.resize(atLeast, '0');
  return places;
}

std::string DecimalDigits::text(int largestFixedPoint) const {
  if (digits.empty()) return "0";
  const char* sign = negative ? "-" : "";
  if (point < kSmallestFixedPoint || point > largestFixedPoint) {
    // One digit stands before the point here, so 0.00001, with point -4, gets the exponent -5.
    const int exponent = point - 1;
    const std::string rest = digits.size() > 1 ? "." + digits.substr(1) : "";
    return fmt::format("{}{}{}E{}{:02}", sign, digits[0], rest, exponent < 0 ? '-' : '+', std::abs(exponent));
  }
  const std::string whole = wholePart();
  const std::string places = fraction();
  return sign + (whole.empty() ? "0" : whole) + (places.empty() ? "" : "." + places);
}
