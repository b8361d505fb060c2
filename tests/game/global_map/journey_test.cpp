/*
 * Plays whole journeys on the game's own map and checks what the player sees, pays and keeps.
 * Tests open the map, set off through the buttons or directly through a Trip, then move time with
 * advance() while the game runs or with later() and reopenAfter() on the wall clock. Results are
 * read from the survivor's place, the running journey, stored settings and visible widgets. Those
 * stored settings are shared by the game before and after a restart, which is how trips across a
 * closed game are tested. The last test plays at random and holds two rules after each step.
 */
#include <set>

#include "engine/looks/model.h"
#include "engine/platform/input.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/translation.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/classic/threats.h"
#include "game/global_map/global_map_handle.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/inventory/survivor/stat.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/loading_stage.h"
#include "game/locations/location_manager.h"
#include "game/quests/tracker/task_on_map.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/ui/popups/new_year_gift_popup.h"
#include "quest_runtime/library.h"
#include "tests/game/global_map/map_test.h"
#include "tests/long_run.h"

namespace {

using GlobalMap::Refusal;
using GlobalMap::Pathfinding::MapPath;

class JourneyTest : public MapTest {
 protected:
  // Takes the remaining distance measured at set-off as the full length, so the share is 0 at the
  // start and 1 on arrival. With 30 left of 40 it gives 0.25.
  static float partBehind(float length) { return 1 - map().journey().remainingDistance() / length; }
  static std::string refusalShown() {
    return isShown("messagePanel") ? widget("message").find<Translation>()->term() : "";
  }
  // ChangeFuel takes a difference, so the current fuel is subtracted first: with 20 in the tank
  // and 5 wanted, it passes -15. The vehicle is saved before its fuel is touched.
  static void takeVehicle(Transport vehicle, float fuel) {
    game().SaveTravelTransport(vehicle, "");
    game().ChangeFuel(vehicle, fuel - game().GetFuel(vehicle));
  }
};

TEST_F(JourneyTest, EveryPlaceHasItsWayItsPicturesAndItsWords) {
  openMap();
  // Faults are collected rather than asserted one by one, so a single run names all of them; the
  // set also keeps them sorted.
  std::set<std::string> faults;
  // Places that are hidden at the moment are checked too, since they can appear later in the game.
  for (auto* place : map().object().findAllBelow<GlobalMap::BaseLocation>(Inactive::Include)) {
    const auto& known = *place->GetConfiguration();
    const auto check = [&](bool holds, const char* what) {
      if (!holds) faults.insert(place->object().name() + " has no " + what);
    };
    // at() throws for a cell id that does not exist, so a wrong GridCellId ends the test here
    // instead of adding a fault.
    const Vector3 cell = map().ways().cells.at(place->GridCellId).cellPosition;
    check(distance(cell, place->object().position()) < 60, "cell near it");
    // Links between cells have a direction, so the way out and the way home are asked for
    // separately.
    check(map().ways().leadsOverLand(spot("Home"), *place) && map().ways().leadsOverLand(*place, spot("Home")), "road");
    // Equality catches both mistakes: a place marked for boats without a sea way, and a sea way to
    // a place that is not marked.
    check(known.isCanGoByBoat == map().ways().leadsOverSea(spot("Home"), *place), "sea way, or one too many");
    check(!known.LocationImage().empty() && !known.LocationPreview().empty(), "picture");
    check(localisation().find(known.nameTerm()) && localisation().find(known.descriptionTerm()), "name");
  }
  EXPECT_EQ(faults, std::set<std::string>());
}

TEST_F(JourneyTest, RunIsPaidOnceAndEndsBeforeThePlacesDoor) {
  openMap();
  HeardMessages arrivals("ArrivedTo");
  game().SetEnergy(50);
  // With the perk at 25 the price of 5 becomes 3.75, which is rounded up to 4, and 50 - 4 leaves
  // 46.
  map().Perk_MapFastTravelCostReduction->SetCurrentValueRaw(25, false);
  PlayerPrefsExtend::SetString("ExitNameHome", "North");
  preview("Forest");
  tap("RunButton");
  // The second tap must not be charged again, and the tap on enter must not start loading a place
  // he has only just set off for.
  tap("RunButton");
  tap("EnterButton");
  EXPECT_EQ(game().EnergyInt(), 46) << "5, less a quarter, rounded up";
  EXPECT_FALSE(LocationLoader::Instance->IsWorked());
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("ExitNameHome"));

