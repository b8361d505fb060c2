#include "tests/game/crafting/workshop_test.h"

namespace {

// A harpoon, a drink and the bench that makes it, which no source names.
class NewThingsTest : public WorkshopTest {
 protected:
  NewThingsTest() {
    content("items/new.json", R"({ "items": {
      "Weapons_Harpoon": { "number": 4000, "class": "EquippableInventoryItem", "category": "Weapons", "equipmentType": "Weapon" },
      "Food_BirchSap": { "number": 4001, "class": "ConsumableInventoryItem", "category": "Food", "maxStackSize": 20 },
      "Furniture_SapPress": { "number": 4002, "category": "Furniture" } },
      "shapes": { "Furniture_SapPress": {
        "template": "Benches/Bench", "CraftingLayout": { "_craftingCategory": "SapPress", "_uniqueName": "SapPress" } } } })");
    content("blueprints/new.json", R"({
      "Furniture": { "blueprints": { "Furniture_SapPress": { "needs": { "Resources_Wood": 1 }, "constructionType": "Furniture" } } },
      "SapPress": { "number": 50, "blueprints": {
        "Food_BirchSap": { "needs": { "Resources_Branch": 1, "Trash_EmptyBottle": 1 }, "craftingTimeDuration": 10 } } } })");
    stayAway(0);
  }

  static ItemName named(const char* name) { return parseEnum<ItemName>(name).value(); }
};

TEST_F(NewThingsTest, AreCarriedBuiltAndMadeLikeAllOthers) {
  carry(named("Weapons_Harpoon"));
  use(setUp(named("Furniture_SapPress")));
  feed(Resources_Branch, 3);
  feed(Trash_EmptyBottle, 2);
  stayAway(60);
  EXPECT_EQ(inBag(named("Weapons_Harpoon")), 1u);
  use(standing(named("Furniture_SapPress")));
  EXPECT_EQ(made(named("Food_BirchSap")), 2u);
}

}  // namespace
