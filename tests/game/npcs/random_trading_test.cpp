/*
 * Lets a customer act at random for many steps and checks after each that no item or coin has
 * appeared or vanished. A number drawn at each step picks an action; deals work out what should
 * change and enter it in books_, while saving, killing, visiting and tapping leave the books as
 * they are. Then owned counts everything afresh and must match. Finding things and dying begin the
 * books anew from such a count, so an error before them has to be caught by an earlier check.
 */
#include <map>

#include "engine/maths/random.h"
#include "game/characters/hero/heros_corpse.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/npcs/exchanges/scavenger_dialogs.h"
#include "game/npcs/exchanges/scavenger_ui.h"
#include "game/npcs/exchanges/trader_ui.h"
#include "game/npcs/exchanges/trader_ui_c.h"
#include "game/npcs/shops/cap_ui.h"
#include "game/npcs/shops/shop_bill.h"
#include "game/npcs/shops/shop_generator.h"
#include "game/npcs/shops/shop_profile.h"
#include "game/npcs/slot_machine/slot_machine.h"
#include "game/npcs/trays.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/game/npcs/trading_test.h"
#include "tests/long_run.h"

namespace {

using namespace Corvane::Inventory;
using Framework::General::UI::isOpen;

// A customer who taps whatever there is, dies now and then, and whose game is killed. Books are kept beside him: after
// each step he has to own exactly what they say, wherever it lies.
class RandomTradingTest : public TradingTest {
 protected:
  using Books = std::map<std::string, int>;

  static void enter(Books& books, const InventoryItemBase& kind, int64_t amount) {
    // Entries that reach zero are erased, because the maps are compared whole and a 0 would differ
    // from a missing key.
    if ((books[kind.name()] += static_cast<int>(amount)) == 0) books.erase(kind.name());
  }
  static void enter(Books& books, Money money, int amount) {
    // The brackets keep money apart from items in the same map.
    const std::string name = fmt::format("<{}>", textOf(money));
    if ((books[name] += amount) == 0) books.erase(name);
  }
  static void enter(Books& books, const ItemCollectionBase& things, int sign) {
    for (const auto& item : things.AllItems()) enter(books, *item, sign * int64_t{item->currentStackSize});
  }
  static InventoryItemBase& kindOf(int id) { return *ItemManager::database()->item(int64_t{id}); }

  static std::vector<ItemCollectionBase*> trays() {
    std::vector<ItemCollectionBase*> all;
    for (const Trays* ofAWindow : findEvery<Trays>()) std::ranges::copy(ofAWindow->all(), std::back_inserter(all));
    return all;
  }

  static Books owned() {
    Books books;
    enter(books, bag(), 1);
    for (ItemCollectionBase* tray : trays()) enter(books, *tray, 1);
    for (const auto& letter : mail()) enter(books, kindOf(letter->idItem), letter->count);
    // Held by the game as a bare count outside the bag, so they are entered under their item's
    // name.
    enter(books, kindOf(idOf(ItemName::Heal_Reanimator)), game().reanimator());
    for (const Money money : {Money::Caps, Money::Credits, Money::Gold}) enter(books, money, has(money));
    return books;
  }

  void findSomething() {
    for (const Money money : {Money::Caps, Money::Credits, Money::Gold}) Purse::receive(money, chance_.whole(0, 150));
    for (const ItemName kind : {ItemName::Resources_Ruby, ItemName::Resources_Rope, ItemName::Weapons_AK74}) give(kind);
    game().GenerateTrader("Trader");
    // GenerateTrader comes first, as value throws when no wanderer is there.
    const Barter wish = Barter::ofWanderingTrader().value();
    for (const auto& [kind, amount] : wish.gives) give(static_cast<ItemName>(kind->ID()), amount);
    game().GenarateScavenger("");
    game().SaveInventory();
    books_ = owned();
  }

  void tapSomething() {
    std::vector<Ref<InventoryItemBase>> things =
        isOpen<CapUI>() ? CapUI::Instance->shopCollection->AllItems() : bag().AllItems();
    if (!WindowBesideBag::Deciding(&WindowBesideBag::Turns::tap)) return;
    for (ItemCollectionBase* tray : trays()) std::ranges::copy(tray->AllItems(), std::back_inserter(things));
    if (const Ref<InventoryItemBase> item = chance_.pick(things); item && !item->isRepairKit())
      tap(*item->itemCollection, item->index);
  }