  advance(1.5);
  // Choosing another place while he is under way must open nothing, and until he arrives he stands
  // at no place.
  preview("Rocks");
  EXPECT_FALSE(MapStatus::Instance->MapUiActive());
  EXPECT_EQ(here(), "");
  advance(6);
  EXPECT_EQ(here(), "Forest");
  EXPECT_EQ(arrivals.all, std::vector<std::string>{"Forest"});
  // Arrival also removes the stored path; otherwise the next start would find him still
  // travelling.
  EXPECT_FALSE(MapPath::LoadPath());
  EXPECT_TRUE(isShown("EnterButton") && !isShown("WalkButton"));
}

TEST_F(JourneyTest, WhoeverTheHordeAwaitsAtHomeIsToldBeforeHeSetsOff) {
  openMap();
  const auto isTold = [] {
    preview("Home");
    return widget("LocationDescriptionLocalize").find<Translation>()->term() == "Map/HordeAtHome";
  };
  // Asked once before the horde comes, so that the text seen afterwards can only be due to it.
  EXPECT_FALSE(isTold());
  tap("CloseButton");
  advance(1);
  Classic::Horde::arrive();
  EXPECT_TRUE(isTold());
  EXPECT_EQ(GlobalMap::dangerOf(*spot("Home").GetConfiguration(), 1), GlobalMap::Danger::Even);
}

TEST_F(JourneyTest, WalkGoesOnWhileTheGameRestsOrIsClosed) {
  openMap();
  Trip trip(spot("Rocks"));
  const int seconds = trip.figures().WalkTime;
  ASSERT_TRUE(trip.setOff(Way::Walk));
  // Must be read straight after setting off, because the shares below are measured against the
  // full way.
  const float length = map().journey().remainingDistance();

  run().pause(true);
  // Pausing leaves a notification under id 1000 that is due when the walk ends; resuming has to
  // withdraw it, as checked below.
  EXPECT_EQ(services().notifications->pending().at(1000).delay, seconds);
  later(seconds / 4);
  run().pause(false);
  EXPECT_NEAR(partBehind(length), 0.25, 0.01);
  EXPECT_TRUE(services().notifications->pending().empty());

  reopenAfter(seconds / 4);
  // A quarter passed during the pause and another while the game was closed. The tolerance is
  // wider here than after the pause.
  EXPECT_NEAR(partBehind(length), 0.5, 0.04);
  EXPECT_EQ(here(), "");

  // Done step by step instead of with reopenAfter(), because the listener has to be there before
  // the map opens: the arrival is announced during opening. Only half the way was left, so a full
  // walking time is more than enough.
  restart();
  later(seconds);
  HeardMessages arrivals("ArrivedTo");
  openMap();
  EXPECT_EQ(here(), "Rocks");
  EXPECT_EQ(arrivals.all, std::vector<std::string>{"Rocks"});
}

