#include "engine/core/clock.h"

Clock::WallTime Clock::wall() const {
  return fixed_ ? wall_ : std::chrono::system_clock::now();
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
