/*
 * Sends agents and path queries through a small yard and checks where they end up. The fixture
 * lays the ground and a surface; a test then adds colliders, obstacles or links, asks navigation()
 * directly or lets frames pass with an agent in the yard. Colliders count from when the surface is
 * built, so they have to stand before the first query or frame, or be followed by Build().
 * Obstacles and links are taken up without that. Tests that loop over cases destroy the walker or
 * obstacle of one round at once, so that it isn't in the way of the next.
 */
#include "engine/navigation/navigation.h"

#include "engine/navigation/agent.h"
#include "engine/navigation/navigation_link.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "tests/game_test.h"

namespace {

// A yard of 20 × 20 m, its ground at height 0.
class NavigationTest : public GameTest {
 protected:
  NavigationTest() {
    box("Ground", {0, -0.5f, 0}, {20, 1, 20});
    surface = &createObject("Surface").add<NavigationSurface>();
  }

  static Object& box(std::string name, Vector3 position, Vector3 size) {
    Object& object = createObject(std::move(name));
    object.setPosition(position);
    object.add<BoxCollider>().size = size;
    return object;
  }

  // A wall across the yard, with a gap of the given width in the middle.
  static NavigationObstacle& wall(float gap) {
    NavigationObstacle* half = nullptr;
    for (float side : {-1.0f, 1.0f}) {
      Object& object = createObject("Wall");
      // Each half runs from the edge of the gap to x = ±11, one metre past the yard, so nobody
      // gets round the outside. With a gap of 2 the middle is at 6 and the width 10, which is from
      // 1 to 11. The half handed back is the last one made, at positive x.
      object.setPosition({side * (gap / 4 + 5.5f), 1, 0});
      half = &object.add<NavigationObstacle>();
      half->size = {11 - gap / 2, 2, 0.5f};
    }
    return *half;
  }

  static Agent& agent(Vector3 position) {
    Object& object = createObject("Walker");
    // Placed before the agent is added, so that it is switched on where it is to stand.
    object.setPosition(position);
    return object.add<Agent>();
  }

  static PathStatus statusOf(Vector3 from, Vector3 to) {
    NavigationPath path;
    // The returned bool isn't enough here, since it is true for a partial path as well.
    navigation().findPath(from, to, path);
    return path.status;
  }