TEST_F(JourneyTest, AClockSetBackDoesNotStrandHimOnTheWay) {
  openMap();
  Trip trip(spot("Rocks"));
  const int seconds = trip.figures().WalkTime;
  ASSERT_TRUE(trip.setOff(Way::Walk));
  // After this the clock stands 100,000 seconds before the moment he set off. The next reopening
  // adds only one walking time, so he arrives only if the trip was reckoned anew from the earlier
  // clock.
  reopenAfter(-100'000);
  reopenAfter(seconds);
  EXPECT_EQ(here(), "Rocks");
}

TEST_F(JourneyTest, GameThatCrashedOnTheWayGoesOnThereWithoutAQuestion) {
  namespace fs = std::filesystem;
  const fs::path disk = scratch();
  fs::create_directories(disk / "running");
  // Settings live in real files for this test, so that their state in mid-journey can be copied.
  restart([&] { openStoredSettings(disk / "running/game"); });
  // Passing through the home first makes the game send a copy to the cloud folder; the check below
  // makes sure that it did. That copy is older than the journey.
  begin("Home");
  go("MapScene");
  const fs::path cloud = services().folder;
  ASSERT_TRUE(fs::exists(cloud) && !fs::is_empty(cloud)) << "the home has sent a copy there";
  Trip trip(spot("Forest"));
  trip.setOff(Way::Walk);
  advance(10);

  // Nothing that quitting writes is kept.
  fs::copy(disk / "running", disk / "crashed");
  // The copy was taken before this restart, so the game comes back with what was on disk during
  // the walk. fs::copy without options takes only what lies directly in the folder, not in
  // subfolders.
  restart([&] { openStoredSettings(disk / "crashed/game"); });
  later(290);
  // The cloud folder is set back after the restart, so the start meets both the older cloud copy
  // and the newer files on disk.
  services().folder = cloud;
  // Starts from Init rather than from a chosen scene, so that the game itself has to find its way
  // back to the map.
  scenes().load("Init");
  arrive();
  ASSERT_EQ(scenes().active().name(), "MapScene");
  // 10 seconds were walked before the copy and 290 passed afterwards, so 300 are gone from the
  // walking time.
  EXPECT_NEAR(map().journey().routDuration(), trip.figures().WalkTime - 300, 15);
  // The settings are opened anew with an empty path, so that they no longer use the scratch
  // folder.
  restart([] { openStoredSettings({}); });
}

TEST_F(JourneyTest, SpeedUpCostsTheRestOfTheWayAndIsKept) {
  openMap();
  ASSERT_TRUE(Trip(spot("ColdBeach")).setOff(Way::Walk));
  later(600);
  // The clock alone moves nobody; a frame lets the journey catch up before the rest of the way is
  // measured.
  frame();
  const float rest = map().journey().remainingDistance();
  // Too little for the rest of the way, so the tap must offer to buy energy and leave the 3
  // untouched.
  game().SetEnergy(3);
  tap("runButton");
  EXPECT_TRUE(isShown("buyButton"));
  EXPECT_EQ(game().EnergyInt(), 3);

  game().SaveGold(40);
  tap("buyButton");
  // The second tap must buy nothing: 40 - 15 leaves 25, while two purchases would cost 30. The
  // purchase fills the energy to 100, from which the next check counts.
  tap("buyButton");
  EXPECT_EQ(game().gold(), 25);
  tap("runButton");
  // Tapped twice again; the price is that of the remaining distance, taken once.
  tap("runButton");
  EXPECT_EQ(game().EnergyInt(), 100 - map().ways().GetEnergy(rest));
  frame();
  EXPECT_NEAR(map().journey().remainingDistance(), rest, 1) << "he does not jump";

  // Remembered as a date rather than a duration, so that time spent on reopening does not count as
  // an error.
  const int arrival = currentDate() + map().ways().GetRunningTime(rest);
  reopenAfter(0);
  EXPECT_EQ(map().journey().type(), MapPath::PlayerPathType::Run);
  EXPECT_NEAR(map().journey().routDuration(), arrival - currentDate(), 1.5);
}

TEST_F(JourneyTest, EveryRefusalSaysWhyAndTakesNothing) {
  openMap();
  game().SaveLVL(30, false);
  auto& registry = *GlobalSettingsLocations::Instance;
  const struct {
    const char* place;
    std::function<void()> cause;
    const char* term;
  } cases[] = {{"Plateau", [] {}, "Map/Refusal_Bridge"},
               {"Forest", [&] { spot("Forest").GetConfiguration()->enabled = false; }, "Map/Refusal_ComingSoon"},
               {"Forest",
                [&] {
                  // One above the survivor's level of 30, the smallest step that shuts him out.
                  for (auto& setting : registry.locationsAfterMoving) setting.minLVL = 31;
                },
                "Map/Refusal_Level"},
               {"RebelCamp", [] { spot("RebelCamp").GridCellId = 999; }, "Map/Refusal_NoWay"},
               {"Aid", [] {}, "Map/Refusal_Gone"},
               {"RebelCamp", [] { Stored::kPrisonEventActive.set(true); }, "Map/Refusal_Held"},
               {"Plateau", [] { Stored::kBlockedSceneName.set("Home"); }, "Map/Refusal_Held"}};
  for (const auto& [place, cause, term] : cases) {
    cause();
    preview(place);
    EXPECT_EQ(refusalShown(), term);
    EXPECT_FALSE(isShown("WalkButton") || isShown("RunButton") || isShown("EnterButton")) << term;
    // Asked of the trip itself as well, because hidden buttons alone would not prove that setting
    // off is refused.
    EXPECT_FALSE(Trip(spot(place)).setOff(Way::Run)) << term;
    tap("CloseButton");
  }
  // Checked after all the refusals together: had one of them taken energy or moved him, it would
  // show here.
  EXPECT_EQ(game().EnergyInt(), 100);
  EXPECT_EQ(here(), "Home");
}

TEST_F(JourneyTest, WithAnEmptyTankHeIsShownTheStoresFuel) {
  openMap();
  takeVehicle(Transport::ATV, 0);
  preview("Rocks");
  // Driving is still offered with an empty tank; the tap then opens the popup instead of starting
  // the trip.
  tap("DriveButton");
  ASSERT_TRUE(findObject("FuelPopup/window"));
  tap("storeButton");
  EXPECT_TRUE(findObject("TransportPage"));
  EXPECT_FALSE(findObject("FuelPopup/window")) << "nothing to come back to";
}

TEST_F(JourneyTest, WhoDroveOffIsStillDrivingWhenTheGameStartsAgain) {
  openMap();
  takeVehicle(Transport::ATV, 100);
  ASSERT_TRUE(Trip(spot("Rocks")).setOff(Way::Drive));
  reopenAfter(0);
  // Read after a restart, so it has to come from what was saved and not from memory.
  EXPECT_TRUE(game().travelTransportDriving);
}

TEST_F(JourneyTest, EnterLeadsToACaveOnlyFromThePlaceAboveIt) {
  openMap();
  // The stored cave belongs to Forest. He enters Home, whose scene does not match that parent, so
  // the cave must be passed over.
  Stored::kNameNextSceneParent.set(textOf(spot("Forest").GetConfiguration()->sceneToLoad));
  Stored::kNameNextSceneSub.set("Small_Cave_1_T1");
  GlobalMap::enterLocation(*spot("Home").GetConfiguration());
  EXPECT_EQ(Stored::kNameNextScene.get(), "Home");
}

TEST_F(JourneyTest, SmallCavesAreNewOnEachTripAndTheHospitalIsNot) {
  openMap();
  const auto save = [](const char* scene) { return std::string("LocationSave_") + scene; };
  const char* caves[] = {"Small_Cave_1_T1", "Small_Cave_2_T2", "Small_Cave_4_T1", "Small_Cave_5_T2"};
  for (const char* cave : caves) {
    // The parsed name is dereferenced without a check, so each entry must be spelled exactly as in
    // SceneName.
    LocationManager::SetSceneUnCleared(*parseEnum<SceneName>(cave));
    PlayerPrefsExtend::SetString(save(cave), "looted");
  }
  PlayerPrefsExtend::SetString(save("Hospital"), "looted");
  ASSERT_TRUE(Trip(spot("Forest")).setOff(Way::Walk));
  // Checked before any time passes, so the caves are wiped by setting off and not by arriving.
  for (const char* cave : caves) EXPECT_FALSE(PlayerPrefsExtend::HasKey(save(cave))) << cave;
  EXPECT_TRUE(PlayerPrefsExtend::HasKey(save("Hospital")));
}

// He went down into it, and died there.
TEST_F(JourneyTest, WhoComesOverLandDoesNotComeOutOfACave) {
  openMap();
  const auto& land = *spot("RainForests").GetConfiguration();
  // The stored exit would place him at the hideout when the land scene loads, so entering from the
  // map has to empty it.
  Stored::kExitName.set(textOf(land.sceneToLoad), "Hideout");
  GlobalMap::enterLocation(*spot("RainForests").GetConfiguration());
  EXPECT_EQ(Stored::kExitName.get(textOf(land.sceneToLoad)), "");
}

TEST_F(JourneyTest, BoatCrossesTheSeaOnItsFuelAndStaysWhereItLands) {
  openMap();
  game().SaveLVL(30, false);
  takeVehicle(Transport::Boat, 5);
  // Rocks cannot be reached by sea, so there the boat does not count as a vehicle at all. The cove
  // can be, and 5 units of fuel are too few for it.
  EXPECT_EQ(Trip(spot("Rocks")).whyNot(Way::Drive), Refusal::NoVehicle);
  Trip trip(spot("SmugglersCove"));
  EXPECT_EQ(trip.whyNot(Way::Drive), Refusal::NoFuel);
  takeVehicle(Transport::Boat, 100);
  preview("SmugglersCove");
  // A way by sea alone shows no refusal, although walking is impossible: one open way is enough.
  EXPECT_TRUE(isShown("DriveButton") && !isShown("WalkButton") && refusalShown().empty());
  tap("DriveButton");
  EXPECT_EQ(game().fuelBoat(), 100 - trip.figures().DriveFuel);

  reopenAfter(0);
  // The restart comes right after setting off, so the stored trip must put him back on the water,
  // not at the cove.
  EXPECT_GT(map().survivorPosition().z, 130) << "still at sea, south of the island";
  advance(trip.figures().DriveTime);
  EXPECT_EQ(here(), "SmugglersCove");
  EXPECT_TRUE(widget("SmugglersCoveLabel").descendant("IconBoat")->active());
  // From the island there is no way on foot to Forest, but GhostTown can be walked to. Walking
  // there leaves the boat behind.
  EXPECT_EQ(Trip(spot("Forest")).whyNot(Way::Walk), Refusal::Bridge);
  tap("CloseButton");
  walkTo("GhostTown");
  EXPECT_EQ(game().travelTransport, Transport::None);

  takeVehicle(Transport::JohnysBoat, 0);
  walkTo("SmugglersCove");
  EXPECT_EQ(game().travelTransport, Transport::None);
}

TEST_F(JourneyTest, PlacesAreRenewedUnlessTheSurvivorOrAQuestIsThere) {
  content("quests/Siege.json", R"({ "class": "Quest", "id": "Siege", "nodes": [] })");
  openMap();
  game().SaveLVL(30, false);
  walkTo("Wasteland");
  // The key stands for traces left in the bunker, which lies below Wasteland. It is written anew
  // at each call, so the calls do not depend on each other; true means that it outlived three days
  // and a renewal.
  const auto isKeptAfterDays = [&] {
    PlayerPrefsExtend::SetString("MilitaryBunkerWay", "left");
    later(3 * kSecondsInDay);
    map().UpdateLocations();
    return PlayerPrefsExtend::HasKey("MilitaryBunkerWay");
  };
  // He stands at Wasteland above the bunker, and that is enough to keep it.
  EXPECT_TRUE(isKeptAfterDays());
  walkTo("Home");
  PlayerPrefsExtend::SetString("LocationSave_Military_bunker", "looted");
  EXPECT_FALSE(isKeptAfterDays());
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("LocationSave_Military_bunker"));

  journal()
      .add(loadAsset<QuestRuntime::Quest>("quests/Siege"))
      ->setState(QuestRuntime::QuestState::Active, QuestRuntime::Inform::No);
  // The active quest now ties him to the bunker. That keeps the place although he is at home, and
  // also forbids other trips.
  GlobalMap::GlobalMapHandle::Instance().MovementRestrictionDueToTheQuestList.push_back(
      {.QusestID = "Siege", .SceneName = SceneName::Military_bunker});
  EXPECT_TRUE(isKeptAfterDays());
  EXPECT_EQ(Trip(spot("Forest")).whyNot(Way::Walk), Refusal::Held);
}

