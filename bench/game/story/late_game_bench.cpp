/*
 * Plays a game to its end on the disk, then measures what saving it and starting it again cost.
 * The constructor begins the last quest, stores the large home and walks through the places, so
 * that both benchmarks meet settings of a late game. The run, the settings file and the folder
 * hang together: start() may be called again over the same folder, and the destructor ends the run
 * first, then leaves the file, then removes the folder.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "bench/game/large_home.h"
#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/platform/services.h"
#include "engine/storage/stored_settings.h"
#include "game/building/building_assistant.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/inventory_manager.h"
#include "game/liveops/every_day.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_loader.h"
#include "game/quests/story/chapter_start.h"
#include "game/quests/story/chapters.h"
#include "game/start/version.h"
#include "game/ui/popups/what_is_new_popup.h"
#include "quest_runtime/quest_settings.h"

namespace {

namespace fs = std::filesystem;

constexpr double kFrame = 1.0 / 30;
constexpr float kLoadingsPerSecond = 1000;  // the bar of the loading screen fills at once

// Somebody who has played to the last quest, lives in the large home and has seen every place.
class LateGame {
 public:
  LateGame() {
    // What an earlier, broken-off benchmark left here would otherwise be loaded as progress.
    fs::remove_all(folder_);
    fs::create_directories(folder_);
    start();
    beginChapter(chapters().back().quests.back().quest);
    storeLargeHome();
    GameManager::Instance->BuildingDataModel = nullptr;
    for (const auto& [scene, file] : GameManager::Scenes()) {
      // Places without a setting or without a scene file are passed over and don't count in
      // `places`.
      if (!GlobalSettingsLocations::settingOf(scene) || !scenes().source()->has(file)) continue;
      go(file);
      ++places;
    }
    go("Home");
  }
  ~LateGame() {
    run_.reset();
    openStoredSettings({});
    fs::remove_all(folder_);
  }

  // From nothing until the map or the place stands where he has stopped.
  void start() {
    // The old run ends while its settings are still open; emplace() alone would destroy it only
    // after they had been opened anew.
    run_.reset();
    openStoredSettings(folder_ / "settings.db");
    run_.emplace();
    services().folder = folder_;
    EveryDay::isLeftOut = true;
    SettingsExtension::SetBool("LicenseAgree", true);
    WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
    scenes().setSource(std::make_shared<ContentSceneSource>());
    scenes().load("Init");
    while (!LocationLoader::Instance) frame();
    // The speed can be set only once the loader exists, hence the frames before this line.
    LocationLoader::Instance->_sliderSpeed = kLoadingsPerSecond;
    while (LocationLoader::isChangingScene()) frame();
  }

  void go(const std::string& place) {
    Stored::kFlagTutorial.set(false);
    GameManager::Instance->LoadScene(place);
    while (LocationLoader::isChangingScene()) frame();
    // What a place does in its first frames is over before the next step.
    for (int frames = 0; frames < 5; ++frames) frame();
  }

  void frame() { run_->frame(kFrame); }
  double kilobytes() const { return static_cast<double>(fs::file_size(folder_ / "settings.db")) / 1024; }

  int places = 0;

 private:
  const fs::path folder_ = fs::temp_directory_path() / "ashmoor_late_game";
  std::optional<Run> run_;
};

// One log more in the bag, and all of it is on the disk.
void SaveAGameAtTheEnding(benchmark::State& state) {
  LateGame game;
  for (auto _ : state) {
    // Only the request to save and the frame after it are timed; the new log and its own frame are
    // not.
    state.PauseTiming();
    game.frame();
    InventoryManager::AddItem(ItemName::Resources_Wood);
    state.ResumeTiming();
    SavedGame::askForSave();
    game.frame();
  }
  state.counters["places"] = game.places;
  state.counters["kB"] = game.kilobytes();
}
BENCHMARK(SaveAGameAtTheEnding)->Unit(benchmark::kMillisecond)->Iterations(60);

void StartAGameAtTheEnding(benchmark::State& state) {
  LateGame game;
  for (auto _ : state) {
    // The folder stays as it is, so each round loads the game that the constructor left.
    game.start();
    game.go("Home");
  }
  state.counters["pieces"] = static_cast<double>(BuildingAssistant::Instance->buildedItemsGO.size());
}
BENCHMARK(StartAGameAtTheEnding)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
