/*
 * Checks how benches turn what is put in into goods, by the clock and not by whether anyone looks
 * on. Most tests set up a bench, open it with use, fill its grid with feed, and let time pass with
 * advance while playing or stayAway between visits. After stayAway the bench is looked up again
 * with standing, and opening it brings its work up to date before made and inGrid are read.
 * Generators, speeding up, adverts, lamps and recipe lists are tested beside this.
 */
#include "engine/audio/sound_source.h"
#include "engine/scenery/light.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/saving/shared_values.h"
#include "game/crafting/benches/recipe_list.h"
#include "game/crafting/benches/speed_up.h"
#include "game/crafting/improving/upgrade_ui.h"
#include "game/crafting/production/home_materials.h"
#include "game/crafting/production/station_effects.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/locations/scripts/additional_bench.h"
#include "game/services/ad_manager.h"
#include "tests/game/crafting/workshop_test.h"

namespace {

using Corvane::Inventory::AdvertPause;
using Corvane::Inventory::benchClock;

// A bar of iron takes two of ore, one of fuel and a minute.
class BenchTest : public WorkshopTest {
 protected:
  // Leaves the window open, so that a test can go on tapping in it. The reference is for use until
  // the next stayAway; after that the bench has to be looked up again.
  Bench& smelt(uint32_t ore, uint32_t charcoal) {
    Object& plant = setUp(Furniture_MeltingPlant);
    use(plant);
    feed(Resources_IronOre, ore);
    feed(Resources_Charcoal, charcoal);
    return *plant.find<Bench>();
  }
};

// What happened while he was away, and what must be found on his return. Ten charcoal are put in
// each time, so it is the ore or the time that runs out.
struct Absence {
  // May be negative, for a clock that was set back.
  int seconds;
  uint32_t ore;
  uint32_t bars;
  float secondsLeft;  // 0: it has stopped
};

class BenchAbsenceTest : public BenchTest, public ::testing::WithParamInterface<Absence> {};

TEST_P(BenchAbsenceTest, AllTheTimeAwayCountsWhicheverBenchIsOpenedFirst) {
  const Absence away = GetParam();
  setUp(Furniture_Bonfire);
  smelt(away.ore, 10);
  stayAway(away.seconds);

  Object& plant = standing(Furniture_MeltingPlant);
  EXPECT_EQ(plant.find<CraftingEffect>()->IsCrafting(), away.secondsLeft > 0) << "it is seen from afar";
  // The bonfire is opened first on purpose: it must not use up the time that is owed to the
  // melting plant.
  use(standing(Furniture_Bonfire));
  HeardMessages crafted("Craft");
  use(plant);
  EXPECT_EQ(made(Resources_IronBar), away.bars);
  EXPECT_EQ(inGrid(Resources_IronOre), away.ore - 2 * away.bars);
  EXPECT_EQ(inGrid(Resources_Charcoal), 10 - away.bars);
  EXPECT_NEAR(plant.find<Bench>()->counter, away.secondsLeft, 1.1);
  // The bars of the whole absence are told in one message, such as "Resources_IronBar:3", and none
  // is sent when nothing was made.
  EXPECT_EQ(crafted.all, away.bars ? Texts{"Resources_IronBar:" + std::to_string(away.bars)} : Texts());
  EXPECT_EQ(plant.find<CraftingEffect>()->MarkArrows->active(), away.secondsLeft == 0);
}

// 200 seconds are three minutes and 20 seconds of a fourth, which leaves 40. After exactly 180 a
// full minute begins. A week is cut short by the ore: five make two bars and one is left over. A
// clock set back by 500 neither gives nor takes anything.
INSTANTIATE_TEST_SUITE_P(, BenchAbsenceTest,
                         ::testing::Values(Absence{200, 10, 3, 40}, Absence{180, 10, 3, 60}, Absence{604800, 5, 2, 0},
                                           Absence{-500, 10, 0, 60}));

TEST_F(BenchTest, TheTimeInWhichTheMachineSleepsCountsToo) {
  Bench& plant = smelt(10, 10);
  // Only the wall clock jumps, while the game itself runs on for a tenth of a second. The result
  // must be that of 200 seconds away: three bars and 40 seconds left.
  time().setWall(time().wall() + std::chrono::seconds(200));
  advance(0.1);
  EXPECT_EQ(made(Resources_IronBar), 3u);
  EXPECT_NEAR(plant.counter, 40, 1.1);
}

TEST_F(BenchTest, AWornOutBenchRefusesWork) {
  Object& plant = setUp(Furniture_MeltingPlant);
  ASSERT_TRUE(plant.find<InteractionObject>()->canInteract);
  base->BringDamageBuilding(*base->buildedItemsGO.back()->buildingItem, 10000);
  EXPECT_FALSE(plant.find<InteractionObject>()->canInteract);
  // The bench is loaded anew and must still refuse.
  stayAway(1);
  EXPECT_FALSE(standing(Furniture_MeltingPlant).find<InteractionObject>()->canInteract);
}

TEST_F(BenchTest, ItWorksOnBehindItsClosedWindowUntilTheRoomIsUsedUp) {
  Object& bench = setUp(Furniture_CarpentryWorkbench);
  use(bench);
  feed(Resources_Bamboo, 20);  // four sticks in four seconds
  closeWindows();
  const auto& saw = *bench.find<CraftingEffectCarpentryTable>()->saw;
  EXPECT_TRUE(saw.isEnabled());

  const uint32_t cycles = kind(Resources_BambooStick).maxStackSize / 4;
  // Makes sure that there is more bamboo than one stack of sticks needs, so that the saw stops for
  // want of room and not of bamboo.
  ASSERT_LT(cycles, 20u);
  // A little over four seconds for each cycle and five to spare, in which a saw that ignored the
  // full stack would go on.
  advance(4.1 * cycles + 5);
  EXPECT_FALSE(saw.isEnabled());
  use(bench);
  EXPECT_EQ(made(Resources_BambooStick), cycles * 4);
  EXPECT_EQ(inGrid(Resources_Bamboo), 20 - cycles);

  // Taking the sticks away makes room, and the work goes on without further help.
  benchWindow().SendTapped(*benchWindow().storeRewardUIItemsInCollection->itemAt(0));
  frame();
  EXPECT_EQ(inBag(Resources_BambooStick), cycles * 4);
  EXPECT_TRUE(saw.isEnabled());
}

TEST_F(BenchTest, AnotherRecipeBeginsAnewAndNoRecipeMakesNothing) {
  Bench& plant = smelt(4, 4);
  advance(30);
  benchWindow().SendTapped(*benchWindow().mainItemsCollection->itemAt(0));
  frame();
  EXPECT_FALSE(plant.isCrafting());
  // Together with the 30 seconds before, this is more than a minute, so a bar would be there if
  // the old cycle still ran.
  advance(31);
  EXPECT_EQ(inBag(Resources_IronOre), 4u);
  EXPECT_TRUE(benchWindow().storeRewardUIItemsInCollection->isEmpty());

  // The charcoal goes too, so that the copper ore lies there without fuel.
  benchWindow().SendTapped(*benchWindow().mainItemsCollection->itemAt(1));
  feed(Resources_CopperOre, 2);
  EXPECT_EQ(benchWindow().stateText->term(), "Inventory/Bench/Unlit");
  feed(Resources_Coal, 1);
  EXPECT_NEAR(plant.counter, 48, 0.1) << "coal saves a fifth";
  advance(48.1);
  EXPECT_EQ(made(Resources_CopperBar), 1u);
  // The two ore and the one coal were used up by a single bar.
  EXPECT_TRUE(benchWindow().mainItemsCollection->isEmpty());

  EXPECT_FALSE(benchWindow().SendTapped(carry(Food_Corn, 1)));
  frame();
  EXPECT_EQ(benchWindow().stateText->term(), "Inventory/Bench/Useless");
  while (benchWindow().SendTapped(carry(Resources_IronOre, 20))) continue;
  // The loop above ends when the grid takes no more ore. That refusal must not count as "Useless",
  // as the corn's did, so an emptied grid is simply empty.
  for (const auto& item : benchWindow().mainItemsCollection->AllItems()) benchWindow().SendTapped(*item);
  frame();
  EXPECT_EQ(benchWindow().stateText->term(), "Inventory/Bench/Empty") << "it was merely full";
}

TEST_F(BenchTest, WhatAPlanTeachesIsListedAndMadeOnceItIsFound) {
  const Blueprint& bracket = recipe(Category::MeltingPlant, Resources_SteelDogAnchor);
  // The second round goes on in the same world: the plan has been found, and the plant of the
  // first round is used again.
  for (const bool isFound : {false, true}) {
    SCOPED_TRACE(isFound);
    if (isFound) GameManager::Instance->AddSpecialBlueprint(bracket._ID);
    use(isFound ? standing(Furniture_MeltingPlant) : setUp(Furniture_MeltingPlant));
    benchWindow().RecipeTabClick();
    const Object* line = benchWindow().recipeSheet->blueprintsContainer->child("Recipe Resources_SteelDogAnchor");
    EXPECT_EQ(line != nullptr, isFound);
    EXPECT_EQ(benchWindow().SendTapped(carry(Resources_SteelBar, 2)), isFound) << "it has no use for it";
    feed(Resources_Charcoal, 1);
    EXPECT_EQ(benchWindow().currentBlueprint == &bracket, isFound);
  }
}

TEST_F(BenchTest, AChosenRecipeSendsBackWhatLiesInItsWay) {
  use(setUp(Furniture_Bonfire));
  feed(Resources_Wood, 8);  // it is taken for firewood
  EXPECT_FALSE(benchWindow().bench->isCrafting());

  // Choosing charcoal turns the wood from fuel into the thing to be worked, so it goes back to the
  // bag first.
  benchWindow().ShowHints(recipe(static_cast<Category>(benchWindow().currentCategory->ID), Resources_Charcoal));
  EXPECT_EQ(inBag(Resources_Wood), 8u);
  benchWindow().RecipeTabClick();
  // Tapped while the recipes are shown, so the window has to turn back to the grid that the wood
  // goes into.
  benchWindow().SendTapped(*Inventory::Find(id(Resources_Wood), false));
  EXPECT_TRUE(benchWindow().craftingSheet->active()) << "he doesn't see where his wood has gone";
  advance(16);
  EXPECT_EQ(made(Resources_Charcoal), 2u);

  feed(Resources_Wood, 20);
  benchWindow().SendTapped(carry(Resources_Wood, 5));
  frame();
  EXPECT_TRUE(benchWindow().bench->isCrafting()) << "one stack too many has put the fire out";
}

TEST_F(BenchTest, WhatComesFromTheBoxesOfTheHomeLeavesThem) {
  Box& box = *findObject("FirstBox")->find<Box>();
  put(box, Resources_Wood, 6);
  put(box, Resources_Rope, 2);
  use(setUp(Furniture_CarpentryWorkbench));
  auto& offered = *benchWindow().object().findBelow<Corvane::Inventory::HomeMaterials>();
  ASSERT_EQ(offered.AllItems().size(), 1u) << "no recipe here needs rope";
  ASSERT_TRUE(benchWindow().SendTapped(*offered.itemAt(0)));
  EXPECT_EQ(inGrid(Resources_Wood), 6u);
  // What lies in a bench's grid isn't counted as owned, so zero means that the box has really
  // given it up.
  EXPECT_EQ(owned(Resources_Wood), 0u);
}

// Wood lies in stacks of at most 20.
TEST_F(BenchTest, WhatIsDraggedFromTheBoxesFillsUpTheStackItFallsOn) {
  Box& box = *findObject("FirstBox")->find<Box>();
  put(box, Resources_Wood, 15);
  use(setUp(Furniture_CarpentryWorkbench));
  auto& offered = *benchWindow().object().findBelow<Corvane::Inventory::HomeMaterials>();
  // Drags from the first place of the offered things, which still holds the rest of the wood after
  // the first drag.
  const auto dragOnto = [&](Item& stack) { return offered.SwapOrMerge(0, stack.itemCollection, stack.index, true); };
  Item& half = carry(Resources_Wood, 12);
  EXPECT_TRUE(dragOnto(half));
  // Of the 15 in the box, 8 fill the 12 up to 20. The other 7 then join the 3 and make 10.
  EXPECT_EQ(half.currentStackSize, 20u);
  Item& few = carry(Resources_Wood, 3);
  EXPECT_TRUE(dragOnto(few));
  EXPECT_EQ(few.currentStackSize, 10u);
  EXPECT_TRUE(offered.AllItems().empty());
  EXPECT_EQ(owned(Resources_Wood), 30u) << "the box is empty, and the bag has it all";
}

TEST_F(BenchTest, TheGeneratorsTimeFollowsTheFuelThatIsThere) {
  const int burn = static_cast<int>(Inventory::GetBlueprints(Category::Generator).front()->craftingTimeDuration);
  // What is stored is the moment at which the power ends, on the clock of the benches, so the
  // seconds left are a difference.
  const auto secondsOfPower = [] { return Stored::kGeneratorTime.get() - benchClock(); };
  use(setUp(Furniture_Generator));
  feed(Resources_GasCanister, 1);
  EXPECT_NEAR(secondsOfPower(), burn, 1);
  feed(Resources_GasCanister, 3);
  EXPECT_NEAR(secondsOfPower(), 4 * burn, 1);

  stayAway(burn + 100);
  use(standing(Furniture_Generator));
  EXPECT_EQ(inGrid(Resources_GasCanister), 3u);
  // Four canisters less one whole burn and 100 seconds: three are left, and the first of them has
  // burnt for 100 seconds.
  EXPECT_NEAR(secondsOfPower(), 3 * burn - 100, 2);

  // The one that burns stays.
  benchWindow().SendTapped(*benchWindow().mainItemsCollection->itemAt(0));
  frame();
  // Of the three, two come back. The third is already burning, so its remaining time still counts.
  EXPECT_EQ(inBag(Resources_GasCanister), 2u);
  EXPECT_NEAR(secondsOfPower(), burn - 100, 2);

  // Nor does it make way for something else.
  const Item& log = carry(Resources_Wood);
  const auto& place = benchWindow().mainItemsCollection->Item(0);
  EXPECT_FALSE(benchWindow().AllowsDrag({dynamic_cast<Slot&>(bag->Item(log.index)),
                                         dynamic_cast<const Framework::Inventory::ItemCollectionSlotUI&>(place)}));

  // Longer than the last canister still burns. Once it is spent, the stored moment is cleared to
  // zero and not left in the past.
  stayAway(burn);
  use(standing(Furniture_Generator));
  EXPECT_EQ(Stored::kGeneratorTime.get(), 0);
  EXPECT_EQ(inBag(Resources_Battery), 0u);
}

TEST_F(BenchTest, ThePowerLastsAsLongAsTheGeneratorThatRunsLongest) {
  const int burn = static_cast<int>(Inventory::GetBlueprints(Category::Generator).front()->craftingTimeDuration);
  // The stored moment may be zero or already past, so the difference is kept from falling below
  // zero.
  const auto secondsOfPower = [] { return std::max(Stored::kGeneratorTime.get() - benchClock(), 0); };
  use(setUp(Furniture_Generator));
  feed(Resources_GasCanister, 3);
  use(setUp(Furniture_Generator));
  EXPECT_NEAR(secondsOfPower(), 3 * burn, 2) << "he has only looked into the empty one";
  feed(Resources_GasCanister, 1);
  // The times of two generators don't add up: one canister in the second changes nothing while the
  // first runs for three.
  EXPECT_NEAR(secondsOfPower(), 3 * burn, 2);

  stayAway(100);
  // The list is taken before one generator is removed, so place 1 still means the second one
  // below.
  BuildingItems generators = model().GetBuiltFurniture();
  base->BringDamageBuilding(*generators.at(0), 10000);
  // With the first broken, what counts is the second's single canister less the 100 seconds away.
  EXPECT_NEAR(secondsOfPower(), burn - 100, 3);
  base->RemoveDestroyedObject(*generators.at(0));
  use(standing(Furniture_Generator));
  EXPECT_NEAR(secondsOfPower(), burn - 100, 3);
  base->BringDamageBuilding(*generators.at(1), 10000);
  EXPECT_EQ(secondsOfPower(), 0);
}

// Up to a duration of 420 seconds each half minute begun costs one gold, so 61 seconds cost 3.
// From 421 on the table holds, and the same 61 seconds cost 14. A step of the table includes its
// upper end: 3000 seconds left cost 19, and 3001 cost 20.
TEST(SpeedUpTest, ShortJobsCostByTheHalfMinuteAndLongOnesByATable) {
  const std::tuple<float, float, int> cases[] = {{300, 0.5f, 1}, {420, 61, 3},     {421, 61, 14},
                                                 {600, 481, 15}, {4000, 3000, 19}, {4000, 3001, 20}};
  for (const auto& [duration, left, price] : cases)
    EXPECT_EQ(Corvane::Inventory::speedUpPrice(duration, left), price) << left;
}

TEST_F(BenchTest, GoldOrAnAdvertEndsOneCycleAndFiveAdvertsBeginAPause) {
  auto& adverts = createObject("Adverts").add<AdManager>();
  Bench& plant = smelt(20, 10);
  benchWindow().speedUpButton->tap();
  // Tapped again before a frame has passed: only one cycle may be ended and paid for.
  benchWindow().speedUpButton->tap();
  frame();
  EXPECT_EQ(gold(), 98);
  EXPECT_EQ(made(Resources_IronBar), 1u);

  for (int watched = 1; watched <= 6; ++watched) {
    // The pause starts with the fifth reward, so it is first seen at the start of the sixth round.
    // That round's advert ends no cycle, which makes five bars from adverts and one from gold.
    EXPECT_EQ(AdvertPause::isOn(), watched == 6);
    plant.ReclamaButton();
    adverts.Reward(AdManager::RewardType::Craft);
    frame();
  }
  EXPECT_EQ(made(Resources_IronBar), 6u);

  // A cycle with nearly a minute left costs two gold, so one is too little: it is neither taken
  // nor is the cycle shortened.
  GameManager::Instance->SaveGold(1);
  benchWindow().speedUpButton->tap();
  frame();
  EXPECT_EQ(gold(), 1);
  EXPECT_GT(plant.counter, 50);

  // Five seconds before the end the pause still holds, and ten seconds later it is over, so it
  // also runs while he is away.
  stayAway(AdvertPause::secondsLeft() - 5);
  EXPECT_TRUE(AdvertPause::isOn());
  stayAway(10);
  EXPECT_FALSE(AdvertPause::isOn());
}

TEST_F(GameTest, TheLampOfABrokenBenchBlinksUntilItIsRepaired) {
  content("templates/Spare.json", R"({ "RepairTrigger": {}, "AdditionalBench": {}, "children": [
    { "name": "Lamp", "Light": {}, "CraftingTableLight": { "lightArray": ["Lamp"], "constIntensity": 3 } }] })");
  auto* bench = place<AdditionalBench>("Spare");
  const Light& lamp = *bench->object().findBelow<Light>();
  // The times add up, so the lamp is looked at after 1.03, 1.73 and 2.53 seconds: on, off and on
  // again.
  for (const auto& [seconds, intensity] : {std::pair{1.03, 1}, {0.7, 0}, {0.8, 1}}) {
    advance(seconds);
    EXPECT_NEAR(lamp.intensity, intensity, 0.15);
  }
  bench->Repaired();
  advance(1);
  EXPECT_EQ(lamp.intensity, 3);
}

