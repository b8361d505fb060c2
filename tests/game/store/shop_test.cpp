/*
 * Plays the shop inside a running game. A case begins with or without billing, opens a part of the
 * store, taps widgets by their path and then reads gold, mails, orders or counters. What is bought
 * with gold or given as a present arrives as mail, so mailed() is where the cases look for the
 * goods. The first case opens no window and holds the catalogue against shelves, offers and texts
 * instead.
 */
#include <nlohmann/json.hpp>

#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/items/item_database.h"
#include "game/store/boxes/gift_box_popup.h"
#include "game/store/boxes/loot_boxes.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/shop/pack_card.h"
#include "game/store/shop/store_tabs.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/tips_parts.h"
#include "game/ui/popups/unasked_windows.h"
#include "tests/game/store/store_test.h"
#include "tests/played_on.h"

namespace {

class ShopTest : public StoreTest {
 protected:
  // Keeps the order of `categories`, so a comparison with a list checks the order of the tabs as
  // well as their presence.
  static std::vector<std::string> shownTabs() {
    std::vector<std::string> names;
    for (const Toggle* tab : store().categories) {
      if (tab->object().active()) names.push_back(tab->object().name());
    }
    return names;
  }
};

TEST_F(ShopTest, EveryPackCanBeShownAndStandsOnAShelfOrIsOffered) {
  beginWith();
  // Holds short ids from two sources: the rungs of both ladders of each offer, and the cards of
  // the loaders below the store, hidden ones included.
  std::set<std::string> onShelves;
  for (const Offer& offer : OfferController::Instance->AllOffers()) {
    for (const auto* ladder : {&offer.tiersConvert, &offer.tiersProgress}) {
      for (const OffersTier& rung : *ladder) onShelves.insert(StorePacks::config(rung.packs).idShort);
    }
  }
  for (const auto* shelf : store().object().findAllBelow<StorePacksLoader>(Inactive::Include)) {
    for (const PackLoadData& card : shelf->loadDatas) onShelves.insert(card.packID);
  }
  const StorePacks& catalogue = *StorePacks::Instance;
  // Adding or dropping a pack fails here, so the number has to change together with the catalogue.
  EXPECT_EQ(catalogue.packs.size(), 206u);
  for (const auto& [id, data] : catalogue.packs) {
    SCOPED_TRACE(id);
    for (const StoreItem& line : data.pack) EXPECT_TRUE(ItemManager::database()->item(line.item) && line.number > 0);
    // Promo packs need sound contents only; their texts, prices and places on a shelf are not
    // looked at.
    if (data.group == Group::Promo) continue;
    EXPECT_TRUE(localisation().find(data.namePack) && localisation().find(data.description));
    const PackConfig* config = catalogue.storePacksConfig->find(longIdOf(id));
    ASSERT_TRUE(config);
    // Holds both ways: a pack for money has a price above zero, and one that costs no money has
    // none.
    EXPECT_EQ(config->priceUSD > 0, config->costsMoney());
    if (data.group == Group::BattlePass || data.group == Group::Subscription) continue;
    // Of a family only the first member has to be on a shelf or in an offer. A pack without a
    // family has to be there itself.
    const auto& family = catalogue.family(catalogue.formOf(id));
    EXPECT_TRUE(onShelves.contains(family.empty() ? id : family.front()));
  }
  for (const Offer& offer : OfferController::Instance->AllOffers()) {
    const PackConfig& first = StorePacks::config(offer.GetSuitablePack(1, OfferType::progressive));
    EXPECT_TRUE(first.isGift || first.isPromo || localisation().find("Store/Offers/" + offer.idOffer + "_Message"));
    EXPECT_FALSE(offer.groupProgressive.empty());
  }
}

TEST_F(ShopTest, WithoutAStoreOnlyWhatCostsNoMoneyOrIsOwnedIsShown) {
  beginWith();
  store().OpenMedicineWindow();
  EXPECT_EQ(shownTabs(), (std::vector<std::string>{"BestTab", "TransportTab", "CoinsTab", "MailTab"}));
  EXPECT_TRUE(isShown("BestPage"));
  EXPECT_FALSE(isShown("pack_1"));

  // Bought on a day when there was one.
  LootBoxes::add("pack_3", 1);
  // These three days are what the apply button turns into experience time further down, leaving 0
  // in this counter.
  Store::ExperienceDays.set("pack_17", 3);
  store().OpenShop("", 1);
  EXPECT_EQ(findEvery<PackCard>().size(), 1u);
  EXPECT_TRUE(isShown("pack_3/openButton"));
  tap("SpeedUpTab");
  tap("pack_17/applyButton");
  // A hundredth of a day is about 14 minutes, which leaves room for the time that passes between
  // the tap and the check.
  EXPECT_NEAR((game().ExperienceTime() - trustedLocalNow()).totalDays(), 3, 0.01);
  EXPECT_EQ(Store::ExperienceDays.get("pack_17"), 0);
}

TEST_F(ShopTest, TheSeasonsTabsComeAndGo) {
  using namespace std::chrono;
  beginWithBilling();
  // Each row holds the date, then whether the Halloween tab and the Christmas tab are shown. The
  // Christmas tab is still there on 13 January and gone three days later.
  const std::tuple<year_month_day, bool, bool> dates[] = {{2026y / 10 / 11, false, false},
                                                          {2026y / 10 / 31, true, false},
                                                          {2026y / 12 / 2, false, false},
                                                          {2027y / 1 / 13, false, true},
                                                          {2027y / 1 / 16, false, false}};
  for (const auto& [date, halloween, christmas] : dates) {
    // The clock has to be set before the store is opened, since one game runs through all the
    // dates and only the new opening can bring the tabs up to date.
    run().clock.setWall(sys_days(date));
    store().OpenStore("");
    EXPECT_EQ(isShown("HalloweenTab"), halloween) << static_cast<unsigned>(date.month());
    EXPECT_EQ(isShown("ChristmasTab"), christmas) << static_cast<unsigned>(date.month());
  }
}

TEST_F(ShopTest, FuelNeedsMoreGoldThanItCosts) {
  beginWith();
  store().OnTransport();
  // With exactly 75 he is refused, and with 75.5 he pays and keeps 0.5. So the price is 75 and his
  // gold has to be above it, not equal to it.
  game().SaveGold(75);
  tap("pack_8/price");
  EXPECT_TRUE(isShown("notEnoughGoldWnd"));
  EXPECT_TRUE(mailed().empty());

  game().SaveGold(75.5f);
  tap("pack_8/price");
  // Gold and mail are read in the next run, so both the payment and the goods must have outlasted
  // the restart.
  restart();
  beginWith();
  EXPECT_EQ(game().gold(), 0.5f);
  EXPECT_EQ(mailed()[ItemName::Resources_GasCanister], 10);
  EXPECT_FALSE(Store::IsPayingPlayer());
}

TEST_F(ShopTest, OneTapBeginsOnePurchaseHoweverOftenTheShopWasOpen) {
  beginWithBilling();
  // A button that gained another listener with each opening would place several orders for the
  // single tap below.
  for (int visits = 0; visits < 3; ++visits) {
    store().CloseStoreWindow();
    store().OnCoins();
  }
  tap("pack_20/price");
  EXPECT_EQ(billing->orders.size(), 1u);
}

TEST_F(ShopTest, TheDeadCanBuyADroneAndCallIt) {
  beginWithBilling();
  game().SetReanimator(0);
  EXPECT_TRUE(isShown("reanimatorButton")) << "just now he may want one";
  PlayerMainCharacterController::Instance->TakeDamage(1000, DamageType::None, true, false, 0);
  advance(6);
  // He has no reanimator yet, so this call leads him to the shop, where both packs can be tapped.
  // The second call, after the shop is closed, is made with what he bought.
  Status::Instance->ReanimateStart();
  tap("pack_25/price");
  tap("pack_95_1/price");
  store().CloseStoreWindow();
  ASSERT_TRUE(Status::Instance->deathPopUp->active());
  Status::Instance->ReanimateStart();
  EXPECT_EQ(game().reanimator(), 2);
}

TEST_F(ShopTest, TheTipsSellAllThatTheFirstRepairOfEachMachineOrItsBlueprintNeeds) {
  beginWithBilling();
  // Leads from the name of a set to its first repair in the blueprint file. A set that is missing
  // here has to be named after an item number, as "Item_12" for item 12, and then that item's own
  // blueprint tells the needs.
  const std::map<std::string, std::string> repairs{{"Bridge", "Bridge1"},       {"Pier", "Pier1"},
                                                   {"Boat", "Boat1"},           {"ATV", "ATVRepair1"},
                                                   {"Watermill", "Watermill1"}, {"FishingSpider", "FishingSpider1"}};
  // The last two arguments make malformed text throw and let the file contain comments.
  const auto blueprints = nlohmann::json::parse(*loadText("blueprints/repairs.json"), nullptr, true, true).front();
  for (const TipsSetParts& set : TipsPartsController::Instance->config->setPartsList) {
    std::map<ItemName, int> needs;
    if (const auto repair = repairs.find(set.uniqueName); repair != repairs.end()) {
      for (const auto& [item, count] : blueprints.at("blueprints").at(repair->second).at("needs").items())
        needs[*parseEnum<ItemName>(item)] = count.get<int>();
    } else {
      const int64_t made = fromText<int>(replaced(set.uniqueName, "Item_", "")).value();
      for (const auto& row : Corvane::Inventory::blueprintOf(*ItemManager::database()->item(made))->requiredItems)
        needs[static_cast<ItemName>(row.item->ID())] = static_cast<int>(row.amount);
    }
    // Without this, the goods of an earlier set could cover what the present one lacks.
    GameSaver::storeSaver->ClearMails();
    TipsPartsController::Instance->ShowTipsStorePopup(set.uniqueName);
    tap("TipsPartsStorePopup(Clone)/Frame/Buy");
    advance(0.5);
    // An item that was not mailed counts as 0 and fails. A pack may bring more than is needed, but
    // not less.
    for (const auto& [item, count] : needs) EXPECT_GE(mailed()[item], count) << set.uniqueName << ": " << textOf(item);
  }
}

TEST_F(ShopTest, TheWelcomePresentComesOnceInHisFirstHourAndLeadsToTheMail) {
  beginWith();
  UnaskedWindows::beginCounting();
  ASSERT_TRUE(GiftBoxPopup::give(Pack::pack_53_1));
  // Refused at once, while the first box still waits to be taken.
  EXPECT_FALSE(GiftBoxPopup::give(Pack::pack_53_1));
  frame();
  tap("_takeButton");
  advance(0.5);
  EXPECT_TRUE(isShown("mailBox"));
  EXPECT_FALSE(GiftBoxPopup::Active);
  EXPECT_EQ(mailed()[ItemName::Heal_FirstAidKit], 2);
  EXPECT_FALSE(Store::IsPayingPlayer());
  for (int turn = 0; turn < 4; ++turn) playOnInPeace();
  store().CloseStoreWindow();
  EXPECT_EQ(GiftBoxPopup::GiftBoxHaveBeenTaken.get(), 3);
}

}  // namespace
