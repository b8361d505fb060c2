/*
 * Settles what a blow does to him and what happens when he is thrown. TakeDamage runs through the
 * reasons to refuse a blow, lets the armour reduce it, shows the wound, stores the new health
 * through GameManager and ends in Die when less than 1 is left. A throw goes from ApplyForce,
 * which drops all he was doing and books StandUp, to StandUp, which ends the ragdoll, and to
 * StandUpCompleted. The flag forcedOut spans that whole stretch, and no second throw is accepted
 * while it is set.
 */
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/body.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/hero/captivity.h"
#include "game/characters/hero/player_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/names/game_events.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quests/time_scale_for_message.h"
#include "game/world/scene_effects.h"

// What hurts the survivor, and what knocks him off his feet.

namespace {

constexpr int kLastHealthInTutorial = 10;
constexpr float kKickOfWounds = 0.14f;  // metres that the camera gives
constexpr double kSecondsOnTheGround = 1;
constexpr float kReachOfBodyToGround = 2;
constexpr float kTestForce = 500;

}  // namespace

// Returns what got through the armour, or 0 for a blow that was refused, absorbed in the air
// cases, or turned into a capture.
int PlayerMainCharacterController::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  // The world creeps on behind a pause, and a blow that had begun would still land.
  if (InTransit || isDead() || CutSceneManager::isShowing() || TimeScaleForMessage::isHeld()) return 0;
  if (Captivity::kOnTheWayTo.exists()) return 0;  // he may have woken elsewhere before they come for him
  if (heroCaptureEnabled) {
    knockOut();
    return 0;
  }
  if (IsTutorial && Health <= kLastHealthInTutorial) return 0;

  const bool isInTheAir = tDamage == DamageType::Radiation || tDamage == DamageType::ToxicGas;
  const int taken = defence_.reduce(damage, tDamage);
  // The dose is counted from the raw damage, before the return for nothing taken: 10 at a
  // radiation defence of 0.3 adds 7.
  if (tDamage == DamageType::Radiation)
    KnownStats::statRadiation.change((1 - defence_.radiation) * static_cast<float>(damage));
  // Gear that holds off the whole dose wears too, so this must come before the return below.
  if (isInTheAir) ReduceArmorDurabilityOnHit(tDamage);
  if (isInTheAir && taken == 0) return 0;

  const bool isBlow = !isInTheAir && tDamage != DamageType::None;
  // Health is still the old value here. With 5 left, a blow of 5 brings no flinch, since he dies
  // of it further down.
  showWound(tDamage, isBlow && taken < Health);
  OnDamageTaken();
  GameManager* game = GameManager::Instance;
  if (game) EventManager::TriggerEvent(GameEvents::kPlayerDamageTaken);

  // The stored health may have a fraction, which is dropped before the subtraction: 7.9 less 3
  // leaves 4.
  int left = (game ? towardZero(game->HP()) : Health) - taken;
  // With 11 left in the tutorial, a blow of 30 leaves 1, and the check above then refuses the next
  // ones.
  if (IsTutorial) left = std::max(left, 1);
  // Raised only around SaveHP, so that whatever runs within that call can tell a wound from
  // another change of health.
  takesDamage_ = true;
  if (game) game->SaveHP(static_cast<float>(left), true);
  takesDamage_ = false;
  // Read back and not copied from left, so that Health agrees with what the game really keeps.
  Health = game ? towardZero(game->HP()) : left;
  // None names no shield, so a blow wears every unbroken piece in the four places, whatever it
  // protects from.
  if (isBlow) ReduceArmorDurabilityOnHit(DamageType::None);
  if (Health < 1) Die();
  return taken;
}

void PlayerMainCharacterController::showWound(DamageType type, bool flinches) {
  // Without an enemy the blow is taken to come from just in front of him, so the camera is kicked
  // backwards.
  const Vector3 from = enemyTarget ? enemyTarget->position() : object().position() + object().forward();
  showHit(type, from);
  if (playerAudioController) playerAudioController->OnTakeDamage();
  if (!flinches) return;
  animator->setTrigger("HitTrigger");
  if (CameraController::Instance)
    CameraController::Instance->kick((object().position() - from).normalised() * kKickOfWounds);
}

