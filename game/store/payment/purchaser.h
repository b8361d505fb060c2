#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/store/payment/purchase.h"

enum class Pack : int;
struct StoreProduct;

// Sells packs for money, through the platform's store or the web checkout, and hands what was paid for to whoever
// delivers it. Windows only ask for a purchase: the goods always come by this road.
//
// A purchase is delivered, and noted as delivered, within one frame, so the saved game holds both or neither. If the
// game ends before that, the store reports the purchase again at the next start.
class Purchaser : public Component {
 public:
  static inline PerRun<Ref<Purchaser>> Instance;

  enum class Refusal { NothingIsSold, NoConnection };

  bool sellsAnything() const;
  // Why no purchase can begin now; none when one can.
  std::optional<Refusal> whyNot() const;
  // Whether the purchase has begun. Where it hasn't, the player has been told.
  bool BuyPack(Pack pack);
  bool BuyPack(const std::string& _productID);
  bool BuyProductID(const std::string& productId);

  // Delivers it now, or keeps it in the saved game until that is possible.
  void receive(const Purchase& purchase);
  static bool hasReceived(const Purchase& purchase);
  Event<const Purchase&> Delivered;

  static const StoreProduct* FindStoreProduct(const std::string& a_idLong);
  void SetPriceTag();

  void onCreate() override { Instance = this; }
  void onStart() override;

  bool updatePrices = false;  // those of the catalogue are the ones that are really asked

 private:
  // Where this player pays, as far as that is known yet.
  enum class Till { None, Store, Web };

  static Till till();
  Routine followTill();
  void nameProducts();

  void OnPurchaseResult(const StoreProduct* a_product);
  void OnPurchasesRestored(const StoreProduct* a_product);
  static bool canDeliver(const Purchase& purchase);
  void deliver(const Purchase& purchase);
  static bool PurchaseSuccess(const Purchase& purchase);  // whether it counts as a payment

  Routine deliverKept();
  void writeKept() const;

  bool storeHasProducts_ = false;
  std::vector<Purchase> kept_;
};

// Colours a text by whether the platform's store has answered.
class CheckInit : public Component {
 public:
  void onFrame() override;

 private:
  float timer = 1;
};