TEST_F(JourneyTest, WhatTheSavedGameSaysOfHimLeadsToAPlace) {
  // A stored name may be that of a place or of its scene. An unknown one falls back to Home, and a
  // scene below ground gives the place above it.
  const std::tuple<const char*, const char*, bool> cases[] = {{"Rocks", "Rocks", false},
                                                              {"LevelJungleEasy", "Forest", false},
                                                              {"Nowhere", "Home", false},
                                                              {"Military_bunker", "Wasteland", true}};
  openMap();
  for (const auto& [stored, place, isBelow] : cases) {
    Stored::kCurrentLocation.set(stored);
    // A path that cannot be read must not stop the map from opening; it is put aside under another
    // key, which is checked after the loop.
    PlayerPrefsExtend::SetString("GlobalMapPath", "<PathToSave><startTime>x");
    reopenAfter(0);
    EXPECT_EQ(here(), place);
    EXPECT_EQ(Stored::kIsUndergroundLocation.get(), isBelow) << stored;
  }
  EXPECT_TRUE(storedSettings().has("GlobalMapPath.unreadable1"));
  preview("Wasteland");
  // Relies on the last row: he is still below ground, so entering Wasteland takes him back to the
  // bunker.
  tap("EnterButton");
  arrive();
  EXPECT_EQ(scenes().active().name(), "Military_bunker");
}