// Radiation and gas only eat at what protects from them.
void PlayerMainCharacterController::ReduceArmorDurabilityOnHit(DamageType damageType) {
  const KnownStat* shield = damageType == DamageType::Radiation  ? &KnownStats::statRadiationDefense
                            : damageType == DamageType::ToxicGas ? &KnownStats::statGasDefense
                                                                 : nullptr;
  for (EquipmentName place : {EquipmentName::Head, EquipmentName::Body, EquipmentName::Legs, EquipmentName::Boots}) {
    Item* item = InventoryManager::GetCurrentEquippableItem(place, 0);
    // With a shield set, a piece that gives none of that protection is spared. A null shield
    // spares only empty places and broken pieces.
    if (!item || item->IsBroken() || (shield && statValue(item->stats, shield->get()) == 0)) continue;
    // True is taken to mean that this one point has just broken the piece, so he is told once and
    // not at each later blow.
    if (!item->ChangeDurability(-1)) continue;
    noteEquipmentChange();
    tellPlayer("Hud/ClothesBroke");
  }
  UpdateArmorUI();
}

void PlayerMainCharacterController::dropEverything() {
  leaveSeat();
  forcedOut = false;
  // A StandUp left over from an earlier throw would otherwise cut the next one short.
  cancelCalls(&PlayerMainCharacterController::StandUp);
  cancelCalls(&PlayerMainCharacterController::PickUpOrInteractionCompleted);
  if (interactionObject) interactionObject->BrakeInteraction();
  DisableAuto();
  StopMovingToEnemy();
  StopMovingToInteractable();
  // Old triggers go before the weapon switch is set at the end; the other way round, that one
  // would be lost too.
  animator->resetTriggers();
  Relax();
  EndBuilding();
  endWork();
  animator->setFlag("Attacking", false);
  animator->setTrigger(BaseMovementController::tWeaponSwitchAnimatorHash);
}

void PlayerMainCharacterController::ApplyForce(Vector3 forceVector, float force) {
  if (isDead() || !ragdollDie || forcedOut || IsArriving || InTransit) return;
  dropEverything();
  movementController->Stop();
  movementController->SetInteracting();
  // Set only after dropEverything, which clears it.
  forcedOut = true;
  ragdollDie->EnableRagdoll(force, forceVector.x, forceVector.y, forceVector.z);
  callLater(this, &PlayerMainCharacterController::StandUp, kSecondsOnTheGround);
}

void PlayerMainCharacterController::Applyf() {
  ApplyForce(object().position().normalised(), kTestForce);
}

// He gets up where he lies, unless he was thrown over something that he could not walk back around.
void PlayerMainCharacterController::StandUp() {
  if (isDead() || !ragdollDie) return;
  // The first body of the ragdoll stands for the hips. Without any, the search below starts from
  // where he stood.
  const Body* hips = ragdollDie->loader && !ragdollDie->loader->bodies().empty()
                         ? ragdollDie->loader->bodies().front().get()
                         : nullptr;
  const Vector3 here = object().position();
  // The hips lend only their place on the plan. The height stays his own, so a body still in the
  // air or sunk in a slope does not spoil the search.
  const auto ground = navigation().nearest(hips ? hips->object().position().atHeight(here.y) : here,
                                           kReachOfBodyToGround, navAgent->areas);
  NavigationPath way;
  // A path that ends short, say at a fence, does not count, and he then gets up where he was
  // before the throw.
  if (ground && navigation().findPath(here, *ground, way, navAgent->areas) && way.complete())
    object().setPosition(*ground);
  ragdollDie->DisableRagdoll();
  animator->setTrigger("StandUp");
}

void PlayerMainCharacterController::StandUpCompleted() {
  // Read and cleared in one step: a call without a throw before it still ends the work, but starts
  // no attack.
  const bool wasDown = std::exchange(forcedOut, false);
  endWork();
  // Who has kept his thumb on the button means to fight on.
  if (!wasDown || !isAttackPressed_) return;
  // Takes back the interacting state that ApplyForce has set, before the attack begins.
  movementController->SetIdle();
  Attack(true, true);
}
