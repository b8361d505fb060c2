/*
 * Fills the box with what the save lists as taken in prison, then removes the cheapest third of
 * what may be stolen. GenerateLoot has to run before onStart, because it finds out whether there
 * was anything at all, and onStart destroys the object if there was not.
 */
#include "game/events/prison_player_loot_box.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/scripts/external_loot_saver_by_key.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(PrisonPlayerLootBox)

namespace {

constexpr size_t kFewestToStealFrom = 4;
constexpr int kOneInSoManyIsStolen = 3;

bool isAlwaysKept(const Ref<InventoryItemBase>& item) {
  using enum ItemName;
  return std::ranges::any_of(
      std::array{Clothes_RegularBackpack, Clothes_MilitaryBackpack, Clothes_TacticalBackpack, Clothes_ClimberBackpack,
                 Clothes_MidnightNightmareBackpack, Trash_BPS1StickersFree},
      [&](auto kind) { return item->Is(kind); });
}

}  // namespace

void PrisonPlayerLootBox::onStart() {
  isLootBoxNeedDestroy ? destroy(&object()) : RaidBenchObject::onStart();
}

void PrisonPlayerLootBox::GenerateLoot(RaidFactions) {
  const std::vector<SaveItem> taken = ExternalLootSaverByKey::LoadByKey(std::string(Stored::kLootTakenInPrison.key));
  isLootBoxNeedDestroy = taken.empty();
  if (!_lootBoxTrigger) return;
  ExtendsBoxTrigger::FillItems(*_lootBoxTrigger, taken);
  if (taken.size() < kFewestToStealFrom) return;

  auto items = _lootBoxTrigger->items();
  // Empty slots go first, as the steps below look into each item.
  std::erase(items, nullptr);
  const auto others = std::stable_partition(items.begin(), items.end(), isAlwaysKept);
  std::ranges::stable_sort(others, items.end(), {}, [](const auto& item) { return item->Coins(); });
  // Kept items stand in front and the others follow from cheapest to dearest. Of 9 items with 2
  // kept, 7 remain and 7 / 3 = 2 are stolen; with fewer than 3 others nothing is.
  const auto left = others + (items.end() - others) / kOneInSoManyIsStolen;
  for (auto stolen = others; stolen != left; ++stolen) destroyNow(&(*stolen)->object());
  items.erase(others, left);
  _lootBoxTrigger->SetItems(std::move(items));
}
