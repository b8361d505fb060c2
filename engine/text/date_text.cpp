/*
 * Writes dates as text and reads them back, either by a form such as "yyyy-MM-dd" or, when
 * reading, from whatever common shape the text has. A Reader shrinks from the front as pieces are
 * taken, for texts and forms alike. Both ways of reading fill a DateParts bit by bit and leave the
 * check of day and time to its date(), which gives nothing for an impossible one. Free reading
 * must collect all numbers before it can tell day, month and year apart, while reading by form
 * knows each place at once.
 */
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cctype>

#include "engine/text/date_time.h"
#include "engine/text/strings.h"

namespace {

constexpr std::string_view kGeneralForm = "M/d/yyyy h:mm:ss tt";

constexpr std::array<std::string_view, 12> kMonths = {"January",   "February", "March",    "April",
                                                      "May",       "June",     "July",     "August",
                                                      "September", "October",  "November", "December"};
constexpr std::array<std::string_view, 7> kWeekDays = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                       "Thursday", "Friday", "Saturday"};
constexpr int kPivotYear = 50;  // of years with two digits, 49 means 2049 and 50 means 1950
constexpr int kTickDigits = 7;  // places of a second's fraction

bool isDigit(char c) {
  return c >= '0' && c <= '9';
}

// The cast matters: isalpha is undefined for a negative char, which bytes outside ASCII can be.
bool isLetter(char c) {
  return std::isalpha(static_cast<unsigned char>(c));
}

