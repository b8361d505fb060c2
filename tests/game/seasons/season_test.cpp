/*
 * Plays the game through days, seasons and restarts by moving the fixture's clock, and compares
 * what the player receives as gold, items, mail and flags with what the content promises. Time,
 * the stored settings and the controllers behind season(), calendar() and giftedWeek() are the
 * shared state, so the order of date changes, scene changes and purchases matters in each test.
 * Stored values that a start should read are written before play(), or inside restart(). Scene
 * tests pass through a bare scene so that the map or village is entered anew under the new date.
 */
#include "engine/content/content.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "game/core/game_clock.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/liveops/daily_rewards/daily_reward_popup.h"
#include "game/liveops/reward_widgets.h"
#include "game/liveops/season/season_windows.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/ui/hud/status.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/seasonal_objects.h"
#include "tests/game/seasons/new_days_test.h"
#include "tests/played_on.h"

namespace {

// Rewards added up, by what they are.
struct Takings {
  // A missing item starts at zero in the map, so repeated lines of one item add up and an item
  // never added reads as 0.
  void add(const StoreItem& line) { of[line.item] += line.number; }
  void add(const SubscriptionSystem::Stacks& stacks) {
    for (const auto& stack : stacks) of[static_cast<ItemName>(stack.idItem)] += stack.count;
  }
  std::map<ItemName, int> of;
};

// Looked up at each call rather than kept, so it also holds after the game was started again.
SubscriptionSystem::SubscriptionModel& giftedWeek() {
  return SubscriptionSystem::SubscriptionController::Instance->model;
}

}  // namespace

TEST_F(NewDaysTest, SeasonsFollowEachOtherThroughTheYearsWithinThreeDays) {
  int daysWithout = 0;
  for (DateTime day(2027, 1, 1, 12); day.year() < 2029; day = day + TimeSpan::ofDays(1)) {
    // Counts consecutive days without a season and falls back to 0 on the first day that has one;
    // three in a row pass, a fourth stops the test.
    daysWithout = BattlePassConfig::termAt(day) ? 0 : daysWithout + 1;
    ASSERT_LE(daysWithout, 3) << toText(day);
  }
  // A season keeps its number across the new year, so February 2027 still belongs to one named
  // after 2026.
  EXPECT_EQ(BattlePassConfig::termAt(DateTime(2027, 2, 1))->number, "Christmas2026");
}

TEST_F(NewDaysTest, TheSeasonsButtonBearsItsSign) {
  play();
  Object& button = Status::Instance->battlePassButton->object();
  button.setActive(true);
  EXPECT_EQ(button.child("Sign")->find<Image>()->sprite(), season().config->icon);
}

TEST_F(NewDaysTest, ABadgeCountsOnAfterTheHudWasHidden) {
  play();
  auto& badge = *place<WaitingRewardsBadge>("daily/Badge");
  frame();
  // Switched off and on once, so the badge must go on following the rewards after it was hidden.
  for (const bool isShown : {false, true}) badge.object().setActive(isShown);
  EXPECT_FALSE(badge.badge->active());
  carryOutAll(season().TaskList);
  advance(1.1);
  EXPECT_TRUE(badge.badge->active());
  season().takeAll();
  advance(1.1);
  EXPECT_FALSE(badge.badge->active());
}

