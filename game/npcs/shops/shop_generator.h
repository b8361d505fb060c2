#pragma once

#include <optional>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/event.h"
#include "engine/core/per_run.h"
#include "game/core/records/cap_shop_item.h"

class GameManager;

// The keys under which the shops' stock is stored.
ENUM(SavingKeyTypeShop, BarShop, CapShop2, CreditShop2, ArenaCreditShop2, Arena2CreditShop2)

namespace _Game::Scripts::Shops {

// A shop and what it has, by cell. The stock itself is the game manager's.
struct ShopData {
  using Stock = Dictionary<int, Corvane::Inventory::CapShopItem>;

  SavingKeyTypeShop GetKey() const;

  Corvane::Inventory::TypeShop TypeShop = Corvane::Inventory::TypeShop::CapShop;
  Stock* Shop = nullptr;
};

// Fills the shops of the traders, and keeps what is left in them.
class ShopGenerator {
 public:
  using Stock = ShopData::Stock;
  static constexpr int kCells = 8;

  static inline PerRun<std::optional<ShopData>> CurrentShop;  // the last one that was filled or opened
  static inline PerRun<std::vector<int>> showedBarItems;      // dishes that the next menu avoids
  static inline PerRun<Event<Corvane::Inventory::TypeShop>> Restocked;

  static std::vector<ShopData> ShopDataList(GameManager& game);
  static Stock& stockOf(Corvane::Inventory::TypeShop typeShop);

  static void LoadShopData(GameManager& game);
  static void SaveShopDataInPP(const Stock& shop);  // under its own key

  static void GenarateTheShop(Stock& shop, Corvane::Inventory::TypeShop typeShop, GameManager& game);
  static void GenerateBarMenu(Stock& bar, int size);  // so many servings of each dish
  // Takes what was bought out of the cell that it came from, or else out of the first ones that have it.
  static void RemoveItemShop(Stock& shop, int itemID, int amount, std::optional<int> cell = std::nullopt);

  // Whether the alchemist has got as far as that stage, 1 to 5, and no further.
  static bool GetQuestStateForAlchemy(int id);
  // What the credit shop has to carry for him now.
  static std::optional<int> itemForAlchemist();
  // Puts that on the credit shop's shelf where it is missing, and leaves the rest as it is.
  static void restockForAlchemist();
};

}  // namespace _Game::Scripts::Shops
