/*
 * Ties a character to the box with his loot, from the first roll to the emptied body. onCreate
 * finds the box and makes him the one that is saved for it, so the box has to be known before loot
 * is filled in or listed. fall hands him to the ragdoll and lets the box follow it, while
 * becomeBody takes a character straight to the dead state and uses the same fall.
 */
#include "game/characters/loot_character_controller.h"

#include "engine/animation/animator.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/body.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/dissolve_enemy_helper.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/if_present.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/locations/location_manager.h"
#include "game/locations/loot_generator_settings.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/interaction/container_object.h"

REGISTER(LootCharacterController)

namespace {

constexpr float kDeadlyForce = 200;

// He is searched where he comes to lie, as far as one can walk there.
Routine keepWithBody(Ref<Object> loot, Ref<Body> hips, Vector3 stoodAt) {
  // Both are looked at again after each wait, since either can be gone by the next frame.
  while (loot && hips) {
    // Traced from where he stood, at that height, so the box stops at the edge of the walkable
    // ground even if the body slides beyond it.
    const MeshTrace way = navigation().trace(stoodAt, hips->object().position().atHeight(stoodAt.y));
    if (way.distance > 0) loot->setPosition(way.point);
    co_await nextFrame();
  }
}

}  // namespace

void LootCharacterController::onCreate() {
  BaseCharacterController::onCreate();
  ragdollDie = object().find<RagdollDie>();
  if (!LootContainer) return;
  boxTrigger = LootContainer->find<BoxTrigger>();
  if (boxTrigger) boxTrigger->saveableObject = this;
}

void LootCharacterController::onStart() {
  BaseCharacterController::onStart();
  // Whoever is spawned gets his loot from his spawner.
  const LocationSavingObject* saving = savingObject();
  // Rolling only in a new location keeps a later visit from filling the box afresh.
  if (saving && saving->isStatic && LocationManager::Instance && LocationManager::Instance->isNew) rollLoot();
}

bool LootCharacterController::isUsedUp() const {
  // Without a box there is nothing left to take, so being dead is enough.
  return !startUpdateHealth && Health < 1 && (!boxTrigger || boxTrigger->isEmpty());
}

void LootCharacterController::Save() {
  SavedThing::Save();
  // The state is saved in any case. A body whose box is still open stays until a later save finds
  // it closed.
  if (!isUsedUp() || (boxTrigger && boxTrigger->isOpen())) return;
  if (auto* dissolving = object().find<DissolveEnemyHelper>()) dissolving->Dissolve();
  setShown(LootContainer, false);
}

std::vector<SaveItem> LootCharacterController::GetLootItems() const {
  return boxTrigger ? ExtendsBoxTrigger::CreateSaveItemsFrom(*boxTrigger) : std::vector<SaveItem>();
}

void LootCharacterController::rollLoot(LootGeneratorSettings* table) {
  auto* generator = LootContainer ? LootContainer->find<InventoryItemPercentageLootGenerator>() : nullptr;
  if (!generator) return;
  // The table replaces the generator's own for good, so later rolls without a table use it too.
  if (table) generator->GeneratorSettings = table;
  generator->GenerateLoot();
}

void LootCharacterController::fillLoot(const std::vector<SaveItem>& items) {
  if (boxTrigger) ExtendsBoxTrigger::FillItems(*boxTrigger, items);
}

void LootCharacterController::enableLoot() {
  if (auto* loot = LootContainer ? LootContainer->find<MonsterLootObject>() : nullptr) loot->EnableLoot();
}

void LootCharacterController::fall(float secondsUntilStill) {
  if (!ragdollDie) return;
  ragdollDie->EnableRagdoll(kDeadlyForce);
  ragdollDie->DeleteRagdollPhysic(secondsUntilStill);
  // The ragdoll's first body serves as the hips. The routine is started on ragdollDie and not on
  // this component, which becomeBody has already disabled when it calls fall.
  if (Ragdoll* bones = ragdollDie->loader; bones && !bones->bodies().empty())
    ragdollDie->start(keepWithBody(LootContainer, bones->bodies().front(), object().position()));
}

void LootCharacterController::becomeBody() {
  setEnabled(false);
  object().setTag(Tags::kUntagged);
  setShown(LootContainer, true);
  fall(kRestoredBodySeconds);
  // A ragdoll gives the body its pose; the other state machine is only for a character without
  // one.
  if (!ragdollDie && deathAnimator && animator) animator->machine = deathAnimator;
  if (navAgent) navAgent->setEnabled(false);
  if (navObstacle) navObstacle->setEnabled(false);
  if (BaseMovementController* movement = MovementController()) {
    // The state is set directly instead of through Die, because this character is already dead and
    // must not die again.
    movement->State = BaseMovementController::CharacterState::Dead;
    movement->setEnabled(false);
  }
  hideMarkers(object());
}
