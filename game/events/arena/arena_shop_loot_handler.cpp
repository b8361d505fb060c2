/*
 * Chooses which set of wares the arena's shop offers and decides when its stock must be drawn
 * anew. The tier is the higher of two: the one that follows from the stage reached, and the one
 * stored for this arena. UpdateCurrentLoot finds the set for it and leaves a pointer in
 * currentLoot, from which the lookups of price, weight, stack size and weapon parts read.
 * IsTimeUpdateArenaShop compares that tier with the stored one, and SaveArenaShopUpdateData stores
 * it. The save therefore belongs after a draw: without it a better tier would ask for a new stock
 * at the next check as well.
 */
#include "game/events/arena/arena_shop_loot_handler.h"

#include "engine/content/json_records.h"
#include "engine/content/record_values.h"
#include "engine/core/calendar.h"
#include "engine/storage/stored_settings.h"
#include "game/core/game_manager.h"
#include "game/core/saving/stored_value.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/arena/stage_loot_complect.h"
#include "game/inventory/items/item_database.h"
#include "game/npcs/shops/shop_generator.h"

namespace Corvane::Inventory {

// When and for which stage an arena's stock was last drawn.
struct ArenaShopData {
  ArenaShopLoot maxAttainedArenaShopLoot = ArenaShopLoot::None;
  int stageIndex = 0;
  std::string generatedTime;
  ArenaShopLoot arenaShopLoot = ArenaShopLoot::None;  // of that stage; only written

  FIELDS(maxAttainedArenaShopLoot, stageIndex, generatedTime, arenaShopLoot)
};

}  // namespace Corvane::Inventory

namespace {

using Corvane::Inventory::ArenaShopData;

// A record counts the fourth tier from an earlier stage on than the shop itself does.
constexpr int kFourthTierOfRecord = 20, kFourthTierOfShop = 25;

// Points at an entry of StageLootComplect::AllStagesLoot and owns nothing. It is empty until the
// first UpdateCurrentLoot.
PerRun<const StageLootComplect*> currentLoot;

// The tests run from the top tier down, so a lower bound is enough for each. Stage 40 still gives
// Stage20, and 41 is the first to give Stage41. Stage 22 gives Stage20 when `fourthFrom` is 20,
// but Stage7_9 when it is 25.
ArenaShopLoot tierOfStage(int stage, int fourthFrom) {
  using enum ArenaShopLoot;
  if (stage > 40) return Stage41;
  if (stage >= fourthFrom) return Stage20;
  return stage >= 7 ? Stage7_9 : stage >= 4 ? Stage4_6 : Stage1_3;
}

// Without a running arena this counts as stage 1, the lowest tier, so that in UpdateCurrentLoot
// the record decides.
int stageReached() {
  return Arena::ArenaController::Instance ? Arena::ArenaController::Instance->StageIndexCurrent() : 1;
}

// Any scene other than Arena2 counts as the first arena, and so does a missing GameManager.
ArenaN arenaHere() {
  const bool isSecond = GameManager::Instance && GameManager::Instance->CurrentSceneName == SceneName::Arena2;
  return isSecond ? ArenaN::II : ArenaN::I;
}

// Each arena has a key of its own, so progress in one does not raise the tier of the other.
StoredValue<std::string> shopRecord() {
  return {arenaHere() == ArenaN::II ? "Arena2ShopDataUpdateKey" : "ArenaShopDataUpdateKey"};
}

// `None` without a record.
ArenaShopLoot highestTierOnRecord() {
  const StoredValue<std::string> stored = shopRecord();
  if (stored.get().empty()) return ArenaShopLoot::None;
  try {
    const ArenaShopLoot tier = fromJson<ArenaShopData>(stored.get()).maxAttainedArenaShopLoot;
    // A number can parse well and still name no tier. Throwing here sends it down the same path as
    // unreadable text.
    if (tier < ArenaShopLoot::Stage1_3 || tier > ArenaShopLoot::Stage41) throw RecordError("there is no such tier");
    return tier;
  } catch (const RecordError& error) {
    // keepAside is handed the key and not the text, so it must run before the key is removed.
    storedSettings().keepAside(stored.key, error.what());
    stored.remove();
    return ArenaShopLoot::None;
  }
}

std::vector<int> idsOf(const StageLootComplect::List& list) {
  std::vector<int> ids;
  for (const ItemSettings& entry : list) ids.push_back(static_cast<int>(entry.DatabaseItem->ID()));
  return ids;
}

}  // namespace

