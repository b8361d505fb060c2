/*
 * Checks that a task leads the player to the right place, by gliding the map there, by arrows over
 * places and by a flag for places out of sight. Quests come from the game's library or from small
 * ones written by the test. The map is then moved by TaskOnMap, by touches or by moveMap(), and
 * places are projected to the screen to see where they ended up. Time has to run after each
 * change, since the camera glides and the arrows follow frame by frame.
 */
#include "game/quests/tracker/task_on_map.h"

#include "engine/localisation/localisation.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/widget_group.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/hud/location_marker.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/ui/hud/steps_back.h"
#include "quest_runtime/library.h"
#include "tests/game/global_map/map_test.h"

namespace {

// Shifts the camera sideways until the place lies under the given pixel, keeping its height.
void moveMap(const GlobalMap::BaseLocation& place, Vector2 pixel) {
  const Ray ray = mainCamera()->rayThroughScreen(pixel);
  // Follows the ray down to height 0. From a height of 10 with a downward slope of -0.5 that is 20
  // times the direction. The ray must not be level, or this divides by zero.
  const Vector3 there = ray.origin - ray.direction * (ray.origin.y / ray.direction.y);
  Object& camera = mainCamera()->object();
  camera.setPosition(camera.position() + (place.object().position() - there).atHeight(0));
}

TEST_F(MapTest, ATaskIsShownWhereItGoesOn) {
  openMap();
  // No language knows the way better than another.
  std::string words;
  for (const std::string& term : localisation().terms()) words += term + "\n  English: Home: words\n";
  localisation().addText(words, "words");
  // Measured as a share of the window's height: the limit of 0.2 used below is 144 pixels in a
  // window 720 high.
  const auto awayFromMiddle = [](const std::string& place) {
    const Vector3 seen = mainCamera()->worldToScreen(spot(place).object().position());
    return (Vector2{seen.x, seen.y} - windowSize() / 2).length() / windowSize().y;
  };
  for (const char* quest : {"Main_Brackets", "Main_adv_Crossing", "Side_Worms", "Side_Danger2", "Side_ThreePits",
                            "Side_Aerial", "Side_Sign"})
    giveQuest(QuestRuntime::findQuest(quest));
  // As in an errand that an older game has saved whole.
  for (QuestRuntime::Node& step : playerQuest("Side_Worms")->nodes) step.at.clear();
  advance(1);
  // One without an arrow is found, too, also where nothing stands for its step yet, or somebody who speaks of it at
  // home.
  const std::pair<const char*, const char*> cases[] = {{"Main_adv_Crossing", "Plateau"},  {"Side_Worms", "Forest"},
                                                       {"Side_Danger2", "CurveRock"},     {"Side_ThreePits", "Rocks"},
                                                       {"Side_Aerial", "RebelCamp"},      {"Side_Sign", "RainForests"},
                                                       {"Main_Brackets", "MinersVillage"}};
  for (const auto& [quest, place] : cases) {
    // The quests are shown one after another without going back, so each glide starts from the
    // previous goal and needs its own 4 seconds.
    TaskOnMap::show(quest);
    advance(4);
    EXPECT_LT(awayFromMiddle(place), 0.2f) << quest;
  }
  // Long enough for the widgets that step back while the map is being moved to return to full
  // opacity.
  advance(12);
  for (const StepsBack* part : findEvery<StepsBack>())
    EXPECT_EQ(part->object().find<WidgetGroup>()->opacity(), 1) << part->object().name() << " is for looking around";
  for (const char* place : {"Plateau", "MinersVillage"}) {
    const auto isAimedAt = [&](const auto* arrow) { return arrow->target == &spot(place).object(); };
    EXPECT_TRUE(std::ranges::any_of(findEvery<TutorialMapArrowController>(), isAimedAt)) << place;
  }
  Object& arrow = *findObject("HomeArrow", Inactive::Include);
  // Switched on by hand, because none of these tasks needs to lead home; only its position above
  // the pin matters here.
  arrow.setActive(true);
  frame();
  const Area pin = needRectangle(*map().labelOf(spot("Home")).mapMark).worldArea();
  EXPECT_GT(arrow.position().y, pin.high.y) << "it covers nobody's face";
}

TEST_F(MapTest, TheMapStaysWhereHeStandsUntilHeTouchesATaskOnTheTracker) {
  // Writes a quest with a single open step at the given place. The files must exist before
  // findQuest asks for them.
  const auto write = [this](const std::string& quest, const std::string& label, const std::string& place) {
    content("quests/" + quest + ".json", R"({ "title": "T", "labels": [")" + label + R"("], "nodes": [
      { "id": "Go", "at": ")" + place + R"(", "ends": "successful", "conditions": [{ "Manual": {} }] }] })");
  };
  write("Road", "Main", "Wasteland");
  write("Car", "Side", "ColdBeach");
  write("Boot", "Side", "Flooded_Village");
  openMap();
  // Goes through real input at the middle of the object, so it also fails when something else
  // covers it, unlike a tap sent straight to the button.
  const auto touch = [&](const std::string& name) {
    input().beginTouch(0, needRectangle(*findObject(name)).worldArea().centre());
    frame();
    input().endTouch(0);
    advance(4);
  };
  // Names the place nearest to the middle of the window, so the checks do not depend on exact
  // pixels.
  const auto placeInTheMiddle = [] {
    const auto metres = [](const GlobalMap::BaseLocation* place) {
      const Vector3 seen = mainCamera()->worldToScreen(place->object().position());
      return distance(Vector2{seen.x, seen.y}, windowSize() / 2);
    };
    return std::ranges::min(map().AllLocations, {}, metres)->object().name();
  };
  for (const char* quest : {"Road", "Car", "Boot"}) giveQuest(QuestRuntime::findQuest(quest));
  advance(4);
  // Three new quests and four seconds later the map has not moved, since nobody has touched the
  // tracker.
  EXPECT_EQ(placeInTheMiddle(), "Home");
  touch("taskArrow/Back");
  EXPECT_EQ(placeInTheMiddle(), "Wasteland") << "it was out of sight";
  // The flag points to places that cannot be seen, so it has to go once the map has arrived.
  EXPECT_EQ(findObject("taskArrow"), nullptr);

  // At the upper edge its name can be read between the plates of the HUD, and not below them.
  for (const auto& [part, isRead] : {std::pair{0.5f, true}, {0.8f, false}}) {
    moveMap(spot("Wasteland"), {windowSize().x * part, windowSize().y * 0.99f});
    advance(0.1f);
    EXPECT_EQ(findObject("taskArrow") == nullptr, isRead);
  }

  // Put back over the survivor first, so that any movement after the quest is removed would be
  // noticed.
  ViewDrag::Instance->standOver(map().survivorPosition());
  playerJournal()->remove(playerQuest("Road"));
  advance(4);
  EXPECT_EQ(placeInTheMiddle(), "Home") << "the tracker has turned by itself";

  touch("SidePages/nextPage");
  // With Road gone the tracker has turned to Car, and the next page is Boot. Its step is at
  // Flooded_Village, which the map shows at RebelCamp.
  EXPECT_EQ(placeInTheMiddle(), "RebelCamp");
  ViewDrag::Instance->standOver(map().survivorPosition());
  // The page does not change this time; touching the task that is already open must move the map
  // as well.
  touch("SideTab");
  EXPECT_EQ(placeInTheMiddle(), "RebelCamp") << "he looks it up once more";
}

