/*
 * Lets random players play whole games, eight of each kind. In the first kind the game is ended
 * and started again at random between deeds, and no fault may turn up. In the second the stored
 * values of a sound game are damaged anew in each round, and the game has to start and be played
 * with them without throwing, and without writing over a ruined document that it hasn't kept
 * aside.
 */
#include "tests/game/whole_game/whole_game.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "game/building/building_assistant.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/store/store_saver.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/damage.h"
#include "tests/long_run.h"

namespace {

constexpr const char* kListMadeAnew = "UnclearedScene";  // from the quests, unread

class PlayedAndKilledGameTest : public WholeGame {};

TEST_P(PlayedAndKilledGameTest, NothingBreaksLocksHimInOrIsLostOrDoubled) {
  play(numberFrom("ASHMOOR_DEEDS", shortOrLong(400, 10'000)));
  if (faults.empty()) findWayOut();
  EXPECT_TRUE(faults.empty()) << story();
}
INSTANTIATE_TEST_SUITE_P(RandomPlayers, PlayedAndKilledGameTest, testing::Range(0, 8));

class PlayedAndDamagedGameTest : public WholeGame {};

TEST_P(PlayedAndDamagedGameTest, EveryRecordOfAWellPlayedGameIsKeptAsideOrHarmless) {
  std::vector<std::string> places{"Home", "MapScene", "LevelJungleEasy", "Home"};
  // Replaces either the map or the jungle, so Home stays first and last.
  places[1 + chance.happens(0.5f)] = chance.pick(allPlaces());
  for (const std::string& place : places) {
    visit(place);
    play(shortOrLong(40, 300));
  }
  ASSERT_TRUE(faults.empty()) << story();
  std::map<std::string, StoredSettings::Value> sound;
  quit([&] { sound = allStoredValues(); });

  // Damage may cost him keepsakes, which audit() would report as missing.
  keepsBooks = false;
  isFault = &wasThrown;
  for (int round = 0; round < shortOrLong(5, 40) && faults.empty(); ++round) {
    std::map<std::string, StoredSettings::Value> harmed;
    // Each round harms the values of the sound game, not what the last round has left, so damage
    // doesn't pile up.
    quit([&] { harmed = storeDamaged(sound, chance, round); });
    for (const std::string& place : {places[1], places[2], places[3]}) {
      visit(place);
      for (int deed = 0; deed < 8; ++deed) doSomething();
    }
    findWayOut();
    // Quests that the game has made up are read as content is, and were harmed with their journal.
    std::erase_if(contentFaults(), [](const std::string& fault) { return fault.starts_with("a generated quest of"); });

    // A document that is plainly none any more is not written over unseen.
    for (const auto& [key, value] : harmed) {
      const auto* document = std::get_if<std::string>(&sound[key]);
      const bool isPlainlyNone = value.index() != sound[key].index() || value == StoredSettings::Value("what?");
      // Checked are only texts that held a document while sound and have now changed their type or
      // become "what?".
      if (!document || !isPlainlyNone || mayBeRenewed(key) || key == kListMadeAnew ||
          document->find_first_of("<{=") == document->npos)
        continue;
      // A record that is gone counts as unchanged; a new value is fine if the old one lies beside
      // it under the longer key.
      if (storedSettings().value(key).value_or(value) != value && !storedSettings().has(key + ".unreadable1"))
        fault(key + " was written over");
    }
  }
  EXPECT_TRUE(faults.empty()) << story();
}
INSTANTIATE_TEST_SUITE_P(RandomPlayers, PlayedAndDamagedGameTest, testing::Range(0, 8));

}  // namespace
