#pragma once

#include "engine/core/enumeration.h"

// How far the survivor has come; loot, enemies and quests follow it.
ENUM(Tier, T0 = -1, None, T1, T2, T3, T4, T5, T6, T7)

// The level with which each tier begins, from T0 on.
constexpr int kFirstLevelOfTiers[] = {1, 6, 13, 23, 33, 43, 53};

// How many tiers a survivor of that level has reached, T0 included.
constexpr int tiersReachedAt(int level) {
  int reached = 0;
  for (const int first : kFirstLevelOfTiers) reached += first <= level;
  return reached;
}

constexpr Tier tierOfLevel(int level) {
  const int beyondFirst = tiersReachedAt(level) - 1;
  return beyondFirst > 0 ? static_cast<Tier>(beyondFirst) : Tier::T0;
}
