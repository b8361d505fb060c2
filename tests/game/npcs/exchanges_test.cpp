/*
 * Plays through the market's exchanges as a customer would and checks what each one takes, pays
 * and remembers. The fixture opens the market; a test then stocks the bag, visits someone by name,
 * taps goods into the window and presses its button. Results are read back from the bag, the
 * purse, the mail and the quest messages heard. Time passes by moving the clock with later, while
 * kill shows which state outlasts the running game.
 */
#include <gmock/gmock.h>

#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/npcs/exchanges/scavenger_dialogs.h"
#include "game/npcs/exchanges/scavenger_ui.h"
#include "game/npcs/exchanges/trader_triggers.h"
#include "game/npcs/exchanges/trader_ui.h"
#include "game/npcs/exchanges/trader_ui_c.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game/npcs/trading_test.h"

namespace {

using Corvane::Inventory::Scavenger;
using Corvane::Inventory::ScavengerCapDialog;
using Corvane::Inventory::ScavengerDialog;
using Corvane::Inventory::ScavengerUI;
using Corvane::Inventory::TraderUI;
using Corvane::Inventory::TraderUIC;
using Framework::General::UI::isOpen;

class ExchangesTest : public TradingTest {
 protected:
  ExchangesTest() { openMarket(); }

  static ScavengerUI& scavenger() { return *ScavengerUI::Instance; }
  static ItemCollectionBase& firstLine() { return *scavenger().lines[0]->itemsCollection; }

  // Trade is pressed twice, so a test that hands something in also proves that a second press
  // neither takes nor pays again.
  void handIn(const char* trader, ItemName item, int amount = 1) {
    findObject(trader)->find<Corvane::Inventory::QuestTrigger>()->ShowWindow(idOf(item), amount);
    TraderUI::Instance->Trade();
    TraderUI::Instance->Trade();
    leave();
  }

