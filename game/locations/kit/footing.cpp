#include "game/locations/kit/footing.h"

#include "engine/scenery/shown.h"

REGISTER(Footing)

namespace {

constexpr float kStorey = 1.5f;  // metres; a floor further up or down is another one

}  // namespace

void Footing::onEnable() {
  Shown<Footing>::add(this);
}

void Footing::onDisable() {
  Shown<Footing>::remove(this);
}

bool Footing::isBelow(Vector3 place) const {
  const Vector3 away = object().rotation().inverse() * (place - object().position());
  return std::abs(away.x) < size.x / 2 && std::abs(away.z) < size.y / 2 && std::abs(away.y) < kStorey;
}

// A house stands on the ground: the smallest floor is the one that is stepped on.
Sound* Footing::at(Vector3 place) {
  const Footing* top = nullptr;
  for (const Footing* footing : Shown<Footing>::all()) {
    const bool isSmaller = !top || footing->size.x * footing->size.y < top->size.x * top->size.y;
    if (isSmaller && footing->isBelow(place)) top = footing;
  }
  return top ? top->steps.get() : nullptr;
}
