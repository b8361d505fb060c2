/*
 * Sells goods that come in several sizes. StoreMultipleBox describes the first size of a family,
 * and its Buy hands the family on to StoreMultipleBoxBuy, which makes a row for each size or lot.
 * Each row remembers its own pack and sells that.
 */
#include "game/store/shop/store_multiple_box.h"

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/payment/products.h"
#include "game/store/payment/purchaser.h"
#include "game/store/shop/price_tag.h"
#include "game/store/shop/store_panels.h"

REGISTER(StoreMultipleBoxInfo)
REGISTER(StoreMultipleBoxBuy)
REGISTER(StoreMultipleBox)

void StoreMultipleBoxInfo::show(const PackConfig& config, int count) {
  pack_ = config.pack;
  object().setName(config.idLong);
  icon->setSprite(StorePacks::contents(config.idShort).icon);
  number->setText("X" + toText(count));
  price->show(config);
}

void StoreMultipleBoxInfo::BuyLootBox() {
  Purchaser::Instance->BuyPack(pack_);
  // The row finds its window by looking upwards, so it has to be placed somewhere below a
  // StoreMultipleBoxBuy.
  object().findAbove<StoreMultipleBoxBuy>()->Close();
}

void StoreMultipleBoxBuy::FillInfoItems(PackForm packForm) {
  const std::vector<std::string>& sizes = StorePacks::Instance->family(packForm);
  // An empty family makes at throw here, before the old rows are cleared.
  open(sizes.at(0));
  clearChildren(*infoItems);
  for (const std::string& size : sizes)
    instantiate(*infoTemplate, infoItems).show(StorePacks::config(longIdOf(size)), StorePacks::contents(size).number);
}

void StoreMultipleBoxBuy::FillInfoItems(const std::string& boxID) {
  open(boxID);
  clearChildren(*infoItems);
  // Lots are numbered from 1 in the order of kBoxesInLot, so its first entry is sold under
  // longIdOf(boxID, 1).
  int lot = 0;
  for (const int boxes : kBoxesInLot)
    instantiate(*infoTemplate, infoItems).show(StorePacks::config(longIdOf(boxID, ++lot)), boxes);
}

void StoreMultipleBox::FillInfo(PackForm form) {
  packForm = form;
  open(StorePacks::Instance->family(form).at(0));
  clearChildren(*slots);
  slotTemplate->SetDatasContainer(*slots, data().pack);
}

void StoreMultipleBox::Buy() {
  Close();
  StoreCore::Instance->storeMultipleBoxBuy->FillInfoItems(packForm);
}
