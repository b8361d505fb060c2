/*
 * Builds, for both arenas and the five tiers, the sets of goods that the arena's shop may offer,
 * and answers questions about a single item by its id. The lists come from content by a name put
 * together from arena and tier; a list that can't be loaded is logged and stays empty. Amount and
 * weight are looked up in the whole set, the number of parts among the weapons alone. The price is
 * worked out from the item itself and from what the current shop offers.
 */
#include "game/events/arena/stage_loot_complect.h"

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "game/npcs/shops/shop_generator.h"

namespace {

constexpr const char* kFolderOfLists = "LootGeneratorSettings/ArenaShopLootData/";
constexpr int kPriceOfEarlyPart = 300, kPriceOfLatePart = 350;
constexpr int kWeightOfUnlisted = 10;

PerRun<std::vector<StageLootComplect>> allStagesLoot;

// The pointer leads into the list itself and holds only as long as that list is neither changed
// nor destroyed. Of several entries with the same id the first is found.
const ItemSettings* findIn(const StageLootComplect::List& list, uint32_t id) {
  const auto found = std::ranges::find(list, id, [](const ItemSettings& entry) { return entry.DatabaseItem->ID(); });
  return found == list.end() ? nullptr : &*found;
}

StageLootComplect::List listCalled(const std::string& name) {
  const auto* table = loadAsset<LootGeneratorSettings>(kFolderOfLists + name);
  if (!table) logError("The arena's shop has no list {}", name);
  return table ? table->LootItems : StageLootComplect::List();
}

// The first entry of an id is kept with its amounts and weight, and later ones are dropped.
StageLootComplect::List eachOnce(const StageLootComplect::List& list) {
  StageLootComplect::List single;
  for (const ItemSettings& entry : list) {
    if (!findIn(single, entry.DatabaseItem->ID())) single.push_back(entry);
  }
  return single;
}

const char* armourListOf(ArenaN arena, ArenaShopLoot tier) {
  // The comparison relies on the order in which the tiers are declared, so a new tier must be put
  // in its proper place. Stage41 yields Armor41 in arena II, but Armor20 in arena I.
  if (tier < ArenaShopLoot::Stage20) return "Armor";
  return tier == ArenaShopLoot::Stage41 && arena == ArenaN::II ? "Armor41" : "Armor20";
}

int partsOnOffer(const InventoryItemBase& item) {
  const std::optional<_Game::Scripts::Shops::ShopData>& shop = _Game::Scripts::Shops::ShopGenerator::CurrentShop;
  if (!shop) return 0;
  for (const auto& [cell, offer] : *shop->Shop) {
    // The ids may differ in signedness, hence the comparison by value. A negative number of parts
    // counts as 0, so that it can't lower the price.
    if (std::cmp_equal(offer.ID, item.ID())) return std::max(offer.modificator, 0);
  }
  return 0;
}

}  // namespace

const std::vector<StageLootComplect>& StageLootComplect::AllStagesLoot() {
  std::vector<StageLootComplect>& sets = allStagesLoot;
  // The sets are built at the first call, two arenas by five tiers, ten in all, and later calls
  // get the same ones.
  if (!sets.empty()) return sets;
  for (const ::ArenaN arena : membersOf<::ArenaN>()) {
    for (const ::ArenaShopLoot tier : membersOf<::ArenaShopLoot>()) {
      if (tier != ::ArenaShopLoot::None) sets.emplace_back(arena, tier);
    }
  }
  return sets;
}

StageLootComplect::StageLootComplect(::ArenaN arena, ::ArenaShopLoot tier)
    : ArenaN(arena),
      ArenaShopLoot(tier),
      ModificatorMultiplication(tier < ::ArenaShopLoot::Stage20 ? kPriceOfEarlyPart : kPriceOfLatePart) {
  const std::string prefix = arena == ::ArenaN::II ? "Arena2" : "Arena";
  Weapon = eachOnce(listCalled(prefix + textOf(tier)));
  // Unlike the other lists, this one keeps its repeated entries; a search by id still finds the
  // first of them.
  Armor = listCalled(prefix + armourListOf(arena, tier));
  Resources = eachOnce(listCalled(prefix + "Resources"));
  Repare = eachOnce(listCalled(prefix + "Repare"));
  Medecine = eachOnce(listCalled(prefix + "Medecine"));
  // Both arenas share this list, so it goes without the prefix.
  Furniture = eachOnce(listCalled("ArenaFurniture"));
}

const ItemSettings* StageLootComplect::entryOf(uint32_t id) const {
  for (const List* list : {&Weapon, &Armor, &Resources, &Repare, &Medecine, &Furniture}) {
    if (const ItemSettings* entry = findIn(*list, id)) return entry;
  }
  return nullptr;
}

int StageLootComplect::GetStackSize(uint32_t id) const {
  const ItemSettings* entry = entryOf(id);
  // An item that is in none of the lists comes singly.
  return entry ? dice().whole(static_cast<int>(entry->StackSizeMin), static_cast<int>(entry->StackSizeMax)) : 1;
}

int StageLootComplect::GetDropWeight(uint32_t id) const {
  const ItemSettings* entry = entryOf(id);
  return entry ? static_cast<int>(entry->DropWeight) : kWeightOfUnlisted;
}

int StageLootComplect::GetWeaponModificator(uint32_t id) const {
  const ItemSettings* entry = findIn(Weapon, id);
  // A thing that is no listed weapon, or whose entry allows no parts, is marked by −1, which
  // differs from a weapon that happens to roll 0.
  if (!entry || entry->CountOfModsMax == 0) return -1;
  const auto possible = [entry](uint32_t wanted) {
    return static_cast<int>(std::min<std::size_t>(wanted, entry->DatabaseItem->WeaponModifications.size()));
  };
  // Both bounds are capped by the parts that the weapon knows, and the upper one is never below
  // the lower. With a minimum of 1, a maximum of 3 and a weapon that knows 2, the roll goes from 1
  // to 2.
  return dice().whole(possible(entry->CountOfModsMin),
                      possible(std::max(entry->CountOfModsMin, entry->CountOfModsMax)));
}

int StageLootComplect::GetPriseWithModification(const InventoryItemBase& item) const {
  const int bare = ArenaN == ::ArenaN::II ? item.Arena2CreditCoins() : item.ArenaCreditCoins();
  // A weapon of 1000 coins with two parts costs 1000 + 2 × 300 = 1600 at Stage4_6, and 1700 from
  // Stage20 on.
  return bare + partsOnOffer(item) * ModificatorMultiplication;
}
