/*
 * Checks that things outlast a restart, whether they are carried, worn, stolen, or lying in boxes,
 * benches and shelves. A test either plays on through playAgain(), or calls restart() and then
 * begin(), and may put stored text in place between the two games. Such text holds records like
 * ID=48&index=2&amount=5, separated by semicolons, which lets a test plant damaged or unsuitable
 * ones. Afterwards it looks at the new objects or at the saved data itself.
 */
#include <gmock/gmock.h>

#include "game/core/game_manager.h"
#include "game/core/place_saving/i_saveable.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/crafting/benches/crafting_layout_trigger.h"
#include "game/events/theft/loot_collection.h"
#include "game/inventory/collections/player_prefs_collection_saver_loader.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/windows/box_ui.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/loot_generators.h"
#include "tests/game/inventory/survivor.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum ItemName;

class SavedItemsTest : public SurvivorTest {
 protected:
  // Names the stacks in the order of AllItems(), as in "5 Wood, 1 Bananas". Slots do not appear in
  // it, so tests that care about the place ask itemAt() as well.
  static std::string carried(const ItemCollectionBase& collection) {
    std::string text;
    for (const auto& item : collection.AllItems()) {
      text += (text.empty() ? "" : ", ") + std::to_string(item->currentStackSize) + " " + item->name();
    }
    return text;
  }

  // LoadBuiltObject() ties the box to its name, so calling this again with the same name after a
  // restart brings back the contents saved under it.
  static BoxTrigger& builtBox(const std::string& name) {
    Object& object = createObject("Box");
    auto& box = object.add<BoxTrigger>();
    object.add<ObjectSaverLoader>().LoadBuiltObject(name);
    return box;
  }
};

TEST_F(SavedItemsTest, SurvivorHasEverythingBackAfterARestart) {
  Item* pistol = make(Weapons_Pistol);
  pistol->SetDurability(17);
  pistol->repair = 1;
  pistol->AddWeaponModification(WeaponModification::Silencer);
  bag->SetItem(4, pistol);
  Inventory::AddItem(make(Resources_Wood, 7));
  pockets->SetItem(2, make(Heal_Bandages, 3));
  bag->AddItem(make(Clothes_RegularBackpack));
  bag->Find(static_cast<uint32_t>(Clothes_RegularBackpack))->Use();
  frame();
  // Pistol and wood already lie in the bag, so only 18 of these 20 bats get in and the bag holds
  // 20 stacks.
  for (int more = 0; more < 20; ++more) Inventory::AddItem(make(Weapons_Bat));
  const std::string before = carried(*bag);
  EXPECT_EQ(bag->AllItems().size(), 20u);

  playAgain();
  EXPECT_THAT(before, HasSubstr("7 Wood"));
  // Only the lengths are compared, so this line does not require the stacks to come back in the
  // same order.
  EXPECT_EQ(carried(*bag).size(), before.size());
  EXPECT_EQ(carried(*pockets), "3 Bandages");
  EXPECT_TRUE(pockets->itemAt(2));
  const Item* again = Inventory::FindItemInventory(Weapons_Pistol);
  EXPECT_EQ(ItemRecord::of(again, 4).text(), "ID=149&index=4&amount=1&durability=17&repair=1&weaponMods=4");
  EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Bag, 0));
}

// The game starts, the rest is there, and the text is kept for whoever can still read it.
TEST_F(SavedItemsTest, WhatWasWornAndFindsNoPlaceLiesInTheBag) {
  const ItemRecord cap{.ID = static_cast<int>(Clothes_BaseballCap), .amount = 1};
  // Both caps are stored as worn, but only one can be. The second one has to turn up in the bag.
  restart([&] { storedSettings().setText("Collection_Character", cap.text() + ";" + cap.text()); });
  begin();
  EXPECT_EQ(character->AllItems().size(), 1u);
  EXPECT_EQ(bag->GetItemCount(static_cast<uint32_t>(Clothes_BaseballCap)), 1u);
}

