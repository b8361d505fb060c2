/*
 * Gives crafting tests a player of level 50 with 100 gold and 40 bag slots, and helpers to build
 * furniture, use it and work in the window it opens. A test usually sets a bench or desk up, uses
 * it, and then feeds items or chooses blueprints. The window helpers go through the shared window
 * instances, so the window has to be open before they are called. Helpers that change the world
 * mostly run a frame, so that the game has caught up when they return.
 */
#pragma once

#include "game/core/names/short_names.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/table/blueprint_views.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/items/item_shape.h"
#include "quest_runtime/messages.h"
#include "tests/game/building/base_test.h"
#include "tests/heard_messages.h"

// A seasoned survivor with a roomy bag, at a home where benches and desks are set up as they are needed.
class WorkshopTest : public BaseTest {
 protected:
  using Bench = CraftingLayout;
  using Blueprint = CraftingBlueprint;
  using Category = BlueprintCategory;
  using Texts = std::vector<std::string>;

  static constexpr uint32_t kBagSlots = 40;

  WorkshopTest() {
    GameManager::Instance->SaveLVL(50, true);
    GameManager::Instance->SaveGold(100);
    bag->Resize(kBagSlots);
  }

  // On floors of its own, where it needs them, and beside what was set up before.
  Object& setUp(ItemName furniture) {
    const Blueprint& plan = *Corvane::Inventory::blueprintMaking(static_cast<int>(Category::Furniture), id(furniture));
    // Anchors lie three cells apart in rows of seven. The first is (3, 3), the seventh (21, 3),
    // and the eighth begins the next row at (3, 6).
    const Cell anchor(3 + 3 * (placed_ % 7), 3 + 3 * (placed_ / 7));
    ++placed_;
    const Footprint place = footprintOf(plan, anchor);
    // The footprint's last row and column belong to it, hence the <=. The floor test sits in the
    // loop condition, so a piece that needs no floor skips the loop altogether. The floors have to
    // lie before the piece is built on them.
    for (int i = place.firstI; i <= place.lastI && plan.needConstructionType == Blueprint::ConstructionTypes::Floor;
         ++i) {
      for (int j = place.firstJ; j <= place.lastJ; ++j) build("Floor", {i, j});
    }
    Object& thing = *build(plan.name(), anchor)->buildingItemGO;
    BuildingUIController::HideBuildingMode();
    frame();
    return thing;
  }

  Object& standing(ItemName furniture) {
    // Gives the first match when several of a kind stand here, and throws when there is none, as a
    // reference cannot be empty.
    for (const auto& built : base->buildedItemsGO) {
      if (built->buildingItemGO->find<ItemShape>()->item->Is(furniture)) return *built->buildingItemGO;
    }
    throw std::runtime_error("it does not stand here");
  }

  void use(Object& thing) {
    thing.find<TriggerBase>()->UseFromHere();
    frame();
  }

  void closeWindows() {
    GameManager::Instance->HideInventoryWindows(false);
    frame();
  }

  // Quits the game, and comes back after so many seconds.
  void stayAway(int seconds) {
    closeWindows();
    // The clock moves on before the game starts again, so that the absence is already over when
    // the game loads.
    time().setWall(time().wall() + std::chrono::seconds(seconds));
    playAgain();
    // The new run gets the same bag size that the constructor gave the first one.
    bag->Resize(kBagSlots);
    frame();
  }

  static int id(ItemName name) { return static_cast<int>(name); }
  static Item& kind(ItemName name) { return *ItemManager::database()->item(name); }
  static uint32_t inBag(ItemName name) { return Inventory::GetItemCount(name, false); }
  static float gold() { return GameManager::Instance->gold(); }
  static Blueprint& recipe(Category category, ItemName product) {
    return *Corvane::Inventory::blueprintMaking(static_cast<int>(category), id(product));
  }

  // In a slot of its own.
  Item& carry(ItemName name, uint32_t amount = 1) {
    // Puts a copy straight into the first empty slot, so it does not join a stack that is already
    // there. The bag needs a free slot for this, which fillBag looks for before each of its calls.
    Item& item = kind(name).CreateCopy();
    item.currentStackSize = amount;
    EXPECT_TRUE(bag->SetItem(static_cast<uint32_t>(bag->FindFirstEmptySlot(&item)), &item, true));
    return item;
  }
  void carry(const Stock::Rows& rows) { ASSERT_TRUE(Inventory::RemoveItemsThenAdd(rows, {})); }
  // Uses full stacks, so that afterwards there is neither an empty slot nor a stack of forks with
  // room left.
  void fillBag() {
    while (bag->FindFirstEmptySlot(&kind(Trash_Fork)) >= 0) carry(Trash_Fork, kind(Trash_Fork).maxStackSize);
  }

  // At the open bench.
  static CraftingWindowLayout& benchWindow() { return *CraftingWindowLayout::Instance; }
  // The item goes into the bag first, and is sent to the bench from there as by a tap. A failed
  // ASSERT leaves this helper but not the test that called it.
  void feed(ItemName name, uint32_t amount) {
    ASSERT_TRUE(benchWindow().SendTapped(carry(name, amount)));
    frame();
  }
  static uint32_t inGrid(ItemName name) { return benchWindow().mainItemsCollection->GetItemCount(id(name)); }
  static uint32_t made(ItemName name) { return benchWindow().storeRewardUIItemsInCollection->GetItemCount(id(name)); }

  // Among the blueprints, or at the open desk.
  static CraftingWindowStandard& blueprints() { return *CraftingWindowStandard::Instance; }
  // A desk has no tabs to go through, so the loop gets an empty list there. Elsewhere the tab that
  // holds the blueprint is clicked before its cell is looked up.
  void choose(const Blueprint& blueprint) {
    for (const auto& tab :
         blueprints().craftTable ? decltype(blueprints().craftingCategories)() : blueprints().craftingCategories) {
      if (std::ranges::count(tab->blueprints, &blueprint)) blueprints().OnCategoryButtonClicked(*tab);
    }
    auto* cell = blueprints().cellOf(blueprint);
    if (!cell) throw std::runtime_error(blueprint.name() + " is not listed");
    cell->button->tap();
  }
  // Compares addresses, so an equal copy of the listed item is not found.
  void choose(const Item& thing) {
    for (auto* cell : blueprints().object().findAllBelow<Framework::Inventory::UI::InventoryCraftingBlueprintUI>()) {
      if (cell->item == &thing) return cell->button->tap();
    }
    throw std::runtime_error(thing.name() + " is not listed");
  }
  static bool isOffered(const Button* button) { return button->object().active() && button->interactive(); }

 private:
  // Counts the pieces set up so far. It keeps its value through stayAway, so later pieces do not
  // land on earlier ones.
  int placed_ = 0;
};
