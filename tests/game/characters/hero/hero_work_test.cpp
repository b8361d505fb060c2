/*
 * Checks how the hero uses things with the use button: walking to them, choosing tools, sitting,
 * sleeping, gathering by himself, leaving and arriving. A Workpiece logs the instrument of each
 * use and closes itself after a set number, so tests read from its list how often and with what he
 * worked. HeroWork begins with a wall ahead of him, which matters wherever the way to a thing
 * counts. HeroSteps begins no location in its fixture, because its test brings its own floor.
 */
#include "engine/audio/playing_sounds.h"
#include "engine/navigation/agent.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/inventory/items/item_shape.h"
#include "game/locations/location_settings.h"
#include "game/world/interaction/letter_object.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

// Notes how it is used, until it is used up.
class Workpiece : public InteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int&) override {
    uses.push_back(instrument);
    // With lasts at 1 the first use closes it. A test that wants to prove a tap is one use gives
    // it more, so that it is not the thing that sets the limit.
    canInteract = std::ssize(uses) < lasts;
  }

  std::vector<RequiredInstrument> uses;
  int lasts = 1;
};

REGISTER(Workpiece)

class HeroWork : public HeroTest {
 protected:
  // A wall runs along the x axis, three metres ahead of him.
  HeroWork() { beginWith(R"({ "name": "Wall", "position": [0, 1, 3], "BoxCollider": { "size": [8, 2, 0.4] } })"); }

  // Tools are listed in the order given. The short wait lets the hero notice the thing before the
  // test presses a button.
  Workpiece& thing(InteractionType type, Vector3 at, int lasts = 1, std::vector<RequiredInstrument> tools = {}) {
    Object& object = createObject("Thing");
    object.setPosition(at);
    auto& piece = object.add<Workpiece>();
    piece.interactionType = type;
    piece.lasts = lasts;
    for (RequiredInstrument tool : tools) piece.Instruments.push_back({tool});
    advance(0.1);
    return piece;
  }

  // Held for a single frame, so it asks for one use; the default wait covers the walk there and
  // the work.
  void tapUse(double thenWait = 4) {
    hero().Interact();
    frame();
    hero().StopInteract();
    advance(thenWait);
  }
};

TEST_F(HeroWork, ATapIsOneStrokeAndAHeldButtonWorksUntilTheToolBreaks) {
  using enum RequiredInstrument;
  Workpiece& tree = thing(InteractionType::Felling, {6, 0, 0}, 99, {StoneAxe, IronAxe});
  // He has none of the tools yet, so the tree is not offered to him.
  EXPECT_FALSE(hero().interactionTarget);
  wear(ItemName::Weapons_IronAx);
  Item& stoneAxe = give(ItemName::Weapons_BoneAx);
  // Three strokes are left: the tap takes one and the held button the other two. Then the axe is
  // gone and he stops by himself, though the button is still down.
  stoneAxe.SetDurability(stoneAxe.MaxDurability() - 3);
  frame();

  tapUse();
  EXPECT_EQ(tree.uses, std::vector{StoneAxe});
  hero().Interact();
  advance(0.2);
  // The weapon in his hand is hidden while he works with a tool and has to come back afterwards.
  EXPECT_FALSE(hero().currentWeaponGO->active());
  advance(5);
  EXPECT_EQ(tree.uses.size(), 3u);
  EXPECT_EQ(legs().State, State::Idle);
  EXPECT_TRUE(hero().currentWeaponGO->active());
  tapUse();
  EXPECT_EQ(tree.uses.back(), IronAxe);
}

TEST_F(HeroWork, PressedDuringABlowTheUseButtonEndsTheAttackAndIsHeardAfterIt) {
  Workpiece& piece = thing(InteractionType::PickUp, {1, 0, 0}, 2);
  // Leaves the attack button down and him in mid-blow, so the use button has to end the attack
  // itself.
  const auto strike = [this] {
    hero().Attack(true, true);
    advance(0.2);
    ASSERT_EQ(legs().State, State::Attacking);
  };
  strike();
  tapUse();
  EXPECT_EQ(piece.uses.size(), 1u);
  strike();
  // No time passes after the tap, so the use is still waiting when the attack is pressed again.
  // That press must cancel it, and the count stays at 1.
  tapUse(0);
  hero().Attack(true, true);  // he has changed his mind
  advance(0.1);
  hero().StopAttack();
  advance(3);
  EXPECT_EQ(piece.uses.size(), 1u);
  strike();
  hero().Interact();
  advance(3);
  EXPECT_EQ(piece.uses.size(), 2u);
}