TEST_F(BenchTest, AMillThatWasCraftedCanBeSetUpAndSaws) {
  use(setUp(FurnitureCompleted_Watermill));
  feed(Resources_Wood, 12);
  stayAway(100);
  use(standing(FurnitureCompleted_Watermill));
  EXPECT_EQ(made(Resources_WoodPlank), 8u);
}

TEST_F(BenchTest, AGardenOfYuccasShowsWhatGrowsAndItsBenchIsHeardMeanwhile) {
  // The sound source doesn't play by itself, so hearing it later shows that the bench has started
  // it.
  content("templates/Yuccas.json", R"({ "TriggerBase": {}, "SoundSource": { "playsAtOnce": false },
    "CraftingLayoutGarden": { "_craftingCategory": "Garden", "_uniqueName": "Yuccas", "yuccas": ["First", "Second"] },
    "CraftingBenchController": { "craftingLayout": "Yuccas", "audioSource": "Yuccas", "craftingAudioClip": "sounds/benches/bees" },
    "children": [{ "name": "First" }, { "name": "Second" },
      { "name": "craftingItemsCollection", "ItemCollectionBase": { "_initialCollectionSize": 1, "ignoreItemLayoutSizes": true } },
      { "name": "craftingRewardItemsCollection", "ItemCollectionBase": { "_initialCollectionSize": 1, "ignoreItemLayoutSizes": true } }] })");
  Object& garden = place<Bench>("Yuccas")->object();
  frame();
  EXPECT_FALSE(garden.child("First")->active());
  use(garden);
  // The needs are read from the recipe, so the test still holds when their amounts change.
  for (const auto& [need, amount] : recipe(Category::Garden, Food_Corn).requiredItems) {
    feed(static_cast<ItemName>(need->ID()), amount);
  }
  advance(0.2);
  EXPECT_TRUE(garden.child("First")->active());
  EXPECT_FLOAT_EQ(garden.child("First")->localScale().x, 0.2f);
  EXPECT_TRUE(garden.find<SoundSource>()->isPlaying());
}

