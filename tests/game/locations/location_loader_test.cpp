/*
 * Drives scene changes from the main menu through the loading scene into a place, using scenes
 * that are empty except for the loader. The constructor writes the scene documents before it loads
 * the menu, so a test starts with a running menu and a GameManager. From there begin() goes the
 * menu's own way into the game, and the tests read the active scene, the stored preferences and
 * the loader's two events.
 */
#include "game/locations/location_loader.h"

#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/locations/select_server.h"
#include "tests/game_test.h"

namespace {

class LocationLoaderTest : public GameTest {
 protected:
  LocationLoaderTest() {
    content("scenes/MainMenu.json", "[]");
    content("scenes/IntermediateScene.json", R"([{ "name": "Loader", "LocationLoader": {} }])");
    for (const char* scene : {"Home", "Hospital", "Military_bunker", "MapScene"}) {
      content(std::string("scenes/") + scene + ".json", "[]");
    }
    Object& object = createObject("GameManager");
    object.add<GameManager>();
    scenes().load("MainMenu");
    frame();
    frame();
  }

  // As the main menu does at its end; answers where the game begins.
  std::string begin() {
    auto& selection = createObject("Menu").add<SelectServer>();
    selection.start(selection.SetStartParams());
    // One change of scene is still running after 9 and is over after 13 in the last test, so
    // shorter waits here would find the loading scene.
    advance(12);
    return scenes().active().name();
  }
};

TEST_F(LocationLoaderTest, GameBeginsWhereItsStateSays) {
  EXPECT_EQ(begin(), "Military_bunker") << "a new player";
  EXPECT_EQ(GameManager::Instance->CurrentSceneName, SceneName::Military_bunker);
  EXPECT_EQ(scenes().loaded().size(), 2u) << "the menu is gone, the loading screen stays";
}

TEST_F(LocationLoaderTest, PlayersWithALevelBeginAtHomeUnlessTheyDiedElsewhere) {
  // A stored level is what tells this player from the new one above, who is sent to the bunker.
  PlayerPrefsExtend::SetFloat("LVL", 1.5f);
  auto& selection = createObject("Menu").add<SelectServer>();
  selection.start(selection.SetStartParams());
  EXPECT_EQ(selection.SceneNameStr, "Home");
  PlayerPrefsExtend::SetString("BlockedSceneName", "Hospital");
  // With a blocked scene stored, a request for Home turns into the map, and the same call stores
  // where he is there: Hospital becomes GhostTownHospital with the underground flag at 1.
  selection.GetSceneName("Home");
  EXPECT_EQ(selection.SceneNameStr, "MapScene");
  EXPECT_EQ(PlayerPrefsExtend::GetString("CurrentLocation"), "GhostTownHospital");
  EXPECT_EQ(PlayerPrefsExtend::GetInt("IsUndergroundLocation"), 1);
}

TEST_F(LocationLoaderTest, ChangesOneSceneAtATime) {
  begin();
  std::vector<std::string> heard;
  // The listeners come after begin(), so the first trip from the menu is not among what they hear.
  LocationLoader::PreviousSceneUnloaded.add([&](Scene& scene) { heard.push_back("left for " + scene.name()); });
  LocationLoader::NextSceneLoaded.add([&](Scene& scene) {
    heard.push_back("came to " + scene.name());
    EXPECT_EQ(&scenes().active(), &scene);
  });
  LocationLoader& loader = *LocationLoader::Instance;
  loader.LoadScene(SceneName::Hospital);
  // A second wish while the first is still under way; it must neither replace Hospital nor wait
  // behind it.
  loader.LoadSceneByName("Home");
  advance(9);
  EXPECT_TRUE(loader.IsWorked()) << "the bar takes its time";
  GameManager::Instance->LoadScene("Home");
  advance(4);
  EXPECT_EQ(heard, (std::vector<std::string>{"left for IntermediateScene", "came to Hospital"}));
  EXPECT_EQ(GameManager::GetNextSceneName(), SceneName::Hospital) << "what was refused is not where he is";
}

}  // namespace
