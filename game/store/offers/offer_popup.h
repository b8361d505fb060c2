#pragma once

#include "engine/core/per_run.h"
#include "game/ui/popups/popup.h"

class Image;
class Item;
class Label;
class Offer;
class PriceTag;
class Translation;
struct PackConfig;

// What all popups of offers have in common.
class OfferPopupBase : public Popup {
 public:
  static inline PerRun<bool> Active;  // while one is open

  // The one that suits the pack which the offer has last shown.
  static void open(Offer& offer);

  void onDestroy() override;

  Ref<Translation> localizeHeader, localizeMessage;

  FIELDS(localizeHeader, localizeMessage)

 protected:
  virtual void fill() = 0;

  Offer* currentOffer = nullptr;
  const PackConfig* packConfig = nullptr;

 private:
  static inline PerRun<int> openPopups_;
};

// An offer with its things, its price, and the time for which it stays; or with the word that it won't come again.
class OfferPopup : public OfferPopupBase {
 public:
  void OnClickToShop();

  Ref<Image> characterPicture;
  Dictionary<std::string, std::vector<std::string>> pictures;  // for each kind of proposer, of which any is shown
  Ref<Object> itemsContainer;
  Ref<Item> itemTemplate;
  Ref<PriceTag> price;
  Ref<Label> fullPrice;  // on an object that is only shown with a discount
  Ref<Object> _timerPanel;
  Ref<Label> _timer;
  Ref<Label> lastChance;

  FIELDS(characterPicture, pictures, itemsContainer, itemTemplate, price, fullPrice, _timerPanel, _timer, lastChance)
  OPERATIONS(OnClickToShop)

 private:
  void fill() override;
  void showFullPrice();
  Routine BeginTimer();
  Routine BlinkText();
};

// The offer that asks for a look at another game.
class OfferPromoPopup : public OfferPopupBase {
 public:
  void OnOpenPromo();

  OPERATIONS(OnOpenPromo)

 private:
  void fill() override;
  Routine BeginTimer();
};
