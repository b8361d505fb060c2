/*
 * Checks that the skillbar survives a restart without a window being shown first, and that showing
 * two windows costs less than 50 milliseconds.
 */
#include "game/inventory/windows/inventory_window.h"

#include "tests/game/inventory/bag_test.h"

namespace {

using InventoryWindowTest = BagTest;

TEST_F(InventoryWindowTest, PocketsAreFilledBeforeTheBagIsFirstOpened) {
  for (int banana = 0; banana < 3; ++banana) Inventory::AddItem(ItemName::Food_Bananas);
  Inventory::SetCurrentSkillbarItem(ItemName::Food_Bananas, 1, 3);
  // No Show() follows the restart, so the stack of 3 has to come back through begin() alone.
  restart();
  begin();
  ASSERT_TRUE(Inventory::GetCurrentSkillbarItem(1));
  EXPECT_EQ(Inventory::GetCurrentSkillbarItem(1)->currentStackSize, 3u);
}

TEST_F(InventoryWindowTest, OpensWithinAFrame) {
  const auto start = std::chrono::steady_clock::now();
  windowNamed("Character").Show();
  windowNamed("Inventory").Show();
  frame();
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(50));
}

}  // namespace
