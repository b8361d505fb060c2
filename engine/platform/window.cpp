/*
 * Keeps the window's size, quality and frame rate for each run.
 */
#include "engine/platform/window.h"

#include "engine/core/per_run.h"

namespace {

constexpr int kHighestQuality = 2;

struct Display {
  Vector2 size{1280, 720};
  int quality = kHighestQuality;
  int frameRate = 0;
};
PerRun<Display> display;

}  // namespace

Vector2 windowSize() {
  return display.size;
}

void setWindowSize(Vector2 pixels) {
  // Ignoring sizes below one pixel also keeps `Camera::halfViewSize` from dividing by a height of
  // zero.
  if (pixels.x >= 1 && pixels.y >= 1) display.size = pixels;
}

int qualityLevel() {
  return display.quality;
}

void setQualityLevel(int level) {
  // 5 becomes 2, and -1 becomes 0.
  display.quality = clamp(level, 0, kHighestQuality);
}

int targetFrameRate() {
  return display.frameRate;
}

void setTargetFrameRate(int frames) {
  display.frameRate = frames;
}
