// One of the game's own events, from the moment it appears on the map.

#include <gmock/gmock.h>

#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/timed/dynamic_location_controller.h"
#include "game/global_map/timed/dynamic_locations_save.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_exit.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/windows/journal_window.h"
#include "tests/game/global_map/map_test.h"
#include "tests/game/quests/story_so_far.h"

namespace {

using QuestRuntime::QuestState;

constexpr const char* kAid = "Event_AidFromAbove";
// Seconds from appearance to running out. Tests wait until 60 or 30 seconds before the end and
// then step past it, so the number must agree with the event's own length.
constexpr int kLifetime = 1800;

// Opens the map with the story at Main_Smelter and level 6, then reopens it so that the round of
// events is drawn from that state. A test thus starts with the aid already running.
class TimedEventTest : public MapTest {
 protected:
  // Of all events only the aid comes to somebody so young.
  TimedEventTest() {
    hasStory = true;
    openMap();
    skipStoryTo("Main_Smelter");
    game().SaveLVL(6, false);
    reopenAfter(0);
    hearOut(0.5);
  }

  // The clock jumps by the seconds, then 1.5 seconds of play let the game notice it. That play and
  // the talk heard out beforehand use up time as well, which is why the check of the time left
  // allows a margin.
  void wait(int seconds) {
    later(seconds);
    advance(1.5);
  }
  // A look at the map that finds nothing to draw begins a new round, and the next look draws from it.
  void awaitNextRound() {
    // Five hours are more than the four-hour pause, so the aid is due by then. The second
    // reopening happens only if the first look drew nothing, and needs no further time.
    reopenAfter(5 * kSecondsInHour);
    if (state() != QuestState::Active) reopenAfter(0);
    hearOut(0.5);
  }
  void enter(const std::string& place) {
    if (here() != place) walkTo(place);
    GlobalMap::enterLocation(*spot(place).GetConfiguration());
    arrive();
    hearOut(0.5);
  }
  void leave() {
    findFirst<LocationExit>()->ExitFromLocation();
    arrive();
  }
  // The loot has to be chosen first, and its crate opened for a frame, because TakeAll works on
  // the box window and not on the crate.
  void emptyTheCrate() {
    findObject("Cargo to defend")->call("ChoiseLoot");
    frame();
    auto& crate = *findObject("CargoLoot")->find<ContainerObject>();
    int wear = 0;
    crate.markAsSearched();
    crate.ApplyInteraction(RequiredInstrument::None, wear);
    frame();
    BoxUI::Instance->TakeAll();
    game().HideInventoryWindows(false);
    advance(1);
  }