  NavigationSurface* surface;
};

// Their lengths, taken off one by one, seldom come out at exactly nothing.
TEST_F(NavigationTest, ManyCornersCloseToTheEndAreReached) {
  for (int piece = 1; piece <= 20; ++piece) {
    Agent& walker = agent({0, 0, 5});
    frame();
    NavigationPath path;
    path.status = PathStatus::Complete;
    // The corners are 0.7 to 14 mm apart, so even the longest of these paths measures only 98 mm.
    for (int corner = 0; corner < 8; ++corner) path.corners.push_back({corner * piece * 0.0007f, 0, 5});
    ASSERT_TRUE(walker.setPath(path));
    frame();
    EXPECT_LT(walker.remainingDistance(), 0.2f);
    destroyNow(&walker.object());
  }
}

TEST_F(NavigationTest, WhoStandsJustShortOfASharpCornerGetsRoundIt) {
  Object& crate = createObject("Crate");
  crate.setPosition({0, 1, 0});
  crate.add<NavigationObstacle>().size = {2, 2, 2};
  for (float heading = 0; heading < 45; heading += 5) {
    crate.setRotation(Rotation::about(kUp, heading));
    frame();
    for (float along = 0.9f; along < 1.4f; along += 0.05f) {
      // The crate's side is 1 m from its middle and a walker keeps 0.3 m away, so 1.25 m is a
      // little too close. The nearest point of the mesh is taken instead, just before or just past
      // the corner at z = 1. The goal lies beyond the opposite side.
      Agent& walker = agent(navigation().nearest(crate.rotation() * Vector3{-1.25f, 0, along}, 1).value());
      const Vector3 behind = crate.rotation() * Vector3{1.6f, 0, 1};
      // As a hunter does, he asks for his way again and again.
      for (int frames = 0; frames < 120; ++frames) {
        walker.setDestination(behind);
        frame();
      }
      EXPECT_LT(distance(walker.object().position(), behind), 0.5f) << heading << " " << along;
      destroyNow(&walker.object());
    }
  }
}

// Two sit where he has to turn. On a slow machine he can't get past them, but must not slide off into the distance.
TEST_F(NavigationTest, WhoIsHeldUpAtACornerStaysOnTheGround) {
  Object& crate = createObject("Crate");
  crate.setPosition({0, 1, 0});
  crate.add<NavigationObstacle>().size = {2, 2, 6};
  for (const float aside : {0.1f, 0.6f}) {
    Object& sitter = createObject("Sitter");
    sitter.setPosition({1.2f + aside, 0, 3.5f});
    auto& body = sitter.add<NavigationObstacle>();
    // Without carving, the mesh keeps no hole for the sitters and the path still leads round the
    // crate's corner, straight through them. Together they cover x = 1 to 2.1 just behind it, so
    // the walker is held up by their bodies and not by the mesh.
    body.carves = false;
    body.size = {0.6f, 1, 0.6f};
  }
  frame();
  Agent& walker = agent({1.4f, 0, -4});
  walker.speed = 4.3f;
  walker.setDestination({-1, 0, 5});
  const auto isOffTheGround = [&] { return !navigation().nearest(walker.object().position(), 0.5f); };
  int steps = 0;
  // The wait also ends after 300 looks, so its result wouldn't tell which of the two happened. The
  // ground is therefore checked once more afterwards.
  happensMeanwhile([&] { return ++steps > 300 || isOffTheGround(); }, 0.1);
  EXPECT_FALSE(isOffTheGround()) << walker.object().position().z;
}

// A barrel, a person who stands there, and what is as wide as a wall for somebody on foot.
TEST_F(NavigationTest, WhoIsSteeredIntoSomethingSmallSlidesPastIt) {
  for (const auto& [width, passes] : {std::pair(0.7f, true), {1.0f, true}, {6.0f, false}}) {
    Object& thing = createObject("Barrel");
    thing.setPosition({0, 0.5f, 0});
    thing.add<NavigationObstacle>().size = {width, 1, 0.7f};
    frame();
    // Two centimetres off the middle, so that one side is nearer than the other. The 180 moves add
    // up to 9 m, though 4 m would do to get from z = 3 to −1; the rest is there for sliding
    // sideways.
    Agent& walker = agent({0.02f, 0, 3});
    for (int frames = 0; frames < 180; ++frames) {
      walker.move({0, 0, -0.05f});
      frame();
    }
    EXPECT_EQ(walker.object().position().z < -1, passes) << width;
    destroyNow(&walker.object());
    destroyNow(&thing);
  }
}

// Tiles meet at x = 0. On one side lies open ground, on the other a comb whose teeth end right there.
TEST_F(NavigationTest, AWallWithManyGapsOnTheBorderOfATileIsLikeAnyOther) {
  for (int tooth = 0; tooth < 8; ++tooth) {
    Object& object = createObject("Tooth");
    // A tooth ends at x = −0.3. With the walker's radius of 0.3 added, its hole in the mesh ends
    // at x = 0, exactly on the border of the tiles. The teeth are 1.2 m apart, and the walkers
    // below aim for the middle between two of them, at z = 0.9, 2.1 and so on.
    object.setPosition({-2.3f, 1, 0.3f + 1.2f * tooth});
    object.add<NavigationObstacle>().size = {4, 2, 0.1f};
  }
  for (int gap = 0; gap < 7; ++gap) {
    const float z = 0.9f + 1.2f * gap;
    Agent& walker = agent({3, 0, z});
    frame();
    walker.setDestination({-2, 0, z});
    advance(3);
    EXPECT_NEAR(walker.object().position().x, -2, 0.1f) << gap;

    // Pushed aslant against the end of a tooth, he slides along it.
    walker.warp({0.02f, 0, z - 0.6f});
    // It stands 2 cm in front of the tooth's end. Of the move, x is used up at the border, while
    // the 0.05 along z has to remain.
    walker.move({-0.1f, 0, 0.05f});
    EXPECT_LT(distance(walker.object().position().atHeight(0), {0, 0, z - 0.55f}), 0.02f) << gap;
    destroyNow(&walker.object());
  }
}

TEST_F(NavigationTest, TheNearestPointLiesWithinTheRadius) {
  EXPECT_EQ(navigation().nearest({3, 0, 4}, 0.05f), (Vector3{3, 0, 4}));
  // The mesh ends at about x = 9.7, which is 1.3 m away: too far for a radius of 1, near enough
  // for 2.
  EXPECT_FALSE(navigation().nearest({11, 0, 0}, 1));
  auto edge = navigation().nearest({11, 0, 0}, 2);
  ASSERT_TRUE(edge);
  EXPECT_NEAR(edge->x, 9.7f, 0.2f);  // the walker's radius away from the brink
}

TEST_F(NavigationTest, OnlyStandingSolidThingsAreInTheWay) {
  box("House", {5, 1, 5}, {4, 2, 4});
  // With a Body it counts as something that can move, so the ground beneath it stays open.
  box("Cart", {-5, 1, 5}, {4, 2, 4}).add<Body>();
  box("Low step", {-5, 0.1f, -5}, {2, 0.2f, 2});
  Object& pond = box("Pond", {5, 0, -5}, {4, 0.1f, 4});
  // A GroundKind left as it is makes its collider ground that nobody walks on; with an area set,
  // as for the reeds, it can be walked on by those whose mask has that bit. A mask of 1 holds only
  // area 0, 1 << 3 only area 3.
  pond.add<GroundKind>();
  Object& reeds = box("Reeds", {0, 0.05f, -8}, {2, 0.1f, 2});
  reeds.add<GroundKind>().area = 3;
  EXPECT_FALSE(navigation().nearest({5, 0, 5}, 1));  // nothing to stand on inside
  EXPECT_TRUE(navigation().nearest({-5, 0, 5}, 0.1f));
  EXPECT_NEAR(navigation().nearest({-5, 0.2f, -5}, 0.1f).value_or(Vector3{}).y, 0.2f, 0.06f);
  EXPECT_FALSE(navigation().nearest({5, 0, -5}, 1));
  EXPECT_TRUE(navigation().nearest({0, 0.1f, -8}, 0.1f));
  EXPECT_FALSE(navigation().nearest({0, 0.1f, -8}, 0.1f, 1));
  EXPECT_TRUE(navigation().nearest({0, 0.1f, -8}, 0.1f, 1 << 3));

  // What is placed later counts from the next build on.
  box("Shed", {0, 1, 0}, {2, 2, 2});
  EXPECT_TRUE(navigation().nearest({}, 0.1f));
  surface->Build();
  EXPECT_FALSE(navigation().nearest({}, 0.5f));
}

TEST_F(NavigationTest, ARampLeadsToTheUpperFloor) {
  box("Upper floor", {5, 2.9f, 5}, {8, 0.2f, 8});
  // From the ground at z = −5.2 up to the floor's edge at z = 1.
  Object& ramp = box("Ramp", {5, 1.45f, -2.1f}, {2, 0.1f, 6.95f});
  // A negative turn about x lifts the end that points forward, so the ramp climbs towards positive
  // z.
  ramp.setRotation(Rotation::fromEuler({-26, 0, 0}));
  NavigationPath path;
  ASSERT_TRUE(navigation().findPath({-8, 0, 8}, {5, 3, 7}, path));
  EXPECT_TRUE(path.complete());
  // As the crow flies it is about 13 m. The way has to lead to the foot of the ramp first, at the
  // other end of the yard.
  EXPECT_GT(path.length(), 25);
  // The fallbacks are chosen so that a missing point fails the check: the first would read 0
  // instead of 3, the second 1 instead of 0.
  EXPECT_NEAR(navigation().nearest({5, 2.8f, 5}, 0.5f).value_or(Vector3{}).y, 3, 0.06f);
  EXPECT_NEAR(navigation().nearest({5, 0.2f, 5}, 0.5f).value_or(kUp).y, 0, 0.06f);

  Agent& walker = agent({5, 0, -7});
  walker.setDestination({5, 3, 4});
  float offRamp = 0;
  for (int i = 0; i < 250; ++i) {
    frame();
    Vector3 at = walker.object().position();
    // The ramp's upper side is at height 1.5 where z = −2.1 and rises by tan 26° = 0.4877 a metre.
    // Both ends are left out, because there the walker is passing on to level ground.
    if (at.z > -4.5f && at.z < 0.5f) offRamp = std::max(offRamp, std::fabs(at.y - 1.5f - (at.z + 2.1f) * 0.4877f));
  }
  EXPECT_NEAR(walker.object().position().y, 3, 0.06f);
  EXPECT_LT(offRamp, 0.12f);  // its feet stay on the ramp
}

TEST_F(NavigationTest, ObstaclesCarveWhileTheyAreOn) {
  // Without a gap the halves meet at x = 0 and cut the yard in two. The half returned is the right
  // one, so switching it off opens the side of positive x, while the left one still stands between
  // the two points at x = −5.
  NavigationObstacle& half = wall(0);
  EXPECT_EQ(statusOf({0, 0, -5}, {0, 0, 5}), PathStatus::Partial);
  EXPECT_TRUE(navigation().trace({0, 0, -5}, {0, 0, 5}).interrupted);
  half.setEnabled(false);
  NavigationPath path;
  EXPECT_TRUE(navigation().findPath({-5, 0, -5}, {-5, 0, 5}, path));
  EXPECT_TRUE(path.complete());
  EXPECT_GT(path.length(), 12);  // round the other half
  EXPECT_FALSE(navigation().trace({5, 0, -5}, {5, 0, 5}).interrupted);
}

TEST_F(NavigationTest, PathsAreCompletePartialOrInvalid) {
  wall(2);
  NavigationPath path;
  EXPECT_TRUE(navigation().findPath({-8, 0, -5}, {-8, 0, 5}, path));
  EXPECT_TRUE(path.complete());
  EXPECT_EQ(path.corners.front(), (Vector3{-8, 0, -5}));
  EXPECT_EQ(path.corners.back(), (Vector3{-8, 0, 5}));
  // The gap's edge is at x = −1, and the walker's radius moves the turn to −0.7, 7.3 m from the
  // start. Each slanting stretch covers about 4.5 m in z, and about 1 m leads straight through the
  // wall.
  EXPECT_NEAR(path.length(), 2 * std::hypot(7.3f, 4.5f) + 1, 0.5f);

  NavigationObstacle& plug = createObject("Plug").add<NavigationObstacle>();
  // At the origin and 3 m wide, it overlaps both edges of the gap of 2.
  plug.size = {3, 2, 1};
  EXPECT_TRUE(navigation().findPath({-8, 0, -5}, {-8, 0, 5}, path));
  EXPECT_EQ(path.status, PathStatus::Partial);
  EXPECT_NEAR(path.corners.back().x, -8, 0.1f);  // right across the wall from the goal
  EXPECT_LT(path.corners.back().z, 0);

  // Far outside the yard there is no ground near the goal, so there isn't even a partial path.
  EXPECT_FALSE(navigation().findPath({0, 0, -5}, {0, 0, 50}, path));
  EXPECT_EQ(path.status, PathStatus::Invalid);
}

// Around a crate in a wide yard, of which the mesh has only a few large pieces.
TEST_F(NavigationTest, AWayLeadsRoundTheNearerSideOfAnObstacle) {
  struct {
    Vector3 crate, size, from, to;
    // Length of the way round the nearer side, in metres; a tenth more is allowed. In the first
    // case the way past the crate's side at z = −3.51 takes about 6 m and the one round the other
    // side about 9 m, so a wrong choice clearly fails.
    float shortest;
  } const cases[] = {
      {{-4, 1, -1.87f}, {2.42f, 2, 3.28f}, {-6.5f, 0, -2}, {-1.61f, 0, -3.7f}, 6.1f},
      {{-1.07f, 1, -1.04f}, {1.29f, 2, 2.68f}, {-7.3f, 0, 1.54f}, {0.77f, 0, -0.42f}, 8.7f},
      {{3.78f, 1, 1.42f}, {3.53f, 2, 2.73f}, {8.79f, 0, -1.7f}, {-0.47f, 0, 1.13f}, 9.9f},
  };
  for (const auto& [place, size, from, to, shortest] : cases) {
    Object& crate = createObject("Crate");
    crate.setPosition(place);
    crate.add<NavigationObstacle>().size = size;
    frame();
    NavigationPath path;
    ASSERT_TRUE(navigation().findPath(from, to, path));
    EXPECT_LT(path.length(), shortest * 1.1f) << place.x;
    destroyNow(&crate);
  }
}

TEST_F(NavigationTest, AnAgentWalksToItsDestinationAndStandsThere) {
  wall(2);
  Agent& walker = agent({-5, 0, -5});
  walker.stoppingDistance = 1;
  ASSERT_TRUE(walker.setDestination({-5, 0, 5}));
  // Setting a destination only asks for a path; it is there after the next frame.
  EXPECT_TRUE(walker.isPathPending());
  frame();
  EXPECT_FALSE(walker.isPathPending());
  ASSERT_TRUE(walker.hasPath());
  EXPECT_EQ(walker.path().corners.front(), walker.object().position());
  float before = walker.remainingDistance();
  advance(1);
  EXPECT_NEAR(before - walker.remainingDistance(), 2.8f, 0.4f);
  EXPECT_GT(dot(walker.object().forward(), walker.velocity().normalised()), 0.95f);
  // stop() keeps the destination: after resume() the walker goes on without being told again, and
  // halts its stopping distance of 1 m before the goal.
  walker.stop();
  advance(1);
  EXPECT_EQ(walker.velocity().length(), 0);
  walker.resume();
  advance(6);
  EXPECT_NEAR(distance(walker.object().position(), {-5, 0, 5}), 1, 0.1f);
}

TEST_F(NavigationTest, ATeleportedAgentStandsWhereItWasPut) {
  // The closed wall makes sure that the walker can't have got to z = 5 on foot.
  wall(0);
  Agent& walker = agent({0, 0, -5});
  walker.setDestination({5, 0, -5});
  advance(0.5);
  walker.setEnabled(false);
  walker.object().setPosition({2, 0, 5});
  walker.setEnabled(true);
  EXPECT_TRUE(walker.isOnMesh());
  // The path belonged to the old place and would lead it back.
  EXPECT_FALSE(walker.hasPath());
  advance(0.5);
  EXPECT_EQ(walker.object().position(), (Vector3{2, 0, 5}));

  // The same without switching it off, and by warping; off the mesh there is nothing to stand on.
  walker.object().setPosition({-4, 0, 6});
  advance(0.5);
  EXPECT_EQ(walker.object().position(), (Vector3{-4, 0, 6}));
  EXPECT_TRUE(walker.warp({3, 0, -3}));
  // A warp that finds no mesh leaves the walker where it was.
  EXPECT_FALSE(walker.warp({30, 0, -3}));
  EXPECT_EQ(walker.object().position(), (Vector3{3, 0, -3}));
  walker.object().setPosition({40, 0, 0});
  EXPECT_FALSE(walker.isOnMesh());
  EXPECT_FALSE(walker.setDestination({}));
}

TEST_F(NavigationTest, AStandingCharacterIsAnObstacleAWalkingOneIsNot) {
  Agent& walker = agent({0, 0, 0});
  auto& obstacle = walker.object().add<NavigationObstacle>();
  obstacle.isRound = true;
  obstacle.size = {0.6f, 2, 0.6f};
  advance(1);
  EXPECT_FALSE(obstacle.isCarved());
  // As long as the agent is on, its obstacle makes no hole, not even after a second of standing
  // still. Once the agent is off, the hole comes with a delay of between 0.3 and 0.7 s.
  walker.setEnabled(false);
  advance(0.3);
  EXPECT_FALSE(obstacle.isCarved());
  advance(0.4);
  EXPECT_TRUE(obstacle.isCarved());
  EXPECT_TRUE(navigation().trace({0, 0, -5}, {0, 0, 5}).interrupted);

  // Back on its legs it is still where it stood, not at the rim of its own hole.
  obstacle.setEnabled(false);
  walker.setEnabled(true);
  advance(0.1);
  EXPECT_EQ(walker.object().position(), Vector3{});
  NavigationPath path;
  EXPECT_TRUE(walker.findPath({0, 0, 5}, path) && path.complete());
}

TEST_F(NavigationTest, WhoHasSomethingLargePutWhereHeStandsStepsOutFromUnderIt) {
  Agent& walker = agent({});
  advance(0.2);
  // The bed lies over the walker, from x = −1.5 to 1.5 and z = −2.5 to 2.5, so the nearest way out
  // is to the side.
  createObject("Bed").add<NavigationObstacle>().size = {3, 1, 5};
  advance(1);
  const Vector3 beside = walker.object().position();
  EXPECT_GE(std::abs(beside.x), 1.5f);
  // Moving on in the same direction shows that it is really back on the mesh and not just pushed
  // out.
  walker.move({beside.x, 0, 0});
  EXPECT_GT(distance(walker.object().position(), beside), 1);
}

TEST_F(NavigationTest, AWalkerWaitsAtAShutDoorAndGoesOnWhenItOpens) {
  wall(2);
  Object& door = createObject("Door");
  door.setPosition({0, 1, 0});
  Agent& walker = agent({0, 0, -6});
  walker.setDestination({0, 0, 6});
  advance(0.5);
  door.add<NavigationObstacle>().size = {3, 2, 0.5f};
  advance(4);
  EXPECT_LT(walker.object().position().z, 0);
  EXPECT_EQ(walker.path().status, PathStatus::Partial);
  // No new destination is set: the walker has kept its goal beyond the door and has to notice by
  // itself that the way is free.
  destroy(&door);
  advance(4);
  EXPECT_NEAR(walker.object().position().z, 6, 0.1f);
}

TEST_F(NavigationTest, ALinkIsCrossedByItselfOrByItsOwner) {
  wall(0);
  Object& start = createObject("Window");
  start.setPosition({4, 0, -2});
  auto& link = start.add<NavigationLink>();
  Object& end = createObject("Window, inside");
  end.setPosition({4, 0, 2});
  link.end = &end;
  link.bothWays = false;
  advance(0.1);
  // The link leads only from the window inwards, so coming from the inside the wall is still
  // closed.
  EXPECT_EQ(statusOf({0, 0, 5}, {0, 0, -5}), PathStatus::Partial);

  Agent& walker = agent({0, 0, -5});
  walker.setDestination({0, 0, 5});
  advance(7);
  EXPECT_NEAR(distance(walker.object().position(), {0, 0, 5}), 0, 0.1f);

  walker.warp({0, 0, -5});
  // Now the walker stops at the start of the link and leaves the crossing to its owner, who moves
  // the object and ends it with completeLink().
  walker.crossesLinks = false;
  walker.setDestination({0, 0, 5});
  advance(3);
  ASSERT_TRUE(walker.isOnLink());
  EXPECT_EQ(walker.linkEnd(), end.position());
  walker.object().setPosition({4, 1, 0});  // in the middle of a jump
  advance(0.5);
  EXPECT_EQ(walker.object().position(), (Vector3{4, 1, 0}));
  walker.completeLink();
  EXPECT_EQ(walker.object().position(), end.position());
  advance(4);
  EXPECT_NEAR(distance(walker.object().position(), {0, 0, 5}), 0, 0.1f);
}

TEST_F(NavigationTest, WalkersMakeWayByPriority) {
  Agent& first = agent({0, 0, -5});
  Agent& second = agent({0, 0, 5});
  // The one with priority 10 keeps to its line within a centimetre; the giving way is left to the
  // other.
  first.priority = 10;
  first.setDestination({0, 0, 5});
  second.setDestination({0, 0, -5});
  float nearest = 10;
  float strayed = 0;
  for (int i = 0; i < 250; ++i) {
    frame();
    nearest = std::min(nearest, distance(first.object().position(), second.object().position()));
    strayed = std::max(strayed, std::fabs(first.object().position().x));
  }
  // Two radii of 0.3 make 0.6, so they may brush against each other but not overlap by more than 5
  // cm.
  EXPECT_GT(nearest, 0.55f);
  EXPECT_LT(strayed, 0.01f);
  EXPECT_NEAR(second.object().position().z, -5, 0.2f);
}

// The walker comes first in the scene, its ground last.
TEST_F(GameTest, ALoadedSceneIsWalkedThroughAtOnce) {
  // The wall is as wide as the ground, so the hatch is the only way: its link runs from (2, 0, −1)
  // to its child at (2, 0, 1). The zombie carries an obstacle and an area of its own, and neither
  // may get in its way. At 2 m/s the 9 m or so take less than 5 of the 7 seconds.
  content("scenes/Cellar.json", R"([
    { "name": "Zombie", "position": [0, 0, -4], "Agent": { "speed": 2, "avoidance": "Low" },
      "NavigationObstacle": { "isRound": true, "size": [0.6, 1.8, 0.6] },
      "CapsuleCollider": { "isArea": true, "radius": 0.3, "height": 1.8, "centre": [0, 0.9, 0] } },
    { "name": "Wall", "position": [0, 1, 0], "BoxCollider": { "size": [12, 2, 0.4] } },
    { "name": "Hatch", "position": [2, 0, -1], "NavigationLink": { "bothWays": false },
      "children": [ { "name": "End", "position": [0, 0, 2] } ] },
    { "name": "Ground", "position": [0, -0.5, 0], "BoxCollider": { "size": [12, 1, 12] }, "NavigationSurface": {} }
  ])");
  scenes().load("Cellar");
  advance(0.1);
  Agent* zombie = findObject("Zombie")->find<Agent>();
  ASSERT_TRUE(zombie->setDestination({0, 0, 4}));
  advance(7);
  EXPECT_NEAR(distance(zombie->object().position(), {0, 0, 4}), 0, 0.1f);
}

}  // namespace
