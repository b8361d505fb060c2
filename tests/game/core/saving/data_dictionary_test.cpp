/*
 * Checks the pair of lists that stands for a dictionary in a saved game, its way through XML, the
 * JSON wrapper for lists, and the table with two keys.
 */
#include "game/core/saving/data_dictionary.h"

#include <gtest/gtest.h>

#include "game/core/saving/json_helper.h"
#include "game/core/saving/xml_helper.h"

using Counts = Data_Dictionary<std::string, int32_t>;

TEST(DataDictionary, ListsBecomeADictionary) {
  // Pairs are entered in order, so the second "a" replaces 1 with 3. The fourth value has no key
  // and is ignored, whereas a key without a value throws.
  const auto dictionary = Counts::Create(Counts{.keys = {{"a", "b", "a"}}, .values = {{1, 2, 3, 4}}});
  EXPECT_EQ(dictionary.size(), 2u);
  EXPECT_EQ(dictionary.at("a"), 3);
  EXPECT_TRUE(Counts::Create(Counts{.keys = {}, .values = {{1}}}).empty());
  EXPECT_THROW(Counts::Create(Counts{.keys = {{"a", "b"}}, .values = {{1}}}), std::out_of_range);
}

TEST(DataDictionary, SurvivesTheSavedGame) {
  const Dictionary<std::string, int32_t> loot = {{"Wood", 5}, {"Дом", -1}};
  const std::string document = XMLHelper::Serialize(Counts::Create(loot));
  const auto back = Counts::Create(XMLHelper::Deserialize<Counts>(document));
  EXPECT_EQ(back.size(), 2u);
  EXPECT_EQ(back.at("Дом"), -1);
  // A document without either list is an empty dictionary and no error.
  EXPECT_TRUE(Counts::Create(XMLHelper::Deserialize<Counts>("<Data_Dictionary />")).empty());
}

TEST(JsonHelper, WrapsLists) {
  EXPECT_EQ(JsonHelper::ToJson(std::vector<int32_t>{1, 2}), R"({"Items":[1,2]})");
  EXPECT_EQ(JsonHelper::ToJson(std::vector<std::string>()), R"({"Items":[]})");
  EXPECT_EQ(JsonHelper::FromJson<int32_t>(JsonHelper::ToJson(std::vector<int32_t>{1, 2}, true)),
            (std::vector<int32_t>{1, 2}));
  EXPECT_THROW(JsonHelper::FromJson<int32_t>(""), RecordError);
}

TEST(MultiKeyDictionary, TestingAddsNothing) {
  MultiKeyDictionary<std::string, int, int> table;
  // The question must not create an inner table for "a", as the index operator does two lines
  // later.
  EXPECT_FALSE(table.ContainsKey("a", 1));
  EXPECT_TRUE(table.empty());
  table["a"][1] = 5;
  EXPECT_TRUE(table.ContainsKey("a", 1));
  EXPECT_FALSE(table.ContainsKey("a", 2));
}
