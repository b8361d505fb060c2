/*
 * Keeps a hole in the navigation mesh in step with an object that may move, change its form or
 * start to walk. Each update compares the hole the object would cut now with the one seen last,
 * sets the standing time from that, and then fills or cuts. The mesh's number for the hole is held
 * while it is cut, and 0 otherwise.
 */
#include "engine/navigation/navigation_obstacle.h"

#include <algorithm>
#include <utility>

#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"

REGISTER(NavigationObstacle)

namespace {

// How long something that moves by itself has to stand before it counts.
constexpr float kStandingSeconds = 0.5f;

bool same(const NavigationHole& a, const NavigationHole& b) {
  return a.centre == b.centre && std::fabs(a.heading - b.heading) < 0.1f;
}

bool sameForm(const NavigationHole& a, const NavigationHole& b) {
  return a.halfSize == b.halfSize && a.round == b.round;
}

}  // namespace

void NavigationObstacle::onEnable() {
  isNew_ = true;
  navigation().add(*this);
}

void NavigationObstacle::onDisable() {
  fill();
  navigation().remove(*this);
}

NavigationHole NavigationObstacle::hole() const {
  Vector3 scale = object().worldScale();
  Vector3 half = size * scale / 2;
  return {object().toWorld().point(centre),
          {std::fabs(half.x), std::fabs(half.y), std::fabs(isRound ? half.x : half.z)},
          isRound ? 0 : object().rotation().euler().y,
          isRound,
          object().find<Agent>() != nullptr};
}

bool NavigationObstacle::isInTheWay() const {
  const Agent* agent = object().find<Agent>();
  return !agent || !agent->isRunning();
}

float NavigationObstacle::reach() const {
  return std::max(seen_.halfSize.x, seen_.halfSize.z);
}

void NavigationObstacle::fill() {
  if (hole_) navigation().mesh().removeHole(std::exchange(hole_, 0));
}

void NavigationObstacle::update(float seconds) {
  NavigationHole now = hole();
  bool moved = !same(now, seen_);
  if (isNew_) {
    // Things stand from the start; a character has only just stopped.
    standing_ = object().find<Agent>() ? 0 : kStandingSeconds;
  } else {
    // After a move the count starts at 0 again: with updates of 0.25 seconds, the second one at
    // rest reaches 0.5 and cuts the hole.
    standing_ = moved || !isInTheWay() ? 0 : standing_ + seconds;
  }
  // The old hole goes first. If only the form changed, the standing time is kept and the new hole
  // is cut further down in the same call.
  if (moved || !sameForm(now, seen_)) fill();
  isNew_ = false;
  seen_ = now;
  if (!carves || standing_ < kStandingSeconds) {
    fill();
  } else if (!hole_) {
    hole_ = navigation().mesh().addHole(now);
  }
}
