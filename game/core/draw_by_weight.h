#pragma once

#include "engine/core/run.h"

// Draws one entry of a list, the more often the bigger its weight. Answers its place, −1 when nothing has any weight.
template <class List, class Weight>
int drawByWeight(const List& list, Weight weightOf) {
  float total = 0;
  int last = -1;
  int place = 0;
  for (const auto& entry : list) {
    if (weightOf(entry) > 0) last = place;
    total += weightOf(entry);
    ++place;
  }
  if (last < 0) return -1;

  float left = dice().between(0, total);
  place = 0;
  for (const auto& entry : list) {
    if (left < weightOf(entry)) return place;
    left -= weightOf(entry);
    ++place;
  }
  return last;
}