  static std::vector<ItemAmountRow> giveWhatTheWandererWants() {
    const auto wanted = Corvane::Inventory::Barter::ofWanderingTrader()->gives;
    for (const auto& [kind, amount] : wanted) give(static_cast<ItemName>(kind->ID()), amount);
    return wanted;
  }
};

TEST_F(ExchangesTest, TheWandererTakesWhatHeAsksForAndKeepsHisHours) {
  giveWhatTheWandererWants();
  visit("Wanderer");
  TraderUI::Instance->Trade();
  EXPECT_EQ(has(ItemName::Resources_GoldBar), 1u);
  EXPECT_EQ(bag().AllItems().size(), 1u);
  EXPECT_FALSE(TraderUI::Instance->barter.gives.empty());

  for (const bool isThere : {false, true}) {
    leave();
    later(13 * GameManager::SECONDS_IN_HOUR);
    EXPECT_EQ(Corvane::Inventory::Barter::ofWanderingTrader().has_value(), isThere);
  }
}

TEST_F(ExchangesTest, ErrandsPayOnceByTheirPlace) {
  HeardMessages toJill("CloseScavengerQuest"), toLarson("CloseLarsonQuest");
  const struct {
    // Each place raises at most one of the two rewards. An unknown place and an empty tag both
    // fall back to 20 caps and 100 credits.
    const char* place;
    int caps, credits;
  } cases[] = {{"Final_boss_fight_on_the_bridge", 50, 100}, {"Hospital", 20, 300}, {"Nowhere", 20, 100}, {"", 20, 100}};
  for (const auto& [place, caps, credits] : cases) {
    for (const char* errand : {"Jill_Birthday", "Larson_Collateral"})
      playerJournal()->restart(QuestRuntime::findQuest(errand))->setTag("location", place);
    own(Money::Caps, 0);
    own(Money::Credits, 0);
    give(ItemName::Resources_Cigars, 3);
    // Counted after the gift, because one cigar is left over from each pass: the first goes from 3
    // to 1, the second from 4 to 2.
    const uint32_t cigars = has(ItemName::Resources_Cigars);
    handIn("Errands", ItemName::Resources_Cigars);
    handIn("Vault", ItemName::Resources_Cigars);
    EXPECT_EQ(has(Money::Caps), caps) << place;
    EXPECT_EQ(has(Money::Credits), credits) << place;
    EXPECT_EQ(has(ItemName::Resources_Cigars), cigars - 2);
  }
  EXPECT_EQ(toJill.all, std::vector<std::string>(std::size(cases), "Jill_Birthday"));
  EXPECT_EQ(toLarson.all, std::vector<std::string>(std::size(cases), "Larson_Collateral"));
}

TEST_F(ExchangesTest, TheChiefTakesAPartOfADelivery) {
  HeardMessages deliveries("DailyTaskDelivery");
  give(ItemName::Food_Pineapple, 3);
  // Five are asked for and three are carried: all three go, and the two presses give one message.
  handIn("Chief", ItemName::Food_Pineapple, 5);
  EXPECT_THAT(deliveries.all, testing::ElementsAre("2:3"));
  EXPECT_TRUE(bag().isEmpty());
}

TEST_F(ExchangesTest, WhatLiesInTheGridGoesOnlyWhenThePaymentHasRoom) {
  const auto wanted = giveWhatTheWandererWants();
  visit("Cart");
  for (const auto& item : bag().AllItems()) tap(bag(), item->index);
  TraderUIC& grid = *TraderUIC::Instance;
  ASSERT_TRUE(grid.CanTrade());

  // The payment finds no room in a full bag, so the press must leave the goods in the grid;
  // CanTrade staying true shows they still lie there.
  fillBag();
  grid.OnCraftButtonClicked();
  EXPECT_TRUE(grid.CanTrade());

  InventoryManager::RemoveAllItemsInventory(false);
  grid.OnCraftButtonClicked();
  EXPECT_EQ(has(ItemName::Clothes_AssaultPants), 1u);
  EXPECT_EQ(bag().AllItems().size(), 1u);
  visit("Cart");
  EXPECT_FALSE(isOpen<TraderUIC>());
}

TEST_F(ExchangesTest, EveryOfferOfTheWandererCanBeLaidOut) {
  const auto offers = InventoryManager::GetBlueprints(BlueprintCategory::Trader);
  EXPECT_GE(offers.size(), 30u);
  for (CraftingBlueprint* offer : offers) {
    InventoryManager::RemoveAllItemsInventory(false);
    // The offer has to be stored first, since giveWhatTheWandererWants reads the goods from the
    // current one.
    game().SaveTrader("Trader", offer->_ID);
    giveWhatTheWandererWants();
    visit("Cart");
    for (const auto& item : bag().AllItems()) tap(bag(), item->index);
    EXPECT_TRUE(TraderUIC::Instance->CanTrade()) << offer->_ID;
    leave();
  }
}

TEST_F(ExchangesTest, AScavengerValuesByKindRarityAndWear) {
  InventoryItemBase& gun = copyOf(ItemName::Weapons_Revolver);
  gun.rarity = ItemManager::database()->rarities[5];
  gun.SetDurability(gun.MaxDurability() / 2);
  EXPECT_NEAR(Scavenger::GetCoins(gun), gun.Coins() * 2.1f, 0.2f);
  // Worth is counted per piece: three pliers at 0.2 make 0.6, two gold bars at 36 make 72. The
  // tests below rely on that 36.
  EXPECT_FLOAT_EQ(Scavenger::GetCoins(copyOf(ItemName::Trash_Pliers, 3)), 0.6f);
  EXPECT_FLOAT_EQ(Scavenger::GetCoins(copyOf(ItemName::Resources_GoldBar, 2)), 72);
}

TEST_F(ExchangesTest, TheRestOfTheAllowanceIsPaidForWhatLiesThereThen) {
  HeardMessages sales("SaleToJill");
  own(Money::Caps, 0);
  // Leaves less allowance than the 36 a gold bar is worth, so the deal goes through the cap
  // dialog.
  PlayerPrefsExtend::SetInt("ScavengerCapSum", 30);
  give(ItemName::Resources_GoldBar);
  visit("Bosun");
  tapInBag(ItemName::Resources_GoldBar);

  scavenger().Click(1);
  // The bar is taken back while the dialog is open. The deal pays for what lies on the line at
  // that moment, which is nothing.
  tap(firstLine(), 0);
  ScavengerCapDialog::Instance->DealButton();
  EXPECT_EQ(has(Money::Caps), 0);

  tapInBag(ItemName::Resources_GoldBar);
  scavenger().Click(1);
  ScavengerCapDialog::Instance->DealButton();
  EXPECT_EQ(has(Money::Caps), 30);
  EXPECT_THAT(sales.all, testing::ElementsAre("Sale:1"));
  EXPECT_EQ(Scavenger().GetStateScavengerLine(1), Scavenger::Line::Used);

  // One second before the day is over the allowance is still 0; two seconds later, one past the
  // day, it is 200 again.
  for (const auto& [seconds, allowance] : {std::pair{GameManager::SECONDS_IN_DAY - 1, 0}, {2, 200}}) {
    later(seconds);
    frame();
    EXPECT_EQ(Scavenger().allowance(), allowance);
  }
}

TEST_F(ExchangesTest, TheClerksLinesAreHisOwnAndBeginAnewEachDay) {
  own(Money::Gold, 10);
  own(Money::Credits, 0);
  give(ItemName::Resources_GoldBar);
  visit("Clerk");
  tapInBag(ItemName::Resources_GoldBar);
  scavenger().Click(1);
  const Scavenger clerk(false);
  for (const int line : {2, 3}) {
    scavenger().OnDealButtonClicked(line);
    ScavengerDialog::Instance->OpenButton();
  }
  EXPECT_EQ(has(Money::Gold), 0);
  EXPECT_EQ(clerk.GetStateScavengerLine(3), Scavenger::Line::Closed);
  kill();

  EXPECT_EQ(has(Money::Credits), 36);
  EXPECT_EQ(clerk.GetStateScavengerLine(2), Scavenger::Line::Open);
  EXPECT_EQ(Scavenger().GetStateScavengerLine(1), Scavenger::Line::Open);
  later(GameManager::SECONDS_IN_DAY);
  visit("Clerk");
  EXPECT_EQ(clerk.GetStateScavengerLine(1), Scavenger::Line::Open);
  EXPECT_EQ(clerk.GetStateScavengerLine(2), Scavenger::Line::Closed);
}

TEST_F(ExchangesTest, TheSeventhShareOpensTheBosunsLinesAndHisTin) {
  runShare(7, 3);
  EXPECT_EQ(Scavenger().allowance(), 500);
  EXPECT_EQ(Scavenger().GetStateScavengerLine(3), Scavenger::Line::Open);
  EXPECT_EQ(Scavenger(false).GetStateScavengerLine(3), Scavenger::Line::Closed);
}

TEST_F(ExchangesTest, WhatLiesOnALineStaysHis) {
  give(ItemName::Resources_Ruby, 2);
  visit("Bosun");
  tapInBag(ItemName::Resources_Ruby);
  game().SaveInventory();
  frame();
  EXPECT_FALSE(firstLine().isEmpty());
  kill();
  EXPECT_EQ(has(ItemName::Resources_Ruby), 2u);
  // Killed a second time, since goods handed back at each start would be doubled here.
  kill();
  EXPECT_EQ(has(ItemName::Resources_Ruby), 2u);

  visit("Bosun");
  tapInBag(ItemName::Resources_Ruby);
  // With the bag full, the rubies cannot return to it on leaving and go to the mail.
  fillBag();
  leave();
  EXPECT_TRUE(firstLine().isEmpty());
  EXPECT_EQ(inMail(ItemName::Resources_Ruby), 2);
}

}  // namespace