TEST_F(BenchTest, TheUpgradeStationShowsClubsButNoGuns) {
  content("templates/Anvil.json", R"({ "UpgradeObject": {}, "UpgradeTrigger": {} })");
  // The gun goes into the bag first, so a station that just took the first weapon would show the
  // wrong name.
  carry(Weapons_Pistol);
  const Item& bat = carry(Weapons_Bat);
  place<InteractionObject>("Anvil")->ApplyInteraction();
  frame();
  EXPECT_EQ(Corvane::Inventory::UpgradeUI::Instance->upgradeItemName->text(), bat.nameLocalize());
}

TEST_F(BenchTest, ListsLeaveTheFuelOutButWhereItIsMoreThanFuel) {
  using enum Corvane::Inventory::RecipeListKind;
  using enum BlueprintCategory;
  using enum Blueprint::FuelShown;
  struct Case {
    BlueprintCategory bench;
    Corvane::Inventory::RecipeListKind list;
    Blueprint::FuelShown fuelShown;
    std::vector<ItemName> needs, shown;
  };
  // Coal is left out at the melting plant unless the recipe shows it at the bench, while wood
  // stays even though it can burn. In the recipe window coal stays out as well. At the stone
  // workbench charcoal is an ingredient like any other and is listed.
  const Case cases[] = {
      {MeltingPlant, BenchSheet, Nowhere, {Resources_IronOre, Resources_Coal}, {Resources_IronOre}},
      {MeltingPlant, BenchSheet, Nowhere, {Resources_Wood, Resources_Coal}, {Resources_Wood}},
      {MeltingPlant, BenchSheet, AtBench, {Resources_IronOre, Resources_Coal}, {Resources_IronOre, Resources_Coal}},
      {MeltingPlant,
       RecipeWindow,
       InRecipeWindow,
       {Resources_Wood, Resources_IronOre, Resources_Coal},
       {Resources_Wood, Resources_IronOre}},
      {StoneWorkbench,
       BenchSheet,
       Nowhere,
       {Resources_Clay, Resources_Charcoal},
       {Resources_Clay, Resources_Charcoal}}};
  for (const Case& one : cases) {
    // The categories are indexed by the enum's value, so the two orders have to agree.
    const CraftingCategory& category = *ItemManager::database()->craftingCategories[static_cast<size_t>(one.bench)];
    Blueprint listed;
    listed.fuelShown = one.fuelShown;
    for (const ItemName needed : one.needs) listed.requiredItems.push_back({&kind(needed), 1});
    std::vector<ItemName> shown;
    for (const auto& row : shownIngredients(listed, category, one.list))
      shown.push_back(static_cast<ItemName>(row.item->ID()));
    EXPECT_EQ(shown, one.shown) << textOf(one.bench) << textOf(one.fuelShown);
  }
}

}  // namespace
