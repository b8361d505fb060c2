#include "game/global_map/classic/classic_values.h"

#include <cctype>

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/core/game_manager.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/utility_date_time.h"
#include "game/services/game_analitics_manager.h"

namespace Classic {
namespace {

constexpr double kLongestSpan = 1e9;  // seconds

}  // namespace

void stampNow(std::string_view key) {
  UtilityDateTime::SetDateTimeToPrefs(key, trustedLocalNow());
}

std::optional<int> secondsSince(std::string_view key) {
  const auto date = storedDate(key);
  if (!date) return std::nullopt;
  return towardZero(std::clamp((trustedLocalNow() - *date).totalSeconds(), -kLongestSpan, kLongestSpan));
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
  const int gold = towardZero(game.gold());
  if (gold < price) {
    logInfo("Нет монет");
    game.OpenStore("Replenish energy", "coins");
    return false;
  }
  game.SaveGold(static_cast<float>(gold - price));
  if (GameAnaliticsManager::Instance)
    GameAnaliticsManager::gold_spent.set(GameAnaliticsManager::gold_spent.get() + price);
  return true;
}

}  // namespace Classic
