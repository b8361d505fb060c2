/*
 * Plays through the crafting window and the tables as a player would, by choosing a thing, tapping
 * a button and letting time pass, and then looks at bag, hand, gold and messages. The tests cover
 * learning, crafting by hand, desk lines, unique weapons, taking apart and repair, with the
 * refusals that belong to them. Many tap a second time or restart the game halfway, since goods
 * must be neither lost nor doubled by that. After a restart, desks and recipes are looked up anew
 * instead of using the earlier references.
 */
#include "game/crafting/improving/repair_kit_ui.h"
#include "game/crafting/table/disassembly.h"
#include "game/crafting/table/table_lines.h"
#include "game/ui/popups/tips_parts.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game/crafting/workshop_test.h"

namespace {

class TableTest : public WorkshopTest {
 protected:
  void openBlueprints() {
    windowNamed("CraftingStandard").Show();
    frame();
  }
  static Item* inHand() { return Inventory::GetCurrentEquippableItem(EquipmentName::Weapon, 0); }
  // Condition is the share of life that is left, while durability counts the wear. For a thing
  // with a maximum of 100, a condition of 0.4 sets durability to 60.
  static Item& worn(Item& item, float condition) {
    item.SetDurability(static_cast<int>(static_cast<float>(item.MaxDurability()) * (1 - condition)));
    return item;
  }
};

TEST_F(TableTest, ABlueprintIsLearnedOnceForItsPointsAndForgottenForGold) {
  GameManager& game = *GameManager::Instance;
  const Blueprint& axe = recipe(Category::Weapons, Weapons_HomemadeAx);
  game.ChangePoints(-game.points());
  openBlueprints();
  choose(axe);
  blueprints().blueprintLearnButton->tap();
  EXPECT_TRUE(isOffered(blueprints().blueprintLearnButton)) << "there are no points";

  game.ChangePoints(3);
  const int learnable = game.GetCountBlueprintsNotLearning(static_cast<int>(Category::Weapons));
  blueprints().blueprintLearnButton->tap();
  // The second press goes straight to the handler and must neither teach again nor cost a point: 3
  // points become 2, not 1.
  blueprints().OnLearnButtonClicked();
  EXPECT_EQ(game.points(), 2);
  EXPECT_EQ(game.GetCountBlueprintsNotLearning(static_cast<int>(Category::Weapons)), learnable - 1);

  stayAway(0);
  EXPECT_FALSE(Corvane::Inventory::waitsForLearning(recipe(Category::Weapons, Weapons_HomemadeAx)));
  // Forgetting costs 5 gold. With 4 nothing happens and the points stay at 2; with 5 the gold is
  // gone and the spent point comes back, which makes 3.
  for (const auto& [had, left, points] : {std::tuple{4, 4, 2}, {5, 0, 3}}) {
    GameManager::Instance->SaveGold(static_cast<float>(had));
    Corvane::Inventory::forgetAllBlueprints();
    EXPECT_EQ(gold(), left);
    EXPECT_EQ(GameManager::Instance->points(), points);
  }
  EXPECT_TRUE(Corvane::Inventory::waitsForLearning(recipe(Category::Weapons, Weapons_HomemadeAx)));
}

TEST_F(TableTest, OneTapMakesAsManyAsTheFieldSaysFromBagAndBoxesAndASecondCancels) {
  put(*findObject("FirstBox")->find<Box>(), Resources_Wood, 10);
  carry(Resources_Wood, 4);
  HeardMessages crafted("Craft");
  openBlueprints();
  choose(recipe(Category::Weapons, Weapons_WoodenClub));  // three logs, three seconds
  // The field starts at 1, so this asks for 5 clubs, or 15 logs, and only 14 are there. One less
  // needs 12 and may start. After 6.5 seconds two clubs of three seconds each are done and the
  // second tap drops the third, so 14 - 6 = 8 logs remain. The bag's 4 logs are used before those
  // in the box.
  blueprints().ChangeAmount(4);
  blueprints().blueprintCraftButton->tap();
  EXPECT_FALSE(blueprints().progressContainer()->isCrafting()) << "five are more than the wood allows";

  blueprints().ChangeAmount(-1);
  blueprints().blueprintCraftButton->tap();
  advance(6.5);
  blueprints().blueprintCraftButton->tap();
  advance(7);
  ASSERT_TRUE(inHand()) << "the first one goes into the empty hand";
  EXPECT_EQ(inBag(Weapons_WoodenClub), 1u);
  EXPECT_EQ(inBag(Resources_Wood), 0u);
  EXPECT_EQ(owned(Resources_Wood), 8u);
  EXPECT_EQ(crafted.all, Texts(2, "Weapons_WoodenClub:1"));
}

TEST_F(TableTest, AFullBagTakesWhatIsMadeOnlyWhereItsPriceMakesRoom) {
  Item& fibre = carry(Resources_SweetPotatoFiber, 4);
  fillBag();
  openBlueprints();
  choose(recipe(Category::Resources, Resources_Rope));
  // The recipe takes 3 fibres for 2 ropes. Of 4 fibres one would stay and keep the slot, so
  // nothing is made and nothing spent; 3 fibres empty the slot and the ropes go there.
  for (const auto& [had, ropes] : {std::pair{4u, 0u}, {3u, 2u}}) {
    fibre.currentStackSize = had;
    blueprints().OnCraftButtonClicked();
    advance(3.2);
    EXPECT_EQ(inBag(Resources_Rope), ropes);
    EXPECT_EQ(inBag(Resources_SweetPotatoFiber), ropes ? 0 : had);
  }
}

TEST_F(TableTest, WhatCannotBeMadeHereSaysWhyAndWhatLacksSaysWhereItIs) {
  openBlueprints();
  choose(recipe(Category::Weapons, Weapons_BoneAx));
  EXPECT_FALSE(isOffered(blueprints().blueprintCraftButton));
  EXPECT_NE(blueprints().missingText->text().find("<b>Bamboo</b>: bamboo thickets"), std::string::npos)
      << blueprints().missingText->text();

  choose(recipe(Category::Weapons, Weapons_Cutting));
  EXPECT_EQ(blueprints().craftToFurnitureText->term(), "Inventory/CraftingWeaponNeeded_Name");
  EXPECT_TRUE(blueprints().craftToFurniture->active());

  // Nothing is chosen anew here: the open window has to follow the change of level by itself, and
  // the level is then named as the reason instead of the desk.
  GameManager::Instance->SaveLVL(2, true);
  EXPECT_TRUE(blueprints().needLVL->active());
  EXPECT_FALSE(blueprints().craftToFurniture->active());
}

TEST_F(TableTest, InTheTutorialOnlyTheFirstAxeCanBeMadeAndItOpensAllElse) {
  // The second node waits for a manual step, so the quest is still running when the club is tried
  // again. What opens the other recipes is therefore the finished axe, not the end of the quest.
  content("quests/Story/first_days/Main_adv_SuperNewTutorialStartQuest.json", R"({ "nodes": [
    { "id": "CraftAxe", "conditions": [{ "Message": { "message": "Craft", "parameter": "Weapons_BoneAx" } }] },
    { "id": "Later", "conditions": [{ "Manual": {} }], "next": [] }] })");
  stayAway(0);
  auto& journal = createObject("Journal").add<QuestRuntime::Journal>();
  journal.listen();
  journal.restart(QuestRuntime::findQuest("Main_adv_SuperNewTutorialStartQuest"));
  const Blueprint &axe = recipe(Category::Weapons, Weapons_BoneAx),
                  &club = recipe(Category::Weapons, Weapons_WoodenClub);
  // The goods for both are carried, so that a refused club cannot be put down to missing wood.
  carry(axe.requiredItems);
  carry(club.requiredItems);
  openBlueprints();
  choose(club);
  EXPECT_FALSE(isOffered(blueprints().blueprintCraftButton));
  choose(axe);
  blueprints().blueprintCraftButton->tap();
  advance(3.2);
  choose(club);
  EXPECT_TRUE(isOffered(blueprints().blueprintCraftButton));
}

