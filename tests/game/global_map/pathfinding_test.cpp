/*
 * Checks route finding, smoothing and travel figures on small hand-made grids, without the game's
 * map. Each cell has an id, a position and the cells that its arrows lead to.
 */
#include "game/global_map/places/base_location.h"
#include "game/global_map/travel/map_pathfinding.h"
#include "tests/game_test.h"

namespace {

using namespace GlobalMap::Pathfinding;

TEST(PathfindingTest, FindsTheCheapestChainAndOnlyAlongItsArrows) {
  // Two equal ways round a diamond, a far detour that is listed first, and a cell that nothing leads to.
  const std::vector<Cell> cells = {{0, {0, 0, 0}, {4, 2, 1}}, {1, {10, 0, 10}, {3}}, {2, {10, 0, -10}, {3}},
                                   {3, {20, 0, 0}, {}},       {4, {-5, 0, 40}, {3}}, {5, {30, 0, 0}, {3}}};
  const auto at = [&](int cell) { return cells[cell].cellPosition; };
  // Through cell 2 or 1 the way is about 28.3 long, through cell 4 about 87.5. Cell 2 wins over 1
  // because it is listed first among the links.
  EXPECT_EQ(Pathfinding::FindPath(cells, 0, 3), (std::vector{at(0), at(2), at(3)})) << "of equals the first found";
  EXPECT_EQ(Pathfinding::FindPath(cells, 2, 2), std::vector{at(2)});
  // Against the arrow, to a cell without an arrow to it, and to or from ids that do not exist:
  // each gives an empty path.
  for (const auto& [from, to] : {std::pair{3, 0}, {0, 5}, {0, 6}, {-1, 0}})
    EXPECT_TRUE(Pathfinding::FindPath(cells, from, to).empty()) << from << " to " << to;
}

TEST(PathfindingTest, SmoothedWayPassesEveryCellAndBendsBetweenThem) {
  const std::vector<Vector3> corner = {{0, 0, 0}, {40, 0, 0}, {40, 0, 40}};
  const std::vector<Vector3> curve = PathSmoother::SmoothPath(corner);
  ASSERT_EQ(curve.size(), 40u);
  // Each leg has 20 points, and the last point lies exactly on the end.
  EXPECT_EQ((std::vector{curve[0], curve[20], curve[39]}), corner);
  // Halfway along the first leg. The numbers agree with a Catmull-Rom curve whose start is
  // mirrored to -40: (40 + 360 - 40) / 16 = 22.5 and -40 / 16 = -2.5.
  EXPECT_EQ(curve[10], (Vector3{22.5f, 0, -2.5f}));
  EXPECT_TRUE(PathSmoother::SmoothPath({corner[0]}).empty());
}

TEST_F(GameTest, TravelFiguresFollowTheLengthOfTheWay) {
  auto& ways = createObject("Ways").add<MapPathfinding>();
  auto& from = createObject("From").add<GlobalMap::BaseLocation>();
  auto& to = createObject("To").add<GlobalMap::BaseLocation>();
  to.GridCellId = 1;
  // The second, third and fifth figures are six times, a tenth and a twentieth of the length, cut
  // to whole numbers: 29.6 gives 177, 2 and 1. The first and fourth fall from 99 to 95 on the
  // longest way.
  const std::pair<float, MapPathfinding::TravelInfo> cases[] = {{150.1f, {10, 900, 15, 10, 7}},
                                                                {29.6f, {2, 177, 2, 2, 1}},
                                                                {1490.1f, {99, 8940, 149, 99, 74}},
                                                                {1500.1f, {95, 9000, 150, 95, 75}}};
  for (const auto& [length, figures] : cases) {
    ways.cells = {{0, {}, {1}}, {1, {length, 0, 0}, {}}};
    EXPECT_EQ(ways.GetTravelInfo(from, to), figures) << length;
  }
  EXPECT_EQ((std::vector{ways.GetEnergy(5), ways.GetEnergy(1499), ways.GetEnergy(1500)}), (std::vector{1, 99, 93}));
}

}  // namespace
