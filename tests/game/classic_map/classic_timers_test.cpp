/*
 * Checks what comes and goes by the clock on the older map: passing places, raiders, a robbed
 * man's revenge, the horde, offers and changing neighbours. The tests write stored values, move
 * the clock, and compare what the map shows with what is stored. Closing the game and opening it
 * again is the usual step, since much is decided at an opening; waitFor instead lets time pass
 * with the map open and gives it 1.2 seconds of frames to notice. The last test stands apart and
 * checks a chooser built from a small template.
 */
#include "engine/content/content.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/player/player_quests.h"
#include "game/events/radio/raider_status.h"
#include "game/global_map/classic/classic_random_locations.h"
#include "game/global_map/classic/location_chooser.h"
#include "game/global_map/classic/threats.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/offers_condition.h"
#include "player/tour/billing_stand_in.h"
#include "quest_runtime/quest.h"
#include "tests/game/classic_map/classic_map_test.h"

namespace {

// These are indices into kAll. The marked house is the last of the six kinds, which the loop over
// all kinds relies on.
constexpr int kPlane = 1, kCamp = 4, kMarkedHouse = 5;

const Classic::PassingPlace& passing(int kind) {
  return Classic::PassingPlace::kAll[kind];
}

TEST_F(ClassicMapTest, PlaceThatWasAskedForComesWithTheNextOpeningAndNotAgainThatDay) {
  // The first opening leaves a request by itself, though nobody has set one; openAfter replaces or
  // removes it.
  ASSERT_TRUE(Classic::kPlaceAskedFor.exists());
  openAfter(0, kPlane);
  ASSERT_TRUE(part("Plane crash").active() && part("EventPopup").active());
  const Vector3 position = icon("Plane crash").position();
  const int life = passing(kPlane).secondsLeft();

  // Time spent elsewhere counts, and so does the time after the game has ended there.
  go("Home");
  later(200);
  openAfter(200);
  EXPECT_LT(distance(icon("Plane crash").position(), position), 0.1);
  // 200 seconds at home and 200 with the game closed make 400. The tolerance of 20 leaves room for
  // the frames run in between.
  EXPECT_NEAR(passing(kPlane).secondsLeft(), life - 400, 20);
  EXPECT_FALSE(Classic::kPlaceAskedFor.exists()) << "it has not lived half of its time";
  // The request alone isn't enough: 3400 seconds after the first visit the place stays away.
  openAfter(3000, kPlane);
  EXPECT_FALSE(part("Plane crash").active());
  // Now 79000 seconds have passed in sum, which is less than a full day of 86400, and the place
  // may come again.
  openAfter(21 * kSecondsInHour, kPlane);
  EXPECT_TRUE(part("Plane crash").active());
}

TEST_F(ClassicMapTest, WhatTheRadioHasAnnouncedComesAlsoIfHeAnswersTheRaidersMeanwhile) {
  restart();
  // Both requests are stored while no map is open. The later call takes the next opening for the
  // camp without losing the plane, which comes at the opening after that.
  Classic::kPlaceAskedFor.set(kPlane);
  Classic::askForPlace(kCamp);
  begin("ClassicMap");
  EXPECT_TRUE(passing(kCamp).isOnTheMap());
  EXPECT_FALSE(passing(kPlane).isOnTheMap());
  restart();
  begin("ClassicMap");
  EXPECT_TRUE(passing(kPlane).isOnTheMap());
}

TEST_F(ClassicMapTest, SheetHasRoomForAllSixBesideTheNeighbours) {
  Stored::kRadioIsImproved.set(true);
  // No time passes between the openings, so the places that came earlier are still there when the
  // last one is added.
  for (int kind = 0; kind <= kMarkedHouse; ++kind) openAfter(0, kind);
  for (const Classic::PassingPlace& place : Classic::PassingPlace::kAll) {
    ASSERT_TRUE(part(place.name).active()) << place.name;
    // The place is spared the comparison with its own icon, which would be at distance 0.
    for (const auto* other : findEvery<FindWayToLocation>())
      EXPECT_TRUE(other->id() == place.name || distance(other->position(), *place.position()) > 300) << other->id();
  }
}

TEST_F(ClassicMapTest, PassingPlaceWaitsForHimAndHisBagAndThenGoesWithItsSave) {
  openAfter(0, kPlane);
  press("BtnGoToNewLocation");
  // 100 seconds are too short for the walk but enough for the run, so only the walk is refused.
  passing(kPlane).setSecondsLeft(100);
  advance(1.1);
  press("Plane crash");
  EXPECT_FALSE(button("WalkBtn").interactive()) << "it will have gone by then";
  press("RunBtn");
  // 300 seconds are more than the place had left. It stays because he is there, and its timer is
  // blank.
  waitFor(300);
  ASSERT_EQ(standsAt(), "Plane crash");
  EXPECT_EQ(part("Plane crash").descendant("timer")->find<Label>()->text(), "") << "it only waits for him";

  enter();
  // Something has to be in the bag, so that his death leaves one behind.
  InventoryManager::AddItem(ItemName::Resources_Wood);
  PlayerMainCharacterController::Instance->Die();
  Resurrection::wakeAtHome();
  arrive();
  go("ClassicMap");
  EXPECT_EQ(standsAt(), "Home");
  press("Plane crash");
  // His bag now holds the place, so the walk that was refused before is allowed again.
  EXPECT_TRUE(part("Plane crash").descendant("IconBackPack")->activeInScene() && button("WalkBtn").interactive());
  // In the end the place goes in spite of the bag, and the save of its scene goes with it, so a
  // later visit starts anew.
  waitFor(1300);
  advance(1);
  EXPECT_FALSE(part("Plane crash").active());
  EXPECT_FALSE(LocationManager::IsSaveOf(SceneName::Plane_crash));
}

TEST_F(ClassicMapTest, OffersAreMadeHereAsOnTheNewerMapOnceHisFirstDaysAreOver) {
  giveQuest(loadAsset<QuestRuntime::Quest>("quests/Main_FirstTrip"));
  restart();
  services().billing = std::make_shared<BillingStandIn>();
  // The other conditions are met beforehand, so that the unfinished quest alone holds the offer
  // back.
  OffersCondition::SetCountEnterOnGlobalMap(2);
  OffersCondition::SetWasEnteredInKarstCave(true);
  begin("ClassicMap");
  const auto timesShown = [] { return OfferController::Instance->GetOfferByID("MilitaryBag")->CountShow(); };
  EXPECT_EQ(timesShown(), 0);
  playerQuest("Main_FirstTrip")->setState(QuestRuntime::QuestState::Successful);
  go("Home");
  go("ClassicMap");
  EXPECT_EQ(timesShown(), 1);
}

TEST_F(ClassicMapTest, UnreadablePlaceAndDateAreDrawnAndBegunAnew) {
  openAfter(0, kMarkedHouse);
  // Two values can't be parsed and the third is far too large. All are written before the
  // reopening, which has to cope with them.
  PlayerPrefsExtend::SetString("PositionEvent", "here");
  PlayerPrefsExtend::SetString("ZombiesIsComming", "soon");
  PlayerPrefsExtend::SetFloat("SecondsTimerEvent", 700000);
  openAfter(3600);
  EXPECT_GE(icon("Event").position().length(), 400);
  EXPECT_EQ(passing(kMarkedHouse).position(), icon("Event").position());
  // Seven hours are 25200 seconds. Neither the 700000 nor the hour for which the game was closed
  // shows in the result, so the time was begun anew.
  EXPECT_NEAR(passing(kMarkedHouse).secondsLeft(), 7 * kSecondsInHour, 20);
  EXPECT_NEAR(Classic::Horde::secondsLeft().value(), kSecondsInDay, 20);
}

TEST_F(ClassicMapTest, CheatedRaidersComeByTheClockUnlessTheyArePaid) {
  using RadioRaiders::Standing, RadioRaiders::kStatus;
  openAfter(0, kCamp);
  kStatus.set(Standing::RaidAgreed);
  go("Home");
  // The theft falls due between 7 days and 2 hours and 7 days and 3 hours after the deal.
  later(7 * kSecondsInDay + 2 * kSecondsInHour);
  EXPECT_FALSE(Classic::Theft::takeOwed());
  later(kSecondsInHour);
  EXPECT_TRUE(Classic::Theft::takeOwed()) << "although the map has stayed shut";
  // Taking the theft uses it up, so it can't be carried out twice.
  EXPECT_FALSE(Classic::Theft::takeOwed());
  EXPECT_EQ(kStatus.get(), Standing::Settled);

  kStatus.set(Standing::Cheated);
  go("ClassicMap");
  // The price is 20. With 39 gold one payment leaves 19, so a second tap that charged again would
  // show at once.
  game().SaveGold(39);
  part("Robbers").findBelow<Button>()->tap();
  EXPECT_EQ(game().gold(), 39) << "he is told the price first";
  Button& pay = *part("RaidersAttackPopup").descendant("PayOff")->find<Button>();
  pay.tap();
  pay.tap();
  EXPECT_EQ(game().gold(), 19);
  later(kSecondsInDay);
  EXPECT_FALSE(Classic::Theft::takeOwed());

  kStatus.set(Standing::Cheated);
  // He has 19 gold left, so a price of 20 is refused.
  EXPECT_FALSE(Classic::Raiders::callOff(20));
  kStatus.set(Standing::Settled);
  // Once the standing is settled by other means, one frame of the map is enough to drop the stored
  // countdown.
  frame();
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("RaideriesIsComming"));
}

