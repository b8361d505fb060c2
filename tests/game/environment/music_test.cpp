/*
 * Checks which piece the music manager plays, by looking at the sound, volume and position of its
 * current source. The first three tests begin a world with the music template, name a place
 * through ApplyNewBackgroundMusic() and let time run before they listen. The last one only looks
 * for the chapters' sound assets.
 */
#include "engine/audio/sound_source.h"
#include "game/environment/background_music.h"
#include "game/quests/story/chapters.h"
#include "tests/game/characters/enemies/enemy_test.h"

namespace {

using MusicTest = EnemyTest;

TEST_F(MusicTest, OneBossIsADangerAndOneWalkerIsNot) {
  beginWith(R"({ "template": "environment/Music" })");
  spareHero();
  BackgroundMusicManager& music = *BackgroundMusicManager::Instance;
  music.ApplyNewBackgroundMusic(SceneName::LevelJungleEasy);
  // Nothing is removed between the turns, so the walker has to come first; a boss brought before
  // it would still count.
  for (const auto& [kind, isDanger] : {std::pair("Walker", false), {"Butcher", true}}) {
    bring(kind, place() + Vector3{0, 0, 4});
    advance(1);
    EXPECT_EQ(music.currentMusic()->object().find<SoundSource>()->sound == music.dangerClip, isDanger) << kind;
  }
}

TEST_F(MusicTest, AMomentHasItsOwnPieceOrSilenceAndThenThePlaceIsHeardAgain) {
  beginWith(R"({ "template": "environment/Music" }, { "name": "Lullaby", "active": false, "MusicOfMoment": { "piece": "Audio/Background/bg_night" } },
               { "name": "Hush", "active": false, "MusicOfMoment": {} })");
  BackgroundMusicManager& music = *BackgroundMusicManager::Instance;
  music.ApplyNewBackgroundMusic(SceneName::LevelJungleEasy);
  // Thirteen seconds give a change of pieces time to finish. A source at volume zero counts as
  // silence and yields null.
  const auto heard = [&] {
    advance(13);
    const auto* source = music.currentMusic()->object().find<SoundSource>();
    return source->volume > 0 ? source->sound.get() : nullptr;
  };
  const Sound* ofPlace = heard();
  ASSERT_TRUE(ofPlace);
  findObject("Lullaby", Inactive::Include)->setActive(true);
  EXPECT_EQ(heard(), music.nightClip.get());
  findObject("Lullaby")->setActive(false);
  findObject("Hush", Inactive::Include)->setActive(true);
  EXPECT_EQ(heard(), nullptr);
  findObject("Hush")->setActive(false);
  EXPECT_EQ(heard(), ofPlace);
}

TEST_F(MusicTest, APieceGoesOnInTheNextPlaceThatHasIt) {
  beginWith(R"({ "template": "environment/Music" })");
  BackgroundMusicManager& music = *BackgroundMusicManager::Instance;
  const auto seconds = [&] { return music.currentMusic()->object().find<SoundSource>()->seconds(); };
  music.ApplyNewBackgroundMusic(SceneName::Home);
  advance(20);
  music.ApplyNewBackgroundMusic(SceneName::Vendor);
  EXPECT_NEAR(seconds(), 20, 0.1);
  music.ApplyNewBackgroundMusic(SceneName::ColdBeach);
  EXPECT_EQ(seconds(), 0);
  advance(30);
  // Home goes on at 20, where it was left, and not at 50: the 30 seconds on the beach do not count
  // for it.
  music.ApplyNewBackgroundMusic(SceneName::Home);
  EXPECT_NEAR(seconds(), 20, 0.1);
}

TEST_F(MusicTest, EveryChapterHasItsPiece) {
  for (const Chapter& chapter : chapters())
    EXPECT_TRUE(loadAsset<Sound>("Audio/Background/chapter_" + chapter.name)) << chapter.name;
}

}  // namespace
