/*
 * Checks levels, factors and requirements of stats. The first two tests drive a bare IStat made
 * from a small definition and need no player, while the last one asks StatRequirement about a
 * whole survivor.
 */
#include "game/inventory/survivor/stat.h"

#include "game/inventory/items/stat_definition.h"
#include "tests/game/inventory/survivor.h"

namespace {

using Framework::Inventory::StatRequirement;

class StatTest : public GameTest {
 protected:
  StatTest() {
    strength.baseValue = 10;
    strength.maxValue = 20;
    // Pairs of the experience needed and the maximum that the level brings.
    strength.levels = {{0, 20}, {100, 30}, {300, 50}};
  }

  StatDefinition strength;
};

TEST_F(StatTest, ExperienceRaisesTheLevelAndWithItWhatIsPossible) {
  IStat live(strength);
  int heard = 0;
  live.OnLevelChanged.add([&](IStat*) { ++heard; });
  // The experience adds up to 99, 100, 350 and then 50. Losing it doesn't take the level back, so
  // the listener hears two changes and not three.
  for (const auto& [gained, level, most] : {std::tuple(99, 0, 20), {1, 1, 30}, {250, 2, 50}, {-300, 2, 50}}) {
    live.ChangeExperience(static_cast<float>(gained), true);
    EXPECT_EQ(live.currentLevelIndex(), level) << gained;
    EXPECT_EQ(live.currentMaxValue(), most) << gained;
  }
  EXPECT_EQ(heard, 2);
  live.IncreaseLevel(true, true);  // there is none above
  EXPECT_EQ(live.currentLevelIndex(), 2);
  live.DecreaseLevel(true, true);
  EXPECT_EQ(live.currentMaxValue(), 30);
}

TEST_F(StatTest, FactorsCountOnTopAndNeverBeyondTheMost) {
  IStat live(strength);
  live.SetFactor(1.5f, true);
  EXPECT_EQ(live.currentValue(), 15);
  EXPECT_EQ(live.currentValueNormalized(), 0.75f);
  // The factor is now 2.5, which would make 25 out of 10, but the maximum of 20 holds.
  live.ChangeFactor(1, true);
  EXPECT_EQ(live.currentValue(), 20);
  live.SetFactorMax(2, false, true);
  EXPECT_EQ(live.currentMaxValue(), 40);
}

TEST_F(SurvivorTest, SomeThingsAskForACertainSurvivor) {
  using enum StatRequirement::FilterType;
  StatDefinition* level = ItemManager::database()->stat("statLVL");
  player->stats().Get(level)->SetCurrentValueRaw(10, true);
  // Both bounds include the value itself: a survivor of level 10 passes HigherThan 10 as well as
  // LowerThan 10.
  for (const auto& [filter, value, may] : {std::tuple(HigherThan, 10, true),
                                           {HigherThan, 11, false},
                                           {LowerThan, 10, true},
                                           {LowerThan, 9, false},
                                           {ExactMatch, 10, true},
                                           {ExactMatch, 9, false}}) {
    StatRequirement wanted;
    wanted.stat = level;
    wanted.value = static_cast<float>(value);
    wanted.filterType = filter;
    EXPECT_EQ(wanted.CanUse(player), may) << value;
    EXPECT_FALSE(wanted.CanUse(nullptr));
  }
}

}  // namespace