TEST_F(TableTest, ALineKeepsItsJobWhileTheGameIsClosedAndWhileTheBagIsFull) {
  use(setUp(Furniture_WeaponsShootingDeskTier2));
  EXPECT_TRUE(blueprints().assemblyLines[1]->Disabled());
  choose(recipe(Category::Weapons, Weapons_AK74));
  EXPECT_EQ(blueprints().craftToFurnitureText->term(), "Inventory/CraftingUpgradeNeeded_Name");

  const Blueprint& barrel = recipe(Category::Weapons, Modifiers_Barrel);  // a minute
  carry(barrel.requiredItems);
  choose(barrel);
  blueprints().assemblyButton->tap();
  EXPECT_TRUE(bag->isEmpty());

  stayAway(15);
  use(standing(Furniture_WeaponsShootingDeskTier2));
  EXPECT_NEAR(blueprints().assemblyLines[0]->counter, 45, 1.1);
  // Only the clock jumps here, with a tenth of a second of frames after it. The counter falls from
  // 45 to 35 all the same, so a line must go by the clock and not by the frames it has seen.
  time().setWall(time().wall() + std::chrono::seconds(10));
  advance(0.1);
  EXPECT_NEAR(blueprints().assemblyLines[0]->counter, 35, 1.1) << "the machine has slept";
  blueprints().speedUpButton->tap();
  EXPECT_EQ(gold(), 98);

  stayAway(0);
  fillBag();
  use(standing(Furniture_WeaponsShootingDeskTier2));
  // With a full bag the finished job has to stay on the line. Once there is room the first press
  // hands it over, and the second must not give another barrel.
  blueprints().pickUpButton->tap();
  EXPECT_TRUE(blueprints().assemblyLines[0]->isDone());
  bag->Clear();
  blueprints().pickUpButton->tap();
  blueprints().OnPickUpButtonClicked();
  EXPECT_EQ(inBag(Modifiers_Barrel), 1u);

  stayAway(0);
  use(standing(Furniture_WeaponsShootingDeskTier2));
  EXPECT_FALSE(blueprints().assemblyLines[0]->Busy());
}

