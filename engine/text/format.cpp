/*
 * Writes numbers in a given form and fills placeholders such as "{0:00}" in a pattern. formatText
 * copies the pattern up to a brace, lets placeholderAt read what stands there and asks the chosen
 * FormatValue for its text. Formatted numbers go through DecimalDigits, so that rounding and
 * shifting the point work on decimal digits; inForm then picks the standard or the drawn form.
 * placeholderAt checks the form beforehand, so a placeholder with an unknown one remains in the
 * result.
 */
#include "engine/text/format.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "engine/text/decimal_digits.h"

namespace {

constexpr int kDefaultPlaces = 2;

std::string padded(std::string whole, int digits) {
  const int missing = digits - static_cast<int>(whole.size());
  return missing > 0 ? std::string(missing, '0') + whole : whole;
}

std::string grouped(std::string whole) {
  // Works from the right, so that an inserted comma doesn't shift the places still to come:
  // "1234567" becomes "1234,567", then "1,234,567". Stopping above 0 avoids a leading comma.
  for (int at = static_cast<int>(whole.size()) - 3; at > 0; at -= 3) whole.insert(at, ",");
  return whole;
}

std::string signedText(const DecimalDigits& number, const std::string& whole, const std::string& places) {
  return (number.negative ? "-" : "") + whole + (places.empty() ? "" : "." + places);
}

// Forms of one letter and a count: D2, F1, N2, P0.
std::string inStandardForm(DecimalDigits number, char letter, int count) {
  if (letter == 'D') return signedText(number, padded(number.wholePart(), std::max(count, 1)), "");
  // Moving the point by two multiplies by 100 without any arithmetic on the value: 0.256 has the
  // digits 256 and point 0, with point 2 it reads 25.6, and P0 makes it "26%".
  if (letter == 'P' && !number.digits.empty()) number.point += 2;
  const int places = count < 0 ? kDefaultPlaces : count;
  // Rounding must come before the whole part is taken, since it can carry over: 9.96 in F1 becomes
  // 10.0.
  number.roundTo(places);
  const std::string whole = padded(number.wholePart(), 1);
  return signedText(number, letter == 'F' ? whole : grouped(whole), number.fraction(places)) +
         (letter == 'P' ? "%" : "");
}

// Forms that draw the digits: "0" is always shown, "#" only if it counts.
std::string inDrawnForm(DecimalDigits number, std::string_view form) {
  const size_t point = std::min(form.find('.'), form.size());
  const std::string_view whole = form.substr(0, point);
  const std::string_view places = form.substr(point);
  // Zeros before the point set the least number of whole digits, so "00" turns 7 into "07". A "#"
  // there has no effect.
  const auto zeros = static_cast<int>(std::ranges::count(whole, '0'));
  const auto shownPlaces = static_cast<int>(std::ranges::count(places, '0'));
  // Both signs allow a place, but only "0" forces one: "0.0#" writes 1.256 as "1.26" and 2 as
  // "2.0".
  number.roundTo(shownPlaces + static_cast<int>(std::ranges::count(places, '#')));
  return signedText(number, padded(number.wholePart(), zeros), number.fraction(shownPlaces));
}

bool isStandardForm(std::string_view form) {
  // The form must not be empty, because its first letter is read at once; the callers see to that.
  // Three characters at most keep the count at 99 or below.
  return std::string_view("DdFfNnPp").find(form[0]) != std::string_view::npos && form.size() <= 3 &&
         std::all_of(form.begin() + 1, form.end(), [](char c) { return c >= '0' && c <= '9'; });
}

bool isDrawnForm(std::string_view form) {
  return form.find_first_not_of("0#.") == std::string_view::npos;
}

std::string inForm(const DecimalDigits& number, std::string_view form) {
  if (!isStandardForm(form)) return inDrawnForm(number, form);
  const int count = form.size() > 1 ? valueOf<int>(form.substr(1)) : -1;
  return inStandardForm(number, static_cast<char>(std::toupper(form[0])), count);
}

struct Placeholder {
  size_t value;
  std::string_view form;
  size_t length;
};

// The placeholder at the start of the text: "{", a number, maybe ":" and a form, "}".
std::optional<Placeholder> placeholderAt(std::string_view text) {
  const size_t end = text.find('}');
  if (end == std::string_view::npos) return {};
  const std::string_view inside = text.substr(1, end - 1);
  const size_t colon = inside.find(':');
  const std::string_view number = inside.substr(0, colon);
  // One or two digits and nothing else, so valueOf can't throw below.
  if (number.empty() || number.size() > 2 || number.find_first_not_of("0123456789") != std::string_view::npos)
    return {};

  const std::string_view form = colon == std::string_view::npos ? "" : inside.substr(colon + 1);
  if (!form.empty() && !isStandardForm(form) && !isDrawnForm(form)) return {};
  return Placeholder{valueOf<uint32_t>(number), form, end + 1};
}

}  // namespace

std::string FormatValue::text(std::string_view form) const {
  if (auto* text = std::get_if<std::string>(&value_)) return *text;
  if (auto* whole = std::get_if<int64_t>(&value_)) {
    return form.empty() ? toText(*whole) : inForm(DecimalDigits::of(*whole), form);
  }
  if (auto* single = std::get_if<float>(&value_)) {
    // Infinity and NaN have no decimal digits to arrange, so they ignore the form.
    return form.empty() || !std::isfinite(*single) ? toText(*single)
                                                   : inForm(DecimalDigits::of(*single, kFloatDigits), form);
  }
  const double real = std::get<double>(value_);
  return form.empty() || !std::isfinite(real) ? toText(real) : inForm(DecimalDigits::of(real, kDoubleDigits), form);
}

std::string formatText(std::string_view pattern, const std::vector<FormatValue>& values) {
  std::string result;
  while (!pattern.empty()) {
    const size_t brace = std::min(pattern.find('{'), pattern.size());
    result += pattern.substr(0, brace);
    pattern.remove_prefix(brace);
    if (pattern.empty()) break;

    const auto placeholder = placeholderAt(pattern);
    if (placeholder && placeholder->value < values.size()) {
      // The inserted text goes straight to the result and is not searched again, so braces inside
      // a value stay plain text.
      result += values[placeholder->value].text(placeholder->form);
      pattern.remove_prefix(placeholder->length);
    } else {
      // Just the brace is passed over, so a placeholder behind it is still found: "{a{0}" with the
      // value 5 gives "{a5".
      result += '{';
      pattern.remove_prefix(1);
    }
  }
  return result;
}
