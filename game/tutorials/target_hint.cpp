/*
 * Ties a chest's glow to its contents and to the player's approach. onStart fills in the parts
 * that were left out, sets the first glow and subscribes; from then on the chest's events stop the
 * glow or pass the news to TutorialManager.
 */
#include "game/tutorials/target_hint.h"

#include "engine/physics/collider.h"
#include "engine/scenery/particles.h"
#include "game/core/interaction/trigger_base.h"
#include "game/tutorials/present.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(TargetHint)

using Framework::General::TriggerRangeHandler;

namespace {

constexpr float kMetresBeside = 1;

}  // namespace

void TargetHint::onStart() {
  Object* chest = object().parent();
  if (!hintTargetparticleSystem) hintTargetparticleSystem = object().findBelow<Particles>();
  if (!boxTrigger && chest) boxTrigger = chest->find<BoxTrigger>();
  if (!triggerRangeHandler && chest) triggerRangeHandler = chest->findBelow<TriggerRangeHandler>();
  // Comes after the lookups, because the glow depends on boxTrigger and on the particles found
  // there.
  HintOnTheLoot(chest && chest->name() == medecineLootName, true);
  if (boxTrigger) boxTrigger->OnEmpty.add(this, &TargetHint::OnEmptyLoot);
  if (!triggerRangeHandler) return;
  triggerRangeHandler->SetUseRange(kMetresBeside);
  triggerRangeHandler->PlayerIsInRange.add(this, &TargetHint::PlayerIsInRange);
}

void TargetHint::onDisable() {
  if (boxTrigger) boxTrigger->OnEmpty.remove(this);
  if (triggerRangeHandler) triggerRangeHandler->PlayerIsInRange.remove(this);
}

bool TargetHint::isLootEmpty() const {
  // A missing box trigger counts as empty, so such a chest neither glows nor reports the player.
  return !boxTrigger || boxTrigger->isEmpty();
}

void TargetHint::HintOnTheLoot(bool state, bool canInteract) {
  if (!hintTargetparticleSystem) return;
  const bool glows = state && canInteract && !isLootEmpty();
  glows ? hintTargetparticleSystem->play() : hintTargetparticleSystem->stop();
}

void TargetHint::PlayerIsInRange() {
  // The glow stops even at an empty chest; only the report needs something left inside.
  HintOnTheLoot(false, false);
  if (!isLootEmpty()) tell(&TutorialManager::PlayerIsInRange, this);
}

void TargetHint::OnEmptyLoot() {
  tell(&TutorialManager::LootHasEmpted, this);
}
