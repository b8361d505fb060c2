/*
 * Visits the places where the story puts somebody and checks that the people there answer, and
 * that nobody of the story stands in two places on one evening. Both tests bring the story to a
 * chosen quest, close the side errands and then go through the list from placesOfTheStory. In each
 * place LocationExit::IsWork is cleared after the arrival, and some time passes before anybody is
 * looked for. fallSilent undoes what isHeard looks for, so it has to run before each person is
 * addressed.
 */
#include <set>

#include "engine/content/content_store.h"
#include "engine/looks/model.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/scene_scripts/windows_ui_trigger.h"
#include "game/locations/location_exit.h"
#include "game/quests/story/story_objects.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "game/ui/world/bubbles.h"
#include "quest_runtime/library.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/location_test.h"

namespace {

using QuestRuntime::QuestState;

constexpr double kLongestSilence = 3;

class SmallTalkTest : public LocationTest {
 protected:
  // All that he may be asked to do beside the story, done.
  static void leaveNoErrand() {
    // A side quest that is already in the journal keeps its state; the others are entered as
    // successful without a notice.
    for (const auto* database : QuestRuntime::allDatabases()) {
      for (const auto& quest : database->quests) {
        if (std::ranges::count(quest->labels, "Side") && !playerQuest(quest->id))
          playerJournal()->add(quest)->setState(QuestState::Successful, QuestRuntime::Inform::No);
      }
    }
  }

  // The scenes into which the story puts somebody or something. The season's village is silent without a season.
  static std::set<std::string> placesOfTheStory() {
    constexpr std::string_view kFolder = "templates/story/";
    const std::vector<std::string> scenes = ContentStore::current().files("scenes/");
    std::set<std::string> places;
    for (const std::string& file : ContentStore::current().files(kFolder)) {
      // The part up to the next slash is the place: "templates/story/Home/Guard.json" gives
      // "Home". For a file directly in the folder no slash is found, the length becomes huge and
      // substr takes the whole rest, "Arrow.json", which then fails the search for a scene of that
      // name.
      const std::string place = file.substr(kFolder.size(), file.find('/', kFolder.size()) - kFolder.size());
      if (place != "MapScene" && !place.starts_with("Battlepass") &&
          std::ranges::count(scenes, "scenes/" + place + ".json"))
        places.insert(place);
    }
    return places;
  }

  bool isHeard() const {
    return findFirst<ChatBubble>() || talkWindow().isVisible() || MenuExit::isAnyOpen() ||
           !Status::Instance->StateHeroList.empty();
  }

  void fallSilent() {
    hearOut();
    MenuExit::closeAllWindows();
    Status::Instance->StateHeroList.clear();
  }

  // Those who keep shop open their window instead, which has tests of its own.
  std::vector<Ref<InteractionObject>> people() const {
    // Held as Ref, because one talk may take away somebody further down the list; the test asks
    // again before it speaks to him.
    std::vector<Ref<InteractionObject>> all;
    for (auto* somebody : findEvery<InteractionObject>()) {
      if (somebody->InteractionTypeIcon == InteractionTypeIcons::Dialoge_Talk && somebody->canInteract &&
          !dynamic_cast<WindowsUITrigger*>(somebody))
        all.emplace_back(somebody);
    }
    return all;
  }
};

TEST_F(SmallTalkTest, EverybodyHasAWordLeftForWhoeverHasDoneAllTheirErrands) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_Tuesday");
  leaveNoErrand();
  int answers = 0;
  for (const std::string& place : placesOfTheStory()) {
    go(place);
    LocationExit::IsWork = false;
    advance(1);
    for (const auto& somebody : people()) {
      fallSilent();
      if (!somebody || !somebody->canInteract) continue;
      const std::string name = somebody->object().name();
      somebody->ApplyInteraction();
      // Frames run until the first sign of an answer, for at most three seconds of game time.
      for (double waited = 0; waited < kLongestSilence && !isHeard(); waited += kFrame) frame();
      EXPECT_TRUE(isHeard()) << name << " in " << place;
      ++answers;
    }
    fallSilent();
  }
  // Without this the test would also pass if nobody were found.
  EXPECT_GT(answers, 50);
}

TEST_F(SmallTalkTest, WhoSitsAtHisTableIsNowhereElse) {
  hasStory = true;
  begin("Home");
  for (const char* evening : {"Main_GeneralBattle", "Epilogue"}) {
    SCOPED_TRACE(evening);
    skipStoryTo(evening);
    if (!playerQuest(evening)) giveQuest(QuestRuntime::findQuest(evening));
    leaveNoErrand();
    std::map<std::string, std::set<std::string>> people;
    for (const std::string& place : placesOfTheStory()) {
      go(place);
      LocationExit::IsWork = false;
      advance(0.5);
      fallSilent();
      for (const auto* person : findEvery<StoryPerson>()) {
        const auto* model = person->object().find<Model>();
        // Looks that differ only after the first underscore count as one person; a look without an
        // underscore is taken whole.
        if (model) people[model->look.substr(0, model->look.find('_'))].insert(place);
      }
    }
    EXPECT_GT(people.size(), 20u);
    for (const auto& [look, places] : people) EXPECT_EQ(places.size(), 1u) << look << " is in " << *places.rbegin();
  }
}

}  // namespace
