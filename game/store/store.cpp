/*
 * Opens and closes the shop window and refreshes the counters on it. Each way of opening goes
 * through OpenShop, which closes popups and lets StoreCategory pick the tab before the window is
 * switched on. CloseStoreWindow hides it again and then settles what waited for that: the check
 * for an offer, the note of a pack viewed but not bought, and the Closed event. onCreate has to
 * run before any of this, as it loads the store's record and initializes the offers.
 */
#include "game/store/store.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/core/share_manager.h"
#include "game/core/windows/audio_clip_info.h"
#include "game/inventory/inventory_manager.h"
#include "game/services/game_analitics_manager.h"
#include "game/services/player_rating_manager.h"
#include "game/store/boxes/gift_box_popup.h"
#include "game/store/boxes/store_secret_box.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/offers_condition.h"
#include "game/store/offers/offers_page.h"
#include "game/store/shop/not_enough_gold.h"
#include "game/store/shop/store_panels.h"
#include "game/store/shop/store_tabs.h"
#include "game/store/store_init.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_saver.h"
#include "game/ui/popups/unasked_windows.h"

REGISTER(Store)

namespace {

constexpr int kFuelInTransport = 1;

}  // namespace

bool Store::sells() {
  return !StoreInit::storeLock();
}

void Store::onCreate() {
  Instance = this;
  if (!mailBoxData) mailBoxData = object().find<StoreMailBox>();
  // A record that is already in place is kept; it is created and loaded only when there is none.
  if (!GameSaver::storeSaver) StoreSaver::Create().Load();
  if (auto* offers = object().find<OfferController>()) offers->Initialize();
  // Save only asks for a save. The store's own record is written by this handler, when the saving
  // of the game raises Writing.
  SavedGame::Writing.add(this, &Store::write);
  MoveScaleEffect::InPlace.add(this, &Store::refreshBagText);
  // The list of tabs needs an entry at MAILLIST_INDEX_TAB, 11, or at throws here.
  categories.at(MAILLIST_INDEX_TAB)->changed.add(mailBoxData.get(), &StoreMailBox::OpenMailBox);
}

void Store::write() {
  GameSaver::storeSaver->Save();
}

// The record is written together with the bag, or a thing could be in both or in neither.
void Store::Save() {
  SavedGame::askForSave();
}

void Store::OpenShop(const std::string&, int indexCategory) {
  RefreshGoldText();
  RefreshReanimatorText();
  refreshBagText();
  CloseStorePopups();
  // The tab shown may differ from the one asked for, and is -1 when none is left, so the mailbox
  // below goes by this answer and not by indexCategory.
  const int shown = StoreCategory::showTabs(categories, indexCategory);
  mainMenuStore->setActive(true);
  mailBoxData->OpenMailBox(shown == MAILLIST_INDEX_TAB);
  mailBoxData->UpdateMailInfo();
  if (auto* clock = ShareManager::Instance.get()) clock->CheckGlobalTime();
}

void Store::OpenStore(const std::string& source) {
  OpenShop(source, OfferController::Instance->GetActiveOffers().empty() ? BEST_INDEX_TAB : OFFER_INDEX_TAB);
}

void Store::OnTransport() {
  OpenShop("", TRANSPORT_INDEX_TAB);
  const Object& page = *categories.at(TRANSPORT_INDEX_TAB)->object().find<StoreCategory>()->categoryList;
  // Enabling the page makes its subcategories choose place 0, so the fuel tab can be chosen only
  // after OpenShop.
  page.find<StoreSubcategoriesControll>()->OnSubcategory(kFuelInTransport);
}

void Store::OnOpenSecretBoxExpress() {
  OpenShop("", BEST_INDEX_TAB);
  // The box opens only when the time left is below 0; at exactly 0 the player just sees the tab.
  if (StoreSecretBox::Instance->GetTimeToReadyReward() < 0) StoreSecretBox::Instance->OpenSecretBox();
}

void Store::CloseStoreWindow() {
  // The rating is tried once after a gift box: the mark moves on to kRatingAsked whether or not a
  // popup came up. While mayOpen refuses, the mark stays, and the next closing tries again.
  if (GiftBoxPopup::GiftBoxHaveBeenTaken.get() == GiftBoxPopup::kShown && UnaskedWindows::mayOpen()) {
    if (_Game::Scripts::RatingSystem::RateUsOnFivePopup::TryShow()) UnaskedWindows::noteOpened();
    GiftBoxPopup::GiftBoxHaveBeenTaken.set(GiftBoxPopup::kRatingAsked);
  }
  CloseStorePopups();
  mainMenuStore->setActive(false);
  logInfo("[PopupFlow][Store] CloseStoreWindow, scene={}", scenes().active().name());
  OfferController::Instance->CheckNeedShowOfferAfterBuy();
  ProductView();
  // Raised last, when the window is already inactive, so a listener that asks isOpen gets false.
  Closed();
}

// What the player has looked at and left may come back as an offer.
void Store::ProductView() {
  const std::string viewed = std::exchange(viewed_pack, "");
  // Both marks are used up at each closing. The exchange has to stand left of "||", or an empty
  // viewed pack would skip it and leave purchase_received set for the next visit.
  if (std::exchange(purchase_received, false) || viewed.empty()) return;
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->PlayerTriedToBuyItem(viewed);
  OffersCondition::GetUnboughtPurchasers.set(textOf(StorePacks::contents(viewed).group));
}

void Store::CloseStorePopups() {
  for (ExitStorePopup* popup : object().findAllBelow<ExitStorePopup>()) popup->Close();
}

void Store::fly(const StoreItem& line, Vector3 from) const {
  // Gold and reanimators fly to their own icons; whatever else is sent flies to the mail tab.
  const Object& to = line.item == ItemName::Resources_Gold    ? *gold_icon
                     : line.item == ItemName::Heal_Reanimator ? *reanimator_icon
                                                              : categories.at(MAILLIST_INDEX_TAB)->object();
  MoveScaleEffect::fly(line.icon(), from, to);
}

void Store::RefreshGoldText() {
  if (goldText && GameManager::Instance) goldText->setText(toText(GameManager::Instance->gold()));
}

void Store::RefreshReanimatorText() {
  if (reanimatorText && GameManager::Instance) reanimatorText->setText(toText(GameManager::Instance->reanimator()));
}

void Store::refreshBagText() {
  using Bag = InventoryManager;
  showText(bagText, toText(Bag::GetCountFillSlotsInventory()) + "/" + toText(Bag::GetCountSlotsInventory()));
}
