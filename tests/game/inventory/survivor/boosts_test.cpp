/*
 * Checks what food, medicine and boosts do when used, and when their use is refused. The tests set
 * the survivor's numbers through GameManager, use an item through use(), and read the result back
 * from the stats, the bag or the message shown. Time is moved by advance() for boosts that run
 * out, or by the wall clock alone for dates that are no longer right.
 */
#include <gmock/gmock.h>

#include "engine/localisation/localisation.h"
#include "tests/game/inventory/bag_test.h"

namespace {

using enum ItemName;

// Food and stimulants, with the survivor's numbers behind them.
class BoostsTest : public BagTest {
 protected:
  // Puts one item into the bag first, so a refused use leaves it there. The frame afterwards lets
  // the effects arrive before the caller looks.
  bool use(ItemName kind) {
    Inventory::AddItem(kind);
    const bool isUsed = Inventory::FindItemInventory(kind)->Use() > 0;
    frame();
    return isUsed;
  }
  GameManager& game() { return *GameManager::Instance; }
};

TEST_F(BoostsTest, StrongerStimulantTakesOverAndEndsWhenTheFirstWouldHave) {
  const auto resistance = [&] {
    return window->statOfPlayer(window->statDamageResistanceAmplification)->currentValue();
  };
  EXPECT_TRUE(use(Heal_TinctureOfEndurance));
  EXPECT_EQ(resistance(), 20);
  EXPECT_EQ(game().resistanceDamageIcon, static_cast<int>(Heal_TinctureOfEndurance));
  const int end = game().resistanceDamageDate;
  EXPECT_EQ(end, GameManager::CurrentDate() + 600);

  // The same boost is refused while it runs, and the refused tincture is the one still counted in
  // the bag.
  EXPECT_FALSE(use(Heal_TinctureOfEndurance));
  EXPECT_EQ(Inventory::GetItemCount(Heal_TinctureOfEndurance, false), 1u);
  EXPECT_TRUE(use(Heal_TinctureOfStrength));  // another kind of boost
  // The resistance goes from 20 to 40, but the date stays the one the tincture set, so a stronger
  // boost gains no time.
  EXPECT_TRUE(use(Heal_Hyperstimulator));
  EXPECT_EQ(resistance(), 40);
  EXPECT_EQ(game().resistanceDamage, 40);
  EXPECT_EQ(game().resistanceDamageDate, end);

  window->RestartTinctureTimers();
  // One second more than the 600 the boost was given.
  advance(601);
  EXPECT_EQ(resistance(), 0);
  EXPECT_TRUE(use(Heal_TinctureOfEndurance));
}

TEST_F(BoostsTest, WhatStillRefreshesHimIsNotTakenInVain) {
  EXPECT_TRUE(use(Heal_EnergyTonic));
  EXPECT_TRUE(use(Heal_Neurostimulator));
  advance(301);  // the boost ends with the tonic, and the stimulant goes on
  EXPECT_FALSE(use(Heal_Neurostimulator));
  EXPECT_EQ(Inventory::GetItemCount(Heal_Neurostimulator, false), 1u);
}

TEST_F(BoostsTest, NoStimulantLastsUntilTheDateOfAClockThatWasPutRight) {
  const auto turnClock = [this](int days) { run().clock.setWall(run().clock.wall() + std::chrono::days(days)); };
  turnClock(365);
  // Taken while the clock is a year ahead, so once the clock goes back its end lies about a year
  // away. Restarting the timers has to drop the boost rather than wait for that date.
  EXPECT_TRUE(use(Heal_GenomeOfInvisibility));
  turnClock(-365);
  window->RestartTinctureTimers();
  EXPECT_EQ(KnownStats::statInvisibleGenom.value(), 0);
}

TEST_F(BoostsTest, NobodyEatsOnAFullStomach) {
  game().SaveHunger(100, true);
  game().SaveWater(40, true);
  EXPECT_FALSE(use(Food_Jerky));
  EXPECT_FALSE(use(Food_SweetPotato));
  EXPECT_TRUE(use(Food_WaterBottle));
  EXPECT_TRUE(use(Food_Bananas));  // good for the thirst
  // Water went from 40 to 74, so the bottle and the bananas gave 34 together and the refused food
  // gave nothing.
  EXPECT_EQ(game().water(), 74);
  game().SaveHunger(50, true);
  EXPECT_TRUE(use(Food_SweetPotato));
  EXPECT_EQ(game().hunger(), 58);
}

TEST_F(BoostsTest, WhoIsFullHearsWhy) {
  game().SaveHunger(100, true);
  game().SaveWater(100, true);
  for (const auto& [kind, reason] : {std::pair{Food_Jerky, "Inventory/NotHungry"},
                                     {Food_WaterBottle, "Inventory/NotThirsty"},
                                     {Food_Bananas, "Inventory/NoAppetite"}}) {
    EXPECT_FALSE(use(kind));
    EXPECT_EQ(Inventory::langDatabase().collectionFull.message(), localisation().textOrTerm(reason));
  }
}

TEST_F(BoostsTest, MedicineKeepsUntilItDoesHimGood) {
  game().SaveHunger(100, true);
  struct Case {
    ItemName kind;
    float health, radiation, water;
    bool isUsed;
  };
  // Radiation of 20 leaves at most 80 health, so in the rows with 80 and 20 he is as healthy as he
  // can be and only the rays give a reason for the medicine. The tea is accepted for thirst alone,
  // and the hyperstimulator even when nothing is wrong.
  for (const Case& now : {Case{Heal_Bandages, 100, 0, 100, false},
                          {Heal_Bandages, 90, 0, 100, true},
                          {Heal_Antibiotics, 100, 0, 100, false},
                          {Heal_Antibiotics, 80, 20, 100, true},
                          {Heal_AntiRadPills, 100, 0, 100, false},
                          {Heal_AntiRadPills, 80, 20, 100, true},
                          {Heal_HerbalTea, 100, 0, 100, false},
                          {Heal_HerbalTea, 100, 0, 50, true},
                          {Heal_Hyperstimulator, 100, 0, 100, true}}) {
    game().SaveRadiation(now.radiation, true);
    game().SaveHP(now.health, true);
    game().SaveWater(now.water, true);
    EXPECT_EQ(use(now.kind), now.isUsed) << textOf(now.kind);
    // Only a refusal leaves a message to compare.
    if (now.isUsed) continue;
    EXPECT_EQ(Inventory::langDatabase().collectionFull.message(), localisation().textOrTerm("Hud/NotHurt"));
  }
}

TEST_F(BoostsTest, WhatRadiatesTakesItsShareOfTheHealth) {
  game().SaveHunger(50, true);
  EXPECT_TRUE(use(Food_CrocodileMeat));
  EXPECT_EQ(game().radiation(), 3);
  EXPECT_EQ(game().HP(), 95);  // raw meat hurts, too
  // Asks for far more than fits: health stops at 97, which is 100 less the 3 points of radiation.
  KnownStats::statHP.change(50);
  EXPECT_EQ(game().HP(), 97);
}

}  // namespace
