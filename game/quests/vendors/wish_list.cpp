/*
 * Splits a list of wanted things into what the survivor has and what he lacks, prices and words
 * such lists, and carries out the exchange. The split is made once, in the constructor, and
 * settle() pays with it, so a list should be built shortly before it is settled; forJournal()
 * counts afresh.
 */
#include "game/quests/vendors/wish_list.h"

#include <algorithm>

#include "engine/text/format.h"
#include "engine/widgets/image.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/npcs/exchanges/barter.h"
#include "game/npcs/purse.h"
#include "game/quests/belongings.h"
#include "quest_runtime/journal.h"

WishList::WishList(Rows wishes) : wanted(std::move(wishes)) {
  for (const auto& [kind, amount] : wanted) {
    // Capped at the amount wanted, so a surplus is not taken. Of 5 wanted with 3 held, 3 go to
    // present and 2 to missing; with none held, only missing gets a row.
    const uint32_t held = std::min(countAtHand(*kind), amount);
    if (held > 0) present.push_back({kind, held});
    if (held < amount) missing.push_back({kind, amount - held});
  }
}

float WishList::valueOf(const ItemAmountRow& row) {
  return row.item->Coins() * static_cast<float>(row.amount);
}

float WishList::valueOf(const Rows& rows) {
  float sum = 0;
  for (const ItemAmountRow& row : rows) sum += valueOf(row);
  return sum;
}

std::string WishList::inWords(const Rows& rows, std::string_view pattern) {
  std::string words;
  for (const auto& [kind, amount] : rows) words += formatText(pattern, kind->nameLocalize(), static_cast<int>(amount));
  return words;
}

std::vector<QuestUtilities::JournalItem> WishList::forJournal() const {
  std::vector<QuestUtilities::JournalItem> things;
  for (const auto& [kind, amount] : wanted) {
    const auto held = static_cast<int>(countAtHand(*kind));
    things.push_back({kind->icon(), held, static_cast<int>(amount), kind->ID()});
  }
  return things;
}

// Does not look at missing: the caller has to count that into the gold. Gold is checked first but
// spent last, so a failed exchange costs nothing.
bool WishList::settle(const ItemAmountRow& reward, int gold) const {
  if (GameManager::Instance->gold() < static_cast<float>(gold)) return false;
  if (!exchangeAtHand(present, {reward})) {
    Corvane::Inventory::tellThatBagIsFull(*reward.item);
    return false;
  }
  if (gold > 0) Corvane::Inventory::Purse::spendGold(gold);
  SavedGame::askForSave();
  return true;
}

void flyIntoBag(const Image& icon) {
  Corvane::Inventory::playSound("sounds/craft");
  auto* canvas = Corvane::Inventory::InventoryMain::Instance.get();
  const auto bags = InventoryManager::GetLootToCollections();
  if (canvas && !bags.empty())
    canvas->AnimationFlay(icon.object().position(), bags.front()->object().position(), icon.sprite());
}

QuestRuntime::Quest* renewQuest(const QuestRuntime::Quest* asset) {
  dropQuest(asset);
  return playerJournal()->add(asset);
}

void dropQuest(const QuestRuntime::Quest* asset) {
  playerJournal()->remove(asset->id);
  // Done after remove(), so the id is not left among the deleted ones, whatever remove() notes
  // there.
  std::erase(playerJournal()->deletedIds(), asset->id);
}