TEST_F(ClassicMapTest, RobbedManReturnsTheVisitAtHisHourUnlessHeIsPaid) {
  // The draw is fixed at 5, so after 4 hours nothing is owed and after 5 it is. The 26 hours show
  // that an overdue visit doesn't lapse.
  for (const auto& [hours, isOwed] : {std::pair{4, false}, {5, true}, {26, true}}) {
    draws({5});
    Classic::Theft::threaten();
    later(hours * kSecondsInHour);
    EXPECT_EQ(Classic::Theft::takeOwed(), isOwed) << hours;
  }
  Classic::kRaidHasBegun.set("", true);
  openAfter(0);
  ASSERT_TRUE(part("isPlayerBeganRaidingPopup").active());
  game().SaveGold(20);
  part("isPlayerBeganRaidingPopup").descendant("PayOff")->find<Button>()->tap();
  later(kSecondsInDay);
  EXPECT_FALSE(Classic::Theft::takeOwed());
}

TEST_F(ClassicMapTest, HordeArrivesBeforeHisEyesOrPassesWhileHeIsAway) {
  // 86392 seconds on the clock, 1.2 seconds of frames and 8 more carry the map just past a full
  // day while it is open.
  waitFor(kSecondsInDay - 8);
  advance(8);
  EXPECT_TRUE(SettingsExtension::GetBool("isZombieWaveComeIn"));
  EXPECT_FALSE(Classic::Horde::secondsLeft());
  // Opening the map again at once must not count as having missed the horde.
  openAfter(0);
  EXPECT_FALSE(SettingsExtension::GetBool("isZombieWavePassed"));
  openAfter(2 * kSecondsInDay);
  EXPECT_TRUE(SettingsExtension::GetBool("isZombieWavePassed"));
  // The next countdown starts from this opening with a whole day, whatever the length of his
  // absence.
  EXPECT_NEAR(Classic::Horde::secondsLeft().value(), kSecondsInDay, 20);
}

