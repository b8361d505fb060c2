/*
 * Runs the game's own scenes from Init to the first place to play, rather than single components.
 * The fixture prepares a player who has a name and has agreed to the licence; each test then
 * spoils or adds saved data, starts at Init and looks at where he arrives and what he still has.
 * In play() this takes a fixed time, while the test with a web server waits for each screen and
 * taps its buttons.
 */
#include <fmt/format.h>

#include <filesystem>

#include "engine/platform/services.h"
#include "engine/storage/files.h"
#include "engine/text/encodings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/text_input.h"
#include "game/core/game_manager.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/share_manager.h"
#include "game/locations/location_loader.h"
#include "game/quests/controller/quests_controller.h"
#include "game/services/data_player_perfs.h"
#include "game/start/locating.h"
#include "game/start/version.h"
#include "game/store/server_data.h"
#include "game/ui/popups/what_is_new_popup.h"
#include "tests/game_test.h"
#include "tests/loopback_server.h"

namespace {

// The game's own scenes, from the first screen to the first place.
class StartRoadTest : public GameTest {
 protected:
  StartRoadTest() {
    // With a name, the agreement and the news of this version already stored, no question about
    // them stops the run.
    PlayerPrefsExtend::SetString("PlayerName", "Anna");
    SettingsExtension::SetBool("LicenseAgree", true);
    WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
  }

  std::string play() {
    // A folder without saved games, so no copy from the cloud interrupts the way.
    services().folder = scratch() / "no-cloud";
    // The story is left out when the loading screen appears; the listener has to be added before
    // Init is loaded.
    LocationLoader::IntermediateScreenShown.add([] { QuestsController::Instance->leaveOutStory(); });
    scenes().load("Init");
    advance(25);
    return scenes().active().name();
  }
};

TEST_F(StartRoadTest, WhatTheWholeRunNeedsOutlivesTheFirstScenes) {
  GameManager::SetTimeLastSaveOnDevice(0);
  PlayerPrefsExtend::SetFloat("CurrentEnergy", 20);
  ASSERT_EQ(play(), "Home");
  ASSERT_TRUE(ShareManager::Instance);
  EXPECT_NEAR(ShareManager::Instance->CurrentDateGlobal(), GameManager::CurrentDate(), 2);
  advance(150);
  // From 20 the energy grows by about 2.2 during the 25 seconds of play() and the 150 after them.
  EXPECT_NEAR(GameManager::Instance->Energy(), 22.2, 0.5);
  EXPECT_TRUE(PlayerPrefsExtend::HasKey("EndSessionInSeconds"));
  EXPECT_TRUE(Locating::IsLocated);
  // Objects that are kept across scenes could bring a second listener along; exactly one may be
  // left.
  EXPECT_EQ(findEvery<SoundListener>().size(), 1u);
}

TEST_F(StartRoadTest, StoreFullOfDamagedRecordsStillLeadsIntoTheGame) {
  ASSERT_EQ(play(), "Home");
  GameManager::Instance->SaveGold(77);
  GameManager::Instance->AddBlueprintPoints(15, 2);
  GameManager::Instance->AddSpecialBlueprint(12);
  GameManager::Instance->SaveInventory();
  // The keys are taken while the lists of them can still be read, since those lists are damaged
  // below as well.
  const std::vector<std::string> texts = PlayerPrefsExtend::ListOfKeyString();
  restart();  // quitting writes its own records
  for (const std::string& key : texts) {
    // The name stays whole so that he does not count as a new player.
    if (key != "PlayerName") storedSettings().setText(key, "\x01<broken&=;{");
  }
  for (const char* list : {"_listOfKeyFloat", "_listOfKeyInt", "_listOfKeyString"})
    storedSettings().setText(list, "<?");
  // This record may have been damaged with the other texts, so it is set again to keep the news
  // from showing.
  WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);

  restart();
  PlayerPrefsExtend::DeleteKey("BlockedSceneName");
  EXPECT_EQ(play(), "MapScene");
  // The gold is not among the text records that were overwritten, and it must be found even though
  // the lists of keys are unreadable.
  EXPECT_EQ(GameManager::Instance->gold(), 77) << "what was not damaged is still there";
  int aside = 0;
  // Damaged records are not thrown away but kept under keys of their own, which isKeptAside
  // recognises; each one adds 1 to the sum.
  for (const std::string& key : storedSettings().keysOf<std::string>()) aside += StoredSettings::isKeptAside(key);
  EXPECT_GT(aside, 5);
}

