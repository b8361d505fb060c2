#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>
#include <optional>

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "engine/storage/stored_settings.h"
#include "player/program.h"
#include "player/tour.h"

namespace {

constexpr double kPictureFrame = 1.0 / 30;
constexpr double kPictureDelay = 2;

// A tour plays as somebody who has never played before, and leaves no trace.
class NewPlayer {
 public:
  NewPlayer() : folder_(std::filesystem::temp_directory_path() / fmt::format("ashmoor-tour-{}", getpid())) {
    setDataFolder(folder_);
  }
  ~NewPlayer() {
    openStoredSettings({});
    std::error_code failure;
    std::filesystem::remove_all(folder_, failure);
  }

 private:
  std::filesystem::path folder_;
};

void play(const Options& options) {
  std::optional<NewPlayer> newPlayer;
  if (!options.tour.empty()) newPlayer.emplace();
  openStoredSettings(dataFolder() / "settings.db");
  Program program(options);
  if (!options.tour.empty()) return Tour(program, options.pictures).play(options.tour);
  if (options.measured > 0) {
    const double blind = program.measure(options.measured, false);
    return logInfo("{:.1f} pictures a second; without them {:.0f} times faster than real time",
                   program.measure(options.measured, true), blind);
  }
  if (options.picture.empty()) return program.play();
  for (double time = 0; time < kPictureDelay; time += kPictureFrame) program.frame(kPictureFrame, false);
  program.savePicture(options.picture);
}

}  // namespace

int main(int count, char** arguments) {
  try {
    play(parseOptions(count, arguments));
  } catch (const std::exception& failure) {
    logError("{}", failure.what());
    return 1;
  }
}