TEST_F(JourneyTest, GroundFollowsTheFingerAndOnlyATapOpensAPlace) {
  openMap();
  const auto seenAt = [&] {
    const Vector3 point = mainCamera()->worldToScreen(spot("Rocks").object().position());
    return Vector2{point.x, point.y};
  };
  // Strokes start on Rocks itself, so a drag that were taken for a tap would open that place. The
  // result is how far the place moved on the screen, which should equal the finger's movement.
  const auto stroke = [&](Vector2 by) {
    const Vector2 from = seenAt();
    input().beginTouch(0, from);
    frame();
    input().moveTouch(0, from + by);
    frame();
    input().endTouch(0);
    advance(0.1);
    return seenAt() - from;
  };
  EXPECT_LT(distance(stroke({-200, -120}), Vector2{-200, -120}), 3);
  EXPECT_FALSE(MapStatus::Instance->MapUiActive());
  // Far more than the map allows. It still moves more than 1000 pixels, but the camera stops
  // exactly at the right-hand limit.
  EXPECT_LT(stroke({-9000, 0}).x, -1000);
  EXPECT_EQ(mainCamera()->object().position().x, ViewDrag::Instance->farDownRight->position().x);

  tap("Back");
  advance(3);
  EXPECT_FALSE(isShown("Back"));
  // One pixel of trembling still counts as a tap.
  stroke({1, 0});
  EXPECT_TRUE(isShown("WalkButton"));
}