const StageLootComplect& ArenaShopLootHandler::UpdateCurrentLoot() {
  // The record keeps the tier from falling when the stages begin again: at stage 2 with Stage7_9
  // on record, the shop still offers Stage7_9.
  const ArenaShopLoot tier = std::max(tierOfStage(stageReached(), kFourthTierOfShop), highestTierOnRecord());
  const auto fits = [tier](const StageLootComplect& set) {
    return set.ArenaN == arenaHere() && set.ArenaShopLoot == tier;
  };
  // The result is used without a check, so AllStagesLoot must hold a set for every pair of arena
  // and tier.
  const StageLootComplect& set = *std::ranges::find_if(StageLootComplect::AllStagesLoot(), fits);
  currentLoot = &set;
  return set;
}

const StageLootComplect& ArenaShopLootHandler::CurrentLoot() {
  const StageLootComplect* known = currentLoot;
  // A known set is reused even if the stage has moved on since; it takes a call of
  // UpdateCurrentLoot to change it.
  return known ? *known : UpdateCurrentLoot();
}

ArenaWares ArenaShopLootHandler::CurrentWares() {
  const StageLootComplect& set = UpdateCurrentLoot();
  return {idsOf(set.Weapon), idsOf(set.Armor), idsOf(set.Resources), idsOf(set.Repare), idsOf(set.Medecine)};
}

bool ArenaShopLootHandler::IsTimeUpdateArenaShop(const Dictionary<int, CapShopItem>& shop) {
  // With no record the stored tier is `None`, which no stage yields, so the first visit draws a
  // stock.
  if (UpdateCurrentLoot().ArenaShopLoot != highestTierOnRecord() || shop.empty()) return true;
  std::set<int> kinds;
  for (const auto& [cell, offer] : shop) kinds.insert(offer.ID);
  // Two cells with the same item also call for a new draw. Cells with the ids 5, 8 and 5 leave two
  // kinds for three cells.
  return kinds.size() < shop.size();
}

void ArenaShopLootHandler::SaveArenaShopUpdateData() {
  const ArenaShopLoot tier = tierOfStage(stageReached(), kFourthTierOfRecord);
  // Taking the higher tier means that a save at an early stage does not lower the record.
  shopRecord().set(toJson(ArenaShopData{std::max(tier, highestTierOnRecord()), stageReached(),
                                        toText(localNow(), "yyyy-MM-dd'T'HH:mm:ss.fffffffzzz"), tier}));
}

// He may have fought through to the end without a look at the shelf.
void ArenaShopLootHandler::keepTierReached() {
  using _Game::Scripts::Shops::ShopGenerator;
  using enum Corvane::Inventory::TypeShop;
  const auto shop = arenaHere() == ArenaN::II ? Arena2CreditShop : ArenaCreditShop;
  ShopGenerator::Stock& stock = ShopGenerator::stockOf(shop);
  // This must happen while the arena still reports the stage reached, since the check works out
  // the tier from it. GameManager must exist here, although arenaHere can do without it.
  if (IsTimeUpdateArenaShop(stock)) ShopGenerator::GenarateTheShop(stock, shop, *GameManager::Instance);
}

float ArenaShopLootHandler::GetProbabilityArenaCreditShop(uint32_t id) {
  return static_cast<float>(CurrentLoot().GetDropWeight(id));
}

float ArenaShopLootHandler::GetStackSize(int id) {
  return static_cast<float>(CurrentLoot().GetStackSize(static_cast<uint32_t>(id)));
}

int ArenaShopLootHandler::GetWeaponModificator(int id) {
  return CurrentLoot().GetWeaponModificator(static_cast<uint32_t>(id));
}

int ArenaShopLootHandler::GetPriseWithModification(const InventoryItemBase& item) {
  return CurrentLoot().GetPriseWithModification(item);
}

void ArenaShopLootHandler::UseModificator(const CapShopItem& offer, InventoryItemBase& item) {
  if (!item.IsOf(ItemNameCategory::Weapons)) return;
  // A copy, because parts are struck from it while the item itself is being changed.
  auto parts = item.WeaponModifications;
  for (int left = offer.modificator; left > 0 && !parts.empty(); --left) {
    const auto chosen = dice().pick(parts);
    item.AddWeaponModification(chosen.WeaponMod);
    // This strikes out the chosen part along with its rivals for the slot, so the loop may end
    // early: with `modificator` at 3 and parts for two slots, the weapon gets two. `chosen` is a
    // copy and outlives the erasing.
    std::erase_if(parts, [&](const auto& other) { return other.ModificationSlot == chosen.ModificationSlot; });
  }
}
