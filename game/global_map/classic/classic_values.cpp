/*
 * Reads and writes the stored values on which the older map's timers, points and names rest. A
 * Stamp keeps one date under its key and measures from it against the trusted local clock, so time
 * also passes while the game is closed. Missing or senseless data comes back as an empty optional,
 * or as a timer that begins now.
 */
#include "game/global_map/classic/classic_values.h"

#include <cctype>

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/text/format.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/utility_date_time.h"
#include "game/npcs/purse.h"
#include "game/ui/helpers/tap_sounds.h"

namespace Classic {
namespace {

constexpr double kLongestSpan = 1e9;  // seconds
constexpr float kOffTheSheet = 1e5f;

}  // namespace

void Stamp::set(int secondsAgo) const {
  UtilityDateTime::SetDateTimeToPrefs(key, trustedLocalNow() + TimeSpan::ofSeconds(-secondsAgo));
}

std::optional<int> Stamp::secondsSince() const {
  const auto date = storedDate(key);
  if (!date) return std::nullopt;
  // The limit comes before the conversion, because a very distant date would not fit an int.
  return towardZero(std::clamp((trustedLocalNow() - *date).totalSeconds(), -kLongestSpan, kLongestSpan));
}

int Stamp::secondsSinceOrBegin() const {
  // A missing date takes the same path as one that lies ahead: both give a negative number,
  // restart the timer and answer 0.
  const int seconds = secondsSince().value_or(-1);
  if (seconds < 0) set();
  return std::max(seconds, 0);
}

std::optional<Vector3> storedPoint(std::string_view key) {
  // The fallback lies beyond the limit, so a missing value fails the length test below.
  const Vector3 point = SettingsExtension::GetVector3(key, kOne * kOffTheSheet);
  return point.length() < kOffTheSheet ? std::optional(point) : std::nullopt;
}

void forgetLaboratoryFloor() {
  Stored::kContinueChimLab.set(false);
  kLaboratoryFloor.set("");
}

std::string drawName(std::span<const char* const> syllables) {
  std::string name;
  for (int left = dice().whole(2, 3); left > 0; --left) name += syllables[dice().index(syllables.size())];
  name.front() = static_cast<char>(std::toupper(name.front()));
  return name;
}

bool payGold(int price) {
  GameManager& game = *GameManager::Instance;
  if (Corvane::Inventory::Purse::spendGold(price)) return true;
  logInfo("Нет монет");
  TapSounds::refuse();
  game.OpenStore("Replenish energy", "coins");
  return false;
}

std::string countdownText(int seconds) {
  if (seconds < kSecondsInDay) return hoursText(seconds);
  // 530400 seconds are 6 days and 12000 seconds, which gives "06:03:20:00".
  return formatText("{0:00}:{1}", seconds / kSecondsInDay, hoursText(seconds % kSecondsInDay));
}

}  // namespace Classic
