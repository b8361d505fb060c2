// How the store gives out what was bought. Price and goods change hands within one call, and then the game is saved.

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "game/building/windows/box_sticker_manager.h"
#include "game/core/capped_sum.h"
#include "game/core/enum_util.h"
#include "game/core/event_manager.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/windows/audio_manager.h"
#include "game/quests/stolen_goods/return_stolen_by_raiders_controller.h"
#include "game/services/cloud_save_controller.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/boxes/loot_boxes.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/offers_page.h"
#include "game/store/shop/not_enough_gold.h"
#include "game/store/store.h"
#include "game/store/store_events.h"
#include "game/store/store_mail_box.h"
#include "game/ui/hud/booster_menu.h"

namespace {

constexpr double kSecondsBetweenLooksAtGift = 0.5;
constexpr int kLastYear = 9999;  // of the calendar

// These are the goods that BuyPackForGold sends by mail.
bool isFuel(const StoreItem& line) {
  return line.item == ItemName::Resources_GasCanister || line.item == ItemName::Resources_Biofuels;
}

void giveMaraudersCoordinates() {
  using Marauders = ReturnStolenByRaidersController;
  Marauders::MaraudersCoordinatesBought.set(cappedSum(Marauders::MaraudersCoordinatesBought.get(), 1));
  // The count is stored first, so that the check can already find the new coordinates.
  if (Marauders::Instance) Marauders::Instance->CheckQuestState(SceneName::MapScene);
}

// The amount reported is the pack's price in gold, not what the player has left. Without analytics
// nothing happens.
void reportGoldSpent(const PackData& data, const char* purchaseType) {
  if (!GameAnaliticsManager::Instance) return;
  GameAnaliticsManager::Instance->InAppPurchase(data.namePackEnglish(), purchaseType, data.number, data.gold, "Gold");
  GameAnaliticsManager::count(GameAnaliticsManager::gold_spent, data.gold);
}

}  // namespace

bool Store::BuyPackForGold(const std::string& ID, const Object& packWnd, bool isOffer, bool bigPopup) {
  const PackData& data = StorePacks::contents(ID);
  const float left = GameManager::Instance->gold() - static_cast<float>(data.gold);
  if (left <= 0) {
    (bigPopup ? notEnoughGoldWndOffer : notEnoughGoldWnd)->FillInfo(data);
    // Only the small window is moved, to the position of the card; the big one stays where it is.
    if (!bigPopup) notEnoughGoldWnd->standAt(packWnd.position());
    // Nothing has been mailed, charged or saved at this point, so the caller may simply offer the
    // pack again.
    return false;
  }

  // Analytics gets one type for the whole pack, that of the last fuel or booster line: fuel
  // followed by boosters is reported as "xp".
  const char* purchaseType = "";
  for (const StoreItem& line : data.pack) {
    if (isFuel(line)) {
      mailBoxData->NewMailItem(line);
      purchaseType = "gas";
      EventManager::TriggerEvent(StoreEvents::kFuelBought + ID);
    } else if (line.item == ItemName::Resources_XpBoosters) {
      BuyXP(ID, line.number, isOffer);
      purchaseType = "xp";
    } else {
      logError("Выдача предмета {} не предусмотрена. id = {}.", textOf(line.item), ID);
    }
  }
  if (isOffer) TryBuyOffer(EnumUtil::ToPack(longIdOf(ID)));
  // The sum was worked out before the goods were given, so a change of gold made in between would
  // be overwritten here.
  GameManager::Instance->SaveGold(left);
  Framework::General::AudioManager::AudioPlayOneShot({soundOnPurchase});
  reportGoldSpent(data, purchaseType);
  // Saving comes last, so that the goods and the lower gold go into the same save.
  saveEverywhere();
  return true;
}

void Store::BuyPack(const std::string& _productID, int number) {
  // Boxes are counted under the short id, while finishPurchase needs the long one to find the
  // pack.
  LootBoxes::add(shortIdOf(_productID), number);
  finishPurchase(_productID);
}

void Store::BuyStaticPack(const std::string& _productID) {
  const std::string idShort = shortIdOf(_productID);
  bool cameByMail = false;
  // "|=" calls deliver for each line. A short-circuiting "||" would stop handing out goods after
  // the first line that went by mail.
  for (const StoreItem& line : StorePacks::contents(idShort).pack) cameByMail |= deliver(line, idShort);
  // Raised once for the pack, however many lines were mailed. Goods counted elsewhere raise their
  // own events in deliver.
  if (cameByMail) EventManager::TriggerEvent(StoreEvents::kItemsBought + idShort);
  finishPurchase(_productID);
}

// What is counted somewhere takes effect at once.
bool Store::deliver(const StoreItem& line, const std::string& idShort) {
  // Goods without a case of their own go by mail, so a new kind of item needs a case only if it
  // should take effect at once.
  switch (line.item) {
    case ItemName::Heal_Reanimator:
      GiveReanimator(line.number);
      EventManager::TriggerEvent(StoreEvents::kReanimatorsBought + idShort);
      return false;
    case ItemName::Resources_Gold:
      GameManager::Instance->SaveGold(GameManager::Instance->gold() + static_cast<float>(line.number));
      if (BoxStickerManager::Instance) BoxStickerManager::Instance->RefreshGoldText();
      EventManager::TriggerEvent(StoreEvents::kGoldBought + idShort);
      return false;
    case ItemName::Resources_XpBoosters:
      // No caller says here whether this is an offer, so the pack's group decides; BuyPackForGold
      // passes on its own isOffer instead.
      BuyXP(idShort, line.number, StorePacks::contents(idShort).group == Group::Offer);
      return false;
    case ItemName::Trash_MaraudersCoordinatesPurchase:
      giveMaraudersCoordinates();
      return false;
    default:
      mailBoxData->NewMailItem(line);
      return true;
  }
}

