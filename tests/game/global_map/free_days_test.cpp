/*
 * Checks when running costs no energy, what the player is told about it and which reminders wait
 * for him while he is away. The map tests step the clock by hours, so the weekday follows from the
 * sum of all steps, and two of them fix the time zone too. Panels, popups, energy and pending
 * reminders show the outcome.
 */
#include "game/global_map/free_energy_controller.h"
#include "game/global_map/hud/energy_popups.h"
#include "game/global_map/push_controller.h"
#include "game/ui/popups/popup.h"
#include "tests/game/global_map/map_test.h"
#include "tests/time_zone.h"

namespace {

TEST_F(MapTest, RunningIsFreeForTheFirstHoursAndOnSundays) {
  const TimeZone greenwich("UTC");
  openMap();
  const auto isFreeAfter = [&](int hours) {
    reopenAfter(hours * kSecondsInHour);
    return FreeEnergyController::IsEnergyFree();
  };
  EXPECT_FALSE(FreeEnergyController::IsEnergyFree());
  FreeEnergyController::EnableFreeEnergyForNewPlayers();
  EXPECT_TRUE(isFreeAfter(7));
  EXPECT_TRUE(isShown("freeEnergyPanel"));
  game().SetEnergy(1);
  preview("Forest");
  tap("RunButton");
  advance(1.5);
  EXPECT_TRUE(map().journey().IsWorking() && findFirst<Popup>());
  EXPECT_EQ(game().EnergyInt(), 1);
  advance(4);
  EXPECT_TRUE(here() == "Forest" && !isShown("EnterButton")) << "its window waits until he has read that";
  findFirst<Popup>()->ClosePopup();
  advance(1);
  EXPECT_TRUE(isShown("EnterButton"));

  later(kSecondsInHour);
  advance(0.1);
  EXPECT_TRUE(isShown("energyPanel") && !isShown("freeEnergyPanel"));
  // Steps add up from a Monday noon: 7 + 1 + 112 hours make five days, which is Saturday noon, and
  // 24 more lead into Sunday.
  EXPECT_FALSE(isFreeAfter(4 * 24 + 16)) << "Saturday noon";
  EXPECT_TRUE(isFreeAfter(24));
  EXPECT_FALSE(MapValues::kFreeEnergyWasTold.exists());
  EXPECT_FALSE(isFreeAfter(24));

  PlayerPrefsExtend::DeleteKey("FreeEnergyForOldPlayers");
  EXPECT_TRUE(FreeEnergyController::IsEnergyFree()) << "a saved game from before there were such hours gets its own";
}

// Where the evening of a Sunday is Monday already in Greenwich.
TEST_F(MapTest, AFreeSundayLastsUntilMidnightInTheWestToo) {
  // Five hours behind UTC without summer time: the reopening falls on Sunday 20:00 here and Monday
  // 01:00 there.
  const TimeZone west("EST5");
  openMap();
  reopenAfter(6 * kSecondsInDay + 13 * kSecondsInHour);
  ASSERT_EQ(std::pair(localNow().day(), localNow().hour()), std::pair(10, 20));
  for (const bool isTold : {true, false}) {
    EXPECT_TRUE(isShown("freeEnergyPanel"));
    preview("Forest");
    tap("RunButton");
    advance(1.5);
    const auto* news = findFirst<FreeEnergyPopup>();
    ASSERT_EQ(news != nullptr, isTold) << "once is enough";
    // Four hours are left until midnight, so the timer has just gone below 04:00. Without a popup
    // the comparison passes by itself.
    EXPECT_EQ(news ? news->timer->text().substr(0, 3) : "03:", "03:");
    reopenAfter(kSecondsInMinute);
  }
  later(4 * kSecondsInHour);
  advance(0.1);
  EXPECT_TRUE(isShown("energyPanel") && !isShown("freeEnergyPanel"));
}

TEST_F(MapTest, ARunCostsWhatItsButtonSays) {
  openMap();
  FreeEnergyController::EnableFreeEnergyForNewPlayers();
  preview("Forest");
  // The free hours run out while the preview is open. Its button promised a free run, so energy
  // stays at 100.
  later(9 * kSecondsInHour);
  tap("RunButton");
  EXPECT_TRUE(map().journey().IsWorking());
  EXPECT_EQ(game().EnergyInt(), 100);
}

TEST_F(GameTest, RemindersDependOnWhoHasLeft) {
  const auto idsWhileAway = [&] {
    // Reminders are pending only while the game is paused: leaving files them, and coming back
    // must clear them.
    run().pause(true);
    std::vector<int> ids;
    for (const auto& [id, reminder] : services().notifications->pending()) ids.push_back(id);
    run().pause(false);
    EXPECT_TRUE(services().notifications->pending().empty());
    return ids;
  };
  auto& reminders = createObject("Push").add<PushController>();
  frame();
  EXPECT_EQ(idsWhileAway(), std::vector<int>());
  PlayerPrefsExtend::SetInt("RateUsOnFivePopup_CountClosed", 1);
  EXPECT_EQ(idsWhileAway(), (std::vector{24, 48, 72, 96, 120}));

  reminders.ItsFirstTimePlay = true;
  PlayerPrefsExtend::SetInt("PurchasersCountHaveBought", 1);
  PushController::Notification_SaltWitch(5);
  cancelReminders();
  EXPECT_EQ(idsWhileAway(), (std::vector{8, 15, 16, 24, 30, 48, 60, 72, 96, 120, 320}));
  // Six seconds outlast the 5 given to Notification_SaltWitch(), and id 320 no longer comes back.
  advance(6);
  EXPECT_EQ(idsWhileAway().back(), 120);
}

}  // namespace