// Of one thing 79 percent are the whole thing, and of four parts three.
TEST_F(TableTest, WhatATableWorksOnIsFoundInItsRubble) {
  // Takes the table that was built last, so the one under test has to be set up last. The draws
  // are fixed just before the rubble is removed, the step that brings the things into the bag.
  // Callers empty the bag beforehand, so that whatever is found came from the table.
  const auto smashAndClear = [&] {
    const auto table = base->buildedItemsGO.back()->buildingItem;
    base->BringDamageBuilding(*table, 10000);
    EXPECT_FALSE(blueprints().window()->isVisible());
    draws({79, 79, 79, 79, 79, 79, 79, 79});
    base->RemoveDestroyedObject(*table);
  };
  Object& repairTable = setUp(Furniture_UniversalRepairTable);
  Item& gun = worn(carry(Weapons_MP5Machine), 0.4f);
  carry(recipe(Category::Weapons, Weapons_MP5Machine).requiredItems);
  use(repairTable);
  choose(gun);
  blueprints().repairButton->tap();
  bag->Clear();
  smashAndClear();
  EXPECT_EQ(inBag(Weapons_MP5Machine), 1u);

  // Until it is done, the barrel is still its parts. The desk itself is made of some.
  const Blueprint& barrel = recipe(Category::Weapons, Modifiers_Barrel);
  uint32_t parts[2];
  // Both rounds get the desk's own parts out of the rubble, so only the difference tells: the
  // unfinished job adds the barrel's parts, the finished one a barrel. The Clear also drops what
  // the round before left.
  for (const bool isDone : {false, true}) {
    use(setUp(Furniture_WeaponsShootingDeskTier2));
    carry(barrel.requiredItems);
    choose(barrel);
    blueprints().assemblyButton->tap();
    bag->Clear();
    if (isDone) blueprints().speedUpButton->tap();
    smashAndClear();
    EXPECT_EQ(inBag(Modifiers_Barrel), isDone ? 1u : 0u);
    parts[isDone] = Inventory::GetItemCount(barrel.requiredItems.front().item->ID(), false);
  }
  EXPECT_GT(parts[false], parts[true]);
}

