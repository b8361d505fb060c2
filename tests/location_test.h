#pragma once

#include <csignal>
#include <cstdio>

#include "engine/platform/services.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/liveops/every_day.h"
#include "game/locations/location_loader.h"
#include "game/quests/controller/quests_controller.h"
#include "game/start/version.h"
#include "game/ui/popups/what_is_new_popup.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game_test.h"

// A test inside the running game, without a window: `begin("LevelJungleEasy")` starts it by its own road and leaves the
// survivor in that place, with everything that stands there. Only the loading screen is in a hurry.
class LocationTest : public GameTest {
 protected:
  LocationTest() : crashed_(std::signal(SIGSEGV, &tellThatNothingHasBegun)) { furnish(""); }
  ~LocationTest() override { std::signal(SIGSEGV, crashed_); }

  // Also after `restart()`, with what was saved.
  void begin(const std::string& scene) {
    std::signal(SIGSEGV, crashed_);
    // The cloud must not offer the game of the test before.
    services().folder = scratch() / "cloud";
    std::filesystem::remove_all(services().folder);
    SettingsExtension::SetBool("LicenseAgree", true);
    WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
    Stored::kPlayerName.set("Anna");
    EveryDay::isLeftOut = !hasNewDays;
    if (scene != textOf(SceneName::Military_bunker)) Stored::kFlagTutorial.set(false);
    LocationLoader::IntermediateScreenShown.add([this, scene, isFirst = true]() mutable {
      if (!hasStory && QuestsController::Instance) QuestsController::Instance->leaveOutStory();
      LocationLoader::Instance->_sliderSpeed = kBarSpeed;
      if (std::exchange(isFirst, false)) Stored::kNameNextScene.set(scene);
    });
    scenes().load("Init");
    arrive();
  }

  // The same on a bare floor of 60 × 60 metres with nothing but the survivor, in the middle, and these objects:
  // `beginWith(R"({ "template": "Enemies/Walker", "position": [0, 0, 5] })")`. It is saved like any location.
  void beginWith(const std::string& objects = "") {
    furnish(objects);
    begin(kBareScene);
  }

  void go(const std::string& scene) {
    GameManager::Instance->LoadScene(scene);
    arrive();
  }

  // Lets a change of scene that has begun come to its end: the place is filled, and its exits are open.
  void arrive() {
    for (int frames = 0; !LocationLoader::Instance || LocationLoader::isChangingScene(); ++frames) {
      if (frames > kMostFrames) throw std::runtime_error("the loading does not end");
      frame();
    }
    LocationLoader::Instance->skipPause();
    settle(kSecondsToSettle);
  }

  virtual void settle(double seconds) { advance(seconds); }

  // After so much time, taps through all that somebody has to say.
  void hearOut(double secondsBefore = kFrame) {
    auto& talk = QuestRuntime::QuestSettings::current().alerts();
    int taps = 0;
    for (advance(secondsBefore); talk.isVisible(); frame()) {
      if (++taps > kMostTaps) throw std::runtime_error("the talk does not end: " + talk.bodyText());
      talk.next();
    }
  }

  bool hasStory = false;    // quests begin, and people talk
  bool hasNewDays = false;  // the season runs, and each day brings its reward and its tasks

  static constexpr const char* kBareScene = "Clean_scene";

 private:
  // Without a game there is nobody whom a test could ask for anything.
  static void tellThatNothingHasBegun(int signal) {
    std::fputs("The test has begun no game: it lacks its begin() or beginWith().\n", stderr);
    std::signal(signal, SIG_DFL);
    std::raise(signal);
  }

  void furnish(const std::string& objects) {
    content(std::string("scenes/") + kBareScene + ".json",
            R"([{ "template": "kit/BareFloor" })" + (objects.empty() ? "" : "," + objects) + "]");
  }

  static constexpr float kBarSpeed = 100;
  static constexpr int kMostFrames = 4000;
  static constexpr int kMostTaps = 1000;
  static constexpr double kSecondsToSettle = 0.6;

  void (*crashed_)(int);
};
