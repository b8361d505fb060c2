/*
 * Goes through the item database and the crafting categories and checks that the content agrees
 * with itself. Items are looked up by name and their texts in two languages, blueprints are
 * compared with their own layouts, and dishes with the food that goes into them. The tests work on
 * the loaded records directly, without using any item, and a failure prints the item, term or
 * recipe concerned.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "engine/localisation/localisation.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "tests/game/inventory/survivor.h"

namespace {

class ItemContentTest : public GameTest {};

// Whatever refers to something that is not there is a fault, and the fixture fails.
TEST_F(ItemContentTest, EveryItemIsThereAndCanBeReadAbout) {
  localisation().addSource("texts");
  for (const std::string language : {"English", "Русский"}) {
    localisation().setLanguage(language);
    for (const ItemName name : membersOf<ItemName>()) {
      const auto* item = ItemManager::database()->item(name);
      // The item is dereferenced below, so a missing one has to end the test here.
      ASSERT_TRUE(item) << textOf(name);
      EXPECT_TRUE(item->category && item->rarity) << item->name();
      for (const std::string& term : {item->nameKeyLocalize(), item->descriptionKeyLocalize()})
        EXPECT_TRUE(localisation().find(term, language)) << term << " of " << item->name();
    }
  }
}

TEST_F(ItemContentTest, EveryBlueprintCanBeMadeAndIsKnownByItsOwnNumber) {
  std::set<int> numbers;
  size_t count = 0;
  for (const auto* category : ItemManager::database()->craftingCategories) {
    const std::string term = "Inventory/CraftingCategory/" + category->name;
    EXPECT_TRUE(category->blueprints.empty() || localisation().find(term)) << term;
    for (const CraftingBlueprint* blueprint : category->blueprints) {
      ++count;
      // The set outlives the category loop, so a number may not come back in another category
      // either.
      EXPECT_TRUE(numbers.insert(blueprint->_ID).second) << blueprint->_ID << " " << blueprint->Asset::name();
      EXPECT_FALSE(blueprint->requiredItems.empty()) << blueprint->Asset::name();
      uint32_t cells = 0, laid = 0, needed = 0;
      for (const auto& row : blueprint->blueprintLayouts.front().rows) {
        // Empty cells count towards the grid size but add nothing to what is laid: two rows of
        // three with four pieces in them give 6 cells and 4 laid.
        for (const auto& cell : row.columns) ++cells, laid += static_cast<uint32_t>(cell.amount);
      }
      for (const auto& row : blueprint->requiredItems) needed += row.amount;
      EXPECT_EQ(laid, needed) << blueprint->Asset::name();
      EXPECT_LE(cells, category->rows * category->cols) << blueprint->Asset::name();
    }
  }
  // Without a lower bound the loops above would pass on an empty database.
  EXPECT_GE(count, 120u);
}

// Whoever builds a kitchen must not get less out of it than a campfire makes of the same things, one by one.
TEST_F(ItemContentTest, ADishIsWorthMoreThanItsPartsByThemselves) {
  using enum BlueprintCategory;
  const auto benefit = [](const InventoryItemBase& item) {
    const auto stat = [&](const char* name) { return Framework::Inventory::statValue(item.stats, name); };
    return stat("HP") + stat("Hunger") + 0.7f * stat("Water");
  };
  // The enumerator serves as the index, so craftingCategories must stand in the order of
  // BlueprintCategory.
  const auto recipes = [](BlueprintCategory category) -> const auto& {
    return ItemManager::database()->craftingCategories[static_cast<size_t>(category)]->blueprints;
  };
  const auto isFood = [&](const auto& row) { return benefit(*row.item) != 0; };

  std::map<std::string, float> alone;
  // Harmful food starts at 0, or it would lower the sum of the parts and let a poor dish pass.
  for (const auto* item : ItemManager::database()->items) alone[item->name()] = std::max(benefit(*item), 0.f);
  for (const CraftingBlueprint* recipe : recipes(Bonfire)) {
    const auto part = std::ranges::find_if(recipe->requiredItems, isFood);
    if (recipe->requiredItems.size() != 2 || part == recipe->requiredItems.end()) continue;  // itself and the wood
    const auto& made = recipe->resultItems.front();
    float& best = alone[part->item->name()];
    // The worth is counted for one raw piece: two pieces that make one meal of 30 are worth 15
    // apiece, unless eating them raw gives more.
    best = std::max(best, benefit(*made.item) * static_cast<float>(made.amount) / static_cast<float>(part->amount));
  }

  for (const BlueprintCategory kitchen : {Bonfire, BonfireWithABarrel, Stove, Juicer, MeatDryer, Food}) {
    for (const CraftingBlueprint* recipe : recipes(kitchen)) {
      float parts = 0;
      for (const auto& row : recipe->requiredItems) parts += alone[row.item->name()] * static_cast<float>(row.amount);
      const auto& made = recipe->resultItems.front();
      const float dish = benefit(*made.item) * static_cast<float>(made.amount);
      EXPECT_TRUE(dish <= 0 || dish >= parts) << recipe->Asset::name() << ": " << dish << " of " << parts;
    }
  }
}

}  // namespace