// Older games let anything into it.
TEST_F(SavedItemsTest, WhatIsNoMedicineLeavesTheMedicinePocketForAnother) {
  // The wood is stored for pocket 2, which takes medicine only, so it has to move to another
  // pocket. Below, three pistols meet the two pockets open to them, and the third goes into the
  // bag.
  restart([] { storedSettings().setText("Collection_Skillbar", "ID=48&index=2&amount=5"); });
  begin();
  EXPECT_EQ(carried(*pockets), "5 Wood");
  EXPECT_FALSE(pockets->itemAt(2));

  restart([] {
    storedSettings().setText("Collection_Skillbar", "ID=149&amount=1;ID=149&index=1&amount=1;ID=149&index=2&amount=1");
  });
  begin();
  EXPECT_EQ(carried(*pockets), "1 Pistol, 1 Pistol");
  EXPECT_EQ(carried(*bag), "1 Pistol");
}

// The readable wood must come through although its neighbours are a malformed ID, an unknown one,
// an amount of 0 and empty records. A second start must change nothing more, and the malformed
// text is kept under a key of its own.
TEST_F(SavedItemsTest, OneBrokenRecordCostsNothingElse) {
  restart([] {
    storedSettings().setText("Collection_Inventory", "ID=48&amount=5;ID=x&amount=2;ID=99999&amount=1;ID=0&amount=0;;");
  });
  begin();
  EXPECT_EQ(carried(*bag), "5 Wood, 1 Bananas");
  playAgain();
  EXPECT_EQ(carried(*bag), "5 Wood, 1 Bananas");
  EXPECT_THAT(PlayerPrefsExtend::GetString("Collection_Inventory.unreadable1"), HasSubstr("ID=x"));
}

// The wood has to leave the worn things for good: after the second start it lies in the bag once
// and no longer among the clothes.
TEST_F(SavedItemsTest, WhatCannotBeWornAnyMoreLiesInTheBag) {
  restart([] { storedSettings().setText("Collection_Character", "ID=48&amount=5"); });
  begin();
  playAgain();
  EXPECT_EQ(carried(*character), "");
  EXPECT_EQ(carried(*bag), "5 Wood");
}

TEST_F(SavedItemsTest, AnUnreadableThingKeptAfterADeathStopsNoSaving) {
  // The flag is on while begin() hands out what was kept for after a death, and off again before
  // playAgain(), which is then an ordinary start. The malformed record must not keep the bandages
  // from being saved.
  GameManager::SetDoRestartHeroAfterDeath(true);
  restart([] { storedSettings().setText("UniqueQuestItemAfterDeath", "ID=x;ID=48&amount=1"); });
  begin();
  GameManager::SetDoRestartHeroAfterDeath(false);
  Inventory::AddItem(make(Heal_Bandages, 3));
  playAgain();
  EXPECT_EQ(carried(*bag), "1 Wood, 3 Bandages");
  EXPECT_TRUE(storedSettings().has("UniqueQuestItemAfterDeath.unreadable1"));
}

TEST_F(SavedItemsTest, DeadSurvivorKeepsHisQuestItemsOnce) {
  bag->SetItem(0, make(Resources_KeyCard));
  bag->SetItem(1, make(Resources_Wood, 5));
  GameManager::SetDoRestartHeroAfterDeath(true);
  for (int again = 0; again < 3; ++again) {
    // Goes through a copy, so that the loop stays valid if saving changes the list of loaders.
    // Saving three times must still keep only one key card.
    for (const auto& saver : std::vector(ObjectSaverLoader::loaders)) saver->Save(false);
  }
  // Without the ordinary bag the key card can only come from what was kept after the death. The
  // wood is no quest item and stays lost.
  PlayerPrefsExtend::DeleteKey("Collection_Inventory");
  restart();
  begin();
  EXPECT_EQ(carried(*bag), "1 Key Card");
  playAgain();
  EXPECT_EQ(carried(*bag), "1 Key Card");
}

