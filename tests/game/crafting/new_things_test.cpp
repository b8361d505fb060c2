/*
 * Adds items and a bench through JSON alone and takes them through the bag, building and crafting,
 * to show that a new thing needs no code of its own.
 */
#include "tests/game/crafting/workshop_test.h"

namespace {

// A weapon, a drink and the bench that makes it, which no source names.
class NewThingsTest : public WorkshopTest {
 protected:
  NewThingsTest() {
    content("items/new.json", R"({ "items": {
      "Weapons_OfATest": { "number": 4000, "class": "EquippableInventoryItem", "category": "Weapons", "equipmentType": "Weapon" },
      "Food_OfATest": { "number": 4001, "class": "ConsumableInventoryItem", "category": "Food", "maxStackSize": 20 },
      "Furniture_OfATest": { "number": 4002, "category": "Furniture" } },
      "shapes": { "Furniture_OfATest": {
        "template": "Benches/Bench", "CraftingLayout": { "_craftingCategory": "OfATest", "_uniqueName": "OfATest" } } } })");
    content("blueprints/new.json", R"({
      "Furniture": { "blueprints": { "Furniture_OfATest": { "needs": { "Resources_Wood": 1 }, "constructionType": "Furniture" } } },
      "OfATest": { "number": 50, "isBench": true, "blueprints": {
        "Food_OfATest": { "needs": { "Resources_Branch": 1, "Trash_EmptyBottle": 1 }, "craftingTimeDuration": 10 } } } })");
    // The content is registered first, so that the game that goes on from here already knows it.
    stayAway(0);
  }

  // The enum has no enumerators for these, so they are found by their text.
  static ItemName named(const char* name) { return parseEnum<ItemName>(name).value(); }
};

TEST_F(NewThingsTest, AreCarriedBuiltAndMadeLikeAllOthers) {
  carry(named("Weapons_OfATest"));
  use(setUp(named("Furniture_OfATest")));
  feed(Resources_Branch, 3);
  feed(Trash_EmptyBottle, 2);
  // A drink takes one branch, one bottle and ten seconds. The two bottles are used up after 20 of
  // the 60 seconds, so the third branch makes nothing.
  stayAway(60);
  EXPECT_EQ(inBag(named("Weapons_OfATest")), 1u);
  use(standing(named("Furniture_OfATest")));
  EXPECT_EQ(made(named("Food_OfATest")), 2u);
}

}  // namespace
