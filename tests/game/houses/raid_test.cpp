/*
 * Takes the survivor through houses that can be broken into: those of neighbours, the prisons and
 * the abandoned house. A visit stores the neighbour's name and plan and loads the shared yard; the
 * tests then smash, search, get caught or die there, and come back after a change of the clock.
 * They check that what is inside can be reached, that items neither appear nor vanish, and that
 * each house keeps its own state. Names, plan numbers and times lie in stored preferences, so they
 * have to be set before the scene is loaded.
 */
#include <random>
#include <set>

#include "game/building/ways_at_home.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/saving/game_saver.h"
#include "game/events/bosses/chest_restock.h"
#include "game/events/houses/abandoned_building.h"
#include "game/events/houses/building_numbers.h"
#include "game/events/houses/neighbours.h"
#include "game/events/houses/noise_controller.h"
#include "game/events/houses/prison.h"
#include "game/events/houses/prison_player_loot_box.h"
#include "game/events/houses/raid_enemy_spawner.h"
#include "game/events/houses/roof_manager.h"
#include "game/events/houses/step_file.h"
#include "game/global_map/classic/classic_values.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/save/location_saver.h"
#include "game/npcs/deals/npc_ui_controller.h"
#include "game/store/store_saver.h"
#include "game/ui/hud/interaction_progress_ui.h"
#include "game/world/interaction/container_object.h"
#include "tests/game/houses/houses_test.h"

namespace {

using Neighbor::NeighborLocationFileHelper;

class Raid : public HousesTest {
 protected:
  void SetUp() override {
    HousesTest::SetUp();
    PlayerPrefsExtend::SetFloat("LVL", 24);
    beginWith();
  }

  // Without a number the stored plan and step stay as they are, which is how a test returns to a
  // house it has been to. The yard is one scene for all neighbours, so the name set here decides
  // whose house is built, and the bare scene in between makes it load again.
  void visitNeighbour(const std::string& name, int number = -1, int step = 0) {
    go(kBareScene);
    Classic::kLastNeighbour.set(name);
    if (number >= 0) PlayerPrefsExtend::SetInt("NeighborBuildingNumber_" + name, number);
    if (number >= 0) PlayerPrefsExtend::SetInt("NeighborStepNumber_" + name, step);
    go("Neighbour_yard");
  }

  static Object& house() { return RaidHouse::Instance->object(); }

  // Smashes whatever he can walk up to, until nothing more opens. Answers what is left.
  Texts breakIn() {
    // The noise meter is taken away first, so that the blows do not call enemies.
    if (Noise::NoiseController::Instance) destroyNow(&Noise::NoiseController::Instance->object());
    // Repeats until a whole round has smashed nothing, since each fallen door may open the way to
    // more. The pause after a round lets the ways be worked out again.
    for (bool goesOn = true; std::exchange(goesOn, false); pass(0.2)) {
      for (BreakableRaidObject* piece : whole<BreakableRaidObject>()) {
        const bool isWall = !piece->InteractionPosition.empty();
        // Pieces with stands are parts of the walls. Of these only doors are broken, so whatever
        // is left at the end cannot be had through doors alone.
        if ((isWall && !piece->ObjectName.ends_with("Door")) || !canGetAt(*piece)) continue;
        smash(*piece);
        goesOn = true;
      }
    }
    Texts left;
    for (const BreakableRaidObject* piece : whole<BreakableRaidObject>()) {
      if (piece->InteractionPosition.empty()) left.push_back(piece->object().name());
    }
    for (const ContainerObject* box : house().findAllBelow<ContainerObject>()) {
      if (!canGetAt(*box)) left.push_back("in " + box->object().parent()->name());
    }
    return left;
  }

  void takeAll(ContainerObject& box) {
    stepTo(*navigation().nearest(box.GetPosition(), 1));
    box.markAsSearched();
    apply(box);
    frame();
    Framework::Inventory::BoxUI::Instance->TakeAll();
    closeWindows();
  }

