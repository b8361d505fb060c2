/*
 * Checks how a text is cut into lines, how tags colour and size its letters, and how a label
 * shrinks its text to fit. Lines are ranges into one shared list of letters, so linesOf() turns
 * them back into strings to compare. Rooms are measured with widthOf() rather than written down,
 * which keeps the line breaks independent of the font's widths.
 */
#include "engine/widgets/drawing/text_block.h"

#include "engine/text/strings.h"
#include "tests/engine/widgets/widget_test.h"

namespace {

std::vector<std::string> linesOf(const TextBlock& block) {
  std::vector<std::string> lines;
  for (const auto& line : block.lines()) {
    std::string text;
    for (std::size_t place = line.first; place < line.first + line.count; ++place)
      addLetter(text, block.letters()[place].letter);
    lines.push_back(text);
  }
  return lines;
}

// A room of 0 means no limit, so the text stays on one line and its size is its natural width.
float widthOf(std::string_view text) {
  return TextBlock(text, {}, 0).size().x;
}

TEST(TextBlock, BreaksBetweenWordsAndInsideLongOnes) {
  using Lines = std::vector<std::string>;
  const float room = widthOf("мясо и вода");
  EXPECT_EQ(linesOf(TextBlock("мясо и вода", {}, room)), (Lines{"мясо и вода"}));
  // The space at the break stays on the upper line, although that line then exceeds the room;
  // trailing spaces must not force an earlier break.
  EXPECT_EQ(linesOf(TextBlock("мясо и вода и соль", {}, room)), (Lines{"мясо и вода ", "и соль"}));
  EXPECT_EQ(linesOf(TextBlock("a\n\nb", {}, 0)), (Lines{"a", "", "b"}));
  const auto parts = linesOf(TextBlock("aaaaaaaaaaaaaaaaaaaaaaaaaaaaaa", {}, room));
  EXPECT_GT(parts.size(), 1u);
  EXPECT_EQ(linesOf(TextBlock("", {}, 10)), Lines{});
}

TEST(TextBlock, UnderstandsTagsAndLeavesOthersAlone) {
  const TextBlock block("2 < 3 <color=#FF0000>red</color> <size=50%>x</size></b><foo>", {.size = 20}, 0);
  EXPECT_EQ(linesOf(block), std::vector<std::string>{"2 < 3 red x</b><foo>"});
  // "2 < 3 " takes places 0 to 5, so "red" is 6 to 8, the plain space 9 and "x" 10. Tags take no
  // place, and 50% of 20 gives 10.
  EXPECT_EQ(block.letters()[6].colour, (Colour{1, 0, 0, 1}));
  EXPECT_EQ(block.letters()[9].colour, Colour());
  EXPECT_EQ(block.letters()[10].size, 10);
  EXPECT_EQ(withoutTags("<b>Food</b> 3"), "Food 3");
  const TextBlock fixed("<mspace=15>1i</mspace>", {}, 0);
  EXPECT_EQ(fixed.size().x, 30);
}

class LabelTest : public WidgetTest {};

TEST_F(LabelTest, ShrinksItsTextUntilItFits) {
  Label& label = plainLabel(sheet(), "Label", "Military backpack with a torn strap");
  label.rectangle().setSize({200, 40});
  EXPECT_TRUE(label.isCutOff());
  label.setFits(true, 10);
  EXPECT_FALSE(label.isCutOff());
  EXPECT_LT(label.shownSize(), 30);
  EXPECT_GE(label.shownSize(), 10);
  // A short text has to return to the full size, so shrinking must start from the label's own size
  // and not from the last one shown.
  label.setText("Rope");
  EXPECT_EQ(label.shownSize(), label.size());
}

}  // namespace