// All that is read and asked for at the start, as bad as somebody could make it.
TEST_F(StartRoadTest, NothingFromOutsideKeepsHimFromHisGame) {
  // The device's clock stands at the beginning of 2100 and the server's date almost a year later,
  // yet the game's two dates must agree within 60 seconds at the end.
  run().clock.setWall(std::chrono::sys_days{std::chrono::year{2100} / 1 / 1});
  LoopbackServer server;
  server.date = "Sun, 26 Dec 2100 04:05:09 GMT";
  // Writes a changed version of one of the game's files. The field is kept up to its brace and the
  // value follows it, with ~ replaced by the server's address: "~server" becomes that address with
  // "server" at its end. The field has to be present, or the replacement would do nothing
  // unnoticed.
  const auto give = [&](const std::string& file, const std::string& field, const std::string& value) {
    const std::string text = ContentFiles::ofTheGame()->read(file).value();
    ASSERT_TRUE(contains(text, field)) << file;
    content(file,
            replaced(text, field, field.substr(0, field.find('{')) + "{ " + replaced(value, "~", server.address("/"))));
  };
  give("scenes/Init.json", R"("Corvane::Server::ServerManager": { "url": "")", R"("url": "~server")");
  give("scenes/Plugins.json", R"("GetServerData": { "url": "")", R"("url": "~prices")");
  give("templates/windows/License.json", R"("License": { )", R"("urlParamsArray": ["~version", "~season"], )");
  give("templates/traders/Services.json", R"("Corvane::Inventory::ShareManager": { )",
       R"("GLOBAL_TIME_URL": "~time", )");

  // A newer copy of an empty game, between so many blanks that they fill the memory.
  const std::string swollen = packed("<Data_PlayerPerfs><timeOfSave>2000000000</timeOfSave>" +
                                     std::string(33 << 20, ' ') + "</Data_PlayerPerfs>");
  // Each page is well formed but has a value out of bounds: a version too large for a 32-bit
  // number, a season that is no number, dates at the ends of the calendar and a huge price factor.
  server.pages = {{"/server", "result=success&dat=today&data=" + swollen},
                  {"/version", R"({"items":[{"key":"min_ver_android_main","value":"99999999999.0"}]})"},
                  {"/season", R"({"items":[{"key":"BP_SeasonNumberS20","value":"Summer"},
                    {"key":"BP_StartDateS20","value":"0001-01-01 00:00:00"},
                    {"key":"BP_EndDateS20","value":"9999-12-31 23:59:59"}]})"},
                  {"/prices", R"({"CostMultiplier":1e12})"}};
  services().folder = scratch() / "cloud";
  writeTextFile(services().folder / "saved_games" / "Main.save", swollen);
  // A quest that the game has made up, with no end of parts in each other.
  storedSettings().setText("Save1",
                           R"({"Player":"{\"staticQuestIds\":[],\"staticQuestData\":[],\"proceduralQuests\":[\")" +
                               std::string(400'000, '[') + R"(\"]}"})");

  const auto isShown = [](const char* name) { return findObject(name) != nullptr; };
  LocationLoader::IntermediateScreenShown.add([] { QuestsController::Instance->leaveOutStory(); });
  scenes().load("Init");
  ASSERT_TRUE(happensMeanwhile([&] { return isShown("restoreOkButton"); }));
  // The first tap restores nothing, because the copy is refused, and the question stays open; only
  // the second button, the refusal, leads on to the choice between cloud and device.
  for (const char* button : {"restoreOkButton", "restoreCancelButton"}) findObject(button)->find<Button>()->tap();
  ASSERT_TRUE(happensMeanwhile([&] { return isShown("devicePanel_LoadButton"); }));
  findObject("devicePanel_LoadButton")->find<Button>()->tap();
  ASSERT_TRUE(happensMeanwhile([] { return scenes().active().name() == "Home" && ShareManager::Instance; }));
  advance(5);

  EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Anna");
  EXPECT_NEAR(ShareManager::Instance->CurrentDateGlobal(), GameManager::CurrentDate(), 60);
  // The factor of 1e12 is not taken over, and prices stay as they were.
  EXPECT_EQ(ServerData::BarData.CostMultiplier, 1);
  // Counts the faults reported for the made-up quest and takes them off the list in one step; the
  // nested brackets must be reported exactly once.
  EXPECT_EQ(std::erase_if(contentFaults(), [](const auto& fault) { return fault.starts_with("a generated quest of"); }),
            1u);
}

TEST_F(StartRoadTest, NewerGameOfTheCloudCanBeChosen) {
  services().folder = scratch() / "cloud";
  GameManager::SetTimeLastSaveOnDevice(1000);
  SaveToCloud::DataPlayerPerfs copy;
  copy.timeOfSave = 2000;
  copy.listString = {{"PlayerName", "Cloud"}};
  copy.listInt = {{"FlagTutorial", 0}, {"Cap", 7}};
  // The copy goes in through the saved games service itself, so signing in comes first, with a
  // frame for it to take effect.
  services().savedGames->signIn();
  frame();
  services().savedGames->save("Main", copy.SerializeToXML(), [](bool) {});
  scenes().load("Init");
  advance(5);

  auto* field = findFirst<TextInput>();
  ASSERT_TRUE(field) << "the choice is shown";
  field->setText("6083");
  findObject("cloudPanel_LoadButton")->find<Button>()->tap();
  advance(15);
  EXPECT_EQ(scenes().active().name(), "Home");
  EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Cloud");
  // The number from the copy has reached the running GameManager and not only the stored
  // preferences.
  EXPECT_EQ(GameManager::Instance->Cap(), 7);
}

}  // namespace
