/*
 * Drives the caps, credits, bar and reputation shops mostly through the windows a player would
 * use. A typical test writes a stock into the game, sets the money with own, opens a trader with
 * visit, moves goods into the basket with tap and presses the exchange button, then compares
 * money, bag, basket and stock. The stock is written before visit, so that the window opens on it.
 * Where kill precedes the checks, they read what the game had saved by itself. The draw of goods
 * and the arithmetic of a bill are checked without a window.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/storage/stored_settings.h"
#include "engine/widgets/controls/dropdown.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/npcs/shops/advert_gold.h"
#include "game/npcs/shops/cap_shop_dialog.h"
#include "game/npcs/shops/cap_ui.h"
#include "game/npcs/shops/reputation_ui.h"
#include "game/npcs/shops/share_quest_manager.h"
#include "game/npcs/shops/shop_bill.h"
#include "game/npcs/shops/shop_generator.h"
#include "game/services/ad_manager.h"
#include "quest_runtime/journal.h"
#include "tests/game/npcs/trading_test.h"

namespace {

using _Game::Scripts::Shops::ShopGenerator;
using Corvane::Inventory::CapUI;
using Corvane::Inventory::ShopBill;
using Corvane::Inventory::TypeShop;
using Framework::General::UI::isOpen;

class ShopsTest : public TradingTest {
 protected:
  ShopsTest() { openMarket(); }

  // One window object serves the Caps, Credits and Barman traders alike. The pointer is not
  // checked, so call this after visit has opened one of them.
  static CapUI& shop() { return *CapUI::Instance; }

  // Puts a quest into the journal as already successful, without playing any step of it. Just the
  // id is filled in, so the code under test can go by nothing but id and state.
  static void finish(const std::string& id) {
    QuestRuntime::Quest quest;
    quest.id = id;
    playerJournal()->add(&quest)->setState(QuestRuntime::QuestState::Successful);
  }
};

TEST_F(ShopsTest, EveryDrawFillsAllCellsWithThingsOfHisTierThatHaveAPrice) {
  for (const int level : {1, 8, 30, 50}) {
    game().SetLVL(level);
    // The goods are drawn at random, so one lucky draw proves little: four levels, ten rounds and
    // two shops make 80 draws. Each one refills the same stock and must still end with exactly
    // eight cells.
    for (int round = 0; round < 10; ++round) {
      for (const TypeShop type : {TypeShop::CapShop, TypeShop::CreditShop}) {
        ShopGenerator::Stock& stock = ShopGenerator::stockOf(type);
        game().GenarateTheShop(stock, type);
        ASSERT_EQ(stock.size(), 8u);
        EXPECT_EQ(stock.at(6).ID, idOf(ItemName::Resources_GasCanister));
        for (const auto& [cell, offer] : stock) {
          const InventoryItemBase& kind = *ItemManager::database()->item(int64_t{offer.ID});
          EXPECT_GT(ShopBill::GetItemPrice(type, kind), 0) << kind.name();
          // A thing on sale has at most half of its full durability: with a maximum of 100, an
          // offer of 50 passes and 51 fails.
          EXPECT_LE(offer.durability * 2, kind.MaxDurability()) << kind.name();
          // The limit on rarity concerns weapons in the caps shop below level 13, so here it bites
          // at levels 1 and 8 and not at 30 and 50.
          if (type == TypeShop::CapShop && kind.IsOf(ItemNameCategory::Weapons) && level < 13) {
            EXPECT_LE(kind.rarity->ID, 2u) << kind.name();
          }
        }
      }
    }
  }
}

TEST_F(ShopsTest, StoredStockIsReadInBothFormsAndWhatCannotBeIsLeftOut) {
  // The texts are put in place during the restart, before the next scene begins, because that is
  // when the game reads its stocks.
  restart([] {
    // The older form separates cells by semicolons, and the position is the cell number. The
    // unreadable second entry is dropped but still counts, so item 84 ends up in cell 2 and not in
    // cell 1.
    storedSettings().setText("CapShop2",
                             "ID=22&amount=2&durability=0&repair=0;junk;ID=84&amount=3&durability=0&repair=0");
    // Of these three cells one survives: 99999 is no known item and the last one lacks an amount.
    // The middle one is kept, with its durability of -7 raised to 0.
    storedSettings().setText(
        "CreditShop2", R"({"0":{"ID":99999,"amount":1},"1":{"ID":148,"amount":1,"durability":-7},"2":{"ID":22}})");
    storedSettings().setText("BarShop", "{broken");
  });
  begin(kBareScene);

  EXPECT_EQ(PlayerPrefsExtend::GetString("CapShop2"),
            R"({"0":{"ID":22,"amount":2,"durability":0,"repair":0,"modificator":0,"layoutSize":0},)"
            R"("2":{"ID":84,"amount":3,"durability":0,"repair":0,"modificator":0,"layoutSize":0}})");
  ASSERT_EQ(game().creditShop.size(), 1u);
  EXPECT_EQ(game().creditShop.at(1).durability, 0);
  // The stored bar menu cannot be parsed at all, so eight new dishes must be there once the barman
  // is visited.
  visit("Barman");
  EXPECT_EQ(game().bar.size(), 8u);
}

TEST_F(ShopsTest, ABoughtStackLeavesItsOwnCellAndItsOwnShop) {
  const int rope = idOf(ItemName::Resources_Rope);
  // Two cells hold the same kind of thing, so a purchase that looked up its cell by item ID could
  // take from the wrong one.
  game().capShop = {{0, {rope, 5}}, {3, {rope, 4}}};
  own(Money::Caps, 1000);
  visit("Caps");
  // Three of the four ropes in cell 3 go to the first slot of the basket, which must leave 1 there
  // and all 5 in cell 0.
  shop().shopCollection->UnstackSlot(3, shop().selectedItemsCollection, 0, 3);
  // The price is that of the whole stack, and it is read now because the exchange empties the
  // basket.
  const int price = shop().selectedItemsCollection->itemAt(0)->CapCoins();
  // The other shop gets new goods while this basket is still open; the purchase must be booked to
  // the caps shop nonetheless.
  game().GenarateTheShop(game().creditShop, TypeShop::CreditShop);
  shop().ClickOnExchangeButton();
  kill();

  EXPECT_EQ(has(ItemName::Resources_Rope), 3u);
  EXPECT_EQ(has(Money::Caps), 1000 - price);
  EXPECT_EQ(game().capShop.at(0).amount, 5);
  EXPECT_EQ(game().capShop.at(3).amount, 1);
  EXPECT_EQ(game().creditShop.size(), 8u);
}

TEST_F(ShopsTest, GoldMakesUpForCapsAndForHalfOfTheCreditsOnly) {
  // Five kits are worth 30 gold: 165 caps, or 1200 credits.
  const struct {
    TypeShop shop;
    Money money;
    // The surcharge is the gold asked for what the fund lacks. One cap short of 165 already costs
    // 12 gold, and no caps at all cost 60, twice the 30 that the kits are worth. With credits at
    // least half must be there: 600 of 1200 pass with 30 gold, while 599 are refused even with 999
    // gold in hand. The bar takes gold itself, so there is no surcharge and 29 of 30 is simply too
    // little.
    int fund, gold, surcharge;
    bool isSold;
  } cases[] = {{TypeShop::CapShop, Money::Caps, 165, 0, 0, true},
               {TypeShop::CapShop, Money::Caps, 164, 12, 12, true},
               {TypeShop::CapShop, Money::Caps, 0, 60, 60, true},
               {TypeShop::CapShop, Money::Caps, 0, 59, 60, false},
               {TypeShop::CreditShop, Money::Credits, 600, 30, 30, true},
               {TypeShop::CreditShop, Money::Credits, 599, 999, 31, false},
               {TypeShop::Bar, Money::Gold, 29, 29, 0, false}};
  const ShopBill::Basket basket{&copyOf(ItemName::Heal_FirstAidKit, 2), &copyOf(ItemName::Heal_FirstAidKit, 3)};
  for (const auto& one : cases) {
    SCOPED_TRACE(fmt::format("{} with {}", textOf(one.shop), one.fund));
    // For the bar both calls set the same purse and the second one wins, which is why its row has
    // equal fund and gold.
    own(Money::Gold, one.gold);
    own(one.money, one.fund);
    const ShopBill bill(one.shop, basket);
    EXPECT_EQ(bill.surcharge, one.surcharge);
    EXPECT_EQ(!bill.whyNot(), one.isSold);
    // There is one charge for each of the two stacks. Their shares must add up to the whole bill,
    // so that splitting it neither loses nor invents a coin through rounding.
    const auto charges = bill.charges();
    EXPECT_EQ(charges[0].ShopCurrencyValue + charges[1].ShopCurrencyValue, std::min(one.fund, bill.total));
    EXPECT_EQ(charges[0].SurchargeGoldPerItem + charges[1].SurchargeGoldPerItem, one.surcharge);
  }
}

TEST_F(ShopsTest, TheKeyOfTheBuyButtonPaysInCapsAndNeverInGold) {
  own(Money::Gold, 500);
  // In the first pass gold is the sole means to pay, so a sale there would show that the key had
  // touched it. The second pass proves that the same key does buy when there are caps.
  for (const int caps : {0, 500}) {
    SCOPED_TRACE(caps);
    game().capShop = {{0, {idOf(ItemName::Heal_Bandages), 1}}};
    own(Money::Caps, caps);
    visit("Caps");
    tap(*shop().shopCollection, 0);
    advance(0.1);
    // The key stays down for a tenth of a second of game time, so that frames pass both while it
    // is held and after its release.
    input().pressKey(Key::E);
    advance(0.1);
    input().releaseKey(Key::E);
    EXPECT_EQ(has(ItemName::Heal_Bandages), caps > 0 ? 1u : 0u);
    EXPECT_EQ(has(Money::Gold), 500);
    leave();
  }
}

TEST_F(ShopsTest, OnlyWhatIsHisCanBeUsed) {
  game().capShop = {{0, {idOf(ItemName::Heal_Bandages), 1}}};
  give(ItemName::Heal_Bandages);
  visit("Caps");
  auto& window = *Corvane::Inventory::InventoryWindow::Instance;
  // Both calls get the same kind of item, so the different answers can come only from where it
  // lies, in the shop or in the bag.
  window.ChooseButtonStatus(shop().shopCollection->itemAt(0));
  EXPECT_FALSE(window.chooseButton->isInteractive());
  window.ChooseButtonStatus(bag().itemAt(0));
  EXPECT_TRUE(window.chooseButton->isInteractive());
}

TEST_F(ShopsTest, WhatFindsNoRoomStaysUnpaidAndAReanimatorNeedsNone) {
  game().capShop = {{0, {idOf(ItemName::Heal_Bandages), 2}}, {1, {idOf(ItemName::Heal_Reanimator), 1}}};
  own(Money::Caps, 500);
  // With no empty slot left the bandages cannot be handed over. A reanimator is a number kept by
  // the game and not a thing in the bag, so it is sold all the same.
  fillBag();
  const int reanimators = game().reanimator();
  visit("Caps");
  const int price = shop().shopCollection->itemAt(1)->CapCoins();
  for (const uint32_t slot : {0, 1}) tap(*shop().shopCollection, slot);
  shop().ClickOnExchangeButton();

  EXPECT_EQ(game().reanimator(), reanimators + 1);
  EXPECT_EQ(has(Money::Caps), 500 - price);
  // The cell of the reanimator is gone, while the unpaid bandages remain in the stock and also
  // still lie in the basket.
  EXPECT_EQ(game().capShop.size(), 1u);
  EXPECT_EQ(shop().selectedItemsCollection->GetItemCount(idOf(ItemName::Heal_Bandages)), 2u);
}

TEST_F(ShopsTest, FromTheFourthPurchaseOfADayCreditsCostARisingExtra) {
  // Buys one rope from a fresh stock with a fresh 1000 credits and returns what was paid beyond
  // the marked price.
  const auto buyOne = [this] {
    game().creditShop = {{0, {idOf(ItemName::Resources_Rope), 1}}};
    own(Money::Credits, 1000);
    visit("Credits");
    const int price = shop().shopCollection->itemAt(0)->CreditCoins();
    tap(*shop().shopCollection, 0);
    shop().ClickOnExchangeButton();
    leave();
    return 1000 - has(Money::Credits) - price;
  };
  for (const int extra : {0, 0, 0, 25, 30}) EXPECT_EQ(buyOne(), extra);
  later(GameManager::SECONDS_IN_DAY);
  for (const int extra : {0, 0, 0, 25}) EXPECT_EQ(buyOne(), extra);
  // This returns to the day on which five were already bought. A count that bears a later date is
  // not carried back, so the extra is 0 again.
  later(-GameManager::SECONDS_IN_DAY);
  EXPECT_EQ(buyOne(), 0) << "the clock was wrong before";
}

TEST_F(ShopsTest, OnlyWhatTheAlchemistLacksIsPutBack) {
  finish("Main_adv_Island_Alchemy_1");
  finish("Main_adv_Island_Alchemy_2");
  const int rope = idOf(ItemName::Resources_Rope);
  game().capShop = game().creditShop = {{0, {rope, 1}}};
  // The missing thing is put back when a trader is opened. With both quests finished, the credits
  // shop gains the collar in cell 7 beside its rope, and the caps shop gains nothing.
  for (const char* trader : {"Caps", "Credits"}) visit(trader);

  EXPECT_EQ(game().capShop.size(), 1u);
  ASSERT_EQ(game().creditShop.size(), 2u);
  EXPECT_EQ(game().creditShop.at(7).ID, idOf(ItemName::Resources_SensorMetalCollar));
}

TEST_F(ShopsTest, TheBarShowsOtherDishesAtOnceAndForNothing) {
  own(Money::Gold, 3);
  visit("Barman");
  std::set<uint32_t> dishes;
  for (const auto& dish : shop().shopCollection->AllItems()) dishes.insert(dish->ID());
  // Another value of the dropdown brings other dishes in stacks of five. The set holds IDs from
  // before and after the change, so 16 means that the two menus of eight share no dish.
  shop().dropdown->setValue(3);
  for (const auto& dish : shop().shopCollection->AllItems()) {
    dishes.insert(dish->ID());
    EXPECT_EQ(dish->currentStackSize, 5u);
  }
  shop().ClickOnButtonUpdateMenu();

  EXPECT_EQ(dishes.size(), 16u);
  EXPECT_EQ(shop().shopCollection->AllItems().size(), 8u);
  EXPECT_EQ(has(Money::Gold), 3);
}

TEST_F(ShopsTest, AShareShutsTheShopUntilItsErrandsAreDone) {
  own(Money::Caps, 5000);
  runShare(3, 2);
  findFirst<ShareQuestManager>()->AddQuest(TypeQuest::adventure, 1, 60, 50, 5);
  // The checks after the restart find the values of this second call: a maximum of 3, and 3661
  // seconds, which is 3600 + 60 + 1 and so reads 1 h 01 min 01 s.
  findFirst<ShareQuestManager>()->AddQuest(TypeQuest::adventure, 3, 3661, 100, 3);
  kill();
  ASSERT_TRUE(isQuestActive("Share"));
  EXPECT_EQ(playerQuest("Share")->counter("CountQuest")->max, 3);
  EXPECT_EQ(playerQuest("Share")->tag("{duration}"), "1 h 01 min 01 s");

  visit("Caps");
  tap(*shop().shopCollection, 0);
  // Two of three errands are done, so the button opens a dialog and takes no caps.
  shop().ClickOnExchangeButton();
  EXPECT_TRUE(isOpen<Corvane::Inventory::CapShopDialog>());
  EXPECT_EQ(has(Money::Caps), 5000);

  leave();
  ShareManager::Instance->SetCountQuest(3);
  // Drawn anew while the share runs, the stock must offer one of the share's own items in cell 2,
  // which is the one bought below.
  game().GenarateTheShop(game().capShop, TypeShop::CapShop);
  EXPECT_THAT(ShareManager::Instance->CurrentShareItems(),
              testing::Contains(testing::Field(&Corvane::Inventory::ShareItem::ID, game().capShop.at(2).ID)));
  visit("Caps");
  tap(*shop().shopCollection, 2);
  shop().ClickOnExchangeButton();
  EXPECT_LT(has(Money::Caps), 5000);
}

TEST_F(ShopsTest, HePaysWhatHeReadsThoughAShareEndsBehindTheCounter) {
  own(Money::Caps, 50'000);
  runShare(1, 3);
  visit("Caps");
  tap(*shop().shopCollection, 3);
  const std::string cheap = shop().totalPriceValueSelectedItemsText->text();

  // It is over before anything has told the shop.
  PlayerPrefsExtend::SetInt("CurrentShare", 0);
  ShareManager::Instance->Load();
  // The basket still shows the price of the share. This first press takes nothing and merely
  // corrects the text; the second one charges exactly the sum that can now be read.
  shop().ClickOnExchangeButton();
  EXPECT_EQ(has(Money::Caps), 50'000);
  const std::string dear = shop().totalPriceValueSelectedItemsText->text();
  EXPECT_NE(dear, cheap);
  shop().ClickOnExchangeButton();
  EXPECT_EQ(50'000 - has(Money::Caps), std::stoi(dear));

  // New goods lie there at once.
  tap(*shop().shopCollection, 0);
  game().GenarateTheShop(game().capShop, TypeShop::CapShop);
  EXPECT_TRUE(shop().selectedItemsCollection->isEmpty());
  EXPECT_EQ(shop().shopCollection->itemAt(1)->ID(), static_cast<uint32_t>(game().capShop.at(1).ID));
}

TEST_F(ShopsTest, AdvertsPayEightTimesADayWithAPause) {
  namespace AdvertGold = Corvane::Inventory::AdvertGold;
  own(Money::Gold, 0);
  for (int watched = 0; watched < 8; ++watched) {
    ASSERT_TRUE(AdvertGold::isLeftToday());
    ASSERT_EQ(AdvertGold::secondsOfPause(), 0);
    AdManager::Instance->Reward(AdManager::RewardType::AddCoins4Ads);
    // The pause lasts 180 seconds: after 179 one is left, and the next second ends it. Eight
    // adverts at 5 gold make the 40 below.
    later(179);
    EXPECT_EQ(AdvertGold::secondsOfPause(), 1);
    later(1);
  }
  EXPECT_EQ(has(Money::Gold), 40);
  EXPECT_FALSE(AdvertGold::isLeftToday());
  // The steps add up: the first goes to the next day, the second to the day before the adverts
  // were watched. Either way the count begins anew.
  for (const int days : {1, -2}) {
    later(days * GameManager::SECONDS_IN_DAY);
    EXPECT_TRUE(AdvertGold::isLeftToday()) << days;
  }
}

TEST_F(ShopsTest, ReputationBuysOnlyABasketThatItCovers) {
  visit("Fence");
  auto& fence = *Corvane::Inventory::ReputationUI::Instance;
  const int price =
      fence.shopCollection->itemAt(0)->ReputationCoins() + fence.shopCollection->itemAt(1)->ReputationCoins();
  for (const uint32_t slot : {0, 1}) tap(*fence.shopCollection, slot);

  // One point short refuses the whole basket, though one of the two things alone could be paid
  // for. With the exact price both are sold and the reputation drops to 0.
  game().SetReputation(price - 1);
  fence.OnExchangeButtonClicked();
  EXPECT_TRUE(bag().isEmpty());
  game().SetReputation(price);
  fence.OnExchangeButtonClicked();
  kill();
  EXPECT_EQ(bag().AllItems().size(), 2u);
  EXPECT_EQ(game().Reputation(), 0);
  EXPECT_EQ(game().reputationShop.size(), 6u);
}

}  // namespace
