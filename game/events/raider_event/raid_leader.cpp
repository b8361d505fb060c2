/*
 * Checks once a second whether an attacker still lives, and when none does, puts smoke in the
 * leader's place, shows his farewell and removes him.
 */
#include "game/events/raider_event/raid_leader.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/characters/base_character_controller.h"
#include "game/locations/spawners/extra_enemies.h"
#include "game/world/scene_effects.h"

REGISTER(RaidLeader)

namespace {

constexpr float kSecondsOfSmoke = 4;

bool isAnyAttackerAlive() {
  return std::ranges::any_of(findEvery<HomesEnemyAggressiveHelper>(), [](const Component* attacker) {
    // Each attacker's object must carry a BaseCharacterController, for the result is used without
    // a check.
    return !attacker->object().find<BaseCharacterController>()->isDead();
  });
}

}  // namespace

Routine RaidLeader::leaveWhenAlone() {
  do {
    co_await seconds(1);
  } while (isAnyAttackerAlive());
  destroy(&instantiate(*smoke, object().position(), smoke->rotation()), kSecondsOfSmoke);
  tellPlayer(farewell);
  destroy(&object());
}
