#include <regex>
#include <set>

#include "engine/localisation/localisation.h"
#include "tests/game_test.h"

namespace {

// What the game puts into a text: {0}, {level}, {[name]}.
std::set<std::string> placeholders(const std::string& text) {
  static const std::regex kPlaceholder(R"(\{[^{}]*\})");
  return {std::sregex_token_iterator(text.begin(), text.end(), kPlaceholder), {}};
}

}  // namespace

using TextsTest = GameTest;

TEST_F(TextsTest, EveryTermIsTranslatedWithTheSamePlaceholders) {
  const Localisation& texts = localisation();
  EXPECT_EQ(texts.languages(), (std::vector<std::string>{"English", "Русский"}));
  EXPECT_GT(texts.terms().size(), 300u);

  for (const std::string& term : texts.terms()) {
    const auto english = texts.find(term, "English");
    const auto russian = texts.find(term, "Русский");
    ASSERT_TRUE(english && russian) << term;
    EXPECT_EQ(placeholders(*english), placeholders(*russian)) << term;
  }
}
