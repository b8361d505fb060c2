/*
 * Prices the immediate finishing of a job, takes the gold for it and reports bench work to the
 * analytics. The price depends on the job's full duration as well as on the time left: short jobs
 * pay by time, longer ones by a table of fares.
 */
#include "game/crafting/benches/speed_up.h"

#include <cmath>

#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/share_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/npcs/purse.h"
#include "game/services/game_analitics_manager.h"

namespace Corvane::Inventory {

namespace {

constexpr float kLongestShortJob = 420;  // seconds; such jobs are paid by the half minute
constexpr float kGoldPerMinute = 2;

struct Fare {
  float secondsLeft;  // up to
  int gold;
};
// Must stay in ascending order, because the first row that covers the time left decides. 700
// seconds left pass 480 and 600 and cost 16.
constexpr Fare kFares[] = {{480, 14}, {600, 15}, {1200, 16}, {1800, 17}, {2400, 18}, {3000, 19}};
constexpr int kHighestFare = 20;

}  // namespace

int benchClock() {
  // Falls back to currentDate() while there is no ShareManager.
  return ShareManager::Instance ? ShareManager::Instance->CurrentDateGlobal() : currentDate();
}

// In a job of 300 seconds, 90 left cost 3 gold and 91 cost 4, as a begun half minute counts in
// full. A short job with no time left is free, while a long one still costs the lowest fare.
int speedUpPrice(float duration, float secondsLeft) {
  if (duration <= kLongestShortJob)
    return static_cast<int>(std::ceil(kGoldPerMinute * std::max(secondsLeft, 0.0f) / 60));
  for (const Fare& fare : kFares) {
    if (secondsLeft <= fare.secondsLeft) return fare.gold;
  }
  return kHighestFare;
}

// False means that nothing was bought, so the caller must not finish the job then.
bool payForSpeedUp(int price) {
  if (Corvane::Inventory::Purse::spendGold(price)) return true;
  GameManager::Instance->OpenStore("Speed up crafting", "coins");
  return false;
}

void reportWork(const std::string& machine, const InventoryItemBase& product, const std::string& act) {
  if (!GameAnaliticsManager::Instance) return;
  GameAnaliticsManager::Instance->StartCrafting(machine, static_cast<int>(product.ID()), product.name(), act);
}

void reportSpeedUp(const std::string& machine, const InventoryItemBase& product, int price) {
  if (!GameAnaliticsManager::Instance) return;
  GameAnaliticsManager::Instance->SpeedUpCrafting(machine, static_cast<int>(product.ID()), product.name(),
                                                  std::to_string(price), "create");
}

}  // namespace Corvane::Inventory
