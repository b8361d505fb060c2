// How the stock of the shops is kept. What they draw stands in shop_plans.cpp.
#include "game/npcs/shops/shop_generator.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/text/strings.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_fields.h"
#include "game/core/saving/stored_record.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"

namespace _Game::Scripts::Shops {

namespace {

using Corvane::Inventory::CapShopItem;
using Corvane::Inventory::TypeShop;
using Stock = ShopGenerator::Stock;

constexpr int kMostOfOneThing = 999;

// "ID=22&amount=1&durability=0&repair=0;…", as early versions stored it.
bool isOlderForm(std::string_view text) {
  // The sign parts the fields of the older form, while the newer one is JSON.
  return text.find('&') != std::string_view::npos;
}

Stock readOlderForm(std::string_view text) {
  Stock stock;
  int cell = 0;
  for (const std::string& piece : split(text, ";")) {
    const Corvane::Inventory::StoredFields fields(piece);
    const auto id = fields.number<int>("ID"), amount = fields.number<int>("amount");
    const auto wear = fields.number<int>("durability"), repair = fields.number<int>("repair");
    if (id && amount && wear && repair) stock[cell] = {*id, *amount, *wear, *repair};
    // Counts unreadable pieces too, because a piece's position is its cell. If the second of three
    // can't be read, the others keep cells 0 and 2.
    ++cell;
  }
  return stock;
}

// Without unknown things, and with numbers that can be.
Stock soundPartOf(const Stock& stored) {
  Stock stock;
  // Each offer is a copy, so trimming it leaves the stored one as it was.
  for (auto [cell, offer] : stored) {
    const InventoryItemBase* kind = ItemManager::database()->item(int64_t{offer.ID});
    // Once eight offers are kept, further ones are dropped as well.
    if (!kind || offer.amount < 1 || std::ssize(stock) == ShopGenerator::kCells) continue;
    offer.amount = std::min(offer.amount, kMostOfOneThing);
    // The upper bound is held at 0 or more, since clamping needs bounds in the right order.
    offer.durability = std::clamp(offer.durability, 0, std::max(kind->MaxDurability(), 0));
    offer.repair = std::clamp(offer.repair, 0, kind->maxRepair);
    offer.modificator = std::clamp(offer.modificator, 0, static_cast<int>(kind->WeaponModifications.size()));
    stock[cell] = offer;
  }
  return stock;
}

void store(const ShopData& shop) {
  PlayerPrefsExtend::SetString(textOf(shop.GetKey()), toJson(*shop.Shop));
}

}  // namespace

SavingKeyTypeShop ShopData::GetKey() const {
  using enum SavingKeyTypeShop;
  // Indexed by the shop type, so the keys must stand in the order of that enum. The enum of the
  // keys has another order.
  constexpr SavingKeyTypeShop kKeys[] = {CapShop2, CreditShop2, BarShop, ArenaCreditShop2, Arena2CreditShop2};
  return kKeys[static_cast<int>(TypeShop)];
}

std::vector<ShopData> ShopGenerator::ShopDataList(GameManager& game) {
  // The order matters here too, because stockOf() uses the shop type as the index.
  return {{TypeShop::CapShop, &game.capShop},
          {TypeShop::CreditShop, &game.creditShop},
          {TypeShop::Bar, &game.bar},
          {TypeShop::ArenaCreditShop, &game.arenaCreditShop},
          {TypeShop::Arena2CreditShop, &game.arena2CreditShop}};
}

Stock& ShopGenerator::stockOf(TypeShop typeShop) {
  // The list is temporary, but its pointers lead to the game manager's own stocks, so the
  // reference outlives it.
  return *ShopDataList(*GameManager::Instance)[static_cast<std::size_t>(typeShop)].Shop;
}

// Fills the stocks of the game that is handed in and doesn't need GameManager::Instance.
void ShopGenerator::LoadShopData(GameManager& game) {
  for (const ShopData& shop : ShopDataList(game)) {
    bool wasOlder = false;
    const std::string key = textOf(shop.GetKey());
    *shop.Shop = readRecord(key, Stock(), [&](const std::string& text) {
      wasOlder = isOlderForm(text);
      const Stock stored = wasOlder ? readOlderForm(text) : fromJson<Stock>(text);
      Stock sound = soundPartOf(stored);
      // Compares the number of offers, so the stored text is kept aside when an offer was dropped,
      // but not when numbers were merely trimmed.
      if (sound.size() < stored.size()) storedSettings().keepAside(key, "it offers what can't be");
      return sound;
    });
    // Stored again at once in the new form, so the older one needn't be read next time.
    if (wasOlder) store(shop);
  }
}

void ShopGenerator::SaveShopDataInPP(const Stock& stock) {
  for (const ShopData& shop : ShopDataList(*GameManager::Instance)) {
    // The shop is recognised by the address of its stock. A copy would match none and wouldn't be
    // stored.
    if (shop.Shop == &stock) store(shop);
  }
  SavedGame::askForSave();
}

void ShopGenerator::RemoveItemShop(Stock& shop, int itemID, int amount, std::optional<int> cell) {
  std::vector<int> cells;
  for (const auto& [number, offer] : shop) {
    // The cell it came from goes to the front, so it is emptied first. The numbers are gathered
    // beforehand because erasing must not disturb a walk through the stock.
    if (offer.ID == itemID) cells.insert(number == cell ? cells.begin() : cells.end(), number);
  }
  for (const int number : cells) {
    CapShopItem& offer = shop.at(number);
    // If 5 are bought, with 3 in the first cell and 4 in the next, the first cell is erased and
    // the next keeps 2.
    const int taken = std::min(offer.amount, amount);
    amount -= taken;
    offer.amount -= taken;
    // Ends the life of the reference above, so nothing may use the offer after this.
    if (offer.amount == 0) shop.erase(number);
  }
  SaveShopDataInPP(shop);
}

}  // namespace _Game::Scripts::Shops