  void beCaptured() {
    // The message alone does not capture him; it takes the first harm after it. The 3.1 seconds
    // cover the time until he is led away.
    QuestRuntime::send(nullptr, "OptionalCaptiveActivated");
    hero().TakeDamage(1, DamageType::Hit, false, false, 0);
    advance(3.1);
    arrive();
  }
};

TEST_F(Raid, AllThatANeighbourOwnsCanBeReachedThroughHisDoors) {
  const auto planOf = [](int number, int step) {
    return NeighborLocationFileHelper::GetLocationFile(Neighbor::kNeighbourPlans, number, step);
  };
  int houses = 0;
  for (int number = 0; number < 60; ++number) {
    // The steps of a plan run on from 0 until none is found, so a house with three steps is tried
    // three times.
    for (int step = 0; const Neighbor::Location* plan = planOf(number, step); ++step) {
      // Each number and step gets a neighbour of its own, so that nothing saved by an earlier
      // round is found in the house.
      visitNeighbour(fmt::format("No{}-{}", number, step), number, step);
      EXPECT_EQ(breakIn(), Texts()) << number << " at step " << step;
      for (const Neighbor::Room& room : plan->Rooms) {
        // A roof goes with the door of its room. One that still stands after the break-in belongs
        // to a room that has no door.
        EXPECT_FALSE(RoofManagerBehaviour::instance->stands(room.RoomNumber)) << number << " has a room without a door";
      }
      EXPECT_TRUE(NeighborLocationFileHelper::GetLocationFile(Neighbor::kRaiderPlans, number));
      ++houses;
    }
  }
  EXPECT_GE(houses, 60);
  for (const char* scene : {"TipOffFromRaiders", "Robbery_target", "Second_Isle_Ghost_town"}) {
    go(scene);
    settleIn();
    EXPECT_EQ(breakIn(), Texts()) << scene;
  }
}

TEST_F(Raid, NoHouseComesTwiceBeforeAllHaveBeenSeen) {
  std::set<int> seen;
  for (int draw = 0; draw < 30; ++draw) seen.insert(LocationNumberHandler::GetRandomStaticNeighborNumber());
  // As many different numbers as draws: not one was repeated.
  EXPECT_EQ(seen.size(), 30u);

  // With these three noted as shown, the list begins anew. Only the last, 26, is carried over, and
  // the number just drawn follows it.
  SettingsExtension::SetIntArray("LocationsShown", {5, 12, 26});
  const int prison = PrisonLocationNumberHandler::GetRandomLocationNumber();
  EXPECT_EQ(SettingsExtension::GetIntArray("LocationsShown"), (std::vector{26, prison}));
}

TEST_F(Raid, ADoorTakesItsRoofAlongAndEachNeighbourRemembersHisOwn) {
  visitNeighbour("Ann", 0);
  auto& door = the<RaidBuildingObject>("WoodDoor Bottom 15 14");
  EXPECT_EQ(door.GetPosition(), (Vector3{-1, 1, 0}));
  // The bench is behind the door, so it must be out of reach for as long as the door stands.
  EXPECT_FALSE(canGetAt(*whole<RaidBenchObject>().front()));
  const auto showsProgress = [] { return InteractionProgressUI::Instance->activeInScene(); };
  // One second after a blow the bar still shows, and four seconds after the next it has gone.
  for (const float rest : {1.0f, 4.0f}) {
    apply(door, RequiredInstrument::IronAxe);
    advance(rest);
    EXPECT_EQ(showsProgress(), rest < 2) << "until he leaves off";
  }
  smash(door);
  EXPECT_FALSE(showsProgress());
  EXPECT_FALSE(RoofManagerBehaviour::instance->stands(0));
  EXPECT_TRUE(Classic::kRaidHasBegun.get("Ann"));

  // Bob gets the same plan as Ann, so his standing roof shows that the damage is kept by name and
  // not by plan.
  visitNeighbour("Bob", 0);
  EXPECT_TRUE(RoofManagerBehaviour::instance->stands(0));
  visitNeighbour("Ann");
  EXPECT_FALSE(RoofManagerBehaviour::instance->stands(0));
  EXPECT_EQ(Noise::NoiseController::Instance->noiseLevel, 7);

  go(kBareScene);
  // Bob is made the last neighbour, so the removal has to go by the name it is given and must
  // leave his save alone.
  Classic::kLastNeighbour.set("Bob");
  Neighbor::NeighborLocation::RemoveNeighborLocationSaves("Ann");
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("LocationSave_Neighbour_yardAnn"));
  EXPECT_TRUE(PlayerPrefsExtend::HasKey("LocationSave_Neighbour_yardBob"));
}

