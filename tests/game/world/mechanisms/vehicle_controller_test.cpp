#include "game/world/mechanisms/vehicle_controller.h"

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

  boat.Arrive({0, 0, 0}, {10, 0, 0}, 4, true);
  advance(2);
  EXPECT_NEAR(boat.object().position().x, 5, 0.1);
  advance(3);
  EXPECT_NEAR(boat.object().position().x, 10, 0.1);
  EXPECT_EQ(stops, 1);
  EXPECT_EQ(game.travelTransport, Transport::Boat);

  game.CurrentSceneName = SceneName::Home;
  boat.Arrive({10, 0, 0}, {10, 0, 0}, 0, false);
  EXPECT_EQ(stops, 2) << "there is no way to go";
  EXPECT_EQ(game.travelTransport, Transport::None);
}
