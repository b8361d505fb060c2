/*
 * Turns loot tables into items or bare amounts and puts the items into containers. In the basic
 * path a number of cells is drawn by weight, then up to that many table entries, and each known
 * entry becomes one stack. Where a container is filled, a table marked as new makes its own loot
 * through GetLoot instead. The two generators at the end serve the container on their own object,
 * one from a table, the other from a saved collection of stolen things.
 */
#include "game/world/boxes/loot_generators.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "game/core/draw_by_weight.h"
#include "game/events/theft/loot_collection.h"
#include "game/inventory/items/item_record.h"
#include "game/locations/loot_generator_settings.h"

REGISTER(ExternalLootGenerator)
REGISTER(Corvane::Inventory::InventoryItemPercentageLootGenerator)
REGISTER(Corvane::Inventory::InventoryItemLootCollectionGenerator)

int ExternalLootGenerator::ChooseNumberCells(const std::vector<CellChance>& probs) {
  const int drawn = drawByWeight(probs, [](const CellChance& cell) { return cell.probabilityWeight; });
  // A negative draw chose nothing and must not be used as an index; it counts as no cells, so no
  // loot.
  return drawn < 0 ? 0 : probs[static_cast<size_t>(drawn)].numberCells;
}

namespace {

struct Drawn {
  // Held as a copy, because draw strikes entries out of its list while it goes on.
  InventoryItemGeneratorItemID entry;
  uint32_t amount;
};

// Each entry of the table comes at most once.
std::vector<Drawn> draw(const LootGeneratorSettings& table, int countCells) {
  std::vector<Drawn> all;
  // Works on a copy, so that the table itself stays whole for the next draw.
  auto candidates = table.ItemIds;
  for (; countCells > 0; --countCells) {
    const int place = drawByWeight(candidates, [](const auto& candidate) { return candidate.probabilityWeight; });
    // Nothing is left to draw, so fewer stacks come than were asked for: 5 cells and 3 entries
    // give 3 at most.
    if (place < 0) break;
    // Copied before the erase, which would leave a reference pointing at another entry.
    const auto chosen = candidates[static_cast<size_t>(place)];
    candidates.erase(candidates.begin() + place);
    const float stack =
        dice().between(static_cast<float>(chosen.minStackSize), static_cast<float>(chosen.maxStackSize));
    // The cast cuts off the fraction and the floor is one: 3.7 gives 3, 0.4 gives 1.
    all.push_back({chosen, std::max(static_cast<uint32_t>(stack), 1u)});
  }
  return all;
}

}  // namespace

ExternalLootGenerator::Items ExternalLootGenerator::GenerateItems(const LootGeneratorSettings& GeneratorSettings,
                                                                  int countCells) {
  Items items;
  for (const auto& [entry, amount] : draw(GeneratorSettings, countCells)) {
    InventoryItemBase* kind = ItemManager::database()->item(static_cast<int64_t>(entry.itemId));
    if (!kind) {
      logError("{}: there is no item {}", GeneratorSettings.path(), entry.itemId);
      continue;
    }
    InventoryItemBase& item = kind->CreateCopy();
    // What exceeds a full stack is lost: 30 of a thing that stacks to 20 becomes 20, with no
    // second stack.
    item.currentStackSize = std::min(amount, item.maxStackSize);
    const float state = dice().between(entry.durabilityMinPercent, entry.durabilityMaxPercent) / 100;
    const bool wears = Framework::Inventory::statValue(item.stats, "Durability") > 0;
    // The percentage is the share that is left, while SetDurability is given the share that is
    // missing: 75 percent of 200 passes 50. At 0 percent the copy stays as it was made.
    if (state > 0 && wears) item.SetDurability(towardZero((1 - state) * static_cast<float>(item.MaxDurability())));
    items.emplace_back(&item);
  }
  return items;
}

void ExternalLootGenerator::GenerateLoot(const LootGeneratorSettings* GeneratorSettings, Container& container) {
  if (!GeneratorSettings) return;
  if (!GeneratorSettings->IsNewTable) {
    // An older table replaces the contents, so the old objects are destroyed before SetItems swaps
    // the list that refers to them.
    for (const auto& item : container.items()) {
      if (item) destroyNow(&item->object());
    }
    return container.SetItems(GenerateItems(*GeneratorSettings, ChooseNumberCells(GeneratorSettings->CellChanceArray)));
  }
  // SetItems takes the whole list, so the new loot is added behind a copy of the old one.
  Items items = container.items();
  const Items loot = GeneratorSettings->GetLoot();
  items.insert(items.end(), loot.begin(), loot.end());
  container.SetItems(std::move(items));
}

std::map<uint32_t, uint32_t> GroupBaseLootGenerator::GenerateLoot(const LootGeneratorSettings& lootGeneratorSettings) {
  std::map<uint32_t, uint32_t> amounts;
  const int cells = ExternalLootGenerator::ChooseNumberCells(lootGeneratorSettings.CellChanceArray);
  // Entries that share an item add up, 3 and 2 to 5, and are not held to a full stack as in
  // GenerateItems.
  for (const auto& [entry, amount] : draw(lootGeneratorSettings, cells)) amounts[entry.itemId] += amount;
  return amounts;
}

namespace Corvane::Inventory {

namespace {

IInventoryItemContainer* containerOn(const Object& object) {
  // The first match in component order wins. Without one the callers leave everything as it is.
  for (Component* component : object.components()) {
    if (auto* container = dynamic_cast<IInventoryItemContainer*>(component)) return container;
  }
  return nullptr;
}

}  // namespace

void InventoryItemPercentageLootGenerator::GenerateLoot() {
  if (!GeneratorSettings) {
    return logError("Не указана таблица с настройками генератора лута. Обьект: {}", object().name());
  }
  IInventoryItemContainer* container = containerOn(object());
  if (!container) return;

  auto items =
      GeneratorSettings->IsNewTable
          ? GeneratorSettings->GetLoot()
          : ExternalLootGenerator::GenerateItems(
                *GeneratorSettings, ExternalLootGenerator::ChooseNumberCells(GeneratorSettings->CellChanceArray));
  // The old items go behind the new ones, without their empty places. A second call therefore adds
  // a second draw to the first.
  for (const auto& item : container->items()) {
    if (item) items.push_back(item);
  }
  container->SetItems(std::move(items));
  isGenerated = true;
}

void InventoryItemLootCollectionGenerator::GenerateLoot() {
  IInventoryItemContainer* container = containerOn(object());
  if (!container) return;
  IInventoryItemContainer::Items items;
  for (const ItemsLooting& stolen : LootCollection::Load(lootCollectionKey).stolenItems) {
    const ItemRecord record{stolen.ID, 0, stolen.amount, stolen.durability, stolen.repair, stolen.weaponModsList};
    if (InventoryItemBase* item = record.create()) items.emplace_back(item);
  }
  // The old contents are destroyed here, not kept as in the generator above.
  container->DestroyItems();
  container->SetItems(std::move(items));
  isGenerated = true;
}

}  // namespace Corvane::Inventory