TEST_F(TableTest, AUniqueWeaponNeedsItsPlanOfThatTier) {
  const Blueprint& second = recipe(Category::SpecialBlueprint, Weapons_FireSwordT2);
  GameManager::Instance->AddSpecialBlueprint(recipe(Category::SpecialBlueprint, Weapons_FireSword)._ID);
  carry(second.requiredItems);
  use(setUp(Furniture_UniversalAssemblyTable));
  // Lines count from 0, so 1 is the second tier. The plan of the first tier is known and the goods
  // are there, so only the missing plan can be the reason for the refusal.
  blueprints().SelectTierLines(1);
  EXPECT_EQ(blueprints().currentBlueprint, &second);
  blueprints().OnAssemblyButtonClicked();
  EXPECT_FALSE(inHand());

  GameManager::Instance->AddSpecialBlueprint(second._ID);
  blueprints().OnAssemblyButtonClicked();
  ASSERT_TRUE(inHand());
  EXPECT_TRUE(inHand()->Is(Weapons_FireSwordT2));
  EXPECT_TRUE(bag->isEmpty());
}

TEST_F(TableTest, AThingYieldsByItsConditionAndNeverMoreThanItsShare) {
  struct Case {
    ItemName part;
    uint32_t amount, made;
    float condition;
    std::pair<int, int> yield;
  };
  // The yield is the least and the most that can come back. Wear widens it: 6 Resources_ScrapMetal
  // give 4 at full condition but 1 to 4 at half. What is made several at a time shares its price,
  // so 3 fibres for two ropes give 1 each, and 1 bar for five things gives none. With NAN as the
  // condition the amount is fixed.
  const Case cases[] = {{Resources_ScrapMetal, 6, 1, 1, {4, 4}},     {Resources_ScrapMetal, 10, 1, 0.8f, {8, 8}},
                        {Resources_ScrapMetal, 6, 1, 0.5f, {1, 4}},  {Resources_ScrapMetal, 6, 1, 0.2f, {0, 2}},
                        {Resources_WeaponParts, 6, 1, 0.1f, {2, 2}}, {Resources_ScrapMetal, 3, 1, NAN, {2, 2}},
                        {Resources_IronBar, 1, 5, NAN, {0, 0}},      {Resources_SweetPotatoFiber, 3, 2, NAN, {1, 1}}};
  for (const Case& one : cases) {
    // The call takes the condition before the number made, the other way round than in Case.
    EXPECT_EQ(Corvane::Inventory::GetDisassembleAmount({&kind(one.part), one.amount}, one.condition, one.made),
              one.yield)
        << textOf(one.part) << " at " << one.condition;
  }
}

TEST_F(TableTest, TheChosenThingIsTakenApartAndNoOtherOfItsKind) {
  Object& desk = setUp(Furniture_TableforParsingTier2);
  // Ref tells afterwards which of the two pistols is gone; a plain reference to the destroyed one
  // could not be asked.
  const Ref<Item> withSight = &carry(Weapons_Pistol), plain = &carry(Weapons_Pistol);
  withSight->AddWeaponModification(WeaponModification::Optics);
  fillBag();
  HeardMessages apart("DisassembleTrash");
  use(desk);
  choose(*plain);
  blueprints().disassembleButton->tap();
  EXPECT_EQ(inBag(Weapons_Pistol), 2u) << "its parts find no room";

  Inventory::RemoveItem(Trash_Fork, 9999, false);
  blueprints().disassembleButton->tap();
  blueprints().OnDisassembleButtonClicked();
  advance(2);
  EXPECT_FALSE(plain);
  EXPECT_TRUE(withSight);
  EXPECT_EQ(inBag(Resources_WeaponParts), 2u);
  EXPECT_EQ(apart.all, Texts{"Weapons_Pistol:1"});
  EXPECT_EQ(blueprints().craftToFurnitureText->term(), "Inventory/ItemsSentToBackpack_Label");
}

