/*
 * Checks the places, boats, markers and routes of the global map that come and go with time. Most
 * tests put a wish into the spawn list or send a quest message, open the map, move the clock and
 * compare the visitors on the map as one string of names. Much of the state lies in stored
 * preferences, so reopening the map tries what was kept as well as what is shown. The last tests
 * need no map: they try the countdown text, the choice of a spawn point and the end of a route by
 * themselves.
 */
#include <fmt/format.h>

#include <set>

#include "game/core/saving/utility_date_time.h"
#include "game/global_map/global_map_handle.h"
#include "game/global_map/hud/location_marker.h"
#include "game/global_map/hud/location_timer.h"
#include "game/global_map/timed/dynamic_location_controller.h"
#include "game/global_map/timed/spawn_points.h"
#include "game/global_map/timed/tornado_marker.h"
#include "game/global_map/travel/map_routes.h"
#include "game/locations/save/hero_loot_manager.h"
#include "tests/game/global_map/map_test.h"

namespace {

using GlobalMap::GlobalMapHandle;
using GlobalMap::LocationNameKey;
using GlobalMap::SaveSystem::GlobalMapSaver;

class TimedPlacesTest : public MapTest {
 protected:
  // Those that are on the map beside the ones that always are; a "*" marks a countdown.
  static std::string visitors() {
    // The names follow the order of AllLocations, so an expected string fixes the order as well as
    // the set. An empty string means that no place with a dynamic configuration is up.
    std::string all;
    for (const GlobalMap::BaseLocation* place : map().AllLocations) {
      if (!dynamic_cast<GlobalMap::DynamicMapLocationConfiguration*>(place->GetConfiguration())) continue;
      const std::string& name = place->object().name();
      // The countdown is looked up by name: for a place called Aid it is the TimerPanel below the
      // widget AidLabel, and only an active panel earns the star.
      all += (all.empty() ? "" : " ") + name + (widget(name + "Label").descendant("TimerPanel")->active() ? "*" : "");
    }
    return all;
  }
  // The wish is dated age seconds back. A lifetime of 1800 with an age of 1900 is therefore one
  // that ended 100 seconds ago.
  static void wish(LocationNameKey place, int lifetime, int age = 0) {
    DynamicLocationsSpawnList::AddLocationToList(place, currentDate() - age, lifetime);
  }
  void wait(int seconds) {
    // After the jump of the clock the game runs on for a little more than a second, so that the
    // open map can act on the new time before a test looks at it.
    later(seconds);
    advance(1.1);
  }
};

TEST_F(TimedPlacesTest, EventComesOnAWishAndGoesOnlyWhenTheSurvivorHasLeft) {
  wish(LocationNameKey::HumanitarianAidEvent, 600);
  // Over by 100 seconds before the map is opened, so it must not come up.
  wish(LocationNameKey::DroneCrashEvent, 1800, 1900);
  wish(LocationNameKey::Forest, 600);
  wish(LocationNameKey::FallPoint_Event, 900);
  wish(LocationNameKey::FallPoint_Event, 300);
  openMap();
  EXPECT_EQ(visitors(), "Aid* FallPoint*");
  game().SaveLVL(30, false);
  ASSERT_TRUE(Trip(spot("Aid")).setOff(Way::Walk));
  // 650 seconds are past the 600 of the aid event, but he stands there: the place stays and loses
  // only its countdown. Of the two wishes for the fall point the one for 300 is over and the one
  // for 900 is not.
  wait(650);
  EXPECT_EQ(visitors(), "Aid FallPoint*") << "the later of two ends counts";
  // About 950 seconds have gone by now, which is past the 900 of the fall point, and nobody stands
  // there to keep it.
  wait(300);
  EXPECT_EQ(visitors(), "Aid");

  // However long he is away from the game, the place under him remains. It goes when he walks off,
  // and the next opening must find it gone from the saved list too.
  reopenAfter(5000);
  EXPECT_EQ(here(), "Aid");
  walkTo("Home");
  EXPECT_EQ(visitors(), "");
  reopenAfter(0);
  EXPECT_TRUE(GlobalMapSaver::GetSave().locations.empty());
}

// A story wishes for it each time that he opens the map.
TEST_F(TimedPlacesTest, APlaceIsAsHeLeftItForAsLongAsItStands) {
  // Plants a saved state for the fall point, restarts with him at standingAt, lets time pass,
  // wishes for the place anew and answers whether the planted state survived the opening of the
  // map. The calls build on one another, since the place that one call leaves on the map is what
  // the next one starts from.
  const auto isKept = [&](int seconds, const char* standingAt) {
    PlayerPrefsExtend::SetString("LocationSave_Event_FallPoint", "his things");
    Stored::kCurrentLocation.set(standingAt);
    restart();
    later(seconds);
    wish(LocationNameKey::FallPoint_Event, 600);
    openMap();
    return PlayerPrefsExtend::HasKey("LocationSave_Event_FallPoint");
  };
  EXPECT_FALSE(isKept(0, "Home")) << "it is new";
  EXPECT_TRUE(isKept(0, "FallPoint_Event"));
  // 500 of its 600 seconds have passed, so the place still stands and the new wish only prolongs
  // it.
  EXPECT_TRUE(isKept(500, "Home"));
  EXPECT_TRUE(isKept(5000, "FallPoint_Event")) << "he was there all the time";
  // Its 600 seconds ended long before he looked. The wish makes a new place, which must not
  // inherit the things of the old one.
  EXPECT_FALSE(isKept(5000, "Home"));
}

TEST_F(TimedPlacesTest, PlacesOfOlderSavedGamesAreTakenOver) {
  const auto record = [](int end) {
    return "<LocationData><Name>RottenRocks</Name><TimeOfDeath>" + toText(end) + "</TimeOfDeath></LocationData>";
  };
  // Each case holds the seconds that the old place has left, the age of the old event and what
  // must show. With 900 left the old place shows alone, though the event is only 100 seconds old.
  // At -5 it is over and the event takes its turn, unless that is 1900 seconds old as well.
  const std::tuple<int, int, const char*> cases[] = {{900, 100, "RottenRocks*"}, {-5, 100, "Aid*"}, {-5, 1900, ""}};
  for (const auto& [left, ageOfEvent, shown] : cases) {
    // The mark is cleared in each round so that the old records are taken over again and not
    // passed by.
    PlayerPrefsExtend::DeleteKey("IsOldGlobalMapSaveLoaded");
    PlayerPrefsExtend::SetString("DynamicLocation", record(currentDate() + left));
    PlayerPrefsExtend::SetString("LocationsEvents", "HumanitarianAidEvent");
    UtilityDateTime::SetDateTimeToPrefs("MiniQuestsEvent_AidFromAboveSpawn",
                                        utcNow() - TimeSpan::ofSeconds(ageOfEvent));
    reopenAfter(0);
    EXPECT_EQ(visitors(), shown);
    // Both old keys have to go, also in the rounds in which their content was out of date and
    // nothing was shown for it.
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("DynamicLocation") || PlayerPrefsExtend::HasKey("LocationsEvents"));
  }
}

