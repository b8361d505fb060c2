/*
 * Turns the movements of single colliders into calls of heroEntered and heroLeft, by keeping those
 * inside in a list.
 */
#include "game/core/interaction/hero_area.h"

#include <algorithm>

#include "engine/physics/collider.h"
#include "game/core/player/the_hero.h"

REGISTER(HeroArea)

namespace {

// A collider that is switched off has left without a word.
bool isThere(const Ref<Collider>& collider) {
  return collider && collider->isRunning();
}

}  // namespace

bool HeroArea::isAwaited(const Collider& other) const {
  return isHero(other);
}

bool HeroArea::isHeroInside() const {
  return std::any_of(inside_.begin(), inside_.end(), isThere);
}

void HeroArea::onAreaEnter(Collider& other) {
  if (!isAwaited(other)) return;
  // Colliders switched off meanwhile are cleared out first, or they would keep the count above 1
  // and heroEntered would not come.
  std::erase_if(inside_, [&](const Ref<Collider>& known) { return !isThere(known) || known == &other; });
  inside_.emplace_back(&other);
  if (inside_.size() == 1) heroEntered();
}

void HeroArea::onAreaExit(Collider& other) {
  // Only a collider that was in the list can bring about heroLeft.
  if (std::erase(inside_, &other) && !isHeroInside()) heroLeft();
}
