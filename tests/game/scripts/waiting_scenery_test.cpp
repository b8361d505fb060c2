/*
 * Tests scenery, map markers, windows and developers' tools inside a running world. A test starts
 * in a named location with begin or go, or in a bare scene with beginWith, and adds further
 * objects from JSON with put. It then moves the hero or changes quality, window, touches or stored
 * values, and lets time pass before it looks, since many of these scripts answer in a later frame.
 * Results are read from objects, materials, shared shader values or the text on the screen.
 */
#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/localisation/localisation.h"
#include "engine/looks/model.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/material.h"
#include "engine/storage/files.h"
#include "engine/text/strings.h"
#include "engine/widgets/canvas.h"
#include "game/characters/hero/instrument_controller.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "game/core/windows/ui_window.h"
#include "game/environment/background_music.h"
#include "game/environment/sky_effects.h"
#include "game/environment/water.h"
#include "game/locations/kit/land.h"
#include "game/locations/kit/land_shape.h"
#include "game/locations/map_marker.h"
#include "game/scripts/developers/controls.h"
#include "game/scripts/developers/map_trials.h"
#include "game/services/data_player_perfs.h"
#include "game/world/mechanisms/mechanism_trigger.h"
#include "game/world/mechanisms/stand_trigger.h"
#include "tests/game/world/world_test.h"

// Scenery, widgets and developers' tools that wait for their scenes, and need more around them than one area.
namespace {

// Gives the tests one simple state machine, a way to place objects from JSON, and a way to ask
// whether a machine is running.
class WaitingScenery : public WorldTest {
 protected:
  WaitingScenery() {
    // Off comes first and is where a machine rests. Two triggers lead to On and one back, so
    // scripts that use different triggers can share the file, and the tag on the state is what
    // runs looks for.
    content(
        "animations/Switch.json",
        R"({ "class": "StateMachine", "triggers": ["isRepaired", "Start", "Stop"], "clips": { "Still": { "length": 1 } },
      "layers": [{ "states": { "Off": { "clip": "Still" }, "On": { "clip": "Still", "tag": "On" } },
        "fromAnywhere": [{ "to": "On", "when": "isRepaired" }, { "to": "On", "when": "Start" }, { "to": "Off", "when": "Stop" }] }] })");
  }

  // Places an object and lets 0.1 seconds pass, so its scripts have started when the caller gets
  // it. The numbered path, Thing1, Thing2 and so on, gives each call a template of its own, even
  // when the text is the same.
  Object& put(const std::string& text, Vector3 at = {}) {
    const std::string path = "Thing" + std::to_string(++things_);
    content("templates/" + path + ".json", text);
    Object& thing = instantiate(*loadTemplate(path), at, {});
    advance(0.1);
    return thing;
  }

  // Lets half a second pass first, so that a trigger just set can take effect. Asking therefore
  // moves the world on. The object itself must have the Animator, as the result of find is used
  // unchecked.
  bool runs(const Object& machine) {
    advance(0.5);
    return machine.find<Animator>()->state()->tag == "On";
  }

 private:
  int things_ = 0;
};

TEST_F(WaitingScenery, PuddlesStandInForWaterWhoseDetailFallsWithDistance) {
  beginWith(R"({ "name": "Puddle", "tag": "LowQualityWater" })");
  VisualPerformanceSetter::SetQuality(0);
  // At 200 the lake is beyond both distances, 60 and 90, so it would show Rough wherever distance
  // counts.
  Object& lake = put(R"({ "ChangeWaterQuality": {}, "LODwater": { "models": ["Fine", "Rough"], "dist": [60, 90] },
    "children": [{ "name": "Fine", "looks": "crate" }, { "name": "Rough" }] })",
                     {200, 0, 0});
  const auto shown = [&] {
    frame();
    return std::tuple{named("Puddle").active(), named("Fine").active(), named("Rough").active()};
  };
  // At quality 0 distance has no say: the far lake keeps its Fine model, and the puddle is shown
  // beside it.
  EXPECT_EQ(shown(), std::tuple(true, true, false));
  VisualPerformanceSetter::SetQuality(2);
  // At quality 2 the puddle goes and distance decides: Rough from afar, Fine once the lake has
  // been moved to the origin.
  EXPECT_EQ(shown(), std::tuple(false, false, true));
  lake.setPosition({});
  EXPECT_EQ(shown(), std::tuple(false, true, false));
  VisualPerformanceSetter::SetQuality(0);
  EXPECT_EQ(shown(), std::tuple(true, true, false));
}

