#pragma once

#include <gtest/gtest.h>

#include <memory>

#include "engine/core/run.h"

// A fresh run of the game, with a clock that only the test moves and draws that the test can choose.
class GameTest : public ::testing::Test {
 protected:
  static constexpr double kFrame = 1.0 / 64;  // adds up without rounding

  GameTest() { restart(); }

  // Quits the game and begins the next run, as a player would.
  void restart() {
    const auto wall =
        run_ ? run_->clock.wall() : Clock::WallTime(std::chrono::sys_days{std::chrono::year{2026} / 5 / 4});
    run_.reset();
    run_ = std::make_unique<::Run>();
    run_->clock.setWall(wall);
  }

  void frame() { run_->frame(kFrame); }

  void advance(double seconds) {
    for (const double end = run_->clock.realNow() + seconds; run_->clock.realNow() < end;) frame();
  }

  // What chance gives next.
  void draws(std::initializer_list<double> results) { run_->dice.script(results); }

  ::Run& run() { return *run_; }

 private:
  std::unique_ptr<::Run> run_;
};
