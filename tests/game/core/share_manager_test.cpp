/*
 * Checks the offers that ShareManager makes one after another, and the clock it measures them by.
 * The fixture prepares three one-day offers on an inactive object, so a test can set the scene,
 * stored values or server first and then call begin. Days pass by moving the wall clock, while the
 * few seconds an offer needs to appear pass through advance. A local server supplies the date for
 * the tests about a wrong clock.
 */
#include "game/core/share_manager.h"

#include <memory>

#include "game/core/energy_generator_behaviour.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "quest_runtime/journal.h"
#include "tests/game_test.h"
#include "tests/loopback_server.h"
#include "tests/played_on.h"

namespace {

constexpr int kDay = 86400;

class ShareManagerTest : public GameTest {
 protected:
  ShareManagerTest() {
    content("quests/Main_MeetJill.json", R"({ "id": "Main_MeetJill", "nodes": [ { "id": "Talk", "byCode": true } ] })");
    createObject("GameManager").add<GameManager>();
    GameManager::Instance->CurrentSceneName = SceneName::MapScene;
    createObject("Journal").add<QuestRuntime::Journal>().add(loadAsset<QuestRuntime::Quest>("quests/Main_MeetJill"));
    Object& object = createObject("Shares");
    // The object stays inactive until begin, because the list of offers is filled after the
    // component has been added.
    object.setActive(false);
    shares_ = &object.add<ShareManager>();
    for (int number = 1; number <= 3; ++number) {
      shares_->share.push_back({.ID = number, .duration = kDay, .percent = 10.5f * number});
    }
  }

  void begin() { shares_->object().setActive(true); }

  // Days pass without the game.
  void pass(double days) {
    playOnInPeace();
    // Moves just the wall clock, so 1.1 days means 95040 seconds gone without a single frame.
    run().clock.setWall(run().clock.wall() + std::chrono::seconds(static_cast<int>(days * kDay)));
    shares_->CheckGlobalTime();
  }

  // Asks the server, and waits until its answer is taken for the time, or is not any more.
  int askServer(bool isTaken) {
    shares_->CheckGlobalTime();
    int now = 0;
    EXPECT_TRUE(happensMeanwhile([&] { return shares_->TryGetServerDate(now) == isTaken; }));
    return now;
  }

  ShareManager* shares_;
};

TEST_F(ShareManagerTest, OffersComeOneByOneThenThereIsAPause) {
  begin();
  std::set<int> seen;
  for (int offer = 0; offer < 3; ++offer) {
    advance(6);
    seen.insert(shares_->CurrentShare());
    pass(1.1);
    advance(6);
    EXPECT_EQ(shares_->CurrentShare(), 0) << "after its day";
    pass(2);
  }
  // Three rounds that give three different numbers mean that no offer came twice within the cycle.
  EXPECT_EQ(seen, (std::set{1, 2, 3}));
  advance(6);
  EXPECT_NE(shares_->CurrentShare(), 0) << "a new cycle after the pause";
}

TEST_F(ShareManagerTest, NothingBeginsAwayFromTheMap) {
  GameManager::Instance->CurrentSceneName = SceneName::Home;
  begin();
  advance(6);
  EXPECT_EQ(shares_->CurrentShare(), 0);
  EXPECT_EQ(shares_->CurrentShareMsg(), " ");
}

TEST_F(ShareManagerTest, DamagedEntriesOfTheListAreLeftOut) {
  // Of the six entries two remain. The second ID=2 is a duplicate, "dat=7" has no ID, "ID=x" has
  // no number, and one entry is empty; the first one with a given ID wins.
  PlayerPrefsExtend::SetString("ShareList", "ID=2&dat=100;ID=2&dat=200;dat=7;ID=x;;ID=1&dat=5");
  PlayerPrefsExtend::SetInt("CurrentShare", 2);
  PlayerPrefsExtend::SetInt("CurrentShareDat", GameManager::CurrentDate());
  begin();
  shares_->SetCountQuest(3);
  EXPECT_TRUE(shares_->CurrentShareTask());
  EXPECT_EQ(PlayerPrefsExtend::GetString("ShareList"), "ID=2&dat=100;ID=1&dat=5");
}

TEST_F(ShareManagerTest, AServerThatPutsTheClockRightProlongsNoOfferAndTakesNoEnergy) {
  begin();
  advance(6);
  ASSERT_NE(shares_->CurrentShare(), 0);
  createObject("Energy").add<EnergyGeneratorBehaviour>();
  GameManager::Instance->SetEnergy(50);
  LoopbackServer server;
  server.date = "Tue, 01 Jul 2025 04:05:09 GMT";
  shares_->GLOBAL_TIME_URL = server.address("/time");
  const int now = askServer(true);
  advance(6);
  // The offer began by the device's clock. Once the server's time is taken, its end may lie at
  // most one day after that time, plus the 6 seconds played since.
  EXPECT_LE(shares_->CurrentShareDatEnd(), now + kDay + 6);
  EXPECT_GE(GameManager::Instance->Energy(), 50);
}

// Whoever sets his clock forward does not shorten his benches' work.
TEST_F(ShareManagerTest, TheServersClockHoldsAlsoWhenItCanNoLongerBeAsked) {
  auto server = std::make_unique<LoopbackServer>();
  shares_->GLOBAL_TIME_URL = server->address("/time");
  begin();
  const int served = static_cast<int>(DateTime(2026, 12, 26, 4, 5, 9).unixSeconds());
  EXPECT_NEAR(askServer(true), served, 2);

  // Stamps end in 2038.
  server->date = "Sun, 26 Dec 2100 04:05:09 GMT";
  // The year 2100 does not fit into a signed 32-bit count of seconds, so the answer is refused and
  // the time goes on from the last good one.
  askServer(false);
  EXPECT_NEAR(shares_->CurrentDateGlobal(), served, 60);
  server->date = "Sat, 26 Dec 2026 04:05:09 GMT";
  askServer(true);

  // With the server gone no answer can be taken, yet the global time still follows the last one.
  server.reset();
  askServer(false);
  EXPECT_NEAR(shares_->CurrentDateGlobal(), served, 60);
}

}  // namespace
