/*
 * Checks which game a player goes on with: that of the device, a copy from the cloud or one from
 * the server. For this, begin() puts a OneCloud into the services and builds an InitLoad with its
 * panels; the test then lets time pass and presses what the player would press. The choice is over
 * once the scene Plugins is active, which hasGoneOn() tells. Two further tests look at the change
 * of panels after an error and at the text of a date.
 */
#include "game/start/init_load.h"

#include "engine/animation/animator.h"
#include "engine/platform/services.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/services/data_player_perfs.h"
#include "game/services/gpg_load_save_controller.h"
#include "game/services/server_manager.h"
#include "game/start/version.h"
#include "game/ui/popups/what_is_new_popup.h"
#include "tests/game_test.h"

namespace {

using SaveToCloud::DataPlayerPerfs;

// A cloud with at most one saved game in it.
class OneCloud : public SavedGames {
 public:
  explicit OneCloud(std::string copy) : copy_(std::move(copy)) {}
  void signIn() override { status_ = Status::SignedIn; }
  // Answers within the call itself, without waiting. Another slot than Main, or an empty copy_,
  // gets a CloudGame with nothing set, which stands for a cloud without a saved game.
  void load(const std::string& slot, std::function<void(const CloudGame&)> answer) override {
    answer(slot == "Main" && !copy_.empty() ? CloudGame{.text = copy_} : CloudGame{});
  }

 private:
  std::string copy_;
};

class InitLoadTest : public GameTest {
 protected:
  InitLoadTest() {
    // An empty scene is enough to see that InitLoad has gone on. The news counts as shown for this
    // version, so its popup has no reason to appear.
    content("scenes/Plugins.json", "[]");
    WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
  }

  InitLoad& begin(const std::string& inTheCloud = "") {
    services().savedGames = std::make_shared<OneCloud>(inTheCloud);
    Object& object = createObject("InitLoad");
    // The object stays switched off while the fields are filled, so that InitLoad does not start
    // with panels that are still unset.
    object.setActive(false);
    InitLoad& choice = object.add<InitLoad>();
    const auto part = [&](const char* name) { return &createObject(name, &object); };
    choice.root = part("Choice");
    choice.restorePopup = part("Restore");
    choice.restorePopup->setActive(false);
    choice.restoreOkButton = &part("Ok")->add<Button>();
    choice.cloudPanel_InputField = &part("Code")->add<TextInput>();
    object.setActive(true);
    return choice;
  }

  // Another device's game, saved at that time.
  std::string copyOf(const std::string& player, int timeOfSave) {
    DataPlayerPerfs copy;
    copy.timeOfSave = timeOfSave;
    copy.listString = {{"PlayerName", player}, {"BP_SeasonNumber", "3"}};
    return copy.SerializeToXML();
  }

  bool hasGoneOn() const { return scenes().active().name() == "Plugins"; }
};

TEST_F(InitLoadTest, NewerGameInTheCloudIsTakenWithItsCode) {
  PlayerPrefsExtend::SetString("PlayerName", "Old");
  // The copy carries season 3, so the 4 expected at the end can only be that of the device.
  PlayerPrefsExtend::SetString("BP_SeasonNumber", "4");
  GameManager::SetTimeLastSaveOnDevice(1000);
  // 1001 is just later than the 1000 of the device, which is enough for the choice to be shown.
  InitLoad& choice = begin(copyOf("Cloud", 1001));
  advance(1);
  ASSERT_TRUE(choice.root->active());
  // A wrong code leaves the player at the choice; he can type again without starting anew.
  choice.cloudPanel_InputField->setText("1111");
  choice.OnClickLoadDataSaveFromCloud();
  advance(0.5);
  EXPECT_FALSE(hasGoneOn());
  // Blanks around the right code do not matter.
  choice.cloudPanel_InputField->setText(" 6083 ");
  choice.OnClickLoadDataSaveFromCloud();
  advance(0.5);
  EXPECT_TRUE(hasGoneOn());
  EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Cloud");
  EXPECT_EQ(PlayerPrefsExtend::GetString("BP_SeasonNumber"), "4") << "the season stays that of the device";
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("BP_EndDate")) << "an empty text is no date";
}

