/*
 * Keeps the survivor's numbers in memory and in the preferences, and tells the stats, windows and
 * listeners when they change. `readNumbers` has to fill the fields before they are used; after
 * that most setters change the field, the preference and the stat together. Caps, credits, skill
 * points and reanimators have no field here and are read from the preferences at each call.
 * Reaching a level also pays out points, and radiation lowers the ceiling for health.
 */
#include "game/core/player/survivor_numbers.h"

#include <algorithm>
#include <array>

#include "engine/core/calendar.h"
#include "engine/maths/rounding.h"
#include "game/characters/hero/experience_levels.h"
#include "game/core/event_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/global_map/map_events.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/store.h"
#include "game/ui/hud/status.h"

namespace {

constexpr float kEnergyAfterHealing = 50;
constexpr float kFullBar = 100;         // of health, hunger and water
constexpr int kHealthWithoutBag = 100;  // the survivor's health before there is an inventory to say it
constexpr int kLevelsWithOwnPoints = 100;
constexpr int kPointsOfHighLevels = 1;

// Points for blueprints on reaching each level.
const std::array<int, kLevelsWithOwnPoints>& pointsOfLevels() {
  // Built once, at the first call, with the level as index: level 2 gives 3 points, level 3 gives
  // 1, level 0 none.
  static const auto points = [] {
    std::array<int, kLevelsWithOwnPoints> all;
    all.fill(1);
    all[0] = 0;
    for (const int level : {2, 6, 10, 14, 16, 18, 22, 28, 32, 34, 40, 46, 52, 58, 64, 70, 76, 82, 88}) all[level] = 3;
    return all;
  }();
  return points;
}

int storedMoney(std::string_view key) {
  // A negative amount in the preferences reads as 0.
  return std::max(0, PlayerPrefsExtend::GetInt(key));
}

void storeMoney(std::string_view key, int amount) {
  // Stored before the window is told, because `ShowMoney` is given no amount.
  PlayerPrefsExtend::SetInt(key, std::max(0, amount));
  if (InventoryWindow::Instance) InventoryWindow::Instance->ShowMoney();
}

}  // namespace

void SurvivorNumbers::readNumbers() {
  // `SetGold` rather than `SaveGold`: the value has just been read and needn't be written back. A
  // new game starts with 25.
  SetGold(PlayerPrefsExtend::GetFloat("Gold", 25));
  HP_ = PlayerPrefsExtend::GetFloat("HP", kFullBar);
  // A missing or zero level becomes 1, the lowest the survivor can start with.
  LVL_ = std::max(halfToEven(Stored::kLevel.get()), 1);
  Experience_ = halfToEven(PlayerPrefsExtend::GetFloat("Experience"));
  radiation_ = PlayerPrefsExtend::GetFloat("Radiation");
  hunger_ = PlayerPrefsExtend::GetFloat("Hunger", kFullBar);
  water_ = PlayerPrefsExtend::GetFloat("Water", kFullBar);
  points_ = PlayerPrefsExtend::GetInt("Points", 1);
  fuelBoat_ = PlayerPrefsExtend::GetFloat("FuelBoat");
  fuelATV_ = PlayerPrefsExtend::GetFloat("FuelATV");
  SetReputation(PlayerPrefsExtend::GetInt("Reputation"));
  energy_ = PlayerPrefsExtend::GetFloat("CurrentEnergy", kFullEnergy);
  healLegacyEnergy();
}

// Games of old versions can carry a debt of energy that would never be paid back.
void SurvivorNumbers::healLegacyEnergy() {
  // This is the older key "Energy", not the "CurrentEnergy" used now. A missing key counts as
  // full, and a debt is deleted, so the healing happens once.
  if (PlayerPrefsExtend::GetFloat("Energy", kFullEnergy) >= 0) return;
  PlayerPrefsExtend::DeleteKey("Energy");
  SetEnergy(kEnergyAfterHealing);
}

void SurvivorNumbers::SetGold(float gold) {
  gold_ = gold;
  // The event carries no amount, so the field is set first.
  EventManager::TriggerEvent(MapEvents::UPDATE_COIN_ENERGY);
}

void SurvivorNumbers::SaveGold(float gold) {
  SetGold(gold);
  PlayerPrefsExtend::SetFloat("Gold", gold);
  if (InventoryWindow::Instance) InventoryWindow::Instance->SetGold(gold);
  if (Store::Instance) Store::Instance->RefreshGoldText();
}

float SurvivorNumbers::Energy() const {
  // Clamped on reading too, because `readNumbers` takes the stored value as it is.
  return std::clamp(energy_, 0.0f, kFullEnergy);
}

