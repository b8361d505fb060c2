#include "game/start/play_intro.h"

#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "tests/game_test.h"

using PlayIntroTest = GameTest;

TEST_F(PlayIntroTest, StoryBeginsAfterTheFilmAlsoWhereNoneCanBeShown) {
  content("templates/Plain.json", R"({ "PlayIntro": { "videoPlayer": "Film" },
    "children": [{ "name": "Film", "VideoPlayer": { "playsAtOnce": false } }] })");
  content("templates/WithSkip.json", R"({ "PlayMovieVP2": { "SceneNameTo": "Military_bunker" } })");
  GameManager& game = createObject("GameManager").add<GameManager>();
  for (const char* intro : {"Plain", "WithSkip"}) {
    game.CurrentNeighbor = "Rob";
    game.CurrentLocation = "";
    Object& screen = instantiate(*loadTemplate(intro));
    frame();
    if (Object* film = screen.child("Film")) film->find<VideoPlayer>()->play();
    advance(0.5);
    EXPECT_EQ(PlayerPrefsExtend::GetString("NameNextScene"), "Military_bunker") << intro;
    EXPECT_EQ(game.CurrentLocation, "Military_bunker") << intro;
    EXPECT_EQ(game.CurrentNeighbor, "") << intro;
  }
}