// He comes every day for the calendar and the daily tasks, every third for the season's, and now and then for its
// rewards. Every fourth day the game is killed, and he tries it all again.
TEST_F(NewDaysTest, AMonthWithKillsAndAChangeOfSeasonPaysEveryRewardOnce) {
  constexpr int kDays = 31;
  playOnDisk();
  setDay(2026, 7, 10);
  play();
  const float goldBefore = game().gold();
  const int dronesBefore = game().reanimator();
  auto mailBefore = mailed();
  // What is due is summed from the content alone. The gifted items are also kept apart, so that
  // the weekly gold can be judged without them.
  Takings due, gifted;
  std::map<std::string, int> levelsReached;
  for (int day = 0; day < kDays; ++day) {
    const DateTime date = DateTime(2026, 7, 10) + TimeSpan::ofDays(day);
    goToDay(date.year(), date.month(), date.day());
    // The calendar starts at its first entry on July 10 and again on the first of August: July 31
    // is entry 21, August 1 is entry 0, August 9 is entry 8.
    due.add(calendar().calendar()[date.month() == 7 ? day : date.day() - 1].free);
    for (const auto& task : dailyTasks()) {
      for (const StoreItem& line : task->written.reward) due.add(line);
    }
    // Days 1, 5, 9 and so on run twice with a kill in between. What is due was added before this
    // loop, so anything paid again by the second try breaks the sums. On days 1, 13 and 25 the
    // season's tasks and rewards are repeated as well.
    for (int tries = day % 4 == 1 ? 2 : 1; tries > 0; --tries) {
      calendar().take();
      carryOutAll(dailyTasks());
      if (day % 3 == 1) carryOutAll(season().TaskList);
      if (day % 6 == 1) season().takeAll();
      frame();
      if (tries == 1) break;
      startAgain();
      play();
    }
    // Overwritten daily, so each season's path ends up with the level of the last day played in
    // it.
    levelsReached[season().config->path()] = season().BP_Level;
    if (const int today = giftedWeek().GetCurrentDayIndex(); giftedWeek().ClaimDay(today)) {
      for (Takings* sum : {&due, &gifted}) sum->add(giftedWeek().GetActiveCycle()[today].Items);
    }
  }
  // Only the running season can still be emptied by hand; what was left of the earlier one must
  // have come by itself, as its levels are due in full below.
  season().takeAll();
  ASSERT_TRUE(giftedWeek().IsOneTimeGranted(SubscriptionSystem::kWeeklyProduct));
  due.add(giftedWeek().GetOrCreateOneTimeItems(SubscriptionSystem::kWeeklyProduct));

  ASSERT_EQ(levelsReached.size(), 2u);
  for (const auto& [path, reached] : levelsReached) {
    // The level is a count while the list starts at 0: level 3 makes entries 0, 1 and 2 due.
    for (int level = 0; level < reached; ++level) due.add(loadAsset<BattlePassConfig>(path)->levels[level].free);
  }
  // The weekly check below accepts 125 to 175, which over 31 days means about 554 to 775 gold
  // without the gifts.
  const float gold = game().gold() - goldBefore;
  EXPECT_EQ(gold, due.of[ItemName::Resources_Gold]);
  // Two of the year's three gifted weeks fall into this month: they come on top.
  EXPECT_NEAR((gold - gifted.of[ItemName::Resources_Gold]) / kDays * 7, 150, 25);
  EXPECT_EQ(game().reanimator() - dronesBefore, due.of[ItemName::Heal_Reanimator]);
  // Keeps the comparison above from passing as 0 against 0.
  EXPECT_GE(due.of[ItemName::Heal_Reanimator], 1);
  EXPECT_TRUE(SettingsExtension::GetBool("BP_S1_Stickers_Free"));
  for (const auto& [item, number] : mailed()) EXPECT_EQ(number - mailBefore[item], due.of[item]) << textOf(item);
  // The loop above visits only items that were mailed, so one that is due but never sent would
  // slip through it; nails are asked for by name.
  EXPECT_EQ(mailed()[ItemName::Resources_Nails], due.of[ItemName::Resources_Nails]);
}

