#pragma once

#include <vector>

#include "engine/core/reflection.h"

class EnemyMovementController;

namespace Noise {

struct EnemyData {
  int amount = 0;
  Ref<EnemyMovementController> enemy;  // of a template

  FIELDS(amount, enemy)
};

// Those who come once a raid has made enough noise.
struct WaveData {
  int startOnNoise = 0;  // 0 to 100
  std::vector<EnemyData> enemies;

  FIELDS(startOnNoise, enemies)
};

}  // namespace Noise
