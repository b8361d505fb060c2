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
  for (const auto& [kind, isDanger] : {std::pair("Walker", false), {"Butcher", true}}) {
    bring(kind, place() + Vector3{0, 0, 4});
    advance(1);
    EXPECT_EQ(music.currentMusic()->object().find<SoundSource>()->sound == music.dangerClip, isDanger) << kind;
  }
}

TEST_F(MusicTest, EveryChapterHasItsPiece) {
  for (const Chapter& chapter : chapters())
    EXPECT_TRUE(loadAsset<Sound>("Audio/Background/chapter_" + chapter.name)) << chapter.name;
}

}  // namespace
