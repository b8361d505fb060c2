#pragma once

#include "game/store/shop/store_tabs.h"

enum class Pack : int;
class Offer;
class OfferPreview;
struct PackConfig;

// The shop's page of offers: a card for each that can be bought now.
class OffersPage : public StoreShelf {
 public:
  bool hasGoods() const override;
  void hideCardsOf(Pack pack);

  void onEnable() override;
  void onFrame() override;

  Ref<Object> cards;
  Ref<Object> noOffers;  // says so, once the last card has gone
  Ref<OfferPreview> offerItemPreviewTemplate, offerPackPreviewTemplate, offerGiftPreviewTemplate,
      offerPromoPreviewTemplate;
  Ref<Object> giftSocialPreviewTemplate;

  FIELDS(cards, noOffers, offerItemPreviewTemplate, offerPackPreviewTemplate, offerGiftPreviewTemplate,
         offerPromoPreviewTemplate, giftSocialPreviewTemplate)

 private:
  void addCard(const PackConfig& config, Offer* offer);
  void SetActiveOfferCategoryAndPacks();
  void SetActiveAllOfferCategoryAndPacks();  // every rung of every offer
};
