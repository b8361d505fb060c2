/*
 * Fills the prison's box with what was taken from the hero, which is kept in a stored record.
 * GenerateLoot reads that record and takes the guards' share once; Save writes the contents back
 * to it while the capture lasts. onStart removes the box if GenerateLoot found nothing, so the
 * loot must have been generated before that test.
 */
#include "game/events/houses/prison_player_loot_box.h"

#include <algorithm>
#include <utility>

#include "engine/content/json_records.h"
#include "engine/core/scene.h"
#include "game/characters/hero/captivity.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_record.h"
#include "game/store/store_mail_box.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(PrisonPlayerLootBox)

namespace {

constexpr size_t kFewestToStealFrom = 4;
constexpr int kOneInSoManyIsStolen = 3;

}  // namespace

void PrisonPlayerLootBox::onStart() {
  if (_lootBoxTrigger) _lootBoxTrigger->pockets = Captivity::pockets();
  if (!isLootBoxNeedDestroy) return RaidBenchObject::onStart();
  Remove();
  destroy(&object());
}

// The mark of a searched box says that the guards have had their share.
void PrisonPlayerLootBox::Save() {
  RaidBenchObject::Save();
  if (!_lootBoxTrigger || !Stored::kPrisonEventActive.get()) return;
  RaidBenchObject_DataSO left;
  left.itemsList = ExtendsBoxTrigger::CreateSaveItemsFrom(*_lootBoxTrigger);
  left.isChecked = true;
  Stored::kLootTakenInPrison.set(toJson(left));
}

void PrisonPlayerLootBox::sendQuestThingsAfterHim() {
  auto* mail = findFirst<StoreMailBox>(Inactive::Include);
  if (!_lootBoxTrigger || !mail) return;
  auto items = _lootBoxTrigger->items();
  for (auto& item : items) {
    if (!item || !item->isUniqueQuestItem) continue;
    mail->sendBack(Corvane::Inventory::ItemRecord::of(item, 0));
    // Recorded before it is destroyed, and its slot emptied first, so that SetItems gets a gap and
    // no dead pointer.
    destroyNow(&std::exchange(item, nullptr)->object());
  }
  _lootBoxTrigger->SetItems(std::move(items));
  Save();
}

void PrisonPlayerLootBox::GenerateLoot(RaidFactions) {
  using Stash = RaidBenchObject_DataSO;
  const Stash stash = readRecord(Stored::kLootTakenInPrison.key, Stash(), fromJson<Stash>);
  const std::vector<SaveItem>& taken = stash.itemsList;
  // A missing record reads as an empty one, so the box goes then too.
  isLootBoxNeedDestroy = taken.empty();
  if (!_lootBoxTrigger) return;
  ExtendsBoxTrigger::FillItems(*_lootBoxTrigger, taken);
  if (stash.isChecked || taken.size() < kFewestToStealFrom) return;

  auto items = _lootBoxTrigger->items();
  // Empty slots must go, since the tests below look into each item.
  std::erase(items, nullptr);
  const auto isSpared = [](const auto& item) { return item->isSparedByGuards || item->isUniqueQuestItem; };
  const auto others = std::stable_partition(items.begin(), items.end(), isSpared);
  std::ranges::stable_sort(others, items.end(), {}, [](const auto& item) { return item->Coins(); });
  // The cheapest stand first now, and the share is rounded down: of 7 things with 2 spared, 5 are
  // open to theft and 5 / 3 = 1 goes; with 2 open, none.
  const auto left = others + (items.end() - others) / kOneInSoManyIsStolen;
  for (auto stolen = others; stolen != left; ++stolen) destroyNow(&(*stolen)->object());
  items.erase(others, left);
  _lootBoxTrigger->SetItems(std::move(items));
}
