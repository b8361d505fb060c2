/*
 * Reaches the survivor's live stats through their content entries. Definition and player are
 * looked up anew at each call, so a KnownStat holds only its name and can be a constant; without a
 * survivor, writes do nothing.
 */
#include "game/inventory/survivor/known_stats.h"

#include <algorithm>

#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"

KnownStat::Definition* KnownStat::get() const {
  return ItemManager::database()->stat(entry);
}

IStat* KnownStat::live() const {
  const auto* player = PlayerManager::inventoryPlayer();
  return player ? player->stats().Get(get()) : nullptr;
}

float KnownStat::value() const {
  const IStat* stat = live();
  return stat ? stat->currentValue() : 0;
}

float KnownStat::part() const {
  // A perk of 25 gives 0.25, and one of -10 gives 0.
  return std::max(value(), 0.0f) / 100;
}

void KnownStat::set(float value, bool fireEvents) const {
  if (IStat* stat = live()) stat->SetCurrentValueRaw(value, fireEvents);
}

void KnownStat::change(float by) const {
  if (IStat* stat = live()) stat->ChangeCurrentValueRaw(by, true);
}