void SurvivorNumbers::SetEnergy(float energy) {
  energy_ = std::clamp(energy, 0.0f, kFullEnergy);
  PlayerPrefsExtend::SetFloat("CurrentEnergy", energy_);
  EnergyChange(energy_);
  KnownStats::statEnergy.set(energy_, false);
}

int SurvivorNumbers::EnergyInt() const {
  // Rounded down, so 49.9 shows as 49 and the full number appears only when the energy is full.
  return roundedDown(Energy());
}

void SurvivorNumbers::SaveHP(float HP, bool fireEvents) {
  // The ceiling is the maximum less radiation: with 100 and 30, a health of 90 is cut to 70. The
  // inner `max` keeps the ceiling from falling below 0 when radiation exceeds the maximum, since
  // `std::clamp` needs its bounds in order.
  HP_ = std::clamp(HP, 0.0f, std::max(0.0f, static_cast<float>(GetMaxEHP())));
  PlayerPrefsExtend::SetFloat("HP", HP_);
  KnownStats::statHP.set(HP_, fireEvents);
}

int SurvivorNumbers::GetMaxHP() const {
  const IStat* health = KnownStats::statHP.live();
  return health ? halfToEven(health->currentMaxValue()) : kHealthWithoutBag;
}

int SurvivorNumbers::GetMaxEHP() const {
  return GetMaxHP() - halfToEven(radiation());
}

int SurvivorNumbers::reanimator() const {
  return PlayerPrefsExtend::GetInt("Reanimator", 1);
}

void SurvivorNumbers::SetReanimator(int reanimator) {
  PlayerPrefsExtend::SetInt("Reanimator", reanimator);
  if (Status::Instance) Status::Instance->SetCountReanimator(reanimator);
}

// Each call pays out the points of the level, even when the level is unchanged, so call it only
// for a level just reached.
void SurvivorNumbers::SaveLVL(float LVL, bool fireEvents) {
  LVL_ = towardZero(LVL);
  Stored::kLevel.set(LVL);
  KnownStats::statLVL.set(LVL, fireEvents);

  const int level = LVL_;
  // Guards the table's index: level 99 is the last with an entry, and from 100 on each level gives
  // `kPointsOfHighLevels`.
  const bool hasOwnPoints = level >= 0 && level < kLevelsWithOwnPoints;
  ChangePoints(hasOwnPoints ? pointsOfLevels()[level] : kPointsOfHighLevels);
  EventManager::TriggerEvent(GameEvents::kLearnableChanged);
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->LevelUp(level);
}

::Tier SurvivorNumbers::Tier() const {
  return tierOfLevel(LVL());
}

void SurvivorNumbers::SaveExperience(float experience, bool fireEvents) {
  Experience_ = towardZero(experience);
  PlayerPrefsExtend::SetFloat("Experience", experience);
  KnownStats::statExperience.set(experience, fireEvents);
  // Without events the number is only stored, and no levels are settled from it.
  if (fireEvents) ExperienceLevels::settle();
}

void SurvivorNumbers::AddExperience(int deltaExp) {
  if (deltaExp < 0) return;
  // Brings the perk's factor up to date first; without a live stat the last factor stays.
  OnZaderadePerk_ExperienceBoost(KnownStats::zaderadePerk_ExperienceBoost.live());
  const int factor = ExperienceIsActive() ? 2 : 1;
  // The doubling and the perk multiply, and the fraction is dropped: 15 points, doubled to 30,
  // with a factor of 1.5 give 45.
  const int gained = towardZero(perk_ExperienceBoost * static_cast<float>(deltaExp * factor));
  SaveExperience(static_cast<float>(Experience() + gained), true);
  if (Status::Instance) Status::Instance->AddExpInfo(gained);
}

DateTime SurvivorNumbers::ExperienceTime() const {
  // Without a record the end lies in the year 2000, long past, so nothing is doubled.
  return readRecord("ExperienceTime", DateTime(2000, 1, 1), valueOf<DateTime>);
}

void SurvivorNumbers::SetExperienceTime(const DateTime& end) {
  PlayerPrefsExtend::SetString("ExperienceTime", toText(end));
}

bool SurvivorNumbers::ExperienceIsActive() const {
  return trustedLocalNow() < ExperienceTime();
}

void SurvivorNumbers::OnZaderadePerk_ExperienceBoost(IStat* stat) {
  if (!stat) return;
  // The stat is a percentage: 25 gives a factor of 1.25, while 0 or less gives 1.
  perk_ExperienceBoost = stat->currentValue() > 0 ? 1 + stat->currentValue() / 100 : 1;
}

