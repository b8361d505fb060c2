/*
 * Tests the ways out of a place and what the quests hear of them. A table of roads sets up each
 * way with its own document, takes it, and compares the messages heard, in their order. The other
 * tests deal with messages still owed when the game ends, with a hero who is struck down at the
 * exit, and with a cave that no longer exists when he comes up from it.
 */
#include "engine/physics/collider.h"
#include "game/global_map/classic/outing.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/place_debts.h"
#include "game/world/mechanisms/transport_trigger.h"
#include "tests/game/world/world_test.h"
#include "tests/heard_messages.h"

namespace {

class RoadsOutTest : public WorldTest {
 protected:
  // One way of leaving. whereTo is the name as the message gives it, which may differ from the
  // path in the document: map/locations/Cave is heard as Cave 2.0.
  struct Road {
    const char* by;
    const char* things;  // what stands in the place
    std::function<void()> take;
    const char* whereTo;
  };

  void drive(const std::string& vehicle, Transport kind) {
    // Fuel comes first, so that the button in the vehicle's window can be pressed and the journey
    // begins.
    GameManager::Instance->ChangeFuel(kind, 50);
    apply(the(vehicle));
    advance(0.3);
    EXPECT_TRUE(press("goButton"));
    advance(0.6);
  }
};

TEST_F(RoadsOutTest, WhicheverWayHeLeavesTheQuestsHearOfItAfterAllThatHasHappenedThere) {
  const Road roads[] = {
      {"foot", R"({ "name": "Way", "LocationExit": { "SceneNameTo": "MapScene" } })",
       [] { the<LocationExit>("Way").ExitFromLocation(); }, "MapScene"},
      {"ATV", R"({ "template": "World/ATV", "position": [2, 0, 0] })", [this] { drive("Handlebars", Transport::ATV); },
       "MapScene"},
      {"boat", R"({ "template": "World/Boat", "position": [3, 0, 0] })", [this] { drive("BoatHelm", Transport::Boat); },
       "MapScene"},
      {"ferry", R"({ "name": "Johnny", "JohnnyFork2WayObject": { "SceneNameTo": "Home" } })",
       [] { QuestRuntime::sendComposite({}, "JohnnyFork2WayAskTravel:YES"); }, "Home"},
      {"stairs", R"({ "name": "Stairs", "LocationTransition": { "moveToLocation": "map/locations/Cave" } })",
       [] { the<LocationTransition>("Stairs").onAreaEnter(*hero().object().findBelow<Collider>()); }, "Cave 2.0"},
      {"the older map", R"({ "name": "Board", "ClassicMapBoard": {} })", [] { the<ClassicMapBoard>("Board").Open(); },
       "ClassicMap"}};
  for (const Road& road : roads) {
    SCOPED_TRACE(road.by);
    // Every road starts in a new run with its stored settings opened anew, so nothing from the
    // road before it is heard.
    restart([] { openStoredSettings({}); });
    // Both vehicles count as repaired; this has to be stored before the place begins with them in
    // it.
    Stored::kATVRepaired.set(1);
    Stored::kBoatRepaired.set(1);
    beginWith(road.things);
    GameManager::Instance->SetLVL(60);
    const HeardMessages news("ExitFromLocation");
    // This message would be due only after 600, far later than the test lasts. Leaving must bring
    // it forward, ahead of the news of the exit.
    PlaceDebts::owe(nullptr, "ExitFromLocation:what was owed", 600);
    road.take();
    arrive();
    const std::string here = kBareScene;
    // Three messages in this order: the debt, the place he leaves, and the place together with
    // where he goes, such as the bare scene's name followed by " To MapScene".
    EXPECT_EQ(news.all, Texts({"what was owed", here, here + " To " + road.whereTo}));
  }
}

TEST_F(RoadsOutTest, WhatAPlaceStillOwedAsTheGameEndedIsHeardInAPlaceAndNotOnTheMap) {
  begin("Home");
  // The run ends long before the 600 are over, so the debt has to pass into the next run through
  // the save.
  PlaceDebts::owe(nullptr, "Fight:Won", 600);
  restart();
  begin("MapScene");
  const HeardMessages news("Fight");
  GameManager::Instance->LoadScene("Home");
  ASSERT_TRUE(happensWithin(60, [] { return scenes().active().name() == "Home"; }));
  // Neither the map nor the moment of arrival may bring the message; it comes within the next 2,
  // when the place is there to hear it.
  EXPECT_EQ(news.all, Texts());
  advance(2);
  EXPECT_EQ(news.all, Texts({"Won"}));
}

// He was struck down on his way out, and the stick is still tilted.
TEST_F(RoadsOutTest, NobodyWalksOutUnconscious) {
  beginWith(R"({ "name": "Way", "LocationExit": { "SceneNameTo": "ColdBeach" } })");
  // After this message a blow of 1 is enough to strike him down and take him to the Nameless_cave.
  QuestRuntime::send(nullptr, "CN2_CaptiveActivated");
  hero().TakeDamage(1, DamageType::Hit, true, false, 0);
  // He touches the exit while unconscious. If that began a change to ColdBeach, it would be in the
  // way of the one that is due.
  the<LocationExit>("Way").onAreaEnter(*hero().object().findBelow<Collider>());
  EXPECT_FALSE(LocationLoader::isChangingScene());
  advance(3.1);
  arrive();
  EXPECT_EQ(scenes().active().name(), "Nameless_cave");
}

TEST_F(RoadsOutTest, WhoComesUpFromACaveThatIsGoneIsAtTheEntranceFromTheFirstFrame) {
  beginWith();
  // Tells the next place that he comes from below, though the forest has no cave for him to come
  // out of.
  Stored::kBunkerEnter.set(true);
  GameManager::Instance->LoadScene("LevelJungleEasy");
  while (!LocationSettings::Instance || scenes().active().name() != "LevelJungleEasy") frame();
  // Checked right after the waiting loop ends, without another frame, so he cannot have been moved
  // there only later.
  EXPECT_LT(distance(hero().object().position(), LocationSettings::Instance->PlayerSpawnPosition->position()), 2.5f);
}

}  // namespace
