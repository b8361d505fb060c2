/*
 * Builds random homes on the lot and checks that the hero can still walk to the gate and use what
 * he could use before. The fixture writes pieces straight into the building data model, brings him
 * back by one of several roads, and then asks the navigation for ways. What could be used from the
 * gate at the start serves as the measure, so a thing that was out of reach anyway is not counted
 * as lost. The later tests set up single cases by hand: objects of the story, seats at a table, a
 * guest with a mark over him, and a hero who builds around or beneath himself.
 */
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "game/building/building_assistant.h"
#include "game/building/ways_at_home.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/locations/spawners/night_guests.h"
#include "game/quests/story/chapter_start.h"
#include "game/quests/story/story_objects.h"
#include "game/scripts/home_fittings.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/long_run.h"

namespace {

using enum Cell::Positions;

// Builds homes as nobody should: over the spot where he arrives, round the whole lot, without doors or steps. Then he
// leaves, and comes back by every road.
class ComingHome : public HeroTest {
 protected:
  static BuildingAssistant& base() { return *BuildingAssistant::Instance; }

  // Answers whether the piece was permitted. It asks the base for leave and then adds the item to
  // the data model itself, so no price is paid and nothing is taken in hand. A refusal is an
  // ordinary answer that many callers ignore, while an unknown name throws, so that a misspelt
  // piece cannot pass for a refused one.
  static bool put(const char* name, Cell cell, float angle = 0) {
    auto* plan = Inventory::GetBuildingBlueprint(name);
    if (!plan) throw std::runtime_error(std::string("there is no ") + name);
    if (!base().IsBuildingPermitted(*plan, cell, false)) return false;
    // The first argument joins the blueprint's name and the cell's key, so pieces of one kind in
    // different cells get different names. The angle plays no part in it.
    const auto item =
        std::make_shared<BuildingItem>(fmt::format("{} {}", name, cell.Key()), *plan, cell, angle, plan->maxDurability);
    base().BuildingDataModel->AddItemToCollection(item);
    return true;
  }

  // Trees and rocks grow wherever chance wants them.
  void clearLand() {
    for (Object* thing : GameManager::GetParentOfTag("Resources")->children()) destroy(thing);
    frame();
  }

  // All along the outer edge of these cells.
  static void enclose(Footprint lot, const char* wall) {
    // A corner cell is visited by both loops and gets a piece on each of its two outer edges, so a
    // lot of 3 by 3 cells means 6 + 6 = 12 tries. Answers of put are dropped: where a piece is
    // refused, the edge stays as it was.
    for (int i = lot.firstI; i <= lot.lastI; ++i) put(wall, {i, lot.firstJ, Bottom}), put(wall, {i, lot.lastJ, Top});
    for (int j = lot.firstJ; j <= lot.lastJ; ++j) put(wall, {lot.firstI, j, Left}), put(wall, {lot.lastI, j, Right});
  }

  // The order matters, because each piece is permitted or refused by what already stands: floors
  // first, then the door, then the walls. Tried before the walls, the door has first claim to its
  // edge.
  void buildHouse(Footprint room) {
    for (int j = room.firstJ; j <= room.lastJ; ++j)
      for (int i = room.firstI; i <= room.lastI; ++i) put("Floor", {i, j});
    if (chance.happens(0.7f)) {
      // The ladder goes one row outside the room, in front of the door: with firstJ at 4 it is
      // tried in row 3. When this draw fails, neither is tried, and the house is meant to have no
      // way in.
      const int i = chance.whole(room.firstI, room.lastI);
      put("Door", {i, room.firstJ, Bottom});
      put("Ladder", {i, room.firstJ - 1}, 0);
    }
    enclose(room, "Wall");
    // Six is only the upper bound of what is tried. Cells may be drawn twice, and a refused piece
    // is not tried elsewhere.
    for (int pieces = chance.whole(0, 6); pieces > 0; --pieces) {
      put(chance.pick(kFurniture), {chance.whole(room.firstI, room.lastI), chance.whole(room.firstJ, room.lastJ)});
    }
  }