TEST_F(HeroWork, TheUseButtonCallsOffABlowThatHasNotBegun) {
  Workpiece& piece = thing(InteractionType::PickUp, {5, 0, 0});
  hero().Attack(true, true);
  // Half the pause between two blows: he has not rested yet, so the tap that follows can only be
  // waiting when the use button comes.
  advance(0.5 / Hero::BaseUnarmedAttackSpeed);
  hero().StopAttack();
  tilt(0, -1, 0.1);
  ASSERT_FALSE(legs().isRested());
  hero().Attack(true, true);
  hero().StopAttack();
  tapUse();
  EXPECT_EQ(piece.uses.size(), 1u);
}

TEST_F(HeroWork, EveryKindOfThingIsUsedOnceAndLetsHimGoAgain) {
  using enum InteractionType;
  give(ItemName::Weapons_BoneHammer);
  give(ItemName::Resources_DevilsBrew);
  for (InteractionType type :
       {PickUp, Mining, Interacting, Chest, None, WreckingWalls, InteractingELock, WreckingInterior, Throw}) {
    SCOPED_TRACE(textOf(type));
    std::vector<RequiredInstrument> tools;
    if (type == Mining || type == WreckingWalls || type == WreckingInterior) tools = {RequiredInstrument::StoneVizudoz};
    if (type == Throw) tools = {RequiredInstrument::DevilsBrew};
    // Placed on the side away from him, so that every round includes a walk. Five uses are
    // possible, so a single one is due to the tap.
    Workpiece& piece = thing(type, {place().x > 0 ? -4.f : 4.f, 0, 0}, 5, tools);
    piece.InteractionTime = 1;
    tapUse();
    EXPECT_EQ(piece.uses.size(), 1u);
    EXPECT_EQ(legs().State, State::Idle);
    EXPECT_FALSE(hero().LockInteractionTarget);
    // Removed at once, or the next round could find this thing again.
    destroyNow(&piece.object());
  }
  // The throw must use up the one brew he had.
  EXPECT_EQ(Inventory::GetItemCount(ItemName::Resources_DevilsBrew, false), 0u);
}

TEST_F(HeroWork, AToolThatRunsIsHeardForAsLongAsItWorks) {
  using enum RequiredInstrument;
  for (const auto& [kind, item] :
       {std::pair{FlameCutter, ItemName::WeaponUnique_PlasmaCutter}, {CircularSaw, ItemName::Weapons_Chainsaw}}) {
    give(item);
    Workpiece& chest = thing(InteractionType::WreckingInterior, {2, 0, 0}, 3, {kind});
    hero().Interact();
    // Stops with one use still to come, so the tool is surely running when its sound is checked.
    EXPECT_TRUE(happensWithin(4, [&] { return chest.uses.size() == 2; }));
    const Object& tool =
        *std::ranges::find(hero().Instruments, kind, &PlayerMainCharacterController::Instrument::RInstrument)
             ->InstrumentObject;
    EXPECT_TRUE(tool.find<SoundSource>()->isPlaying());
    EXPECT_TRUE(happensWithin(4, [&] { return chest.uses.size() == 3; }));
    hero().StopInteract();
    advance(2);
    // The third use closed the chest and the button is up: both the sound and the tool in his hand
    // must be gone.
    EXPECT_FALSE(tool.find<SoundSource>()->isPlaying());
    EXPECT_FALSE(tool.active());
    destroyNow(&chest.object());
  }
}