  static QuestState state() { return playerQuest(kAid)->state(); }
  // Hidden labels count too, so this tells whether a text has been written there, not whether it
  // can be seen.
  static bool says(const Object& widgets, const std::string& term) {
    return std::ranges::any_of(widgets.findAllBelow<Label>(Inactive::Include), [&](const Label* label) {
      return contains(label->text(), localisation().textOrTerm(term));
    });
  }
  // Who shows the event. The journal comes last, since opening it looks at the time.
  std::string shownBy() {
    // Away from the map there is no Instance, and spot is not asked. The answer is compared whole,
    // trailing spaces included: a tracker without its journal would read "tracker " and match no
    // expectation.
    std::string all = GlobalMap::GlobalMap::Instance && spot("Aid").object().active() ? "map " : "";
    const Object& pages = *findObject("EventPages", Inactive::Include);
    if (says(pages, "Story/AirMail_Travel") || says(pages, "Cargo/Find")) all += "tracker ";
    journal().showWindow();
    frame();
    if (says(journal().window().object(), "Story/AirMail_Title")) all += "journal";
    journal().hideWindow();
    frame();
    return all;
  }
};

TEST_F(TimedEventTest, ItRunsOutBeforeHisEyesAndComesAgainAfterFourHours) {
  wait(kLifetime - 60);
  EXPECT_EQ(shownBy(), "map tracker journal");
  EXPECT_NEAR(QuestsController::Instance->GetTimeLeft(kAid), 50, 10);
  wait(60);
  EXPECT_EQ(shownBy(), "");

  reopenAfter(3 * kSecondsInHour);
  EXPECT_EQ(shownBy(), "");
  reopenAfter(kSecondsInHour);
  hearOut(0.5);
  EXPECT_EQ(shownBy(), "map tracker journal");
}

TEST_F(TimedEventTest, ItFindsAPlaceOfItsOwnNewAndAnyOtherAsItWas) {
  DynamicLocationsSpawnList::AddLocationToList(GlobalMap::LocationNameKey::FallPoint_Event, currentDate(), 3600);
  map().DynamicLocationController->SpawnEventLocations();  // the story wants it, too
  // The flag says whether the saved state of the place is wiped. The event's own place loses the
  // stored text, while Flooded_Village keeps it.
  for (const auto& [event, place, isNew] : {std::tuple{"Event_FallPoint", "LocationSave_Event_FallPoint", true},
                                            {"Event_CampUnderFire2", "LocationSave_Flooded_Village", false}}) {
    PlayerPrefsExtend::SetString(place, "his things");
    QuestsController::Instance->SpawnLocationEvent(event);
    advance(0.1);
    EXPECT_EQ(PlayerPrefsExtend::HasKey(place), !isNew) << event;
  }
}

TEST_F(TimedEventTest, ItRunsOutWhileTheGameIsClosed) {
  reopenAfter(kLifetime - 60);
  EXPECT_EQ(shownBy(), "map tracker journal");
  reopenAfter(60);
  EXPECT_EQ(shownBy(), "");
}

TEST_F(TimedEventTest, ItRunsOutWhileHeIsAtHome) {
  enter("Home");
  EXPECT_EQ(shownBy(), "tracker journal");
  wait(kLifetime);
  EXPECT_EQ(shownBy(), "");
  leave();
  EXPECT_EQ(shownBy(), "");
}

TEST_F(TimedEventTest, ItWaitsForWhoIsOnHisWayAndPaysHim) {
  wait(kLifetime - 30);
  // At most 30 seconds are left and the walk takes over 90, so he cannot arrive in time. After the
  // next 60 the deadline is past while he is still on the road, and his being under way is what
  // keeps the event.
  const Trip trip(spot("Aid"));
  ASSERT_GT(trip.figures().WalkTime, 90);
  ASSERT_TRUE(Trip(trip).setOff(Way::Walk));
  wait(60);
  EXPECT_EQ(shownBy(), "map tracker journal");
  reopenAfter(5 * kSecondsInHour);
  EXPECT_EQ(shownBy(), "map tracker journal");

  enter("Aid");
  const float experience = game().Experience();
  emptyTheCrate();
  EXPECT_EQ(state(), QuestState::Successful);
  EXPECT_GT(game().Experience(), experience);
}

TEST_F(TimedEventTest, InsideItLastsUntilHeMovesOnAndBeginsAfreshNextTime) {
  enter("Aid");
  wait(kLifetime);
  EXPECT_EQ(shownBy(), "tracker journal");
  leave();
  EXPECT_EQ(shownBy(), "map tracker journal") << "he may go in again";
  // Setting off elsewhere is what ends it: the time ran out inside, but stepping out onto the map
  // does not fail it yet.
  ASSERT_TRUE(Trip(spot("Home")).setOff(Way::Walk));
  EXPECT_EQ(state(), QuestState::Failed);
  wait(kSecondsInHour);
  EXPECT_EQ(shownBy(), "");

  awaitNextRound();
  EXPECT_EQ(shownBy(), "map tracker journal");
  EXPECT_EQ(playerQuest(kAid)->node("Location")->state(), QuestRuntime::NodeState::Active);
}

TEST_F(TimedEventTest, WhoDiesThereAfterItsTimeKeepsItOnlyIfHeGetsUpOnTheSpot) {
  enter("Aid");
  wait(kLifetime);
  game().SaveHP(0, true);
  advance(3);
  // Reanimate leaves him at the place, so the overdue event lives on; the second death ends with
  // waking at home, which counts as moving on.
  PlayerMainCharacterController::Instance->Reanimate();
  advance(1);
  EXPECT_EQ(state(), QuestState::Active);
  game().SaveHP(0, true);
  advance(2);
  Resurrection::wakeAtHome();
  arrive();
  hearOut(0.5);
  EXPECT_THAT(runningQuests("Event"), testing::IsEmpty());
}

TEST_F(TimedEventTest, EventsGoOnWhateverIsDamaged) {
  for (const std::string key : {"MiniQuestsSaveState", "MiniQuestsLastSpawn", "MiniQuestsLastSpawnCompletionTime",
                                "MiniQuestsEvent_AidFromAboveSpawn", "DynamicLocationsSave"}) {
    SCOPED_TRACE(key);
    // The broken text is stored between two runs, so the new run meets it on loading. The story
    // must be untouched, an entry kept under the .unreadable1 name, and the aid back in the next
    // round.
    restart([&] { storedSettings().setText(key, "{ what?"); });
    openMap();
    EXPECT_THAT(runningQuests("Main"), testing::ElementsAre("Main_Smelter"));
    awaitNextRound();
    EXPECT_TRUE(storedSettings().has(key + ".unreadable1"));
    EXPECT_EQ(shownBy(), "map tracker journal");
  }
}

TEST_F(TimedEventTest, EveryEventKnowsItsPlace) {
  for (const ScenesNameEvent& event : QuestsController::Instance->scenesNameEventList) {
    const SettingLocation* setting = GlobalSettingsLocations::settingOf(event.nameScene);
    ASSERT_TRUE(setting && setting->mapLocationConfiguration) << event.questID;
    EXPECT_EQ(textOf(event.mapKey), textOf(setting->mapLocationConfiguration->nameKey)) << event.questID;
  }
}

TEST_F(TimedEventTest, AnAttackRunsOutWhileHeIsAtHomeButNotBeforeItsLastFightInTheCaveBelow) {
  const std::tuple<const char*, const char*, QuestState> cases[] = {{"Home", "Home", QuestState::WaitingToStart},
                                                                    {"RebelCamp", "Old_Ross_Cave", QuestState::Active}};
  for (const auto& [place, scene, then] : cases) {
    QuestsController::Instance->SpawnLocationEvent("Event_CampUnderFire");
    // Place and scene are set apart because the cave is a scene of its own below RebelCamp. Both
    // cases then wait the same 7260 seconds.
    Stored::kCurrentLocation.set(place);
    go(scene);
    hearOut(0.5);
    wait(2 * kSecondsInHour + 60);
    EXPECT_EQ(playerQuest("Event_CampUnderFire")->state(), then) << scene;
  }
}

// On foot, there and back, and with a while to look around.
TEST_F(TimedEventTest, AnErrandLeavesTimeForItsWay) {
  constexpr int kSecondsOfSearch = 900;
  const std::pair<const TraderQuestsGiverBaseController*, SceneName> givers[] = {
      {AdventurerGiverController::Instance, SceneName::Adventurer},
      {LarsonGiverController::Instance, SceneName::Second_Isle_Smugglers_bay}};
  const auto spotsOf = [](SceneName scene) {
    auto spots = map().object().findAllBelow<GlobalMap::BaseLocation>(Inactive::Include);
    std::erase_if(spots, [&](const auto* one) { return one->GetConfiguration()->sceneToLoad != scene; });
    EXPECT_FALSE(spots.empty()) << textOf(scene);
    return spots;
  };
  for (const auto& [giver, home] : givers) {
    int longest = 0;
    for (const TraderQuestConfig& errand : giver->questsList) {
      for (const SceneName scene : errand.nameSceneArray) {
        // A home with several spots counts by its farthest. If the longest walk took 3000 seconds,
        // the errand would have to last over 2 * 3000 + 900 = 6900.
        for (const auto* from : spotsOf(home))
          longest = std::max(longest, map().ways().GetTravelInfo(*from, *spotsOf(scene).front()).WalkTime);
      }
    }
    EXPECT_GT(longest, 0);
    EXPECT_GT(giver->questLifeHours * kSecondsInHour, 2 * longest + kSecondsOfSearch) << giver->questGiverID;
  }
}

}  // namespace
