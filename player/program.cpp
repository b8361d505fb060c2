#include "player/program.h"

#include <chrono>
#include <ctime>
#include <filesystem>
#include <random>
#include <thread>

#include "engine/content/content_scenes.h"
#include "engine/platform/device.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "player/choose_renderer.h"
#include "player/gallery.h"

namespace {

constexpr const char* kFirstScene = "Init";
constexpr double kMeasuredFrame = 1.0 / 30;
constexpr int kUsualRate = 60;
// Smooth edges cost a software renderer up to 3 ms. They come when that and more has been left of each picture, and go
// when nothing is left; then it takes a while until they are tried again.
constexpr int kPicturesBetweenLooks = 120;
constexpr double kEnoughForSmoothEdges = 0.006, kTooLittle = 0.001;
constexpr int kLooksToWait = 30;
constexpr auto kHiddenPause = std::chrono::milliseconds(50);

double processorTime(clockid_t whose) {
  timespec passed{};
  clock_gettime(whose, &passed);
  return 1e3 * static_cast<double>(passed.tv_sec) + 1e-6 * static_cast<double>(passed.tv_nsec);
}

}  // namespace

Program::Program(const Options& options)
    : window_(options.width, options.height, options.fullScreen),
      graphics_(window_, rendererThatWorks(options.embedded ? Graphics::Kind::Embedded : Graphics::Kind::Desktop),
                options.samples),
      quality_(options.quality),
      isTour_(!options.tour.empty()),
      alwaysSmooths_(options.smoothEdges) {
  graphics_.setSmoothEdges(alwaysSmooths_);
  restart();
  if (options.crowd > 0) {
    openCrowd(options.crowd);
  } else if (!options.gallery.empty()) {
    openGallery(options.gallery);
  } else if (options.opensScene && (options.tour.empty() || !options.scene.empty())) {
    scenes().load(options.scene.empty() ? kFirstScene : options.scene);
  }
}

void Program::restart() {
  game_.reset();
  game_ = std::make_unique<Game>(graphics_);
  // A tour meets the same luck every time; a player must not.
  if (!isTour_) dice() = Random(std::random_device()());
  setWindowSize(window_.size());
  setQualityLevel(quality_);
  device().power = quality_;
  scenes().setSource(std::make_shared<ContentSceneSource>());
}

void Program::play(std::optional<double> seconds) {
  using Moment = std::chrono::steady_clock;
  for (auto last = Moment::now(); !isOver() && !(seconds && time().realNow() >= *seconds);) {
    const auto now = Moment::now();
    if (window_.isHidden()) {
      // In the background nothing moves; the game catches up from the clock when it is back.
      window_.handleEvents();
      std::this_thread::sleep_for(kHiddenPause);
    } else {
      frame(std::chrono::duration<double>(now - last).count());
      const int rate = targetFrameRate() > 0 ? targetFrameRate() : kUsualRate;
      const auto next = now + std::chrono::microseconds(1000000 / rate);
      if (Moment::now() < next) graphics_.show();
      spendSpareTime(std::chrono::duration<double>(next - Moment::now()).count());
      std::this_thread::sleep_until(next);
    }
    last = now;
  }
}

Program::Pace Program::measure(double seconds, bool draws) {
  using Moment = std::chrono::steady_clock;
  // The first frames put everything into the memory of the renderer.
  for (int frames = 0; frames < 20; ++frames) frame(kMeasuredFrame, draws);
  const auto start = Moment::now();
  const double own = processorTime(CLOCK_THREAD_CPUTIME_ID), all = processorTime(CLOCK_PROCESS_CPUTIME_ID);
  int frames = 0;
  for (; frames * kMeasuredFrame < seconds; ++frames) frame(kMeasuredFrame, draws);
  const double passed = std::chrono::duration<double>(Moment::now() - start).count();
  return {draws ? frames / passed : frames * kMeasuredFrame / passed,
          (processorTime(CLOCK_THREAD_CPUTIME_ID) - own) / frames,
          (processorTime(CLOCK_PROCESS_CPUTIME_ID) - all) / frames};
}

void Program::frame(double seconds, bool draws) {
  const bool isResized = window_.handleEvents();
  if (isResized) graphics_.resize(static_cast<int>(windowSize().x), static_cast<int>(windowSize().y));
  game_->run.frame(seconds);
  // The renderer takes on a new size only with a picture, and that one is spoilt.
  if ((draws || isResized) && !window_.isHidden()) draw();
}

void Program::spendSpareTime(double spare) {
  if (alwaysSmooths_) return;
  spareTime_ += spare;
  if (++picturesSince_ < kPicturesBetweenLooks) return;
  const double left = std::exchange(spareTime_, 0) / std::exchange(picturesSince_, 0);
  if (qualityLevel() == 0) return graphics_.setSmoothEdges(false);
  if (!graphics_.isSoftware()) return graphics_.setSmoothEdges(true);
  if (looksToWait_ > 0) {
    --looksToWait_;
  } else if (left > kEnoughForSmoothEdges) {
    graphics_.setSmoothEdges(true);
  } else if (left < kTooLittle) {
    graphics_.setSmoothEdges(false);
    looksToWait_ = kLooksToWait;
  }
}

void Program::resize(int width, int height) {
  window_.resize(width, height);
}

void Program::draw() {
  game_->world.update();
  unsigned version = 0;
  const DrawList& widgets = drawWidgets(&version);
  game_->widgets.show(widgets, version);
  graphics_.draw();
}

void Program::savePicture(const std::string& file) {
  const auto folder = std::filesystem::path(file).parent_path();
  if (!folder.empty()) std::filesystem::create_directories(folder);
  // Twice, since what a camera shows in a widget is drawn only with every second picture.
  draw();
  draw();
  graphics_.savePicture(file);
}
