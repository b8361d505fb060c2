/*
 * Turns time that has passed on the shared clock into energy. A saved stamp tells up to when it
 * has been credited; each credit measures from there to now, moves the stamp and adds the gain to
 * the game manager's energy. This happens at creation, when the global time changes, and in a
 * routine that runs while the energy is below full.
 */
#include "game/core/energy_generator_behaviour.h"

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "game/building/model/building_model.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/scene_files.h"
#include "game/core/share_manager.h"

REGISTER(EnergyGeneratorBehaviour)

namespace {

constexpr float timeOneEnergy = 72;
constexpr double kSecondsBetweenLooks = 1;
// The best thing to rest on comes first.
constexpr std::pair<const char*, int> kRestingPlaces[] = {{"Bed", 20}, {"Sofa", 10}};
constexpr const char* kCreditedUntilKey = "TimeChangedEnergy";

int sharedTime() {
  return ShareManager::Instance ? ShareManager::Instance->CurrentDateGlobal() : GameManager::CurrentDate();
}

}  // namespace

void EnergyGeneratorBehaviour::onCreate() {
  // Needs the game manager to exist already, since credit() uses it unchecked.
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
  // Read before stamp() overwrites it. Without a saved value it is now, so the first call gains
  // nothing; 180 seconds gain 2.5. A clock that went back gains 0, but still moves the stamp.
  const int creditedUntil = PlayerPrefsExtend::GetInt(kCreditedUntilKey, now);
  stamp(now);
  return static_cast<float>(std::max(secondsBetween(creditedUntil, now), 0)) / timeOneEnergy;
}

// The first piece found decides and nothing is added up: a bed and a sofa give 20, not 30.
int EnergyGeneratorBehaviour::restBonus() {
  const BuildingModel* home = GameManager::Instance->BuildingDataModel.get();
  if (!home || scenes().active().name() != SceneFiles::kHome) return 0;
  for (const auto& [furniture, percent] : kRestingPlaces) {
    if (home->GetBuiltFurnitureCount(furniture) > 0) return percent;
  }
  return 0;
}

void EnergyGeneratorBehaviour::credit() {
  // The bonus of this moment counts for the whole span: 180 seconds with a bed at home give 2.5 *
  // 1.2 = 3.
  const float gain = CalculateEnergy() * (1 + static_cast<float>(restBonus()) / 100);
  GameManager::Instance->SetEnergy(GameManager::Instance->Energy() + gain);
}

void EnergyGeneratorBehaviour::startTicking() {
  if (!moveRoutine) moveRoutine = start(GenerateEnergy());
}

Routine EnergyGeneratorBehaviour::GenerateEnergy() {
  // Time spent at full energy is dropped here, not credited. Callers that want the time before it
  // counted call credit() first, as onCreate and CheckEnergy do.
  stamp(sharedTime());
  while (GameManager::Instance->Energy() < GameManager::kFullEnergy) {
    // A device that has slept gives him what has grown as soon as it wakes.
    const double due = time().realNow() + timeOneEnergy;
    while (time().realNow() < due && sharedTime() < TimeNextEnergy) co_await realSeconds(kSecondsBetweenLooks);
    // Pays for the time that really passed, so a late look loses nothing, and sets TimeNextEnergy
    // for the next round.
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
