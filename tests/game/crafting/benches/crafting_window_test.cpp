/*
 * Checks crafting through a bench's window: how long it takes, when the things are paid, when an
 * order is refused and how a pattern is recognised. The fixture holds one recipe, two pieces of
 * wood for one rope, and opens a window of the wanted type with that recipe selected. Orders go
 * through CraftCurrentlySelectedBlueprint, and the tests then let time pass and count what lies in
 * the bag or in a reward collection.
 */
#include "game/crafting/benches/crafting_window_layout_ui.h"
#include "game/crafting/benches/crafting_window_standard_ui.h"
#include "tests/game/inventory/bag_test.h"

namespace {

using Framework::Inventory::CraftingWindowBase;
using Framework::Inventory::CraftingWindowLayoutUI;

// A bench that twists two pieces of wood into a rope.
class CraftingWindowTest : public BagTest {
 protected:
  CraftingWindowTest() {
    recipe.requiredItems = {{kind(ItemName::Resources_Wood), 2}};
    recipe.resultItems = {{kind(ItemName::Resources_Rope), 1}};
    recipe.craftingTimeDuration = 10;
    recipe.craftingTimeSpeedupFactor = 2;
    category.blueprints = {&recipe};
  }

  template <class Window>
  Window& open() {
    Object& bench = createObject("Bench");
    auto& sheet = bench.add<UIWindow>();
    auto& bench_window = bench.add<Window>();
    sheet.Show();
    bench_window.currentCategory = &category;
    bench_window.SetCraftingBlueprint(&recipe);
    return bench_window;
  }

  static Item* kind(ItemName name) { return ItemManager::database()->item(name); }
  static Item* some(ItemName name, uint32_t amount) {
    // The amount is set on a copy, because the database's own item is shared by everything that
    // looks it up.
    Item& item = kind(name)->CreateCopy();
    item.currentStackSize = amount;
    return &item;
  }
  static uint32_t count(ItemName name) { return Inventory::GetItemCount(name, false); }

