/*
 * Builds small scenes of boxes, a ramp and bodies, then asks the physics world what rays, thick
 * casts and overlaps find and where bodies end up. Queries answer from the state of the last step
 * or sync, so a scene that is changed by hand is synced before it is asked. Bodies move as time is
 * advanced or as the world is stepped directly. Expected values come from plain geometry or free
 * fall, with tolerances for the simulation.
 */
#include "engine/physics/physics.h"

#include "engine/physics/body.h"
#include "engine/physics/body_joint.h"
#include "engine/physics/collider.h"
#include "tests/game_test.h"

namespace {

class PhysicsTest : public GameTest {
 protected:
  // Syncs at once, so the new box can be found by queries. Changes made to the returned object
  // afterwards need another sync.
  static Object& box(std::string name, Vector3 position, Vector3 size = kOne) {
    Object& object = createObject(std::move(name));
    object.setPosition(position);
    object.add<BoxCollider>().size = size;
    physics().sync();
    return object;
  }

  static std::string nameOf(const std::optional<RayHit>& hit) { return hit ? hit->object().name() : "nothing"; }
};

// With unit boxes the front faces lie half a unit nearer than the centres: Range at 2.5, Haze at
// 4.5, Wall at 9.5. The box around the ray's origin must not be reported.
TEST_F(PhysicsTest, ARayHitsTheNearestThingThatItMaySee) {
  box("Wall", {0, 0, 10});
  Object& haze = box("Haze", {0, 0, 5});
  haze.find<BoxCollider>()->isArea = true;
  // Writing the field directly tells the collider nothing, so it is notified by hand.
  haze.find<BoxCollider>()->onFieldsWritten();
  box("Range", {0, 0, 3}).setLayer(static_cast<int>(Layer::HiddenFromRays));
  box("Own body", {});
  physics().sync();

  Ray ray{{}, kForward};
  auto hit = physics().castRay(ray);
  ASSERT_EQ(nameOf(hit), "Haze");
  EXPECT_NEAR(hit->distance, 4.5f, 1e-3f);
  EXPECT_EQ(hit->normal, -kForward);
  EXPECT_NEAR(hit->point.z, 4.5f, 1e-3f);

  EXPECT_EQ(nameOf(physics().castRay(ray, {.areas = Areas::Skip})), "Wall");
  // The Wall begins at 9.5, half a unit beyond the end of this ray.
  EXPECT_EQ(nameOf(physics().castRay(ray, {.length = 9, .areas = Areas::Skip})), "nothing");
  EXPECT_EQ(nameOf(physics().castRay(ray, {.layers = kAllLayers})), "Range");
  EXPECT_EQ(nameOf(physics().castRay(ray, {.layers = 1 << 7})), "nothing");
  EXPECT_EQ(physics().castRayThrough(ray).size(), 2u);
}

// Both posts leave a gap of 0.3 beside the ray. The sphere touches the near edge when its centre
// is sqrt(0.5² - 0.3²) = 0.4 before the face at 4.5, hence 4.1. Boxes are given by half their
// size, so 0.5 reaches the posts and 0.1 does not.
TEST_F(PhysicsTest, ThickCastsHitWhatARayMisses) {
  box("Post", {0.8f, 0, 5});
  box("Far post", {-0.8f, 0, 8});
  Ray ray{{}, kForward};
  EXPECT_EQ(nameOf(physics().castRay(ray)), "nothing");
  auto hit = physics().castSphere(ray, 0.5f);
  ASSERT_EQ(nameOf(hit), "Post");
  EXPECT_NEAR(hit->distance, 4.1f, 0.05f);
  auto all = physics().castBoxThrough(ray, {0.5f, 0.5f, 0.5f}, {});
  ASSERT_EQ(all.size(), 2u);
  // Hits of a cast through everything come sorted from near to far.
  EXPECT_EQ(all[1].object().name(), "Far post");
  EXPECT_EQ(physics().castBoxThrough(ray, {0.1f, 0.5f, 0.5f}, {}).size(), 0u);
}

TEST_F(PhysicsTest, OverlapsFindWhatIsThereNow) {
  Object& crate = box("Crate", {3, 0, 0});
  EXPECT_EQ(physics().inSphere({}, 2.4f).size(), 0u);
  EXPECT_EQ(physics().inSphere({}, 2.6f).size(), 1u);
  // The crate's near face is at x = 2.5. Turned by 45 degrees, the box reaches 2 * sqrt(2) = 2.83
  // with its edge; unturned it ends at 2.
  EXPECT_EQ(physics().inBox({}, {2, 2, 2}, Rotation::about(kUp, 45)).size(), 1u);
  EXPECT_EQ(physics().inBox({}, {2, 2, 2}).size(), 0u);
  crate.setPosition({9, 0, 0});
  EXPECT_EQ(physics().inSphere({}, 2.6f).size(), 1u);  // until the next step or sync
  physics().sync();
  EXPECT_EQ(physics().inSphere({}, 2.6f).size(), 0u);
}

TEST_F(PhysicsTest, AMeshColliderHasTheFormOfItsTriangles) {
  // A ramp that rises from 0 to 4 along z.
  Object& ramp = createObject("Ramp");
  auto& collider = ramp.add<MeshCollider>();
  std::vector<Vector3> corners{{-2, 0, 0}, {-2, 4, 4}, {2, 4, 4}, {-2, 0, 0}, {2, 4, 4}, {2, 0, 0}};
  collider.setTriangles(std::make_shared<const std::vector<Vector3>>(corners));
  ramp.setPosition({0, 1, 0});
  physics().sync();
  // The surface lies at y = z + 1 once the ramp is raised, so at z = 3 the ray meets it at 4.
  auto hit = physics().castRay({{0, 9, 3}, -kUp});
  ASSERT_EQ(nameOf(hit), "Ramp");
  EXPECT_NEAR(hit->point.y, 4, 1e-3f);
  EXPECT_GT(hit->normal.y, 0.7f);
  // From this centre to the slope it is 1 / sqrt(2) = 0.71, more than the radius. At a height of
  // 2.3 it is about 0.21.
  EXPECT_EQ(physics().inSphere({0, 3, 1}, 0.6f).size(), 0u);  // its box is there, the ramp is not
  EXPECT_EQ(physics().inSphere({0, 2.3f, 1}, 0.6f).size(), 1u);

  Object& ball = createObject("Ball");
  ball.setPosition({0, 6, 3});
  ball.add<SphereCollider>();
  ball.add<Body>();
  advance(1);
  EXPECT_LT(ball.position().z, 2.5f);
  // Still above the slope, so the ball has rolled down and not fallen through.
  EXPECT_GT(ball.position().y, ball.position().z + 1);

  collider.setTriangles(nullptr);
  physics().sync();
  // At x = 1.5 the ray would have met the ramp, yet it passes clear of the ball.
  EXPECT_EQ(nameOf(physics().castRay({{1.5f, 9, 3}, -kUp})), "nothing");
}

TEST_F(PhysicsTest, ABodyFallsLandsAndIsPushed) {
  box("Ground", {0, -0.5f, 0}, {50, 1, 50});
  Object& crate = box("Crate", {0, 2, 0});
  Body& body = crate.add<Body>();
  body.mass = 5;
  body.isKinematic = true;
  advance(1);
  EXPECT_EQ(crate.position().y, 2);

  body.isKinematic = false;
  advance(2);
  EXPECT_NEAR(crate.position().y, 0.5f, 0.02f);

  // An acceleration of 200 for one step of 0.02 seconds.
  body.addForce(kRight * 200 * body.mass);
  physics().step(0.02f);
  // Force is divided by mass: 1000 / 5 * 0.02 = 4.
  EXPECT_NEAR(body.velocity().x, 4, 0.3f);
  advance(0.5);
  EXPECT_GT(crate.position().x, 0.3f);

  // Moving the object by hand must carry its body along, or the next step would put the crate
  // back.
  crate.setPosition({10, 0.5f, 10});
  advance(0.1);
  EXPECT_NEAR(crate.position().z, 10, 0.05f);
}

TEST_F(PhysicsTest, SteppingByHandWorksWhileTimeStandsStill) {
  Object& ball = createObject("Ball");
  ball.add<SphereCollider>();
  ball.add<Body>();
  run().setAutomaticPhysics(false);
  time().setScale(0);
  advance(0.5);
  EXPECT_EQ(ball.position().y, 0);
  // 67 steps of 0.03 make 2.01 seconds. Simple stepwise integration may differ from the exact fall
  // by about 9.81 * 2.01 * 0.03 / 2 = 0.3, which the tolerance allows.
  for (int i = 0; i < 67; ++i) physics().step(0.03f);
  EXPECT_NEAR(ball.position().y, -9.81f / 2 * 2.01f * 2.01f, 0.5f);
}

TEST_F(PhysicsTest, AJointHoldsUntilItIsDestroyed) {
  Object& hook = createObject("Hook");
  hook.setPosition({0, 5, 0});
  hook.add<Body>().isKinematic = true;
  Object& arm = createObject("Arm", &hook);
  arm.setLocalPosition({0, -1, 0});
  arm.add<CapsuleCollider>().radius = 0.1f;
  arm.add<Body>();
  BodyJoint& joint = arm.add<BodyJoint>();
  joint.connectedTo = hook.find<Body>();
  // The anchor is in the arm's own space: one above its centre at 4 is the hook's place at 5.
  joint.anchor = {0, 1, 0};
  advance(2);
  EXPECT_NEAR(arm.position().y, 4, 0.1f);
  hook.setPosition({0, 7, 0});
  advance(2);
  EXPECT_NEAR(arm.position().y, 6, 0.1f);
  destroyNow(&joint);
  // The arm is still a child of the hook, but without the joint it falls nearly 5 units from 6 in
  // this second.
  advance(1);
  EXPECT_LT(arm.position().y, 3);
}

}  // namespace
