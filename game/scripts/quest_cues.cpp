/*
 * Connects scenes and quests in both directions. A trail of footprints announces its start, sets a
 * mover going and keeps printing until that mover stops; a home scene reads the state of a quest
 * node, and reports when none of the location's enemies is left alive.
 */
#include "game/scripts/quest_cues.h"

#include <algorithm>

#include "engine/navigation/path_mover.h"
#include "engine/scenery/particles.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/location_settings.h"
#include "quest_runtime/quest.h"

REGISTER(FootStepMark)
REGISTER(FireEvent)
REGISTER(HomeMobsController)

namespace {

constexpr float kSecondsUntilTrail = 1.5f;
constexpr float kAboveTheGround = 0.01f;

}  // namespace

Routine FootStepMark::walk() {
  co_await seconds(kSecondsUntilTrail);
  if (!messageStr.empty()) tellQuests(this, messageStr);
  const Ref<PathMover> autoMover = object().find<PathMover>();
  if (autoMover) autoMover->StartMoving();
  // Without a mover the body still runs once: a single print after Delay, and the routine ends.
  do {
    co_await seconds(Delay);
    step();
  } while (autoMover && autoMover->isMoving());
}

void FootStepMark::step() {
  // The first print comes from the left system, as footLeft starts false. The flag turns even when
  // a system is missing, so the other foot keeps its rhythm.
  Particles* foot = footLeft ? _particleSystemR : _particleSystemL;
  footLeft = !footLeft;
  if (!foot) return;
  // It lies flat, and points where the walker goes.
  ParticleStart print;
  print.position = foot->object().position().atHeight(object().position().y + kAboveTheGround);
  print.angles = Vector3{90, object().rotation().euler().y, 0};
  foot->emit(print);
}

void HomeMobsController::SpawnMobs() {
  tellQuests(this, QuestMessage);
}

void HomeMobsController::onStart() {
  const QuestRuntime::Quest* quest = playerQuest(QuestID);
  const QuestRuntime::Node* fight = quest ? quest->node(QuestNode) : nullptr;
  if (!heroObject() || !LocationSettings::Instance || !fight || fight->state() != QuestRuntime::NodeState::Active)
    return;
  // Explosive devices stand in the same list but don't count as enemies. An empty list counts as
  // cleared too.
  const auto lives = [](const auto& enemy) { return enemy && enemy->Health > 0 && !isExplosive(enemy); };
  if (std::ranges::none_of(LocationSettings::Instance->EnemyBaseControllers, lives))
    tellQuests(this, QuestMessageSecond);
}