TEST_F(ClassicMapTest, LootedNeighbourMakesRoomForANewOne) {
  EXPECT_FALSE(part("Lucky Joe").active());
  Stored::kRadioIsImproved.set(true);
  // Equal numbers would put both neighbours on the same spot; the opening has to tell them apart.
  PlayerPrefsExtend::SetInt("randomeNumb1", 2);
  PlayerPrefsExtend::SetInt("randomeNumb2", 2);
  openAfter(0);
  EXPECT_NE(part("Lucky Joe").localPosition(), part("Grumpy Ed").localPosition());

  PlayerPrefsExtend::SetString("NairborName1", "Looted");
  PlayerPrefsExtend::SetInt("LootedLocationIsCompletelyPassed", 1);
  const std::string other = PlayerPrefsExtend::GetString("NairborName2");
  // As long as he stands at the looted neighbour's, the name must stay. It is replaced only once
  // he is back at home, and the other neighbour keeps his.
  Stored::kLocName.set("Lucky Joe");
  openAfter(0);
  EXPECT_EQ(game().CurrentNeighbor, "Looted");
  Stored::kLocName.set("Home");
  openAfter(0);
  // The default is the old name, so a missing key fails here as well.
  EXPECT_NE(PlayerPrefsExtend::GetString("NairborName1", "Looted"), "Looted");
  EXPECT_EQ(PlayerPrefsExtend::GetString("NairborName2"), other);
}