TEST_F(WaitingScenery, WaterMirrorsOnlyWhileItIsInSight) {
  begin("Home");
  const auto& lake = *named("Film").find<WaterReflection>();
  // The third place repeats the first, to show that the mirror comes back after it has been out of
  // sight.
  for (const auto& [x, seen] : {std::pair(-23.f, true), {15.f, false}, {-23.f, true}}) {
    hero().object().setPosition({x, 0, 5});
    // Sight depends on the view, which needs time to settle after the hero has been moved at one
    // stroke.
    advance(3);
    EXPECT_EQ(lake.isInSight(), seen) << x;
  }
  // Quality 1 keeps the reflection with changed layers, while quality 0 turns the component off
  // altogether.
  VisualPerformanceSetter::SetQuality(1);
  EXPECT_TRUE(lake.changeLayers);
  VisualPerformanceSetter::SetQuality(0);
  EXPECT_FALSE(lake.isEnabled());
}

TEST_F(WaitingScenery, GroundThatComesLateIsWalkedOn) {
  beginWith();
  float x = 0;
  for (const char* builder : {"BuildNavMeshController", "UpdateNavMeshController"}) {
    // Each builder gets an island of its own, at 50 and at 100, so the ground of the first cannot
    // make a way for the second.
    const Vector3 island{x += 50, 0, 0};
    const auto hasWay = [&] {
      NavigationPath path;
      // A path may be found that ends short of its goal, so it must be complete as well.
      return navigation().findPath(island, island + Vector3{2, 0, 0}, path) && path.complete();
    };
    EXPECT_FALSE(hasWay());
    // The box is 1 high with its centre at -0.5, so its top lies at height 0. It reaches 4.5 to
    // each side, enough for both ends of the path, which are 2 apart.
    put(fmt::format(R"({{ "BoxCollider": {{ "centre": [0, -0.5, 0], "size": [9, 1, 9] }}, "{}": {{}} }})", builder),
        island);
    advance(1);
    EXPECT_TRUE(hasWay()) << builder;
  }
}

TEST_F(WaitingScenery, ARoofIsGoneWhileHeIsInAnAreaBelowIt) {
  // The area is a child of the object with the controller, and the roof is named in the
  // controller's list. Entering the area must hide the roof, and leaving must show it again.
  beginWith(R"({ "ObjectsVisibilityController": { "hardControlGameObjects": ["Roof"] }, "children": [{ "name": "Roof" },
    { "position": [9, 0, 0], "SphereCollider": { "isArea": true }, "PresencItemAreaController": {} }] })");
  stepTo({9, 0, 0});
  EXPECT_FALSE(named("Roof").active());
  stepTo({});
  EXPECT_TRUE(named("Roof").active());
}

TEST_F(WaitingScenery, CloudsGoWithTheirPlace) {
  begin("High_ridge");
  EXPECT_GT(sharedShaderValues().colour("_Color").a, 0);
  EXPECT_TRUE(sharedShaderValues().texture("_CloudsTex")->picture());
  go("Home");
  // Shared shader values belong to no single scene, so the clouds have to clear theirs when their
  // place is left. Otherwise the colour would still be set at home.
  EXPECT_EQ(sharedShaderValues().colour("_Color").a, 0);
}