  void buy(CapUI& shop) {
    // A reference to the live stock, so the same loop before and after the exchange enters the
    // difference: 5 on offer before and 3 after puts 2 in the books.
    const auto& stock = _Game::Scripts::Shops::ShopGenerator::stockOf(shop.TypeShop);
    const auto basket = shop.selectedItemsCollection->AllItems();
    // Basket and bill are taken before the press, since bought goods leave the basket. A place
    // that is still in it afterwards was not bought and is not charged; a Ref gone null counts as
    // bought.
    const ShopBill bill(shop.TypeShop, basket);
    for (const auto& [cell, offer] : stock) enter(books_, kindOf(offer.ID), offer.amount);
    shop.ClickOnExchangeButton();
    for (const auto& [cell, offer] : stock) enter(books_, kindOf(offer.ID), -offer.amount);

    for (std::size_t place = 0; place < basket.size(); ++place) {
      if (basket[place] && basket[place]->itemCollection == shop.selectedItemsCollection) continue;
      enter(books_, ShopProfile::of(shop.TypeShop).currency, -bill.charges()[place].ShopCurrencyValue);
      enter(books_, Money::Gold, -bill.charges()[place].SurchargeGoldPerItem);
      ++deals_;
    }
  }

  void sell(ScavengerUI& window) {
    const ItemCollectionBase& line = *window.lines[0]->itemsCollection;
    // Worked out before the press, while the goods still lie on the line. Goods worth 36 with 30
    // left pay 30, and a pay of 0 means no deal, so nothing is entered.
    const int pay = std::min(Scavenger::CalculateCap(line), window.scavenger.allowance());
    if (pay > 0) {
      enter(books_, line, -1);
      enter(books_, window.scavenger.currency(), pay);
      ++deals_;
    }
    window.Click(1);
    if (isOpen<ScavengerCapDialog>()) ScavengerCapDialog::Instance->DealButton();
  }

  // Whether it came about shows in what he was paid.
  void barter(const std::vector<ItemAmountRow> gives, ItemName pay, const std::function<void()>& agree) {
    const uint32_t before = has(pay);
    agree();
    if (has(pay) == before) return;
    for (const auto& [kind, amount] : gives) enter(books_, *kind, -int64_t{amount});
    enter(books_, kindOf(idOf(pay)), 1);
    ++deals_;
  }

  void agree() {
    if (isOpen<CapUI>()) return buy(*CapUI::Instance);
    if (isOpen<ScavengerUI>()) return sell(*ScavengerUI::Instance);
    if (isOpen<TraderUI>())
      return barter(TraderUI::Instance->barter.gives, ItemName::Resources_GoldBar, [] { TraderUI::Instance->Trade(); });
    if (isOpen<TraderUIC>()) {
      return barter(TraderUIC::Instance->currentBlueprint->requiredItems, ItemName::Clothes_AssaultPants,
                    [] { TraderUIC::Instance->OnCraftButtonClicked(); });
    }
    // With no window open he plays the machine; no result means no spin, and nothing is entered.
    if (const auto spin = SlotMachine().spinForGold(0)) {
      const RewardSlot& prize = SlotMachine::CurrentSlot(spin->symbol, 0);
      enter(books_, Money::Gold, -SlotMachine::SPIN_PRICE);
      if (prize.money()) enter(books_, *prize.money(), prize.number);
    }
  }

  // What he carried, and what lay before the trader, is in the bag on the ground or in the mail.
  void die() {
    PlayerMainCharacterController::Instance->Die();
    advance(0.2);
    // What the boxes hold is struck from the books, and the bag is left out of the new count. The
    // rest, in trays, mail and purse, must match what remains in the books.
    for (BoxTrigger* box : findEvery<BoxTrigger>()) {
      for (const auto& item : box->items()) {
        if (item) enter(books_, *item, -int64_t{item->currentStackSize});
      }
    }
    Books left = owned();
    enter(left, bag(), -1);
    ASSERT_EQ(left, books_);

    restart([] { openStoredSettings({}); });
    openMarket();
    findSomething();
  }

  Random chance_{seedOr(7)};
  Books books_;
  int deals_ = 0;
};

TEST_F(RandomTradingTest, EveryItemAndCoinIsAccountedFor) {
  const std::vector<std::string> traders{"Caps", "Credits", "Barman", "Bosun", "Clerk", "Wanderer", "Cart"};
  openMarket();
  findSomething();
  for (int step = 0; step < shortOrLong(1200, 20000); ++step) {
    // Of 200 values, 114 tap something, 40 agree to a deal, 24 visit someone and 10 find things; 4
    // each save or let time pass, 3 kill the game and 1 is death.
    const int whim = chance_.below(0, 200);
    SCOPED_TRACE(fmt::format("step {}, whim {}", step, whim));
    if (whim < 1) {
      die();
    } else if (whim < 4) {
      // The books stay as they are, so everything has to survive being killed.
      kill();
    } else if (whim < 14) {
      findSomething();
    } else if (whim < 18) {
      game().SaveInventory();
    } else if (whim < 22) {
      leave();
      later(chance_.whole(0, GameManager::SECONDS_IN_DAY));
    } else if (whim < 46) {
      leave();
      visit(chance_.pick(traders));
    } else if (whim < 86) {
      agree();
    } else {
      tapSomething();
    }
    frame();
    ASSERT_EQ(owned(), books_);
  }
  // Guards against a run in which nothing was traded and the books agreed for that reason.
  EXPECT_GT(deals_, 5);
}

}  // namespace