TEST_F(Raid, ANeighbourBuildsOnOvernightAndOthersBreakIn) {
  auto& rules = *findFirst<Neighbor::NeighborLocation>();
  // The house is left a single action, and a probability of 1 takes chance out of it.
  rules.Actions = {loadAsset<Neighbor::ActionNeighborBase>("raids/neighbours/DestroyNextStep")};
  rules.Actions.front()->Probability = 1;
  visitNeighbour("Ann", 0);
  // 23 hours are not yet enough for a change. The 2 further on make 25, and the house moves on by
  // one step.
  hoursPass(23);
  visitNeighbour("Ann");
  EXPECT_EQ(PlayerPrefsExtend::GetInt("NeighborStepNumber_Ann", -1), 0);

  hoursPass(2);
  visitNeighbour("Ann");
  EXPECT_EQ(PlayerPrefsExtend::GetInt("NeighborStepNumber_Ann"), 1);
  // Fewer pieces stand than there are: the break-in of the others shows as walls already broken on
  // his arrival.
  const std::size_t standing = whole<RaidBuildingObject>().size();
  EXPECT_LT(standing, findEvery<RaidBuildingObject>().size());
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("AnnLocationIsCompletelyPassed"));

  // Coming again at once breaks nothing more, but now the house is marked as passed.
  visitNeighbour("Ann");
  EXPECT_EQ(whole<RaidBuildingObject>().size(), standing);
  EXPECT_TRUE(PlayerPrefsExtend::HasKey("AnnLocationIsCompletelyPassed"));

  // In time he mends what they have broken, also after a wrong clock was put right.
  rules.Actions = {loadAsset<Neighbor::ActionNeighborBase>("raids/neighbours/RestoreCurrentStep")};
  rules.Actions.front()->Probability = 1;
  // The stored time now lies 9000 hours ahead. The visit that follows has to bring it back to the
  // present, or the week after it would not count and nothing would be mended.
  hoursPass(-9000);
  visitNeighbour("Ann");
  hoursPass(24 * 7);
  visitNeighbour("Ann");
  EXPECT_EQ(whole<RaidBuildingObject>().size(), findEvery<RaidBuildingObject>().size());
}

TEST_F(Raid, NoiseCallsOneWaveAtATimeAndAfterASilenceOnlyTwo) {
  visitNeighbour("Ann", 0);
  hero().IsTutorial = true;
  Noise::NoiseController& meter = *Noise::NoiseController::Instance;
  // Each row holds a pause, a noise, and the level and waves expected. 30 and 30 make 60 and the
  // second wave; 50 more would be 110 but stops at 100 with the third. After 121 seconds of
  // silence level and waves are back at 0, and a single noise of 80 is cut to 50, so that it calls
  // one wave only.
  const std::tuple<double, int, int, int> steps[] = {{0, 30, 30, 1},  {0, 30, 60, 2},  {0, 50, 100, 3},
                                                     {0, 10, 100, 3}, {121, -5, 0, 0}, {0, 80, 50, 1}};
  for (const auto& [pause, noise, level, waves] : steps) {
    pass(pause);
    meter.IncreasedNoiseLevel(noise);
    EXPECT_EQ(std::pair(meter.noiseLevel, meter.activatedWaves), std::pair(level, waves));
  }
  pass(2.5);
  EXPECT_TRUE(named("Skull2").active() && !named("Skull3").active());

  // Looked up afresh on each call, because the spawner of an earlier visit is gone once the scene
  // has been loaded again.
  const auto spawner = [] { return findFirst<RaidEnemySpawnerBehaviour>(); };
  const std::size_t waiting = spawner()->waiting();
  ASSERT_EQ(spawner()->CurrentCount(), 3);
  comeAgain();
  hero().IsTutorial = true;
  pass(6);
  // As many enemies as before are there and as many wait, so leaving neither clears the wave nor
  // starts it over.
  EXPECT_EQ(std::pair(spawner()->CurrentCount(), spawner()->waiting()), std::pair(3, waiting));
  findFirst<EnemyCharacterController>()->TakeDamage(9999, DamageType::Hit, false, false, 0);
  pass(1);
  // One of those waiting takes the place of the dead one: still 3 present, one fewer in store.
  EXPECT_EQ(std::pair(spawner()->CurrentCount(), spawner()->waiting()), std::pair(3, waiting - 1));

  // Those who have killed him come again when he gets up.
  hero().IsTutorial = false;
  hero().TakeDamage(9999, DamageType::Hit, false, false, 0);
  pass(1);
  hero().Reanimate();
  hero().IsTutorial = true;
  while (hero().isDead()) pass(0.1);
  EXPECT_GE(std::ranges::count_if(findEvery<EnemyMovementController>(), &EnemyMovementController::isHunting), 3);
}