TEST_F(SavedItemsTest, BoxAtHomeIsReadAndRobbedWithoutBeingThere) {
  BoxTrigger& box = builtBox("Box 17");
  box.AddItem(static_cast<uint32_t>(Resources_Wood), 9, 0);
  box.AddItem(static_cast<uint32_t>(Weapons_Bat), 1, 30);
  box.ChangedBoxCollection();
  box.object().find<ObjectSaverLoader>()->Save(false);

  restart();
  begin();
  const int wood = static_cast<int>(Resources_Wood);
  // The call names the amount it expects to find, 9, and the amount to take, 4. That leaves 5, so
  // the same call fails the second time because no stack of 9 is there any more.
  EXPECT_TRUE(ObjectSaverLoader::CutItemFromSaved("Box 17", wood, 9, 4, true));
  EXPECT_FALSE(ObjectSaverLoader::CutItemFromSaved("Box 17", wood, 9, 4, true));
  const auto saved = ObjectSaverLoader::GetSaved("Box 17", true);
  ASSERT_EQ(saved.size(), 2u);
  EXPECT_EQ(saved[0].amount, 5u);
  EXPECT_EQ(saved[1].durability, 30);

  const BoxTrigger& again = builtBox("Box 17");
  EXPECT_TRUE(again.ExistItem(static_cast<uint32_t>(Weapons_Bat)));
  EXPECT_EQ(again.uniqueName(), "Box 17");
}

TEST_F(SavedItemsTest, ChestOfAPlaceIsNotFilledAgain) {
  // Places the same template each time, always with 3 bananas in it. On the second arrival the
  // saved contents must win: the wood is there and the bananas do not come back.
  const auto arrive = [&]() -> BoxTrigger& {
    content("templates/Cache.json",
            R"({ "BoxTrigger": { "uniqueName": "cache", "contents": [ { "item": "Food_Bananas", "amount": 3 } ] },
                                         "ObjectSaverLoader": {} })");
    BoxTrigger& chest = *place<BoxTrigger>("Cache");
    frame();
    return chest;
  };
  BoxTrigger& chest = arrive();
  EXPECT_TRUE(chest.ExistItem(static_cast<uint32_t>(Food_Bananas)));
  chest.DestroyItems();
  chest.AddItem(static_cast<uint32_t>(Resources_Wood), 2, 0);
  chest.ChangedBoxCollection();
  playAgain();
  const BoxTrigger& again = arrive();
  EXPECT_FALSE(again.ExistItem(static_cast<uint32_t>(Food_Bananas)));
  EXPECT_TRUE(again.ExistItem(static_cast<uint32_t>(Resources_Wood)));
}

// Part of a stack goes into a chest, and the game ends before the chest is closed.
TEST_F(SavedItemsTest, NothingIsLostInAnOpenChest) {
  createObject("Box").add<BoxUI>();
  BoxTrigger& chest = builtBox("Box 3");
  frame();
  chest.OnTriggerUsed(nullptr);
  Inventory::AddItem(make(Resources_Wood, 12));
  // 5 of the 12 go into slot 2 of the open box and 7 stay in the bag. The box is never closed, so
  // both parts must be saved as they are.
  EXPECT_TRUE(bag->UnstackSlot(0, BoxUI::Instance, 2, 5));
  playAgain();
  EXPECT_EQ(carried(*bag), "7 Wood");
  const auto saved = ObjectSaverLoader::GetSaved("Box 3", true);
  ASSERT_EQ(saved.size(), 1u);
  EXPECT_EQ(saved[0].amount, 5u);
}

TEST_F(SavedItemsTest, BenchHasItsThingsOnceAndWhereTheyLay) {
  const auto bench = [&] {
    Object& object = createObject("Bonfire");
    auto& trigger = object.add<CraftingLayoutTrigger>();
    trigger.SetUniqueName("Bonfire 1");
    trigger.craftingItemsCollection = &object.add<ItemCollectionBase>();
    trigger.craftingItemsCollection->AddSlots(9);
    object.add<ObjectSaverLoader>();
    frame();
    return trigger.craftingItemsCollection.get();
  };
  bench()->SetItem(4, make(Food_RawMeat, 3));
  // The second night saves what the first one loaded, so meat that was doubled or moved on loading
  // would show here.
  for (int night = 0; night < 2; ++night) {
    playAgain();
    const ItemCollectionBase* grid = bench();
    EXPECT_EQ(carried(*grid), "3 Raw Meat");
    EXPECT_TRUE(grid->itemAt(4));
  }
}

// A wreck by the road has one name for ever.
TEST_F(SavedItemsTest, BoxThatIsRestoredKeepsItsName) {
  builtBox("Wreck").AddItem(static_cast<uint32_t>(Resources_Wood), 4, 0);
  frame();
  // Saving in this way must leave the box its name, or the box built as "Wreck" after the restart
  // would not find the wood.
  for (const auto& saver : std::vector(ObjectSaverLoader::loaders)) saver->Save(true);
  restart();
  begin();
  EXPECT_TRUE(builtBox("Wreck").ExistItem(static_cast<uint32_t>(Resources_Wood)));
}