TEST_F(TimedPlacesTest, RaidersPlacesShowAtOnceOrWithTheNextMap) {
  // Asked for before the map is open, so the wish has to be kept until it is. The robbery further
  // down is asked for while the map is open and must show without reopening.
  GlobalMapHandle::Instance().ShowRaiderLocation(RaidFactions::Smuggler);
  openMap();
  EXPECT_EQ(visitors(), "SmugglerCamp");
  GlobalMapHandle::Instance().ShowRobberyLocation(RaidFactions::AGR);
  EXPECT_EQ(visitors(), "SmugglerCamp AgrBase2*");
  // A second robbery by the same faction replaces the first: the base moves from AgrBase2 to
  // AgrBase1, and there are never two of them in the expected string.
  GlobalMapHandle::Instance().ShowRobberyLocation(RaidFactions::AGR);
  GlobalMapHandle::Instance().HideRaiderLocation();
  EXPECT_EQ(visitors(), "AgrBase1*");

  game().SaveLVL(30, false);
  walkTo("AgrBase1");
  EXPECT_FALSE(GlobalMapHandle::Instance().GetAbilityToHideRobberyLocation());
  // Four hours do not remove the base while he stands at it; as with the events, it merely has no
  // countdown any more.
  reopenAfter(4 * kSecondsInHour);
  EXPECT_EQ(visitors(), "AgrBase1");
  walkTo("Home");
  // The bag lasts 600 seconds. It holds the place at the first reopening, where the countdown is
  // back, and no longer does so 700 seconds later.
  HeroLootManager::noteBag(SceneName::TipOffFromRaiders, DateTime::ofUnixSeconds(currentDate() + 600), "Bag");
  HeroLootManager::Instance->GenerateQuest();
  reopenAfter(0);
  EXPECT_EQ(visitors(), "AgrBase1*") << "his bag lies there";
  reopenAfter(700);
  EXPECT_EQ(visitors(), "");
}

