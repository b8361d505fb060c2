#include <filesystem>

#include "engine/platform/services.h"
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
#include "game/ui/popups/what_is_new_popup.h"
#include "tests/game_test.h"

namespace {

// The game's own scenes, from the first screen to the first place.
class StartRoadTest : public GameTest {
 protected:
  StartRoadTest() {
    PlayerPrefsExtend::SetString("PlayerName", "Anna");
    SettingsExtension::SetBool("LicenseAgree", true);
    WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
  }

  std::string play() {
    services().folder = scratch() / "no-cloud";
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
  EXPECT_NEAR(GameManager::Instance->Energy(), 22.2, 0.5);
  EXPECT_TRUE(PlayerPrefsExtend::HasKey("EndSessionInSeconds"));
  EXPECT_TRUE(Locating::IsLocated);
  EXPECT_EQ(findEvery<SoundListener>().size(), 1u);
}

TEST_F(StartRoadTest, StoreFullOfDamagedRecordsStillLeadsIntoTheGame) {
  ASSERT_EQ(play(), "Home");
  GameManager::Instance->SaveGold(77);
  GameManager::Instance->AddBlueprintPoints(15, 2);
  GameManager::Instance->AddSpecialBlueprint(12);
  GameManager::Instance->SaveInventory();
  const std::vector<std::string> texts = PlayerPrefsExtend::ListOfKeyString();
  restart();  // quitting writes its own records
  for (const std::string& key : texts) {
    if (key != "PlayerName") storedSettings().setText(key, "\x01<broken&=;{");
  }
  for (const char* list : {"_listOfKeyFloat", "_listOfKeyInt", "_listOfKeyString"})
    storedSettings().setText(list, "<?");
  WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);

  restart();
  PlayerPrefsExtend::DeleteKey("BlockedSceneName");
  EXPECT_EQ(play(), "MapScene");
  EXPECT_EQ(GameManager::Instance->gold(), 77) << "what was not damaged is still there";
  int aside = 0;
  for (const std::string& key : storedSettings().keysOf<std::string>()) aside += StoredSettings::isKeptAside(key);
  EXPECT_GT(aside, 5);
}

TEST_F(StartRoadTest, NewerGameOfTheCloudCanBeChosen) {
  services().folder = scratch() / "cloud";
  GameManager::SetTimeLastSaveOnDevice(1000);
  SaveToCloud::DataPlayerPerfs copy;
  copy.timeOfSave = 2000;
  copy.listString = {{"PlayerName", "Cloud"}};
  copy.listInt = {{"FlagTutorial", 0}, {"Cap", 7}};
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
  EXPECT_EQ(GameManager::Instance->Cap(), 7);
}

}  // namespace
