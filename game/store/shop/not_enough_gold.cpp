/*
 * Proposes a gold pack to a player who is short of gold, keeps its id and buys it on request.
 * FillInfo() has to come before BuyGold(), which relies on the id chosen there.
 */
#include "game/store/shop/not_enough_gold.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/translation.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/payment/purchaser.h"
#include "game/store/shop/price_tag.h"
#include "game/ui/helpers/tap_sounds.h"

REGISTER(NotEnoughGold)

void NotEnoughGold::FillInfo(const PackData& wanted) {
  const auto goldOf = [](const std::string& id) { return StorePacks::contents(id).gold; };
  // The first that fits, not the smallest, so the order of the list matters. For 500 gold, packs
  // of 100, 500 and 1200 give the 1200, since an equal amount doesn't count.
  const auto enough = std::ranges::find_if(gold, [&](const std::string& id) { return goldOf(id) > wanted.gold; });
  // If none is large enough the first is proposed; the list must not be empty, or at() throws.
  ID = enough == gold.end() ? gold.at(0) : *enough;
  message->setParameter("value", toText(wanted.gold));
  description->setParameter("value", toText(goldOf(ID)));
  price->show(StorePacks::config(longIdOf(ID)));
  TapSounds::refuse();
  object().setActive(true);
}

void NotEnoughGold::standAt(Vector3 place) {
  const Area room = rectangleOf(object())->worldArea();
  const Vector2 half = popup->worldSize() / 2;
  // Half the popup's size is kept from each edge. On a screen from 0 to 100, a popup 20 wide that
  // is wanted at 95 stands at 90.
  popup->object().setPosition({clamp(place.x, room.low.x + half.x, room.high.x - half.x),
                               clamp(place.y, room.low.y + half.y, room.high.y - half.y), place.z});
}

void NotEnoughGold::BuyGold() {
  object().setActive(false);
  Purchaser::Instance->BuyPack(longIdOf(ID));
}
