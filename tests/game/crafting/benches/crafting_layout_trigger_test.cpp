/*
 * Follows wood and rope through a crafting bench and the window that shows it. The bench owns two
 * collections, and using the bench ties the window's grid and reward slot to them, so that a
 * change on one side appears on the other. The test moves wood in, orders two ropes, closes the
 * window during the second and opens it again, counting the things on both sides at every step.
 */
#include "game/crafting/benches/crafting_layout_trigger.h"

#include "game/crafting/production/crafting_window_layout.h"
#include "tests/game/inventory/bag_test.h"

namespace {

using enum ItemName;

ItemCollectionBase& slots(const char* name, uint32_t amount) {
  auto& collection = createObject(name).add<ItemCollectionBase>();
  collection.AddSlots(amount);
  return collection;
}

// The window and the bench show the same things: nothing is there twice, and nothing goes when the window closes.
TEST_F(BagTest, BenchKeepsWhatLiesInItsWindow) {
  CraftingBlueprint recipe;
  CraftingCategory category;
  Item* const wood = ItemManager::database()->item(Resources_Wood);
  recipe.requiredItems = {{wood, 2}};
  recipe.resultItems = {{ItemManager::database()->item(Resources_Rope), 1}};
  recipe.blueprintLayouts = {{0, true, {{0, {{0, wood, 2}, {1, nullptr, 0}}}}}};
  recipe.craftingTimeDuration = 5;
  category.rows = 1;
  category.cols = 2;
  category.blueprints = {&recipe};

  Object& sheet = createObject("Sheet");
  sheet.add<UIWindow>();
  auto& benchWindow = sheet.add<CraftingWindowLayout>();
  CraftingWindowLayout::Instance = &benchWindow;
  // Closing the window would otherwise cancel the order, and the second rope below could not be
  // finished.
  benchWindow._cancelCraftingOnWindowClose = false;
  ItemCollectionBase& grid = slots("Grid", 4);
  ItemCollectionBase& shownRewards = slots("Shown rewards", 1);
  benchWindow.mainItemsCollection = &grid;
  benchWindow.storeRewardUIItemsInCollection = &shownRewards;

  auto& bench = createObject("Bench").add<CraftingLayoutTrigger>();
  ItemCollectionBase& inIt = slots("Bench ItemsCollection", 2);
  ItemCollectionBase& made = slots("Bench RewardItemsCollection", 1);
  bench.craftingItemsCollection = &inIt;
  bench.craftingRewardItemsCollection = &made;

  bench.OnTriggerUsed(nullptr);
  benchWindow.SetCraftingCategory(&category);
  for (int piece = 0; piece < 9; ++piece) Inventory::AddItem(Resources_Wood);
  // The wood is moved into the window's grid, yet the bench's own collection must hold all 9 and
  // the bag none.
  Inventory::Find(static_cast<uint32_t>(Resources_Wood), false)->itemCollection->SwapOrMerge(0, &grid, 0);
  EXPECT_EQ(inIt.GetItemCount(static_cast<uint32_t>(Resources_Wood)), 9u);
  EXPECT_EQ(Inventory::GetItemCount(Resources_Wood, false), 0u);

  benchWindow.SetCraftingBlueprint(&recipe);
  benchWindow.CraftCurrentlySelectedBlueprint(2);
  advance(5.1);
  // One rope takes 5 seconds and 2 pieces of wood, so 7 of 9 are left after the first.
  EXPECT_EQ(grid.itemAt(0)->currentStackSize, 7u);
  ASSERT_TRUE(shownRewards.itemAt(0));
  // Taking the rope out of the window must empty the bench's slot too, or it could be taken twice.
  EXPECT_TRUE(Inventory::AddItemAndRemove(shownRewards.itemAt(0)));
  EXPECT_FALSE(made.itemAt(0));

  // It works on while nobody looks.
  benchWindow.window()->Hide();
  // Closing clears just what the window shows. The bench keeps its 7 pieces and uses 2 more for
  // the second rope, which leaves 5.
  EXPECT_TRUE(grid.isEmpty());
  advance(5.1);
  EXPECT_EQ(inIt.GetItemCount(static_cast<uint32_t>(Resources_Wood)), 5u);
  ASSERT_TRUE(made.itemAt(0));

  bench.OnTriggerUsed(nullptr);
  EXPECT_EQ(grid.itemAt(0)->currentStackSize, 5u);
  EXPECT_TRUE(Inventory::AddItemAndRemove(grid.itemAt(0)));
  EXPECT_TRUE(inIt.isEmpty());
  // The 5 pieces shown and the 5 in the bench are the same ones, so the bag gains 5 and not 10.
  EXPECT_EQ(Inventory::GetItemCount(Resources_Wood, false), 5u);
}

}  // namespace
