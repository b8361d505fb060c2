/*
 * Checks the reading of translation texts, the filling of parameters and the choice of a language.
 * Most tests feed a Localisation of their own from kTexts or a short string. The last uses the
 * game's localisation(), because it needs a restart to see that the choice survives.
 */
#include "engine/localisation/localisation.h"

#include "tests/game_test.h"

namespace {

class LocalisationTest : public GameTest {
 protected:
  Localisation texts_;
};

constexpr const char* kTexts = R"(
# What the map says.
Map/Arrived
  English: {[name]} reached {[place]}.\nRest!
  Português (Brasil): {[name]} chegou.
Map/Home
  English: the farm: home
Map/Secret
  English:
Hints/Hint_1
  English: Drink.\s
)";

}  // namespace

TEST_F(LocalisationTest, FindsTranslationsOrNone) {
  texts_.addText(kTexts, "map.txt");
  EXPECT_EQ(texts_.find("Map/Home"), "the farm: home");
  EXPECT_EQ(texts_.find("Hints/Hint_1"), "Drink. ");
  // A group is no term, and a term with an empty text counts as untranslated, though terms() below
  // still lists Map/Secret.
  for (const char* term : {"Map", "Map/Nowhere", "Map/Secret", ""}) EXPECT_FALSE(texts_.find(term)) << term;
  EXPECT_EQ(texts_.textOrTerm("Map/Nowhere"), "Map/Nowhere");
  EXPECT_EQ(texts_.terms("Map").size(), 3u);
  EXPECT_EQ(texts_.terms().back(), "Hints/Hint_1");
}

TEST_F(LocalisationTest, FillsParametersAndTranslatesThoseThatAreTerms) {
  texts_.addText(kTexts, "map.txt");
  const Localisation::Parameters parameters = {{"name", "{[place]}"}, {"place", "Map/Home"}};
  // The value of place is a term and is translated. The value of name is put in as it stands: the
  // {[place]} it brings along is not filled in turn.
  EXPECT_EQ(texts_.filled(*texts_.find("Map/Arrived"), parameters), "{[place]} reached the farm: home.\nRest!");
  EXPECT_EQ(texts_.filled("{[unknown]} {[", parameters), "{[unknown]} {[");
}

TEST_F(LocalisationTest, ChangesTheLanguageAndSaysSo) {
  texts_.addText(kTexts, "map.txt");
  int changes = 0;
  texts_.changed.add([&] { ++changes; });
  EXPECT_EQ(texts_.matchingLanguage("Português"), "Português (Brasil)");
  EXPECT_FALSE(texts_.matchingLanguage("Deutsch"));
  EXPECT_FALSE(texts_.setLanguage("Português"));
  EXPECT_TRUE(texts_.setLanguage("Português (Brasil)"));
  // Choosing the language already in use succeeds but is no change, so the count stays at 1.
  EXPECT_TRUE(texts_.setLanguage("Português (Brasil)"));
  EXPECT_EQ(changes, 1);
  EXPECT_FALSE(texts_.find("Map/Home", "Português (Brasil)"));
  // Without a named language the search falls back to English, which the line above must not do.
  EXPECT_EQ(texts_.find("Map/Home"), "the farm: home");

  texts_.addText("Map/Home\n  Persian: خانه\n", "persian.txt");
  EXPECT_FALSE(texts_.rightToLeft());
  texts_.setLanguage("Persian");
  EXPECT_TRUE(texts_.rightToLeft());
  EXPECT_EQ(texts_.find("Map/Home"), "خانه");
}

TEST_F(LocalisationTest, BrokenLinesAreNamedAndTheRestIsRead) {
  texts_.addText("  English: no term\nA/B\n  English\n  English: one\n  English: two\nC/D\n  English: three",
                 "broken.txt");
  EXPECT_EQ(std::exchange(contentFaults(), {}),
            (std::vector<std::string>{"broken.txt:1: expected \"Language: text\" below a term",
                                      "broken.txt:3: expected \"Language: text\" below a term",
                                      "broken.txt:5: the term has two texts in English"}));
  // The first text of a term stands; the second is only reported.
  EXPECT_EQ(texts_.find("A/B"), "one");
  EXPECT_EQ(texts_.find("C/D"), "three");
}

TEST_F(LocalisationTest, TheChosenLanguageIsRemembered) {
  EXPECT_EQ(localisation().find("DefaultPattern/Yes"), "Yes");
  localisation().setLanguage("Русский");
  restart();
  EXPECT_EQ(localisation().find("DefaultPattern/Yes"), "Да");

  // A source added later wins over the earlier text of the same term.
  content("texts/more.txt", "DefaultPattern/Yes\n  Русский: Ага");
  localisation().addSource("texts/more.txt");
  EXPECT_EQ(localisation().find("DefaultPattern/Yes"), "Ага");
}
