/*
 * Writes a number in Roman numerals by taking off the greatest value that still fits until nothing
 * remains.
 */
#include "game/core/utility.h"

#include <stdexcept>
#include <utility>

namespace Corvane {

std::string Utility::ToRoman(int number) {
  constexpr std::pair<int, const char*> kNumerals[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"},
                                                       {90, "XC"},  {50, "L"},   {40, "XL"}, {10, "X"},   {9, "IX"},
                                                       {5, "V"},    {4, "IV"},   {1, "I"}};
  // 0 passes this check and gives an empty text.
  if (number < 0 || number > 3999) throw std::out_of_range("Insert value betwheen 1 and 3999");
  std::string numeral;
  for (const auto& [value, letters] : kNumerals) {
    // 1994 loses 1000, 900, 90 and 4 and becomes MCMXCIV. This needs the table in falling order
    // with pairs such as CM in it, or 900 would come out as DCCCC.
    for (; number >= value; number -= value) numeral += letters;
  }
  return numeral;
}

}  // namespace Corvane
