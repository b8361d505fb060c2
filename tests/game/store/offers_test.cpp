/*
 * Checks when an offer pops up, how long it stays in the store, what buying it does, and what its
 * record survives. A test first sets the conditions, then enters the map, since the entry is what
 * picks the offer, and reads the result from the popup's name, the list of active offers or the
 * offer's own counts. Tests begun with billing see offers for money, those without see what is
 * left. A restart in between shows what is remembered from one run to the next.
 */
#include "engine/platform/device.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/offer_popup.h"
#include "game/store/offers/offer_tiers.h"
#include "tests/game/store/store_test.h"
#include "tests/played_on.h"

namespace {

class OffersTest : public StoreTest {
 protected:
  // Each test starts as if the map had been entered twice already.
  OffersTest() { OffersCondition::SetCountEnterOnGlobalMap(2); }

  static OfferController& offers() { return *OfferController::Instance; }
  static Offer& offer(const std::string& id) { return *offers().GetOfferByID(id); }

  // The name of the popup that an entry into the map brings, which is closed again.
  std::string enterMap() {
    playOnInPeace();
    const bool comes = offers().ActivateOffersOnEnterGlobalMap();
    // The call before only says whether an offer comes. The popup is looked for a frame later, and
    // its presence must agree with that answer and with OfferPopup::Active.
    frame();
    auto* popup = findFirst<OfferPopupBase>();
    EXPECT_EQ(popup != nullptr, comes);
    EXPECT_EQ(OfferPopup::Active, comes);
    if (!popup) return "";
    // Copied before the popup is closed, as its object may be gone afterwards.
    const std::string name = popup->object().name();
    popup->ClosePopup();
    advance(1.5);
    EXPECT_FALSE(OfferPopup::Active);
    return name;
  }
};

TEST_F(OffersTest, AnOfferStaysADayHasOneLastChanceAndComesBackCheaper) {
  beginWithBilling();
  OffersCondition::SetWasEnteredInKarstCave(true);
  EXPECT_EQ(enterMap(), "OfferPopup_pack_46_1_conversion");
  EXPECT_EQ(offers().GetActiveOffers().size(), 1u);
  // An offer that is already in the store does not pop up again.
  EXPECT_EQ(enterMap(), "");

  later(kWholeDay);
  EXPECT_TRUE(offers().GetActiveOffers().empty());
  // The last chance brings the popup once more but does not put the offer back in the store.
  EXPECT_EQ(enterMap(), "OfferPopup_pack_46_1_conversion");
  EXPECT_TRUE(offers().GetActiveOffers().empty());
  EXPECT_EQ(enterMap(), "") << "once a run";

  restart();
  beginWithBilling();
  // In the next run pack_48 takes the place of pack_46.
  EXPECT_EQ(enterMap(), "OfferPopup_pack_48_1_conversion");
}

TEST_F(OffersTest, WhoBuysAnOfferClimbsTheOtherLadderAndItCountsOnce) {
  beginWithBilling();
  store().viewed_pack = "pack_17";
  store().CloseStoreWindow();
  EXPECT_EQ(enterMap(), "OfferPopup_pack_160_1_conversion");
  store().OpenStore("");
  tap("pack_160/price");
  frame();
  EXPECT_EQ(offer("XP3DAYBOOST_50").CountBought(), 1);
  // The tolerance of 0.01 days is about 14 minutes, enough for the time that passes in the test.
  EXPECT_NEAR((game().ExperienceTime() - trustedLocalNow()).totalDays(), 3, 0.01);
  EXPECT_FALSE(isShown("pack_160"));

  // Set outright, so that what follows does not depend on the price just paid. Closing the store
  // then brings the next popup without an entry into the map.
  Store::TotalAmountPaid.set(4.99f);
  store().CloseStoreWindow();
  frame();
  EXPECT_TRUE(isShown("OfferPopup_pack_63_1_progressive"));
  EXPECT_EQ(GetTierProgressiveGroup("Unbreakable"), 3);
  EXPECT_EQ(CalculateLvlProgressiveTier(5), 4);
}

TEST_F(OffersTest, WithoutAStoreOnlyTheOfferForGoldIsMadeAndNoChargeIsUsedUp) {
  beginWith();
  OffersCondition::noteRaidersPath();
  OffersCondition::SetWasEnteredInKarstCave(true);
  game().SetLVL(10);
  EXPECT_EQ(enterMap(), "");
  // An offer that cannot be sold must leave the charge for a later entry.
  EXPECT_EQ(OffersCondition::ChargeEnterTheRaiderPath.get(), 1);

  PlayerPrefsExtend::SetInt("HomesEnemiesWereKilled", 1);
  game().SaveGold(100);
  EXPECT_EQ(enterMap(), "") << "he could not pay it";
  game().SaveGold(126);
  // Called directly because enterMap() would close the popup, and here it has to stay open for the
  // taps.
  ASSERT_TRUE(offers().ActivateOffersOnEnterGlobalMap());
  frame();
  // The gold falls after the popup came, so the purchase has to check it again.
  game().SaveGold(100);
  tap("OfferPopup_pack_65_1_conversion/Frame/price");
  EXPECT_TRUE(isShown("notEnoughGoldWndOffer"));
  game().SaveGold(126);
  tap("OfferPopup_pack_65_1_conversion/Frame/price");
  // The second tap must not pay again: 126 - 125 = 1, with one purchase counted.
  tap("OfferPopup_pack_65_1_conversion/Frame/price");
  EXPECT_EQ(game().gold(), 1);
  EXPECT_TRUE(game().ExperienceIsActive());
  EXPECT_EQ(offer("XP3Days").CountBought(), 1);
}

TEST_F(OffersTest, APopupDoesNotWaitForeverForPrices) {
  // A store that never gets ready, so its prices never come.
  struct SilentStore : Billing {
    bool isInitialised() const override { return false; }
  };
  services().billing = std::make_shared<SilentStore>();
  beginWith();
  game().SaveGold(126);
  offers().ShowOfferByTrigger(offer("XP3Days"));
  advance(1);
  EXPECT_FALSE(OfferPopup::Active);
  // Still waiting after one second, shown without prices by the fourth.
  advance(3);
  EXPECT_TRUE(OfferPopup::Active);
}

TEST_F(OffersTest, ThePromotionNeedsALinkAndPaysOnce) {
  content("links.json", R"({ "otherGames": ["https://games.test/duskrail"] })");
  beginWith();
  std::vector<std::string> opened;
  // Notes the link instead of opening it.
  device().openLink = [&](const std::string& link) { opened.push_back(link); };
  game().SetLVL(2);
  const float gold = game().gold();
  ASSERT_TRUE(offers().ActivateOffersOnEnterGlobalMap());
  advance(1.5);
  store().OpenStore("");
  tap("_openButton");
  EXPECT_FALSE(isShown("promo_duskrail"));
  EXPECT_EQ(opened.size(), 1u);
  EXPECT_EQ(game().gold(), gold + 50);
  advance(1);
  EXPECT_EQ(enterMap(), "");
}

TEST_F(OffersTest, ADamagedRecordCostsNoOtherAndTimesAheadAreMended) {
  beginWithBilling();
  offers().ShowOfferByTrigger(offer("Revenge"));
  // The offer now seems to begin ten days from now. It is saved so that the restart reads the
  // wrong time.
  offer("Revenge").state.timeAddedToShop += 10 * kWholeDay;
  offer("Revenge").SaveToPP();
  // The text breaks off after the colon. This offer must start from zero while the other keeps its
  // state, and the unreadable text is kept aside.
  GameSaver::storeSaver->offers["MilitaryBag"] = R"({"countShowConversion":)";
  restart();
  beginWithBilling();
  advance(1);
  EXPECT_EQ(offers().GetActiveOffers(), std::vector{&offer("Revenge")});
  EXPECT_EQ(offer("MilitaryBag").CountShow(), 0);
  EXPECT_TRUE(std::ranges::any_of(storedSettings().keysOf<std::string>(), &StoredSettings::isKeptAside));
}

TEST_F(OffersTest, OfManyThatRanOutInAnOlderGameOnlyTheLatestHasItsLastChance) {
  beginWithBilling();
  for (const char* id : {"Revenge", "Unbreakable", "MilitaryBag"}) {
    offers().ShowOfferByTrigger(offer(id));
    later(kHour);
  }
  // The three offers are now 51, 50 and 49 hours old and all past their day. MilitaryBag came
  // last, so it alone may wait for its last chance.
  later(2 * kWholeDay);
  restart();
  beginWithBilling();
  for (const Offer& any : offers().AllOffers()) EXPECT_EQ(any.IsWaitingForLastChance(), any.idOffer == "MilitaryBag");
}

}  // namespace
