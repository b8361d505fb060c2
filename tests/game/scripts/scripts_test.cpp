/*
 * Tests small scripts that fit a scene to its surroundings: the shape of the screen, the quality
 * level, notes already read, the location's own enemies and the time of day. Objects are mostly
 * built in code, and templates are used where children or formatted labels are needed. A test then
 * changes one condition, by a setter, an event or passing time, and checks which objects are
 * active or what value a component has. Some scripts decide when they are enabled or started, so
 * their fields have to be set before that.
 */
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/platform/window.h"
#include "engine/scenery/light.h"
#include "engine/widgets/label.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "game/core/event_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/environment/day_stage_model.h"
#include "game/environment/environment_events.h"
#include "game/locations/location_settings.h"
#include "game/scripts/area_triggers.h"
#include "game/scripts/lights.h"
#include "game/scripts/picture_choices.h"
#include "game/scripts/scene_setup.h"
#include "game/world/interaction/letter_object.h"
#include "tests/game_test.h"

namespace {

using Scripts = GameTest;

TEST_F(Scripts, TheScreenChoosesTheCanvas) {
  auto& selector = createObject("Canvases").add<CanvasSelector>();
  selector.Canvas = &createObject("Wide");
  selector.Canvas43 = &createObject("Narrow");
  // Only a wide 4:3 screen gets the narrow canvas: 1024 by 768 is 1.33, 1920 by 1080 is 1.78. An
  // upright 768 by 1024 has the same sides but counts as not narrow.
  for (const auto& [size, isNarrow] :
       {std::pair(Vector2(1024, 768), true), {{1920, 1080}, false}, {{768, 1024}, false}}) {
    setWindowSize(size);
    // The selector chooses when it is enabled, so it is switched off and on to make it look at the
    // new size.
    selector.setEnabled(false);
    selector.setEnabled(true);
    EXPECT_EQ(selector.Canvas43->active(), isNarrow) << size.x;
    EXPECT_EQ(selector.Canvas->active(), !isNarrow) << size.x;
  }
}

TEST_F(Scripts, WhatHasBeenReadStaysAway) {
  PlayerPrefsExtend::SetInt("NoteStatus_12", 1);
  for (const int note : {12, 13}) {
    Object& letter = createObject("Letter " + std::to_string(note));
    // The letter stays inactive until its noteID is set and both scripts are there. Otherwise
    // HideReadLetters could start with a number that is not yet the right one.
    letter.setActive(false);
    letter.add<LetterObject>().noteID = note;
    letter.add<HideReadLetters>();
    letter.setActive(true);
  }
  frame();
  EXPECT_FALSE(findObject("Letter 12"));
  EXPECT_TRUE(findObject("Letter 13"));
}

TEST_F(Scripts, SlowDevicesAreSparedTheEffects) {
  setQualityLevel(1);
  Object& fog = createObject("Fog");
  // The empty entry stands for a gap in a scene's list, which must not upset the script.
  createObject("Effects").add<DisableObjectOnLowSettings>().effects = {&fog, nullptr};
  frame();
  EXPECT_FALSE(fog.active());
  // Levels 0 and 1 count as low and 2 does not. The change is announced directly, so the script
  // has to answer at once, without a frame in between.
  VisualPerformanceSetter::OnQualityChanged(2);
  EXPECT_TRUE(fog.active());
  VisualPerformanceSetter::OnQualityChanged(0);
  EXPECT_FALSE(fog.active());
}

TEST_F(Scripts, OnlyEnemiesWhoLiveHereStay) {
  // All three carry the tag, but the Scarecrow gets no controller. It must stay in the end, so the
  // tag alone is no reason to remove anything.
  for (const char* name : {"Neighbour", "Stray", "Scarecrow"}) createObject(name).setTag("Enemy");
  const Ref<BaseCharacterController> neighbour = &findObject("Neighbour")->add<EnemyCharacterController>();
  findObject("Stray")->add<EnemyCharacterController>();
  // Makes a new checker for each call, as the second check has to start after the settings exist.
  const auto check = [&] {
    createObject("Check").add<CheckingEnemiesOnIntermediateScene>();
    advance(0.1);
  };
  check();
  EXPECT_TRUE(findObject("Stray"));  // nobody can tell yet who lives here

  auto& settings = createObject("Settings").add<LocationSettings>();
  settings.EnemyBaseControllers = {neighbour.get()};
  check();
  EXPECT_TRUE(findObject("Neighbour"));
  EXPECT_TRUE(findObject("Scarecrow"));
  EXPECT_FALSE(findObject("Stray"));
}

TEST_F(Scripts, AVehicleLeavesATeleportNoFasterThanItMay) {
  auto& teleport = createObject("In").add<TeleportMobileRun>();
  teleport.teleportOut = &createObject("Out");
  // The way out is turned by 90 degrees, so a car that enters along z must leave along x. That is
  // why the speed is set on z and read on x.
  teleport.teleportOut->setRotation(Rotation::about(kUp, 90));
  Object& car = createObject("Car");
  car.setTag("Car");
  Body& body = car.add<Body>();
  // 35 is cut down to 20, while 12 is below the limit and must come out unchanged.
  for (const auto& [before, after] : {std::pair(35.0f, 20.0f), {12.0f, 12.0f}}) {
    body.setVelocity({0, 0, before});
    teleport.onAreaEnter(car.add<BoxCollider>());
    EXPECT_NEAR(body.velocity().x, after, 0.01);
  }
}

TEST_F(Scripts, TorchesFollowDayAndNightWhileTheHoursRule) {
  createObject("Events").add<EventManager>();
  content("templates/Torches.json", R"({ "TorchlightsController": {},
    "children": [{ "name": "LightSource", "children": [{ "name": "Torch", "Light": {} }] }] })");
  const Object& torch = place<Light>("Torches")->object();
  // The first two rows share the stage and differ only in the flag: without the rule of the hours
  // the torch burns even by day, with it the torch is out. Dusk is still too early, and only night
  // lights it.
  for (const auto& [stage, rules, burns] : {std::tuple(DayStages::Day, false, true),
                                            {DayStages::Day, true, false},
                                            {DayStages::Dusk, true, false},
                                            {DayStages::Night, true, true}}) {
    EventManager::TriggerEvent(EnvironmentEvents::DAY_STAGE_CHANGED, stage, rules);
    EXPECT_EQ(torch.active(), burns);
  }
}

