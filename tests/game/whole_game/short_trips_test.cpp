/*
 * Plays ten days of short visits and checks that two conversations come up within the first four
 * and a handful of popups and offers by the end. beginInTheMiddle() sets up the game once; each
 * playToday() then moves the wall clock on by a day, restarts and travels about. On the way
 * lookAround() dismisses whatever appears and notes it in one set, which the test reads.
 */
#include <fmt/ranges.h>

#include "engine/localisation/localisation.h"
#include "engine/maths/random.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/share_manager.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/quests/story/chapter_start.h"
#include "game/store/boxes/gift_box_popup.h"
#include "game/store/store.h"
#include "game/ui/popups/popup.h"
#include "quest_runtime/windows/quest_window.h"
#include "tests/location_test.h"

namespace {

// Somebody in the middle of the game, who starts it once a day and plays for a quarter of an hour, here and there.
class ShortTripsTest : public LocationTest {
 protected:
  static constexpr const char* kOfferOfJill = "Jill's offer";

  void beginInTheMiddle() {
    hasStory = hasNewDays = true;
    Stored::kFlagTutorialHome.set(true);
    begin("Home");
    lookAround(2);
    beginChapter("04");
    GameManager::Instance->SaveLVL(24, true);
    GameManager::Instance->SaveGold(500);
    PlayerPrefsExtend::SetInt("HomesEnemiesWereKilled", 1);
    GiftBoxPopup::GiftBoxHaveBeenTaken.remove();  // he has just moved in
    SubscriptionSystem::SubscriptionController::GrantGiftOrQueue("subscription_monthly");
  }

  void playToday() {
    run().clock.setWall(run().clock.wall() + std::chrono::hours(24));
    restart();
    begin(chance.pick(kPlaces));
    lookAround(chance.between(0.5f, 6));
    // The quarter of an hour is counted, not played: each trip adds its minutes to SecondsPlayed
    // and runs only some seconds of frames. Trips of 7, 5 and 4 minutes end the day after 16, with
    // 960 seconds added, since the last may overshoot.
    for (int minutes = 15; minutes > 0;) {
      const int until = chance.whole(1, 8);
      PlayerPrefsExtend::SetInt("SecondsPlayed", PlayerPrefsExtend::GetInt("SecondsPlayed", 3600) + until * 60);
      go(chance.pick(kPlaces));
      lookAround(chance.between(0.5f, 6));
      minutes -= until;
    }
  }

  Random chance;
  std::set<std::string> seen;

 private:
  // MapScene stands here twice, to be drawn more often than the others.
  static constexpr std::array<const char*, 4> kPlaces{"Home", "MapScene", "MapScene", "LevelJungleEasy"};

  // Whatever opens or is said, he ends it.
  void lookAround(double seconds) {
    for (double passed = 0; passed < seconds; passed += kFrame) {
      auto& talk = QuestRuntime::QuestSettings::current().alerts();
      if (talk.isVisible()) {
        // Noted before the close and by its words, since the test asks for the localised text of
        // an alert.
        seen.insert(talk.bodyText());
        talk.close();
      }
      for (auto* window : findEvery<QuestRuntime::QuestWindow>()) {
        // The alert has been ended by its own close() above, so hide() passes it by.
        if (window != &talk) window->hide();
      }
      run().frame(kFrame);
      if (ShareManager::Instance->CurrentSharePercent() > 0) seen.insert(kOfferOfJill);
      if (findObject("SubscriptionCalendar")) seen.insert("SubscriptionCalendar");
      for (Popup* popup : findEvery<Popup>()) {
        seen.insert(popup->object().name());
        popup->ClosePopup();
      }
      if (Store::Instance->isOpen()) Store::Instance->CloseStoreWindow();
    }
  }
};

TEST_F(ShortTripsTest, ShowWhoMakesThemEverythingInTime) {
  beginInTheMiddle();
  for (int day = 0; day < 4; ++day) playToday();
  for (const char* words : {"Alchemist/Find_Alchemist_0", "Arena/Alerts/Offer_second/01_in"})
    EXPECT_TRUE(seen.contains(localisation().textOrTerm(words))) << words;

  // The same game goes on and the set is not emptied, so a popup of the first four days counts
  // here as well.
  for (int day = 4; day < 10; ++day) playToday();
  for (const char* window : {"GiftBoxPopup(Clone)", "SeasonNewsPopup(Clone)", "SubscriptionCalendar",
                             "DailyRewardCanvas(Clone)", "OfferPopup_pack_65_1_conversion", kOfferOfJill})
    EXPECT_TRUE(seen.contains(window)) << window << " is not among " << fmt::format("{}", seen);
}

}  // namespace