TEST_F(TableTest, WhoeverMendsAHelmetIsSentForNoMoreThanTheRepairTakes) {
  Object& desk = setUp(Furniture_UniversalRepairTable);
  const Item& helmet = worn(carry(Clothes_MilitaryHelmet), 0.67f);  // made of three plates
  carry(Resources_SteelPlate, 2);
  use(desk);
  choose(helmet);
  content("templates/Guide.json", R"({ "TipsPartsController": { "config": "tips/parts" } })");
  place<TipsPartsController>("Guide");
  blueprints().OnTipsPartsFindButtonClicked();
  const auto parts = findEvery<LocationPart>();
  ASSERT_EQ(parts.size(), 2u);
  // Two plates are owned and one is needed. A third of the helmet's three plates is worn away, so
  // the tip must ask for one and not for three.
  EXPECT_EQ(parts[1]->NumberPart->text(), "2/1");
}

TEST_F(TableTest, ARepairCostsByTheWearAndGivesTheSameThingBackAfterARestart) {
  Object& desk = setUp(Furniture_UniversalRepairTable);
  const Item& nearlyNew = worn(carry(Weapons_Pistol), 0.95f);
  Item& gun = carry(Weapons_MP5Machine);  // three parts, two locks, a magazine
  gun.AddWeaponModification(WeaponModification::Silencer);
  const int whole = worn(gun, 0.4f).MaxDurability();
  carry(recipe(Category::Weapons, Weapons_MP5Machine).requiredItems);
  use(desk);
  choose(nearlyNew);
  EXPECT_FALSE(blueprints().CanRepair(false));
  choose(gun);
  // Six tenths are worn away: of 3 parts that is 1.8, so 2 are taken and 1 stays; of 2 locks it is
  // 1.2, so 1 is taken and 1 stays.
  blueprints().repairButton->tap();
  EXPECT_EQ(inBag(Weapons_MP5Machine), 0u);
  EXPECT_EQ(inBag(Resources_WeaponParts), 1u);
  EXPECT_EQ(inBag(Resources_Gunlock), 1u);

  stayAway(60);
  use(standing(Furniture_UniversalRepairTable));
  blueprints().pickUpButton->tap();
  ASSERT_TRUE(inHand());
  EXPECT_EQ(inHand()->InstalledWeaponModifications(), std::vector{WeaponModification::Silencer});
  EXPECT_EQ(inHand()->repair, 10);
  // Repair costs a tenth of the life for good: a gun with a maximum of 100 comes back with 90
  // left.
  EXPECT_EQ(inHand()->MaxDurability() - inHand()->durability(), whole * 9 / 10);
}

TEST_F(TableTest, TheLessonInMendingAWeaponTakesKitOrDeskAndNoWall) {
  Object& desk = setUp(Furniture_UniversalRepairTable);
  const BuildingItems wall{build("Wall", {3, 3, Left})->buildingItem};
  auto& journal = createObject("Journal").add<QuestRuntime::Journal>();
  journal.listen();
  // The first round mends with a kit, the second at the desk. Both damage the wall and restart the
  // quest anew, since the round before has mended the one and finished the other. The wall is
  // repaired first, and the lesson must still be active after that.
  for (const bool isAtDesk : {false, true}) {
    const auto& lesson = *journal.restart(QuestRuntime::findQuest("Main_RepairWeapon"));
    wall[0]->SetDurability(50);
    GameManager::Instance->SaveGold(1000);
    RepairOffer offer(wall);
    offer.requiredGold = 1;
    ASSERT_TRUE(base->RepairBuiltItems(offer, RepairOffer::PriceType::Gold));
    EXPECT_EQ(lesson.state(), QuestRuntime::QuestState::Active);

    Item& gun = carry(Weapons_Pistol);
    worn(gun, 0.4f);
    if (isAtDesk) {
      carry(recipe(Category::Weapons, Weapons_Pistol).requiredItems);
      use(desk);
      choose(gun);
      blueprints().repairButton->tap();
      blueprints().OnSpeedUpButtonClicked();
      blueprints().pickUpButton->tap();
    } else {
      Item& kits = carry(Resources_WeaponRepairKit);
      windowNamed("Inventory").Show();
      dynamic_cast<Slot&>(bag->Item(kits.index)).ChooseUse();
      Corvane::Inventory::RepairKitUI::Instance->Repair();
    }
    EXPECT_EQ(lesson.state(), QuestRuntime::QuestState::Successful) << isAtDesk;
    closeWindows();
    Inventory::RemoveAllItemsInventory(false);
  }
}

}  // namespace
