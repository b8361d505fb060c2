/*
 * Sends a boat on two arrivals and checks its position, its engine's sound and when the journey
 * counts as over.
 */
#include "game/world/mechanisms/vehicle_controller.h"

#include "engine/audio/sound.h"
#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "game/core/game_manager.h"
#include "tests/game_test.h"

using VehicleControllerTest = GameTest;

TEST_F(VehicleControllerTest, ArrivesOnceAndIsLeftBehindAtHome) {
  GameManager& game = createObject("GameManager").add<GameManager>();
  game.SaveTravelTransport(Transport::Boat, "Boat 1");
  auto& boat = createObject("Boat").add<VehicleController>();
  int stops = 0;
  boat.OnArriveStopped.add([&] { ++stops; });
  frame();

  auto& engine = boat.object().add<SoundSource>();
  engine.sound = loadAsset<Sound>("sounds/world/engine");
  engine.loops = true;

  // Ten units in 4 seconds: the boat is at 5 after 2 seconds and has stood still for one second
  // after 5.
  boat.Arrive({0, 0, 0}, {10, 0, 0}, 4, true);
  advance(2);
  EXPECT_NEAR(boat.object().position().x, 5, 0.1);
  EXPECT_TRUE(engine.isPlaying());
  advance(3);
  EXPECT_NEAR(boat.object().position().x, 10, 0.1);
  EXPECT_FALSE(engine.isPlaying());
  EXPECT_EQ(stops, 1);
  EXPECT_EQ(game.travelTransport, Transport::Boat);

  game.CurrentSceneName = SceneName::Home;
  // With no way and no time to go, the stop has to be reported within this call, before any frame
  // runs.
  boat.Arrive({10, 0, 0}, {10, 0, 0}, 0, false);
  EXPECT_EQ(stops, 2) << "there is no way to go";
  EXPECT_EQ(game.travelTransport, Transport::None);
}
