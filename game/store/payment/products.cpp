/*
 * Expands a short table of numbered series into the full list of products, built on the first call
 * and unchanged after that. Lookups by id search this list, so the references they return stay
 * valid while the program runs.
 */
#include "game/store/payment/products.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

// Products that are numbered through: "{}" stands for each number from the first to the last.
struct ProductSeries {
  const char* id;
  int first, last;
  ProductKind kind;
  int boxes = 0;
};

// The ranges under one pattern mustn't overlap, as a lookup returns the first match. Numbers in
// the gaps, such as 156 or 184 to 199 for "pack_{}_1", are of the kind Unknown.
constexpr ProductSeries kProductSeries[] = {
    {"pack_{}_1", 2, 7, ProductKind::LootBoxes, kBoxesInLot[0]},
    {"pack_{}_2", 2, 7, ProductKind::LootBoxes, kBoxesInLot[1]},
    {"pack_{}_3", 2, 7, ProductKind::LootBoxes, kBoxesInLot[2]},
    {"pack_{}_1", 1, 1, ProductKind::StaticPack},
    {"pack_{}_1", 11, 129, ProductKind::StaticPack},
    {"pack_{}_1", 133, 155, ProductKind::StaticPack},
    {"pack_{}_1", 157, 182, ProductKind::StaticPack},
    {"pack_{}_1", 200, 207, ProductKind::StaticPack},
    {"pack_promo_armor_{}", 1, 5, ProductKind::PromoPack},
    {"pack_promo_weapon_{}", 1, 5, ProductKind::PromoPack},
    {"pack_promo_food_med_{}", 1, 2, ProductKind::PromoPack},
    {"pack_promo_build_{}", 1, 2, ProductKind::PromoPack},
    {"pack_{}_1", 130, 132, ProductKind::BattlePass},
    {"pack_{}_1", 183, 183, ProductKind::PremiumDailyReward},
    {"subscription_weekly", 1, 1, ProductKind::Subscription},
    {"subscription_monthly", 1, 1, ProductKind::Subscription},
};

std::vector<Product> listProducts() {
  std::vector<Product> all;
  for (const ProductSeries& series : kProductSeries) {
    // Both ends count, so 2 to 7 makes six products. A subscription's id has no "{}": the number
    // is ignored, and its range must stay 1 to 1 or the same id would be listed again.
    for (int number = series.first; number <= series.last; ++number)
      all.push_back({fmt::format(fmt::runtime(series.id), number), series.kind, series.boxes});
  }
  return all;
}

}  // namespace

const std::vector<Product>& allProducts() {
  static const std::vector<Product> all = listProducts();
  return all;
}

const Product& productOf(std::string_view id) {
  static const Product unknown;
  const auto found = std::ranges::find(allProducts(), id, &Product::id);
  return found == allProducts().end() ? unknown : *found;
}
