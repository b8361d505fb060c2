// Games that a player of an earlier version has saved.

#include <regex>

#include "game/quests/story/chapters.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/game/saved/earlier_game.h"
#include "tests/long_run.h"

namespace {

// Runs once for each name listed at the end, and that name picks the pair of files which takeUp()
// loads. What the game tells now is compared with the lines in `memories`.
class SavedGames : public EarlierGame, public testing::WithParamInterface<const char*> {
 protected:
  // By the time he is seen, living enemies may have run up to him, and whoever follows him has.
  static std::vector<std::string> withoutTheirSpots(std::vector<std::string> lines) {
    for (std::string& line : lines) {
      // "Wolf at 10 -20: health 80, sees 12 m" becomes "Wolf: health 80, sees 12 m". The pattern
      // wants health as the first fact after the colon, so the order in which WhatStands tells its
      // facts matters here. The dead keep their spots.
      if (line.find(", dead") == std::string::npos)
        line = std::regex_replace(line, std::regex(" at -?\\d+ -?\\d+(: health .*, (sees|follows) )"), "$1");
    }
    return lines;
  }

  // Nothing is missing, and nothing has doubled. What a newer version adds is none of this test's business.
  void expectKept(const char* what, std::vector<std::string> now) {
    now = withoutTheirSpots(std::move(now));
    const std::vector<std::string> before = withoutTheirSpots(memories.at(what));
    // Repeated lines count one by one: with A, B before and A, A, C now, B is missing while A and
    // C are added.
    std::vector<std::string> added = missingFrom(before, now);
    EXPECT_EQ(missingFrom(now, before), std::vector<std::string>())
        << what << "; in their place: " << fmt::format("{}", fmt::join(added, "\n"));
    // Of the added A and C, C was unknown before and is dropped as new; A was there already, so it
    // has doubled.
    std::erase_if(added, [&](const auto& line) { return !std::ranges::count(before, line); });
    EXPECT_EQ(added, std::vector<std::string>()) << what << " are there twice";
  }
};

TEST_P(SavedGames, GoOnWithoutLoss) {
  takeUp(GetParam());
  // keysThatHaveLost() reads the stored settings, so the game has to be written to them first.
  SavedGame::writeMemory();
  expectKept("journal", journal());
  // Keys that have lost something must be listed under "keysThatMove". A listed key that has lost
  // nothing does no harm.
  EXPECT_EQ(missingFrom(memories.at("keysThatMove"), keysThatHaveLost()), std::vector<std::string>());

  go(memories.at("place"));
  expectKept("thingsThere", WhatStands::here());
  go("Home");
  expectKept("thingsAtHome", WhatStands::here());
  expectKept("belongings", belongings());

  mostSeconds = kNever;
  if (GetParam() != std::string("after")) {
    ASSERT_TRUE(mainQuest());
    EXPECT_NE(stepOf(*mainQuest()), mainQuest()->id) << "the tracker shows his next step";
  }
  leave();
  EXPECT_EQ(here(), "MapScene");
  travelTo("Home");
  EXPECT_EQ(here(), "Home");
  for (const std::string& key : storedSettings().keysOf<std::string>())
    EXPECT_FALSE(StoredSettings::isKeptAside(key)) << key;
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_P(SavedGames, ArePlayedOnToTheEndOfTheirChapter) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes half a minute";
  dice() = mood = Random(1 + numberFrom("ASHMOOR_SEED", 0));
  takeUp(GetParam());
  hasAllDay = true;  // the horde takes its time
  // "05_followed" is cut to "05", so the variants of a chapter share its id.
  const auto chapter = std::ranges::find(chapters(), std::string_view(GetParam()).substr(0, 2), &Chapter::id);
  if (chapter == chapters().end()) return playSideQuest("Side_ThreePits", 60);  // what he had left undone
  playUntil(chapter + 1 == chapters().end() ? "" : (chapter + 1)->quests.front().quest, 60);
  EXPECT_TRUE(isQuestSuccessful(chapter->quests.back().quest));
}

// GoogleTest takes letters, digits and underscores in these names, so a new game's file name must
// keep to them.
INSTANTIATE_TEST_SUITE_P(OfEarlierVersions, SavedGames,
                         testing::Values("01", "02", "03", "03_raided", "04", "05", "05_followed", "05_half_built",
                                         "06", "06_fallen", "07", "07_fallen_below", "08", "08_captive", "09", "10",
                                         "10_fetched", "12", "14", "after"),
                         [](const auto& run) { return "Chapter_" + std::string(run.param); });

}  // namespace
