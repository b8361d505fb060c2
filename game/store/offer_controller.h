#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Image;
class Offer;

// Keeps the popups of the whole game: where they stand, how many are open, and the dimmed background that they share.
// It also decides when the player is shown which offer.
class OfferController : public Component {
 public:
  static inline PerRun<Ref<OfferController>> Instance;
  static inline PerRun<int> CountActivePopup;  // of all kinds; while one is open, what lies behind is dimmed

  // Its `transformParent`; before there is a store, a canvas of the scene.
  static Object& popupParent();

  // Whether one was shown.
  bool ActivateOffersOnEnterGlobalMap();
  bool ActivateOffersOnEnterHome();
  // Those in the shop that can still be bought.
  std::vector<Offer*> GetActiveOffers() const;

  void onCreate() override { Instance = this; }
  void onFrame() override;

  Ref<Object> transformParent;
  Ref<Image> backgroundOfferParent;

  FIELDS(transformParent, backgroundOfferParent)

 private:
  float dimmed_ = 0;
};