// Only a chest that is smashed adds to what there is; nothing else makes a thing appear or vanish.
TEST_F(Raid, ARandomRaidAccountsForEveryItemOnBothSides) {
  // Counts what lies in the house, in his bag and on his body together. Taking something only
  // moves it from one side to the other and leaves the sum alone.
  const auto all = [] {
    Amounts amounts = inBoxesBelow(house());
    count(amounts, Inventory::GetItemInventory());
    count(amounts, Inventory::GetAllCurrentEquippableItemsInventory());
    return amounts;
  };
  for (unsigned seed = 1; seed <= 3; ++seed) {
    // The seed makes a run repeatable, and the message of the check below names the seed and the
    // deed at which it went wrong.
    std::mt19937 chance(seed);
    Inventory::RemoveAllItemsInventory(false);
    visitNeighbour(fmt::format("Seed{}", seed), seed == 1 ? 8 : 5, 1);
    Amounts expected = all();
    for (int deed = 0; deed < 60; ++deed) {
      hero().IsTutorial = true;
      auto pieces = whole<BreakableRaidObject>();
      // Walls are dropped here, as they have stands; what remains is furniture that may hold
      // something.
      std::erase_if(pieces, [](const auto* piece) { return !piece->InteractionPosition.empty(); });
      auto boxes = house().findAllBelow<ContainerObject>();
      std::erase_if(boxes, [](const auto* box) { return !box->canInteract; });
      // Of 20 values one leaves for a longer time, two leave and return at once, seven smash and
      // the other ten empty a box. When nothing is left to smash, those seven turn to the boxes
      // too.
      const auto what = chance() % 20;
      if (what == 0) {
        comeBackLater();
      } else if (what < 3) {
        comeAgain();
      } else if (what < 10 && !pieces.empty()) {
        BreakableRaidObject& piece = *pieces[chance() % pieces.size()];
        smash(piece);
        pass(0.2);
        // Only such a piece makes its content when it breaks. That is added to the expected sum
        // after the short pause, when the box has been filled.
        if (piece.object().find<GeneratorSelection>()) {
          for (const auto& [kind, amount] : inBoxesBelow(piece.object())) expected[kind] += amount;
        }
      } else if (!boxes.empty()) {
        takeAll(*boxes[chance() % boxes.size()]);
      }
      ASSERT_EQ(all(), expected) << "seed " << seed << ", deed " << deed << " of kind " << what;
    }
    // Guards against a run that passes because he never took anything.
    EXPECT_FALSE(Inventory::GetItemInventory().empty());
  }
}

TEST_F(Raid, FromEachPrisonHeGetsToHisThingsAndOut) {
  for (int number = 0; number < 3; ++number) {
    PlayerPrefsExtend::SetInt("OldBuildingNumberPrison", number);
    give(ItemName::Resources_GoldBar);
    beCaptured();
    Object& gate = findFirst<LocationExit>()->object();
    // The point tried lies 5 units beyond the gate, so he counts as free only if he can walk right
    // through it.
    const auto isFree = [&] { return leadsTo(gate.position() + gate.forward() * 5); };
    EXPECT_FALSE(isFree()) << number;
    EXPECT_TRUE(canGetAt(*findFirst<ChestRestock>()->object().find<ContainerObject>())) << number;
    const Vector3 things = findFirst<PrisonPlayerLootBox>()->object().position();
    {
      // Doors count as open only within this block. The checks after it must see them shut again,
      // or the break-out would prove nothing.
      const OpenedDoors doors;
      NavigationPath way;
      navigation().findPath(place(), *navigation().nearest(things, 3), way);
      EXPECT_LT(distance(way.corners.back(), things), 2) << "there the arrow at his feet leads him: " << number;
    }
    settleIn();
    EXPECT_EQ(breakIn(), Texts()) << number;
    EXPECT_TRUE(isFree()) << number;

    gate.find<LocationExit>()->ExitFromLocation();
    arrive();
    // Leaving by the exit ends the captivity, which the next round needs in order to begin a new
    // one.
    EXPECT_FALSE(Stored::kPrisonEventActive.get());
    go(kBareScene);
  }
}

