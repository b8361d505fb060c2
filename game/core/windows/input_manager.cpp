/*
 * Keeps two lists of objects that hold back input, one for taps and one for the survivor's own
 * controls. For taps the last entry counts, and what lies below it may still react; for the
 * survivor a single entry is enough to stop everything. Both questions first drop the entries
 * whose object is gone.
 */
#include "game/core/windows/input_manager.h"

#include <algorithm>

#include "engine/core/per_run.h"

namespace Framework::General {

namespace {

// The last one that asked decides; the ones before it get their turn back.
PerRun<std::vector<Ref<Object>>> uiLimits;
PerRun<std::vector<Ref<Object>>> playerLimits;

void remove(std::vector<Ref<Object>>& limits, const Object& window) {
  std::erase_if(limits, [&](const auto& limit) { return !limit || limit == &window; });
}

}  // namespace

void InputManager::LimitUIInputTo(Object& window) {
  // Taken out first, so that a window that asks again stands in the list once and at its end: A, B
  // and again A leaves B, A.
  RemoveUIInputLimit(window);
  uiLimits.emplace_back(&window);
}

void InputManager::RemoveUIInputLimit(Object& window) {
  remove(uiLimits, window);
}

bool InputManager::CanReceiveUIInput(const Object& object) {
  // A window destroyed while it was the last entry would otherwise leave an empty reference at the
  // back, which is dereferenced below.
  std::erase_if(uiLimits, [](const auto& limit) { return !limit; });
  return uiLimits.empty() || object.isBelow(*uiLimits.back());
}

void InputManager::LimitPlayerInputTo(Object& window) {
  RemovePlayerInputLimit(window);
  playerLimits.emplace_back(&window);
}

void InputManager::RemovePlayerInputLimit(Object& window) {
  remove(playerLimits, window);
}

bool InputManager::CanReceivePlayerInput() {
  std::erase_if(playerLimits, [](const auto& limit) { return !limit; });
  return playerLimits.empty();
}

}  // namespace Framework::General