void Store::PromoPack(const std::string& _packID, const std::string& _promoName) {
  // Nothing was paid, so finishPurchase is left out and the totals of paid money don't change. The
  // answer of deliver is dropped, so kItemsBought isn't raised either.
  for (const StoreItem& line : StorePacks::contents(_packID).pack) deliver(line, _packID);
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->PromoCode(_promoName);
  saveEverywhere();
}

void Store::GiftBox(Pack pack) {
  // This goes around deliver on purpose of its result: even gold and reanimators arrive as mail
  // and don't take effect at once.
  for (const StoreItem& line : StorePacks::contents(StorePacks::config(pack).idShort).pack)
    mailBoxData->NewMailItem(line);
  saveEverywhere();
}

void Store::GiveReanimator(int number) {
  GameManager::Instance->SetReanimator(cappedSum(GameManager::Instance->reanimator(), number));
  RefreshReanimatorText();
}

// The days of an offer begin at once; others wait on their card until the player wants them.
void Store::BuyXP(const std::string& _packID, int days, bool _isOffer) {
  if (_isOffer) return AddXP(days);
  // Waiting days add up under the pack's short id: 3 waiting and 7 bought make 10. The event comes
  // after the new number is stored.
  ExperienceDays.set(_packID, cappedSum(ExperienceDays.get(_packID), days));
  EventManager::TriggerEvent(StoreEvents::kExperienceDaysChanged + _packID);
}

void Store::AddXP(int days) {
  GameManager& game = *GameManager::Instance;
  // A booster that still runs is extended from its end, and one that has run out starts from now.
  // If it ends on the 10th, today is the 8th and 3 days are added, the new end is the 13th.
  const DateTime start = std::max(game.ExperienceTime(), trustedLocalNow()), last(kLastYear, 1, 1);
  // Tested before adding, so that a date past the last one is never formed; without room the end
  // is set to that last date.
  const bool hasRoom = days < (last - start).totalDays();
  if (!hasRoom) logWarning("The calendar ends before {} more days of double experience do", days);
  game.SetExperienceTime(hasRoom ? start + TimeSpan::ofDays(days) : last);
  if (BoosterMenu::Instance) BoosterMenu::Instance->CheckXpBooster();
}

void Store::finishPurchase(const std::string& productID) {
  const Pack pack = EnumUtil::ToPack(productID);
  TryBuyOffer(pack);
  // Only purchases that end here are added to the paid totals. BuyPackForGold doesn't come this
  // way, so spending gold doesn't make someone a paying player.
  RegisterPurchase(StorePacks::config(pack));
  // Comes after the offer and the totals are updated, so that the save includes both.
  saveEverywhere();
}

void Store::saveEverywhere() {
  Save();
  CloudSaveController::SaveGame(true);
}

void Store::TryBuyOffer(Pack pack) {
  // Set before the lookup, so it also marks purchases of packs that belong to no offer.
  OfferController::Instance->flagBuyInStore = true;
  Offer* offer = OfferController::Instance->GetOfferWithLastShownPack(pack);
  if (!offer) return;
  offer->Buy();
  offerContent->hideCardsOf(pack);
}

void Store::RegisterPurchase(const PackConfig& pack) {
  TotalAmountPaid.set(TotalAmountPaid.get() + pack.priceUSD);
  // With 10 paid so far and 5 as the highest price, a pack at 8 makes the total 18 and the highest
  // 8.
  MostExpensivePurchase.set(std::max(MostExpensivePurchase.get(), pack.priceUSD));
  PurchasersCountHaveBought.set(cappedSum(PurchasersCountHaveBought.get(), 1));
  DateLastPurchaser.set(currentDate());
  Framework::General::AudioManager::AudioPlayOneShot({soundOnPurchase});
  if (!pack.isOffer) return;
  if (GameAnaliticsManager* analytics = GameAnaliticsManager::Instance) {
    // The place was noted before the purchase; StoreBox, for one, sets it to "store".
    analytics->cartType = OfferController::LastOfferWasBoughtFrom.get();
    analytics->OfferBuyFrom(analytics->cartType);
  }
  // Cleared even without analytics, so that the place isn't credited with the next offer.
  OfferController::LastOfferWasBoughtFrom.set("");
}

bool Store::ActivateGift(Pack _packID) {
  Offer* offer = OfferController::Instance->GetOfferByID(_packID);
  if (!offer) return false;
  // Read before the flag is set in the next statement, or the answer would be false for a first
  // present too.
  const bool isNew = !GiftWaits.get(textOf(_packID));
  GiftWaits.set(textOf(_packID), true);
  if (offer->GetCurrentStatus() != StatusOffer::inShop) offer->putIntoShop(_packID);
  // Started for a repeated present as well, so the shop opens even when the answer is false.
  start(RefreshGiftStatus(*offer));
  return isNew;
}

// An offer is in the shop from the second after it was shown.
Routine Store::RefreshGiftStatus(const Offer& _offer) {
  // Looks again every half second and gives up without opening anything once the waiting mark is
  // gone. An offer that is already in the shop skips the wait. The routine holds only a reference,
  // so the offer must outlive it.
  while (_offer.GetCurrentStatus() != StatusOffer::inShop) {
    if (!GiftWaits.get(_offer.idOffer)) co_return;
    co_await realSeconds(kSecondsBetweenLooksAtGift);
  }
  OpenStore("");
}
