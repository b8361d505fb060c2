/*
 * Measures the whole start of the game, frame by frame, until the main menu is the active scene.
 * Every iteration opens empty settings and a new Run, so that nothing is kept from the one before;
 * that preparation is part of the time.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <memory>

#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/platform/services.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/start/version.h"
#include "game/ui/popups/what_is_new_popup.h"

namespace {

constexpr double kFrame = 1.0 / 30;

// From nothing to the main menu, as somebody who has played before. Prescribed waits pass without their real time.
void startToMainMenu(benchmark::State& state) {
  for (auto _ : state) {
    openStoredSettings({});
    Run run;
    // The name, the consent and the version have to be stored before "Init" loads, as the start
    // may ask for them.
    PlayerPrefsExtend::SetString("PlayerName", "Anna");
    SettingsExtension::SetBool("LicenseAgree", true);
    WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
    services().folder = std::filesystem::temp_directory_path();
    scenes().setSource(std::make_shared<ContentSceneSource>());
    scenes().load("Init");
    while (scenes().active().name() != "MainMenu") run.frame(kFrame);
  }
}
BENCHMARK(startToMainMenu)->Unit(benchmark::kMillisecond);

}  // namespace
