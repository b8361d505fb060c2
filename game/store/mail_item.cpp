/*
 * Shows one mail and lets the player take it. show fills the widgets and starts a timer if the
 * mail expires; takeItem passes the work to StoreMailBox and reads the outcome from the count. The
 * mail is shared data, so a changed count is what the rest of the store sees too. The line removes
 * itself when it is empty, expired or hidden.
 */
#include "game/store/mail_item.h"

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/services/cloud_save_controller.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_saver.h"
#include "game/ui/helpers/tap_sounds.h"

REGISTER(MailItem)

namespace {

constexpr float kRefusalSeconds = 1;

std::string daysAndHours(int seconds) {
  const std::string day = localisation().textOrTerm("DefaultPattern/Day_Char");
  const std::string hour = localisation().textOrTerm("DefaultPattern/Hour_Char");
  // 100000 seconds give 1 day, with 13600 left over, which is 3 hours: "1d 03h". Right to left,
  // the arguments are swapped and it reads "h3 d1".
  const int days = seconds / kSecondsInDay, hours = seconds % kSecondsInDay / kSecondsInHour;
  constexpr const char* kPattern = "{0:0}{1} {2:00}{3}";
  return localisation().rightToLeft() ? formatText(kPattern, hour, hours, day, days)
                                      : formatText(kPattern, days, day, hours, hour);
}

}  // namespace

std::vector<WeaponModification> partsOf(const DataMailItem& mail) {
  std::vector<WeaponModification> parts;
  const std::string list = mail.modList.value_or("");
  for (const auto& part : split(list, ",")) {
    // Pieces that are not numbers are skipped, and a mail without a list gives no parts.
    if (const auto number = fromText<int>(part)) parts.push_back(static_cast<WeaponModification>(*number));
  }
  return parts;
}

void MailItem::show(std::shared_ptr<DataMailItem> mail) {
  dataMailItem = std::move(mail);
  // The cell gets 1 so that it shows no number of its own; the count stands in `number`.
  cell->show(dataMailItem->idItem, 1, partsOf(*dataMailItem));
  if (cell->item()) descrition->setParameter("value", cell->item()->nameKeyLocalize());
  number->setText("X" + toText(dataMailItem->count));
  if (dataMailItem->timeEnd > 0) start(UpdateTimer());
}

void MailItem::onDisable() {
  destroy(&object());
}

Routine MailItem::UpdateTimer() {
  timer->object().parent()->setActive(true);
  for (int left; (left = dataMailItem->timeEnd - currentDate()) > 0;) {
    timer->setText(daysAndHours(left));
    // Sleeps until the next whole hour, since the text shows no minutes: with 7500 seconds left it
    // waits 300.
    co_await realSeconds(left % kSecondsInHour);
  }
  Store::Instance->mailBoxData->UpdateMailInfo();
  destroy(&object());
}

void MailItem::takeItem() {
  const int before = dataMailItem->count;
  if (!StoreMailBox::take(*dataMailItem)) {
    // An earlier message is stopped, or its end would hide the new one too soon.
    refusing_.stop();
    refusing_ = start(ShowMessage_InventoryFull(kRefusalSeconds));
  }
  // The count decides, not the result above: a take that is refused may still have moved part of
  // the mail, and that part has to be shown and saved.
  if (dataMailItem->count == before) return;

  // The icon is read from the cell, so this comes before the line can be destroyed.
  flyToBag();
  number->setText("X" + toText(dataMailItem->count));
  if (dataMailItem->count < 1) destroy(&object());
  Store::Instance->mailBoxData->UpdateMailInfo();
  Store::Instance->Save();
  CloudSaveController::SaveGame(true);
}

void MailItem::flyToBag() const {
  const Store& store = *Store::Instance;
  if (store.bagIcon) MoveScaleEffect::fly(*cell->itemIcon, *store.bagIcon);
}

Routine MailItem::ShowMessage_InventoryFull(float _waitTime) {
  TapSounds::refuse();
  const bool isDead = GameManager::DoRestartHeroAfterDeath();
  message->find<Translation>()->setTerm(isDead ? "Store/Mail_Dead" : "Store/Mail_BagFull");
  message->setActive(true);
  co_await realSeconds(_waitTime);
  message->setActive(false);
}
