/*
 * Plays through the windows of mechanisms, vehicles, stands and card readers, in small worlds
 * written as JSON and in whole scenes. A test opens an object's window through the fixture, taps
 * its buttons and then reads the outcome from the bag, the messages, GameManager or the window's
 * Instance. What has to outlast a session is looked at after comeBackLater, and objects and
 * windows are looked up anew from there on. The tests of arrivals set the travelling vehicle in
 * GameManager or by driving off, change the scene and wait until Hero::IsArriving falls.
 */
#include "engine/animation/animator.h"
#include "engine/widgets/translation.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/store/store_saver.h"
#include "game/world/interaction/door_object.h"
#include "game/world/mechanisms/card_access_ui.h"
#include "game/world/mechanisms/mechanism_trigger.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "game/world/mechanisms/stand_trigger.h"
#include "game/world/mechanisms/transport_arrive_place_controller.h"
#include "game/world/mechanisms/transport_trigger.h"
#include "game/world/mechanisms/transport_ui.h"
#include "tests/game/world/world_test.h"
#include "tests/heard_messages.h"

namespace {

using Corvane::Inventory::MechanismTrigger;
using Corvane::Inventory::MechanismUI;
using Corvane::Inventory::StandTrigger;
using Corvane::Inventory::StandUI;
using Corvane::Inventory::TransportTrigger;
using Corvane::Inventory::TransportUI;
using Framework::Inventory::CardAccessUI;

class MechanismsTest : public WorldTest {
 protected:
  // A failed ASSERT_TRUE leaves this helper but not the test that called it, which goes on with
  // the failure noted and no window opened.
  void open(const std::string& name) {
    ASSERT_TRUE(the(name).isRunning() && the(name).canInteract) << name;
    apply(the(name));
    advance(0.3);
  }

  // One kind after the other, since no bag holds them all.
  void buildInAllParts() {
    // Reads the blueprint of the mechanism window, so that window has to be open first. The full
    // amount of each kind is handed out even if some of it is built in already, and the surplus
    // then stays in the bag.
    for (const auto& [part, amount] : MechanismUI::Instance->mechanismBlueprint->requiredItems) {
      carry(static_cast<ItemName>(part->ID()), amount);
      press("fillButton");
    }
  }

  // Needs a bag that was empty beforehand, because the last check allows nothing to be left in it.
  void build() {
    buildInAllParts();
    EXPECT_TRUE(press("repairButton"));
    advance(0.3);
    EXPECT_EQ(Inventory::GetCountFillSlotsInventory(), 0u);
  }

  // Throws where other helpers assert, since ASSERT_ macros need a void function and there is no
  // reference to return when the scene has no vehicle or several. GoogleTest reports the exception
  // as a failure of the test.
  static TransportTrigger& usableVehicle() {
    const auto vehicles = findEvery<TransportTrigger>();
    if (vehicles.size() != 1) throw std::runtime_error(fmt::format("there are {} vehicles", vehicles.size()));
    return *vehicles.front();
  }

