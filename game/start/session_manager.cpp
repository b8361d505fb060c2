/*
 * Measures playing time across runs. measure keeps stamping the time, and the next start takes the
 * span from the stored start to the last stamp and adds it to the totals, so a run that ends
 * without warning can be counted too. Pauses are taken out by moving the stored start.
 */
#include "game/start/session_manager.h"

#include "engine/core/log.h"
#include "game/core/capped_sum.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"

REGISTER(SessionManager)

namespace {

constexpr const char* START_SESSION = "StartSessionInSeconds";
constexpr const char* END_SESSION = "EndSessionInSeconds";  // when the session was last seen alive
constexpr const char* ALL_TIME_SESSION = "AllTimeSessionInSeconds";
constexpr const char* ALL_COUNT_SESSION = "AllCountSession";
constexpr int kShortestSession = 120;  // seconds; shorter ones are no playing
constexpr int kSecondsBetweenStamps = 30;

// At least `by`, whatever a damaged game has stored.
int grown(const char* key, int by) {
  return cappedSum(std::max(PlayerPrefsExtend::GetInt(key), 0), by);
}

void countLastSession() {
  if (!PlayerPrefsExtend::HasKey(END_SESSION)) return;
  const int length = secondsBetween(PlayerPrefsExtend::GetInt(START_SESSION), PlayerPrefsExtend::GetInt(END_SESSION));
  // Deleted before the length is judged, so that no session is looked at twice.
  PlayerPrefsExtend::DeleteKey(END_SESSION);
  if (length <= kShortestSession) return;
  const int total = grown(ALL_TIME_SESSION, length);
  const int count = grown(ALL_COUNT_SESSION, 1);
  logInfo("Average Time of Session {}(sec)", total / count);
  PlayerPrefsExtend::SetInt(ALL_TIME_SESSION, total);
  PlayerPrefsExtend::SetInt(ALL_COUNT_SESSION, count);
}

}  // namespace

void SessionManager::onCreate() {
  // Reads the old start time, so it must come before the new one is written.
  countLastSession();
  PlayerPrefsExtend::SetInt(START_SESSION, GameManager::CurrentDate());
  start(measure());
}

Routine SessionManager::measure() {
  co_await nextFrame();
  for (int uncommitTimeCurrentSession = 0;;) {
    co_await seconds(1);
    // The first stamp comes after 31 seconds and the next ones 30 apart, as the counter falls back
    // to 1.
    if (++uncommitTimeCurrentSession <= kSecondsBetweenStamps) continue;
    uncommitTimeCurrentSession -= kSecondsBetweenStamps;
    PlayerPrefsExtend::SetInt(END_SESSION, GameManager::CurrentDate());
  }
}

void SessionManager::onPause(bool paused) {
  if (paused) {
    // Negative while paused, 0 otherwise. A pause from 1000 to 1060 gives -1000 + 1060 = 60, and
    // the start moves on by 60 seconds.
    if (timeInPause == 0) timeInPause = -GameManager::CurrentDate();
    return;
  }
  if (timeInPause == 0) return;
  timeInPause += GameManager::CurrentDate();
  PlayerPrefsExtend::SetInt(START_SESSION, PlayerPrefsExtend::GetInt(START_SESSION) + timeInPause);
  timeInPause = 0;
}
