/*
 * Uses items the way the game does and checks what becomes of the player's stats, the bag, prices,
 * weapons and loot. Most tests put an item into the bag, call Use and read the result: 1 stands
 * for a use that worked, a negative number for a refusal that leaves the item where it was. Tests
 * that need other content or a later hour call restart, make their changes and then begin, so that
 * the new run starts with them. Managers are created by the tests that need them.
 */
#include <gmock/gmock.h>

#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/share_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/currency_inventory_item.h"
#include "game/inventory/items/inventory_item_utility.h"
#include "game/inventory/items/item_pouch_inventory_item.h"
#include "game/inventory/survivor/hp_manager.h"
#include "game/locations/loot_generator_settings.h"
#include "game/world/boxes/loot_generators.h"
#include "tests/game/inventory/survivor.h"

namespace {

using enum ItemName;

class ItemUseTest : public SurvivorTest {
 protected:
  // Both lookups are dereferenced unchecked, so the name must be that of a stat which the player
  // has.
  IStat& stat(const std::string& name) { return *player->stats().Get(ItemManager::database()->stat(name)); }
  void set(const std::string& name, float value) { stat(name).SetCurrentValueRaw(value, true); }
  float value(const std::string& name) { return stat(name).currentValue(); }

  // Puts some into the bag and uses one.
  int use(ItemName kind, uint32_t amount = 1) {
    Inventory::AddItem(make(kind, amount));
    // The item is looked up by kind instead of being used through the pointer just made, so the
    // test works on what the bag really holds.
    return Inventory::FindItemInventory(kind)->Use();
  }
};

TEST_F(ItemUseTest, PerksMakeFoodBetterForTheMomentOnly) {
  struct Case {
    ItemName item;
    std::vector<std::pair<std::string, float>> perks;
    std::string changed;
    float by;
  };
  // The water rows show a strength of 20 as a fifth more, 30 becoming 36. The two rows of raw meat
  // differ in the perk alone: HP goes from 10 to 6 without it and to 14 with it.
  const Case cases[] = {
      {Food_WaterBottle, {}, "Water", 30},
      {Food_WaterBottle, {{"zaderadePerk_DrinkEfficiency", 20}}, "Water", 36},
      {Food_Bananas, {{"zaderadePerk_FruitsEfficiency", 5}}, "HP", 7},
      {Food_CannedFish,
       {{"zaderadePerk_CannedFoodEfficiencyIncrease", 10}, {"zaderadePerk_HungerRecovery", 50}},
       "Hunger",
       40},
      {Food_RawMeat, {}, "HP", -4},
      {Food_RawMeat, {{"zaderadePerk_FreshMeatHealthRecovery", 1}}, "HP", 4},
      {Food_Sandwich, {{"zaderadePerk_HungerRecovery", 50}}, "Hunger", 48},
  };
  for (const Case& one : cases) {
    for (const auto& [perk, strength] : one.perks) set(perk, strength);
    set(one.changed, 10);
    EXPECT_EQ(use(one.item), 1) << textOf(one.item);
    EXPECT_FLOAT_EQ(value(one.changed), 10 + one.by) << textOf(one.item);
    // All cases share one player, so a perk left standing would change the food of the cases after
    // it.
    for (const auto& [perk, strength] : one.perks) set(perk, 0);
    set(one.changed, 10);
    use(one.item);
  }
}

TEST_F(ItemUseTest, EmptyBottleStays) {
  // One of the two bottles is drunk, which should leave one full and one empty.
  EXPECT_EQ(use(Food_WaterBottle, 2), 1);
  frame();
  EXPECT_EQ(Inventory::GetItemCount(Food_WaterBottle, false), 1u);
  EXPECT_EQ(Inventory::GetItemCount(Trash_EmptyBottle, false), 1u);
}

TEST_F(ItemUseTest, ANewDrinkIsOneByItsRecordAlone) {
  // The record has to be in place before begin, so the run is stopped first and the content is
  // written in between.
  restart();
  content("items/spring.json", R"({ "items": { "Food_SpringWater": { "number": 5000, "class": "ConsumableInventoryItem",
    "category": "Food", "fare": "Drink", "leaves": "Trash_EmptyBottle", "stats": { "Water": 20 } } } })");
  begin();
  set("zaderadePerk_DrinkEfficiency", 50);
  set("Water", 10);
  EXPECT_EQ(use(*parseEnum<ItemName>("Food_SpringWater")), 1);
  // The perk of 50 makes 30 of the record's 20, on top of the 10 that were there.
  EXPECT_FLOAT_EQ(value("Water"), 40);
  EXPECT_EQ(Inventory::GetItemCount(Trash_EmptyBottle, false), 1u);
}

