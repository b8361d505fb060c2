/*
 * Starts the game in one of its ways: help, a tour, a measurement, a single picture or plain play.
 * The data folder is settled first, then locked, then its settings are opened, and only then is
 * the program built on them. A second copy stops at the lock and never opens the saved game as its
 * own. Failures travel up as exceptions to one place, which logs them and returns 1.
 */
#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>
#include <optional>

#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/device.h"
#include "engine/storage/files.h"
#include "engine/storage/folder_lock.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "player/program.h"
#include "player/tour/tour.h"

namespace {

constexpr double kPictureFrame = 1.0 / 30;
constexpr double kPictureDelay = 2;
constexpr double kSecondsToRead = 4;

// A tour plays as somebody who has never played before, and leaves no trace.
class NewPlayer {
 public:
  // The number of the process keeps tours that run side by side apart.
  NewPlayer() : folder_(std::filesystem::temp_directory_path() / fmt::format("ashmoor-tour-{}", getpid())) {
    forget();  // a tour that was killed has left its game, and numbers of processes come again
    setDataFolder(folder_);
  }
  ~NewPlayer() {
    // The settings are opened elsewhere before the folder with their file is deleted.
    openStoredSettings({});
    forget();
  }

 private:
  void forget() const {
    std::error_code failure;
    // With an error code a failed removal throws nothing, which matters because the destructor
    // calls this too.
    std::filesystem::remove_all(folder_, failure);
  }

  std::filesystem::path folder_;
};

// Two games over one saved game would write over each other's.
void refuseSecondCopy(Options options, const std::filesystem::path& file) {
  // Only the language is taken over from the other copy's file, so that the message below appears
  // in the player's own.
  storedSettings().setText(PlayerPrefsExtend::kLanguageKey,
                           StoredSettings(file).getText(PlayerPrefsExtend::kLanguageKey));
  options.opensScene = false;
  Program program(options);
  showToast(localisation().textOrTerm("Start/AlreadyRunning"));
  program.play(kSecondsToRead);
  throw std::runtime_error("the game is running already, with the saved game in " + dataFolder().string());
}

void play(const Options& options) {
  // Declared first, so that it is destroyed last: the program and the lock are gone before the
  // folder is deleted.
  std::optional<NewPlayer> newPlayer;
  if (!options.tour.empty()) newPlayer.emplace();
  const std::filesystem::path file = dataFolder() / "settings.db";
  // Held until this function returns, however it ends.
  const FolderLock lock(dataFolder());
  if (lock.isHeldByAnother()) refuseSecondCopy(options, file);
  openStoredSettings(file);
  Program program(options);
  if (storedSettings().wasDamaged()) showToast(localisation().textOrTerm("Start/Damaged"));
  // The first try tells the player, and the tries go on by themselves.
  if (!storedSettings().reachesDisk()) SavedGame::askForSave();
  // The first way that was asked for wins: a tour, then a measurement, then a picture.
  if (!options.tour.empty()) return Tour(program, options.pictures).play(options.tour);
  if (options.measured > 0) {
    const double blind = program.measure(options.measured, false).rate;
    return logInfo("{:.1f} pictures a second; without them {:.0f} times faster than real time",
                   program.measure(options.measured, true).rate, blind);
  }
  if (options.picture.empty()) return program.play();
  // Lets two seconds of the game pass in about sixty steps, so that the picture shows a scene
  // under way and not its first frame.
  for (double time = 0; time < kPictureDelay; time += kPictureFrame) program.frame(kPictureFrame, false);
  program.savePicture(options.picture);
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const Options options = parseOptions(count, arguments);
    options.wantsHelp ? fmt::print("{}\n", usage()) : play(options);
  } catch (const std::exception& failure) {
    logError("{}", failure.what());
    return 1;
  }
}