// Number (from 1) of the month or (from 0) the day that the text starts with, whole or by its first three letters.
template <size_t Count>
int indexOfName(const std::array<std::string_view, Count>& names, std::string_view word) {
  // Two letters could fit several names, as "Ma" fits March and May; this also keeps a lone "T"
  // from matching.
  if (word.size() < 3) return -1;
  const auto found = std::ranges::find_if(
      names, [&](std::string_view name) { return equalsIgnoringCase(name.substr(0, word.size()), word); });
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

// Goes by the digits written, not the value: "49" means 2049, but "0049" stays the year 49.
int fullYear(int year, size_t digits) {
  if (digits > 2) return year;
  return year + (year < kPivotYear ? 2000 : 1900);
}

// Walks over a text piece by piece.
struct Reader {
  std::string_view rest;

  bool done() const { return rest.empty(); }
  bool accept(char c) {
    if (!rest.starts_with(c)) return false;
    rest.remove_prefix(1);
    return true;
  }
  std::string_view take(bool (*belongs)(char), size_t most = std::string_view::npos) {
    size_t length = 0;
    while (length < rest.size() && length < most && belongs(rest[length])) ++length;
    const std::string_view taken = rest.substr(0, length);
    rest.remove_prefix(length);
    return taken;
  }
};

// What a text has said about a date so far.
struct DateParts {
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int64_t fraction = 0;  // ticks
  std::optional<bool> afternoon;
  // Empty if no zone was named; a zero span means UTC.
  std::optional<TimeSpan> zone;

  std::optional<DateTime> date() const {
    int hourOfDay = hour;
    if (afternoon) {
      // Beside AM or PM only 1 to 12 can stand; 12 wraps to 0, so 12 AM is hour 0, 12 PM hour 12
      // and 4 PM hour 16.
      if (hour < 1 || hour > 12) return {};
      hourOfDay = hour % 12 + (*afternoon ? 12 : 0);
    }
    try {
      const DateTime shown = DateTime(year, month, day, hourOfDay, minute, second) + TimeSpan(fraction);
      if (!zone) return shown;
      // The zone is how far the clock was ahead, so it is taken off to reach UTC: 16:05 at +02:00
      // is 14:05 UTC.
      return (shown - *zone).withKind(DateKind::Utc).toLocal();
    } catch (const TextError&) {
      return {};
    }
  }
};

// Pads on the right, since "5" means half a second: "5000000" ticks. Digits after the seventh are
// dropped, not rounded.
int64_t fractionTicks(std::string_view digits) {
  std::string ticks(digits.substr(0, kTickDigits));
  ticks.resize(kTickDigits, '0');
  return valueOf<int>(ticks);
}

// The caller has checked that a sign comes first. Takes "+05:30", "+0530" and "+05"; the sign
// covers hours and minutes together.
bool readZone(Reader& reader, DateParts& parts) {
  const bool behind = reader.rest.starts_with('-');
  reader.rest.remove_prefix(1);
  const auto hours = fromText<int>(reader.take(isDigit, 2));
  reader.accept(':');
  const auto minutes = fromText<int>(reader.take(isDigit, 2));
  if (!hours || *hours > 14) return false;
  const TimeSpan ahead = TimeSpan::ofHours(*hours) + TimeSpan::ofMinutes(minutes.value_or(0));
  parts.zone = behind ? -ahead : ahead;
  return true;
}

// The hour and its colon are already taken. Seconds and fraction may be missing; ranges are
// checked later by date().
bool readTime(Reader& reader, std::string_view hour, DateParts& parts) {
  parts.hour = valueOf<int>(hour);
  const auto minute = fromText<int>(reader.take(isDigit, 2));
  if (!minute) return false;
  parts.minute = *minute;
  if (!reader.accept(':')) return true;
  const auto second = fromText<int>(reader.take(isDigit, 2));
  if (!second) return false;
  parts.second = *second;
  if (reader.accept('.')) parts.fraction = fractionTicks(reader.take(isDigit));
  return true;
}

bool readWord(std::string_view word, DateParts& parts, bool& monthNamed) {
  if (equalsIgnoringCase(word, "AM") || equalsIgnoringCase(word, "PM")) {
    parts.afternoon = equalsIgnoringCase(word, "PM");
  } else if (equalsIgnoringCase(word, "Z") || equalsIgnoringCase(word, "GMT") || equalsIgnoringCase(word, "UTC")) {
    parts.zone = TimeSpan();
  } else if (const int month = indexOfName(kMonths, word); month >= 0 && !monthNamed) {
    parts.month = month + 1;
    monthNamed = true;
  } else {
    // The T between an ISO date and its time, and a weekday, say nothing new: they are passed
    // over, and the weekday isn't compared with the date. A second month name ends here too and is
    // refused.
    return equalsIgnoringCase(word, "T") || indexOfName(kWeekDays, word) >= 0;
  }
  return true;
}

// Puts the numbers of the day in their places: year first if it has four digits, else month (unless named), day, year.
bool placeDay(const std::vector<std::string_view>& numbers, bool monthNamed, DateParts& parts) {
  if (numbers.size() != (monthNamed ? 2 : 3)) return false;
  const bool yearFirst = numbers[0].size() == 4;
  const std::string_view year = yearFirst ? numbers.front() : numbers.back();
  // With the year last, the day stands just before it, whether the month was a number or a name:
  // 26 in both "12/26/2026" and "26 Dec 2026".
  const std::string_view day = yearFirst ? numbers.back() : numbers[numbers.size() - 2];
  if (!monthNamed) parts.month = valueOf<int>(numbers[yearFirst ? 1 : 0]);
  parts.day = valueOf<int>(day);
  parts.year = fullYear(valueOf<int>(year), year.size());
  return true;
}

// Letters of a form that stand together: "yyyy", "MM".
std::string_view nextRun(Reader& form) {
  const char letter = form.rest[0];
  const size_t length = std::min(form.rest.find_first_not_of(letter), form.rest.size());
  const std::string_view run = form.rest.substr(0, length);
  form.rest.remove_prefix(length);
  return run;
}

bool isFormLetter(char c) {
  return std::string_view("yMdHhmsftz").find(c) != std::string_view::npos;
}

std::string number(int value, std::string_view run) {
  return fmt::format("{:0{}}", value, run.size());
}

std::string zoneText(const DateTime& date) {
  // Subtraction ignores the kinds, so a time less its own UTC time is the zone's lead. An
  // unspecified date counts as local.
  const TimeSpan ahead = date.kind() == DateKind::Utc ? TimeSpan() : date - date.toUtc();
  // Both parts are negative behind UTC, -3 and -30 for -03:30, so the sign is written once and
  // each part without it.
  return fmt::format("{}{:02}:{:02}", ahead < TimeSpan() ? '-' : '+', std::abs(ahead.hours()),
                     std::abs(ahead.minutes()));
}

std::string partText(const DateTime& date, std::string_view run) {
  const size_t count = run.size();
  const int hour12 = date.hour() % 12 == 0 ? 12 : date.hour() % 12;
  switch (run[0]) {
    case 'y':
      return count <= 2 ? number(date.year() % 100, run) : number(date.year(), run);
    case 'M':
      if (count <= 2) return number(date.month(), run);
      return std::string(count == 3 ? kMonths[date.month() - 1].substr(0, 3) : kMonths[date.month() - 1]);
    case 'd':
      if (count <= 2) return number(date.day(), run);
      return std::string(count == 3 ? kWeekDays[date.dayOfWeek()].substr(0, 3) : kWeekDays[date.dayOfWeek()]);
    case 'H':
      return number(date.hour(), run);
    case 'h':
      return number(hour12, run);
    case 'm':
      return number(date.minute(), run);
    case 's':
      return number(date.second(), run);
    case 'f':
      // Cuts the seven digits rather than rounding: 0.1239999 s gives "123" for "fff".
      return fmt::format("{:07}", date.ticks() % 10'000'000).substr(0, count);
    case 't':
      return date.hour() < 12 ? "AM" : "PM";
    default:
      return zoneText(date);
  }
}

bool readPart(Reader& text, std::string_view run, DateParts& parts) {
  const size_t count = run.size();
  const char letter = run[0];
  bool monthNamed = false;
  // readWord also takes words such as "T", so the second test makes sure that AM or PM was set.
  if (letter == 't') return readWord(text.take(isLetter, 2), parts, monthNamed) && parts.afternoon.has_value();
  if (letter == 'z') return (text.rest.starts_with('+') || text.rest.starts_with('-')) && readZone(text, parts);
  if (letter == 'd' && count > 2) return indexOfName(kWeekDays, text.take(isLetter)) >= 0;
  if (letter == 'M' && count > 2) return readWord(text.take(isLetter), parts, monthNamed) && monthNamed;

  // One letter takes one or two digits; a longer run takes exactly its length, so "yyyyMMdd" can
  // split "20261226" without separators.
  const std::string_view digits = text.take(isDigit, std::max<size_t>(count, 2));
  if (digits.empty() || (count > 1 && digits.size() != count)) return false;
  if (letter == 'f') {
    parts.fraction = fractionTicks(digits);
    return true;
  }
  const int value = valueOf<int>(digits);
  switch (letter) {
    case 'y':
      parts.year = fullYear(value, digits.size());
      break;
    case 'M':
      parts.month = value;
      break;
    case 'd':
      parts.day = value;
      break;
    case 'm':
      parts.minute = value;
      break;
    case 's':
      parts.second = value;
      break;
    // H and h both end here; date() tells them apart by whether AM or PM was read.
    default:
      parts.hour = value;
  }
  return true;
}

}  // namespace