TEST_F(SavedItemsTest, StolenThingsCanBeFoundAgain) {
  LootCollection stolen;
  stolen.stolenItems.push_back({.ID = static_cast<int>(Weapons_Pistol),
                                .name = "Pistol",
                                .amount = 1,
                                .durability = 40,
                                .weaponModsList = {WeaponModification::Silencer}});
  stolen.stolenItems.push_back({.ID = static_cast<int>(Resources_Wood), .name = "Wood", .amount = 6});
  stolen.Save("EventStolenLootCollection");
  restart();
  begin();
  Object& object = createObject("Hideout");
  const auto& chest = object.add<BoxTrigger>();
  // The generator sits on the same object as the box and fills it from the stolen things saved
  // above, with durability and modifications kept.
  object.add<Corvane::Inventory::InventoryItemLootCollectionGenerator>().GenerateLoot();
  ASSERT_EQ(chest.items().size(), 2u);
  EXPECT_EQ(ItemRecord::of(chest.items()[0], 0).text(), "ID=149&index=0&amount=1&durability=40&repair=0&weaponMods=4");
  EXPECT_EQ(chest.items()[1]->currentStackSize, 6u);
}

TEST_F(SavedItemsTest, CollectionsOfNobodyAreKeptByTheirName) {
  const auto shelf = [] {
    // Name, size and saver are all in place before the object is switched on.
    Object& object = createObject("Shelf");
    object.setActive(false);
    auto& collection = object.add<ItemCollectionBase>();
    collection.collectionName = "Old Shelf";
    collection._initialCollectionSize = 4;
    object.add<Framework::Inventory::PlayerPrefsCollectionSaverLoader>();
    object.setActive(true);
    return &collection;
  };
  auto* before = shelf();
  frame();
  before->SetItem(2, make(Resources_Wood, 6));
  restart();
  begin();
  // The key carries the collection's name in small letters with an underscore for the space: "Old
  // Shelf" becomes old_shelf.
  EXPECT_TRUE(PlayerPrefsExtend::HasKey("FrameworkInventory_Collection_old_shelf"));
  const auto* after = shelf();
  frame();
  ASSERT_TRUE(after->itemAt(2));
  EXPECT_EQ(after->itemAt(2)->currentStackSize, 6u);
}

// All boxes are given the same name, and each saver must still make a different key from it. The
// set drops duplicates, so a single clash would leave fewer than 300.
TEST_F(SavedItemsTest, EveryBuiltBoxHasAKeyOfItsOwn) {
  std::set<std::string> names;
  for (int built = 0; built < 300; ++built) {
    Object& object = createObject("Box");
    object.add<BoxTrigger>().SetUniqueName("Box");
    auto& saver = object.add<ObjectSaverLoader>();
    saver.SetUniqueName();
    names.insert(saver.saveName());
  }
  EXPECT_EQ(names.size(), 300u);
}

TEST_F(SavedItemsTest, LocationRestoresABoxWithAllThatWasInIt) {
  BoxTrigger& box = createObject("Crate").add<BoxTrigger>();
  box.BoxSize = 2;
  // Four pistols go into a box whose BoxSize is 2, and none may be lost in the copy. Their
  // durabilities run from 1 to 4, so the 3 found at position 2 also shows that the order was kept.
  for (int more = 0; more < 4; ++more) box.AddItem(static_cast<uint32_t>(Weapons_Pistol), 1, more + 1);
  box.items()[3]->AddWeaponModification(WeaponModification::Stock);
  BoxTrigger& copy = createObject("Crate").add<BoxTrigger>();
  copy.BoxSize = 2;
  ExtendsBoxTrigger::FillItems(copy, ExtendsBoxTrigger::CreateSaveItemsFrom(box));
  ASSERT_EQ(copy.items().size(), 4u);
  EXPECT_EQ(copy.items()[2]->durability(), 3);
  EXPECT_THAT(copy.items()[3]->InstalledWeaponModifications(), ElementsAre(WeaponModification::Stock));
}

}  // namespace