TEST_F(JourneyTest, AGlidingMapStandsStillUnderAFingerAndStaysWhereItIsDragged) {
  openMap();
  const Object& camera = mainCamera()->object();
  ViewDrag::Instance->standOver(spot("Wasteland").object().position());
  ViewDrag::Instance->MoveSmoothlyCameraToPosition(spot("Rocks").object().position());
  // One frame of gliding before the finger comes down, so that there is a movement to stop.
  frame();
  input().beginTouch(0, {640, 360});
  frame();
  const Vector3 held = camera.position();
  advance(0.2);
  EXPECT_EQ(camera.position(), held);
  input().moveTouch(0, {500, 360});
  frame();
  input().endTouch(0);
  const Vector3 dragged = camera.position();
  // The drag must win over the glide for good: after the finger is lifted the camera may not go on
  // to Rocks.
  EXPECT_NE(dragged, held);
  advance(0.2);
  EXPECT_EQ(camera.position(), dragged);

  ViewDrag::Instance->MoveSmoothlyCameraToPosition(spot("Rocks").object().position());
  // This touch never moves, so it only holds the glide up for as long as it lasts.
  input().beginTouch(0, {640, 360});
  frame();
  input().endTouch(0);
  advance(0.2);
  EXPECT_NE(camera.position(), dragged) << "after a tap it glides on";
}

