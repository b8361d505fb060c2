/*
 * Drives the hospital scene through luggage hits, the cut scene on entry and the light at chosen
 * spots, and reads the hero's health or the sun's intensity once time has passed.
 */
#include "engine/scenery/light.h"
#include "game/environment/environment_controller.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/tutorials/new_hospital_tutorial_controller.h"
#include "tests/game/world/visitor_test.h"

namespace {

using ClinicTest = VisitorTest;

TEST_F(ClinicTest, LuggageHurtsButNobodyDiesOfIt) {
  beginWith();
  go("HospitalTutorial");
  auto& lockers = createObject("Lockers").add<NewHospitalTutorialController>();
  statHP.set(100, true);
  // A hit takes 30, so 100 falls to 70, 40 and 10; the fourth would pass zero and stops at 1, and
  // the fifth changes nothing.
  for (const float left : {70.f, 40.f, 10.f, 1.f, 1.f}) {
    lockers.HitByLuggage();
    frame();
    EXPECT_EQ(statHP.value(), left);
  }
}

TEST_F(ClinicTest, HeFeelsTheLuggageOnceHeWakesUp) {
  hasStory = true;
  begin("MapScene");
  go("HospitalTutorial");
  stepTo({0, 0, -1});
  ASSERT_TRUE(CutSceneManager::isShowing());
  EXPECT_EQ(statHP.value(), 100);
  ASSERT_TRUE(happensWithin(20, [] { return !CutSceneManager::isShowing(); }));
  advance(0.1);
  EXPECT_EQ(statHP.value(), 70);
}

TEST_F(ClinicTest, NoSunShinesIntoTheMorgue) {
  beginWith();
  go("HospitalTutorial");
  settleIn();
  GameManager::Instance->SetCurrentTimeOfDay(0.5f);
  const auto sunAt = [this](Vector3 spot) {
    stepTo(spot);
    return EnvironmentController::Instance->light->intensity;
  };
  // The hero's starting spot is the yardstick, so no fixed intensity for this hour is written
  // down.
  const float outside = sunAt(hero().object().position());
  EXPECT_LT(sunAt(findObject("Next drawer")->position()), outside / 3);
  EXPECT_EQ(sunAt(findObject("Foot of the slide")->position()), outside);
}

}  // namespace
