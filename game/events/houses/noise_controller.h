#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/place_saving/saved.h"
#include "game/core/records/noise_wave_data.h"

class Slider;
struct RaidNoiseController_DataSO;

namespace Noise {

// The noise meter of a place that is being raided. Whatever breaks adds to it, and at each of its marks a wave comes to
// look. Once it is full it falls silent for a while; after that it only reaches the second mark.
class NoiseController : public Component, public Saved<RaidNoiseController_DataSO> {
 public:
  static inline PerRun<Ref<NoiseController>> Instance;
  static constexpr int kFullNoise = 100;
  static constexpr int TIME_LOOP_WAVE = 120;  // seconds of silence

  void IncreasedNoiseLevel(int value);
  void ActivateHuntEnemies();  // all of the place turn on the survivor, one after the other
  void SetDefaultwave();

  void onCreate() override { Instance = this; }
  void onStart() override;

  int noiseLevel = 0;
  int maxNoiseLevel = kFullNoise;
  int timeClearNoiseLevel = 0;
  int activatedWaves = 0;
  int configurationWave = 1;
  std::vector<WaveData> defaultConfigurationWaves_old;  // a `NoizeWavesManager` beside it replaces them

  FIELDS(noiseLevel, activatedWaves, defaultConfigurationWaves_old)
  OPERATIONS(IncreasedNoiseLevel, SetDefaultwave)

 protected:
  void write(RaidNoiseController_DataSO& record) const override;
  void read(const RaidNoiseController_DataSO& record) override;

 private:
  void sendWaveIfDue();
  Routine ClearNoise();
  Routine ShowNoise();
  Routine ActivateHuntEnemies_Corot(std::vector<Ref<EnemyMovementController>> enemies);

  bool isClearStart = false;
  RoutineHandle showing_;
};

// Lights a skull on the HUD's bar for each mark that the noise has reached.
class NoiseBarView : public Component {
 public:
  void OnChangedValue(float value);

  void onEnable() override;
  void onDisable() override;

  std::vector<Ref<Object>> skulls;
  Ref<Slider> slider;  // left out: the one beside it

  FIELDS(skulls, slider)
};

}  // namespace Noise
