#include "game/core/energy_generator_behaviour.h"

#include "engine/core/scene.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/share_manager.h"

REGISTER(EnergyGeneratorBehaviour)

namespace {

constexpr float timeOneEnergy = 72;
constexpr const char* kCreditedUntilKey = "TimeChangedEnergy";

int sharedTime() {
  return ShareManager::Instance ? ShareManager::Instance->CurrentDateGlobal() : GameManager::CurrentDate();
}

}  // namespace

void EnergyGeneratorBehaviour::onCreate() {
  if (!GameManager::Instance || Instance) {
    setEnabled(false);
    return destroy(this);
  }
  Instance = this;
  keepAcrossScenes(object());
  credit();
  startTicking();
}

void EnergyGeneratorBehaviour::onEnable() {
  if (GameManager::Instance) GameManager::Instance->EnergyChange.add(this, &EnergyGeneratorBehaviour::OnEnergyChanged);
  if (ShareManager::Instance) {
    ShareManager::Instance->OnGlobalTimeChanged.add(this, &EnergyGeneratorBehaviour::CheckEnergy);
  }
}

void EnergyGeneratorBehaviour::onDisable() {
  if (GameManager::Instance) {
    GameManager::Instance->EnergyChange.remove(this, &EnergyGeneratorBehaviour::OnEnergyChanged);
  }
  if (ShareManager::Instance) {
    ShareManager::Instance->OnGlobalTimeChanged.remove(this, &EnergyGeneratorBehaviour::CheckEnergy);
  }
}

void EnergyGeneratorBehaviour::stamp(int now) {
  TimeNextEnergy = now + static_cast<int>(timeOneEnergy);
  PlayerPrefsExtend::SetInt(kCreditedUntilKey, now);
}

float EnergyGeneratorBehaviour::CalculateEnergy() {
  const int now = sharedTime();
  const int creditedUntil = PlayerPrefsExtend::GetInt(kCreditedUntilKey, now);
  stamp(now);
  return static_cast<float>(secondsBetween(creditedUntil, now)) / timeOneEnergy;
}

void EnergyGeneratorBehaviour::credit() {
  const float gain = CalculateEnergy();
  GameManager::Instance->SetEnergy(GameManager::Instance->Energy() + gain);
}

void EnergyGeneratorBehaviour::startTicking() {
  if (!moveRoutine) moveRoutine = start(GenerateEnergy());
}

Routine EnergyGeneratorBehaviour::GenerateEnergy() {
  stamp(sharedTime());
  while (GameManager::Instance->Energy() < GameManager::kFullEnergy) {
    co_await realSeconds(timeOneEnergy);
    credit();
  }
}

void EnergyGeneratorBehaviour::OnEnergyChanged(float energy) {
  if (energy < GameManager::kFullEnergy) startTicking();
}

void EnergyGeneratorBehaviour::CheckEnergy() {
  credit();
  startTicking();
}
