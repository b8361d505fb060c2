/*
 * Feeds the game a canvas template cut off in mid-object and checks that play still starts with
 * the hero present, with the fault recorded under the template's name.
 */
#include <gmock/gmock.h>

#include "engine/content/content.h"
#include "game/inventory/windows/inventory_window.h"
#include "tests/location_test.h"

namespace {

using InventoryMainTest = LocationTest;

TEST_F(InventoryMainTest, ABrokenCanvasIsNamedAndTheGameGoesOn) {
  content("templates/Canvas_16x9.json", "{ \"Canvas\": ");
  beginWith();
  advance(1);
  EXPECT_TRUE(findObject("Hero"));
  EXPECT_THAT(std::exchange(contentFaults(), {}), testing::Contains(testing::HasSubstr("Canvas_16x9")));
}

}  // namespace