TEST_F(NewDaysTest, PremiumLinesBringWhatWasReachedBeforeTheyWereBought) {
  beginWithBilling();
  advance(1.1);
  const float before = game().gold();
  calendar().take();
  EXPECT_FALSE(season().take({1, false}));
  // This reference is used again after the purchases, so the list must keep the same task objects
  // while packs are bought.
  const GameTasks::BaseGameTask& premiumTask = **std::prev(season().TaskList.end());
  EXPECT_FALSE(season().TaskList.mayCount(premiumTask));

  // The premium reward of level 1 is still refused before the third pack.
  for (const char* pack : {"pack_183_1", "pack_132_1", "pack_131_1"}) {
    EXPECT_FALSE(season().take({1, true}));
    Purchaser::Instance->BuyPack(pack);
    advance(0.5);
  }
  // take() was called once, before any purchase, so the premium part of that day must be paid
  // without a second call.
  EXPECT_EQ(game().gold() - before, calendar().calendar()[0].free.number + calendar().calendar()[0].premium->number);
  EXPECT_EQ(season().waitingRewards().size(), 22u);
  EXPECT_TRUE(season().TaskList.mayCount(premiumTask));

  goToDay(2026, 8, 2);
  EXPECT_TRUE(SettingsExtension::GetBool("BP_S1_Stickers_Premium")) << "the next season has sent what was owed";
  EXPECT_FALSE(season().BP_Premium || calendar().isPremium());
  // The clock returns to a date of the earlier season, but the stored number must stay with the
  // later one.
  goToDay(2026, 5, 6);
  EXPECT_EQ(Stored::kSeasonNumber.get(), "Halloween2026") << "no season begins twice";
}

TEST_F(NewDaysTest, ASeasonOfTheParametersIsAwaitedAndNotReplacedBeforeItsEnd) {
  // Stored before play(), so that the game starts with a season already set: on May 4 it is six
  // days away, and on May 22 its end has passed and the next one takes over.
  Stored::kSeasonNumber.set("Christmas_7");
  Stored::kSeasonStart.set(DateTime(2026, 5, 10));
  Stored::kSeasonEnd.set(DateTime(2026, 5, 20));
  play();
  EXPECT_EQ(season().GetBattlePassState(), BattlePassState::NotStartedYet);
  EXPECT_TRUE(season().TaskList.empty());
  goToDay(2026, 5, 12);
  EXPECT_EQ(season().NeedShowBattlepassVillage(), SceneName::BattlepassChristmas);
  EXPECT_FALSE(season().TaskList.empty());
  goToDay(2026, 5, 22);
  EXPECT_EQ(Stored::kSeasonNumber.get(), "Summer2026");
}

TEST_F(NewDaysTest, TheMapTellsEachPieceOfNewsOnceAndTheEndGivesWhatIsLeft) {
  play();
  season().OnPurchase("pack_132_1");
  const struct {
    int month, day;
    bool hasNews;
  } visits[] = {{5, 4, true}, {5, 4, false}, {7, 28, true}, {7, 29, false}, {7, 30, true}, {7, 31, false}};
  for (const auto& [month, day, hasNews] : visits) {
    playOnInPeace();
    // Leaving the map first makes each visit a new entry, even when the date stays the same as on
    // the second visit.
    go(kBareScene);
    goToDay(2026, month, day);
    go("MapScene");
    EXPECT_EQ(findFirst<SeasonNewsPopup>() != nullptr, hasNews) << month << "/" << day;
    // The daily reward popup is called for exactly on those visits that bring no season news.
    EXPECT_EQ(static_cast<bool>(DailyRewardSystem::DailyRewardPopup::Activate), !hasNews) << month << "/" << day;
  }
  // Nothing here takes the level 1 reward, so its number in the mail shows that the season's end
  // sent it.
  EXPECT_EQ(mailed()[season().itemOf({1, false}).item], season().itemOf({1, false}).number);
}

TEST_F(NewDaysTest, ARecordThatCannotBeReadBeginsAnewAndTheOthersStay) {
  play();
  // The rounds build on each other: premium and the level carry over, and only the record named by
  // the key is spoilt. "BP_reward" comes last because its loss sets the level back to 0.
  for (const std::string key : {"DailyTasksSave", "DailyRewardSaveKey", "BP_tasks", "BP_StartDate", "BP_reward"}) {
    // Taken before each restart, so canTake() is true afterwards only if the calendar's own record
    // was lost.
    calendar().take();
    season().OnPurchase("pack_130_1");
    if (season().BP_Level == 0) season().OnPurchase("pack_132_1");
    frame();
    restart([&] { storedSettings().setText(key, "{<"); });
    play();
    EXPECT_EQ(dailyTasks().records().size(), 3u) << key;
    EXPECT_EQ(season().TaskList.records().size(), 4u) << key;
    EXPECT_EQ(calendar().canTake(), key == "DailyRewardSaveKey") << key;
    EXPECT_EQ(season().BP_Level + 0, key == "BP_reward" ? 0 : 1) << key;
    EXPECT_TRUE(season().BP_Premium) << key;
  }
  EXPECT_TRUE(SettingsExtension::GetBool("BP_S1_Stickers_Premium")) << "what the first level owed has come";
}