std::string toText(const DateTime& date) {
  return toText(date, kGeneralForm);
}

template <>
std::optional<DateTime> fromText(std::string_view text) {
  Reader reader{trimmed(text)};
  DateParts parts;
  std::vector<std::string_view> numbers;
  bool monthNamed = false;
  bool timed = false;

  while (!reader.done()) {
    const char next = reader.rest[0];
    if (isDigit(next)) {
      const std::string_view digits = reader.take(isDigit, 4);
      if (!reader.accept(':')) {
        numbers.push_back(digits);
      } else if (timed || !readTime(reader, digits, parts)) {
        return {};
      } else {
        timed = true;
      }
    } else if (isLetter(next)) {
      if (!readWord(reader.take(isLetter), parts, monthNamed)) return {};
    } else if (timed && (next == '+' || next == '-')) {
      // Only after the time does a minus start a zone; before it, it separates, as in
      // "2026-12-26".
      if (!readZone(reader, parts)) return {};
    } else if (std::string_view(" ,/-.").find(next) == std::string_view::npos) {
      return {};
    } else {
      reader.rest.remove_prefix(1);
    }
  }
  // The numbers get their places only now, since a month name may follow the day, as in "26 Dec
  // 2026".
  if (!placeDay(numbers, monthNamed, parts)) return {};
  return parts.date();
}

std::string toText(const DateTime& date, std::string_view form) {
  std::string result;
  for (Reader reader{form}; !reader.done();) {
    if (isFormLetter(reader.rest[0])) {
      result += partText(date, nextRun(reader));
    } else if (reader.accept('\'')) {
      // Without a closing quote the rest of the form is written as it stands.
      result += reader.take([](char c) { return c != '\''; });
      reader.accept('\'');
    } else {
      result += reader.rest[0];
      reader.rest.remove_prefix(1);
    }
  }
  return result;
}

// Walks the form and the text together. Parts that the form doesn't name keep their defaults:
// "HH:mm" gives a time on 1 January of the year 1.
std::optional<DateTime> dateFromText(std::string_view text, std::string_view form) {
  Reader reader{text};
  DateParts parts;
  for (Reader shape{form}; !shape.done();) {
    if (isFormLetter(shape.rest[0])) {
      if (!readPart(reader, nextRun(shape), parts)) return {};
    } else if (!shape.accept('\'')) {
      if (!reader.accept(shape.rest[0])) return {};
      shape.rest.remove_prefix(1);
    }
  }
  // Text left over after the form, even a space, is a mismatch.
  if (!reader.done()) return {};
  return parts.date();
}
