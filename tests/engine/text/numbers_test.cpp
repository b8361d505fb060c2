/*
 * Fixes the exact text of numbers, what is accepted when they are read, how halves are rounded and
 * how placeholders are filled. Text shown to players is cut to seven digits for floats, while the
 * shortest text is the one that reads back unchanged. Reading returns nothing for bad text, except
 * through valueOf, which throws.
 */
#include "engine/text/numbers.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/maths/rounding.h"
#include "engine/text/format.h"

namespace {

constexpr float kInfinity = std::numeric_limits<float>::infinity();

}  // namespace

TEST(Numbers, FloatsKeepSevenDigitsAndChangeToExponents) {
  // Up to seven digits are written out; 12345678 has eight and is rounded to 1.234568E+07. The
  // float nearest to 99999999 is 100000000, hence 1E+08. Small values change to an exponent below
  // 0.0001, and negative zero loses its sign.
  const std::pair<float, const char*> cases[] = {
      {25, "25"},
      {0.1f, "0.1"},
      {1.0f / 3, "0.3333333"},
      {-2.5f, "-2.5"},
      {0.0001f, "0.0001"},
      {0.00001f, "1E-05"},
      {1234567, "1234567"},
      {12345678, "1.234568E+07"},
      {16777216, "1.677722E+07"},
      {-0.0f, "0"},
      {99999999, "1E+08"},
      {269.999878f, "269.9999"},
  };
  for (const auto& [value, text] : cases) EXPECT_EQ(toText(value), text);
  EXPECT_EQ(toText(0.1), "0.1");
  EXPECT_EQ(toText(1234567890.125), "1234567890.125");
  EXPECT_EQ(toText(true), "True");
}

TEST(Numbers, ShortestTextReadsBackTheSameNumber) {
  // One digit more than toText gives, because 269.9999 would read back as another float.
  EXPECT_EQ(shortestText(269.999878f), "269.99988");
  EXPECT_EQ(shortestText(-9920.0f), "-9920");
  for (float value : {0.1f, 1.0f / 3, 16777216.0f, 1.17549435e-38f, 3.4028235e38f, 269.999878f}) {
    EXPECT_EQ(fromText<float>(shortestText(value)), value);
  }
}

TEST(Numbers, ReadsWhatPeopleAndOldSavesWrite) {
  EXPECT_EQ(fromText<float>(" 1,234.5 "), 1234.5f);
  EXPECT_EQ(fromText<float>("+1E-05"), 0.00001f);
  // Too small for a float, which gives zero and not a failure.
  EXPECT_EQ(fromText<float>("1e-60"), 0.0f);
  EXPECT_EQ(fromText<int>("-42 "), -42);
  EXPECT_EQ(fromText<bool>(" tRuE"), true);
  EXPECT_EQ(fromText<int64_t>("-8586000000000000000"), -8586000000000000000);
  // 2147483648 is one more than an int can hold.
  for (const char* text : {"", "abc", "1.5", "2147483648", "+-1", "1 2"}) EXPECT_FALSE(fromText<int>(text)) << text;
  for (const char* text : {"", "1.5x", "--1", "1.2.3"}) EXPECT_FALSE(fromText<float>(text)) << text;
  EXPECT_THROW(valueOf<int>("seven"), TextError);
}

TEST(Numbers, EveryWayOfRoundingHasItsOwnAnswerAtHalf) {
  EXPECT_EQ(halfToEven(2.5), 2);
  EXPECT_EQ(halfToEven(3.5), 4);
  // Half goes towards the greater number, so -2.5 becomes -2, where halfAwayFromZero gives -3.
  EXPECT_EQ(halfUp(-2.5), -2);
  EXPECT_EQ(halfAwayFromZero(-2.5), -3);
  EXPECT_EQ(towardZero(-2.9), -2);
  EXPECT_EQ(roundedUp(2.1), 3);
  EXPECT_EQ(roundedDown(-2.1), -3);
  // Infinity fits no int; the answer is fixed so that it is the same everywhere.
  EXPECT_EQ(roundedUp(kInfinity), std::numeric_limits<int>::min());
}

TEST(Formats, FillPlaceholders) {
  // D2 sets the least number of digits, so 125 is not cut.
  EXPECT_EQ(formatText("{0:D2}:{1:00}:{2:00}", 125, 7, 0), "125:07:00");
  EXPECT_EQ(formatText("{0}.{1:00}  {0}", 2026, 3), "2026.03  2026");
  EXPECT_EQ(formatText("-{0}%", 30), "-30%");
  EXPECT_EQ(formatText("{0:0.00} {1}", 4.99f, " $"), "4.99  $");
  EXPECT_EQ(formatText("{0:N2}", 1234.5f), "1,234.50");
  EXPECT_EQ(formatText("{0:P0}", 2.0f / 3), "67%");
  EXPECT_EQ(formatText("{0:P0}", 0.0f), "0%");
  // The sign does not count as one of the two digits.
  EXPECT_EQ(formatText("{0:d2}", -3), "-03");
  // Halves go away from zero here: 1.25 gives 1.3, where rounding to even would give 1.2. A zero
  // after the point is dropped, so 9.96 becomes 10.
  const std::pair<float, const char*> shortened[] = {
      {1.25f, "1.3"}, {9.96f, "10"}, {0.04f, "0"}, {3.0f, "3"}, {-0.5f, "-0.5"}};
  for (const auto& [value, text] : shortened) EXPECT_EQ(formatNumber(value, "0.#"), text);
}

// A name typed by a player may hold anything.
TEST(Formats, StrayBracesStayText) {
  // A number without an argument, an unknown form and an unclosed brace are all copied as they
  // stand, without an exception.
  EXPECT_EQ(formatText("{ {x} {1} {0:?} {0", "name"), "{ {x} {1} {0:?} {0");
  // Inserted text is not searched for placeholders again.
  EXPECT_EQ(formatText("{0}!", "{0}"), "{0}!");
}
