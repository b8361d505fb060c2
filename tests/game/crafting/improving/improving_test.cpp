/*
 * Takes worn guns, weapon parts, a broken station, boxes and a desk through the windows that mend
 * or better them, and checks what was paid and what is left. A test sets its scene with carry,
 * setUp or put, opens a window, and then calls the window's methods or taps its buttons. The
 * windows are shared instances, so a call acts on whatever was opened last. After stayAway the
 * tests look things up afresh instead of using older references.
 */
#include "game/crafting/improving/modification_window_ui.h"
#include "game/crafting/improving/repair_kit_ui.h"
#include "game/crafting/improving/repair_trigger.h"
#include "game/crafting/improving/repair_ui.h"
#include "game/crafting/improving/upgrade_dialog.h"
#include "game/crafting/table/table_lines.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/windows/box_ui.h"
#include "tests/game/crafting/workshop_test.h"

namespace {

using Corvane::Inventory::RepairKitUI;
using Corvane::Inventory::RepairUI;
using Corvane::Inventory::UpgradeDialog;

using ImprovingTest = WorkshopTest;

TEST_F(ImprovingTest, EachKitGivesATenthLessBack) {
  Item& gun = carry(Weapons_Pistol);  // stands 120
  const Item& kits = carry(Resources_WeaponRepairKit, 2);
  HeardMessages repaired("Repaired");
  windowNamed("Inventory").Show();
  dynamic_cast<Slot&>(bag->Item(kits.index)).ChooseUse();
  RepairKitUI& kit = *RepairKitUI::Instance;
  // Nothing here picks the gun; the window has to find it in the bag by itself.
  ASSERT_EQ(kit.currentItem, &gun);

  // The wear before and after: nothing to gain, two repairs, no kit left.
  for (const auto& [before, after] : {std::pair{12, 12}, {13, 12}, {120, 24}, {120, 120}}) {
    // Durability counts wear, so a lower number is better. The first kit leaves a tenth of 120,
    // which is 12, and the second two tenths, 24. The order of the cases matters: if the useless
    // repair at 12 took a kit, none would be left for the third case.
    gun.SetDurability(before);
    kit.Repair();
    frame();
    EXPECT_EQ(gun.durability(), after);
  }
  EXPECT_EQ(inBag(Resources_WeaponRepairKit), 0u);
  EXPECT_EQ(repaired.all.size(), 2u);
}

TEST_F(ImprovingTest, PartsOfItsOwnTierGoOnAWeaponOneInEachPlaceAndStay) {
  Object& table = setUp(Furniture_ModificationTable);
  const Item& gun = carry(Weapons_MP5Machine);
  Item &silencer = carry(Modifiers_Silencer), &barrel = carry(Modifiers_Barrel), &optics = carry(Modifiers_Optics);
  Item& ofAnotherTier = carry(Modifiers_StockTier3);
  HeardMessages installed("WeaponModificationInstalled");
  use(table);
  auto& bench = *Inventory::GetModificationWindowUI(false);
  ASSERT_EQ(bench.currentItem, &gun);
  bench.chooseWeaponButton->tap();
  EXPECT_FALSE(bench.installModButton->interactive());
  // The barrel comes after the silencer and is turned away, so the first part keeps the place. The
  // optics come last to show that two refusals don't block a later part that fits.
  for (Item* part : {&silencer, &barrel, &ofAnotherTier, &optics}) bench.OnChooseModification(*part);
  EXPECT_TRUE(findObject("Muzzle/Silencer")) << "a part is seen as soon as it is chosen";
  bench.installModButton->tap();
  // One tap puts in both parts and sends a single message.
  EXPECT_EQ(installed.all.size(), 1u);
  bench.window()->Hide();

  stayAway(0);
  EXPECT_EQ(Inventory::FindItemInventory(Weapons_MP5Machine)->InstalledWeaponModifications(),
            (std::vector{WeaponModification::Silencer, WeaponModification::Optics}));
  EXPECT_EQ(inBag(Modifiers_Silencer) + inBag(Modifiers_Optics), 0u);
  EXPECT_EQ(inBag(Modifiers_Barrel) + inBag(Modifiers_StockTier3), 2u);
}

TEST_F(ImprovingTest, AStationIsMendedOnceFromTheBagAndTellsItsQuest) {
  auto& station = createObject("Door").add<Corvane::Inventory::RepairTrigger>();  // three logs, two ropes
  station.questID = "Q7";
  HeardMessages told("Q7");
  put(*findObject("FirstBox")->find<Box>(), Resources_Rope, 9);
  carry(Resources_Wood, 7);
  station.Show();
  // The nine ropes lie in a box of the home, and a station doesn't count those.
  EXPECT_FALSE(RepairUI::Instance->CanRepair());

  // A full bag has left the ropes to a pocket.
  Item& ropes = carry(Resources_Rope, 4);
  auto& pockets = *findFirst<SkillbarUI>(Inactive::Include);
  ASSERT_TRUE(pockets.AddItemAndRemove(&ropes));
  ASSERT_EQ(inBag(Resources_Rope), 0u);
  // The second call must find nothing to do. Paid once, 7 logs leave 4 and 4 ropes leave 2; paid
  // twice, a single log would be left.
  RepairUI::Instance->Repair();
  RepairUI::Instance->Repair();
  EXPECT_EQ(inBag(Resources_Wood), 4u);
  EXPECT_EQ(pockets.GetItemCount(id(Resources_Rope)), 2u);
  EXPECT_EQ(told.all, Texts{"Repaired"});
  EXPECT_FALSE(RepairUI::Instance->window()->isVisible());
}

TEST_F(ImprovingTest, AnUpgradedBoxOpensWithItsThings) {
  Object& box = setUp(Furniture_Box);
  put(*box.find<Box>(), Resources_Nails, 12);
  use(box);
  ASSERT_TRUE(isOffered(BoxUI::Instance->upgradeButton));
  BoxUI::Instance->upgradeButton->tap();
  // The box holds nails enough, but there are no planks yet.
  EXPECT_FALSE(UpgradeDialog::Instance->CanUpgrade());

  carry(Resources_WoodPlank, 8);  // the ten nails come out of the box itself
  UpgradeDialog::Instance->Upgrade();
  // The new box opens only after a short delay, so time has to pass before its window is checked.
  advance(0.6);
  EXPECT_TRUE(windowNamed("Box").isVisible());
  EXPECT_EQ(BoxUI::Instance->itemID, id(Furniture_MiddleBox));
  EXPECT_EQ(BoxUI::Instance->caption->object().find<Label>()->text(), "Medium box");
  // Of the 12 nails ten were paid, and the other two have moved into the new box.
  EXPECT_EQ(BoxUI::Instance->GetItemCount(id(Resources_Nails)), 2u);
  stayAway(0);
  EXPECT_EQ(owned(Resources_Nails), 2u);
  EXPECT_EQ(owned(Resources_WoodPlank), 0u);
}

TEST_F(ImprovingTest, WhatIsSmashedUnderHisHandsIsNeitherOpenNorImproved) {
  Object& box = setUp(Furniture_Box);
  const auto built = base->buildedItemsGO.back();
  // With everything needed in the bag, only the loss of the box can stop the upgrade below.
  carry(recipe(Category::Furniture, Furniture_MiddleBox).requiredItems);
  use(box);
  BoxUI::Instance->upgradeButton->tap();
  EXPECT_TRUE(UpgradeDialog::Instance->CanUpgrade());
  base->BringDamageBuilding(*built->buildingItem, 10000);
  EXPECT_FALSE(windowNamed("Box").isVisible());
  EXPECT_FALSE(UpgradeDialog::Instance->window()->isVisible());
  // Called although the window has closed: the last thing built must still bear the name of the
  // smashed box's blueprint.
  UpgradeDialog::Instance->Upgrade();
  EXPECT_EQ(built->buildingItem->blueprintName, base->buildedItemsGO.back()->buildingItem->blueprintName);
}

TEST_F(ImprovingTest, AnUpgradedDeskOpensWithItsJobAndOneLineMore) {
  use(setUp(Furniture_WeaponsShootingDeskTier2));
  const Blueprint& barrel = recipe(Category::Weapons, Modifiers_Barrel);
  carry(barrel.requiredItems);
  choose(barrel);
  blueprints().assemblyButton->tap();

  carry(recipe(Category::Furniture, Furniture_WeaponsShootingDeskTier3).requiredItems);
  blueprints().upgradeButton->tap();
  UpgradeDialog::Instance->upgradeButton->tap();
  EXPECT_FALSE(blueprints().speedUpButton->isInteractive()) << "the old desk is gone, though its window is still seen";
  advance(0.6);
  ASSERT_TRUE(blueprints().window()->isVisible());
  EXPECT_TRUE(blueprints().upgradeButton->isInteractive());
  // The job begun at the old desk goes on in the same line of the new one, and the second line is
  // now open.
  EXPECT_EQ(blueprints().assemblyLines[0]->blueprint, &barrel);
  EXPECT_FALSE(blueprints().assemblyLines[1]->Disabled());
  EXPECT_EQ(inBag(Resources_SteelPlate), 0u);
}

}  // namespace