TEST_F(ItemUseTest, BlueprintIsLearnedFromEnoughSheets) {
  createObject("GameManager").add<GameManager>();
  frame();
  EXPECT_LT(use(Resources_FireSwordBlueprint, 2), 0);
  EXPECT_EQ(Inventory::GetItemCount(Resources_FireSwordBlueprint, false), 2u);
  // The two sheets refused above are still in the bag, so there are four now. One is left
  // afterwards, which means that learning takes three.
  EXPECT_EQ(use(Resources_FireSwordBlueprint, 2), 1);
  EXPECT_EQ(Inventory::GetItemCount(Resources_FireSwordBlueprint, false), 1u);
  // The blueprint is asked for by 1000 plus the number of the weapon, not by the number of the
  // sheets.
  EXPECT_TRUE(GameManager::Instance->WasLearnedFoundingBlueprint(1000 + static_cast<int>(Weapons_FireSword)));
}

TEST_F(ItemUseTest, MedicineGoesOnWorkingAfterARestart) {
  createObject("HPManager").add<HPManager>();
  frame();
  set("HP", 10);
  // 30 points over 10 seconds come as 3 a second. They come in whole steps: 4.5 seconds give four
  // of them, 10 + 12 = 22, and not 23.5.
  HPManager::Instance->StartHealthRegenerator(23, 30, 10);
  HPManager::Instance->StartEnergyRegenerator(24, 50, 300);
  advance(4.5);
  EXPECT_FLOAT_EQ(value("HP"), 22);
  HPManager::Instance->Save();

  restart();
  // The wall clock is moved while no run is going on, so that two minutes have passed for the
  // effects when the next run begins.
  run().clock.setWall(run().clock.wall() + std::chrono::seconds(120));
  begin();
  set("HP", 10);
  set("Energy", 0);
  // The stats are set before the manager exists, because it pays out what fell due in the
  // meantime, and a later set would wipe that out.
  createObject("HPManager").add<HPManager>();
  advance(20);
  // 12 of the 30 points were given before the save, so 18 are left for the new 10.
  EXPECT_FLOAT_EQ(value("HP"), 28);
  EXPECT_NEAR(value("Energy"), 20, 1);
  // The health effect of 10 seconds is over. The energy effect has had 4.5, 120 and 20 seconds,
  // less than half of its 300, and goes on.
  EXPECT_FALSE(HPManager::Instance->EnableHealthRegenerator(23));
  EXPECT_TRUE(HPManager::Instance->EnableEnergyRegenerator(24));
}

TEST_F(ItemUseTest, AnEffectOfLongAgoHasGivenAllThatItHad) {
  set("Energy", 0);
  // The time is the smallest 32-bit int, so its distance from any positive time doesn't fit into
  // 32 bits. The effect must still pay its 50 in full and no more.
  PlayerPrefsExtend::SetString("EnergyRegenerators", "ID=24&energy=50&increment=5&dat=-2147483648");
  createObject("HPManager").add<HPManager>();
  frame();
  EXPECT_FLOAT_EQ(value("Energy"), 50);
}

