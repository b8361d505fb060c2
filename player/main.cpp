#include <chrono>
#include <string>
#include <string_view>

#include "engine/content/content_scenes.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "engine/storage/files.h"
#include "engine/storage/stored_settings.h"
#include "player/desktop.h"
#include "player/gallery.h"
#include "player/graphics.h"
#include "player/window.h"
#include "player/world_picture.h"

namespace {

constexpr const char* kUsage = R"(./play [options]
  --renderer gl|gles2   OpenGL of desktops (default) or of phones
  --size 1280x720       of the window; --fullscreen fills the display
  --quality 0|1|2       how rich the picture is
  --gallery             shows all looks instead of the game
  --picture FILE        saves what is seen after a second as PNG and ends)";

struct Options {
  Graphics::Kind renderer = Graphics::Kind::Desktop;
  int width = 1280;
  int height = 720;
  bool fullScreen = false;
  int quality = 2;
  bool gallery = false;
  std::string picture;
};

Options parse(int count, char** arguments) {
  Options options;
  for (int place = 1; place < count; ++place) {
    const std::string_view name = arguments[place];
    const auto value = [&]() -> std::string {
      if (++place >= count) throw std::invalid_argument(std::string(name) + " needs a value");
      return arguments[place];
    };
    if (name == "--renderer") {
      options.renderer = value() == "gles2" ? Graphics::Kind::Embedded : Graphics::Kind::Desktop;
    } else if (name == "--size") {
      const std::string size = value();
      options.width = std::stoi(size);
      options.height = std::stoi(size.substr(size.find('x') + 1));
    } else if (name == "--fullscreen") {
      options.fullScreen = true;
    } else if (name == "--quality") {
      options.quality = std::stoi(value());
    } else if (name == "--gallery") {
      options.gallery = true;
    } else if (name == "--picture") {
      options.picture = value();
    } else {
      throw std::invalid_argument("nobody knows " + std::string(name) + "\n" + kUsage);
    }
  }
  return options;
}

void play(const Options& options) {
  Window window(options.width, options.height, options.fullScreen);
  Graphics graphics(window, options.renderer);
  openStoredSettings(dataFolder() / "settings.db");
  Run run;
  scenes().setSource(std::make_shared<ContentSceneSource>());
  const Desktop desktop;
  setWindowSize(window.size());
  setQualityLevel(options.quality);
  WorldPicture world(graphics);
  if (options.gallery) openGallery();

  using Moment = std::chrono::steady_clock;
  for (auto last = Moment::now(); !run.isQuitting();) {
    if (window.handleEvents()) graphics.resize(static_cast<int>(windowSize().x), static_cast<int>(windowSize().y));
    const auto now = Moment::now();
    run.frame(std::chrono::duration<double>(now - last).count());
    last = now;
    world.update();
    graphics.draw();
    if (options.picture.empty() || time().realNow() < 1) continue;
    graphics.savePicture(options.picture);
    run.quit();
  }
}

}  // namespace

int main(int count, char** arguments) {
  try {
    play(parse(count, arguments));
  } catch (const std::exception& failure) {
    logError("{}", failure.what());
    return 1;
  }
}
