/*
 * Keeps the dates on which something was given and decides whether a new turn begins. DailyTurn
 * joins two stored values: the end of the running turn, and the list of days that guards against a
 * clock moved back and forth.
 */
#include "game/liveops/paid_days.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "game/core/saving/stored_record.h"

namespace {

constexpr int kMostPaidDays = 366;

}  // namespace

int dayNumber(const DateTime& date) {
  return (date.year() * 100 + date.month()) * 100 + date.day();
}

bool PaidDays::has(int day) const {
  return std::ranges::find(days, day) != days.end();
}

void PaidDays::add(int day) {
  days.push_back(day);
  // Drops the entry added longest ago, which need not be the earliest date.
  if (std::ssize(days) > kMostPaidDays) days.erase(days.begin());
}

bool DailyTurn::begins(const DateTime& now) const {
  const DateTime midnight = now.date().withKind(DateKind::Unspecified) + TimeSpan::ofDays(1);
  const std::optional<DateTime> lastEnd = end.get();
  // The turn already ends at the coming midnight, so the list of days needn't be read.
  if (lastEnd == midnight) return false;
  end.set(midnight);

  PaidDays paid = readRecord(daysKey, PaidDays(), fromJson<PaidDays>);
  // The end has been moved by now, but a day that had its turn gets no second one.
  if (paid.has(dayNumber(now))) return false;
  paid.add(dayNumber(now));
  PlayerPrefsExtend::SetString(daysKey, toJson(paid));
  // With a clock that was set back, what is running counts as today's.
  return !lastEnd || *lastEnd < midnight;
}
