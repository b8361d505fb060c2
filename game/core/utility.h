#pragma once

#include <string>

namespace Corvane {

// Roman numerals.
class Utility {
 public:
  // The numeral on rarity badges: "IV" for 4, nothing for 0. Above 3999 there are none: std::out_of_range.
  static std::string ToRoman(int number);
};

}  // namespace Corvane
