/*
 * Pushes a figure over, checks where its joints come to rest, and then has a second figure fall
 * and rise. What is measured is the placement of the model's joints, which the ragdoll's bodies
 * drive while it is loose. The height of the standing head is taken first, since the end of the
 * test compares against it.
 */
#include "engine/looks/ragdoll.h"

#include "engine/looks/model.h"
#include "engine/physics/body.h"
#include "engine/physics/body_joint.h"
#include "engine/physics/collider.h"
#include "tests/game_test.h"

namespace {

TEST_F(GameTest, AFigureFallsInOnePieceAndRisesAgain) {
  Object& ground = createObject("Ground");
  ground.setPosition({0, -0.5f, 0});
  ground.add<BoxCollider>().size = {50, 1, 50};
  Object& figure = createObject("Figure");
  figure.setPosition({3, 0, 0});
  auto& model = figure.add<Model>();
  model.look = "survivor";
  auto& ragdoll = figure.add<Ragdoll>();
  frame();
  float standing = model.jointPlacement("head").position().y;
  ASSERT_GT(standing, 1.2f);

  ragdoll.fall({200, 15, 0});
  advance(0.1);
  EXPECT_TRUE(ragdoll.isLoose());
  EXPECT_GT(ragdoll.bodies().front()->velocity().x, 1);
  advance(4);
  EXPECT_LT(model.jointPlacement("head").position().y, 0.5f);
  EXPECT_GT(model.jointPlacement("head").position().y, 0);
  EXPECT_GT(model.jointPlacement("hips").position().x, 0.3f);
  EXPECT_NEAR(distance(model.jointPlacement("chest").position(), model.jointPlacement("head").position()), 0.4f, 0.05f);
  EXPECT_TRUE(model.localBounds().contains(model.jointPlacement("head").position()));

  // Without its physics it lies where it is.
  Vector3 lying = model.jointPlacement("head").position();
  // The joints go before the bodies they hold together.
  for (const auto& joint : ragdoll.joints()) destroyNow(joint);
  for (const auto& body : ragdoll.bodies()) destroyNow(body);
  advance(1);
  EXPECT_EQ(model.jointPlacement("head").position(), lying);

  Object& other = createObject("Other");
  other.add<Model>().look = "survivor";
  auto& second = other.add<Ragdoll>();
  second.fall({});
  advance(2);
  second.rise();
  advance(0.1);
  // Both figures have their origin at height 0, so the second head can be held against the first
  // one's standing height.
  EXPECT_NEAR(other.find<Model>()->jointPlacement("head").position().y, standing, 0.05f);
}

}  // namespace
