/*
 * Takes things into the mail, hands them over to the bag and renews the free water and food. The
 * mails live in GameSaver's StoreSaver, which must be loaded before this component starts; here
 * they are added, counted down and shown. New mail is added, saved through Store, then listed and
 * counted. Badges given to keepCounting share one event, so a single UpdateMailInfo refreshes them
 * together. Taking changes the counts but saves nothing, which is left to the caller.
 */
#include "game/store/store_mail_box.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/saving/game_saver.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/items/item_record.h"
#include "game/store/catalogue/pack_data.h"
#include "game/store/mail_item.h"
#include "game/store/store.h"
#include "game/store/store_saver.h"
#include "game/ui/hud/badge.h"

REGISTER(StoreMailBox)

namespace {

constexpr int kFreeCount = 3;

StoreSaver& saver() {
  return *GameSaver::storeSaver;
}

std::vector<int> numbersOf(const std::vector<WeaponModification>& parts) {
  std::vector<int> numbers;
  for (const WeaponModification part : parts) numbers.push_back(static_cast<int>(part));
  return numbers;
}

// Builds a single unit and destroys it again when the bag refuses it, so that a failed try leaves
// no stray object behind.
bool giveOne(InventoryItemBase& kind, const DataMailItem& mail) {
  InventoryItemBase& unit = kind.CreateCopy();
  unit.currentStackSize = 1;
  if (mail.durability) unit.SetDurability(*mail.durability);
  if (mail.repair) unit.repair = *mail.repair;
  for (const WeaponModification part : partsOf(mail)) unit.AddWeaponModification(part);
  if (InventoryManager::CanAddItem(unit) && InventoryManager::AddItem(&unit)) return true;
  destroyNow(&unit.object());
  return false;
}

}  // namespace

void StoreMailBox::onStart() {
  keepCounting(mailInfoStore);
  GiveFree();
  UpdateMailInfo();
}

void StoreMailBox::NewMailItem(int _item, int _number, bool _saveStore, const std::vector<int>& modifications) {
  saver().AddMail(_item, _number, modifications);
  if (_saveStore) Store::Instance->Save();
  mailHasCome();
}

void StoreMailBox::NewMailItem(const StoreItem& line) {
  NewMailItem(static_cast<int>(line.item), line.number, true, numbersOf(line.weaponMods));
}

void StoreMailBox::sendBack(const ItemRecord& thing) {
  saver().AddMail(thing.ID, static_cast<int>(thing.amount), numbersOf(thing.weaponMods),
                  {thing.durability, thing.repair});
  Store::Instance->Save();
  mailHasCome();
}

void StoreMailBox::mailHasCome() {
  if (mailBox->activeInScene()) fillList();
  UpdateMailInfo();
}

bool StoreMailBox::take(DataMailItem& mail) {
  InventoryItemBase* kind = ItemManager::database()->item(int64_t{mail.idItem});
  if (!kind) return true;
  if (GameManager::DoRestartHeroAfterDeath()) return false;  // the bag of the dead is not saved
  // At most one stack goes per call, and the count drops only after a unit is in the bag. With 25
  // waiting, stacks of 10 and room for 4, the mail keeps 21, left is 6 and the answer is false.
  int left = std::min(mail.count, static_cast<int>(kind->maxStackSize));
  for (; left > 0 && giveOne(*kind, mail); --left) --mail.count;

  auto* free = dynamic_cast<DataMailItemFree*>(&mail);
  // Emptying a free mail starts its cooldown: TryGiveFree counts from this time.
  if (free && mail.count < 1) free->timeTaken = GameManager::CurrentDate();
  return left <= 0;
}

bool StoreMailBox::hasMail() {
  return GameSaver::storeSaver && !saver().GetMails().empty();
}

void StoreMailBox::GiveFree() {
  const bool food = TryGiveFree(*saver().freeFood), water = TryGiveFree(*saver().freeWater);
  if (food || water) Store::Instance->Save();
}

bool StoreMailBox::TryGiveFree(DataMailItemFree& data) const {
  const int now = GameManager::CurrentDate();
  // A time that lies ahead was written by a clock that has been set back since.
  data.timeReceived = std::min(data.timeReceived, now);
  data.timeTaken = std::min(data.timeTaken, now);

  // The cooldown runs from the taking, or from the end of the mail's life if something was left.
  // With the default times, mail received at 1,000,000 and emptied at 1,050,000 comes again at
  // 1,136,400; left alone, at 1,518,400.
  const bool isTaken = data.count < 1 && data.timeTaken >= data.timeReceived;
  const int64_t ended = isTaken ? data.timeTaken : int64_t{data.timeReceived} + timeLifeInMail;
  if (now < ended + cooldown) return false;
  data.timeReceived = now;
  data.timeEnd = now + timeLifeInMail;
  data.count = kFreeCount;
  return true;
}

void StoreMailBox::OpenMailBox(bool valueChange) {
  mailBox->setActive(valueChange);
  if (!valueChange) return;
  // Gifts that have fallen due must be added before the list is built, or they would be missing
  // from it.
  GiveFree();
  fillList();
  UpdateMailInfo();
}

void StoreMailBox::fillList() {
  clearChildren(*mailContent);
  for (const StoreSaver::Mail& mail : saver().GetMails()) instantiate(*mailItemTemplate, mailContent).show(mail);
}

void StoreMailBox::UpdateMailInfo() {
  setShown(noMail, !hasMail());
  changed();
}

void StoreMailBox::keepCounting(Label* badge) {
  if (!badge) return;
  changed.add(badge, [badge] { UpdateMailInfoObject(badge); });
  // The event fires only at the next change, so the badge needs its first number now.
  UpdateMailInfoObject(badge);
}

void StoreMailBox::UpdateMailInfoObject(Label* info) {
  const std::size_t waiting = GameSaver::storeSaver ? saver().GetMails().size() : 0;
  if (GameManager::Instance) GameManager::Instance->UpdateCounter(static_cast<int>(waiting), info);
  markAsTakeable(info, InventoryManager::instance && InventoryManager::GetCountEmptySlotsInventory() > 0);
}
