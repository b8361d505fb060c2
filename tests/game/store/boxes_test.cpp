/*
 * Checks what the store's boxes give: the draw from weighted lines, boxes that are owned, the
 * lucky box paid for with adverts, the prize wheel and presents. The tests drive windows by taps
 * or call the reward directly, then compare mailed things, gold and boxes still owned. Mail and
 * gold add up over a test, so counts in a loop are running totals. Short waits go through
 * advance(), waits of minutes or days through later().
 */
#include "game/services/ad_manager.h"
#include "game/store/boxes/loot_boxes.h"
#include "game/store/boxes/lucky_box.h"
#include "game/store/boxes/prize_wheel.h"
#include "game/store/boxes/store_secret_box.h"
#include "game/store/item_cell.h"
#include "tests/game/store/store_test.h"

namespace {

class BoxesTest : public StoreTest {
 protected:
  // Callers expect the advert to have counted when this returns, so the time must outlast the
  // advert.
  void watchAdvert() { advance(5.1); }
  // A prize comes as gold or as mail, and both are counted here. Five gold make one prize and the
  // division drops the rest: 10 gold gained and one mailed thing give 2 + 1 = 3. Gold that fell
  // counts as zero, not as a negative number.
  static int prizes(float goldBefore) {
    int count = game().gold() > goldBefore ? static_cast<int>(game().gold() - goldBefore) / 5 : 0;
    for (const auto& [item, number] : mailed()) count += number;
    return count;
  }
};

TEST_F(BoxesTest, ABoxBringsDifferentThingsAsOftenAsItSays) {
  // Six lines name five items. The bandages stand twice, and the SVD has a 0 as its third value,
  // which keeps it out of the draw.
  const std::vector<StoreItem> lines{{ItemName::Heal_Bandages},         {ItemName::Heal_Bandages},
                                     {ItemName::Heal_Splint},           {ItemName::Weapons_Bat},
                                     {ItemName::Weapons_Pistol, 1, 20}, {ItemName::Weapons_SVD, 1, 0}};
  constexpr int kOpenings = 4000;
  std::map<ItemName, int> seen;
  for (int opening = 0; opening < kOpenings; ++opening) {
    std::set<ItemName> won;
    for (const StoreItem& line : LootBoxes::draw(lines, 3)) won.insert(line.item);
    // A set drops repeats, so a size of 3 proves that the three things of one box differ.
    ASSERT_EQ(won.size(), 3u);
    for (const ItemName item : won) ++seen[item];
  }
  // With 4000 openings the standard error of a share is at most about 0.008, so a tolerance of
  // 0.025 leaves roughly three times that before chance alone fails the test.
  for (const StoreItem& line : lines)
    EXPECT_NEAR(static_cast<float>(seen[line.item]) / kOpenings, LootBoxes::chanceOf(lines, line.item), 0.025f);
  // Asking for more than there is gives each drawable item once: bandages, splint, bat and pistol.
  EXPECT_EQ(LootBoxes::draw(lines, 9).size(), 4u);
  EXPECT_TRUE(LootBoxes::draw({}, 3).empty());
  EXPECT_EQ(PrizeWheel::ChooseWinItem(PrizeWheel::fill({})), -1);
}

TEST_F(BoxesTest, ABoxIsGoneWhenItsThingsAreThere) {
  playOnDisk();
  beginWith();
  LootBoxes::add("pack_3", 2);
  store().OpenShop("", 1);
  tap("pack_3/openButton");
  tap("storeLootBox/Frame/openButton");
  // Box and things must agree after the new start: one of two boxes left and three things mailed.
  startAgain();
  beginWith();
  EXPECT_EQ(LootBoxes::owned("pack_3"), 1);
  EXPECT_EQ(mailed().size(), 3u);
}

TEST_F(BoxesTest, TheLuckyBoxTakesFiveAdvertsAndNoBoughtBox) {
  beginWith();
  LootBoxes::add("pack_5", 1);
  store().OpenStore("");
  tap("pack_5/watchButton");
  for (int adverts = 1; adverts <= 5; ++adverts) {
    // Checked before each advert, so with 0 to 4 watched the box must still give nothing.
    EXPECT_TRUE(LuckyBox::open("pack_5").empty());
    tap("storeLuckyBox/Frame/watchButton");
    watchAdvert();
    EXPECT_EQ(LuckyBox::advertsWatched(), adverts);
    EXPECT_FALSE(LuckyBox::takesAdvert());
    later(kMinute);
  }
  tap("storeLuckyBox/Frame/openButton");
  tap("storeLootBox/Frame/openButton");
  EXPECT_EQ(mailed().size(), 3u);
  // The lucky box draws from pack_5 too, yet the bought pack_5 must not be used up by it.
  EXPECT_EQ(LootBoxes::owned("pack_5"), 1);
  EXPECT_NEAR(LuckyBox::secondsToWait(), kWholeDay, 1);
}

TEST_F(BoxesTest, EachAdvertBringsOnePrizeHoweverTheWheelIsLeft) {
  // The advert is already watched when one of these runs, so the prize is due even if the wheel
  // was not spun, was left while turning, or the game was started anew.
  const std::function<void()> waysToLeave[] = {[&] { store().CloseStoreWindow(); },
                                               [&] { tap("spinButton"), advance(2), tap("MailTab"); },
                                               [&] { tap("spinButton"), advance(6), store().CloseStoreWindow(); },
                                               [&] { tap("spinButton"), advance(20), tap("takeButton"); },
                                               [&] { tap("spinButton"), advance(6), startAgain(), beginWith(); },
                                               [&] { restart(), beginWith(); }};
  playOnDisk();
  beginWith();
  const float gold = game().gold();
  int adverts = 0;
  for (const auto& leave : waysToLeave) {
    store().OnOpenSecretBoxExpress();
    tap("secretBox/Frame/Watch");
    watchAdvert();
    ASSERT_TRUE(isShown("rewardSecretBox"));
    leave();
    advance(1);
    // Gold was read once before the loop, so the total must be 1 after the first way and 6 after
    // the last.
    EXPECT_EQ(prizes(gold), ++adverts);
    EXPECT_GT(StoreSecretBox::Instance->GetTimeToReadyReward(), 0);
    later(11 * kMinute);
  }
}

TEST_F(BoxesTest, TheWheelStopsWithItsPrizeUnderThePointer) {
  beginWith();
  store().OpenStore("");
  AdManager::Instance->Reward(AdManager::RewardType::SecretBox);
  tap("spinButton");
  advance(20);
  const auto sectors = findEvery<WheelItem>();
  // The sector under the pointer is the one whose icon stands highest. The first star unwraps the
  // iterator, the second the pointer in the list.
  const WheelItem& top = **std::ranges::max_element(
      sectors, {}, [](const WheelItem* sector) { return sector->icon->object().position().y; });
  EXPECT_TRUE(top.light->active());
  EXPECT_EQ(top.icon->sprite(), StoreSecretBox::Instance->winItemObject->itemIcon->sprite());
}

TEST_F(BoxesTest, TheWheelsDayBeginsAnewWithoutARestart) {
  beginWith();
  for (int spins = 0; spins < 21; ++spins) {
    EXPECT_LT(PrizeWheel::secondsToWait(), 0);
    AdManager::Instance->Reward(AdManager::RewardType::SecretBox);
  }
  EXPECT_GT(PrizeWheel::secondsToWait(), 23 * kHour);
  // One second past the day. The next reward is used before the check, which shows that the count
  // of 21 began anew and did not merely run out of waiting time.
  later(kWholeDay + 1);
  AdManager::Instance->Reward(AdManager::RewardType::SecretBox);
  EXPECT_LT(PrizeWheel::secondsToWait(), 0);
}

TEST_F(BoxesTest, APresentWaitsUntilItIsOpenedAndTheNextOneIsKeptMeanwhile) {
  beginWith();
  EXPECT_TRUE(store().ActivateGift(Pack::pack_181_1));
  advance(2);
  store().CloseStoreWindow();
  later(400 * kWholeDay);
  // Refused while the first present is still unopened. After 400 days that one must still be there
  // to open.
  EXPECT_FALSE(store().ActivateGift(Pack::pack_181_1));
  advance(2);
  tap("pack_181/openButton");
  tap("recaiveGiftButton");
  EXPECT_EQ(mailed().size(), 3u);
  EXPECT_TRUE(LootBoxes::openGift("pack_181").empty());
  EXPECT_EQ(Store::PurchasersCountHaveBought.get(), 1);

  // Within the same second.
  EXPECT_TRUE(store().ActivateGift(Pack::pack_181_1));
  advance(2);
  EXPECT_TRUE(isShown("pack_181/openButton"));
}

}  // namespace
