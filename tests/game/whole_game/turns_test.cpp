/*
 * Sends a player through six visits with raiders, rewards, offers and quests all pending, while a
 * referee looks at each frame. visit() moves the wall clock, travels and runs forty seconds of
 * game, closing what has been open long enough to read. The test wants no fouls, and also that
 * each caller has come up, for a game in which nothing appears would have no fouls either.
 */
#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "game/events/raider_event/raider_event_manager.h"
#include "game/quests/story/chapter_start.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/boxes/box_trigger.h"
#include "player/tour/billing_stand_in.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/game/whole_game/referee.h"
#include "tests/played_on.h"

namespace {

class TurnsTest : public HeroTest {
 protected:
  TurnsTest() { hasStory = hasNewDays = true; }

  void visit(const char* scene, int hoursLater = 0) {
    playOnInPeace();
    time().setWall(time().wall() + std::chrono::hours(hoursLater));
    go(scene);
    for (double open = 0, left = 40; left > 0; left -= kStep) {
      run().frame(kStep);
      // Filled up again after each frame, so that wounds don't add up over a visit.
      statHP.set(100, true);
      referee.watch();
      // Counts how long anything at all has been open, not one certain menu. With steps of 1/16
      // the 32nd frame reaches 2 seconds exactly and closes one thing; then the count starts anew,
      // so three windows on top of each other take about six seconds.
      open = MenuExit::isAnyOpen() ? open + kStep : 0;
      if (open < kSecondsOfReading) continue;
      auto& talk = QuestRuntime::QuestSettings::current().alerts();
      talk.isVisible() ? talk.close() : void(MenuExit::closeTopmost());
      open = 0;
    }
  }

  bool hasSeen(std::string_view beginning) const {
    return std::ranges::any_of(referee.seen, [&](const std::string& name) { return name.starts_with(beginning); });
  }

  static constexpr double kStep = 1.0 / 16, kSecondsOfReading = 2;
  Referee referee;
};

TEST_F(TurnsTest, OffersRewardsRaidersAndQuestsWaitForEachOther) {
  services().billing = std::make_shared<BillingStandIn>();
  begin("Home");
  beginChapter("07");
  auto& box = *findObject("HomeBox")->find<BoxTrigger>();
  for (int stack = 0; stack < 6; ++stack) box.AddItem(static_cast<uint32_t>(ItemName::Resources_Wood), 10, 0);
  box.ChangedBoxCollection();

  auto& raiders = *RaiderEventSystem::RaiderEventManager::Instance;
  raiders.Raiders_AcceptOffer();
  raiders.Raiders_BuyCoordinates();
  visit("MapScene");
  visit("TipOffFromRaiders");
  visit("MapScene", 4);
  visit("Home", 2);
  PlayerPrefsExtend::SetInt("WasDied", 1);
  visit("Home", 24);
  visit("MapScene");

  EXPECT_THAT(referee.fouls, testing::IsEmpty());
  for (const char* caller : {"Quest Alert UI", "SeasonNewsPopup", "DailyReward", "OfferPopup", "Demand"})
    EXPECT_TRUE(hasSeen(caller)) << caller << " among " << fmt::format("{}", referee.seen);
}

}  // namespace
