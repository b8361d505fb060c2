/*
 * Checks what a place remembers about the hero's progress: checkpoints reached, a portal used, a
 * thing hidden by a script. The scene is written as text, something is triggered in it, and then
 * the hero travels to another scene and back to see what was kept. CheckpointsTest adds a scene
 * with two checkpoints, and the other tests build their own.
 */
#include "game/quest_scenes/checkpoints.h"

#include "engine/core/scene.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/location_saver.h"
#include "game/quest_scenes/portal_enter.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

// Two gates, which stand open once he has reached the first and the second area.
class CheckpointsTest : public HeroTest {
 protected:
  void SetUp() override {
    // Each area has a radius of 1 around its centre at z 8. The place to get up lies one unit
    // further, and the gate stands at z 14, outside the area, so it is the checkpoint that opens
    // it and not his coming near.
    beginWith(
        R"({ "name": "Way", "CheckpointController": { "LocationName": "Way", "Checkpoints": ["First", "Second"] }, "children": [
      { "name": "First", "position": [0, 0, 8], "SphereCollider": { "isArea": true, "radius": 1 }, "Checkpoint": { "CheckpointID": 1, "Doors": ["Gate 1"], "SpawnPoint": "Spot 1" } },
      { "name": "Second", "position": [8, 0, 8], "SphereCollider": { "isArea": true, "radius": 1 }, "Checkpoint": { "CheckpointID": 2, "Doors": ["Gate 2"], "SpawnPoint": "Spot 2" } },
      { "name": "Spot 1", "position": [0, 0, 9] }, { "name": "Spot 2", "position": [8, 0, 9] },
      { "template": "World/Door_Remote", "name": "Gate 1", "position": [0, 0, 14] }, { "template": "World/Door_Remote", "name": "Gate 2", "position": [8, 0, 14] }] })");
  }

  // Waits a fixed six seconds without checking that he has arrived, so goals must be within that
  // walk.
  void walkTo(Vector3 goal) {
    legs().MoveTo(goal, 0);
    advance(6);
  }
  static bool isOpen(const char* gate) { return findObject(gate)->find<DoorObject>()->IsOpen(); }
  static std::string revival() { return LocationSettings::Instance->ReanimatePosition->name(); }
};

TEST_F(CheckpointsTest, OpenTheirDoorsAndAreWhereHeGetsUpUntilThePlaceIsRenewed) {
  advance(3);
  EXPECT_FALSE(isOpen("Gate 1"));
  walkTo({0, 0, 8});
  EXPECT_TRUE(isOpen("Gate 1"));
  // The first area must open its own gate alone.
  EXPECT_FALSE(isOpen("Gate 2"));
  EXPECT_EQ(revival(), "Spot 1");
  walkTo({8, 0, 8});
  EXPECT_EQ(revival(), "Spot 2");

  // He leaves and returns, so what follows is read from the saved place: both gates are open, and
  // the later of the two checkpoints still counts.
  go("Flooded_Village");
  go(kBareScene);
  advance(3);
  EXPECT_TRUE(isOpen("Gate 1") && isOpen("Gate 2"));
  EXPECT_EQ(revival(), "Spot 2");

  LocationSaver::ClearSave(SceneName::Clean_scene);
  go("Flooded_Village");
  // Cleared once while he is in the place and once more after he has left, so that anything saved
  // on the way out is gone, too, before he returns.
  LocationSaver::ClearSave(SceneName::Clean_scene);
  go(kBareScene);
  advance(3);
  EXPECT_FALSE(isOpen("Gate 1") || isOpen("Gate 2"));
  EXPECT_NE(revival(), "Spot 2");
}

// He steps in, and a second later he is in the other place, where the map finds him, too.
TEST_F(HeroTest, APortalTakesHimToItsOtherEnd) {
  beginWith(
      R"({ "template": "story/observers/Portal", "name": "Portal", "LocationExit": { "SceneNameTo": "SpaceShip" } })");
  int wear = 0;
  // The wear is passed by reference, hence the variable, though the portal needs no instrument.
  findObject("Portal")->find<PortalEnter>()->ApplyInteraction(RequiredInstrument::None, wear);
  // A little more than the second that the portal takes; arrive then completes the change of
  // scene.
  advance(1.2);
  arrive();
  EXPECT_EQ(scenes().active().name(), "SpaceShip");
  EXPECT_EQ(Stored::kCurrentLocation.get(), "SpaceShip");
  const Object* landing = findObject("Before the portal");
  EXPECT_LT(distance(heroObject()->position(), landing->position()), 2);
}

// A script hides a thing in one of the boxes, where it is still found after the game was closed.
TEST_F(HeroTest, WhatAScriptStashesLiesInOneOfTheBoxes) {
  // The script has to exist before the scene begins, because an object in the scene carries it by
  // name.
  content("scripts/Hider.json", R"({ "on Hide": { "stash": { "Trash_Screwdriver": 1 } } })");
  beginWith(
      R"({ "name": "Story", "Hider": {} }, { "template": "World/Box_Crate", "position": [6, 0, 0] }, { "template": "World/Box_Crate", "position": [-6, 0, 0] })");
  // Counts boxes and not things, so 1 means that exactly one of the two crates was chosen.
  const auto hidden = [] {
    return std::ranges::count_if(findEvery<Framework::Inventory::BoxTrigger>(), [](const auto* box) {
      return box->ExistItem(static_cast<uint32_t>(ItemName::Trash_Screwdriver));
    });
  };
  EXPECT_EQ(hidden(), 0);
  tellQuests(nullptr, "Hide");
  EXPECT_EQ(hidden(), 1);
  go("Flooded_Village");
  go(kBareScene);
  // Still one after the journey: the thing was neither lost nor stashed a second time.
  EXPECT_EQ(hidden(), 1);
}

}  // namespace
