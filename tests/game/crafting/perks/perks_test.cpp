/*
 * Checks what a perk's rank asks for, what it gives, and that both outlast a restart. The tests
 * set level, points and gold directly in the game manager, improve or reset ranks through Perks,
 * and read the result from the player's stat. Most then play again and read the same values once
 * more.
 */
#include "game/crafting/perks/perks.h"

#include "tests/game/inventory/bag_test.h"

namespace {

// Its ranks open at the levels 1, 7 and 15, and are worth 5, 10 and 15.
class PerksTest : public BagTest {
 protected:
  // Looked up at each call, so it is also right after playAgain.
  static PerkData& perk() { return *Perks::Instance->perk("QuickLearner"); }
  float stat() const { return player->valueOf(perk().stat); }
  static GameManager& game() { return *GameManager::Instance; }

  void playAgain() {
    restart();
    begin();
    frame();
  }
};

TEST_F(PerksTest, ARankNeedsItsLevelAndAPointAndHoldsAfterARestart) {
  // One level short of what the second rank needs.
  game().SaveLVL(6, true);
  game().SetSkillPoints(2);
  EXPECT_TRUE(Perks::Instance->ImproveRank(perk()));
  EXPECT_EQ(Perks::whyNotImprove(perk()), Perks::Refusal::NotEnoughLVL);
  game().SaveLVL(15, true);
  EXPECT_TRUE(Perks::Instance->ImproveRank(perk()));
  EXPECT_EQ(Perks::whyNotImprove(perk()), Perks::Refusal::NotEnoughPoints);
  EXPECT_FALSE(Perks::Instance->ImproveRank(perk()));
  // A rank's worth replaces that of the rank before: 10, not 5 and 10 together.
  EXPECT_EQ(stat(), 10);

  playAgain();
  EXPECT_EQ(stat(), 10);
  EXPECT_EQ(game().skill_points(), 12) << "fourteen levels have given a point each, and two are spent";
}

TEST_F(PerksTest, HealthThatAPerkHasAddedIsStillThereAfterARestart) {
  game().SaveLVL(3, true);
  game().SetSkillPoints(2);
  const int before = game().GetMaxHP();
  Perks::Instance->ImproveRank(*Perks::Instance->perk("StrongHeart"));
  const int after = game().GetMaxHP();
  EXPECT_GT(after, before);
  // Health is filled to the raised maximum. If loading cut it to the plain maximum before the perk
  // took effect, the added part would be lost.
  game().SaveHP(static_cast<float>(after), true);

  playAgain();
  advance(0.5);
  EXPECT_EQ(game().GetMaxHP(), after);
  EXPECT_EQ(game().HP(), after);
}

TEST_F(PerksTest, GoldTakesOneRankBack) {
  game().SetSkillPoints(1);
  Perks::Instance->ImproveRank(perk());
  game().SaveGold(9);
  EXPECT_FALSE(Perks::Instance->ResetRank(perk()));
  game().SaveGold(20);
  EXPECT_TRUE(Perks::Instance->ResetRank(perk()));
  // Ten gold are left, enough for another reset, but there is no rank to take back.
  EXPECT_FALSE(Perks::Instance->ResetRank(perk()));
  EXPECT_EQ(stat(), 0);

  playAgain();
  EXPECT_EQ(perk().rank, -1);
  EXPECT_EQ(game().skill_points(), 1);
  EXPECT_EQ(game().gold(), 10);
}

}  // namespace