// With the axe from his cell he would wear it out on walls that have no floor behind them.
TEST_F(Raid, InACellTheUseButtonMeansNoOuterWallAndNoEmptiedBagBeforeTheBars) {
  for (int number = 0; number < 3; ++number) {
    PlayerPrefsExtend::SetInt("OldBuildingNumberPrison", number);
    give(ItemName::Resources_GoldBar);
    beCaptured();
    settleIn();
    const Object& bag = findFirst<ChestRestock>()->object();
    // The bag is emptied first, because an emptied one must no longer draw the use button away
    // from the bars.
    takeAll(*bag.find<ContainerObject>());
    int walls = 0;
    for (RaidBuildingObject* wall : whole<RaidBuildingObject>()) {
      if (!canGetAt(*wall)) continue;
      for (const InteractionPoint& stand : wall->InteractionPosition) {
        // That the wall can be reached from one stand says nothing about its others, so each is
        // tried by itself.
        if (!leadsTo(stand.InteractionPosition->position())) continue;
        stepTo(stand.InteractionPosition->position());
        frame();
        // At an outer wall the target must not be that wall; at an inner one it must not be the
        // bag.
        EXPECT_NE(hero().interactionTarget, wall->leadsNowhere() ? &wall->object() : &bag) << number;
        walls += wall->leadsNowhere();
      }
    }
    // Makes sure that outer walls were met at all, as the loop would pass without having checked
    // one.
    EXPECT_GE(walls, 2) << number;
    go(kBareScene);
  }
}

TEST_F(Raid, AfterADeathThePrisonsBoxHoldsWhatHeHadLeftInIt) {
  using enum ItemName;
  const auto kept = [] { return inBoxesBelow(findFirst<PrisonPlayerLootBox>()->object()); };
  const auto dieAndWake = [&] {
    hero().IsTutorial = false;
    hero().Die();
    advance(2);
    // The scene to wake in is prescribed while he is a prisoner. Without one value() would throw,
    // and the check below wants it to be the prison.
    Resurrection::wakeIn(Resurrection::prescribedScene().value());
    arrive();
    EXPECT_EQ(scenes().active().name(), "Prison");
  };
  QuestRuntime::send(nullptr, "OptionalCaptiveActivated");
  EXPECT_FALSE(Stored::kPrisonEventActive.get());
  for (const ItemName kind : {Resources_GoldBar, Resources_Branch, Weapons_Pistol, Resources_Rope, Resources_Clay,
                              Resources_Leather, Resources_KeyCard})
    give(kind);
  beCaptured();
  const Amounts atFirst = kept();
  EXPECT_TRUE(atFirst.contains(static_cast<uint32_t>(Resources_KeyCard))) << "a quest needs it";
  // Dying before he has touched the box must not cost him a second share: the content has to be
  // the same as on arrival.
  dieAndWake();
  EXPECT_EQ(kept(), atFirst) << "the guards help themselves once";

  auto& box = *findFirst<PrisonPlayerLootBox>();
  settleIn();
  smash(box);
  pass(0.2);
  takeAll(*box._lootInteractionObject);
  // He had emptied the box before this death. So it does not come back, and the things lie in the
  // bag that he dropped.
  dieAndWake();
  EXPECT_FALSE(findFirst<PrisonPlayerLootBox>());
  EXPECT_TRUE(findFirst<DroppedBag>()) << "what he had won back";
}

TEST_F(Raid, WhatAQuestGivesOnlyOnceFollowsHimOutOfPrison) {
  const auto inMail = [] {
    const auto& mails = GameSaver::storeSaver->mails;
    return std::ranges::count(mails, static_cast<int>(ItemName::Resources_KeyCard),
                              [](const auto& mail) { return mail->idItem; });
  };
  give(ItemName::Resources_KeyCard);
  give(ItemName::Resources_GoldBar);
  beCaptured();
  EXPECT_EQ(inMail(), 0);
  // He leaves without having opened the box. The key card is then sent after him once, and back in
  // the prison it must no longer be in the box, or he would have two.
  findFirst<LocationExit>()->ExitFromLocation();
  arrive();
  EXPECT_EQ(inMail(), 1);
  go("Prison");
  EXPECT_FALSE(inBoxesBelow(findFirst<PrisonPlayerLootBox>()->object())
                   .contains(static_cast<uint32_t>(ItemName::Resources_KeyCard)));
}