TEST_F(ItemUseTest, PricesFollowTheKindTheStateAndTheStack) {
  struct Case {
    ItemName item;
    uint32_t amount;
    float state;
    int caps;
    int credits;
  };
  // The grenade costs 0 caps but 300 credits, so neither price can be worked out from the other.
  const Case cases[] = {
      {Food_Jerky, 3, 0.5f, 25, 200},  // 1.5 coins; food is no cheaper when it is old
      {Weapons_Bat, 1, 1, 30, 240},    // 2.5 coins
      {Weapons_Bat, 1, 0.5f, 15, 120},     {Weapons_Bat, 1, -0.5f, 0, 0},
      {Resources_EMGrenade, 1, 1, 0, 300}, {Heal_Reanimator, 1, 1, 220, 1600},
  };
  for (const Case& one : cases) {
    Item* item = make(one.item, one.amount);
    // SetDurability takes the wear and not what is left: a state of 0.5 passes half the maximum,
    // and -0.5 passes one and a half times the maximum, which makes the bat worth nothing.
    item->SetDurability(static_cast<int>(static_cast<float>(item->MaxDurability()) * (1 - one.state)));
    EXPECT_EQ(item->CapCoins(), one.caps) << textOf(one.item);
    EXPECT_EQ(item->CreditCoins(), one.credits) << textOf(one.item);
  }
}

TEST_F(ItemUseTest, AdventurersOffersChangeWhatTheShopHasAndItsPrices) {
  struct Case {
    int offer;
    int tasks;
    ItemName item;
    int caps;
    float chance;
  };
  // The finished tasks decide about the price alone: under offer 4 the bat costs 15 with three
  // tasks and 30 with none, but its chance is 70 both times. Offer 1 lowers the price and leaves
  // the chance at 5.
  const Case cases[] = {
      {1, 3, Weapons_Bat, 15, 5},     {1, 0, Weapons_Bat, 30, 5},  {4, 3, Weapons_Bat, 15, 70},  // half the price of 30
      {4, 3, Weapons_Mace, 60, 0},    {4, 0, Weapons_Bat, 30, 70}, {5, 3, Heal_Bandages, 9, 0},
      {6, 3, Weapons_Pistol, 48, 40}, {6, 3, Weapons_Mace, 60, 5},
  };
  for (const Case& one : cases) {
    PlayerPrefsExtend::SetInt("CurrentShare", one.offer);
    PlayerPrefsExtend::SetInt("CurrentShareDat", GameManager::CurrentDate());
    Object& object = createObject("Shares");
    // The object stays inactive while the manager is filled, so that it wakes with the share and
    // the saved choice already there.
    object.setActive(false);
    auto& shares = object.add<ShareManager>();
    shares.share.push_back({.ID = one.offer, .duration = 1000, .percent = 50, .weight = 40});
    // Offers below 6 name the bat with a chance of its own, 70. Offer 6 goes by the weapon
    // subtype, and the pistol gets the weight of 40 as its chance.
    if (one.offer < 6) shares.share[0].items = {{static_cast<uint32_t>(Weapons_Bat), 70}};
    shares.share[0].weapons = {static_cast<int>(WeaponSubtype::Pistol)};
    object.setActive(true);
    shares.SetCountQuest(one.tasks);
    SCOPED_TRACE(std::to_string(one.offer) + " " + textOf(one.item));
    EXPECT_EQ(make(one.item)->CapCoins(), one.caps);
    EXPECT_EQ(make(one.item)->ProbabilityCapShop(), one.chance);
    destroyNow(&object);
  }
}

TEST_F(ItemUseTest, WeaponTakesOneModificationInEachSlot) {
  Item* gun = make(Weapons_AK74);
  const int before = gun->MaxDurability();
  EXPECT_TRUE(gun->AddWeaponModification(WeaponModification::Silencer));
  // The barrel is refused because the silencer already sits in that slot, while the stock further
  // down finds its own slot free.
  EXPECT_FALSE(gun->AddWeaponModification(WeaponModification::Barrel));
  EXPECT_FALSE(gun->AddWeaponModification(WeaponModification::Silencer));
  EXPECT_FALSE(make(Weapons_Bat)->AddWeaponModification(WeaponModification::Stock));
  EXPECT_TRUE(gun->AddWeaponModification(WeaponModification::Stock));
  EXPECT_EQ(gun->MaxDurability(), before + 50);
  EXPECT_EQ(gun->CreateCopy().MaxDurability(), before + 50);
}

