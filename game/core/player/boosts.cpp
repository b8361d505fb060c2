/*
 * Runs the timed boosts from one table, which links each kind to its preference key and its stats,
 * and one list, which holds their state. `readAll` has to come before `restartAll`, which measures
 * the time left from the ends in memory. When an item is used, `prepareFor` sets its time aside,
 * and `statChanged` begins the boost once the stat has risen. `countAllDown` then ends it.
 */
#include "game/core/player/boosts.h"

#include <array>
#include <string>

#include "game/core/game_clock.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/survivor/known_stats.h"

using Framework::Inventory::statValue;

namespace {

constexpr int kLongestBoost = kSecondsInHour;

// The key alone stores the strength; with "Date" and "Icon" added it stores the end and the item.
// Changing a key loses what was saved under it.
struct Row {
  const char* key;
  KnownStat strength;
  KnownStat duration;
};

// In the order of `Boost::Kind`.
constexpr Row kRows[] = {
    {"ResistanceDamage", KnownStats::statDamageResistanceAmplification,
     KnownStats::statDamageResistanceAmplificationDuration},
    {"DamageColdWeapons", KnownStats::statMeleeWeaponDamageAmplification,
     KnownStats::statMeleeWeaponDamageAmplificationDuration},
    {"InvisibleGenom", KnownStats::statInvisibleGenom, KnownStats::statInvisibleGenomDuration},
    {"HealthRegenerator", KnownStats::statHealthRegenerator, KnownStats::statHealthRegeneratorDuration},
    {"SpeedAccelerator", KnownStats::statSpeedAccelerator, KnownStats::statSpeedAcceleratorDuration},
    {"UnarmedDamage", KnownStats::statUnarmedDamageAmplification, KnownStats::statUnarmedDamageAmplificationDuration},
    {"EnergyRecovery", KnownStats::statEnergyRecovery, KnownStats::statEnergyRecoveryDuration}};

struct List {
  List() {
    // A boost's place in the list equals its kind; `Boost::of` and the lookups in `kRows` rely on
    // that.
    for (std::size_t kind = 0; kind < boosts.size(); ++kind) boosts[kind].kind = static_cast<Boost::Kind>(kind);
  }

  std::array<Boost, std::size(kRows)> boosts;
};

PerRun<List> list;

std::string keyOf(Boost::Kind kind, const char* ending) {
  return std::string(kRows[kind].key) + ending;
}

}  // namespace

std::span<Boost> Boost::all() {
  return list.boosts;
}

const KnownStat& Boost::stat() const {
  return kRows[kind].strength;
}

void Boost::readAll() {
  for (Boost& boost : all()) {
    boost.strength = PlayerPrefsExtend::GetFloat(keyOf(boost.kind, ""), 0);
    boost.end = PlayerPrefsExtend::GetInt(keyOf(boost.kind, "Date"), 0);
    boost.icon = PlayerPrefsExtend::GetInt(keyOf(boost.kind, "Icon"), -1);
  }
}

void Boost::saveStrength(float value) {
  PlayerPrefsExtend::SetFloat(keyOf(kind, ""), strength = value);
}

void Boost::saveEnd(int date) {
  PlayerPrefsExtend::SetInt(keyOf(kind, "Date"), end = date);
}

void Boost::saveIcon(int itemID) {
  PlayerPrefsExtend::SetInt(keyOf(kind, "Icon"), icon = itemID);
}

void Boost::restartAll() {
  for (Boost& boost : all()) {
    const int left = secondsBetween(currentDate(), boost.end);
    boost.secondsLeft = static_cast<float>(left);
    // Set before the check, because `forget` has to be able to switch it off again.
    boost.runs = true;
    // An end that lies farther ahead was written by a clock that has been set back since.
    if (left < 1 || left > kLongestBoost) boost.forget();
  }
  // Comes after the loop, so that a boost just forgotten puts its strength of 0 into the stat too.
  showAllInStats();
}

void Boost::countAllDown(float seconds) {
  for (Boost& boost : all()) {
    if (!boost.runs || !boost.isCountedHere()) continue;
    boost.secondsLeft -= seconds;
    // Behind an open window the game nearly stands still; the calendar does not.
    if (boost.secondsLeft <= 0 || boost.end < currentDate()) boost.stop();
  }
}

void Boost::showAllInStats() {
  for (const Boost& boost : all()) {
    if (boost.isCountedHere()) boost.stat().set(boost.strength, true);
  }
}

// One boost that the item would strengthen is enough, and an item that offers none counted here
// can be used as well. With a strength of 20 running, an item offering 20 is refused and one
// offering 25 is accepted.
bool Boost::canUse(const Item& item) {
  bool boosts = false;
  for (const Boost& boost : all()) {
    const float offered = statValue(item.stats, boost.stat());
    if (!boost.isCountedHere() || offered <= 0) continue;
    if (boost.strength < offered) return true;
    boosts = true;
  }
  return !boosts;
}

void Boost::prepareFor(const Item& item) {
  for (Boost& boost : all()) {
    const float offered = statValue(item.stats, boost.stat());
    if (!boost.isCountedHere() || boost.strength >= offered) continue;
    boost.saveIcon(static_cast<int>(item.ID()));
    // A running boost takes the new strength at once. Otherwise only the time is set, and the
    // strength stays 0, which `statChanged` needs to begin the boost.
    if (boost.strength > 0) {
      boost.saveStrength(offered);
      Began(boost.kind);
    } else if (boost.secondsLeft <= 0) {
      boost.secondsLeft = statValue(item.stats, kRows[boost.kind].duration);
    }
  }
}

void Boost::statChanged() {
  const float value = stat().value();
  // A boost already in force isn't begun again, so its end stays.
  if (!isCountedHere() || strength > 0 || value <= 0) return;
  saveStrength(value);
  saveEnd(currentDate() + static_cast<int>(secondsLeft));
  kRows[kind].duration.set(0, false);
  runs = true;
  Began(kind);
}

void Boost::stop() {
  // `forget` leaves the stat alone, so it is cleared here.
  stat().set(0, true);
  forget();
}

void Boost::forget() {
  runs = false;
  secondsLeft = 0;
  // These also overwrite the preferences, or the ended boost would come back at the next
  // `readAll`.
  saveStrength(0);
  saveEnd(0);
  saveIcon(-1);
}
