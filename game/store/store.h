#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"

enum class Pack : int;
class Label;
class NotEnoughGold;
class Offer;
class OffersPage;
class Sound;
class StoreMailBox;
class Toggle;
struct PackConfig;
struct StoreItem;

// The window in which rewards arrive and packs are sold, and the hand that gives out what was bought
// (`store_delivery.cpp`).
class Store : public Component {
 public:
  static inline PerRun<Ref<Store>> Instance;
  static inline PerRun<Event<>> Closed;  // popups that have waited for it may come

  // Places in `categories`.
  static constexpr int BEST_INDEX_TAB = 0, TRANSPORT_INDEX_TAB = 2, COINS_INDEX_TAB = 4, MEDICINE_INDEX_TAB = 5,
                       OFFER_INDEX_TAB = 6, SUBSCRIPTION_INDEX_TAB = 10, MAILLIST_INDEX_TAB = 11;

  // What the player has paid in money so far; the offers go by it.
  static constexpr StoredValue<int> PurchasersCountHaveBought{"PurchasersCountHaveBought"};
  static constexpr StoredValue<int> DateLastPurchaser{"DateLastPurchaser"};
  static constexpr StoredValue<float> TotalAmountPaid{"TotalAmountPaid"};
  static constexpr StoredValue<float> MostExpensivePurchase{"MostExpensivePurchase"};
  static constexpr StoredValues<int> ExperienceDays{"ExperienceDays_"};  // bought and not yet begun, by short id
  static constexpr StoredValues<bool> GiftWaits{"Gift_"};                // by long id

  // Whether money can buy anything; otherwise buttons that only sell are grey.
  static bool sells();
  static bool IsPayingPlayer() { return PurchasersCountHaveBought.get() != 0; }

  // A tab that has nothing to show is hidden, and asking for it opens the first.
  void OpenShop(const std::string& source, int indexCategory);
  void OpenStore(const std::string& source);  // at the offers, while there are any
  void OnCoins() { OpenShop("", COINS_INDEX_TAB); }
  void OpenMedicineWindow() { OpenShop("", MEDICINE_INDEX_TAB); }
  void OpenMailBoxWindow() { OpenShop("", MAILLIST_INDEX_TAB); }
  void OnTransport();             // at the fuel
  void OnOpenSecretBoxExpress();  // and the wheel, when it is ready
  bool isOpen() const { return mainMenuStore->activeInScene(); }
  void CloseStoreWindow();
  void CloseStorePopups();
  void RefreshGoldText();
  void RefreshReanimatorText();
  void Save();

  // Sends the icon of something that the player has got from a place of the screen to where it is counted.
  void fly(const StoreItem& line, Vector3 from) const;

  // Whether it was bought. A player who lacks the gold is told so, beside the card or in the middle of the screen.
  bool BuyPackForGold(const std::string& ID, const Object& packWnd, bool isOffer, bool bigPopup);
  // What has been paid for, or is given.
  void BuyPack(const std::string& _productID, int number);  // boxes, to be opened later
  void BuyStaticPack(const std::string& _productID);
  void PromoPack(const std::string& _packID, const std::string& _promoName);
  void GiftBox(Pack pack);  // all of it by mail
  // Puts a present among the offers, and opens them. False where it takes none: there is no such present, or the last
  // one of its kind still waits there.
  bool ActivateGift(Pack _packID);

  void GiveReanimator(int number);
  void AddXP(int days);  // of double experience
  void TryBuyOffer(Pack pack);
  void RegisterPurchase(const PackConfig& pack);

  void onCreate() override;

  std::string viewed_pack;  // the last one that the player has thought of buying
  bool purchase_received = false;

  Ref<StoreMailBox> mailBoxData;
  Ref<Object> mainMenuStore;
  std::vector<Ref<Toggle>> categories;
  Ref<OffersPage> offerContent;
  Ref<NotEnoughGold> notEnoughGoldWnd, notEnoughGoldWndOffer;
  Ref<Label> goldText, reanimatorText, bagText;
  Ref<Object> gold_icon, reanimator_icon, bagIcon;
  Ref<Sound> soundOnPurchase;

  FIELDS(mailBoxData, mainMenuStore, categories, offerContent, notEnoughGoldWnd, notEnoughGoldWndOffer, goldText,
         reanimatorText, bagText, gold_icon, reanimator_icon, bagIcon, soundOnPurchase)
  OPERATIONS(OpenStore, OnCoins, OpenMedicineWindow, OpenMailBoxWindow, CloseStoreWindow)

 private:
  void write();
  void refreshBagText();
  void ProductView();

  bool deliver(const StoreItem& line, const std::string& idShort);  // true: by mail
  void BuyXP(const std::string& _packID, int days, bool _isOffer);
  void finishPurchase(const std::string& productID);
  void saveEverywhere();
  Routine RefreshGiftStatus(const Offer& _offer);
};