TEST_F(ClassicMapTest, HisBagLiesInOneYardAndTheNeighbourStaysUntilItIsGone) {
  // Puts him at the neighbour's without a walk: the stored place is read at the opening, and then
  // he enters.
  const auto goTo = [&](const std::string& neighbour) {
    Stored::kLocName.set(neighbour);
    openAfter(0);
    enter();
  };
  Stored::kRadioIsImproved.set(true);
  openAfter(0);
  PlayerPrefsExtend::SetString("NairborName1", "Looted");
  PlayerPrefsExtend::SetInt("LootedLocationIsCompletelyPassed", 1);
  goTo("Lucky Joe");
  InventoryManager::AddItem(ItemName::Food_Bananas);
  PlayerMainCharacterController::Instance->Die();
  // The bag is shown at the neighbour where he died and not at the other.
  openAfter(0);
  EXPECT_TRUE(icon("Lucky Joe").IconBackPack->active());
  EXPECT_FALSE(icon("Grumpy Ed").IconBackPack->active());
  goTo("Grumpy Ed");
  EXPECT_FALSE(findFirst<DroppedBag>());
  // The neighbour is looted completely and would be replaced, but the bag that still lies there
  // keeps him.
  goTo("Lucky Joe");
  EXPECT_EQ(Classic::kLastNeighbour.get(), "Looted");
  EXPECT_TRUE(findFirst<DroppedBag>());

  Stored::kLocName.set("Home");
  // Once the bag has expired and he is at home, nothing holds the looted neighbour any longer.
  openAfter(HeroLootManager::TimeExpiredLoot);
  EXPECT_NE(PlayerPrefsExtend::GetString("NairborName1"), "Looted");
}

TEST_F(GameTest, ChooserTakesOnlyItsOwnPoints) {
  content("templates/Chooser.json", R"({ "Controller": {}, "InventoryImages": {}, "children": [
    { "name": "selectedLocationText", "label": "" }, { "name": "image", "image": "" },
    { "name": "points", "children": [
      { "name": "Woods", "SelectPoint": { "locationName": "Woods", "thisLocation": "WOODS", "controller": "Chooser" } }] },
    { "name": "Stray", "SelectPoint": { "thisLocation": "RIVER", "controller": "Chooser" } }] })");
  Controller& chooser = *place<Controller>("Chooser");
  // Both points name this controller, but Stray lies outside of its points, so selecting it must
  // change nothing.
  for (const SelectPoint* point : findEvery<SelectPoint>()) chooser.selectPoint(*point);
  chooser.GoToLocation();
  EXPECT_EQ(chooser.currentLocation, Locations::WOODS);
  EXPECT_EQ(chooser.selectedLocationText->text(), "Woods");
}

}  // namespace