TEST_F(JourneyTest, TheMapGlidesToWhereHeHasLostHisBag) {
  openMap();
  const auto viewOver = [&](const char* place) {
    ViewDrag::Instance->standOver(spot(place).object().position());
    return mainCamera()->object().position();
  };
  // The order matters: the camera ends over Wasteland, so being over Rocks later means that it has
  // travelled.
  const Vector3 rocks = viewOver("Rocks"), wasteland = viewOver("Wasteland");
  giveQuest(QuestRuntime::findQuest("Event_ReturnItems"));
  playerQuest("Event_ReturnItems")->setTag("location", textOf(spot("Rocks").GetConfiguration()->sceneToLoad));
  TaskOnMap::show("Event_ReturnItems");
  advance(3);
  EXPECT_LT(distance(mainCamera()->object().position(), rocks), 0.1f) << distance(rocks, wasteland);

  viewOver("Wasteland");
  // The task is already the one shown, and the camera must travel again all the same.
  TrackQuestHUDController::Instance->ShowQuestsJournal("Event_ReturnItems");
  advance(3);
  EXPECT_LT(distance(mainCamera()->object().position(), rocks), 0.1f) << "he looks the task up once more";
}

TEST_F(JourneyTest, TheLoadingScreenShowsWhatHeTravelsBy) {
  openMap();
  const auto seenOnTheWayTo = [&](Transport vehicle, const char* place) {
    takeVehicle(vehicle, 10);
    go(place);
    // Loading is over by now and its screen may be inactive, so inactive objects are searched too;
    // the model keeps what it last showed.
    const Model& shown = *findFirst<LoadingStage>(Inactive::Include)->vehicle;
    return shown.object().active() ? shown.look : "";
  };
  EXPECT_EQ(seenOnTheWayTo(Transport::ATV, "LevelRocksEasy"), "atv");
  EXPECT_EQ(seenOnTheWayTo(Transport::Boat, "ColdBeach"), "hero_boat");
  EXPECT_EQ(seenOnTheWayTo(Transport::None, "LevelJungleEasy"), "");
}

TEST_F(JourneyTest, ThePresentForTheNewYearWaitsOnTheMapOnce) {
  // The date has to be set before the map opens, because the popup is looked for right after
  // opening.
  time().setWall(std::chrono::sys_days(std::chrono::year(2026) / 12 / 20) + std::chrono::hours(12));
  openMap();
  EXPECT_TRUE(findFirst<NewYearGiftPopup>());
  findFirst<NewYearGiftPopup>()->ClosePopup();
  advance(1);
  go("Home");
  go("MapScene");
  EXPECT_FALSE(findFirst<NewYearGiftPopup>());
}

TEST_F(JourneyTest, WhoeverTapsAtRandomIsAlwaysSomewhereOrOnHisWay) {
  // The seed is fixed unless another is given, so a failing step number can be reached again.
  Random chance(seedOr(7));
  const std::vector<std::string> buttons = {"WalkButton", "RunButton", "DriveButton", "CloseButton",
                                            "runButton",  "buyButton", "Back"};
  openMap();
  game().SaveLVL(30, false);
  int arrivals = 0;
  for (int step = 0, steps = shortOrLong(400, 20000); step < steps; ++step) {
    const std::string before = here();
    // The conditions are not exclusive: 0 reopens the game, lets time pass and chooses a place; 40
    // only chooses a place; 150 does none of these. A button is tapped in each step.
    const int deed = chance.below(0, 200);
    if (deed == 0) reopenAfter(chance.below(0, 2000));
    if (deed == 1) takeVehicle(chance.happens(0.5f) ? Transport::Boat : Transport::ATV, chance.between(0, 90));
    if (deed < 30) later(chance.below(0, 900));
    if (deed < 80) MapStatus::Instance->choose(chance.pick(map().AllLocations));
    tap(chance.pick(buttons));
    advance(0.1);
    // He is at no place exactly when a path is stored, and exactly when the journey is working. A
    // mismatch would strand him or put him in two states at once.
    ASSERT_NE(here().empty(), !MapPath::LoadPath()) << step;
    ASSERT_EQ(here().empty(), map().journey().IsWorking()) << step;
    arrivals += before.empty() && !here().empty();
  }
  // Guards against a run in which nothing happens and the rules above hold for no good reason.
  EXPECT_GT(arrivals, 5);
}

}  // namespace
