/*
 * Checks the text helpers and the encodings against fixed examples, many with Cyrillic letters, an
 * emoji or broken input, where counting bytes would give other results. Splitting, letter case and
 * positions come first. Base64, compression and address escaping follow, tried in both directions.
 */
#include "engine/text/strings.h"

#include <gtest/gtest.h>

#include "engine/text/encodings.h"

TEST(Strings, SplitKeepsEmptyPieces) {
  EXPECT_EQ(split("T_1__2_", "_"), (std::vector<std::string>{"T", "1", "", "2", ""}));
  EXPECT_EQ(join(split("a, b", ", "), "&"), "a&b");
  EXPECT_EQ(replaced("{n} and {n}", "{n}", "Иван"), "Иван and Иван");
  EXPECT_EQ(trimmed(" \t two words\n"), "two words");
}

TEST(Strings, CaseOfCyrillicLetters) {
  EXPECT_EQ(upperCase("Ёлка, ўзор, straße 7"), "ЁЛКА, ЎЗОР, STRAßE 7");
  EXPECT_EQ(lowerCase("ПОДЪЁМ Übung"), "подъём übung");
}

// The rules count the units of UTF-16, in which an emoji is two.
TEST(Strings, PositionsCountSixteenBitUnits) {
  EXPECT_EQ(lengthIn16("Дом🏠!"), 6);
  EXPECT_EQ(findIn16("Дом🏠!", "!"), 5);
  // Place 3 is the first half of the emoji, and a length of 2 takes both halves.
  EXPECT_EQ(sliceIn16("Дом🏠!", 3, 2), "🏠");
  EXPECT_EQ(sliceIn16("abc", 5), "");
  // The byte 0xFF never occurs in UTF-8, so it turns into U+FFFD. The literal is in two pieces
  // because the b would otherwise be read as one more digit of the hexadecimal escape.
  EXPECT_EQ(toUtf8(toUtf16("a\xFF"
                           "b")),
            "a\uFFFDb");
}

TEST(Encodings, Base64OfEveryLength) {
  const std::pair<const char*, const char*> cases[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFF\xFE", "//4="}};
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(toBase64(bytes), text);
    EXPECT_EQ(fromBase64(text), bytes);
  }
  for (const char* broken : {"Zg=", "Z", "Zm9v!", "Zg==Zg=="}) EXPECT_FALSE(fromBase64(broken)) << broken;
}

TEST(Encodings, PackedRecordsComeBackAndPlainOnesStay) {
  std::string record;
  for (int i = 0; i < 20'000; ++i) record += "<BuildingItem>" + std::to_string(i * 7919 % 1000);
  const std::string text = packed(record);
  EXPECT_EQ(text.substr(0, 2), "eN");  // 0x78 0xDA, the mark of best compression
  EXPECT_LT(text.size(), record.size() / 4);
  EXPECT_EQ(unpacked(text), record);

  for (const char* plain : {"<BuildingCollection />", "abcd", ""}) EXPECT_EQ(unpacked(plain), plain);
  // A stream that breaks off yields no value, not the part that could be read.
  EXPECT_FALSE(inflated(deflated(record).substr(0, 1000)));
}

TEST(Encodings, WebAddressParts) {
  EXPECT_EQ(urlEscaped("Иван & Co/1.0"), "%D0%98%D0%B2%D0%B0%D0%BD%20%26%20Co%2F1.0");
  EXPECT_EQ(urlUnescaped("%D0%98%D0%B2%D0%B0%D0%BD+%26%"), "Иван &%");
}