  // Empties the collection first, so homes do not pile up on one another, and puts all pieces
  // between entering and leaving building mode. The layers are a house, a fence round the lot,
  // scattered floors and scattered pieces; each may be left out by chance. With isOverArrival the
  // house is certain, and its draw is skipped altogether by the short circuit.
  void buildHome(bool isOverArrival = false) {
    base().BuildingDataModel->ClearCollection();
    base().EnterToBuildingMode({});
    if (isOverArrival || chance.happens(0.5f)) {
      const Cell door = base().addressOf(arrival);
      // The lower corner lies at or before the arrival cell and the upper one at or beyond it, so
      // he arrives inside the room whatever is drawn. With arrival in cell (10, 12) and draws of
      // 2, 3, 1 and 0 the room reaches from (8, 9) to (11, 12).
      buildHouse({door.mapI - chance.whole(0, 3), door.mapJ - chance.whole(0, 3), door.mapI + chance.whole(0, 1),
                  door.mapJ + chance.whole(0, 3)});
    }
    if (chance.happens(0.4f)) {
      // The gate is tried before the fence, for the same reason as the door before the walls. In
      // the other half of the fenced homes the fence is drawn round without it.
      if (chance.happens(0.5f)) put("Gate", {base().maxI, chance.whole(1, base().maxJ), Right});
      enclose({1, 1, base().maxI, base().maxJ}, "Fence");
    }
    // One share is drawn for the whole home, so homes differ from nearly bare to nearly covered.
    // In half of them the share is 0 and this layer adds nothing.
    const float floors = chance.happens(0.5f) ? chance.between(0, 1) : 0;
    for (const Cell& cell : base().grid) {
      if (chance.happens(floors)) put("Floor", cell);
    }
    // These are tries, not pieces: the cell, the edge and the angle are drawn without looking at
    // what stands there, and put refuses whatever does not fit.
    for (int pieces = chance.whole(0, 300); pieces > 0; --pieces) {
      const Cell cell{chance.whole(1, base().maxI), chance.whole(1, base().maxJ),
                      chance.pick(membersOf<Cell::Positions>())};
      put(chance.pick(kPieces), cell, 90.f * static_cast<float>(chance.whole(0, 3)));
    }
    base().ExitFromBuildingMode();
  }

