#include "engine/widgets/drawing/theme.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "tests/game_test.h"

TEST_F(GameTest, WhateverThePlayerCanCarryHasAnIcon) {
  const auto* unknown = iconBook().find("Unknown");
  const auto check = [&](const std::string& icon) {
    EXPECT_TRUE(icon.empty() || iconBook().find(icon) != unknown) << icon;
  };
  const auto& database = *ItemManager::database();
  for (const auto* item : database.items) {
    if (!item) continue;
    EXPECT_NE(item->icon(), "") << item->name();
    check(item->icon());
  }
  for (const auto* stat : database.statDefinitions) check(stat->icon);
  for (const auto* category : database.categories) check(category->icon);
}