void SurvivorNumbers::SaveRadiation(float radiation, bool fireEvents) {
  // Health isn't cut here; the lower ceiling takes effect at the next `SaveHP`.
  radiation_ = radiation;
  PlayerPrefsExtend::SetFloat("Radiation", radiation);
  KnownStats::statRadiation.set(radiation, fireEvents);
  if (InventoryWindow::Instance) InventoryWindow::Instance->SetRadiation(radiation_, false);
}

void SurvivorNumbers::SaveHunger(float hunger, bool fireEvents) {
  hunger_ = hunger;
  PlayerPrefsExtend::SetFloat("Hunger", hunger);
  KnownStats::statHunger.set(hunger, fireEvents);
}

void SurvivorNumbers::SaveWater(float water, bool fireEvents) {
  water_ = water;
  PlayerPrefsExtend::SetFloat("Water", water);
  KnownStats::statWater.set(water, fireEvents);
}

void SurvivorNumbers::recoverFully() {
  // Radiation has to go first, because `SaveHP` takes it off the ceiling: with 30 left and a
  // maximum of 100, health would stop at 70.
  SaveRadiation(0, true);
  SaveHP(static_cast<float>(GetMaxHP()), true);
  SaveHunger(kFullBar, true);
  SaveWater(kFullBar, true);
}

void SurvivorNumbers::ChangeFuel(Transport vehicle, float fuelAddOrSub) {
  // Other vehicles have no tank here, so a change to their fuel is ignored.
  if (vehicle != Transport::Boat && vehicle != Transport::ATV) return;
  // Too much is lost and too little stops at 0: adding 10 to 15 in a tank of 20 leaves 20.
  const float fuel = std::clamp(GetFuel(vehicle) + fuelAddOrSub, 0.0f, GetTank(vehicle));
  (vehicle == Transport::Boat ? fuelBoat_ : fuelATV_) = fuel;
  PlayerPrefsExtend::SetFloat(vehicle == Transport::Boat ? "FuelBoat" : "FuelATV", fuel);
  // Listeners get whole units and aren't told which vehicle it was.
  FuelChange(towardZero(fuel));
}

float SurvivorNumbers::GetFuel(Transport vehicle) const {
  if (vehicle == Transport::Boat) return fuelBoat();
  if (vehicle == Transport::ATV) return fuelATV();
  return 0;
}

float SurvivorNumbers::GetTank(Transport vehicle) const {
  if (vehicle == Transport::Boat) return tankBoat;
  if (vehicle == Transport::ATV) return tankATV;
  return 0;
}

void SurvivorNumbers::ChangePoints(int pointsAddOrSub) {
  points_ = std::max(0, points() + pointsAddOrSub);
  PlayerPrefsExtend::SetInt("Points", points());
  if (!GameAnaliticsManager::Instance) return;
  if (pointsAddOrSub < 1) {
    // The change is zero or negative here, so subtracting it raises the total: -3 adds 3 to the
    // points spent.
    GameAnaliticsManager::SetPointsSpent(GameAnaliticsManager::points_spent() - pointsAddOrSub);
  } else {
    GameAnaliticsManager::SetPointsEarned(GameAnaliticsManager::points_earned() + pointsAddOrSub);
  }
}

int SurvivorNumbers::skill_points() const {
  // Until a number is stored, there is one point for each level above the first, so level 5 gives
  // 4. Once `SetSkillPoints` has stored one, the level no longer counts.
  return PlayerPrefsExtend::GetInt("SkillPoints", LVL() - 1);
}

void SurvivorNumbers::SetSkillPoints(int points) {
  PlayerPrefsExtend::SetInt("SkillPoints", points);
}

void SurvivorNumbers::SetReputation(int reputation) {
  // Debts aren't kept: anything below 0 becomes 0, also when `readNumbers` passes a stored value
  // through here.
  Reputation_ = std::max(0, reputation);
  PlayerPrefsExtend::SetInt("Reputation", Reputation_);
}

int SurvivorNumbers::Cap() const {
  return storedMoney("Cap");
}

void SurvivorNumbers::SetCap(int caps) {
  // Sets the whole amount rather than adding to it; a negative one is stored as 0.
  storeMoney("Cap", caps);
}

int SurvivorNumbers::Credit() const {
  return storedMoney("Credit");
}

void SurvivorNumbers::SetCredit(int credits) {
  storeMoney("Credit", credits);
}

int SurvivorNumbers::ArenaCredit() const {
  return storedMoney("ArenaCredit");
}

void SurvivorNumbers::SetArenaCredit(int credits) {
  storeMoney("ArenaCredit", credits);
}

int SurvivorNumbers::ArenaCredit2() const {
  // Kept under its own key, apart from `ArenaCredit`, so a change to one leaves the other as it
  // was.
  return storedMoney("ArenaCredit2");
}

void SurvivorNumbers::SetArenaCredit2(int credits) {
  storeMoney("ArenaCredit2", credits);
}