TEST_F(ItemUseTest, LootTableFillsAChestAndKeepsWhatWasThere) {
  // Group 2 isn't among the LootGroups, so the bat can't be drawn. Group 1 has three cells but two
  // different items, and with the wood that makes the three things expected below.
  content("loot/Chest.json", R"({ "class": "LootGeneratorSettings",
    "LootGroups": [ { "LootGroupID": 1, "LootGroupCells": [ { "CellsCount": 3 } ] } ],
    "LootItems": [ { "DatabaseItem": "Food_Bananas", "LootGroupID": 1, "StackSizeMin": 5, "StackSizeMax": 5 },
                   { "DatabaseItem": "Weapons_Pistol", "LootGroupID": 1, "DropWeight": 1, "DurabilityPercentageMin": 50,
                     "DurabilityPercentageMax": 50, "CountOfModsMin": 9, "CountOfModsMax": 9 },
                   { "DatabaseItem": "Weapons_Bat", "LootGroupID": 2 } ] })");
  Object& object = createObject("Chest");
  auto& chest = object.add<BoxTrigger>();
  auto& generator = object.add<InventoryItemPercentageLootGenerator>();
  generator.GeneratorSettings = loadAsset<LootGeneratorSettings>("loot/Chest");
  chest.AddItem(static_cast<uint32_t>(Resources_Wood), 5, 0);
  generator.GenerateLoot();
  ASSERT_EQ(chest.items().size(), 3u);  // nothing comes twice
  EXPECT_EQ(chest.items()[2]->currentStackSize, 5u);
  for (const auto& item : chest.items()) {
    if (!item->Is(Weapons_Pistol)) continue;
    EXPECT_EQ(item->durability(), 60);  // half of what it stood without modifications
    // Nine modifications are asked for, and the pistol ends up with five.
    EXPECT_EQ(item->InstalledWeaponModifications().size(), 5u);
  }
}

TEST_F(ItemUseTest, CrateThatFindsNoRoomHoldsTheSameTheNextTime) {
  Inventory::AddItem(make(Resources_SupplyCrate));
  while (Inventory::CanAddItem(*make(Weapons_Bat))) Inventory::AddItem(make(Weapons_Bat));
  Item* crate = Inventory::FindItemInventory(Resources_SupplyCrate);
  EXPECT_LT(crate->Use(), 0);
  const auto inIt = [](const Item& item) {
    std::vector<uint32_t> ids;
    for (const auto& row : dynamic_cast<const Framework::Inventory::ItemPouchInventoryItem&>(item).drawn()) {
      ids.push_back(row.item->ID());
    }
    return ids;
  };
  const auto first = inIt(*crate);
  // With a single thing the crate's own slot would be room enough and the refusal would not come
  // about.
  EXPECT_GE(first.size(), 2u);
  EXPECT_LT(crate->Use(), 0);
  // The contents are drawn once and kept, so a refused crate can't be tried again for better luck.
  EXPECT_EQ(inIt(*crate), first);
  Inventory::RemoveItem(Weapons_Bat, 5, false);
  EXPECT_EQ(crate->Use(), 1);
  for (const uint32_t id : first) EXPECT_TRUE(Inventory::FindItemInventory(id));
  EXPECT_FALSE(Inventory::FindItemInventory(Resources_SupplyCrate));
}

TEST_F(ItemUseTest, ABoxWithOneThingInItNeedsNoRoom) {
  auto* crate = dynamic_cast<Framework::Inventory::ItemPouchInventoryItem*>(make(Resources_SupplyCrate));
  crate->generateItems = false;
  crate->contents = {{ItemManager::database()->item(Food_Bananas), 3}};
  ASSERT_TRUE(Inventory::AddItem(crate));
  // The slot is noted before the use, since the crate is gone afterwards and its contents should
  // lie in its place.
  const uint32_t slot = crate->index;
  while (bag->GetEmptySlotsCount() > 0) Inventory::AddItem(make(Weapons_Bat));
  EXPECT_EQ(crate->Use(), 1);
  ASSERT_TRUE(bag->itemAt(slot));
  EXPECT_TRUE(bag->itemAt(slot)->Is(Food_Bananas));
  EXPECT_EQ(bag->itemAt(slot)->currentStackSize, 3u);
}

