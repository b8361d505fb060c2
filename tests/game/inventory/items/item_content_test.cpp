#include <gmock/gmock.h>

#include <set>

#include "engine/localisation/localisation.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "tests/game/inventory/survivor.h"

namespace {

class ItemContentTest : public GameTest {};

// Whatever refers to something that is not there is a fault, and the fixture fails.
TEST_F(ItemContentTest, EveryItemIsThereAndCanBeReadAbout) {
  const auto& items = ItemManager::database()->items;
  localisation().addSource("texts");
  EXPECT_EQ(items.size(), membersOf<ItemName>().size());
  for (const std::string language : {"English", "Русский"}) {
    localisation().setLanguage(language);
    for (const auto* item : items) {
      ASSERT_TRUE(item);
      EXPECT_TRUE(item->category && item->rarity) << item->name();
      EXPECT_TRUE(localisation().find(item->nameKeyLocalize(), language)) << item->name();
      EXPECT_NE(item->description(), "") << item->name();
    }
  }
}

TEST_F(ItemContentTest, EveryBlueprintCanBeMadeAndIsKnownByItsOwnNumber) {
  std::set<int> numbers;
  size_t count = 0;
  for (const auto* category : ItemManager::database()->craftingCategories) {
    for (const CraftingBlueprint* blueprint : category->blueprints) {
      ++count;
      EXPECT_TRUE(numbers.insert(blueprint->_ID).second) << blueprint->_ID << " " << blueprint->Asset::name();
      EXPECT_FALSE(blueprint->requiredItems.empty()) << blueprint->Asset::name();
      uint32_t cells = 0, laid = 0, needed = 0;
      for (const auto& row : blueprint->blueprintLayouts.front().rows) {
        for (const auto& cell : row.columns) ++cells, laid += static_cast<uint32_t>(cell.amount);
      }
      for (const auto& row : blueprint->requiredItems) needed += row.amount;
      EXPECT_EQ(laid, needed) << blueprint->Asset::name();
      EXPECT_LE(cells, category->rows * category->cols) << blueprint->Asset::name();
    }
  }
  EXPECT_GE(count, 120u);
}

}  // namespace
