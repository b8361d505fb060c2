/*
 * Checks that both kinds of intro lead to their scene: the next scene is stored first, then the
 * loading screen takes the player there.
 */
#include "game/start/play_intro.h"

#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "tests/game_test.h"

using PlayIntroTest = GameTest;

TEST_F(PlayIntroTest, StoryBeginsAfterTheFilmAlsoWhereNoneCanBeShown) {
  content("templates/Plain.json", R"({ "PlayIntro": { "videoPlayer": "Film" },
    "children": [{ "name": "Film", "VideoPlayer": { "playsAtOnce": false } }] })");
  content("templates/WithSkip.json", R"({ "PlayMovieVP2": { "SceneNameTo": "Home" } })");
  content("scenes/IntermediateScene.json", R"([{ "name": "Loader", "LocationLoader": {} }])");
  for (const char* scene : {"MapScene", "Military_bunker", "Home"}) {
    content(std::string("scenes/") + scene + ".json", "[]");
  }
  GameManager& game = createObject("GameManager").add<GameManager>();
  // The intros change the scene, and the same GameManager has to be there for the second round.
  keepAcrossScenes(game.object());
  scenes().loadBeside("IntermediateScene");
  advance(12);
  for (const auto& [intro, scene] : {std::pair("Plain", "Military_bunker"), {"WithSkip", "Home"}}) {
    game.CurrentNeighbor = "Rob";
    Object& screen = instantiate(*loadTemplate(intro));
    frame();
    // Only Plain has a Film, which waits to be started; WithSkip has no such child and goes on by
    // itself.
    if (Object* film = screen.child("Film")) film->find<VideoPlayer>()->play();
    advance(0.5);
    EXPECT_EQ(PlayerPrefsExtend::GetString("NameNextScene"), scene);
    // "Rob" is set anew in each round, so an empty name shows that this intro has cleared it.
    EXPECT_EQ(game.CurrentNeighbor, "") << intro;
    advance(14);
    EXPECT_EQ(scenes().active().name(), scene);
  }
}
