#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <memory>
#include <thread>

#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/content/content_store.h"
#include "engine/core/run.h"
#include "engine/storage/files.h"
#include "engine/storage/stored_settings.h"
#include "tests/scratch_folder.h"

// A fresh run of the game, with a clock that only the test moves and draws that the test can choose.
class GameTest : public ::testing::Test {
 protected:
  static constexpr double kFrame = 1.0 / 64;  // adds up without rounding
  // A Monday, in America and Australia too.
  static constexpr Clock::WallTime kBeginning =
      std::chrono::sys_days{std::chrono::year{2026} / 5 / 4} + std::chrono::hours{12};

  GameTest() {
    setDataFolder(scratch());
    openStoredSettings({});
    restart();
  }

  // Quits the game and begins the next run, as a player would. What was saved is still there; `meanwhile` may
  // tamper with storedSettings() while no game runs.
  void restart(const std::function<void()>& meanwhile = {}) {
    const auto wall = run_ ? run_->clock.wall() : kBeginning;
    expectSoundContent();
    run_.reset();
    if (meanwhile) meanwhile();
    run_ = std::make_unique<::Run>();
    run_->clock.setWall(wall);
    ContentStore::current().add(written_);
    scenes().setSource(std::make_shared<ContentSceneSource>());
  }

  void TearDown() override { expectSoundContent(); }

  // Puts a copy of a template into the active scene and gives its component.
  template <class T>
  T* place(std::string_view path) {
    Object* stored = loadTemplate(path);
    if (!stored) throw std::runtime_error("there is no template " + std::string(path));
    T* component = instantiate(*stored).findBelow<T>(Inactive::Include);
    if (!component) throw std::runtime_error(std::string(path) + " has no such component");
    return component;
  }

  // Content of the test's own, which lies over the game's: `content("templates/Chest.json", R"({ … })")`.
  void content(const std::string& file, std::string text) { written_->write(file, std::move(text)); }

  void frame() { run_->frame(kFrame); }

  void advance(double seconds) {
    for (const double end = run_->clock.realNow() + seconds; run_->clock.realNow() < end;) frame();
  }

  bool happensWithin(double seconds, const std::function<bool()>& condition) {
    for (double waited = 0; waited < seconds && !condition(); waited += kFrame) frame();
    return condition();
  }

  // The same for what a server or another thread has to do first, which takes real time.
  bool happensMeanwhile(const std::function<bool()>& condition, double secondsOfFrame = kFrame) {
    using std::chrono::steady_clock;
    for (const auto end = steady_clock::now() + kLongestAnswer; !condition() && steady_clock::now() < end;) {
      run_->frame(secondsOfFrame);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return condition();
  }

  // What chance gives next.
  void draws(std::initializer_list<double> results) { run_->dice.script(results); }

  ::Run& run() { return *run_; }
  const std::filesystem::path& scratch() const { return scratch_.path(); }

 private:
  static constexpr std::chrono::seconds kLongestAnswer{20};

  // Whatever content a test loads has to be free of faults; one that means to be wrong takes them out.
  static void expectSoundContent() { EXPECT_EQ(contentFaults(), std::vector<std::string>()); }

  std::shared_ptr<ContentFiles> written_ = std::make_shared<ContentFiles>();
  ScratchFolder scratch_;  // outlives the run, which writes until its end
  std::unique_ptr<::Run> run_;
};
