/*
 * Fills a price tag from a pack's config. A discount of 20 is written as "-20%", while one of 0
 * hides the discount object.
 */
#include "game/store/shop/price_tag.h"

#include "engine/text/format.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/store/catalogue/store_packs.h"

REGISTER(PriceTag)

void PriceTag::show(const PackConfig& config) {
  packPrice->setText(StorePacks::priceText(config));
  setShown(coin, config.isPriceGold);
  setShown(discount, config.discountPercent > 0);
  showText(discountText, formatText("-{0}%", config.discountPercent));
}
