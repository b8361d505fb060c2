/*
 * Holds each run's air, which `SceneAir` overwrites whole when enabled.
 */
#include "engine/scenery/air.h"

#include "engine/core/per_run.h"

REGISTER(SceneAir)

namespace {

PerRun<Air> currentAir;

}  // namespace

Air& air() {
  return currentAir;
}