TEST_F(TimedPlacesTest, CargoShipStaysForTheLongestThatWasAsked) {
  openMap();
  // Answers the seconds that the ship has left after the message. The last part of a message is
  // the time asked for; a message without one asks for 1800.
  const auto leftAfter = [](const char* message) {
    QuestRuntime::sendComposite(nullptr, message);
    return PlayerPrefsExtend::GetInt("CargoShipDeathTime") - currentDate();
  };
  draws({1});
  EXPECT_EQ(leftAfter("ShowLocation:FieldLaboratory:1000"), 1000);
  // Asking for 300 while 1000 are left changes nothing, since a shorter wish must not send the
  // ship away early.
  EXPECT_EQ(leftAfter("ShowLocation:FieldLaboratory:300"), 1000);
  EXPECT_EQ(leftAfter("ShowLocation:FieldLaboratory"), 1800);
  EXPECT_EQ(visitors(), "Ship2*");
  reopenAfter(2000);
  EXPECT_EQ(visitors(), "");
  // A wish without an end gets no countdown, and ten days later the ship is still there.
  wish(LocationNameKey::FieldLaboratory, SpawnLocationInfo::kForEver);
  map().DynamicLocationController->SpawnEventLocations();
  reopenAfter(10 * kSecondsInDay);
  EXPECT_EQ(visitors(), "Ship2");
}

TEST_F(TimedPlacesTest, ABoatMooredAtAShipIsBroughtHomeWhenSheSails) {
  Stored::kBoatRepaired.set(1);
  openMap();
  for (const auto& [ship, scene] :
       {std::pair{"FieldLaboratory", SceneName::Cargo_Ship}, {"SaltyWitch", SceneName::Adventurer}}) {
    QuestRuntime::sendComposite(nullptr, fmt::format("ShowLocation:{}:600", ship));
    // The ship gets a frame to come up before the boat is moored at it.
    frame();
    Stored::kSceneOfBoat.set(scene);
    reopenAfter(0);
    EXPECT_EQ(Stored::kSceneOfBoat.get(), scene);
    // A day is far beyond the 600 seconds of the ship. The boat has to be moved home with her
    // going, or he could not get at it any more.
    reopenAfter(kSecondsInDay);
    EXPECT_EQ(Stored::kSceneOfBoat.get(), SceneName::Home) << ship;
  }
}

// Where he was revived below ground, the saved game names the cave.
TEST_F(TimedPlacesTest, ABoatLiesAtTheShoreAboveTheCaveInWhichItsOwnerWasLastSeen) {
  Stored::kBoatRepaired.set(1);
  Stored::kSceneOfBoat.set(SceneName::Smugglers_Cove_cave);
  openMap();
  // Opening the map is what rewrites the stored scene from the cave to the bay above it; the
  // boat's icon then appears at the label of the cove.
  EXPECT_EQ(Stored::kSceneOfBoat.get(), SceneName::Second_Isle_Smugglers_bay);
  EXPECT_TRUE(widget("SmugglersCoveLabel").descendant("IconBoat")->active());
}

