/*
 * Turns loot tables into items. For each group GetLoot gathers the matching entries into a pool,
 * draws how many cells to fill, then draws one entry by weight for each cell and makes a copy of
 * its item with its own stack, wear and modifications. A second kind of asset merely picks which
 * table serves a tier.
 */
#include "game/locations/loot_generator_settings.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "game/core/draw_by_weight.h"

REGISTER(LootGeneratorSettings)
REGISTER(LootLevelDependingSettings)

namespace {

constexpr float kLeastState = 0.99f;  // what is nearly broken keeps a hundredth

uint32_t drawStack(const ItemSettings& entry, const InventoryItemBase& item) {
  // The fraction is cut off and the result kept between 1 and the item's limit: 4.7 gives 4, and
  // an entry left at 0 to 0 gives 1.
  const float drawn = dice().between(static_cast<float>(entry.StackSizeMin), static_cast<float>(entry.StackSizeMax));
  return std::min(std::max(static_cast<uint32_t>(drawn), 1u), item.maxStackSize);
}

// Wood and bread don't wear.
void wear(const ItemSettings& entry, InventoryItemBase& item) {
  if (Framework::Inventory::statValue(item.stats, "Durability") <= 0) return;
  const float percent = dice().between(entry.DurabilityPercentageMin, entry.DurabilityPercentageMax);
  const float worn = percent < 1 ? kLeastState : 1 - std::min(percent, 100.0f) / 100;
  item.SetDurability(item.durability() + towardZero(worn * static_cast<float>(item.MaxDurability())));
}

// Never two for one slot of the weapon.
void modify(const ItemSettings& entry, InventoryItemBase& item) {
  auto count = dice().below(static_cast<int>(entry.CountOfModsMin), static_cast<int>(entry.CountOfModsMax));
  // A copy, so that striking out candidates leaves the item's own list whole.
  auto candidates = item.WeaponModifications;
  for (; count > 0 && !candidates.empty(); --count) {
    const auto chosen = candidates[static_cast<size_t>(dice().index(candidates.size()))];
    item.AddWeaponModification(chosen.WeaponMod);
    // This strikes out the chosen one too, so with two candidates for one slot and a count of 3
    // the loop ends after one.
    std::erase_if(candidates, [&](const auto& other) { return other.ModificationSlot == chosen.ModificationSlot; });
  }
}

InventoryItemBase& make(const ItemSettings& entry) {
  InventoryItemBase& item = entry.DatabaseItem->CreateCopy();
  item.currentStackSize = drawStack(entry, item);
  // Only single items wear, so the stack must be drawn first.
  if (item.currentStackSize == 1) wear(entry, item);
  if (item.IsOf(ItemNameCategory::Weapons)) modify(entry, item);
  return item;
}

}  // namespace

uint32_t ItemsGroupSettings::GetCellsCount() const {
  const int drawn = drawByWeight(LootGroupCells, [](const CellSettings& cell) { return cell.ProbabilityWeight; });
  // Without a usable weight the group still gives one cell.
  return drawn < 0 ? 1 : LootGroupCells[static_cast<size_t>(drawn)].CellsCount;
}

LootGeneratorSettings::Items LootGeneratorSettings::GetLoot() const {
  Items loot;
  for (const ItemsGroupSettings& group : LootGroups) {
    // The pool is built anew for each group, so removal after a draw holds only within that group.
    std::vector<ItemSettings> pool;
    std::copy_if(LootItems.begin(), LootItems.end(), std::back_inserter(pool), [&](const ItemSettings& entry) {
      return entry.DatabaseItem && entry.LootGroupID == group.LootGroupID;
    });
    for (uint32_t cells = group.GetCellsCount(); cells > 0; --cells) {
      const int drawn =
          drawByWeight(pool, [](const ItemSettings& entry) { return static_cast<float>(entry.DropWeight); });
      // Nothing is left to draw: a group of three cells with two entries gives two items when
      // drawn entries are removed.
      if (drawn < 0) break;
      loot.emplace_back(&make(pool[static_cast<size_t>(drawn)]));
      // Erased only after the item is made, since make reads the entry in place.
      if (RemoveItemsFromPoolOnDrop) pool.erase(pool.begin() + drawn);
    }
  }
  return loot;
}

LootGeneratorSettings::Items LootGeneratorSettings::GetLootID() const {
  const Items loot = GetLoot();
  // The returned references serve only until the destruction takes effect.
  for (const auto& item : loot) destroy(&item->object());
  return loot;
}

LootGeneratorSettings* LootLevelDependingSettings::tableFor(Tier tier) const {
  // The first entry for the tier wins, even if its table is empty; the first of the list stands in
  // when no tier matches, and an empty list gives null.
  for (const LootLevelDepending& entry : Loot) {
    if (entry.QuestTier == tier) return entry.Generator;
  }
  return Loot.empty() ? nullptr : Loot.front().Generator.get();
}
