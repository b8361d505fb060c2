/*
 * Drives the platform services through whole frames and checks when and how they answer. Requests
 * are made first, and their callbacks are counted after a frame or after some time has been
 * advanced. Saved games and notifications depend on the services' folder, which the tests set
 * themselves before they expect anything to be kept. The last tests cover links, locale names and
 * a video without a picture to show.
 */
#include "engine/platform/services.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/platform/device.h"
#include "engine/platform/video_player.h"
#include "engine/storage/files.h"
#include "tests/game_test.h"

namespace {

class ServicesTest : public GameTest {
 protected:
  // Members are initialised before this body runs, so the folder's name is ready. Clearing it here
  // as well removes what an aborted run with the same process number left behind.
  ServicesTest() { std::filesystem::remove_all(folder); }
  ~ServicesTest() override { std::filesystem::remove_all(folder); }

  const std::filesystem::path folder =
      std::filesystem::path(::testing::TempDir()) / ("services_test_" + std::to_string(getpid()));
};

// No answer may arrive inside the call that asks for it, since callers may not be ready yet. Each
// count is therefore checked before and after the frame.
TEST_F(ServicesTest, ServicesAnswerInALaterFrame) {
  int granted = 0, watched = 0, given_up = 0;
  services().billing->initialise({"pack_1_1"}, {}, {});
  services().permissions->ask({"camera"}, [&](bool yes) { granted += yes; });
  services().adverts->showRewarded("Energy", [&](bool yes) { watched += yes; });
  EXPECT_FALSE(services().billing->isInitialised());
  EXPECT_EQ(granted, 0);
  frame();
  EXPECT_TRUE(services().billing->isInitialised());
  // Being initialised with a product does not mean that it can be bought here.
  EXPECT_FALSE(services().billing->buy("pack_1_1", false));
  EXPECT_EQ(granted, 1);

  // The game may stand still behind an advert.
  run().clock.setScale(0);
  EXPECT_EQ(watched, 0);
  // The advert runs on although the game's clock has scale 0; otherwise its callback would never
  // come and the game would stay stopped.
  advance(10);
  EXPECT_EQ(watched, 1);
  services().adverts->showRewarded("Energy", [&](bool yes) { given_up += !yes; });
  // Closing before the end still answers, with false, so the caller is not left waiting.
  services().adverts->close();
  advance(10);
  EXPECT_EQ(given_up, 1);
}

TEST_F(ServicesTest, SavedGamesLieInAFolder) {
  services().savedGames->signIn();
  frame();
  // Without a folder there is nowhere to keep games, and signing in leaves the player signed out.
  EXPECT_EQ(services().savedGames->status(), SavedGames::Status::SignedOut);

  services().folder = folder;
  services().savedGames->signIn();
  frame();
  ASSERT_EQ(services().savedGames->status(), SavedGames::Status::SignedIn);

  std::vector<CloudGame> found;
  auto keep = [&](const CloudGame& game) { found.push_back(game); };
  // Requests are carried out in order: this load comes before the save and finds nothing, the next
  // one finds the text. A game that is absent has no text but does not count as failed.
  services().savedGames->load("main", keep);
  services().savedGames->save("main", "a long life", nullptr);
  services().savedGames->load("main", keep);
  // A name that leads out of the folder is refused as a failure.
  services().savedGames->load("../main", keep);
  frame();
  ASSERT_EQ(found.size(), 3u);
  EXPECT_FALSE(found[0].failed || found[0].text);
  EXPECT_EQ(found[1].text, "a long life");
  EXPECT_TRUE(found[2].failed);
}

TEST_F(ServicesTest, WhoAsksForASavedGameIsAnsweredWhereNoFolderCanBe) {
  // A plain file takes the folder's name, so no folder can be created beneath it.
  writeTextFile(folder, "a file where the folder should be");
  services().folder = folder / "inside";
  services().savedGames->signIn();
  frame();
  int failures = 0;
  services().savedGames->save("main", "a long life", [&](bool saved) { failures += !saved; });
  services().savedGames->load("main", [&](const CloudGame& game) { failures += !game.text; });
  // There is nowhere to write this either, and the call must come back without an exception.
  services().notifications->schedule({.id = 1});
  frame();
  EXPECT_EQ(failures, 2);
}

TEST_F(ServicesTest, ANotificationReplacesTheOneWithItsNumber) {
  services().folder = folder;
  services().notifications->schedule({.id = 1000, .delay = 60, .title = "On foot", .text = "still walking"});
  services().notifications->schedule({.id = 1000, .delay = 120, .title = "On foot", .text = "arrived"});
  // Read from disk without a frame in between, so scheduling has to write the list at once.
  std::ifstream file(folder / "notifications.txt");
  const std::string list(std::istreambuf_iterator<char>(file), {});
  EXPECT_EQ(list.find("walking"), std::string::npos);
  EXPECT_NE(list.find("arrived"), std::string::npos);
  services().notifications->cancelAll();
  EXPECT_TRUE(services().notifications->pending().empty());
}

TEST_F(ServicesTest, OnlyWebPagesAndTheStoreAreOpened) {
  std::vector<std::string> opened;
  device().openLink = [&](const std::string& link) { opened.push_back(link); };
  // Besides other schemes, plain http, a link with a blank in it and an empty link are dropped.
  for (const char* link : {"https://example.org/a?b=c", "market://details?id=game", "http://example.org",
                           "file:///etc/passwd", "javascript:alert(1)", "https://example.org/ --new-window", ""})
    openLink(link);
  EXPECT_EQ(opened, (std::vector<std::string>{"https://example.org/a?b=c", "market://details?id=game"}));
}

TEST_F(ServicesTest, LocalesNameLanguages) {
  EXPECT_EQ(languageOfLocale("pt_BR.UTF-8"), SystemLanguage::Portuguese);
  // The region decides which Chinese is meant, and both kinds of separator are read.
  EXPECT_EQ(languageOfLocale("zh-TW"), SystemLanguage::ChineseTraditional);
  EXPECT_EQ(languageOfLocale("ru"), SystemLanguage::Russian);
  // The whole language part counts: "ita" is not taken for "it".
  EXPECT_EQ(languageOfLocale("ita_IT"), SystemLanguage::Other);
  EXPECT_EQ(languageOfLocale(""), SystemLanguage::Other);
}

TEST_F(ServicesTest, AVideoThatCannotBeShownIsOverAtOnce) {
  int ends = 0;
  Object& object = createObject("film");
  // Kept inactive until the listener is attached, because activation starts the film.
  object.setActive(false);
  auto& film = object.add<VideoPlayer>();
  film.ended.add([&](VideoPlayer&) { ++ends; });
  object.setActive(true);
  EXPECT_TRUE(film.isPlaying());
  // The end is told in the next frame and not during activation, and it is told once.
  EXPECT_EQ(ends, 0);
  frame();
  EXPECT_TRUE(film.isPrepared());
  EXPECT_EQ(ends, 1);
}

}  // namespace