TEST_F(HeroWork, HeTakesTheStandPointWithTheShortestWayAndSitsUntilTheStickMoves) {
  Workpiece& seat = thing(InteractionType::Sit, {0, 0, 4}, 99);
  // The first point is 4 m off as the crow flies, but behind the wall, whose end lies at x = -4 or
  // 4, so the way round is about 9 m. The second is 5 m away with nothing between, and he must
  // choose it.
  for (Vector3 at : {Vector3{0, 0, 4}, Vector3{-5, 0, 0}}) {
    Object& stand = createObject("Stand");
    stand.setPosition(at);
    seat.InteractionPosition.push_back({&stand, nullptr});
  }
  frame();
  tapUse();
  EXPECT_TRUE(hero().isSitting);
  EXPECT_NEAR(place().x, -5, 0.2f);

  // A short push is not enough to move him from the seat; the longer one after it is.
  tilt(0, -1, 0.3);
  EXPECT_NEAR(place().x, -5, 0.2f);
  tilt(0, -1, 1);
  EXPECT_GT(place().x, -4);
  // Sitting down is one use and getting up counts as another.
  EXPECT_EQ(seat.uses.size(), 2u);
}

TEST_F(HeroWork, ASleeperStaysWhereHeLiesUntilHeIsWoken) {
  const Vector3 bed = place();
  hero().StartSleep();
  // The stick must do nothing while he sleeps.
  tilt(1, 0, 2);
  EXPECT_NEAR(distance(place(), bed), 0, 0.1f);
  hero().StopSleep();
  advance(2);
  tilt(1, 0, 1);
  EXPECT_GT(distance(place(), bed), 1);
}

TEST_F(HeroWork, AMirrorShowsHimEveryCutAndHeKeepsTheLastOne) {
  const auto look = [] {
    const auto& body = *hero().currentBodyController;
    // The pair holds its own copies, so a look kept from before the restart can be compared with
    // the new hero's.
    return std::pair(body.GetBodyPart(BodyParts::Hair), body.GetBodyPart(BodyParts::Beard));
  };
  Object& mirror =
      instantiate(ItemShape::of(*ItemManager::database()->item(ItemName::HomeFurniture_LoftMirror)), {4, 0, 0}, {});
  std::set<std::pair<std::string, std::string>> seen{look()};
  for (int cuts = 0; cuts < 11; ++cuts) {
    mirror.find<InteractionObject>()->ApplyInteraction();
    seen.insert(look());
  }
  // The look he began with and eleven cuts make twelve different pairs, so none comes twice.
  EXPECT_EQ(seen.size(), 12u);
  const auto last = look();
  restart();
  begin(kBareScene);
  EXPECT_EQ(look(), last);
}

TEST_F(HeroWork, AutoModeGathersAndFightsUntilNothingIsLeftAndOpensNothing) {
  wear(ItemName::Weapons_FireAxe);
  Workpiece& tree = thing(InteractionType::Felling, {0, 0, 6}, 3, {RequiredInstrument::FireAxe});
  Workpiece& stone = thing(InteractionType::PickUp, {-20, 0, -20});
  Workpiece& chest = thing(InteractionType::Chest, {2, 0, 0});
  Object& letter = createObject("Letter");
  letter.setPosition({0, 0, -3});
  letter.add<LetterObject>();
  // Outside the place, so he must finish without it.
  Workpiece& beyondTheEdge = thing(InteractionType::PickUp, {40, 0, 0});
  auto* enemy = instantiate(*loadTemplate("Enemies/Walker"), {20, 0, 20}, {}).find<BaseCharacterController>();

  hero().Auto();
  // Nobody switches the mode off here: it has to end by itself once there is nothing left to do.
  EXPECT_TRUE(happensWithin(60, [] { return !hero().AutoFlag; }));
  EXPECT_EQ(tree.uses.size(), 3u);
  EXPECT_EQ(stone.uses.size(), 1u);
  EXPECT_TRUE(chest.uses.empty());
  EXPECT_TRUE(letter.find<LetterObject>()->canInteract);
  EXPECT_TRUE(beyondTheEdge.uses.empty());
  EXPECT_TRUE(enemy->isDead());

  // Gives him work again, so that the mode is still running when the stick ends it.
  thing(InteractionType::PickUp, {-20, 0, 0});
  hero().Auto();
  advance(0.5);
  tilt(1, 0, 0.1);
  EXPECT_FALSE(hero().AutoFlag);
}