TEST_F(InitLoadTest, OlderOrDamagedCopiesLeaveTheGameOfTheDevice) {
  PlayerPrefsExtend::SetString("PlayerName", "Old");
  GameManager::SetTimeLastSaveOnDevice(1000);
  // The same time does not count as newer: with 1000 on both sides the game goes on without
  // asking.
  begin(copyOf("Cloud", 1000));
  advance(1);
  EXPECT_TRUE(hasGoneOn());
  EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Old");

  restart();
  // Unlike an older copy, one that cannot be read stops at the choice, and the game goes on only
  // after the player has picked the device.
  InitLoad& choice = begin("damaged");
  advance(1);
  EXPECT_FALSE(hasGoneOn());
  ASSERT_TRUE(choice.root->active());
  choice.OnClickLoadDataSaveFromDevice();
  advance(0.5);
  EXPECT_TRUE(hasGoneOn());
}

TEST_F(InitLoadTest, CopyOfTheServerIsOfferedFirst) {
  auto& server = createObject("Server").add<Corvane::Server::ServerManager>();
  keepAcrossScenes(server.object());
  Corvane::Server::ServerManager::Instance = &server;
  // The server has its copy ready before begin() switches InitLoad on. The cloud is left empty, so
  // the question can come only from the server.
  server.isRestore = true;
  server.restoreData = "damaged";
  InitLoad& choice = begin();
  advance(0.5);
  ASSERT_TRUE(choice.restorePopup->active());
  choice.restoreOkButton->tap();
  EXPECT_TRUE(choice.restorePopup->active()) << "nothing was restored, so the question stands";
  // The same popup takes a second try: the text is read anew at each tap, and this time it holds a
  // good copy.
  server.restoreData = copyOf("Server", 5);
  choice.restoreOkButton->tap();
  EXPECT_FALSE(choice.restorePopup->active());
  advance(1);
  EXPECT_TRUE(hasGoneOn());
  EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Server");
}

TEST_F(InitLoadTest, APanelThatHasToldOfItsErrorMakesWayForTheNextOne) {
  // The flag IsError leads from Still to Shake, and the clip calls OnEndAnimationError at 0.2, its
  // very end. That call lets the controller, whose parent is "check", ask loadScript for the check
  // panel.
  content("animations/panel.json", R"({ "class": "StateMachine", "flags": { "IsError": false },
    "clips": { "Shake": { "length": 0.2, "calls": [{ "at": 0.2, "call": "OnEndAnimationError" }] } },
    "layers": [{ "states": { "Still": { "next": [{ "to": "Shake", "when": "IsError" }] }, "Shake": {} } }] })");
  content("templates/Panel.json",
          R"({ "ProcessAnimaionController": { "parent": "check" }, "Animator": { "machine": "animations/panel" } })");
  Object& object = createObject("InitLoad");
  object.setActive(false);  // it must not go on by itself
  InitLoad& choice = object.add<InitLoad>();
  choice.authProccesingPanel = &place<ProcessAnimaionController>("Panel")->object();
  choice.checkCloudPanel = &createObject("Check");
  choice.authProccesingPanel->find<ProcessAnimaionController>()->loadScript = &choice;
  choice.SetActiveCloudPanels(InitLoad::CloudPanels::loaderAuthorization);
  choice.authProccesingPanel->find<Animator>()->setFlag("IsError", true);
  EXPECT_FALSE(choice.checkCloudPanel->active());
  // Longer than the 0.2 of the clip, so the call at its end has been made.
  advance(0.4);
  EXPECT_TRUE(choice.checkCloudPanel->active());
  EXPECT_FALSE(choice.authProccesingPanel->active());
}

TEST_F(InitLoadTest, DatesOfSavesAreReadable) {
  // Zero stands for no save and gives an empty text, not a day in 1970.
  EXPECT_EQ(InitLoad::DateToString(0), "");
  // The number is midnight UTC of 4 May 2026, and twelve hours more make it noon, so a time zone
  // less than twelve hours away does not change the day. Only the first ten characters are
  // compared, which leaves the time of day open.
  EXPECT_EQ(InitLoad::DateToString(1777852800 + 12 * 3600).substr(0, 10), "2026.05.04");
}

}  // namespace