TEST_F(WaitingScenery, FogKnowsItsHeadingAndTheSizeOfTheScreen) {
  beginWith(R"({ "FogEffect": {}, "rotation": 90 })");
  EXPECT_NEAR(sharedShaderValues().number("_CameraRotation"), 90, 0.1f);
  // The scale is compared with the function that works it out, as it depends on the size of the
  // window.
  EXPECT_EQ(sharedShaderValues().number("_FScaleCoef"), FogEffect::GetFogScaleCoef());
}

TEST_F(WaitingScenery, TheSeaSwellsWithTheMusic) {
  begin("Second_Isle_Smugglers_bay");
  const SoundSource& sea = *named("Breakers").find<SoundSource>();
  // A copy of the number, because sea is a live reference whose volume changes during the fade.
  const float atFirst = sea.volume;
  advance(BackgroundMusicManager::SECONDS_FADE_UP);
  EXPECT_GT(sea.volume, atFirst);
  // Louder is not enough: at the end of the fade the sea must be as loud as the music is at that
  // moment.
  EXPECT_NEAR(sea.volume, BackgroundMusicManager::Instance->currentMusic()->CurrentVolume(), 0.01f);
}

TEST_F(WaitingScenery, WaterHasItsOwnValuesAndKnowsItsShore) {
  begin("Adventurer_camp");
  const auto& water = *named("Film").find<WaterController>();
  const Material& material = *water.object().find<Visual>()->materials.front();
  // The ripples come from the water's own setting, while the shore falls back on a common texture.
  EXPECT_EQ(material.texture("_RippleTex")->name(), "Streaks");
  EXPECT_EQ(material.texture("_ShoreTex")->name(), "Foam");  // it names none of its own
  EXPECT_EQ(material.number("_FoamScale"), water.FoamScale);
  EXPECT_EQ(material.vector("_WaveDirection"), water.WaveDirection);

  // Foam goes by what the corners say of the shore.
  const Mesh& film = water.object().find<Model>()->shownLook()->mesh;
  // The first colour channel of a corner marks deep water, from 129 upwards.
  const auto isDeep = [](const MeshVertex& corner) { return corner.colour[0] > 128; };
  // Without one deep corner the loop below would check only the loose limit and prove little.
  EXPECT_TRUE(std::ranges::any_of(film.vertices, isDeep));
  for (const MeshVertex& corner : film.vertices) {
    const Vector2 place{corner.position.x, corner.position.z};
    // Deep corners must lie past the edge of the land, above 0. The others may lie up to 6 inside
    // it, where the film runs in under the shore.
    EXPECT_GT(Land::Instance->shape().beyond(place), isDeep(corner) ? 0 : -6) << place.x << ' ' << place.y;
  }
}

TEST_F(WaitingScenery, AMillTurnsAfterItsOwnRepairAndAtLaterVisits) {
  const std::string mill =
      R"({ "name": "Mill", "Animator": { "machine": "animations/Switch" }, "WaterMillController": { "anim": "Mill", "mechanismTrigger": "Works" },
    "children": [{ "template": "World/base/Mechanism", "name": "Works", "MechanismTrigger": { "_uniqueName": "Watermill 1", "mechanismBlueprint": "Watermill1" } }] })";
  beginWith();
  const Object& first = put(mill);
  // News of another mechanism must leave the mill still. Only the name of its own trigger,
  // Watermill 1, sets it going.
  MechanismTrigger::OnMechanismFinished("ATV Repair 1");
  EXPECT_FALSE(runs(first));
  MechanismTrigger::OnMechanismFinished("Watermill 1");
  EXPECT_TRUE(runs(first));
  Stored::kWatermillRepaired.set(1);
  // This second mill gets no news of a repair. It has to start by itself from the stored value, as
  // it would at a later visit.
  EXPECT_TRUE(runs(put(mill)));
}

TEST_F(WaitingScenery, ACutterIsLitAndPutOut) {
  const Object& cutter = put(
      R"({ "name": "Cutter", "Animator": { "machine": "animations/Switch" }, "FlameCutterController": { "animator": "Cutter" } })");
  cutter.find<FlameCutterController>()->StartCutting();
  EXPECT_TRUE(runs(cutter));
  // The call to runs before this let half a second pass, so Start has been used up before Stop is
  // set.
  cutter.find<FlameCutterController>()->StopCutting();
  EXPECT_FALSE(runs(cutter));
}

