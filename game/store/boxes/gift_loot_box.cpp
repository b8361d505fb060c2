/*
 * Opens a waiting present at a click: LootBoxes draws and mails the things first, then the reveal
 * plays, and two seconds after it the mail opens.
 */
#include "game/store/boxes/gift_loot_box.h"

#include "game/store/boxes/loot_boxes.h"

REGISTER(GiftLootBox)

namespace {

constexpr double kSecondsToAdmireGift = 2;

}  // namespace

void GiftLootBox::FillInfo(const std::string& packID) {
  showContents(packID);
  recaiveGiftButton->setActive(true);
}

void GiftLootBox::OpenGiftLootBox() {
  std::vector<StoreItem> won = LootBoxes::openGift(ID);
  // With nothing won, the button stays and no show begins.
  if (won.empty()) return;
  recaiveGiftButton->setActive(false);
  start(unwrap(std::move(won)));
}

Routine GiftLootBox::unwrap(std::vector<StoreItem> won) {
  co_await reveal(std::move(won));
  co_await realSeconds(kSecondsToAdmireGift);
  OpenMailBoxWindow();
}