TEST_F(Scripts, AFaultyLampFlashesForOneStepAtATime) {
  Object& lamp = createObject("Lamp");
  const Light& light = lamp.add<Light>();
  lamp.add<Lights_blinking>();
  // Lays down the random draws in order. 3 and 0.2 come out as the strength of the two flashes,
  // with another draw between them.
  draws({3, 0.5, 0.2, 2});
  std::vector<float> flashes;
  for (int step = 0; step < 100; ++step) {
    run().frame(Clock::kPhysicsStep);
    // The strength is noted at each step in which it differs from the usual 1. A flash that lasted
    // two steps would be listed twice and break the comparison below.
    if (light.intensity != 1) flashes.push_back(light.intensity);
  }
  EXPECT_EQ(flashes, (std::vector{3.0f, 0.2f}));
}

TEST_F(Scripts, AClockGoesOnAfterItWasHidden) {
  content("templates/Clock.json", R"({ "label": "It is {0}", "DateUpdater": {} })");
  const Label& clock = *place<Label>("Clock");
  const std::string atFirst = clock.text();
  clock.object().setActive(false);
  advance(3);
  EXPECT_EQ(clock.text(), atFirst);
  clock.object().setActive(true);
  // No time passes between showing the clock and reading it, so it has to be brought up to date as
  // it becomes active.
  EXPECT_NE(clock.text(), atFirst);
}

}  // namespace
