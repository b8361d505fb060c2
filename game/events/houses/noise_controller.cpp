/*
 * Turns the noise of a raid into waves of enemies and into a bar on the HUD. Noise enters through
 * IncreasedNoiseLevel, which hands at most one due wave to the spawner, sweeps the bar to the new
 * level and, once the level is full, starts a timed silence that sets level and wave count back to
 * zero. Both numbers are saved with the place. The skulls follow the slider's value and not the
 * level itself, so they light up while the bar is still moving.
 */
#include "game/events/houses/noise_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/saved_record.h"
#include "game/events/houses/raid_enemy_spawner.h"
#include "game/events/houses/raid_house.h"
#include "game/locations/spawners/noize_waves_manager.h"
#include "game/ui/hud/status.h"
#include "game/world/scene_effects.h"

REGISTER(Noise::NoiseController)
REGISTER(Noise::NoiseBarView)

namespace Noise {

namespace {

constexpr int kStepsOfBar = 20;
constexpr double kSecondsPerStepOfBar = 0.1;
constexpr double kSecondsBarStays = 1;
constexpr int kLeastSecondsToNextHunter = 5, kMostSecondsToNextHunter = 14;

}  // namespace

void NoiseController::onStart() {
  joinLocation();
  const auto* tables = object().find<NoizeWavesManager>();
  if (!tables || !RaidHouse::Instance) return;
  defaultConfigurationWaves_old = tables->GetWaves(RaidHouse::Instance->CurrentFaction(), tierOfLevel(survivorLevel()));
}

void NoiseController::SetDefaultwave() {
  const auto* tables = object().find<NoizeWavesManager>();
  if (tables) defaultConfigurationWaves_old = tables->GetWaves(RaidFactions::AGR, Tier::T3);
}

void NoiseController::IncreasedNoiseLevel(int value) {
  const std::vector<WaveData>& waves = defaultConfigurationWaves_old;
  // Equal marks are refused like falling ones: 20, 20 stops here, 20, 50 passes. A refused call
  // changes and saves nothing.
  if (std::ranges::adjacent_find(waves, std::greater_equal(), &WaveData::startOnNoise) != waves.end()) {
    return logInfo("Wave`s level noise must be increasing");
  }
  if (noiseLevel < maxNoiseLevel) {
    noiseLevel = clamp(noiseLevel + value, 0, maxNoiseLevel);
    sendWaveIfDue();
    showing_.stop();
    showing_ = start(ShowNoise());
  }
  // Stands outside the branch above so that a level loaded as already full still gets its silence
  // at the next call; the flag keeps a second one from starting meanwhile.
  if (noiseLevel >= maxNoiseLevel && !isClearStart) {
    // With a second mark of 60 the new limit is 61, just enough to reach it.
    if (waves.size() > 1) maxNoiseLevel = waves[1].startOnNoise + 1;
    start(ClearNoise());
  }
  Save();
}

void NoiseController::sendWaveIfDue() {
  if (activatedWaves >= std::ssize(defaultConfigurationWaves_old)) return;
  const WaveData& wave = defaultConfigurationWaves_old[static_cast<std::size_t>(activatedWaves)];
  if (noiseLevel < wave.startOnNoise) return;
  // One call sends one wave: a jump from 0 to 70 over marks 30 and 60 sends the first, and the
  // second waits for the next call.
  ++activatedWaves;
  auto* spawner = findFirst<RaidEnemySpawnerBehaviour>();
  if (!spawner) return;
  for (const auto& [amount, enemy] : wave.enemies) {
    for (int sent = 0; enemy && sent < amount; ++sent) spawner->AddEnemyToSpawn(*enemy);
  }
}

Routine NoiseController::ClearNoise() {
  isClearStart = true;
  timeClearNoiseLevel = currentDate() + TIME_LOOP_WAVE;
  co_await seconds(TIME_LOOP_WAVE);
  noiseLevel = activatedWaves = 0;
  isClearStart = false;
  Save();
}

Routine NoiseController::ShowNoise() {
  while (!Status::Instance) co_await seconds(kSecondsPerStepOfBar);
  const Ref<Slider> bar = Status::Instance->NoiseBar;
  if (!bar) co_return;
  // The sweep starts from what the bar shows now, since the one before may have been stopped
  // halfway. A level of 45 ends at 0.45.
  const float begin = bar->value(), end = static_cast<float>(noiseLevel) / kFullNoise;
  setShown(bar.get(), true);
  for (int step = 1; step <= kStepsOfBar && bar; ++step) {
    bar->setValue(mix(begin, end, static_cast<float>(step) / kStepsOfBar));
    co_await seconds(kSecondsPerStepOfBar);
  }
  co_await seconds(kSecondsBarStays);
  setShown(bar.get(), false);
}

void NoiseController::ActivateHuntEnemies() {
  const auto all = findEvery<EnemyMovementController>();
  start(ActivateHuntEnemies_Corot({all.begin(), all.end()}));
}

Routine NoiseController::ActivateHuntEnemies_Corot(std::vector<Ref<EnemyMovementController>> enemies) {
  for (;;) {
    // The one picked last drops out here because he hunts now, so the loop ends once nobody is
    // left to turn.
    std::erase_if(enemies, [](const auto& enemy) { return !enemy || enemy->isHunting || enemy->IsDead(); });
    if (enemies.empty()) co_return;
    dice().pick(enemies)->isHunting = true;
    co_await seconds(dice().whole(kLeastSecondsToNextHunter, kMostSecondsToNextHunter));
  }
}

void NoiseController::write(RaidNoiseController_DataSO& record) const {
  record.noise = noiseLevel;
  record.countActivatedWaves = activatedWaves;
}

void NoiseController::read(const RaidNoiseController_DataSO& record) {
  noiseLevel = clamp(record.noise, 0, kFullNoise);
  // A negative count would become a huge index in sendWaveIfDue.
  activatedWaves = std::max(record.countActivatedWaves, 0);
}

void NoiseBarView::onEnable() {
  if (!slider) slider = object().find<Slider>();
  if (slider) slider->changed.add(this, &NoiseBarView::OnChangedValue);
}

void NoiseBarView::onDisable() {
  if (slider) slider->changed.remove(this);
}

void NoiseBarView::OnChangedValue(float value) {
  if (!NoiseController::Instance) return;
  const std::vector<WaveData>& waves = NoiseController::Instance->defaultConfigurationWaves_old;
  // Rounded up, so that a value a hair under a mark still lights it: 0.295 gives 30.
  const int noise = static_cast<int>(std::ceil(value * NoiseController::kFullNoise));
  for (std::size_t wave = 0; wave < std::min(waves.size(), skulls.size()); ++wave) {
    setShown(skulls[wave].get(), noise >= waves[wave].startOnNoise);
  }
}

}  // namespace Noise