TEST_F(WaitingScenery, HeArrivesAtAPortalOnlyWhenHeCameThroughOne) {
  // A floor for the bare scene with two places to arrive at: the usual one at the origin and the
  // portal at z 9. It has to be given before the scene is entered.
  content("templates/kit/BareFloor.json",
          R"({ "children": [{ "template": "hero/Camera" }, { "template": "hud/Hud", "name": "Hud" },
    { "LocationSettings": { "sceneName": "Clean_scene", "ReanimatePosition": "PlayerSpawnPosition" }, "SpawnNearPortalFX": { "spawnPoint": "Portal", "lookAt": "East" },
      "children": [{ "name": "PlayerSpawnPosition" }, { "name": "Portal", "position": [0, 0, 9] }, { "name": "East", "position": [9, 0, 9] }] },
    { "BoxCollider": { "centre": [0, -0.5, 0], "size": [60, 1, 60] }, "NavigationSurface": {} }] })");
  begin("Home");
  SettingsExtension::SetBool("Turn_Portal_FX_On", true);
  go(kBareScene);
  EXPECT_NEAR(place().z, 9, 0.1f);
  // He looks from the portal at (0, 0, 9) to East at (9, 0, 9), which is straight along x.
  EXPECT_GT(hero().object().forward().x, 0.99f);
  go("Home");
  go(kBareScene);
  // The flag was not set again, so the first arrival must have used it up. Otherwise he would
  // stand at 9 once more.
  EXPECT_NEAR(place().z, 0, 0.1f);
}

TEST_F(WaitingScenery, AFullBagIsMentionedOnTheWayToAFind) {
  beginWith(R"({ "position": [9, 0, 0], "PickUpObject": { "PickUpItems": [{ "pickupItem": "Resources_Rope" }] },
    "children": [{ "SphereCollider": { "isArea": true }, "TriggerWithFullInventory": {} }] })");
  // Steps out before stepping in, since the warning comes on entering the area. Without the first
  // step a second call would find him already inside.
  const auto isWarned = [&] {
    stepTo({});
    stepTo({9, 0, 0});
    return contains(screen(), localisation().textOr("Inventory/IsFull_Inventories", "Inventories"));
  };
  // The bag has to get its rope before it is filled up. The find is rope too and can join that
  // stack although no cell is free.
  carry(ItemName::Resources_Rope, 1);
  fillBag();
  EXPECT_FALSE(isWarned()) << "it fits on the stack";
  Item& rope = *Inventory::FindItemInventory(ItemName::Resources_Rope);
  // Changes the item in the bag itself. With its stack full there is no room left for more rope,
  // and the warning must come.
  rope.currentStackSize = rope.maxStackSize;
  EXPECT_TRUE(isWarned());
}

TEST_F(WaitingScenery, AGunHangsAsItsRackSays) {
  beginWith();
  Item& pistol = give(ItemName::Weapons_Pistol);
  // The rack's entry is written with the pistol's own subtype, so the two match whatever that
  // subtype is called. The doubled braces are single ones after fmt::format.
  auto& rack = *put(fmt::format(R"({{ "template": "World/WeaponStand", "ItemWeaponStandConfiguration": {{
    "configOffset": [{{ "weaponSubType": "{}", "positionOffset": [0, 0.5, 0] }}] }} }})",
                                textOf(pistol.WeaponSubtype)))
                    .find<Corvane::Inventory::WeaponStandTrigger>();
  rack.SetItems({&pistol.CreateCopy()});
  rack.VisualizeItems();
  // The weapon hangs as a child of the peg, so the offset of 0.5 shows in its local position.
  EXPECT_EQ(named("Peg1").children().at(0)->localPosition().y, 0.5f);
}