TEST_F(MapTest, WhenTheStoryIsToldTheArenasAreTasksThatLeadToThem) {
  begin("Home");
  giveQuest(QuestRuntime::findQuest("Epilogue"));
  // Only this message brings the arena quests; the map is opened afterwards to see where they
  // lead.
  tellQuests(nullptr, "Wednesday:Supper");
  go("MapScene");
  EXPECT_EQ(TaskOnMap::spotOf("ArenaMain"), &spot("Arena").object());
  EXPECT_EQ(TaskOnMap::spotOf("Arena2Main"), &spot("Silo").object());

  // Imitates a saved game in which the story was told but the arena quests were not given.
  // Starting again at home has to add them.
  for (const char* quest : {"ArenaMain", "Arena2Main"}) playerJournal()->remove(quest);
  restart();
  begin("Home");
  EXPECT_TRUE(playerQuest("ArenaMain") && playerQuest("Arena2Main")) << "an older game has sat at that table without";
}

TEST_F(MapTest, WhereverTheGoalLiesHeCanClickOnItOrOnAFlagThatLeadsThere) {
  content("quests/Road.json", R"({ "title": "T", "labels": ["Main"], "nodes": [
    { "id": "Go", "at": "Wasteland", "ends": "successful", "conditions": [{ "Manual": {} }] }] })");
  openMap();
  giveQuest(QuestRuntime::findQuest("Road"));
  advance(4);
  const LocationMarker& label = map().labelOf(spot("Wasteland"));
  // A sign can be clicked at a pixel inside the window if nothing lies there, or if the foremost
  // widget belongs to the sign.
  const auto isFree = [](const Object& sign, Vector2 pixel) {
    const std::vector<Widget*> there = widgetsAt(pixel);
    return Area{{}, windowSize()}.contains(pixel) && (there.empty() || there.front()->object().isBelow(sign));
  };
  for (const Vector2 size : {Vector2{1280, 720}, {1024, 768}, {2560, 1080}}) {
    setWindowSize(size);
    // Tries the middle of each field in a grid of 24 by 14, which is 336 positions for each window
    // size. At 1280 x 720 field 25 is the second column of the second row, at about 80, 77.
    for (int cell = 0; cell < 24 * 14; ++cell) {
      const Vector2 pixel{size.x * (cell % 24 + 0.5f) / 24, size.y * (cell / 24 + 0.5f) / 14};
      moveMap(spot("Wasteland"), pixel);
      // Gives the flag and the label time to follow the camera, which was moved at once and not by
      // gliding.
      advance(2 * kFrame);
      const Object* flag = findObject("taskArrow");
      // Taken in by one pixel, so that the corners tested below lie inside the name and not on its
      // edge.
      const Area name = needRectangle(*label.locationName->object().parent()).worldArea().grown(-1);
      // If there is a flag, it alone must be clickable. Otherwise the place's own pixel will do,
      // or both opposite corners of its name.
      const bool isFound = flag ? isFree(*flag, {flag->position().x, flag->position().y})
                                : isFree(label.object(), pixel) ||
                                      (isFree(label.object(), name.low) && isFree(label.object(), name.high));
      ASSERT_TRUE(isFound) << pixel.x << ", " << pixel.y << " of " << size.x << " x " << size.y;
    }
  }
}

// He may have it already, and so can hand it in from the start. But the tracker tells him to look for it.
TEST_F(MapTest, AnErrandLeadsToTheThingAndNotBackToWhoeverWantsIt) {
  openMap();
  giveQuest(QuestRuntime::findQuest("Jill_Overboard"));
  playerQuest("Jill_Overboard")->setTag("location", "ColdBeach");
  QuestRuntime::sendComposite(nullptr, "ShowLocation:SaltyWitch:3600");
  advance(1);
  // Makes sure that the witch's place is really on the map; otherwise the errand could not lead
  // there by mistake and the next check would prove little.
  ASSERT_TRUE(spot("Witch1").object().active());
  EXPECT_EQ(TaskOnMap::spotOf("Jill_Overboard"), &spot("ColdBeach").object());
}

}  // namespace
