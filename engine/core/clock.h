#pragma once

#include <chrono>
#include <cstdint>

// The clocks of a run. Nothing else reads the time, so a test that moves them moves the whole game.
class Clock {
 public:
  using WallTime = std::chrono::system_clock::time_point;
  static constexpr float kPhysicsStep = 0.02f;

  // Game time: stands still at scale 0. Movement, countdowns and most waits follow it.
  float delta() const { return static_cast<float>(delta_); }
  double now() const { return now_; }
  // The length of a physics step: of the one under way where it is made by hand.
  float physicsDelta() const { return physicsDelta_; }
  void setPhysicsDelta(float seconds) { physicsDelta_ = seconds; }
  float sinceSceneLoad() const { return static_cast<float>(now_ - sceneLoaded_); }

  // Real time since the start of the run: fades, popups during a pause, double taps.
  float realDelta() const { return static_cast<float>(realDelta_); }
  double realNow() const { return realNow_; }

  float scale() const { return scale_; }
  void setScale(float scale) { scale_ = scale < 0 ? 0 : scale; }

  std::int64_t frame() const { return frame_; }

  // The calendar. With a fixed start it moves with the frames alone, as tests want it.
  WallTime wall() const;
  // The same when the run began, and then at the pace of real time: setting the device's clock does not reach it.
  WallTime trusted() const;
  // Whoever knows better than the calendar what time it is says so before the first frame.
  void trust(WallTime now);
  void setWall(WallTime fixed);
  void followSystem() { fixed_ = false; }

  void advance(double realSeconds);
  void markSceneLoaded() { sceneLoaded_ = now_; }

  static std::chrono::nanoseconds deviceTime();  // since the device was switched on, asleep or awake

 private:
  double now_ = 0, delta_ = 0;
  float physicsDelta_ = kPhysicsStep;
  double realNow_ = 0, realDelta_ = 0;
  double sceneLoaded_ = 0;
  float scale_ = 1;
  std::int64_t frame_ = 0;
  bool fixed_ = false;
  WallTime wall_{};
  WallTime wallAtStart_ = std::chrono::system_clock::now();
  std::chrono::nanoseconds deviceTimeAtStart_ = deviceTime();
};

// The clock of the current run.
Clock& time();
