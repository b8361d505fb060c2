/*
 * Covers several small services, each in a test of its own: rewarded films, scene parts that
 * depend on the camera distance, the remote log and the export of the game to a file. The tests
 * that need a component create it on an object or place it from a template written on the spot.
 * They then drive it by advancing time or calling it directly.
 */
#include "engine/core/log.h"
#include "engine/platform/services.h"
#include "engine/storage/files.h"
#include "game/core/game_manager.h"
#include "game/core/records/performance_setting_data.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/services/ad_manager.h"
#include "game/services/check_camera_setting.h"
#include "game/services/data_player_perfs.h"
#include "game/services/remote_logger.h"
#include "game/services/save_game_to_file.h"
#include "tests/game_test.h"

namespace {

TEST_F(GameTest, AFilmPaysOnlyWhenItIsWatchedToItsEnd) {
  auto& game = createObject("GameManager").add<GameManager>();
  auto& adverts = game.object().add<AdManager>();
  game.SetEnergy(50);
  adverts.ShowVideo(AdManager::RewardType::Energy);
  // Closed before any time has passed, the film is not watched to its end, so the energy stays at
  // 50.
  services().adverts->close();
  advance(10);
  EXPECT_EQ(game.Energy(), 50);

  // The first full film lifts 50 to 80; the second adds only 20 and ends at 100.
  for (const float then : {80.0f, 100.0f}) {
    adverts.ShowVideo(AdManager::RewardType::Energy);
    advance(10);
    EXPECT_EQ(game.Energy(), then);
  }
}

TEST_F(GameTest, SomePartsOfASceneAreThereForOneDistanceOfTheCamera) {
  using _Game::Scripts::PerformanceScripts::CameraDistance;
  using _Game::Scripts::PerformanceScripts::PerformanceSettingData;
  content("templates/Rim.json", R"({ "CheckCameraSetting": { "whenFurther": ["Hills"], "whenCloser": ["Hedge"] },
    "children": [{ "name": "Hills" }, { "name": "Hedge" }] })");
  const Object& rim = place<CheckCameraSetting>("Rim")->object();
  for (const auto distance : {CameraDistance::Closer, CameraDistance::Further}) {
    PerformanceSettingData settings = PerformanceSettingData::SavedData();
    settings.CameraDistance = distance;
    // Refresh takes no argument, so the new distance has to be saved before it is called.
    PerformanceSettingData::SetSavedData(settings);
    CheckCameraSetting::Instance->Refresh();
    EXPECT_EQ(rim.child("Hills")->active(), distance == CameraDistance::Further);
    EXPECT_EQ(rim.child("Hedge")->active(), distance == CameraDistance::Closer);
  }
}

TEST(RemoteLogger, NoLineCanBeTakenForTheGapBetweenTwo) {
  // A blank becomes a plus, and other signs become a percent sign with their code in hexadecimal:
  // the underscore is 5f, Ж is 416. With underscores encoded, the four of them between two lines
  // in the log address stay unmistakable.
  EXPECT_EQ(RemoteLogger::UrlEncode("a_9 \néЖ&"), "a%5f9+%0a%e9%416%26");
}

TEST_F(GameTest, TheLogGoesOutInTensAndOnlyToASafeAddress) {
  content("templates/Safe.json", R"({ "RemoteLogger": { "url": "https://127.0.0.1:1/log" } })");
  content("templates/Open.json", R"({ "RemoteLogger": { "url": "http://127.0.0.1:1/log" } })");
  for (const bool isSafe : {false, true}) {
    auto* logger = place<RemoteLogger>(isSafe ? "Safe" : "Open");
    // Twelve errors make one full batch of ten; 11 and 12 are not in the address. With plain http,
    // t_url stays empty.
    for (int line = 1; line <= 12; ++line) logError("{}", line);
    frame();
    EXPECT_EQ(logger->t_url, isSafe ? logger->url + "?p=1____2____3____4____5____6____7____8____9____10" : "");
    destroyNow(&logger->object());
  }
}

TEST_F(GameTest, TheGameInAFileCanBeReadBack) {
  const std::filesystem::path before = dataFolder();
  // The process number in the name keeps test runs at the same time out of each other's folder.
  setDataFolder(std::filesystem::path(testing::TempDir()) / ("ashmoor-file-" + toText(getpid())));
  auto& writer = createObject("Export").add<SaveGameToFile>();
  for (const int caps : {1, 2}) {
    PlayerPrefsExtend::SetInt("Cap", caps);
    writer.Save();
  }
  auto copy = SaveToCloud::DataPlayerPerfs::CreateFromXML(readTextFile(dataFolder() / "game.sav").value_or(""));
  // Cleaning up comes before the checks, because a failed ASSERT_TRUE leaves the test at once.
  std::filesystem::remove_all(dataFolder());
  setDataFolder(before);
  ASSERT_TRUE(copy);
  // The second Save replaces the first, so the file holds 2.
  EXPECT_EQ(copy->listInt.at("Cap"), 2);
}

}  // namespace
