/*
 * Works out which waves answer a raid's noise for one faction and tier. GetWaves finds the
 * faction's record, goes through the four groups of kWaves in order of rising noise, draws one
 * wave for an entry of the tier, and has GetWaveData roll how many of each kind come.
 */
#include "game/locations/spawners/noize_waves_manager.h"

#include "engine/core/run.h"
#include "game/characters/enemies/enemy_movement_controller.h"

REGISTER(WaveEnemiesData)
REGISTER(NoizeWavesManager)

namespace {

// Each wave, and the noise that calls it.
constexpr std::pair<std::vector<WavesOnTier> AllWavesAreFaction::*, int> kWaves[] = {
    {&AllWavesAreFaction::FirstWave, 23},
    {&AllWavesAreFaction::secondFirstWave, 49},
    {&AllWavesAreFaction::thirdWave, 73},
    {&AllWavesAreFaction::fourthWave, 100}};

}  // namespace

std::vector<WaveEnemyInfo> WaveEnemiesData::GetWaveData() const {
  std::vector<WaveEnemyInfo> drawn;
  for (const EnemiesData& kind : Enemies) drawn.push_back({dice().whole(kind.minCount, kind.maxCount), kind.enemy});
  return drawn;
}

std::vector<Noise::WaveData> NoizeWavesManager::GetWaves(RaidFactions currentFaction, Tier tier) const {
  const auto faction = std::ranges::find(Waves, currentFaction, &AllWavesAreFaction::RaidFaction);
  if (faction == Waves.end()) return {};

  std::vector<Noise::WaveData> waves;
  for (const auto& [group, noise] : kWaves) {
    for (const WavesOnTier& choice : (*faction).*group) {
      // The dice are rolled only for an entry of the asked tier. A null draw is skipped, so if
      // secondFirstWave has no entry for the tier, nothing starts at noise 49 and the other groups
      // still count.
      const WaveEnemiesData* drawn = choice.Tier == tier ? dice().pick(choice.waves).get() : nullptr;
      if (!drawn) continue;
      Noise::WaveData& wave = waves.emplace_back();
      wave.startOnNoise = noise;
      for (const WaveEnemyInfo& kind : drawn->GetWaveData()) wave.enemies.push_back({kind.count, kind.enemy});
    }
  }
  return waves;
}
