/*
 * Hands a character over from clips to physics and back. EnableRagdoll activates the bones, lets
 * them fall, switches the animator off and pushes chosen bodies; DisableRagdoll undoes this, with
 * the animator on again before the bones rise. Both work on the loader's bodies, as do pullBack
 * and the clean-up of a corpse.
 */
#include "game/characters/ragdoll_die.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/physics/body.h"
#include "engine/physics/body_joint.h"
#include "engine/physics/collider.h"
#include "game/characters/hero/player_main_character_controller.h"

REGISTER(RagdollLoader)
REGISTER(RagdollDie)

namespace {

constexpr float kFirstDrag = 0.05f;
constexpr float kDragStep = 0.04f;
constexpr int kDragSteps = 9;
constexpr float kPartOfDelayPerStep = 0.1f;

}  // namespace

void RagdollDie::onCreate() {
  if (!animator) animator = object().find<Animator>();
  // The bones may be inactive until EnableRagdoll activates them, so the search includes inactive
  // objects.
  if (!loader) loader = object().findBelow<RagdollLoader>(Inactive::Include);
}

bool RagdollDie::hasLoader() const {
  if (!loader) logInfo("Не установлен Ragdoll для Hero");
  return loader;
}

void RagdollDie::EnableRagdoll(float forceValue, float forceDirectionX, float forceDirectionY, float forceDirectionZ) {
  if (!hasLoader()) return;
  Vector3 direction{forceDirectionX, forceDirectionY, forceDirectionZ};
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (direction == Vector3{} && useForceFromHero && hero)
    direction = (object().position() - hero->object().position()).normalised();

  loader->object().setActive(true);
  loader->fall({});
  if (animator) animator->setEnabled(false);

  const auto isNamed = [this](const Body* body) {
    return body && std::ranges::count(loader->bodyWithForce, body->object().name()) > 0;
  };
  // If no body bears a listed name, all are pushed.
  const bool pushesAll = std::ranges::none_of(loader->bodies(), isNamed);
  for (Body* body : loader->bodies()) {
    if (!body) continue;
    // Clears old motion, so that the push alone decides how he flies.
    body->setVelocity({});
    body->setAngularVelocity({});
    body->drag = kFirstDrag;
    body->angularDrag = 0;
    // The height is replaced, not scaled: direction (0.6, 0, 0.8) with force 10 and pushForceY 15
    // gives (6, 15, 8). The factor of mass makes heavy and light bones start alike.
    if (pushesAll || isNamed(body)) body->addForce((direction * forceValue).atHeight(pushForceY) * body->mass);
  }
}

void RagdollDie::DisableRagdoll() {
  if (!hasLoader()) return;
  if (animator) {
    animator->setEnabled(true);
    animator->resetTriggers();  // what he was told while he lay there would cut short how he gets up
  }
  loader->rise();
  if (mainRoot_TempFix) mainRoot_TempFix->setLocalPosition({});
}

void RagdollDie::pullBack() {
  if (!loader || loader->bodies().empty() || !loader->bodies().front()) return;
  // All bodies move by the same level offset, taken from the first one, so the pose and the
  // heights are kept.
  const Vector3 way = (object().position() - loader->bodies().front()->object().position()).atHeight(0);
  for (Body* body : loader->bodies()) {
    if (!body) continue;
    body->object().setPosition(body->object().position() + way);
    body->setVelocity({});
  }
}

void RagdollDie::DeleteRagdollPhysic() {
  if (!loader) return;
  for (BodyJoint* joint : loader->joints()) destroyNow(joint);
  for (Body* body : loader->bodies()) destroyNow(body);
  for (Collider* collider : loader->colliders()) {
    if (collider) collider->setEnabled(false);
  }
}

void RagdollDie::DeleteRagdollPhysic(float delay) {
  start(slowDown(delay));
}

Routine RagdollDie::slowDown(float delay) {
  // Nine waits of a tenth of the delay: 5 gives 4.5 seconds, in which drag climbs from 0.05 to
  // 0.41.
  for (int step = 0; step < kDragSteps && loader; ++step) {
    for (Body* body : loader->bodies()) {
      if (!body) continue;
      body->drag += kDragStep;
      body->angularDrag += kDragStep;
    }
    co_await seconds(delay * kPartOfDelayPerStep);
  }
  DeleteRagdollPhysic();
}
