/*
 * Plays the classic map through many closings and openings of the game and checks what goes on
 * meanwhile: journeys, short-lived places, raiders and zombies, neighbours, and the limit on
 * adverts. State is often prepared by writing stored values directly, and openAfter() then lets a
 * newly opened map take them up. Time only adds up, so the hours of later steps count on top of
 * the earlier ones.
 */
#include "game/global_map/classic/classic_map.h"

#include "engine/widgets/controls/control.h"
#include "game/core/game_clock.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/classic/classic_threats.h"
#include "game/global_map/classic/classic_timers.h"
#include "game/global_map/classic/classic_values.h"
#include "tests/game/global_map/map_test.h"

namespace {

class ClassicMapTest : public MapTest {
 protected:
  ClassicMapTest() {
    PlayerPrefsExtend::SetFloat("LVL", 5);
    openAfter(0);
  }

  void openAfter(int seconds) {
    restart();
    // Between the restart and the opening, so the seconds pass while the game is closed.
    later(seconds);
    openMap();
    go("ClassicMap");
  }

  static Object& part(const std::string& name) { return *CurrentLocation::Instance->object().descendant(name); }
  static void press(const std::string& name) { part(name).find<Button>()->tap(); }
  static std::string standsAt() {
    const FindWayToLocation* place = CurrentLocation::Instance->CurLocation;
    return place ? place->id() : "";
  }
};

TEST_F(ClassicMapTest, WalkGoesOnWhileTheGameIsClosedAndCanBecomeARun) {
  press("Large military bunker");
  press("WalkBtn");
  openAfter(600);
  EXPECT_EQ(standsAt(), "");
  EXPECT_NEAR(part("traveller").localPosition().x, 260, 5) << "half of 20 minutes";

  // Too little for the rest of the way, so the first press only opens the popup; after Buy the
  // second press starts the run and pays for it.
  game().SetEnergy(5);
  press("RunGameobjectIfWalk");
  EXPECT_TRUE(part("ReplenishPopup").active());
  press("Buy");
  press("RunGameobjectIfWalk");
  EXPECT_EQ(game().EnergyInt(), 94);
  advance(11);
  EXPECT_EQ(standsAt(), "Large military bunker");
  EXPECT_EQ(GameManager::GetCurrentLocationName(false), LocationName::Large_military_bunker);

  // Two days after he has entered, the bunker is new.
  CurrentLocation::Instance->LevelEnter();
  arrive();
  go("ClassicMap");
  EXPECT_TRUE(PlayerPrefsExtend::HasKey("LocationSave_Military_bunker"));
  later(2 * kSecondsInDay);
  frame();
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("LocationSave_Military_bunker"));
}

TEST_F(ClassicMapTest, PlaceThatWasAskedForComesWithTheNextOpeningAndNotAgainThatDay) {
  ASSERT_TRUE(PlayerPrefsExtend::HasKey("RandomeTimeLock"));
  PlayerPrefsExtend::SetInt("RandomeTimeLock", 1);
  openAfter(0);
  ASSERT_TRUE(part("Plane crash").active() && part("EventPopup").active());
  const Vector3 position = part("Plane crash").localPosition();
  const int lifetime = part("Plane crash").find<TimerDestroyLocations>()->secondsLeft();
  EXPECT_GE(position.length(), 400);

  // The place keeps its position and its timer loses the 400 seconds. With 3000 more it has
  // outlived itself, and asking again the same day brings nothing.
  openAfter(400);
  EXPECT_LT(distance(part("Plane crash").localPosition(), position), 0.1);
  EXPECT_NEAR(part("Plane crash").find<TimerDestroyLocations>()->secondsLeft(), lifetime - 400, 20);
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("RandomeTimeLock")) << "it has not lived half of its time";
  openAfter(3000);
  EXPECT_FALSE(part("Plane crash").active());
  PlayerPrefsExtend::SetInt("RandomeTimeLock", 1);
  openAfter(0);
  EXPECT_FALSE(part("Plane crash").active());
}

