#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Noise {

// The noise meter of a place that is being raided.
class NoiseController : public Component {
 public:
  static inline PerRun<Ref<NoiseController>> Instance;

  virtual void IncreasedNoiseLevel(int value) = 0;
  virtual void ActivateHuntEnemies() = 0;

  int noiseLevel = 0;
  int maxNoiseLevel = 0;
  int timeClearNoiseLevel = 0;
  int activatedWaves = 0;
  int configurationWave = 0;
};

}  // namespace Noise
