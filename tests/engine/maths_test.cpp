/*
 * Pins down the conventions of the maths: the sense and order of turns, how placements combine,
 * when vectors count as equal, what happens past the ends of a curve, and how random draws are
 * bounded and scripted. The tests don't depend on each other. Results of turns are compared with a
 * tolerance, as they come out rounded.
 */
#include "engine/maths/maths.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

void expectNear(Vector3 actual, Vector3 expected, float tolerance = 1e-4f) {
  EXPECT_NEAR(actual.x, expected.x, tolerance);
  EXPECT_NEAR(actual.y, expected.y, tolerance);
  EXPECT_NEAR(actual.z, expected.z, tolerance);
}

TEST(Maths, AnglesTurnLeftHandedAndReadBackInOneCircle) {
  expectNear(Rotation::fromEuler({0, 90, 0}) * kForward, kRight);
  expectNear(Rotation::fromEuler({90, 0, 0}) * kForward, -kUp);
  expectNear(Rotation::fromEuler({0, 0, 90}) * kRight, kUp);
  expectNear(Rotation::fromEuler({90, 90, 0}) * kUp, kRight);  // x first, then y
  expectNear(Rotation::fromEuler({0, 90, 90}) * kRight, kUp);  // z first, then y

  // At x = 90 and 270 forward is vertical, and turns about y and z can't be told apart. Those
  // cases have z = 0, which is what euler() has to settle on there.
  for (Vector3 angles : {Vector3{10, 200, 300}, {350, 359, 1}, {0, 0, 0}, {89, 5, 7}, {90, 40, 0}, {270, 40, 0}}) {
    expectNear(Rotation::fromEuler(angles).euler(), angles, 0.05f);
  }
  EXPECT_NEAR(Rotation::fromEuler({0, -30, 0}).euler().y, 330, 1e-3f);
}

TEST(Maths, LookingAndTurningReachTheirTarget) {
  for (Vector3 direction : {Vector3{1, 2, 3}, {0, 0, -1}, {0, 1, 0}, {0, -5, 0}, {-1, 0, 0}}) {
    expectNear(Rotation::looking(direction).forward(), direction.normalised());
    // With −direction the turn is a half circle, for which the two vectors alone give no axis.
    for (Vector3 from : {kForward, -kForward, kUp, -direction, direction}) {
      expectNear(Rotation::between(from, direction) * from.normalised(), direction.normalised(), 1e-3f);
    }
  }
  EXPECT_GT(Rotation::looking({1, 2, 3}).up().y, 0);
  Rotation half = slerp(Rotation(), Rotation::about(kUp, 270), 0.5f);
  EXPECT_NEAR(half.euler().y, 315, 1e-2f);  // the short way round
  // Direction and length are blended separately: halfway between lengths 2 and 4 is 3.
  expectNear(slerp(kForward * 2, kRight * 4, 0.5f), Vector3{1, 0, 1}.normalised() * 3);
  // The offset from the pivot, (1, 0, 0), turns to (0, 0, −1) and is added to the pivot again.
  expectNear(turnedAbout({2, 0, 0}, {1, 0, 0}, kUp, 90), {1, 0, -1});
}

TEST(Maths, ShortVectorsHaveNoDirectionAndNearPointsAreEqual) {
  EXPECT_EQ((Vector3{1e-5f, 0, 0}.normalised().length()), 0);
  EXPECT_EQ((Vector3{2e-5f, 0, 0}.normalised().length()), 1);
  EXPECT_TRUE((Vector3{0, 9e-6f, 0} == Vector3{}));
  EXPECT_FALSE((Vector3{0, 1.1e-5f, 0} == Vector3{}));
}

TEST(Maths, PlacementsCombineAndComeBack) {
  Matrix parent = Matrix::placement({1, 2, 3}, Rotation::fromEuler({0, 90, 0}), {2, 2, 2});
  Matrix child = Matrix::placement({0, 0, 1}, Rotation::fromEuler({20, 0, 0}), {1, 3, 1});
  Matrix world = parent * child;
  // The child's (0, 0, 1) is doubled, turned to (2, 0, 0) and moved by (1, 2, 3).
  expectNear(world.position(), {3, 2, 3});
  expectNear(world.scale(), {2, 6, 2});
  EXPECT_EQ(world.rotation(), Rotation::fromEuler({20, 90, 0}));
  expectNear(world.inverse().point(world.point({4, 5, 6})), {4, 5, 6});
}

TEST(Maths, NumbersFollowTheirCurves) {
  EXPECT_EQ(moveTowards(1, -5, 2), -1);
  EXPECT_EQ(moveTowards(1, 2, 5), 2);
  EXPECT_EQ(smoothStep(0, 10, 0.25f), 1.5625f);
  EXPECT_EQ(pingPong(7, 3), 1);
  // One round trip is 6 long, so −1 is the same as 5, which is 1 on the way back.
  EXPECT_EQ(pingPong(-1, 3), 1);
  EXPECT_EQ(angleBetween(350, 10), 20);
  EXPECT_EQ(angleBetween(10.0f, 350.0f), -20);
  // The result isn't brought back into one circle: 350 plus half of 20.
  EXPECT_EQ(lerpAngle(350, 10, 0.5f), 360);
}

TEST(Maths, ColoursReadAndOvershoot) {
  EXPECT_EQ(Colour::parse("#FF000080")->hex(), "FF000080");
  EXPECT_EQ(Colour::parse("00ff00"), (Colour{0, 1, 0, 1}));
  EXPECT_FALSE(Colour::parse("#12345"));
  EXPECT_FALSE(Colour::parse("#12345G"));
  EXPECT_EQ(lerp(Colour{0, 0, 0, 1}, Colour{}, 2).r, 1);
  EXPECT_EQ(lerpUnclamped(Colour{0, 0, 0, 1}, Colour{}, 2).r, 2);
}

TEST(Random, DrawsStayInTheirRangesAndReachBothEnds) {
  Random random(7);
  bool low = false;
  bool high = false;
  for (int i = 0; i < 1000; ++i) {
    int whole = random.whole(-1, 2);
    ASSERT_TRUE(whole >= -1 && whole <= 2);
    low |= whole == -1;
    high |= whole == 2;
    ASSERT_LT(random.below(0, 3), 3);
    float part = random.part();
    ASSERT_TRUE(part >= 0 && part < 1);
  }
  EXPECT_TRUE(low && high);
  // An empty range gives its lower end.
  EXPECT_EQ(random.below(4, 4), 4);
  EXPECT_EQ(random.index(0), -1);
  EXPECT_EQ(random.pick(std::vector<int*>{}), nullptr);
  EXPECT_EQ(Random(5).fresh().whole(0, 1000000), Random(5).fresh().whole(0, 1000000));
}

TEST(Random, ATestWritesTheNextDraws) {
  Random random;
  random.script({0.25, 2, 5});
  EXPECT_EQ(random.between(0, 1), 0.25f);
  Random fresh = random.fresh();
  // The fresh generator draws from the same script: it takes the 2, which leaves the 5 for the
  // next line, where it is out of range and yet used up.
  EXPECT_EQ(fresh.pick(std::vector<char>{'a', 'b', 'c'}), 'c');
  EXPECT_THROW(random.below(0, 5), std::out_of_range);
  EXPECT_EQ(random.scriptedLeft(), 0u);
}

}  // namespace