TEST_F(TimedPlacesTest, EveryPlaceStaysAndIsMarkedForAsLongAsHisBagLiesThere) {
  GlobalMapHandle::Instance().ShowRaiderLocation(RaidFactions::Smuggler);
  openMap();
  // A set, because several spots may lead to the same scene and one bag for each scene is enough.
  std::set<SceneName> places;
  // Spots that are not up at the moment are included, since a bag has to bring up its place as
  // well as keep it.
  for (const auto* spot : map().object().findAllBelow<GlobalMap::BaseLocation>(Inactive::Include)) {
    const auto& place = *spot->GetConfiguration();
    // The arena keeps his things itself.
    if (place.nameKey == LocationNameKey::Arena || place.nameKey == LocationNameKey::Arena2) continue;
    places.insert(place.sceneToLoad);
    if (place.nestedLocation) places.insert(place.nestedLocation->sceneToLoad);
  }
  for (const SceneName scene : places) {
    HeroLootManager::noteBag(scene, DateTime::ofUnixSeconds(currentDate() + 900), "Bag");
    HeroLootManager::Instance->GenerateQuest();
  }
  // The bags last 900 seconds, so both looks, at once and after 800, fall within their time.
  for (const int seconds : {0, 800}) {
    later(seconds);
    go("MapScene");
    advance(1.1);
    // The camp of the raiders is told to go in each round and must stay nevertheless, as a bag
    // lies there too.
    GlobalMapHandle::Instance().HideRaiderLocation();
    for (const SceneName scene : places) {
      EXPECT_TRUE(std::ranges::any_of(map().AllLocations,
                                      [&](const auto& spot) {
                                        // A nested scene passes through the place that leads to
                                        // it. The spot has to be up and its label has to show the
                                        // backpack.
                                        return spot->object().active() && spot->GetConfiguration()->leadsTo(scene) &&
                                               map().labelOf(*spot).IconBackPack->active();
                                      }))
          << textOf(scene) << " after " << seconds;
    }
  }
}

TEST_F(TimedPlacesTest, WitchComesToAnotherShoreAnHourAfterSheHasLeft) {
  const auto lookAgainAfter = [&](int seconds) {
    later(seconds);
    go("MapScene");
    return visitors();
  };
  openMap();
  EXPECT_EQ(visitors(), "");
  journal().add(loadAsset<QuestRuntime::Quest>("quests/Main_MeetJill"));
  EXPECT_EQ(lookAgainAfter(0), "Witch1*");
  EXPECT_EQ(lookAgainAfter(7000), "Witch1*");
  // She stays 7200 seconds and keeps away for 3600, so she is due again after 10800. The looks
  // come at 7000 and 10780, and the 20 seconds that follow bring her to the other shore.
  EXPECT_EQ(lookAgainAfter(3780), "");
  advance(20);
  EXPECT_EQ(visitors(), "Witch2*");
  QuestRuntime::sendComposite(nullptr, "ShowLocation:SaltyWitch:600");
  // Her end is set to what the message says even if that is sooner, unlike that of the cargo ship.
  EXPECT_EQ(PlayerPrefsExtend::GetInt("SaltyWitchDeathTime"), currentDate() + 600);

  // With the clock 300 days back, her stored end lies far in the future. It has to be dropped for
  // a fresh stay of 7200 seconds.
  later(-300 * kSecondsInDay);
  EXPECT_EQ(lookAgainAfter(0), "Witch1*") << "a clock that was wrong does not keep her";
  EXPECT_EQ(PlayerPrefsExtend::GetInt("SaltyWitchDeathTime"), currentDate() + 7200);
}

// Quests call her as soon as the map is loaded, which is before its places have come up.
TEST_F(TimedPlacesTest, WhoeverIsSentToTheWitchFindsHerOnTheMap) {
  scenes().sceneLoaded.add([](Scene&) { QuestRuntime::sendComposite(nullptr, "ShowLocation:SaltyWitch:600"); });
  openMap();
  EXPECT_EQ(visitors(), "Witch1*");
}

