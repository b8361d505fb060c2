#pragma once

#include "game/store/shop/pack_card.h"

class Label;
class Offer;

// The card of an offer in the shop. It counts down, and goes when the offer does.
class OfferPreview : public PackCard {
 public:
  void onStart() override;

  Offer* currentOffer = nullptr;  // none while the shop shows every rung of every offer
  Ref<Label> itemTimeLeft;        // on an object that is shown with it

  FIELDS(itemTimeLeft)

 protected:
  virtual void expire() { hide(); }
  void hide() { object().setActive(false); }

 private:
  Routine BeginTimer();
};

// An offer of one thing, which its button buys.
class OfferItemPreview : public OfferPreview {
 public:
  void Buy();

  OPERATIONS(Buy)
};

// An offer of several things. It is bought in the pack's window.
class OfferPackPreview : public OfferPreview {
 public:
  void OpenBox();

  OPERATIONS(OpenBox)

 private:
  void FillInfo() override;
};

// A present that waits to be opened.
class OfferGiftPreview : public OfferPreview {
 public:
  void OpenBox();

  OPERATIONS(OpenBox)

 private:
  void FillInfo() override;
  void expire() override;
};

// Something for a look at another game.
class OfferPromoPreview : public OfferPreview {
 public:
  void OpenBox();

  OPERATIONS(OpenBox)
};
