/*
 * Checks journeys on the older map, from their price to the way back out of a scene, and how the
 * sheet and its signs follow him. A journey starts with a press on an icon and one on a way of
 * travelling, runs on the clock even while the game is closed, and ends when standsAt names the
 * place; an empty name means that he is under way. An outing lasts beyond the journey, until he
 * dies, is captured or comes home. The last tests cover the signs at the edge, the gliding sheet
 * and the limit on adverts.
 */
#include <set>

#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/global_map/classic/classic_trip.h"
#include "game/global_map/classic/outing.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_manager.h"
#include "tests/game/classic_map/classic_map_test.h"

namespace {

TEST_F(ClassicMapTest, TripsCostWhatTheFactorsOfTheirIconSay) {
  FindWayToLocation& pinery = icon("Pinery");
  // Home lies at the origin, so the length of this position is the distance.
  pinery.object().setLocalPosition({120.5f, 0, 0});
  pinery.WalkToDevide = 6;
  pinery.RunToDevide = 10;
  pinery.CalculateEnergyRun = 15;
  pinery.CalculateFuelDrive = 11;
  const Classic::Trip trip({}, pinery);
  // 120.5 times 6 gives 723 seconds for the walk, and 120.5 divided by 10 gives 12.05 for the run.
  EXPECT_FLOAT_EQ(trip.seconds(Classic::Way::Walk), 723);
  EXPECT_FLOAT_EQ(trip.seconds(Classic::Way::Run), 12.05f);
  EXPECT_EQ(trip.energy(), 8);
  // 120 / 11 is 10.9, and the fraction is dropped.
  EXPECT_EQ(trip.fuel(), 10) << "120.5 counts as 120";
  pinery.CalculateEnergyRun = 1;
  // The trip was made before the factor changed and yet follows it, so it reads the icon at each
  // question. A factor of 1 doesn't bring the price to 120: it stays at 93.
  EXPECT_EQ(trip.energy(), 93);
}

TEST_F(ClassicMapTest, WalkGoesOnWhileTheGameIsClosedAndCanBecomeARun) {
  const Vector3 bunker = icon("Large military bunker").position();
  press("Large military bunker");
  press("WalkBtn");
  // 198 seconds are about half of this walk, so the traveller should be near the middle between
  // the origin and the bunker.
  openAfter(198);
  EXPECT_EQ(standsAt(), "");
  EXPECT_LT(distance(part("traveller").localPosition(), bunker / 2), 15) << "half of the way";

  game().SetEnergy(1);
  game().SaveGold(100);
  press("RunGameobjectIfWalk");
  ASSERT_TRUE(part("ReplenishPopup").active());
  // The second tap comes right after the first and must not be charged: 100 gold less one refill
  // of 15 leaves 85.
  press("Buy");
  press("Buy");
  EXPECT_EQ(game().gold(), 85) << "one second, one refill";
  press("RunGameobjectIfWalk");
  EXPECT_EQ(game().EnergyInt(), 96);
  // What is left would take some 198 seconds on foot, so arriving within 13 shows that he runs.
  advance(13);
  EXPECT_EQ(standsAt(), "Large military bunker");
  EXPECT_EQ(GameManager::GetCurrentLocationName(false), LocationName::Large_military_bunker);
}

TEST_F(ClassicMapTest, WhereHeArrivesComesIntoSightAndAKeyEntersIt) {
  press("Adventurer");
  press("WalkBtn");
  // The sheet is moved elsewhere on purpose, so that only the arrival can bring his place back
  // into sight.
  CurrentLocation::Instance->lookAt(part("Valley of stones"));
  waitFor(1500);
  const Vector2 button = needRectangle(*icon("Adventurer").ButtonEnterLocation).worldArea().centre();
  EXPECT_TRUE(needRectangle(part("Edges")).worldArea().contains(button)) << "no other button lies there";

  input().pressKey(Key::Enter);
  frame();
  input().releaseKey(Key::Enter);
  arrive();
  EXPECT_EQ(game().CurrentSceneName, SceneName::Adventurer_camp);
}

TEST_F(ClassicMapTest, HeDrivesOnceTheATVRunsAndItsTankPaysOnce) {
  press("Ghost Forest");
  EXPECT_TRUE(part("TransportNeedPopup").active());
  EXPECT_FALSE(part("WalkBtn").active() || part("DriveBtn").active());

  Stored::kHasATV.set(true);
  // ChangeFuel adds, so the difference brings the tank to exactly 19, one short of the price.
  game().ChangeFuel(Transport::ATV, 19 - game().fuelATV());
  frame();
  press("DriveBtn");
  EXPECT_EQ(standsAt(), "Home") << "it takes 20";
  game().ChangeFuel(Transport::ATV, 3);
  press("DriveBtn");
  // Of 22 units the drive has left 2. If restoring the journey charged him again, he couldn't pay
  // and would not be under way.
  openAfter(0);
  EXPECT_EQ(standsAt(), "") << "what is left would not pay for the drive that is restored";
  waitFor(30);
  EXPECT_EQ(standsAt(), "Ghost Forest");
  EXPECT_EQ(game().fuelATV(), 2);
}

TEST_F(ClassicMapTest, JourneyThatCantBeReadLeavesHimAtHome) {
  // One stored part of the journey is spoiled at a time. A round ends with him at home, which is
  // where the next one sets off.
  for (const char* key : {"SystemDateTimeNow", "positionOfCurrentLocation", "SaveLocalNameQuit"}) {
    press("Far cliffs");
    press("WalkBtn");
    PlayerPrefsExtend::SetString(key, "smudged");
    openAfter(0);
    EXPECT_EQ(standsAt(), "Home") << key;
    EXPECT_FALSE(Classic::isOnOuting()) << key;
  }
}

TEST_F(ClassicMapTest, OutingEndsWithADeathOrAtHomeAndGoesOnAfterARevival) {
  walkOver("Pinery");
  enter();
  // While he is out, the stored place still says home or is missing; only other events, such as a
  // capture, change it.
  EXPECT_EQ(Stored::kCurrentLocation.getOr("Home"), "Home");
  auto& hero = *PlayerMainCharacterController::Instance;
  hero.Die();
  EXPECT_FALSE(Classic::isOnOuting());
  // The death has ended the outing at once, so the revival has to take it up again.
  hero.Reanimate();
  advance(4);
  EXPECT_TRUE(Classic::isOnOuting());
  go("Home");
  EXPECT_FALSE(Classic::isOnOuting());
}

TEST_F(ClassicMapTest, ACaptureEndsTheOuting) {
  walkOver("Pinery");
  enter();
  // The hit below leads to prison only after this message has armed the capture.
  QuestRuntime::sendComposite(nullptr, "OptionalCaptiveActivated");
  PlayerMainCharacterController::Instance->TakeDamage(1, DamageType::Hit, true, false, 0);
  advance(3.2);
  arrive();
  EXPECT_EQ(scenes().active().name(), "Prison");
  EXPECT_FALSE(Classic::isOnOuting());
  EXPECT_EQ(Stored::kCurrentLocation.get(), "Prison");
}

TEST_F(ClassicMapTest, WoodsAreNewWhenHeSetsOffAndOtherPlacesAfterTheirTime) {
  walkOver("Pinery");
  enter();
  go("ClassicMap");
  EXPECT_TRUE(LocationManager::IsSaveOf(SceneName::Pinery));
  // Coming back to the map has kept the save of the woods; setting off for another place drops it.
  walkOver("Suburbs");
  EXPECT_FALSE(LocationManager::IsSaveOf(SceneName::Pinery));

  enter();
  findObject("Way down")->find<LocationExit>()->ExitFromLocation();
  arrive();
  // 86300 seconds are still short of a day, so he is let in again where he was, below the ground.
  openAfter(kSecondsInDay - 100);
  enter();
  EXPECT_EQ(game().CurrentSceneName, SceneName::bunker_03_floor1) << "he has never come up";
  go("ClassicMap");
  waitFor(100);
  // The last 100 seconds complete the day. The save of the scene below must go with the outer one,
  // or he would enter underground again.
  EXPECT_FALSE(LocationManager::IsSaveOf(SceneName::Taun_City) ||
               LocationManager::IsSaveOf(SceneName::bunker_03_floor1));
  enter();
  EXPECT_EQ(game().CurrentSceneName, SceneName::Taun_City);
}

TEST_F(ClassicMapTest, EveryPlaceHasASceneOfItsOwnWhoseExitLeadsBack) {
  // The pairs are gathered before any scene is visited, since going there leaves the map with its
  // icons.
  std::set<std::pair<SceneName, SceneName>> exits;  // from, to
  for (auto* place : CurrentLocation::Instance->cam->findAllBelow<FindWayToLocation>(Inactive::Include)) {
    const auto& scenes = *place->place;
    if (place->id() == Classic::kHome) continue;
    EXPECT_NE(scenes.LocationImage(), "") << place->id();
    // A pair that is already in the set means that two places share a scene, which only Grumpy Ed
    // may do.
    EXPECT_TRUE(exits.emplace(scenes.sceneToLoad, SceneName::ClassicMap).second || place->id() == "Grumpy Ed");
    // The exit of a nested scene leads to the scene around it and not to the map.
    if (scenes.nestedLocation) exits.emplace(scenes.nestedLocation->sceneToLoad, scenes.sceneToLoad);
    // Places that are hidden or need transport have no walk to judge; the others must lie 2 to 15
    // minutes away.
    if (!place->object().active() || place->NeedTransportInt != FindWayToLocation::kOnFoot) continue;
    const float walk = Classic::Trip({}, *place).seconds(Classic::Way::Walk);
    EXPECT_TRUE(walk >= 120 && walk <= 900) << place->id() << " is " << walk << " seconds from home";
  }
  for (const auto& [scene, outside] : exits) {
    go(textOf(scene));
    PlayerMainCharacterController::Instance->IsTutorial = true;
    const Vector3 exit = findObject("Entrance")->position();
    // He is set on walkable ground within 3 of the entrance. If there is none, value throws and
    // the test fails.
    PlayerMainCharacterController::Instance->object().find<Agent>()->warp(navigation().nearest(exit, 3).value());
    advance(0.2);
    arrive();
    EXPECT_EQ(game().CurrentSceneName, outside) << textOf(scene);
  }
}

TEST_F(ClassicMapTest, SignAtTheEdgeLeadsBackToWhatIsOutOfSight) {
  EXPECT_FALSE(part("HomeHelpIndicator").active());
  CurrentLocation::Instance->glideTo(part("Ghost Forest"));
  // 1.1 seconds let the glide finish before the signs are judged.
  advance(1.1);
  ASSERT_TRUE(part("HomeHelpIndicator").active());
  EXPECT_FALSE(part("RaiderHelpIndicator").active()) << "their camp is not on the map";
  part("HomeHelpIndicator").findBelow<Button>()->tap();
  advance(1.1);
  EXPECT_FALSE(part("HomeHelpIndicator").active());
}

TEST_F(ClassicMapTest, ADragEndsTheGlideOfTheSheet) {
  CurrentLocation& sheet = *CurrentLocation::Instance;
  sheet.glideTo(part("Ghost Forest"));
  advance(0.1);
  // The finger comes down 0.1 seconds into the glide and moves 80 to the left.
  input().beginTouch(0, {640, 360});
  frame();
  input().moveTouch(0, {560, 360});
  frame();
  input().endTouch(0);
  advance(1.5);
  const Vector3 dragged = sheet.cam->localPosition();
  // lookAt shows where the glide would have ended. After 1.5 seconds the sheet is still more than
  // 200 away from there, so the glide didn't resume.
  sheet.lookAt(part("Ghost Forest"));
  EXPECT_GT(distance(dragged, sheet.cam->localPosition()), 200);
}

TEST_F(ClassicMapTest, SignsForWhatLiesTheSameWayStandSideBySide) {
  constexpr int kTrader = 3;
  openAfter(0, kTrader);
  // The trader is moved close to home, so that both signs would want the same spot at the edge.
  part("VENDOR").setLocalPosition({60, 40, 0});
  CurrentLocation::Instance->glideTo(part("Ghost Forest"));
  advance(1.1);
  const Object &home = part("HomeHelpIndicator"), &trader = part("VENDORHelpIndicator");
  ASSERT_TRUE(home.active() && trader.active());
  EXPECT_GE(distance(home.position(), trader.position()), needRectangle(*home.child("Back")).worldSize().x - 0.1f);
  EXPECT_FALSE(part("travellerHelpIndicator").active()) << "he is at home, which has a sign";
}

TEST_F(ClassicMapTest, OnlyEightAdvertsAreShownInAnHour) {
  // The popup is switched off and on again, so that its button is judged anew with the current
  // count and time.
  const auto isOffered = [&] {
    part("ReplenishPopup").setActive(false);
    part("ReplenishPopup").setActive(true);
    return button("ReclameBtn").interactive();
  };
  // Seven are already counted, so the eighth is still offered and pressing it reaches the limit.
  PlayerPrefsExtend::SetInt("ReclameCount", 7);
  EXPECT_TRUE(isOffered());
  press("ReclameBtn");
  later(3500);
  EXPECT_FALSE(isOffered());
  // 3500 and 100 seconds make the full hour, after which adverts are offered again.
  later(100);
  EXPECT_TRUE(isOffered());
}

}  // namespace
