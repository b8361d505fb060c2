/*
 * Moves game and real time on with each `advance`, and tells calendar time from the system, from a
 * fixed start or from the time since boot.
 */
#include "engine/core/clock.h"

#include <ctime>

Clock::WallTime Clock::wall() const {
  return fixed_ ? wall_ : std::chrono::system_clock::now();
}

Clock::WallTime Clock::trusted() const {
  if (fixed_) return wall_;
  return wallAtStart_ + std::chrono::duration_cast<WallTime::duration>(deviceTime() - deviceTimeAtStart_);
}

void Clock::trust(WallTime now) {
  // These two belong together: `trusted` adds the device time passed since the second to the
  // first.
  wallAtStart_ = now;
  deviceTimeAtStart_ = deviceTime();
}

void Clock::setWall(WallTime fixed) {
  fixed_ = true;
  wall_ = fixed;
}

void Clock::advance(double realSeconds) {
  ++frame_;
  realDelta_ = realSeconds;
  realNow_ += realSeconds;
  delta_ = realSeconds * scale_;
  now_ += delta_;
  if (fixed_) wall_ += std::chrono::duration_cast<WallTime::duration>(std::chrono::duration<double>(realSeconds));
}

std::chrono::nanoseconds Clock::deviceTime() {
  // Unlike CLOCK_MONOTONIC, this one goes on counting during sleep.
  timespec since{};
  clock_gettime(CLOCK_BOOTTIME, &since);
  return std::chrono::seconds(since.tv_sec) + std::chrono::nanoseconds(since.tv_nsec);
}
