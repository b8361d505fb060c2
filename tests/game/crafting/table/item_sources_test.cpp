#include "game/crafting/table/item_sources.h"

#include <set>

#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/items/item_shape.h"
#include "game/ui/popups/tips_parts.h"
#include "tests/game_test.h"

namespace {

using Corvane::Inventory::Blueprint;
using Corvane::Inventory::ItemSource;

using ItemSourcesTest = GameTest;

std::string textsBelow(std::initializer_list<const char*> folders) {
  std::string all;
  for (const char* folder : folders) {
    for (const std::string& file : ContentStore::current().files(folder)) all += loadText(file).value();
  }
  return all;
}

TEST_F(ItemSourcesTest, NoHintSendsThePlayerToWhatIsNowhere) {
  const std::string places = textsBelow({"scenes", "templates/Spawns", "templates/Places"});
  const std::string holders = textsBelow({"templates/World", "templates/Enemies", "scenes"});
  for (const ItemSource& source : readTable<std::vector<ItemSource>>("inventory/sources")) {
    EXPECT_TRUE(localisation().find("Inventory/WhereToFind/" + source.name)) << source.name;
    for (const std::string& thing : source.templates) EXPECT_NE(places.find('"' + thing), std::string::npos) << thing;
    for (const std::string& table : source.loot) EXPECT_NE(holders.find('"' + table + '"'), std::string::npos) << table;
  }
}

// Begins with what lies about, and makes whatever can be made of that, on the benches that can be had by then.
TEST_F(ItemSourcesTest, AllThatRecipesNeedCanBeFoundOrMade) {
  const auto& database = *ItemManager::database();
  std::set<const InventoryItemBase*> had;
  for (const InventoryItemBase* item : database.items) {
    if (item && !Corvane::Inventory::sourcesOf(*item).empty()) had.insert(item);
  }
  std::set<const CraftingCategory*> usable;
  for (const CraftingCategory* category : database.craftingCategories) {
    const auto id = static_cast<BlueprintCategory>(category->ID);
    if (id <= BlueprintCategory::Building || id == BlueprintCategory::HomeFurniture) usable.insert(category);
  }

  std::set<std::string> lacking;
  for (size_t before = 0; std::exchange(before, had.size()) != had.size();) {
    lacking.clear();
    for (const CraftingCategory* category : std::set(usable)) {
      for (const Blueprint* recipe : category->blueprints) {
        bool hasAll = true;
        for (const auto& row : recipe->requiredItems) {
          if (had.contains(row.item)) continue;
          hasAll = false;
          lacking.insert(textOf(static_cast<ItemName>(row.item->ID())));
        }
        const InventoryItemBase& product = Corvane::Inventory::productOf(*recipe);
        if (!hasAll || !had.insert(&product).second || !ItemShape::isGiven(product)) continue;
        if (const auto* bench = ItemShape::of(product).find<CraftingLayout>()) usable.insert(bench->craftingCategory());
      }
    }
  }
  EXPECT_EQ(lacking, std::set<std::string>());

  // The rare parts of the big repairs lie in certain places, which their tips name.
  const auto* tips = loadAsset<TipsPartsConfig>("tips/parts");
  for (const Blueprint* repair :
       database.craftingCategories[static_cast<size_t>(BlueprintCategory::Repair)]->blueprints) {
    for (const auto& [part, amount] : repair->requiredItems) {
      const bool isPlaced =
          std::ranges::count(tips->LocationOfItemsList, "Item_" + toText(part->ID()), &TipsFindParts::ItemID);
      EXPECT_TRUE(had.contains(part) || isPlaced) << part->name();
    }
  }
}

}  // namespace
