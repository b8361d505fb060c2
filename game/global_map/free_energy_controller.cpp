/*
 * Decides whether running is free, from one stored end of the period and two flags. IsEnergyFree
 * goes through the cases in order: a running period, then a Sunday, then a single grant for saved
 * games without the later flag. It writes as it answers, so a question can change what is stored.
 */
#include "game/global_map/free_energy_controller.h"

#include "engine/maths/rounding.h"
#include "game/core/game_clock.h"
#include "game/core/saving/utility_date_time.h"
#include "game/core/share_manager.h"
#include "game/global_map/map_values.h"

using MapValues::kFreeEnergyEnd;

namespace {

constexpr StoredValue<bool> kNewGamePeriod{"FreeEnergyEnabled"};
// Missing in a saved game from before there was free energy.
constexpr StoredValue<bool> kLaterPeriod{"FreeEnergyForOldPlayers"};
constexpr const char* kLastSundayKey = "FreeEnergyLastSunday";
constexpr int kSunday = 0;

DateTime localTime(int now) {
  // The two clocks are read separately, so their difference can miss a whole second by a fraction;
  // rounding mends that.
  const int localOffset = halfUp((localNow() - utcNow()).totalSeconds());
  return DateTime::ofUnixSeconds(int64_t{now} + localOffset);
}

bool beginSunday(int now) {
  const DateTime today = localTime(now).date();
  if (today.dayOfWeek() != kSunday) {
    kFreeEnergyEnd.set(0);
    return false;
  }
  kFreeEnergyEnd.set(static_cast<int>(today.unixSeconds()) + kSecondsInDay - 1);
  kLaterPeriod.set(true);
  // West of Greenwich that end has passed by the evening, and each question begins the same Sunday again.
  const auto last = storedDate(kLastSundayKey);
  // The stored date is compared before the next line overwrites it, so the mark is dropped once
  // for each new Sunday.
  if (!last || last->date() != localNow().date()) MapValues::kFreeEnergyWasTold.remove();
  UtilityDateTime::SetDateTimeToPrefs(kLastSundayKey, localNow());
  return true;
}

}  // namespace

bool FreeEnergyController::IsEnergyFree() {
  const auto* clock = ShareManager::Instance.get();
  if (!clock) return false;
  const int now = clock->CurrentDateGlobal();
  const int end = kFreeEnergyEnd.getOr(now);
  // No period runs longer than a day from now. This shortens an end that lies too far ahead, as
  // after the clock was set back.
  if (end > now + kSecondsInDay) kFreeEnergyEnd.set(now + kSecondsInDay);

  if (now < end && (kNewGamePeriod.get() || kLaterPeriod.get())) return true;
  if (kLaterPeriod.exists()) return beginSunday(now);
  kLaterPeriod.set(true);
  kFreeEnergyEnd.set(now + FreeEnergyTime_GameStart);
  return true;
}

// Whatever end is stored, a Sunday is free until midnight.
int FreeEnergyController::secondsLeft() {
  const int now = currentDate(), left = kFreeEnergyEnd.get() - now;
  const DateTime here = localTime(now);
  // On a Sunday at 20:00 with the stored end gone by, 86400 - 72000 leaves 14400 seconds.
  return left > 0 || here.dayOfWeek() != kSunday ? left : kSecondsInDay - towardZero(here.timeOfDay().totalSeconds());
}

void FreeEnergyController::EnableFreeEnergyForNewPlayers() {
  kNewGamePeriod.set(true);
  kFreeEnergyEnd.set(currentDate() + FreeEnergyTime_GameStart);
  // False, but stored: its mere existence keeps a new game from also getting the grant for older
  // saves.
  kLaterPeriod.set(false);
}

void FreeEnergyController::endPeriod() {
  kNewGamePeriod.set(false);
  kFreeEnergyEnd.remove();
}
