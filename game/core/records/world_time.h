#pragma once

#include <string>

#include "engine/core/reflection.h"

// Hours and minutes of the world's clock.
struct WorldTime {
  int Hours = 0;
  int Minutes = 0;

  void SetTime(int hours, int minutes);  // keeps them within 0 to 24 and 0 to 60
  std::string ToString() const;          // "07:05"

  float partOfDay() const;  // 0 at midnight, 0.5 at noon

  FIELDS(Hours, Minutes)
};
