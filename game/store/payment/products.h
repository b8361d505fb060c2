#pragma once

#include <string>
#include <string_view>
#include <vector>

// What money can buy, by the ids under which a store or the checkout reports it.

enum class ProductKind { Unknown, LootBoxes, StaticPack, PromoPack, BattlePass, PremiumDailyReward, Subscription };

struct Product {
  std::string id;
  ProductKind kind = ProductKind::Unknown;
  int boxes = 0;
};

// How many boxes the lots "_1", "_2" and "_3" hold.
constexpr int kBoxesInLot[] = {1, 5, 10};

const std::vector<Product>& allProducts();
const Product& productOf(std::string_view id);  // of the kind `Unknown` where there is none