TEST_F(ClassicMapTest, SignAtTheEdgeLeadsBackToWhatIsOutOfSight) {
  EXPECT_FALSE(part("HomeHelpIndicator").active());
  CurrentLocation::Instance->glideTo(&part("Ghost Forest"));
  advance(1.1);
  ASSERT_TRUE(part("HomeHelpIndicator").active());
  EXPECT_FALSE(part("RaiderHelpIndicator").active()) << "their camp is not on the map";
  // The button is searched below the indicator, whereas press() looks only on the part itself.
  part("HomeHelpIndicator").findBelow<Button>()->tap();
  advance(1.1);
  EXPECT_FALSE(part("HomeHelpIndicator").active());
}

TEST_F(ClassicMapTest, ThreatsReachTheHomeOrArePaidOff) {
  Classic::kRaiderStatus.set(Classic::kRaidersWereCheated);
  openAfter(0);
  EXPECT_EQ(Classic::kRaiderStatus.get(), Classic::kRaidersAreComing);
  // 19 gold is not enough to call them off, so they keep coming.
  game().SaveGold(19);
  press("CallOff");
  EXPECT_EQ(Classic::kRaiderStatus.get(), Classic::kRaidersAreComing);
  openAfter(4 * kSecondsInHour);
  EXPECT_EQ(Classic::kRaiderStatus.get(), Classic::kRaidersAreDone);

  later(20 * kSecondsInHour);
  frame();
  EXPECT_TRUE(SettingsExtension::GetBool("isZombieWaveComeIn"));
  openAfter(0);
  openAfter(2 * kSecondsInDay);
  EXPECT_TRUE(SettingsExtension::GetBool("isZombieWavePassed"));

  draws({5});
  part("isPlayerBeganRaidingPopup").setActive(true);
  // The waits add up: with the draw fixed at 5 the theft is still to come after 26 hours and no
  // longer after 29.
  for (const auto& [hours, isStillToCome] : {std::pair{26, true}, {3, false}}) {
    later(hours * kSecondsInHour);
    ThreatOfAttack::stealIfDue();
    EXPECT_EQ(PlayerPrefsExtend::HasKey("randomeAttackHouse"), isStillToCome);
  }
}

TEST_F(ClassicMapTest, LootedNeighbourMakesRoomForANewOne) {
  EXPECT_FALSE(part("Lucky Joe").active());
  SettingsExtension::SetBool("isRadioImproved", true);
  // Both neighbours get the same number on purpose; they must still end up at different spots.
  PlayerPrefsExtend::SetInt("randomeNumb1", 2);
  PlayerPrefsExtend::SetInt("randomeNumb2", 2);
  openAfter(0);
  EXPECT_NE(part("Lucky Joe").localPosition(), part("Grumpy Ed").localPosition());

  PlayerPrefsExtend::SetString("NairborName1", "Looted");
  PlayerPrefsExtend::SetInt("LootedLocationIsCompletelyPassed", 1);
  const std::string other = PlayerPrefsExtend::GetString("NairborName2");
  // While he stands at the looted place it stays; once he is at Home the next opening replaces it
  // and leaves the other neighbour alone.
  Stored::kLocName.set("Lucky Joe");
  openAfter(0);
  EXPECT_EQ(game().CurrentNeighbor, "Looted");
  Stored::kLocName.set("Home");
  openAfter(0);
  EXPECT_NE(PlayerPrefsExtend::GetString("NairborName1", "Looted"), "Looted");
  EXPECT_EQ(PlayerPrefsExtend::GetString("NairborName2"), other);
}

TEST_F(ClassicMapTest, OnlyEightAdvertsAreShownInAnHour) {
  const auto isOffered = [&] {
    // Hiding and showing the popup makes it decide anew whether the button may be used.
    part("ReplenishPopup").setActive(false);
    part("ReplenishPopup").setActive(true);
    return part("ReclameBtn").find<Button>()->interactive();
  };
  PlayerPrefsExtend::SetInt("ReclameCount", 7);
  EXPECT_TRUE(isOffered());
  press("ReclameBtn");
  // The eighth advert was just shown. 3500 seconds later the hour is not over, and 100 more
  // complete the 3600.
  later(3500);
  EXPECT_FALSE(isOffered());
  later(100);
  EXPECT_TRUE(isOffered());
}

}  // namespace
