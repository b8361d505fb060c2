/*
 * Tests the slot machine both as a bare SlotMachine and through its window. The draws are fixed
 * beforehand, so each reel stops on a known symbol and the gold can be foretold. Gold is booked
 * apart from what the window shows, which is why some checks read the purse and others the
 * counter. Spins also earn points, which are exchanged for rewards, and waiting times follow the
 * wall clock that later moves.
 */
#include "engine/localisation/localisation.h"
#include "engine/widgets/label.h"
#include "game/npcs/slot_machine/slot_machine_ui.h"
#include "game/npcs/slot_machine/spin_rewards_ui.h"
#include "game/services/ad_manager.h"
#include "game/store/store.h"
#include "tests/game/npcs/trading_test.h"

namespace {

using Corvane::Inventory::SlotMachine;
using Corvane::Inventory::SlotMachineUI;
namespace SpinPoints = Corvane::Inventory::SpinPoints;

// Draws that stop a reel on its first symbol, on its fourth and on its last.
constexpr double kFirst = 1, kFourth = 43.2, kFourthOfOthers = 42.2, kLast = 85.9;

class SlotMachineTest : public TradingTest {
 protected:
  SlotMachineTest() { openMarket(); }
};

TEST_F(SlotMachineTest, APrizeIsPaidOnceHoweverTheSpinEnds) {
  // The reel may come to rest, the window may be closed, or the game may end in the middle of the
  // spin.
  const std::function<void()> endings[] = {[this] { advance(3); }, [this] { leave(); }, [this] { kill(); }};
  for (const auto& end : endings) {
    own(Money::Gold, 10);
    visit("Bandit");
    draws({kFirst});
    SlotMachineUI::Instance->OnSpinButton(0);
    // The second press comes while the reel still turns and must be ignored. One spin costs all 10
    // gold, and the prize of 1 is not shown yet, so the counter reads 0.
    SlotMachineUI::Instance->OnSpinButton(0);
    frame();
    EXPECT_EQ(SlotMachineUI::Instance->goldCounter->text(), "0");
    end();
    advance(3);
    EXPECT_EQ(has(Money::Gold), 1);
    leave();
  }
  // Three rounds with one counted spin each; the last point has survived the end of the game.
  EXPECT_EQ(SpinPoints::count(), 3);
}

TEST_F(SlotMachineTest, ThreeOfAKindFromAnySpinsAreAJackpot) {
  const struct {
    double first, second, third;
    int gold;
  } cases[] = {{kFourth, kLast, kFourthOfOthers, 100}, {kLast, kFourthOfOthers, kLast, 500}, {kLast, kLast, kLast, 0}};
  for (const auto& [first, second, third, gold] : cases) {
    own(Money::Gold, 0);
    SlotMachine machine;
    draws({first, second, third});
    for (const int reel : {0, 1, 2}) machine.spin(reel);
    EXPECT_EQ(has(Money::Gold), gold);
  }
}

TEST_F(SlotMachineTest, ThreeOfAKindPayOnce) {
  own(Money::Gold, 0);
  SlotMachine machine;
  draws({kLast, kFourthOfOthers, kLast, kLast});
  // The fourth spin shows the same symbol on the first reel again, beside two that have already
  // paid, and must not bring another 500.
  for (const int reel : {0, 1, 2, 0}) machine.spin(reel);
  EXPECT_EQ(has(Money::Gold), 500);
}

TEST_F(SlotMachineTest, TheOddsOnItsSideAreTrue) {
  constexpr int kSpins = 860;
  const std::string told = localisation().textOr("SlotMachine/Odds", "");
  for (const int reel : {0, 1, 2}) {
    int trophies = 0;
    for (int spin = 0; spin < kSpins; ++spin) {
      // The draws run evenly through the whole range: 0.05, 0.15 and so on up to 85.95. A symbol
      // without money is a trophy; if 20 of 860 were trophies, the text would have to say 43.
      draws({(spin + 0.5) / 10});
      trophies += !SlotMachine::CurrentSlot(SlotMachine().spin(reel).symbol, reel).money();
    }
    ASSERT_GT(trophies, 0);
    EXPECT_NE(told.find(" " + std::to_string(kSpins / trophies) + " "), told.npos) << told;
  }
}

TEST_F(SlotMachineTest, AJackpotIsShownOnceAllReelsStandAndPointsAreCashedInTheWindow) {
  own(Money::Gold, 0);
  visit("Bandit");
  SlotMachineUI& window = *SlotMachineUI::Instance;
  draws({kFourth, kLast, kFourthOfOthers});
  for (const int reel : {0, 1, 2}) window.OnFreeSpinButton(reel);
  advance(1);
  EXPECT_FALSE(window.jackpotPopup->object().active());
  EXPECT_EQ(window.goldCounter->text(), "0");
  // Three seconds after the start all reels stand, and only now do popup and counter show the 100
  // gold.
  advance(2);
  EXPECT_TRUE(window.jackpotPopup->object().active());
  EXPECT_EQ(window.jackpotPopup->sum->text(), "100");
  EXPECT_EQ(window.goldCounter->text(), "100");
  window.jackpotPopup->Close();

  for (int spins = 0; spins < 10; ++spins) SpinPoints::earn();
  window.OnSpinRewardsButton();
  const auto& first = *window.spinRewards->reward_items.front();
  // The second tap on the same reward pays nothing: 100 and once 5 make 105.
  for (int taps = 0; taps < 2; ++taps) window.spinRewards->OnTakeButton(0);
  EXPECT_EQ(has(Money::Gold), 105);
  EXPECT_FALSE(first.takeButton->object().active());

  // A spin costs 10, so with 9 the button leads to the store instead.
  own(Money::Gold, 9);
  window.OnSpinButton(0);
  frame();
  EXPECT_TRUE(Store::Instance);
}

TEST_F(SlotMachineTest, FreeSpinsAndAdvertsComeBackInTheirTime) {
  own(Money::Gold, 9);
  SlotMachine machine;
  EXPECT_FALSE(machine.spinForGold(1));
  EXPECT_TRUE(machine.spinForFree(1));
  later(30 * 60 - 1);
  EXPECT_FALSE(machine.spinForFree(1));
  // Each reel has its own half hour, so the third is free while the second still waits.
  EXPECT_TRUE(machine.spinForFree(2));
  later(1);
  EXPECT_TRUE(machine.spinForFree(1));

  visit("Bandit");
  SlotMachineUI::Instance->OnVideoButton(0);
  EXPECT_EQ(SlotMachine::secondsUntilAdvert(0), 20 * 60);
  // One advert was started, so the second reward finds none to pay for. Three free spins and one
  // for the advert make 4 points; refused spins earn none.
  for (int times = 0; times < 2; ++times) AdManager::Instance->Reward(AdManager::RewardType::SlotMachine);
  EXPECT_EQ(SpinPoints::count(), 4);
}

TEST_F(SlotMachineTest, PointsPayEachRewardOnceAndThenBeginAnew) {
  own(Money::Gold, 0);
  for (int spins = 1; spins <= 60; ++spins) {
    SpinPoints::earn();
    // The first reward needs ten points and can be taken at that moment and not again later in the
    // round.
    EXPECT_EQ(SpinPoints::take(0), spins == 10);
  }
  EXPECT_EQ(SpinPoints::count(), 50);
  // Taking the last two rewards closes the round: the points return to 0 and the first reward is
  // open again. The three together pay 40 gold.
  EXPECT_TRUE(SpinPoints::take(2) && SpinPoints::take(1));
  EXPECT_EQ(has(Money::Gold), 40);
  EXPECT_EQ(SpinPoints::count(), 0);
  EXPECT_FALSE(SpinPoints::isTaken(0));
}

}  // namespace