TEST_F(Raid, GuardsCanBeBribedAfterARestartAndGoOffDutyForGood) {
  beCaptured();
  // Nothing but the saved state is left after the restart, and the guards must still be open to a
  // deal.
  restart();
  begin("Prison");
  EXPECT_TRUE(findFirst<PrisonSecurityWndControllerBehaviour>()) << "nobody listens to him";
  const auto guards = [] {
    return std::ranges::count(findEvery<EnemyCharacterController>(), "PrisonGuard",
                              &EnemyCharacterController::LocalizationNameKey);
  };
  EXPECT_EQ(guards(), 4);
  QuestRuntime::send(nullptr, "NpcDealComplete", "Prison", 2);
  frame();
  // The deal has to last beyond the visit: of the four guards none is there when he returns.
  comeBackLater();
  EXPECT_EQ(guards(), 0);
}

TEST_F(Raid, TheAbandonedHouseIsStockedAndPlunderedByTurns) {
  go("Second_Isle_Ghost_town");
  const std::size_t walls = whole<RaidBuildingObject>().size();
  const Amounts stock = inBoxesBelow(house());
  ASSERT_FALSE(stock.empty());
  const Texts& heard = overhear({"WallDestroyed"});
  smash(*whole<RaidBuildingObject>()[5]);
  EXPECT_EQ(heard.size(), 1u);

  const auto after = [&](int hours) {
    go(kBareScene);
    // Clearing the save drops the damage kept with the scene, so what is found afterwards comes
    // from the house's own record and the time.
    LocationSaver::ClearSave(SceneName::Second_Isle_Ghost_town);
    hoursPass(hours);
    go("Second_Isle_Ghost_town");
    return std::pair(walls - whole<RaidBuildingObject>().size(), inBoxesBelow(house()));
  };
  // The hours add up. At 3 only the wall he smashed is missing and the stock is untouched; at 7
  // and 18 raiders have broken six more and emptied it; at 20 it is whole and stocked again.
  EXPECT_EQ(after(3), std::pair(std::size_t{1}, stock));
  EXPECT_EQ(after(4), std::pair(std::size_t{7}, Amounts()));
  EXPECT_EQ(after(11), std::pair(std::size_t{7}, Amounts()));
  const auto [broken, newStock] = after(2);
  EXPECT_TRUE(broken == 0 && !newStock.empty());
  // Going back 1000 hours must not freeze the house. It passes on to its plundered turn, with six
  // walls broken, as his own was mended in between.
  EXPECT_EQ(after(-1000), std::pair(std::size_t{6}, Amounts())) << "the clock was wrong before";
}

TEST_F(Raid, NobodyMendsAHouseWhileHisBagLiesThere) {
  auto& rules = *findFirst<Neighbor::NeighborLocation>();
  rules.Actions = {loadAsset<Neighbor::ActionNeighborBase>("raids/neighbours/RestoreCurrentStep")};
  rules.Actions.front()->Probability = 1;
  // The two visits are lambdas of different types; std::function gives them a common one so that
  // both fit into the list below.
  const std::function<void()> toAnn = [&] { visitNeighbour("Ann"); };
  const std::function<void()> toSmugglers = [&] { go("Second_Isle_Ghost_town"); };
  for (const auto& [visit, timeOfChange] :
       {std::pair(toAnn, "NeighborAnnLastOpenTime"), {toSmugglers, "AbandonedBuildingTime"}}) {
    visit();
    const std::size_t walls = whole<RaidBuildingObject>().size();
    smash(*whole<RaidBuildingObject>()[5]);
    // He needs something to lose, so that his death leaves a bag in the house.
    give(ItemName::Resources_GoldBar);
    hero().Die();
    advance(2);
    Resurrection::wakeAtHome();
    arrive();

    // Puts the last change far into the past, so that mending is due on the next visit and only
    // the bag can hold it back.
    PlayerPrefsExtend::SetInt(timeOfChange, 1);
    SettingsExtension::SetBool("AbandonedBuildingCurrentState", true);
    visit();
    EXPECT_EQ(whole<RaidBuildingObject>().size(), walls - 1) << timeOfChange;
    // An hour later the bag no longer counts, and the same visit now finds the wall mended.
    hoursPass(1);
    visit();
    EXPECT_EQ(whole<RaidBuildingObject>().size(), walls) << timeOfChange;
  }
}

}  // namespace
