#include "game/start/play_intro.h"

#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "tests/game_test.h"

using PlayIntroTest = GameTest;

TEST_F(PlayIntroTest, StoryBeginsAfterTheFilmAlsoWhereNoneCanBeShown) {
  GameManager& game = createObject("GameManager").add<GameManager>();
  game.CurrentNeighbor = "Rob";
  Object& object = createObject("Intro");
  object.setActive(false);
  object.add<PlayMovieVP2>().SceneNameTo = "Military_bunker";
  object.setActive(true);
  advance(0.5);
  EXPECT_EQ(PlayerPrefsExtend::GetString("NameNextScene"), "Military_bunker");
  EXPECT_EQ(game.CurrentLocation, "Military_bunker");
  EXPECT_EQ(game.CurrentNeighbor, "");
}