TEST_F(WaitingScenery, AMarkerThatIsHiddenBeforeItsFirstFrameGetsItsIconWhenItIsShown) {
  beginWith();
  Object& thing = put(R"({ "MapMarker": {} })");
  thing.setActive(false);
  frame();
  thing.setActive(true);
  frame();
  EXPECT_TRUE(thing.find<MapMarker>()->MarkerImage);
}

TEST_F(WaitingScenery, TheMarkerOfAnExtraFollowsHimThoughHeIsNoEnemy) {
  beginWith(R"({ "name": "Extra", "MapMarkerTimelineNPC": { "UpgratePosition": true, "UpgrateRotation": true } })");
  auto& marker = the<MapMarkerTimelineNPC>("Extra");
  const Object& icon = marker.MarkerImage->object();
  // Place and turn are copied before the move, as icon goes on changing.
  const Vector3 before = icon.localPosition();
  const float turn = icon.localRotation().euler().z;
  marker.object().setPosition({2, 0, 0});
  marker.rotateOffset = 30;
  advance(0.2);
  // A step of 2 in the world moves the icon by 17 on the map, which is 8.5 for each unit.
  EXPECT_NEAR(distance(icon.localPosition(), before), 17, 0.1f);
  // The remainder takes care of a turn past 360: from 350 to 20 the difference is -330, which
  // becomes 30.
  EXPECT_NEAR(std::remainder(icon.localRotation().euler().z - turn, 360), 30, 0.1f);
}

TEST_F(WaitingScenery, AWideScreenWidensTheSheetWhichStillFollowsItsOwnSide) {
  setWindowSize({2048, 1024});
  const auto& canvas = *put(R"({ "Canvas": { "matchHeight": 0 }, "CustomCanvasScaler": {} })").find<Canvas>();
  EXPECT_FLOAT_EQ(canvas.scale(), 1);
  setWindowSize({3072, 1024});
  advance(0.1);
  // With matchHeight at 0 the scale follows the width, and half as much again would make it 1.5.
  // It stays at 1 because the sheet itself is widened in the same measure.
  EXPECT_FLOAT_EQ(canvas.scale(), 1);
  setWindowSize({1280, 720});
}

TEST_F(WaitingScenery, AgreeingClosesTheWordAboutASkill) {
  beginWith();
  auto& window =
      *put(R"({ "Canvas": {}, "children": [{ "UIWindow": {}, "SkillDialog": {}, "children": [{ "name": "agreeButton", "Button": {} }] }] })")
           .findBelow<UIWindow>(Inactive::Include);
  window.Show();
  // Stops here if the button could not be pressed, as the state of the window would then say
  // nothing about agreeing.
  ASSERT_TRUE(press("agreeButton"));
  EXPECT_FALSE(window.isVisible());
}

TEST_F(WaitingScenery, DevelopersSetTheHourAndThePace) {
  beginWith();
  // All three tools sit on one object and work in the same frames, so the numbers below are what
  // they make of it together.
  auto& slider = *put(R"({ "Slider": {}, "CurrentTimeSlider": {}, "DemoMobileControls": {}, "KeyboardControl": {} })")
                      .find<Slider>();
  slider.setValue(0.8f);
  input().beginTouch(0, {windowSize().x * 0.4f, windowSize().y / 2});
  input().pressKey(Key::PageDown);
  advance(0.1);
  EXPECT_NEAR(GameManager::Instance->CurrentTimeOfDay(), 0.75f, 0.005f);
  // The slider was set to 0.8 but has to end at 0.75 along with the hour. So it does not only set
  // the time, it also follows it.
  EXPECT_NEAR(slider.value(), 0.75f, 0.005f);
  EXPECT_FLOAT_EQ(time().scale(), 0.3f);
}

