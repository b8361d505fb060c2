/*
 * Tells the time from a stored pair: a calendar date and the seconds since boot that belonged to
 * it. While the same boot goes on, only the seconds that have passed are added, and the calendar
 * isn't asked. After another boot, or with nothing stored, the calendar is taken.
 */
#include "game/core/machine_clock.h"

#include "engine/storage/files.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/core/game_clock.h"
#include "game/core/saving/player_prefs_extend.h"

namespace {

constexpr const char* kBootFile = "/proc/sys/kernel/random/boot_id";

// "<boot>;<seconds since then>;<seconds since 1970>"
std::optional<MachineMoment> storedMoment() {
  const auto parts = split(storedSettings().getText(PlayerPrefsExtend::kMachineClockKey), ";");
  // Without three parts, or with a number that can't be read, nothing counts as stored.
  const auto sinceBoot = parts.size() == 3 ? fromText<int64_t>(parts[1]) : std::nullopt;
  const auto calendar = parts.size() == 3 ? fromText<int64_t>(parts[2]) : std::nullopt;
  if (!sinceBoot || !calendar || !isStamp(*calendar)) return std::nullopt;
  return MachineMoment{parts[0], std::chrono::seconds(*sinceBoot), Clock::WallTime(std::chrono::seconds(*calendar))};
}

void store(const MachineMoment& moment) {
  const auto date = std::chrono::floor<std::chrono::seconds>(moment.calendar.time_since_epoch());
  storedSettings().setText(PlayerPrefsExtend::kMachineClockKey,
                           fmt::format("{};{};{}", moment.boot, moment.sinceBoot.count(), date.count()));
}

}  // namespace

MachineMoment MachineMoment::now() {
  return {std::string(trimmed(readTextFile(kBootFile).value_or(""))),
          std::chrono::floor<std::chrono::seconds>(Clock::deviceTime()), std::chrono::system_clock::now()};
}

Clock::WallTime trustedTime(const MachineMoment& now) {
  const auto known = storedMoment();
  // An empty boot never matches, so such a machine goes by its calendar.
  const bool hasRunOn = known && !now.boot.empty() && known->boot == now.boot && known->sinceBoot <= now.sinceBoot;
  // Stored at 1000 s as 12:00, a moment at 4600 s gives 13:00, whatever the calendar shows.
  if (hasRunOn) return known->calendar + (now.sinceBoot - known->sinceBoot);
  // A calendar that stands before what was known already is wrong, and may still be put right.
  if (!known || now.calendar >= known->calendar) store(now);
  return now.calendar;
}