  void openVehicle() {
    apply(*usableVehicle().object().find<InteractionObject>());
    advance(0.3);
  }
};

TEST_F(MechanismsTest, TheBridgeTakesNoMoreThanItNeedsAndKeepsThatUntilAllIsThere) {
  beginWith(R"({ "template": "World/Bridge", "position": [-2, 0, 0] })");
  const auto needs = the<MechanismTrigger>("Bridge1Repair").mechanismBlueprint->requiredItems;
  const auto first = static_cast<ItemName>(needs[0].item->ID());
  const uint32_t needed = needs[0].amount;
  // Three more than needed: if the bridge asks for 5 he carries 8, 5 go in and 3 stay with him.
  carry(first, needed + 3);
  open("Bridge1Repair");
  Texts& built = overhear({"BuiltIn"});
  press("fillButton");
  EXPECT_EQ(std::ranges::count(built, fmt::format("BuiltIn:{}:{}", textOf(first), needed)), 1);
  EXPECT_EQ(carried(first), 3u);
  // The first kind is complete, so what holds the repair back is the other kinds.
  EXPECT_FALSE(press("repairButton"));

  // He quits with the window open.
  comeBackLater();
  Texts& heard = overhear({"QuestBridge"});
  open("Bridge1Repair");
  buildInAllParts();
  // The first kind was full before he quit, so none of the amount that buildInAllParts has just
  // handed out for it is taken. It joins the 3 that were left over.
  EXPECT_EQ(carried(first), needed + 3);
  EXPECT_TRUE(press("repairButton"));
  EXPECT_EQ(heard, Texts{"QuestBridge:Repaired"});

  // The repaired state has to come out of the saved game here, not from the objects that were just
  // switched over.
  comeBackLater();
  EXPECT_TRUE(named("Span").active());
  EXPECT_FALSE(named("Fallen").active());
  EXPECT_FALSE(named("Bridge1Repair").active());
}

TEST_F(MechanismsTest, ABoatIsNeverBetterThanThePier) {
  beginWith(
      R"({ "template": "World/Pier", "position": [-4, 0, 0] }, { "template": "World/Boat", "position": [3, 0, 0] })");
  open("BoatWorks1");
  buildInAllParts();
  // Every part is in, yet the repair is refused as long as the pier has not been built.
  EXPECT_FALSE(press("repairButton"));
  closeWindows();
  EXPECT_FALSE(named("PierWorks2").active());
  open("PierWorks1");
  build();
  // No parts are carried this time. Those from before the pier was built are still in the boat, so
  // the repair alone remains.
  open("BoatWorks1");
  ASSERT_TRUE(press("repairButton"));
  advance(0.3);

  // The next step is called up from the boat's window, which has its place again when nothing comes of that.
  open("BoatHelm");
  EXPECT_EQ(TransportUI::Instance->baggageSize, 3);
  TransportUI::Instance->SendTapped(give(ItemName::Resources_Rope));
  press("upgradeButton");
  // The boat and the pier both stand at their first step, so the boat's next one would put it
  // ahead and cannot be paid for yet.
  EXPECT_FALSE(shownButton("repairButton"));
  closeWindows();
  open("PierWorks2");
  build();
  open("BoatHelm");
  press("upgradeButton");
  build();

  comeBackLater();
  open("BoatHelm");
  // The second step adds one place to the three from before, and the rope sent in before the
  // upgrade has to survive both the upgrade and the return.
  EXPECT_EQ(TransportUI::Instance->baggageSize, 4);
  EXPECT_EQ(TransportUI::Instance->mainItemsCollection->AllItems().size(), 1u);
  EXPECT_TRUE(named("boatLevel2").active());
  EXPECT_FALSE(named("boatLevel1").active() || named("Wreck").active());
}

TEST_F(MechanismsTest, WhatHeHasBuiltIntoTheWreckComesByMailWhenHeIsGivenABoat) {
  beginWith(
      R"({ "template": "World/Boat", "position": [3, 0, 0] }, { "template": "World/Mooring", "position": [-9, 0, 0] })");
  open("BoatWorks1");
  const auto& part = MechanismUI::Instance->mechanismBlueprint->requiredItems[0];
  const auto kind = static_cast<ItemName>(part.item->ID());
  carry(kind, 2);
  press("fillButton");
  closeWindows();
  ASSERT_EQ(carried(kind), 0u);

  findFirst<TransportArrivePlaceController>()->receiveFirstBoat();
  advance(0.2);
  // Counted by uniqueName, so that other mechanisms in this world do not matter. The wreck must be
  // gone, or he could build a second boat.
  EXPECT_EQ(std::ranges::count(findEvery<MechanismTrigger>(), "Boat 1", &MechanismTrigger::uniqueName), 0);
  comeBackLater();
  // Summed over all mails, as the two pieces may come together or apart.
  uint32_t sent = 0;
  for (const auto& mail : GameSaver::storeSaver->mails) {
    if (mail->idItem == static_cast<int>(kind)) sent += static_cast<uint32_t>(mail->count);
  }
  EXPECT_EQ(sent, 2u);
  EXPECT_EQ(Stored::kBoatRepaired.get(), 1);
}

TEST_F(MechanismsTest, TheTankTakesFuelUntilItIsFullAndGivesWholeBottlesBack) {
  Stored::kATVRepaired.set(1);
  beginWith(R"({ "template": "World/ATV", "position": [2, 0, 0] })");
  GameManager& game = *GameManager::Instance;
  const float tank = game.GetTank(Transport::ATV);
  game.ChangeFuel(Transport::ATV, -tank);
  open("Handlebars");
  EXPECT_FALSE(press("goButton"));
  EXPECT_FALSE(shownButton("upgradeButton"));

  TransportUI& window = *TransportUI::Instance;
  EXPECT_EQ(window.blueprintCraftButton->object().findBelow<Translation>()->term(), "Transport_Popup/NoFuel");
  // Leaves room for 7. A bottle holds 5, so one leaves 2 missing and the second tops the tank up,
  // with the excess dropped. Of 5 bottles 3 stay full and 2 come back empty.
  game.ChangeFuel(Transport::ATV, tank - 7);
  carry(ItemName::Food_WaterBottle, 5);
  window.SendTapped(*Inventory::FindItemInventory(ItemName::Food_WaterBottle));
  EXPECT_TRUE(press("fillUpButton"));
  EXPECT_EQ(game.GetFuel(Transport::ATV), tank);
  window.SendTapped(*window.storeRewardUIItemsInCollection->itemAt(0));
  EXPECT_EQ(carried(ItemName::Food_WaterBottle), 3u);
  EXPECT_EQ(carried(ItemName::Trash_EmptyBottle), 2u);

  // Brings the full tank down to 8. One bottle takes 5 and leaves 3, which is too little for the
  // second empty one, so the full bottles go from 3 to 4 and no further.
  game.ChangeFuel(Transport::ATV, 8 - tank);
  window.SendTapped(*Inventory::FindItemInventory(ItemName::Trash_EmptyBottle));
  EXPECT_TRUE(press("pourOutButton"));
  EXPECT_EQ(game.GetFuel(Transport::ATV), 3);
  EXPECT_EQ(carried(ItemName::Food_WaterBottle), 4u);
}

TEST_F(MechanismsTest, TheBaggageGoesAlongOnEveryJourneyAndIsThereOnce) {
  const struct {
    Transport vehicle;
    const StoredValue<int>& built;
    const char* from;
    Texts stops;
  } journeys[] = {
      {Transport::ATV, Stored::kATVRepaired, "Home", {"LevelRocksEasy", "Home"}},
      {Transport::Boat, Stored::kBoatRepaired, "Second_Isle_Smugglers_bay", {"ColdBeach", "Flooded_Village", "Home"}}};
  for (const auto& [vehicle, built, from, stops] : journeys) {
    // Each vehicle gets a game with empty settings. The stored values are set after this, as the
    // restart would leave earlier ones behind, and before begin loads the scene that depends on
    // them.
    restart([] { openStoredSettings({}); });
    built.set(1);
    Stored::kHasATV.set(vehicle == Transport::ATV);
    begin(from);
    size_t loaded = 0;
    for (const std::string& stop : stops) {
      SCOPED_TRACE(stop);
      openVehicle();
      EXPECT_EQ(TransportUI::Instance->mainItemsCollection->AllItems().size(), loaded);
      // loaded is both the number of things aboard and the next kind to load. On the boat's three
      // stops kinds 0, 1 and 2 go in, each in a place of its own, so the count at the next stop
      // shows whether something was lost or doubled.
      TransportUI::Instance->SendTapped(give(static_cast<ItemName>(loaded++)));
      GameManager::Instance->ChangeFuel(vehicle, 10);
      // The fuel was changed past the window, which has to be painted anew before its button is
      // pressed.
      TransportUI::Instance->RepaintLayout();
      ASSERT_TRUE(press("goButton"));
      advance(0.6);
      arrive();
      go(stop);
      ASSERT_TRUE(happensWithin(10, [] { return !Hero::IsArriving; }));

      // He has ground under his feet, and can reach what he came with.
      EXPECT_TRUE(navigation().nearest(place(), 0.3f));
      // usableVehicle throws unless there is exactly one, so this also catches a vehicle that was
      // left behind and placed a second time.
      EXPECT_TRUE(navigation().nearest(usableVehicle().object().position(), 2));
    }
    comeBackLater();
    openVehicle();
    EXPECT_EQ(TransportUI::Instance->mainItemsCollection->AllItems().size(), loaded);
  }
}

TEST_F(MechanismsTest, WhoeverLeavesAtOnceTakesNoBoatAlong) {
  Stored::kBoatRepaired.set(1);
  Stored::kSceneOfBoat.set(SceneName::Home);
  begin("MapScene");
  GameManager::Instance->LoadScene("Home");
  // Waits just until Home is the active scene and gives it no further time, so that the next
  // change falls into its first moments.
  ASSERT_TRUE(happensWithin(60, [] { return scenes().active().name() == "Home"; }));
  GameManager::Instance->LoadScene("MapScene");
  arrive();
  EXPECT_EQ(scenes().active().name(), "MapScene");
  EXPECT_EQ(findEvery<TransportTrigger>().size(), 0u);
}

TEST_F(MechanismsTest, WhoeverIsTakenAwayAsHisBoatComesInFindsItThereWithAllThatLiesInIt) {
  Stored::kBoatRepaired.set(1);
  begin("Second_Isle_Smugglers_bay");
  openVehicle();
  TransportUI::Instance->SendTapped(give(ItemName::Resources_Rope));
  closeWindows();
  // Sets up the journey directly, without the window's button and the fuel it would need.
  GameManager::Instance->SaveTravelTransport(Transport::Boat, TransportTrigger::kBoat);
  go("ColdBeach");
  ASSERT_TRUE(Hero::IsArriving);
  advance(2.1);  // until its way is all but over
  ASSERT_TRUE(Hero::IsArriving);
  // Leaves while the boat is still coming in. On the way back the arrival has to run to its end,
  // with the rope aboard once.
  go("MapScene");
  go("ColdBeach");
  ASSERT_TRUE(happensWithin(10, [] { return !Hero::IsArriving; }));
  openVehicle();
  EXPECT_EQ(TransportUI::Instance->mainItemsCollection->AllItems().size(), 1u);
}

TEST_F(MechanismsTest, HeGetsOffWhateverCutsHisMovementsShort) {
  begin("Home");
  GameManager::Instance->travelTransport = Transport::ATV;
  GameManager::Instance->travelTransportDriving = true;
  go("LevelRocksEasy");
  advance(0.5);
  ASSERT_TRUE(Hero::IsArriving);
  // Puts another movement in place of the one by which he gets off. The arrival must still end and
  // set him down on the navigation mesh, even if its own movement never finishes.
  hero().animator->setTrigger("SurveyTrigger");
  EXPECT_TRUE(happensWithin(10, [] { return !Hero::IsArriving; }));
  EXPECT_TRUE(hero().navAgent->isOnMesh());
}

// The clinic's scene and the gates of both arenas wait for somebody who walks in.
TEST_F(MechanismsTest, WhoDrivesThereAsHisFirstDeedIsFoundNowhereElse) {
  content(
      "templates/Middle.json",
      R"({ "SphereCollider": { "isArea": true, "radius": 2 }, "SendMessageOnTrigger": { "messages": ["Middle:Entered"] } })");
  begin("Home");
  // Saved once, and still in force after each restart below, so he arrives by vehicle in every one
  // of the three scenes.
  GameManager::Instance->SaveTravelTransport(Transport::ATV, TransportTrigger::kATV);
  for (const std::string scene : {"HospitalTutorial", "Arena", "Arena2"}) {
    restart();
    HeardMessages found("Middle");
    // Added while the scene loads, so the area is already there when he is put into it and reports
    // him even if he stands in it for a moment.
    scenes().sceneLoaded.add([&](Scene& loaded) {
      if (loaded.name() == scene) loaded.add(copyOf(*loadTemplate("Middle")));
    });
    begin(scene);
    EXPECT_TRUE(Hero::IsArriving) << scene;
    EXPECT_EQ(found.all, Texts()) << scene;
  }
}

TEST_F(MechanismsTest, WhoeverDrivesOffWithHisPlansOpenPutsThemAway) {
  begin("Home");
  BuildingUIController::OpenBuildingWnd(false, std::nullopt);
  advance(0.5);
  // Without this the last check would also pass if the plans had never been opened.
  ASSERT_TRUE(hero().currentBodyController->BuildingBlueprintPosition->active());
  go("LevelRocksEasy");
  EXPECT_FALSE(hero().currentBodyController->BuildingBlueprintPosition->active());
}

TEST_F(MechanismsTest, StandsTakeWhatBelongsOnThemAndKeepItWhenTheGameEnds) {
  beginWith(
      R"({ "template": "World/WeaponStand", "position": [2, 0, 0] }, { "template": "World/ArmorStand", "position": [-2, 0, 0] })");
  for (const ItemName kind : {ItemName::Weapons_Pistol, ItemName::Weapons_Spear, ItemName::Clothes_GasMask}) give(kind);
  open("WeaponStand");
  press("giveAllButton");
  closeWindows();
  open("ArmorStand");
  press("giveAllButton");
  // One of the three things belongs on neither stand and stays in the bag.
  EXPECT_EQ(Inventory::GetItemInventory().size(), 1u);

  comeBackLater();
  EXPECT_EQ(named("Peg1").children().size(), 1u);
  open("ArmorStand");
  // The place has to match the thing as well: what lies in place 0 may not go to place 1.
  EXPECT_FALSE(StandUI::Instance->CanPut(*StandUI::Instance->itemAt(0), 1));
  press("takeAllButton");
  // The mask goes straight onto his head. After the next return its place on the stand must be
  // empty, or he would own it twice.
  EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Head, 0));
  comeBackLater();
  EXPECT_FALSE(the<StandTrigger>("ArmorStand").items().at(0));
}

