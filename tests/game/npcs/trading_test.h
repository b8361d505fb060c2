/*
 * Gives the trading tests a scene with one trader of each kind and short helpers for money, goods,
 * time and restarts. openMarket starts the scene with an empty bag; after that visit and leave
 * open and close windows, while own, give and tap prepare and move things. The helpers reach the
 * game through its singletons, so a scene must be running before they are called.
 */
#pragma once

#include "engine/widgets/controls/control.h"
#include "game/core/game_manager.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/core/share_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/slots/item_collection_slot_ui.h"
#include "game/npcs/purse.h"
#include "game/npcs/window_trigger.h"
#include "game/store/store_saver.h"
#include "tests/heard_messages.h"
#include "tests/location_test.h"

// The survivor among one of each kind of trader, on a bare floor.
class TradingTest : public LocationTest {
 protected:
  using Money = Corvane::Inventory::TypeShopCurrency;

  // The name is what visit looks up, and the trigger beside it decides which window opens.
  static constexpr const char* kMarket = R"(
    { "name": "Caps", "CapTrigger": { "typeShop": "CapShop" } }, { "name": "Credits", "CapTrigger": { "typeShop": "CreditShop" } },
    { "name": "Barman", "CapTrigger": { "typeShop": "Bar" } }, { "name": "Fence", "ReputationTrigger": {} },
    { "name": "Bosun", "ScavengerTrigger": { "uniqueName": "Scavenger" } }, { "name": "Clerk", "ScavengerTrigger": { "uniqueName": "Clerk" } },
    { "name": "Wanderer", "TraderTrigger": {} }, { "name": "Cart", "TraderTriggerC": {} }, { "name": "Bandit", "SlotMachineTrigger": {} },
    { "name": "Errands", "QuestTrigger": { "uniqueName": "Quest" } }, { "name": "Vault", "QuestTrigger": { "uniqueName": "Larson" } },
    { "name": "Chief", "QuestTrigger": { "uniqueName": "BattlePassVillage" } })";

  // The bag is emptied after the start, so that tests can count items from zero.
  void openMarket() {
    beginWith(kMarket);
    InventoryManager::RemoveAllItemsInventory(false);
  }

  // The game ends without a word: only what it has saved by itself is there again.
  void kill() {
    frame();
    SavedGame::close();
    restart();
    begin(kBareScene);
  }

  // Opens the window directly through the trigger, without walking there. The name must exist in
  // the scene, since the result of the search is not checked.
  void visit(const std::string& trader) {
    findObject(trader)->find<Corvane::Inventory::WindowTrigger>()->ShowWindow();
    frame();
  }

  void leave() {
    game().HideInventoryWindows(false);
    frame();
  }

  // Moves the wall clock and runs no frames, unlike advance. Negative seconds set the clock back.
  void later(int seconds) { run().clock.setWall(run().clock.wall() + std::chrono::seconds(seconds)); }

  static GameManager& game() { return *GameManager::Instance; }
  static ItemCollectionBase& bag() { return *InventoryManager::GetLootToCollections().front(); }
  static int has(Money money) { return Corvane::Inventory::Purse::amountOf(money); }
  // Item counts are unsigned and money is signed, hence the 3u in some checks and the plain 3 in
  // others.
  static uint32_t has(ItemName item) { return InventoryManager::GetItemCount(item, false); }
  static int idOf(ItemName item) { return static_cast<int>(item); }

  // Pays away all there is and then receives the amount, so the purse holds exactly that: with 3
  // in it, own(money, 10) pays 3 and receives 10.
  static void own(Money money, int amount) {
    Corvane::Inventory::Purse::pay(money, has(money));
    Corvane::Inventory::Purse::receive(money, amount);
  }

  // The stack size is set on a copy, because the database entry is shared by everything that looks
  // the item up.
  static InventoryItemBase& copyOf(ItemName kind, uint32_t amount = 1) {
    InventoryItemBase& item = ItemManager::database()->item(kind)->CreateCopy();
    item.currentStackSize = amount;
    return item;
  }

  static void give(ItemName kind, uint32_t amount = 1) { InventoryManager::AddItem(&copyOf(kind, amount)); }

  // The loop ends because the knives use up the empty slots; an item that never took one would
  // keep it running forever.
  static void fillBag() {
    while (bag().GetEmptySlotsCount() > 0) give(ItemName::Weapons_KitchenKnife);
  }

  static void tap(ItemCollectionBase& things, uint32_t slot) { things.Item(slot).TriggerUse(); }
  // The thing must be in the bag already, as the result of the search is used unchecked for its
  // slot.
  static void tapInBag(ItemName kind) { tap(bag(), InventoryManager::FindItemInventory(kind)->index); }

  static const std::vector<StoreSaver::Mail>& mail() { return GameSaver::storeSaver->mails; }

  static int inMail(ItemName kind) {
    int count = 0;
    for (const auto& letter : mail()) count += letter->idItem == idOf(kind) ? letter->count : 0;
    return count;
  }

  // Load takes over what is stored, so all three values are written first. With the current date
  // the share counts as running.
  static void runShare(int number, int errandsDone) {
    PlayerPrefsExtend::SetInt("CurrentShare", number);
    PlayerPrefsExtend::SetInt("CurrentShareDat", GameManager::CurrentDate());
    PlayerPrefsExtend::SetInt("CountQuest", errandsDone);
    ShareManager::Instance->Load();
  }
};
