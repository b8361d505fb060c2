#pragma once

#include "game/core/game_manager.h"
#include "game/core/not_built.h"

namespace _Game::Scripts::Shops {

// Fills the shops of the traders, and keeps what is left in them.
class ShopGenerator {
 public:
  static void LoadShopData(GameManager&) { notBuilt("ShopGenerator::LoadShopData"); }
  static void GenarateTheShop(GameManager::Shop&, Corvane::Inventory::TypeShop, GameManager&) {
    notBuilt("ShopGenerator::GenarateTheShop");
  }
  static void GenerateBarMenu(GameManager::Shop&, int) { notBuilt("ShopGenerator::GenerateBarMenu"); }
  static void RemoveItemShop(GameManager::Shop&, int, int) { notBuilt("ShopGenerator::RemoveItemShop"); }
  static bool GetQuestStateForAlchemy(int) {
    notBuilt("ShopGenerator::GetQuestStateForAlchemy");
    return false;
  }
};

}  // namespace _Game::Scripts::Shops