TEST_F(MechanismsTest, ACardReaderOnlyKeepsTheOneCardThatOpensIt) {
  beginWith(R"({ "template": "World/Door_Key", "position": [0, 0, 2] })");
  carry(ItemName::CardAccess_Green, 2);
  open("Door_Key");
  CardAccessUI::Instance->SendTapped(give(ItemName::Resources_Rope));
  EXPECT_FALSE(press("OpenButton"));
  CardAccessUI::Instance->SendTapped(*Inventory::FindItemInventory(ItemName::CardAccess_Green));
  // He quits with a card in the reader that has not been spent, and has both cards again
  // afterwards.
  comeBackLater();
  EXPECT_EQ(carried(ItemName::CardAccess_Green), 2u);

  open("Door_Key");
  CardAccessUI::Instance->SendTapped(*Inventory::FindItemInventory(ItemName::CardAccess_Green));
  EXPECT_TRUE(press("OpenButton"));
  EXPECT_TRUE(the<DoorObject>("Door_Key").IsOpen());
  // Opening costs one of the two cards, while the rope, which opens nothing, has come back.
  EXPECT_EQ(carried(ItemName::CardAccess_Green), 1u);
  EXPECT_EQ(carried(ItemName::Resources_Rope), 1u);
}

}  // namespace
