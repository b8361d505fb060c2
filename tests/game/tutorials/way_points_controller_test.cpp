/*
 * Feeds the corners of a walking path to a WayPointsController, which first thins out those that
 * lie close together and then places marks for the ones it kept.
 */
#include "game/tutorials/way_points_controller.h"

#include "tests/game_test.h"

using WayPointsTest = GameTest;

TEST_F(WayPointsTest, CornersThatLieCloseTogetherGetNoMarks) {
  content("templates/Mark.json", R"({ "GoalToPoint": {} })");
  auto& way = createObject("Way").add<WayPointsController>();
  way.pointTemplate = place<GoalToPoint>("Mark");
  // 1, 3 and 0.5 metres to the next one.
  const auto kept = way.RemoveExcessPathCorners({{0, 0, 0}, {1, 0, 0}, {4, 0, 0}, {4.5f, 0, 0}});
  // Two corners survive but one mark comes out, standing on the last of them, at x = 4.5.
  ASSERT_EQ(kept.size(), 2u);
  const auto marks = way.InstantiatePoints(kept);
  ASSERT_EQ(marks.size(), 1u);
  EXPECT_EQ(marks[0]->object().position().x, 4.5f);
}