TEST_F(ItemUseTest, ABoxWhoseThingFindsNoRoomStaysInItsChest) {
  auto& chest = createObject("Chest").add<ItemCollectionBase>();
  chest.AddSlots(1);
  chest.canUseFromCollection = true;
  Item* sofa = make(HomeFurniture_Sofa);
  // Two columns don't fit into a chest of one slot, so even the place of the crate is too small
  // for the sofa.
  sofa->layoutSizeCols = 2;
  auto* crate = dynamic_cast<Framework::Inventory::ItemPouchInventoryItem*>(make(Resources_SupplyCrate));
  crate->generateItems = false;
  crate->contents = {{sofa, 1}};
  ASSERT_TRUE(chest.AddItem(crate));
  chest.canPutItemsInCollection = false;
  EXPECT_LT(crate->Use(), 0);
  EXPECT_EQ(chest.itemAt(0), crate);
  // Putting things in was forbidden after the crate had gone in, and a failed use must leave that
  // setting as it found it.
  EXPECT_FALSE(chest.canPutItemsInCollection);
}

// A day of the survivor, with a night between.
TEST_F(ItemUseTest, SurvivorLootsEatsCraftsWearsBreaksAndRepairs) {
  Object& object = createObject("Crate");
  auto& crate = object.add<BoxTrigger>();
  for (const auto& [kind, amount] : std::vector<std::pair<ItemName, uint32_t>>{{Resources_Bamboo, 3},
                                                                               {Resources_AnimalBones, 3},
                                                                               {Resources_SweetPotatoFiber, 2},
                                                                               {Food_Bananas, 2},
                                                                               {Clothes_Hoodie, 1}}) {
    crate.AddItem(static_cast<uint32_t>(kind), amount, 0);
  }
  for (const auto& item : crate.items()) EXPECT_TRUE(Inventory::AddItem(item));
  set("Hunger", 50);
  EXPECT_EQ(Inventory::FindItemInventory(Food_Bananas)->Use(), 1);
  EXPECT_EQ(value("Hunger"), 60);

  const auto* axe = Inventory::GetBlueprints(BlueprintCategory::Weapons).front();
  EXPECT_TRUE(Inventory::RemoveItemsThenAdd(axe->resultItems, axe->requiredItems));
  // The first call took the materials, so the same blueprint can't be made again.
  EXPECT_FALSE(Inventory::RemoveItemsThenAdd(axe->resultItems, axe->requiredItems));
  EXPECT_EQ(Inventory::FindItemInventory(Weapons_BoneAx)->Use(), 1);
  EXPECT_EQ(Inventory::FindItemInventory(Clothes_Hoodie)->Use(), 1);
  const float damage = value("Damage");
  EXPECT_GT(damage, 0);

  playAgain();
  EXPECT_EQ(value("Damage"), damage);
  // The items of the earlier run are not used after playAgain; the worn weapon is fetched anew.
  Item* worn = Inventory::GetCurrentEquippableItem(EquipmentName::Weapon, 0);
  // ChangeDurability returns true when the item breaks: with one point left it is still false, and
  // the last point makes it true.
  EXPECT_FALSE(worn->ChangeDurability(-worn->MaxDurability() + 1));
  EXPECT_TRUE(worn->ChangeDurability(-1));
  EXPECT_EQ(value("Damage"), 0);
  // A wear of 0 is a full repair, and the weapon gives its damage again without being put on anew.
  worn->SetDurability(0);
  EXPECT_EQ(value("Damage"), damage);
  // Using a worn item takes it off and puts it back into the bag.
  EXPECT_EQ(worn->Use(), 1);
  EXPECT_EQ(value("Damage"), 0);
  EXPECT_EQ(bag->AllItems().size(), 2u);  // the axe and a banana
}

TEST_F(ItemUseTest, MoneyThatLiesAboutIsPickedUpAsMoney) {
  auto& found = createObject("Purse").add<Framework::Inventory::CurrencyInventoryItem>();
  found.currency = ItemManager::database()->currencies.front();
  found.amount = 12;
  // Money can't be used like an item. It has to be picked up, which raises the currency and takes
  // no slot.
  EXPECT_LT(found.Use(), 0);
  EXPECT_TRUE(found.PickupItem());
  EXPECT_EQ(Inventory::GetCurrencyCount(found.currency->ID, false), 12);
  EXPECT_TRUE(bag->isEmpty());
}

}  // namespace
