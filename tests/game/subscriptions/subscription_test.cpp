/*
 * Checks what subscription calendars pay, how gifts and purchases follow each other, and what
 * survives restarts, clock changes and damaged storage. The tests that count gold copy a cycle
 * from the model before time passes and later compare the balance with the sum of its days.
 * daysLater moves the clock and then lets the controller catch up, so both halves belong together.
 * controller() and model() go through the controller's Instance, so a test begins a game before it
 * uses them; only give() is also called earlier.
 */
#include <algorithm>
#include <set>

#include "engine/storage/stored_settings.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/liveops/subscriptions/subscription_reward_generator.h"
#include "game/liveops/subscriptions/subscription_slots.h"
#include "game/liveops/subscriptions/subscription_store_card_view.h"
#include "game/locations/loot_generator_settings.h"
#include "game/store/reward_delivery.h"
#include "tests/game/store/store_test.h"

namespace SubscriptionSystem {
namespace {

class SubscriptionTest : public StoreTest {
 protected:
  static SubscriptionController& controller() { return *SubscriptionController::Instance; }
  static SubscriptionModel& model() { return controller().model; }
  static void give(const char* productId) { SubscriptionController::GrantGiftOrQueue(productId); }
  static int gold() { return static_cast<int>(game().gold()); }
  // Relies on gold being the last item of each day, and days must not exceed the length of the
  // cycle.
  static int goldOf(const Cycle& cycle, int days) {
    int sum = 0;
    for (int day = 0; day < days; ++day) sum += cycle.at(day).Items.back().count;
    return sum;
  }
  // A negative number sets the clock back, and the controller catches up then as well.
  void daysLater(int days) {
    later(days * kWholeDay);
    controller().CatchUpDeliveries();
  }
};

TEST_F(SubscriptionTest, EachDayOfAGiftedWeekComesOnceClaimedOrNotAndAcrossAKill) {
  playOnDisk();
  beginWith();
  const int before = gold();
  RewardDelivery::Send({static_cast<int>(ItemName::Resources_SubscriptionWeekly), 1});
  const Cycle week = model().GetActiveCycle();
  ASSERT_EQ(week.size(), 7u);
  EXPECT_TRUE(model().IsOneTimeGranted(kWeeklyProduct));
  // What was mailed before the week is the base, and the things of all seven days are added to it.
  // Gold is taken out again because it is compared through the balance.
  std::map<ItemName, int> expected = mailed();
  for (const SUB_DayReward& day : week) {
    for (const DR_StackItem& stack : day.Items) expected[static_cast<ItemName>(stack.idItem)] += stack.count;
  }
  expected.erase(ItemName::Resources_Gold);

  daysLater(2);
  // Days count from 0. Two days on, day 3 is still to come, while -1 and 7 lie outside the week of
  // 0 to 6. Day 1 is past but can still be claimed.
  for (const int day : {-1, 3, 7}) EXPECT_FALSE(model().ClaimDay(day)) << day;
  EXPECT_TRUE(model().ClaimDay(1));
  // One frame is all that passes between the claim and the new start, so the claim has to be on
  // disk by then.
  frame();
  startAgain();
  beginWith();
  EXPECT_FALSE(model().ClaimDay(1));
  EXPECT_TRUE(model().HasUnclaimedDays());

  // Long after the end the unclaimed days have arrived too. The total is seven days, so day 1,
  // claimed by hand, was not paid again.
  daysLater(365);
  EXPECT_EQ(model().ActiveProductId(), "");
  EXPECT_EQ(gold(), before + goldOf(week, 7));
  EXPECT_EQ(mailed(), expected);
  EXPECT_EQ(model().Ledger().Data().E.back().D, "why=gift_ended");
}

TEST_F(SubscriptionTest, APurchaseBringsItsPreviewAndTheGiftGoesOnAfterIt) {
  beginWith();
  give(kWeeklyProduct);
  // The preview is drawn before the purchase and compared with the gold that the month brings, so
  // the purchase must take over this very cycle and not draw another.
  const Cycle week = model().GetActiveCycle(), preview = model().GetOrCreatePreviewCycle(kMonthlyProduct);
  daysLater(3);
  model().ClaimDay(0);
  controller().OnSubscriptionPurchased(kMonthlyProduct, true);
  EXPECT_TRUE(controller().IncludesNoAds());
  EXPECT_EQ(model().GiftQueueCount(), 1);

  const int before = gold();
  // The month takes 30 of these 31 days. The gift had stopped at day 3 and goes on for one, which
  // makes its index 4. Day 0 stays claimed, and day 3 can still be claimed.
  daysLater(31);
  EXPECT_EQ(gold(), before + goldOf(preview, 30));
  EXPECT_TRUE(model().IsGiftOnlyActive());
  EXPECT_EQ(goldOf(model().GetActiveCycle(), 7), goldOf(week, 7));
  EXPECT_EQ(model().GetCurrentDayIndex(), 4);
  EXPECT_FALSE(model().canClaim(0));
  EXPECT_TRUE(model().canClaim(3));
}

TEST_F(SubscriptionTest, GiftsWaitForTheControllerAddUpAndKeepTheirWeekday) {
  // Of these entries only the two weeks count; those without a number, with another or an empty
  // name, or with a negative count are passed over. With the week given before the game begins
  // that makes three.
  PlayerPrefsExtend::SetString("SubscriptionPendingGifts", "nonsense;other=1;subscription_weekly=2;=4;x=-1");
  give(kWeeklyProduct);
  beginWith();
  give(kMonthlyProduct);
  EXPECT_EQ(PlayerPrefsExtend::GetString("SubscriptionPendingGifts"), "");
  later(kMinute);
  // 3 weeks of 7 days; the month that waits behind them is not included.
  EXPECT_EQ(model().RemainingDays(), 21);
  daysLater(16);
  // 16 days are two full weeks and 2 days of the third. Five more days complete 21, and the month
  // starts.
  EXPECT_EQ(model().GetCurrentDayIndex(), 2);
  daysLater(5);
  EXPECT_TRUE(model().runs(kMonthlyProduct));
}

TEST_F(SubscriptionTest, AClockSetToAndFroWinsNoDay) {
  beginWith();
  const int before = gold();
  give(kWeeklyProduct);
  const Cycle week = model().GetActiveCycle();
  // Each round goes three days forward, claims whatever it can and goes back again. After four
  // rounds the clock stands where it began, yet the week must be over and each of its days paid
  // exactly once.
  for (int round = 0; round < 4; ++round) {
    daysLater(3);
    for (int day = 0; day < 7; ++day) model().ClaimDay(day);
    daysLater(-3);
    EXPECT_FALSE(model().HasUnclaimedDays());
  }
  EXPECT_FALSE(model().IsActive());
  EXPECT_EQ(gold(), before + goldOf(week, 7));
}

// On its last morning the next calendar has begun, of which only that day is his.
TEST_F(SubscriptionTest, ABoughtMonthBringsOneMonthToWhoeverLooksInOnItsLastMorning) {
  beginWith();
  controller().OnSubscriptionPurchased(kMonthlyProduct, false);
  const Cycle month = model().GetActiveCycle();
  const int before = gold();
  // Two hours back and 30 days forward is 29 days and 22 hours after the purchase, short of the
  // full month, and yet all 30 days must be paid.
  later(-2 * kHour);
  daysLater(30);
  EXPECT_EQ(gold(), before + goldOf(month, 30));
  const Cycle next = model().GetActiveCycle();
  daysLater(45);
  EXPECT_EQ(model().ActiveProductId(), "");
  // Of the next calendar only its first day is added, however long he stays away.
  EXPECT_EQ(gold(), before + goldOf(month, 30) + goldOf(next, 1));
}

TEST_F(SubscriptionTest, AnOrderThatWasNeverDeliveredLengthensItsSubscriptionOnce) {
  beginWithBilling();
  advance(1);
  ASSERT_TRUE(Purchaser::Instance->BuyPack(kWeeklyProduct));
  advance(0.5);
  EXPECT_TRUE(controller().SaveHoldsOtherStoreSubscription(kMonthlyProduct));
  // The store now lists a second order that differs only in its transaction, as a renewal unknown
  // to the game would. The first start must lengthen 7 days to 14, and the second must recognise
  // the order and leave it at 14.
  billing->orders.push_back(billing->orders.back());
  billing->orders.back().transaction = "renewal";
  for (int starts = 0; starts < 2; ++starts) {
    restart();
    later(kMinute);
    beginWithBilling();
    advance(2);
    EXPECT_EQ(model().RemainingDays(), 14);
  }
}

TEST_F(SubscriptionTest, AnUnreadableRecordOrLedgerIsKeptAsideAndTheOtherStays) {
  beginWith();
  give(kWeeklyProduct);
  // Breaks the ledger only: the subscription still runs and its first day can be claimed.
  restart([] { storedSettings().setText(SubscriptionLedger::DEFAULT_KEY, "{ \"E\": ["); });
  beginWith();
  EXPECT_TRUE(model().IsActive());
  EXPECT_TRUE(model().ClaimDay(0));
  restart([] {
    // This time the record is well formed, but its start is next to the smallest 64-bit number, so
    // it has to be refused for its value. The ledger, begun anew after the first damage, must keep
    // its one row.
    storedSettings().setText(SubscriptionSaver::kKey,
                             "<SUB_SavedData><ActiveProductId>subscription_weekly</ActiveProductId>"
                             "<CycleStartTicks>-9223372036854775807</CycleStartTicks></SUB_SavedData>");
  });
  beginWith();
  EXPECT_EQ(model().ActiveProductId(), "");
  EXPECT_EQ(model().Ledger().Data().E.size(), 1u);
  for (const std::string key : {SubscriptionLedger::DEFAULT_KEY, SubscriptionSaver::kKey})
    EXPECT_NE(storedSettings().getText(key + ".unreadable1"), "") << key;
}

TEST_F(SubscriptionTest, CardsOfferWhatCanBeBoughtBesideWhatRuns) {
  beginWith();
  // Gives one word for each configuration, in their order. The first property that holds decides,
  // so a switch is named even if the card could also be bought.
  const auto offers = [] {
    std::string all;
    for (const SubscriptionConfig& config : SubscriptionModel::Configs()) {
      const SubscriptionOffer offer(model(), config);
      all += offer.isSwitch ? "switch " : offer.canBuy ? "buy " : offer.canManage ? "manage " : "nothing ";
    }
    return all;
  };
  give(kWeeklyProduct);
  EXPECT_EQ(offers(), "buy buy ");
  controller().OnSubscriptionPurchased(kWeeklyProduct, false);
  EXPECT_EQ(offers(), "manage switch ");
  controller().OnSubscriptionPurchased(kMonthlyProduct, false);
  EXPECT_EQ(offers(), "manage manage ");
  controller().OnSubscriptionPurchased(kWeeklyProduct, true);
  EXPECT_EQ(offers(), "nothing nothing ");
  // 349 / 7 = 49.86 is rounded to 50, and 2.99 / 7 = 0.427 to 0.43. The currency sign is taken
  // from the store's text and put behind the number.
  EXPECT_EQ(SubscriptionOffer::pricePerDayText(349, "349,00 ₽", 7), "50₽/day");
  EXPECT_EQ(SubscriptionOffer::pricePerDayText(2.99f, "$2.99", 7), "0.43$/day");
}

TEST_F(SubscriptionTest, ASlotShowsTheTierOfItsThingInItsColour) {
  beginWith();
  auto& slot = *place<SubscriptionOnceItemSlotUI>("UI/Subscription/Slot");
  for (const auto& [kind, tier] :
       {std::pair{ItemName::Weapons_Revolver, "II"}, {ItemName::Resources_Wood, ""}, {ItemName::Weapons_Bat, "I"}}) {
    SCOPED_TRACE(textOf(kind));
    slot.SetItem({static_cast<int>(kind), 1});
    EXPECT_EQ(slot.tierText->text(), tier);
    // *tier is the first character, which is 0 for an empty text: wood has no tier, so its badge
    // must be hidden and its colour is not compared.
    EXPECT_EQ(slot.tierImg->object().active(), *tier != 0);
    EXPECT_TRUE(*tier == 0 || slot.tierImg->colour() == ItemManager::database()->item(kind)->rarity->color);
  }
}

TEST_F(SubscriptionTest, EveryTierHasFullDaysWhichRepeatNothingEarly) {
  for (const SubscriptionConfig& config : SubscriptionModel::Configs()) {
    for (const int level : kFirstLevelOfTiers) {
      const Cycle cycle = SubscriptionRewardGenerator::GenerateCycle(config.dayTables(tierOfLevel(level)), 30);
      std::set<int> weapons;
      for (std::size_t day = 0; day < cycle.size(); ++day) {
        EXPECT_EQ(std::ranges::count(cycle[day].Items, 0, &DR_StackItem::idItem), 0);
        // The weapon is the first item of a day. For as many days as the table has weapons each
        // must be a new one: with five in the table, days 0 to 4 must bring five different ids.
        if (day < config.Weapons->LootItems.size()) weapons.insert(cycle[day].Items.front().idItem);
      }
      EXPECT_EQ(weapons.size(), config.Weapons->LootItems.size());
      EXPECT_GE(SubscriptionRewardGenerator::GenerateOneTimeItems(config.oneTimeTable(tierOfLevel(level))).size(), 3u);
    }
  }
}

TEST_F(SubscriptionTest, AFullLedgerKeepsPurchasesAndNoRowTwice) {
  SubscriptionLedger ledger;
  EXPECT_TRUE(ledger.Append({.T = 5, .K = "buy", .P = "p", .R = "1", .D = "ch=store;orig=;tok="}));
  EXPECT_TRUE(ledger.Append({.T = 6, .K = "per", .P = "p", .R = "1", .D = "src=purchase"}));
  // A second "per" row for the same product and number is refused although its source differs, but
  // the one with "src=chain" below is accepted.
  EXPECT_FALSE(ledger.Append({.K = "per", .P = "p", .R = "1", .D = "src=renewal"}));
  EXPECT_TRUE(ledger.Append({.K = "per", .P = "p", .R = "1", .D = "src=chain"}));
  for (int day = 0; day < 200; ++day) ledger.Append({.K = "day", .P = "p", .R = toText(day)});
  ledger.Flush();
  SubscriptionLedger read;
  read.Load();
  // 3 + 200 rows were offered and 200 are kept. The purchase and both period rows stay in front
  // and days 0 to 2 are dropped, so the row at index 3 is day 3. It is read by a second ledger,
  // hence from storage and not from memory.
  ASSERT_EQ(read.Data().E.size(), 200u);
  EXPECT_EQ(read.Data().E[0].K, "buy");
  EXPECT_EQ(read.Data().E[3].R, "3");
  EXPECT_EQ(read.Data().First.at("p"), 5);
}

}  // namespace
}  // namespace SubscriptionSystem
