#pragma once

#include <string_view>
#include <vector>

#include "engine/core/reflection.h"
#include "game/core/saving/stored_value.h"

// A day of the calendar as one number that can be read and compared: 20261226.
int dayNumber(const DateTime& date);
constexpr int monthOfDay(int day) {
  return day / 100;
}

// The days that have brought their gift, so that a clock which is set to and fro brings none twice.
struct PaidDays {
  bool has(int day) const;
  void add(int day);

  std::vector<int> days;  // the last year's worth

  FIELDS(days)
};

// The change of day for something that is handed out anew after every midnight.
struct DailyTurn {
  // True once for each day. An end that lies beyond the coming midnight is pulled back to it.
  bool begins(const DateTime& now) const;

  StoredDate end;
  std::string_view daysKey;
};
