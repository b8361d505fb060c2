/*
 * Checks walking, falling, being hit and slamming on one figure that the fixture builds from a
 * description and places 3 away from the origin along x. A hat tied to its head shows whether
 * attached things follow the body. The tests call the components directly and let time pass in
 * between, so each effect can be checked both while it lasts and after it has ended.
 */
#include "engine/looks/model.h"
#include "engine/looks/on_joint.h"
#include "engine/physics/body.h"
#include "game/characters/ragdoll_die.h"
#include "game/characters/special_attack.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

class CharacterBase : public HeroTest {
 protected:
  CharacterBase() {
    beginWith(R"({ "name": "Somebody", "position": [3, 0, 0], "looks": "survivor",
                   "Agent": {}, "NavigationObstacle": { "isRound": true }, "Animator": { "machine": "animations/human" },
                   "SphereCollider": { "isArea": true, "radius": 4 }, "SlamAttack": { "SlamDamage": 10, "SkillCooldown": 1 },
                   "BaseMovementController": {}, "BaseCharacterController": {}, "RagdollLoader": {}, "RagdollDie": {},
                   "children": [{ "name": "Hat", "OnJoint": { "joint": "head", "offset": [0, 0.3, 0] } }] })");
    somebody = findObject("Somebody");
    walker = somebody->find<BaseMovementController>();
  }

  Ref<Object> somebody;
  Ref<BaseMovementController> walker;
};

TEST_F(CharacterBase, HeTellsOfEachArrivalOnceAndAStopEndsHisRound) {
  // The first goal is 0.2 away, already within the stopping distance of 0.5, and the second cannot
  // be walked to. Both must be declined, and he stays idle.
  EXPECT_FALSE(walker->MoveTo({3.2f, 0, 0}, 0.5f));
  EXPECT_FALSE(walker->MoveTo({100, 0, 0}, 0.5f));
  EXPECT_EQ(walker->State, State::Idle);

  int arrivals = 0;
  walker->StartPatrol({{3, 0, 5}, {8, 0, 5}}, 7);
  walker->OnDestinationReached.add([&] { ++arrivals; });
  // The round has two points, so the third arrival is at the first point again: (3, 0, 5), (8, 0,
  // 5), (3, 0, 5).
  ASSERT_TRUE(happensWithin(10, [&] { return arrivals == 3; }));
  EXPECT_LT(distance(somebody->position(), {3, 0, 5}), 0.7f);

  walker->Stop();
  // He does walk to the new goal, but this arrival is no longer reported: the count stays at 3
  // after Stop.
  EXPECT_TRUE(walker->MoveTo({3, 0, 0}, 0.5f));
  advance(5);
  EXPECT_EQ(arrivals, 3);
  EXPECT_EQ(walker->State, State::Idle);
  EXPECT_LT(distance(somebody->position(), {3, 0, 0}), 0.7f);
}

TEST_F(CharacterBase, WhatHangsOnHimFallsWithHimAwayFromTheSurvivorAndStaysThere) {
  const Object& hat = *somebody->child("Hat");
  EXPECT_NEAR(hat.position().y, 1.76f, 0.1f);
  auto* fall = somebody->find<RagdollDie>();
  fall->EnableRagdoll(200);
  fall->DeleteRagdollPhysic(2);
  advance(2);
  // The physics is gone by now, yet the hat must lie low and farther out along x, and not jump
  // back to where it hung.
  EXPECT_FALSE(somebody->findBelow<Body>());
  EXPECT_LT(hat.position().y, 0.6f);
  EXPECT_GT(hat.position().x, 3.5f);
}

TEST_F(CharacterBase, AHitIsSeenAndLeavesNothingBehind) {
  const Model& figure = *somebody->find<Model>();
  const Object& hat = *somebody->child("Hat");
  somebody->find<BaseCharacterController>()->showHit(DamageType::Hit);
  frame();
  EXPECT_GT(figure.shownTint().r, 2);
  EXPECT_GT(hat.position().x, 3.2f);
  advance(0.5);
  EXPECT_EQ(figure.shownTint(), Colour());
  EXPECT_NEAR(hat.position().x, 3, 0.1f);
}

TEST_F(CharacterBase, ASlamHurtsWhoIsInsideAtTheImpactUnlessItWasCalledOff) {
  auto* slam = somebody->find<SlamAttack>();
  auto* character = somebody->find<BaseCharacterController>();
  character->start(character->CalculateDistanceToPlayer());
  advance(1);
  ASSERT_TRUE(slam->CanPerformAttack());
  slam->PerformAttack();
  // Called off between the start and the impact, the slam does nothing even though the impact
  // still comes.
  slam->CancelAttack();
  slam->SlamPerformed();
  EXPECT_EQ(hero().Health, 100);

  slam->PerformAttack();
  slam->SlamPerformed();
  slam->SpecialCompleted();
  // The slam takes 10 from 100. He stands about 3 away, inside the area of radius 4.
  EXPECT_EQ(hero().Health, 90);
  EXPECT_FALSE(slam->CanPerformAttack());

  slam->PerformAttack();
  // He walks out between the start and the impact, so what counts is where he is at the impact.
  tilt(-1, 0, 1.5);
  slam->SlamPerformed();
  EXPECT_EQ(hero().Health, 90);
}

}  // namespace
