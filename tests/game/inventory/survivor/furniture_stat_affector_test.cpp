/*
 * Checks that furniture lengthens the hunger interval, by 5% for the first piece and one point
 * more for each of the next two, and that a new scene starts the count again.
 */
#include "game/inventory/survivor/furniture_stat_affector.h"

#include "game/inventory/survivor/area_stat_affector.h"
#include "tests/game/inventory/bag_test.h"

namespace {

using Corvane::Inventory::FurnitureStatAffector;

TEST_F(BagTest, FurnitureKeepsHungerAwayALittleLongerWithEachPiece) {
  const auto furnish = [&] {
    Object& table = createObject("Table");
    table.setActive(false);
    table.add<FurnitureStatAffector>()._stat = window->statHunger;
    table.setActive(true);
    frame();
    return FurnitureStatAffector::HungerAffector->onStayChangeInterval;
  };
  const auto travel = [&] {
    content("scenes/Next.json", "[]");
    scenes().load("Next");
    advance(0.2);
  };
  travel();
  // The plain interval is worked back from the first result: 63 would mean 60, then 63.6 and 64.2.
  const float first = furnish(), usual = first / 1.05f;
  EXPECT_NEAR(furnish(), usual * 1.06f, 0.01f);
  EXPECT_NEAR(furnish(), usual * 1.07f, 0.01f);

  travel();
  EXPECT_NEAR(furnish(), first, 0.01f);
}

}  // namespace