TEST_F(WaitingScenery, TheFogButtonWorksOnlyWhileItsControllerIsOn) {
  Object& panel =
      put(R"({ "DebugFogController": { "fogOfWarPE2D": "Fog" }, "children": [{ "name": "Fog", "CloudPE": {} },
    { "name": "onOffFogBtn", "Button": {} }, { "name": "onOffFogBtnText", "Label": { "text": "Fog" } }] })");
  // The first press turns the fog off. The second comes while the controller is disabled and must
  // change nothing, so the text stays at the minus. The third turns the fog on again.
  for (const auto& [isOn, text] : {std::pair{true, "Fog-\n"}, {false, "Fog-\n"}, {true, "Fog+\n"}}) {
    panel.find<DebugFogController>()->setEnabled(isOn);
    press("onOffFogBtn");
    EXPECT_EQ(screen(), text);
  }
}

TEST_F(WaitingScenery, EffectsOverAMapGiveTheirMaterialOnlyWhatItHasAUseFor) {
  // Both effects use this one material, which names two numbers, each 0 at first. They are to fill
  // in those two and must not add _CloudTilingX, which it does not name.
  content("materials/Map.json", R"({ "class": "Material", "numbers": { "_Threshold": 0, "_RollSpeed": 0 } })");
  put(R"({ "MapEdgesPE": { "Shader": "materials/Map" }, "CloudPE": { "Shader": "materials/Map" } })");
  const Material& map = *loadAsset<Material>("materials/Map");
  EXPECT_EQ(map.number("_Threshold"), 0.7f);
  EXPECT_EQ(map.number("_RollSpeed"), 3);
  EXPECT_FALSE(map.has("_CloudTilingX"));
}

TEST_F(WaitingScenery, AFingerDragsTheTestCameraAsFarAsTheMapGoes) {
  const Object& camera = put(R"({ "CameraMoverTest": { "dragSpeed": 1 } })");
  input().beginTouch(0, {600, 600});
  frame();
  // A move of 3 pixels is too short to count as a drag. The next one is measured from where the
  // touch began: 600 - 580 gives 20 on x. The 500 pixels downwards would give 500 on z, but the
  // edge of the map stops the camera at 130.
  for (const auto& [finger, place] : {std::pair{Vector2{597, 600}, Vector3{}}, {{580, 100}, {20, 0, 130}}}) {
    input().moveTouch(0, finger);
    frame();
    EXPECT_EQ(camera.position(), place);
  }
}

TEST_F(WaitingScenery, CountedObjectsGetTheirNamesBack) {
  const Object& tree = put(R"({ "name": "Tree", "children": [{ "children": [{}] }] })");
  // Copied, because the counter changes the name of the tree itself.
  const std::string name = tree.name();
  Object& counter = put(R"({ "TestCount": {} })");
  // One child and one grandchild make 2, so the whole tree below is counted and not just the first
  // level.
  EXPECT_EQ(tree.name(), name + "_###_2");
  counter.setActive(false);
  EXPECT_EQ(tree.name(), name);
}

TEST_F(WaitingScenery, ADumpReplacesTheGameUnlessItCannotBeRead) {
  beginWith();
  auto& dump = *put(R"({ "LoadDump": {} })").find<LoadDump>();
  // The number of the process keeps test runs at the same time from sharing one file.
  dump.pathFile = testing::TempDir() + "ashmoor-dump-" + std::to_string(getpid());
  // The state is taken before the name is changed to Bob, so it still holds Anna.
  const std::string annas = SaveToCloud::DataPlayerPerfs::CreateCurrentState(true).SerializeToXML();
  Stored::kPlayerName.set("Bob");
  // The rubbish comes first, while Bob is the stored name: a file that cannot be read must leave
  // him there. The real dump then has to bring Anna back.
  for (const auto& [text, name] : {std::pair<std::string, std::string>{"rubbish", "Bob"}, {annas, "Anna"}}) {
    ASSERT_TRUE(writeTextFile(dump.pathFile, text));
    dump.Test();
    EXPECT_EQ(Stored::kPlayerName.get(), name);
  }
  std::filesystem::remove(dump.pathFile);
}

}  // namespace