  // Roads are told apart by their text, and whatever matches no special case ends in the plain
  // go(scene). A failed ASSERT only leaves this method, so the caller has to wrap it in
  // ASSERT_NO_FATAL_FAILURE to stop as well.
  void comeBack(const std::string& scene, const std::string& road) {
    GameManager& game = *GameManager::Instance;
    game.travelTransport = road == "by boat" ? Transport::Boat : road == "by ATV" ? Transport::ATV : Transport::None;
    game.travelTransportDriving = true;
    if (road == "after a restart") {
      restart();
      begin(scene);
    } else if (road == "after his death") {
      // The road after his death does not look at scene, since wakeAtHome leads to one place. That
      // fits, because the caller takes this road only when the scene is Home.
      hero().TakeDamage(10'000, DamageType::Hit, false, false, 0);
      advance(2);
      Resurrection::wakeAtHome();
      arrive();
    } else {
      if (road == "from prison") go("Prison");
      go(scene);
    }
    // Nothing may be measured while he is still arriving, because place() would give a point on
    // his way in.
    ASSERT_TRUE(happensWithin(20, [] { return !Hero::IsArriving; }));
    advance(0.5);
  }

  static Vector3 gate() { return *groundAtGate(); }

  // The doors object lives until the return, so it covers the whole search. The search is limited
  // to the areas that the hero's own agent may walk on.
  static bool canUse(const InteractionObject& thing, Vector3 from) {
    const OpenedDoors doors;
    return placeToUse(thing, from, hero().navAgent->areas).has_value();
  }

  // No built door opens to who comes at night.
  static bool isGuestOutside() {
    // A scene without night guests counts as passed. Otherwise FindPointForSpawn has to run first,
    // because it chooses the spawnPoint that is read below. A path may be found that ends short of
    // its goal, hence the second question whether it is complete.
    auto* guests = findFirst<NightGuestsControl>();
    if (!guests) return true;
    guests->FindPointForSpawn();
    NavigationPath way;
    return navigation().findPath(gate(), guests->spawnPoint, way) && way.complete();
  }

  // Not what grows on his land, nor what he has built there.
  static std::vector<InteractionObject*> thingsOfOthers() {
    std::vector<InteractionObject*> things;
    // A thing is left out if it lies in a cell of the lot and has no ObstacleCellController, or if
    // it hangs below the base object. One with that controller is kept even on his land.
    for (auto* thing : findEvery<InteractionObject>()) {
      const Cell cell = base().addressOf(thing->object().position());
      const bool isOnHisLand = base().cellAt(cell.mapI, cell.mapJ) && !thing->object().find<ObstacleCellController>();
      if (!isOnHisLand && !thing->object().isBelow(base().object())) things.push_back(thing);
    }
    return things;
  }

  // Every home is drawn from this one generator, so one more draw anywhere shifts all the homes
  // that come after it.
  Random chance{seedOr(5)};
  // Has to be set before buildHome, which lays the house round it.
  Vector3 arrival;
  static inline const std::vector<const char*> kFurniture{"Box", "Smithy", "Bonfire", "Small Star Carpet"};
  // Floor and Wall stand here twice, which gives each of them 2 of the 15 places and makes them
  // likelier than the rest.
  static inline const std::vector<const char*> kPieces{"Floor",  "Floor",  "Ladder",  "Wall",   "Wall",
                                                       "Window", "Door",   "Arch",    "Fence",  "Gate",
                                                       "Box",    "Smithy", "Bonfire", "Garden", "Stakes"};
};

// The usable names are gathered from the gate before the first random home is built. After each
// return, things with those names must be usable from where he stands. Names are the key, so
// things that share a name are judged by one entry.
TEST_F(ComingHome, HeCanWalkToTheGateAndToAllThatWaitsThere) {
  const std::vector<std::string> usual{"on foot", "by ATV"},
      all{"on foot", "by ATV", "by boat", "after his death", "after a restart", "from prison"};
  for (const std::string scene : {"Home", "BattlepassVillage", "BattlepassChristmas"}) {
    restart();
    begin(scene);
    arrival = place();
    std::set<std::string> usable;
    for (const auto* thing : thingsOfOthers()) {
      if (canUse(*thing, gate())) usable.insert(thing->object().name());
    }
    // The first home always gets a house over the spot where he arrives, so even the short run
    // covers that case.
    for (int home = 0; home < shortOrLong(2, 40); ++home) {
      buildHome(home == 0);
      for (const std::string& road : scene == "Home" ? all : usual) {
        SCOPED_TRACE(fmt::format("{} {}, {}", scene, home, road));
        ASSERT_NO_FATAL_FAILURE(comeBack(scene, road));
        EXPECT_TRUE(canWalk(place(), gate()));
        EXPECT_TRUE(isGuestOutside());
        for (const auto* thing : thingsOfOthers()) {
          const std::string& name = thing->object().name();
          EXPECT_TRUE(!usable.contains(name) || canUse(*thing, place())) << name;
        }
      }
    }
  }
}

// Round 0 is the measuring round, with a single floor in cell (10, 12): what can be used then goes
// into usable, and the random homes of the later rounds must not take it away. The loop runs up to
// and including its limit, so a limit of 3 means four rounds.
TEST_F(ComingHome, WhateverTheStoryPutsThereStandsWhereHeCanGetAtIt) {
  begin("Home");
  arrival = place();
  std::set<std::string> usable;
  for (int home = 0; home <= shortOrLong(3, 60); ++home) {
    // The first one is in nobody's way.
    home > 0 ? buildHome() : void(put("Floor", {10, 12}));
    go("Home");
    for (auto* gate : findEvery<StoryGate>()) {
      // In his first hour nothing is built yet.
      if (gate->isOpen() || std::ranges::count(gate->during, "Main_adv_SuperNewTutorialStartQuest")) continue;
      // Each gate's objects are switched on just for their own check and off again at the end, so
      // those of one gate do not stand in the way of the next.
      for (Object* child : gate->object().children()) child->setActive(true);
      // The places are noted before any time passes. The 0.2 seconds after that give things a
      // chance to step aside, and in round 0 none of them may have used it.
      std::map<const InteractionObject*, Vector3> ownPlaces;
      for (const auto* thing : gate->object().findAllBelow<InteractionObject>())
        ownPlaces[thing] = thing->GetPosition();
      advance(0.2);
      for (const auto* thing : gate->object().findAllBelow<InteractionObject>()) {
        const std::string name = gate->object().name() + "/" + thing->object().name();
        const Vector3 spot = thing->object().position();
        EXPECT_TRUE(home > 0 || spot == ownPlaces[thing]) << name << " has moved for nothing";
        const auto* room = thing->object().find<ObstacleCellController>();
        // A thing that keeps its place does not enter usable, so only its standing still in round
        // 0 is checked, not whether he can reach it.
        const bool mayMove = !room || !room->keepsPlace;
        if (home == 0 && mayMove && canUse(*thing, *groundAtGate())) usable.insert(name);
        if (!usable.contains(name)) continue;
        EXPECT_TRUE(canUse(*thing, *groundAtGate())) << "home " << home << ": " << name;
        // Whatever has been moved must stand on top of a floor in its cell and not be sunk into
        // it; 0.1 is allowed for small differences.
        EXPECT_GE(spot.y, base().heightAt(base().addressOf(spot)) - 0.1f) << "home " << home << ": " << name;
      }
      for (Object* child : gate->object().children()) child->setActive(false);
    }
  }
  // Things outside usable are skipped without a word, so an empty set would let the whole test
  // pass. This keeps the measuring round honest.
  EXPECT_GT(usable.size(), 40u);
}

// Floors and walls fill four cells at the right edge of the lot before the scene is entered. The
// guests sit just beyond that edge, so their cells must have an index above maxI, and a guest
// pushed from his chair would end up farther than 2.4 from the table.
TEST_F(ComingHome, AtTheLastSupperEverybodyKeepsHisChairWhateverHeHasBuiltBesideIt) {
  begin("Home");
  skipStoryTo("Epilogue");
  giveQuest(QuestRuntime::findQuest("Epilogue"));
  for (int j = 13; j <= 16; ++j) put("Floor", {base().maxI, j}), put("Wall", {base().maxI, j, Right});
  go("Home");
  const Vector3 table = findObject("Laid")->position();
  for (const char* guest : {"Sleeper", "Nora", "Jessica", "Vavo", "Kealoha", "Callisto", "Agata"}) {
    const Vector3 seat = findObject("Those who stay")->parent()->descendant(guest)->position();
    EXPECT_LT(distance(seat, table), 2.4f) << guest;
    EXPECT_GT(base().addressOf(seat).mapI, base().maxI) << guest;
  }
}

TEST_F(ComingHome, TheMarkOverAGuestWhoHasToStepAsideGoesWithHim) {
  begin("Home");
  clearLand();
  const Vector3 spot{-5, 0, 5};
  base().BuildingDataModel->ClearCollection();
  base().EnterToBuildingMode({});
  const Cell middle = base().addressOf(spot);
  // The room is 3 by 3 cells with walls all round and no door, and the guest is put in its middle
  // cell. He therefore has to move by more than 1, and the mark, made at the same spot, must end
  // within 0.1 of him.
  const Footprint room{middle.mapI - 1, middle.mapJ - 1, middle.mapI + 1, middle.mapJ + 1};
  for (int j = room.firstJ; j <= room.lastJ; ++j)
    for (int i = room.firstI; i <= room.lastI; ++i) put("Floor", {i, j});
  enclose(room, "Wall");
  base().ExitFromBuildingMode();
  go("Home");
  const Object& mark = instantiate(*loadTemplate("story/Sign"), spot, {});
  const Object& guest = instantiate(*loadTemplate("story/Person"), spot, {});
  advance(1);
  EXPECT_GT(distance(guest.position(), spot), 1);
  EXPECT_LT(distance(guest.position(), mark.position()), 0.1f);
}

TEST_F(ComingHome, NoFloorGoesUnderHisFeetOrOverWhatLiesThereAndHeGetsOutOfTheHole) {
  begin("Home");
  clearLand();
  auto& letter = instantiate(*loadTemplate("Resource/Letter"), {-15, 0, 5}, {});
  for (const bool hasHouse : {false, true}) {
    SCOPED_TRACE(hasHouse);
    // The old home is removed and redrawn before he is set down, so in both rounds he stands on
    // bare ground when building begins.
    base().BuildingDataModel->ClearCollection();
    base().DrawBuiltItems();
    hero().movementController->TeleportTo({-4, 0, 5});
    frame();
    BuildingUIController::OpenBuildingWnd(true, BuildingType::Building);
    EXPECT_FALSE(put("Floor", base().addressOf(letter.position())));
    const Cell his = base().addressOf(place());
    const Footprint lot{his.mapI - 2, his.mapJ - 2, his.mapI + 2, his.mapJ + 2};
    // Of the 25 cells exactly one must be refused, the one he stands in, which leaves him in a
    // hole with 24 floors around it.
    for (int j = lot.firstJ; j <= lot.lastJ; ++j)
      for (int i = lot.firstI; i <= lot.lastI; ++i) EXPECT_EQ(put("Floor", {i, j}), i != his.mapI || j != his.mapJ);
    if (hasHouse) {
      EXPECT_TRUE(put("Door", {his.mapI, lot.firstJ, Bottom}));
      EXPECT_TRUE(put("Ladder", {his.mapI, lot.firstJ - 1}));
      enclose(lot, "Wall");
    }
    base().DrawBuiltItems();
    // Leaving building mode is the moment that matters: one second later he must have a way to the
    // gate, with or without the house round him.
    BuildingUIController::HideBuildingMode();
    advance(1);
    EXPECT_TRUE(canWalk(place(), *groundAtGate()));
  }
}

TEST_F(ComingHome, WhoStandsOnAFloorWithoutStepsGetsDownButNotThroughWalls) {
  begin("Home");
  clearLand();
  const Vector3 spot{-5, 0, 5};
  for (const bool hasWalls : {false, true}) {
    base().BuildingDataModel->ClearCollection();
    base().DrawBuiltItems();
    // He waits 12 away while the floor is laid, because a cell under his feet would be refused and
    // all 25 are needed here. Only when the floor is drawn is he set on top of it.
    hero().movementController->TeleportTo(spot + Vector3(0, 0, 12));
    frame();
    BuildingUIController::OpenBuildingWnd(true, BuildingType::Building);
    const Cell middle = base().addressOf(spot);
    const Footprint lot{middle.mapI - 2, middle.mapJ - 2, middle.mapI + 2, middle.mapJ + 2};
    for (int j = lot.firstJ; j <= lot.lastJ; ++j)
      for (int i = lot.firstI; i <= lot.lastI; ++i) ASSERT_TRUE(put("Floor", {i, j}));
    if (hasWalls) enclose(lot, "Wall");
    base().DrawBuiltItems();
    hero().movementController->TeleportTo(spot);
    BuildingUIController::HideBuildingMode();
    advance(1);
    // Without walls he must be off the lot and able to walk to the gate. With walls the opposite
    // is expected on both counts: he is still on the floor and has no way out.
    EXPECT_EQ(canWalk(place(), *groundAtGate()), !hasWalls);
    EXPECT_EQ(lot.covers(base().addressOf(place())), hasWalls);
  }
}

}  // namespace
