/*
 * Checks that the camera keeps the hero in the middle of the view, returns to him after trips and
 * shakes, and turns clear whatever hides him. The fixture places a large crate at a corner beside
 * him, where it blocks the view until he walks away. The cutscene test then steers the camera by
 * hand, through isFollowTarget and watched.
 */
#include "engine/scenery/camera.h"

#include "engine/animation/timeline.h"
#include "engine/looks/model.h"
#include "game/characters/camera/camera_controller.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

class HeroCamera : public HeroTest {
 protected:
  HeroCamera() {
    beginWith(
        R"({ "name": "Screen", "position": [1, 0, -1], "scale": 3, "looks": "crate", "ObjectDissolveController": {} })");
  }

  static CameraController& camera() { return *CameraController::Instance; }
  // View coordinates have their middle at 0.5, so a point seen at (0.53, 0.54) is 0.05 off centre.
  static float offCentre(Vector3 point) {
    const Vector3 seen = mainCamera()->worldToView(point);
    return std::hypot(seen.x - 0.5f, seen.y - 0.5f);
  }
};

TEST_F(HeroCamera, KeepsHimInTheMiddleAtBothDistancesAndComesBackFromTrips) {
  tilt(1, 0, 1);
  EXPECT_LT(offCentre(place()), 0.05f);
  camera().SetCameraCloser();
  frame();
  EXPECT_LT(offCentre(place()), 0.05f);

  // This point lacks its closing bracket, so the message must be dropped and the camera stays with
  // him. The next one is whole and starts the trip.
  QuestRuntime::send(nullptr, "MoveCameraToPointAndBackToHero", "(20, 0, 20");
  EXPECT_TRUE(camera().isFollowTarget);
  QuestRuntime::send(nullptr, "MoveCameraToPointAndBackToHero", "(20, 0, 20.5)");
  EXPECT_TRUE(happensWithin(2, [] { return offCentre({20, 0, 20.5f}) < 0.05f; }));
  EXPECT_TRUE(happensWithin(4, [] { return camera().isFollowTarget; }));

  camera().SetDialogueMode(0.5f);
  advance(1);
  EXPECT_LT(camera().object().position().y, 15);
  camera().SetNormalMode(0.5f);
  advance(1);
  // The second shake starts 0.1 seconds into the first. The offset must still return to the one
  // noted here, not to a shaken one.
  const Vector3 usual = camera().offset;
  camera().DoShakeForTutorial();
  advance(0.1);
  camera().DoShake();
  advance(1);
  EXPECT_LT(distance(camera().offset, usual), 0.02f);
  EXPECT_TRUE(camera().isFollowTarget);
  EXPECT_LT(offCentre(place()), 0.05f);
}

TEST_F(HeroCamera, ALockerThatSomebodyHasPutThereTurnsClearToo) {
  Object& locker = instantiate(*loadTemplate("World/Cupboard_Locker"));
  locker.setPosition(place() + Vector3{0.7f, 0, -0.7f});
  advance(1.5);
  for (const Model* part : locker.findAllBelow<Model>()) EXPECT_LT(part->shownTint().a, 0.3f) << part->object().name();
}

TEST_F(HeroCamera, WhatHidesHimTurnsClearAndIsSolidAgainWhenHeHasGone) {
  Model& screen = *findObject("Screen")->find<Model>();
  EXPECT_LT(screen.shownTint().a, 0.3f);
  tilt(1, 0, 2);
  EXPECT_EQ(screen.shownTint().a, 1);
  // The pointers are compared, so it must be the shared material itself that is back, not a copy
  // of it.
  EXPECT_EQ(screen.materials.front().get(), loadAsset<Material>("materials/Surface"));

  // A door that he opens meanwhile gets another colour, and keeps it.
  tilt(-1, 0, 2);
  EXPECT_LT(screen.shownTint().a, 0.3f);
  Material& green = copyMaterial(*screen.materials.front(), "Green");
  // The material is exchanged while the crate is clear. Becoming solid again must not bring back
  // the one from before.
  screen.materials = {&green};
  tilt(1, 0, 2);
  EXPECT_EQ(screen.materials.front(), &green);
}

TEST_F(HeroCamera, ACutsceneLooksThroughWhatStandsInItsWayAndNotThroughWhatPlaysInIt) {
  Model& screen = *findObject("Screen")->find<Model>();
  tilt(1, 0, 2);
  EXPECT_EQ(screen.shownTint().a, 1);

  // Its camera may stand in the middle of it.
  camera().isFollowTarget = false;
  camera().object().setPosition(screen.object().position() + kUp);
  camera().watched = {12, 1, 12};
  advance(0.5);
  EXPECT_LT(screen.shownTint().a, 0.3f);

  // Now it is what the scene is about.
  camera().object().setPosition(screen.object().position() + Vector3{0, 6, -6});
  // The watched point is only 0.5 beyond the middle of the crate, so the crate counts as the
  // subject and stays solid. At 2.5 beyond it merely stands in the way and turns clear.
  camera().watched = screen.object().position() + Vector3{0, 1, 0.5f};
  advance(0.5);
  EXPECT_EQ(screen.shownTint().a, 1);
  camera().watched = screen.object().position() + Vector3{0, 1, 2.5f};
  advance(0.5);
  EXPECT_LT(screen.shownTint().a, 0.3f);

  Object& cutscene = createObject("Cutscene");
  // Camera and watched point stay as they were. Only the parent with a timeline is new, and it
  // alone must make the crate solid.
  cutscene.add<TimelinePlayer>();
  screen.object().setParent(&cutscene);
  advance(0.5);
  EXPECT_EQ(screen.shownTint().a, 1);
}

}  // namespace
