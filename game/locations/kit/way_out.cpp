/*
 * Fades a model in while the hero is near and out again otherwise, and gives a sign the look that
 * belongs to the ground of the land.
 */
#include "game/locations/kit/way_out.h"

#include "engine/core/clock.h"
#include "engine/looks/model.h"
#include "game/core/player/the_hero.h"
#include "game/locations/kit/kit.h"
#include "game/locations/kit/land.h"

REGISTER(WayOut)
REGISTER(WaySign)

namespace {

constexpr float kSecondsToShow = 0.4f;

}  // namespace

void WayOut::onStart() {
  show(0);
}

void WayOut::onFrame() {
  const Object* hero = heroObject();
  const bool isNear = hero && distance(hero->position(), object().position()) < shownWithin;
  const float step = time().delta() / kSecondsToShow;
  const float part = clamp01(shown_ + (isNear ? step : -step));
  // Once fully shown or hidden, the clamped value stays the same and nothing is set.
  if (part != shown_) show(part);
}

void WayOut::show(float part) {
  shown_ = part;
  auto* paint = object().find<Model>();
  if (!paint) return;
  paint->setEnabled(part > 0);
  paint->tint.a = part * opacity;
}

void WaySign::onStart() {
  const Land* land = Land::Instance;
  // Without a land, or with no sign for its ground, the model keeps its look.
  const std::string sign = land ? Kit::ground(land->plan.ground).sign : "";
  if (auto* model = object().find<Model>(); model && !sign.empty()) model->look = sign;
}