TEST_F(TimedPlacesTest, TornadoIsSeenForItsLastTwoHours) {
  openMap();
  auto* tornado = findFirst<TornadoMarker>();
  // A time four days past is over and done with, so Init has to choose a new one; with the draws
  // fixed here it lies five days ahead.
  TornadoMarker::SetTornadoAppearTime(trustedLocalNow() - TimeSpan::ofDays(4));
  draws({1, 0});
  tornado->Init();
  EXPECT_NEAR((TornadoMarker::TornadoAppearTime() - trustedLocalNow()).totalDays(), 5, 0.01);

  // Leaves 7300 seconds, just more than the two hours for which the marker shows. The next wait
  // leaves some 20 seconds, when it must have come close to his home, and the last one goes past
  // the end.
  wait(5 * kSecondsInDay - 7300);
  EXPECT_FALSE(tornado->markerTransform->active());
  wait(7280);
  EXPECT_TRUE(isShown("markerPanel"));
  EXPECT_LT(distance(tornado->markerTransform->position(), spot("Home").object().position()), 5);
  wait(30);
  EXPECT_FALSE(isShown("markerPanel"));
}

TEST_F(TimedPlacesTest, ATornadoThatRagesAtHomeIsNotPutOffByALookAtTheMap) {
  // The limit lies between the two cases: a tornado that began 4 minutes ago keeps its time, while
  // one of 6 minutes ago is given a new time in the future.
  for (const auto& [minutesAgo, rages] : {std::pair{4, true}, {6, false}}) {
    TornadoMarker::SetTornadoAppearTime(trustedLocalNow() - TimeSpan::ofMinutes(minutesAgo));
    reopenAfter(0);
    EXPECT_EQ(TornadoMarker::TornadoAppearTime() < trustedLocalNow(), rages) << minutesAgo;
  }
}

TEST_F(GameTest, CountdownsGrowTheirUnits) {
  EXPECT_EQ(LocationTimer::textOf(3599), "59:59");
  EXPECT_EQ(LocationTimer::textOf(3600), "01:00:00");
  // Hours count on up to 71:59:59, and from 72 hours on days are split off. 77 hours and 429
  // seconds are 3 days, 5 hours, 7 minutes and 9 seconds, with the hours unpadded.
  EXPECT_EQ(LocationTimer::textOf(72 * 3600 - 1), "71:59:59");
  EXPECT_EQ(LocationTimer::textOf(77 * 3600 + 429), "3d 5:07:09");
}

TEST_F(GameTest, PlaceTakesAFreeSpotOfItsOwnBeforeACommonOne) {
  auto& own = createObject("Own").add<GlobalMap::LocationSpawnPoint>();
  auto& common = createObject("Common").add<GlobalMap::LocationSpawnPoint>();
  auto& spots = createObject("Spots").add<LocationsSpawnPointsManagerBehaviour>();
  // Both start with the same number on purpose. Once the ids have been generated, 4 must still
  // lead to the place's own spot.
  own.ID = common.ID = 4;
  spots.FirstIslandLocationsPoints = {
      {GlobalMap::Biome::Land, {{LocationNameKey::RottenRocks, &own}, {LocationNameKey::None, &common}}}};
  spots.GenerateSpawnPointsIds();
  EXPECT_EQ(spots.GetSpawnPointsById(4), &own);
  // The first round finds both spots free and gets its own, the second finds that one busy and
  // gets the common one. With both busy the answer is null.
  for (GlobalMap::LocationSpawnPoint* expected : {&own, &common}) {
    EXPECT_EQ(spots.GetSpawnPoint(GlobalMap::Biome::Land, LocationNameKey::RottenRocks), expected);
    expected->SetIsBusy(true);
  }
  EXPECT_FALSE(spots.GetSpawnPoint(GlobalMap::Biome::Land, LocationNameKey::RottenRocks));
}

TEST_F(GameTest, RouteEndsWithItsTime) {
  using namespace GlobalMap::Routes;
  content("templates/Caravan.json", R"({ "Route": {} })");
  auto& routes = createObject("Routes").add<MapRoutes>();
  routes.RoutesTemplates = {{MovingObjects::Other, WaysToTravel::Walk, loadAsset<Route>("Caravan")}};
  // The route lasts 3 seconds: it is there at 2.9 and gone at 3.1, together with the object that
  // was made for it.
  routes.CreateRoute(3, 0, 1, MovingObjects::Other, WaysToTravel::Walk);
  advance(2.9);
  EXPECT_EQ(routes.GetRoutes().size(), 1u);
  advance(0.2);
  EXPECT_TRUE(routes.GetRoutes().empty() && routes.object().children().empty());
}

}  // namespace
