#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"

enum class OfferType : int;
enum class Pack : int;
class Image;
class Offer;
class OffersConfig;

// Decides when the player is shown which offer: at most one at a time, and only one that he could take.
// It also keeps the popups of the whole game: where they stand, how many are open, and the dimmed background that they
// share.
class OfferController : public Component {
 public:
  static inline PerRun<Ref<OfferController>> Instance;
  static inline PerRun<int> CountActivePopup;  // of all kinds; while one is open, what lies behind is dimmed
  static constexpr StoredValue<std::string> LastOfferWasBoughtFrom{"LastOfferWasBoughtFrom"};  // "popup" or "store"

  // Its `transformParent`; before there is a store, a canvas of the scene.
  static Object& popupParent();

  void Initialize();  // once the store's record is read

  // Whether a popup comes.
  bool ActivateOffersOnEnterGlobalMap();
  bool ActivateOffersOnEnterHome();
  void CheckNeedShowOfferAfterBuy();
  // Whatever its condition, its status and its limits say.
  void ShowOfferByTrigger(Offer& offer);

  std::span<Offer> AllOffers() const;
  // Those in the shop that can still be bought.
  std::vector<Offer*> GetActiveOffers() const;
  Offer* GetOfferWithLastShownPack(Pack pack) const;
  Offer* GetOfferByID(const std::string& idOffer) const;
  Offer* GetOfferByID(Pack pack) const;

  void onFrame() override;

  bool flagBuyInStore = false;       // since the store was last closed
  bool offerViewAllInStore = false;  // for those who make offers: the shop shows every rung and every season

  Ref<OffersConfig> config;
  Ref<Object> transformParent;
  Ref<Image> backgroundOfferParent;

  FIELDS(config, transformParent, backgroundOfferParent)

 private:
  using Filter = bool (*)(const Offer&);

  bool TryActivateOffers(Filter isMeant);
  bool TryActiveOffer(Offer& offer, int tier, OfferType type);
  int ReCalculateProgressiveTier();
  Routine TryActiveOffersAfterBought();
  Routine ShowOfferPopupRoutine(Offer& offer);
  void ApplyLastChanceMigrationIfNeeded();

  float dimmed_ = 0;
};
