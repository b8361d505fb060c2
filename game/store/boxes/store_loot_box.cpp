/*
 * Runs the window in which a box is bought or opened, and the card that leads to it. OpenLootBox
 * takes the things from LuckyBox or LootBoxes, according to the source given to FillInfo, and
 * plays the reveal. From then on isOpened_ hides both buttons, until SendToMailbox fills the
 * window anew.
 */
#include "game/store/boxes/store_loot_box.h"

#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/store/boxes/loot_boxes.h"
#include "game/store/boxes/lucky_box.h"
#include "game/store/shop/store_multiple_box.h"
#include "game/store/shop/store_panels.h"
#include "game/store/store_events.h"

REGISTER(StoreLootBox)
REGISTER(StoreLootBoxPreview)

void StoreLootBox::FillInfo(const std::string& packID, Source source) {
  // The event's name contains ID, which showContents can change, so the old event is given up
  // while ID still names it.
  stopListening();
  source_ = source;
  isOpened_ = false;
  showContents(packID);
  if (source == Source::Lucky) {
    // Has to follow showContents, so that the pack's own name and icon don't replace these.
    packName->setTerm(luckyName);
    packIcon->setSprite(luckyIcon);
  }
  upgradeButton->setActive(false);
  EventManager::StartListening(StoreEvents::kBoxesChanged + ID, this, &StoreLootBox::UpdatePackNumber);
  UpdatePackNumber();
}

void StoreLootBox::stopListening() {
  EventManager::StopListening(StoreEvents::kBoxesChanged + ID, this);
}

int StoreLootBox::boxesLeft() const {
  // A complete lucky box counts as one and an incomplete one as none.
  return source_ == Source::Lucky ? LuckyBox::isComplete() : LootBoxes::owned(ID);
}

void StoreLootBox::UpdatePackNumber() {
  packNumber->setText("X" + toText(boxesLeft()));
  buyButton->setActive(!isOpened_ && boxesLeft() == 0);
  openButton->setActive(!isOpened_ && boxesLeft() > 0);
}

void StoreLootBox::OpenLootBox() {
  if (isOpened_) return;
  std::vector<StoreItem> won = source_ == Source::Lucky ? LuckyBox::open(ID) : LootBoxes::openOwned(ID);
  if (won.empty()) return;
  isOpened_ = true;
  // The event of openOwned can have updated the buttons while isOpened_ was still false, and a
  // lucky box doesn't send that event, so they are set here.
  UpdatePackNumber();
  start(openOne(std::move(won)));
}

Routine StoreLootBox::openOne(std::vector<StoreItem> won) {
  co_await reveal(std::move(won));
  upgradeButton->setActive(source_ == Source::Bought);
}

void StoreLootBox::SendToMailbox() {
  // A copy is passed because FillInfo goes on reading its argument while ID is being set anew.
  FillInfo(std::string(ID), source_);
}

void StoreLootBox::Buy() {
  StoreCore::Instance->storeMultipleBoxBuy->FillInfoItems(ID);
}

bool StoreLootBoxPreview::isOfUse(const std::string& idShort) const {
  // Boxes still owned keep the card useful, even if the pack by itself no longer is.
  return PackCard::isOfUse(idShort) || LootBoxes::owned(idShort) > 0;
}

void StoreLootBoxPreview::FillInfo() {
  PackCard::FillInfo();
  listen(StoreEvents::kBoxesChanged + packID(), [this] { UpdatePackNumber(); });
  UpdatePackNumber();
}

void StoreLootBoxPreview::UpdatePackNumber() {
  const int boxes = LootBoxes::owned(packID());
  packNumber->setText(boxes > 0 ? "X" + toText(boxes) : "");
  buyButton->setActive(boxes < 1);
  openButton->setActive(boxes >= 1);
}

void StoreLootBoxPreview::OpenLootBox() {
  // Who comes to open a box of his own is not thinking of buying one.
  if (LootBoxes::owned(packID()) < 1) noteViewed();
  StoreCore::Instance->storeLootBox->FillInfo(packID());
}