TEST_F(NewDaysTest, WhatHeLeavesInAVillageComesByMailWhenItCloses) {
  play();
  go("BattlepassVillage");
  const auto boxes = findEvery<BoxTrigger>();
  const auto box = std::ranges::find(boxes, "Simple Box 1600000006178", &BoxTrigger::uniqueName);
  // The iterator is dereferenced from here on, so a missing box has to end the test.
  ASSERT_NE(box, boxes.end());
  (*box)->AddItem(static_cast<uint32_t>(ItemName::Weapons_AK74), 1, 50);
  (*box)->AddItem(static_cast<uint32_t>(ItemName::Resources_Rope), 3, 0);
  (*box)->ChangedBoxCollection();
  // A desk of that name is at work on two more of his things.
  Object& desk = instantiate(*loadTemplate("Benches/Desk"));
  auto& work = *desk.find<ObjectSaverLoader>();
  // Loading under the box's name ties the desk's saved work to the same name as the box's
  // contents.
  work.LoadBuiltObject((*box)->uniqueName());
  work.SaveInventoryRepairProgress(
      {.itemID = static_cast<int>(ItemName::Weapons_M4), .repair = 1, .dat = currentDate()});
  work.SaveInventoryAssemblyProgress({.num = 1,
                                      .catID = static_cast<int>(BlueprintCategory::Weapons),
                                      .itemID = static_cast<int>(ItemName::Weapons_WoodenClub),
                                      .dat = currentDate()});
  const int before = mailed()[ItemName::Resources_Rope];
  // The visits in July and October send nothing, the first in December sends the 3 ropes, and the
  // repeated one must leave the count at 3.
  for (const auto& [month, sent] : {std::pair(7, 0), {10, 0}, {12, 3}, {12, 3}}) {
    go(kBareScene);
    goToDay(2026, month, 20);
    go("MapScene");
    EXPECT_EQ(mailed()[ItemName::Resources_Rope] - before, sent) << month;
    for (const ItemName made : {ItemName::Weapons_M4, ItemName::Weapons_WoodenClub})
      EXPECT_EQ(mailed()[made], sent > 0) << month << " " << textOf(made);
  }
  // What was mailed must also be gone from the boxes, or he would have it twice.
  go("BattlepassVillage");
  EXPECT_FALSE(std::ranges::any_of(findEvery<BoxTrigger>(), [](const BoxTrigger* each) {
    return each->ExistItem(static_cast<uint32_t>(ItemName::Weapons_AK74));
  }));
}

TEST_F(NewDaysTest, ThePumpkinNightsThingsStandInTheVillageOnlyInTheirSeason) {
  play();
  for (const auto& [month, isOut] : {std::pair(5, false), {10, true}}) {
    goToDay(2026, month, 20);
    go("BattlepassVillage");
    for (const char* thing : {"Cauldron", "Dancer", "Guardian"}) EXPECT_EQ(isShown(thing), isOut) << thing;
    // The cauldron is looked up only when it is out, because the result is dereferenced at once.
    if (isOut) {
      EXPECT_TRUE(findFirst<WitchsCauldronObject>()->canInteract);
    }
    go(kBareScene);
  }
  // The October visit had the dancer standing there; a later May must not bring him back from
  // saved data.
  goToDay(2027, 5, 20);
  go("BattlepassVillage");
  EXPECT_FALSE(isShown("Dancer")) << "the place has not saved him";
}