  CraftingBlueprint recipe;
  CraftingCategory category;
};

TEST_F(CraftingWindowTest, EachPieceIsFasterAndTakesItsThingsWhenItIsDone) {
  auto& window = open<CraftingWindowBase>();
  Inventory::AddItem(some(ItemName::Resources_Wood, 5));
  window.CraftCurrentlySelectedBlueprint(3);
  EXPECT_FALSE(window.progressContainer()->isCrafting());  // six pieces are needed

  Inventory::AddItem(some(ItemName::Resources_Wood, 1));
  window.CraftCurrentlySelectedBlueprint(3);
  struct Case {
    double seconds;
    uint32_t ropes;
  };
  // With a speedup factor of 2 the ropes take 10, 5 and 2.5 seconds, so they are done at 10, 15
  // and 17.5. The steps look at 9.8, 10.2, 14.6, 15.2 and 17.8 seconds, just around those points.
  for (const Case& one : {Case{9.8, 0}, {0.4, 1}, {4.4, 1}, {0.6, 2}, {2.6, 3}}) {
    advance(one.seconds);
    EXPECT_EQ(count(ItemName::Resources_Rope), one.ropes);
    EXPECT_EQ(count(ItemName::Resources_Wood), 6 - 2 * one.ropes);
  }
  EXPECT_FALSE(window.progressContainer()->isCrafting());
}

TEST_F(CraftingWindowTest, TheButtonOrClosingTheWindowStopsIt) {
  auto& window = open<CraftingWindowBase>();
  Inventory::AddItem(some(ItemName::Resources_Wood, 6));
  window.CraftCurrentlySelectedBlueprint(1);
  advance(5);
  // The same call that starts an order stops it while it is running.
  window.CraftCurrentlySelectedBlueprint(1);
  EXPECT_FALSE(window.progressContainer()->isCrafting());
  window.CraftCurrentlySelectedBlueprint(1);
  window.window()->Hide();
  advance(20);
  // Both orders were stopped before their 10 seconds were over, so no wood was taken.
  EXPECT_EQ(count(ItemName::Resources_Wood), 6u);
}

TEST_F(CraftingWindowTest, AFullRewardBoxRefusesAndStaysLocked) {
  auto& window = open<CraftingWindowBase>();
  auto& rewards = createObject("Rewards").add<ItemCollectionBase>();
  rewards.AddSlots(1);
  rewards.SetItem(0, some(ItemName::Clothes_TShirt, 1));
  // The box is closed to things from outside, but the finished rope must still get in. The lock
  // has to be back afterwards, both when the order is refused and when it succeeds.
  rewards.canPutItemsInCollection = false;
  window.storeRewardUIItemsInCollection = &rewards;
  Inventory::AddItem(some(ItemName::Resources_Wood, 2));
  window.CraftCurrentlySelectedBlueprint(1);
  EXPECT_FALSE(window.progressContainer()->isCrafting());
  EXPECT_FALSE(rewards.canPutItemsInCollection);

  rewards.SetItem(0, nullptr);
  window.CraftCurrentlySelectedBlueprint(1);
  advance(10.1);
  ASSERT_TRUE(rewards.itemAt(0));
  EXPECT_TRUE(rewards.itemAt(0)->Is(ItemName::Resources_Rope));
  EXPECT_FALSE(rewards.canPutItemsInCollection);
}

TEST_F(CraftingWindowTest, AnOrderThatIsTooBigForTheRewardSlotsIsRefusedBeforeAnythingIsPaid) {
  auto& window = open<CraftingWindowBase>();
  auto& rewards = createObject("Rewards").add<ItemCollectionBase>();
  rewards.AddSlots(2);
  window.storeRewardUIItemsInCollection = &rewards;
  window.progressContainer()->removeItemsOnCraftStart = true;
  // Each piece now yields a full stack, so three pieces need three slots and only two exist. As
  // payment is due at the start, untouched wood shows that the room was checked first.
  recipe.resultItems.front().amount = kind(ItemName::Resources_Rope)->maxStackSize;
  Inventory::AddItem(some(ItemName::Resources_Wood, 6));
  window.CraftCurrentlySelectedBlueprint(3);
  EXPECT_EQ(count(ItemName::Resources_Wood), 6u);
  EXPECT_EQ(Inventory::langDatabase().collectionFull.message(), "There is no room for the result.");

  window.CraftCurrentlySelectedBlueprint(2);
  // Two pieces take 10 and 5 seconds and cost 4 of the 6 pieces of wood.
  advance(15.2);
  EXPECT_EQ(count(ItemName::Resources_Wood), 2u);
  EXPECT_EQ(rewards.GetItemCount(kind(ItemName::Resources_Rope)->ID()), 2 * recipe.resultItems.front().amount);
}

TEST_F(CraftingWindowTest, OnlyTheExactPatternIsARecipe) {
  category.rows = category.cols = 2;
  Item* const wood = kind(ItemName::Resources_Wood);
  // Row 0 wants wood in column 0 and row 1 wants it in column 1. In a grid two columns wide these
  // are slots 0 and 3.
  recipe.blueprintLayouts = {{0, true, {{0, {{0, wood, 1}, {1, nullptr, 0}}}, {1, {{0, nullptr, 0}, {1, wood, 1}}}}}};
  auto& window = open<CraftingWindowLayoutUI>();
  auto& grid = createObject("Grid").add<ItemCollectionBase>();
  grid.AddSlots(4);
  window.mainItemsCollection = &grid;
  const auto found = [&] { return window.GetBlueprintFromCurrentLayout(&grid, &category); };

  EXPECT_EQ(found(), nullptr);
  grid.SetItem(0, some(ItemName::Resources_Wood, 1));
  EXPECT_EQ(found(), nullptr);
  grid.SetItem(3, some(ItemName::Resources_Wood, 1));
  EXPECT_EQ(found(), &recipe);
  // The recipe's empty cells count as well: a rope in slot 1, where the pattern has nothing,
  // spoils the match.
  grid.SetItem(1, some(ItemName::Resources_Rope, 1));
  EXPECT_EQ(found(), nullptr);
}

}  // namespace