TEST_F(HeroWork, AnErrandLeadsThroughAnExitAndOnlyTheStickLeadsOut) {
  instantiate(*loadTemplate("kit/Exit"), {0, 0, -5}, {});
  Workpiece& beyond = thing(InteractionType::PickUp, {0, 0, -9});
  // The way to this thing crosses the exit at z = -5. Walking there on an errand must not change
  // the scene.
  tapUse(5);
  EXPECT_EQ(beyond.uses.size(), 1u);
  Workpiece& inside = thing(InteractionType::PickUp, {0, 0, -4});
  tapUse();
  EXPECT_EQ(inside.uses.size(), 1u);
  tilt(1, -1, 0.2);  // along the edge
  tilt(1, 1, 0.1);   // back into the place
  ASSERT_EQ(scenes().active().name(), kBareScene);
  ASSERT_FALSE(LocationLoader::isChangingScene());

  // As the camera sees it, this tilt leads straight down the z axis and out, while the first ran
  // along x and the second back in.
  tilt(-1, -1, 0.1);
  EXPECT_TRUE(LocationLoader::isChangingScene());
}

TEST_F(HeroWork, HeArrivesOnHisVehicleAndTakesNoOrdersUntilHeHasClimbedDown) {
  Object &from = createObject("From"), &to = createObject("To");
  from.setPosition({-20, 0, -10});
  to.setPosition({-10, 0, -10});
  LocationSettings& location = *LocationSettings::Instance;
  location.TransportTypes = {{.TransportType = Transport::ATV,
                              .levelTransportSettigns = {{.ArriveStartPosition = &from, .ArriveEndPosition = &to}}}};
  GameManager::Instance->travelTransport = Transport::ATV;
  GameManager::Instance->travelTransportDriving = true;
  // Arriving is not allowed yet, so the call must not start a ride.
  location.PlayerChangePosition(false);
  EXPECT_FALSE(Hero::IsArriving);

  location.CanArrive = true;
  location.PlayerChangePosition(false);
  tilt(1, 0, 1);
  hero().Attack(true, true);
  EXPECT_EQ(legs().State, State::Idle);
  // After one second he is about halfway between -20 and -10. Neither the stick nor the attack
  // button has changed that.
  EXPECT_NEAR(place().x, -15, 1);
  EXPECT_TRUE(happensWithin(3, [] { return !Hero::IsArriving; }));
  EXPECT_LT(distance(place(), to.position()), 2);
  tilt(1, 0, 1);
  EXPECT_GT(distance(place(), to.position()), 2);
}

// He has set off already when he thinks of building.
TEST_F(HeroWork, HisPlanIsRolledUpInTheNextPlace) {
  wear(ItemName::Weapons_Bat);
  hero().StartBuilding();
  go(kBareScene);
  // The change of place must end the building: the blueprint disappears and the bat is back in his
  // hand.
  EXPECT_FALSE(hero().currentBodyController->BuildingBlueprintPosition->active());
  EXPECT_TRUE(hero().currentWeaponGO->active());
}

class HeroSteps : public HeroTest {
 protected:
  // Looks at the playing sounds after each frame, as a step may be over before the walk is.
  // Everything that is not a step is dropped, and the set keeps each name once.
  std::set<std::string> heardOnTheWay() {
    std::set<std::string> heard;
    input().setAxis("Vertical", 1);
    for (int frames = 0; frames < 64; ++frames) {
      frame();
      for (const auto& playing : playingSounds()) heard.insert(playing->sound->name());
    }
    input().setAxis("Vertical", 0);
    std::erase_if(heard, [](const std::string& name) { return !name.starts_with("step_"); });
    return heard;
  }
};

TEST_F(HeroSteps, SoundLikeWhatHeWalksOn) {
  beginWith(R"({ "name": "Cabin", "Rooms": { "rooms": [{ "style": "cabin", "from": [-9, -9], "to": [9, 9] }] } })");
  EXPECT_EQ(heardOnTheWay(), (std::set<std::string>{"step_wood"}));
  // Without the cabin the same walk must sound of bare ground, so the floor is looked up anew and
  // not remembered.
  findObject("Cabin")->setActive(false);
  EXPECT_EQ(heardOnTheWay(), (std::set<std::string>{"step_ground"}));
}

}  // namespace
