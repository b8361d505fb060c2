/*
 * Runs timed effects on health, energy and radiation, keyed by the item that caused them, and a
 * slow recovery at home. The Start methods enter an effect, onFrame pays it out through step and
 * changeStat, and finished effects drop out of their map. Save writes health and energy effects as
 * text and Load brings them back. Energy is also paid for the time away, after loading and after a
 * pause, which is why each step notes its date.
 */
#include "game/inventory/survivor/hp_manager.h"

#include <fmt/format.h>

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "engine/storage/stored_settings.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_fields.h"
#include "game/core/scene_files.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/survivor/known_stats.h"

REGISTER(Corvane::Inventory::HPManager)

namespace Corvane::Inventory {

namespace {

constexpr const char* kHealthKey = "HealthRegenerators";
constexpr const char* kEnergyKey = "EnergyRegenerators";
constexpr float kHealthInterval = 1;

struct StoredEffect {
  uint32_t itemID;
  float amount;  // that is still to come
  float increment;
  int date;
};

// Those that still have something to give. Where one can't be read, the whole text is kept aside.
std::vector<StoredEffect> storedEffects(std::string_view key, std::string_view nameOfAmount) {
  std::vector<StoredEffect> effects;
  const std::string text = PlayerPrefsExtend::GetString(key);
  if (text.empty()) return effects;
  for (const StoredFields& record : storedRecords(text)) {
    const auto id = record.number<int>("ID");
    const auto amount = record.number<float>(nameOfAmount), increment = record.number<float>("increment");
    // A broken record is passed over, and the readable ones around it still load. Health records
    // have no date, so theirs becomes 0, which Load does not use.
    if (!id || *id < 0 || !amount || !increment) {
      storedSettings().keepAside(key, "an effect lacks its item or its amounts");
    } else if (*amount > 0 && *increment > 0) {
      effects.push_back({static_cast<uint32_t>(*id), *amount, *increment, record.number<int>("dat").value_or(0)});
    }
  }
  return effects;
}

}  // namespace

void HPManager::onCreate() {
  if (!Instance) Instance = this;
}

void HPManager::onStart() {
  // Loading comes before Save is hooked to the writing of the game, so stored effects are in the
  // maps before they can be written again.
  Load();
  SavedGame::Writing.add(this, &HPManager::Save);
  scenes().activeChanged.add(this, [this](Scene*, Scene*) { recoverAtHome(); });
  if (IStat* stat = KnownStats::zaderadePerk_HomeHealthRecovery.live())
    stat->OnValueChanged.add(this, &HPManager::HomeHealthRecovery);
  if (IStat* stat = KnownStats::endurancePerk_MaximumHitpointsIncrease.live())
    stat->OnValueChanged.add(this, &HPManager::MaximumHitpointsIncrease);
  recoverAtHome();
}

void HPManager::changeStat(const KnownStat& stat, float amount) {
  // The game manager has the energy, and tells everybody else.
  if (GameManager* game = GameManager::Instance; game && &stat == &KnownStats::statEnergy)
    return game->SetEnergy(game->Energy() + amount);
  stat.change(amount);
}

void HPManager::step(Effects& effects, float interval, const KnownStat& stat, bool endless) {
  for (auto effect = effects.begin(); effect != effects.end();) {
    HPData& data = effect->second;
    data.wait -= time().delta();
    bool isOver = false;
    // A long frame pays several steps: with a wait of 1, an interval of 1 and a frame of 2.5
    // seconds, the wait goes to -1.5, -0.5 and 0.5, which makes two steps. Adding the interval
    // instead of resetting the wait keeps the remainder.
    while (data.wait <= 0 && !isOver) {
      data.wait += interval;
      data.dat = GameManager::CurrentDate();
      if (!isHeroDead()) changeStat(stat, data.increment);
      if (!endless) data.HP -= data.increment;
      // A rest that rounds to 0 ends the effect, so a crumb left by float arithmetic does not cost
      // another step. After the hero's death an effect ends at its next step without giving
      // anything; an endless one stays but gives nothing.
      isOver = !endless && (halfToEven(data.HP) < 1 || isHeroDead());
    }
    effect = isOver ? effects.erase(effect) : std::next(effect);
  }
}

void HPManager::onFrame() {
  step(healthRegenerator, kHealthInterval, KnownStats::statHP);
  step(energyRegenerator, CHANGE_INTERVAL, KnownStats::statEnergy);
  step(radiationRegenerator, kHealthInterval, KnownStats::statRadiation, true);

  if (homeRecovery_ <= 0 || isHeroDead()) return;
  homeWait_ -= time().delta();
  if (homeWait_ > 0) return;
  // A recovery of 6 with a multiplier of 1 gives one point every 10 seconds. The multiplier is
  // read here, so a change of it shows only after the current wait.
  homeWait_ += kSecondsInMinute / (homeRecovery_ * sittingMultiplier);
  changeStat(KnownStats::statHP, 1);
}

void HPManager::StartHealthRegenerator(uint32_t itemID, float health, float duration) {
  // The same item can't stack or restart its effect while it runs, and a duration of 0 would
  // divide by zero below.
  if (health == 0 || duration == 0 || EnableHealthRegenerator(itemID)) return;
  healthRegenerator[itemID] = {health, health / duration * kHealthInterval, kHealthInterval,
                               GameManager::CurrentDate()};
}

void HPManager::StartEnergyRegenerator(uint32_t itemID, float energy, float duration) {
  if (energy == 0 || duration == 0 || EnableEnergyRegenerator(itemID)) return;
  // The total is spread over the steps: 40 energy in 120 seconds with an interval of 30 gives 10
  // at each step.
  energyRegenerator[itemID] = {energy, energy / duration * CHANGE_INTERVAL, CHANGE_INTERVAL,
                               GameManager::CurrentDate()};
}

void HPManager::StartRadiationRegenerator(uint32_t itemID, float recoveryPerSecond) {
  if (recoveryPerSecond == 0 || EnableRadiationRegenerator(itemID)) return;
  // Nothing is counted down here, so the amount stays 0 and the effect runs until
  // StopRadiationRegenerator.
  radiationRegenerator[itemID] = {0, recoveryPerSecond, kHealthInterval, 0};
}

void HPManager::UpdateEnergyRegenerator(uint32_t itemID, float energy, float increment, int dat) {
  energyRegenerator.erase(itemID);
  const int elapsed = secondsBetween(dat, currentDate());
  // A date that lies in the future ends the effect without a gain, as it has been erased already.
  if (elapsed < 0) return;
  // With 20 left, steps of 5 every 30 seconds and 60 seconds gone, 5 / 30 * 60 = 10 comes at once
  // and 10 remain. The minimum keeps a long absence from giving more than was left.
  const float gained = std::min(energy, increment / CHANGE_INTERVAL * static_cast<float>(elapsed));
  changeStat(KnownStats::statEnergy, gained);
  if (gained >= energy) return;
  energyRegenerator[itemID] = {energy - gained, increment, CHANGE_INTERVAL, GameManager::CurrentDate()};
}

void HPManager::HomeHealthRecovery(IStat* stat) {
  if (stat) recoverAtHome();
}

void HPManager::recoverAtHome() {
  const bool isAtHome = scenes().active().name() == SceneFiles::kHome;
  homeRecovery_ = isAtHome ? KnownStats::zaderadePerk_HomeHealthRecovery.value() : 0;
  // The wait starts afresh on every change of scene or perk; a recovery of 0 must not reach this
  // division.
  if (homeRecovery_ > 0) homeWait_ = kSecondsInMinute / (homeRecovery_ * sittingMultiplier);
}

void HPManager::MaximumHitpointsIncrease(IStat* stat) {
  IStat* health = KnownStats::statHP.live();
  // The perk adds to a base of 100, so 25 makes a maximum of 125.
  if (stat && health) health->SetMaxValueRaw(static_cast<float>(halfToEven(stat->currentValue()) + 100), false, true);
}

// What runs is written down; what has run out leaves no trace.
void HPManager::saveEffects(std::string_view key, std::string_view amount, const Effects& effects) const {
  std::string text;
  for (const auto& [id, data] : effects) {
    text += fmt::format("{}ID={}&{}={}&increment={}", text.empty() ? "" : ";", id, amount, toText(data.HP),
                        toText(data.increment));
    // Only energy needs the date, because health does not go on while the game is closed.
    if (key == kEnergyKey) text += "&dat=" + toText(data.dat);
  }
  if (text.empty()) {
    PlayerPrefsExtend::DeleteKey(key);
  } else {
    PlayerPrefsExtend::SetString(key, text);
  }
}

void HPManager::Save() {
  // Before Load the maps are empty, and saving them would delete the stored effects.
  if (!objectWasLoader) return;
  saveEffects(kHealthKey, "HP", healthRegenerator);
  saveEffects(kEnergyKey, "energy", energyRegenerator);
}

void HPManager::Load() {
  for (const StoredEffect& effect : storedEffects(kHealthKey, "HP")) {
    const auto* medicine =
        dynamic_cast<const ConsumableInventoryItem*>(ItemManager::database()->item(int64_t{effect.itemID}));
    // Only a known consumable can forbid its effect to go on; an item that is not found, or is of
    // another kind, resumes.
    if (medicine && !medicine->isEffectKept) continue;
    healthRegenerator[effect.itemID] = {effect.amount, effect.increment, kHealthInterval, GameManager::CurrentDate()};
  }
  for (const StoredEffect& effect : storedEffects(kEnergyKey, "energy"))
    UpdateEnergyRegenerator(effect.itemID, effect.amount, effect.increment, effect.date);
  objectWasLoader = true;
}

void HPManager::onPause(bool paused) {
  if (paused) return;
  // A copy is walked, because UpdateEnergyRegenerator erases and inserts in the map itself.
  const Effects running = energyRegenerator;
  for (const auto& [id, data] : running) UpdateEnergyRegenerator(id, data.HP, data.increment, data.dat);
}

}  // namespace Corvane::Inventory
