/*
 * Keeps a player's progress at a terminal as one text record and brings it up to date when it is
 * read. `load` takes the stored record, or a fresh state if there is none to use, and subtracts
 * the time that has passed since `save`.
 */
#include "game/environment/terminal/terminal_state.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/storage/stored_settings.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/core/game_clock.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"

namespace {

constexpr const char* kResetSuffix = "ClearTerminal";
constexpr int kLastSecond = -1;  // of a lock-out, while it shows 00:00

// Accepts exactly four whole numbers within the limits; anything else gives no state, so a damaged
// record can't lead to a page that does not exist.
std::optional<TerminalState> parseState(const std::string& record, TerminalState::Limits limits) {
  std::vector<int> numbers;
  for (const std::string& field : split(record, ":")) {
    const std::optional<int> number = fromText<int>(field);
    if (!number) return std::nullopt;
    numbers.push_back(*number);
  }
  if (numbers.size() != 4) return std::nullopt;

  const TerminalState state{numbers[0], numbers[1], numbers[2], numbers[3]};
  const auto lies = [](int value, int least, int most) { return value >= least && value <= most; };
  const bool isSound = lies(state.time, kLastSecond, limits.lockOutSeconds) &&
                       lies(state.attemptCount, 1, limits.attempts) &&
                       lies(state.currentWindow, TerminalState::kIntro, TerminalState::kAccess);
  return isSound ? std::optional(state) : std::nullopt;
}

std::optional<TerminalState> storedState(const std::string& terminalName, TerminalState::Limits limits) {
  if (SettingsExtension::GetBool(terminalName + kResetSuffix)) {
    // The request is used up by one load, or the terminal would start afresh every time.
    SettingsExtension::SetBool(terminalName + kResetSuffix, false);
    return std::nullopt;
  }
  const std::string record = PlayerPrefsExtend::GetString(terminalName);
  const std::optional<TerminalState> state = parseState(record, limits);
  // A missing record is normal for a new terminal; one that can't be read is put aside before a
  // later save replaces it.
  if (!state && !record.empty()) storedSettings().keepAside(terminalName, "this is no state of a terminal");
  return state;
}

}  // namespace

TerminalState TerminalState::load(const std::string& terminalName, Limits limits, int now) {
  const TerminalState untouched{.time = limits.lockOutSeconds, .attemptCount = limits.attempts};
  TerminalState state = storedState(terminalName, limits).value_or(untouched);
  // Granted access does not expire, however long the terminal was left.
  if (state.currentWindow == kAccess) return state;

  // A clock that was set back adds nothing to the wait.
  const int elapsed = std::max(secondsBetween(state.closeTime, now), 0);
  if (elapsed > limits.lockOutSeconds) return untouched;
  // With 20 seconds left and 12 gone, 8 remain. The result can fall below 0, which ends the
  // countdown at once. The full time is left alone, because it means that no lock-out runs.
  if (state.time != limits.lockOutSeconds) state.time = std::max(state.time, 0) - elapsed;
  return state;
}

void TerminalState::save(const std::string& terminalName, int now) const {
  // The order must match the fields of `TerminalState`, which `parseState` fills by position;
  // `now` becomes the `closeTime` of the next load.
  PlayerPrefsExtend::SetString(terminalName, formatText("{0}:{1}:{2}:{3}", time, now, attemptCount, currentWindow));
}

void TerminalState::askForReset(const std::string& terminalName) {
  SettingsExtension::SetBool(terminalName + kResetSuffix, true);
}
