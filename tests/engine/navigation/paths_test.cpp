/*
 * Tests two ways to get about without a navigation mesh: a search over open and closed cells, and
 * a mover that visits objects in order. The lengths of grid paths count cells, both ends included,
 * and 0 means there is no way.
 */
#include <string_view>

#include "engine/navigation/grid_path.h"
#include "engine/navigation/path_mover.h"
#include "tests/game_test.h"

namespace {

TEST(GridPath, GoesRoundClosedCells) {
  constexpr std::string_view kMap[] = {
      "...#.",  //
      ".#.#.",  //
      ".#...",  //
      ".####",  //
      ".....",
  };
  auto isOpen = [&](GridPoint cell) { return kMap[cell.y][cell.x] == '.'; };
  auto length = [&](GridPoint from, GridPoint to, GridSteps steps) {
    return findGridPath({5, 5}, isOpen, from, to, steps).size();
  };
  EXPECT_EQ(length({4, 0}, {4, 4}, GridSteps::Straight), 17u);
  // Slanting steps cut five corners of the 17 cells, even where a closed cell touches the step.
  EXPECT_EQ(length({4, 0}, {4, 4}, GridSteps::Diagonal), 12u);
  EXPECT_EQ(length({2, 2}, {2, 2}, GridSteps::Straight), 1u);
  EXPECT_EQ(length({0, 0}, {3, 3}, GridSteps::Diagonal), 0u);
  // isOpen doesn't check its cell, so a goal off the grid must be turned down before it is asked.
  EXPECT_EQ(length({0, 0}, {9, 9}, GridSteps::Diagonal), 0u);
  auto path = findGridPath({5, 5}, isOpen, {0, 0}, {2, 1});
  EXPECT_EQ(path, (std::vector<GridPoint>{{0, 0}, {1, 0}, {2, 0}, {2, 1}}));
}

TEST_F(GameTest, APathMoverVisitsItsAnchors) {
  PathMover& mover = createObject("Cart").add<PathMover>();
  mover.speed = 2;
  for (Vector3 place : {Vector3{2, 0, 0}, {2, 0, 2}}) {
    mover.anchors.push_back(&createObject("Anchor"));
    mover.anchors.back()->setPosition(place);
  }
  advance(0.5);
  EXPECT_FALSE(mover.isMoving());
  mover.StartMoving();
  advance(1.5);
  EXPECT_TRUE(mover.isMoving());
  // At speed 2 this is 3 m: 2 to the first anchor and 1 towards the second.
  EXPECT_EQ(mover.object().position(), (Vector3{2, 0, 1}));
  EXPECT_EQ(mover.object().forward(), kForward);
  advance(1);
  EXPECT_FALSE(mover.isMoving());
  EXPECT_EQ(mover.object().position(), (Vector3{2, 0, 2}));
}

}  // namespace
