/*
 * Tips a cut tree over, away from the survivor, and fades it out. TreeFelled() settles the
 * direction and starts two routines side by side, one turning the object and one waiting to fade
 * it. The delay therefore counts from the cut: by default the fall and bounce take 1.1 + 0.3 = 1.4
 * seconds, and fading begins at 2.
 */
#include "game/locations/scripts/tree_felling.h"

#include "engine/looks/model.h"
#include "game/characters/hero/player_main_character_controller.h"

REGISTER(TreeFelling)

namespace {

constexpr float kDegreesWhenDown = 84;  // its branches hold it off the ground
constexpr float kBounceDegrees = 5;
constexpr float kBounceSeconds = 0.3f;

}  // namespace

void TreeFelling::TreeFelled() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  dir = hero ? (object().position() - hero->object().position()).atHeight(0).normalised() : Vector3();
  start(fall());
  start(disappear());
}

// It tips over, faster and faster, and bounces once.
Routine TreeFelling::fall() {
  const Rotation upright = object().rotation();
  // The hinge lies level, at right angles to the fall. Without a hero the direction is zero, and
  // the tree falls along its own forward axis.
  const Vector3 hinge = cross(kUp, dir == Vector3() ? object().forward() : dir);
  // Leaning is measured from the upright rotation, so the steps of single frames do not add up.
  const auto lean = [&](float degrees) { object().setRotation(Rotation::about(hinge, degrees) * upright); };
  for (float passed = 0; passed < fallTime; passed += time().delta()) {
    // Halfway through the time the tree has leaned only about 15 of its 84 degrees.
    lean(kDegreesWhenDown * std::pow(passed / fallTime, 2.5f));
    co_await nextFrame();
  }
  for (float passed = 0; passed < kBounceSeconds; passed += time().delta()) {
    // Half a sine wave lifts it from 84 degrees to 79 and lets it down again.
    lean(kDegreesWhenDown - kBounceDegrees * std::sin(kPi * passed / kBounceSeconds));
    co_await nextFrame();
  }
  lean(kDegreesWhenDown);
}

Routine TreeFelling::disappear() {
  co_await seconds(dissappearDelay);
  for (float passed = 0; passed < dissappearTime; passed += time().delta()) {
    SetAlpha(smoothStep(1, 0, passed / dissappearTime));
    co_await nextFrame();
  }
  SetAlpha(0);
}

void TreeFelling::SetAlpha(float alpha) {
  for (Model* model : object().findAllBelow<Model>()) {
    model->tint.a = alpha;
    if (alpha <= 0.5f) model->castsShadow = false;
  }
}
