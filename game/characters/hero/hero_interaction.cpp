/*
 * Turns one press of the use button into a walk, a piece of work and its end. Interact takes the
 * thing that chooseThing has picked, and either starts beginWork on the spot or sends him off
 * through walkUpTo, whose arrival leads to the same beginWork. From there the kind of thing
 * decides between picking up, searching, sitting and work with a tool. InteractionFlag says that
 * the work is to go on after the present stroke, IsMovingToInteract that he is on his way, and
 * LockInteractionTarget keeps chooseThing from changing the goal. PickUpOrInteractionCompleted and
 * AttackCompleted close the work and release these flags.
 */
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/localisation/localisation.h"
#include "engine/navigation/agent.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/inventory/survivor/hp_manager.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/ui/hud/status.h"
#include "game/world/interaction/container_object.h"
#include "game/world/traps/requirement_triggers.h"

// The use button: he walks up to the chosen thing, and does what its kind asks for.

using State = BaseMovementController::CharacterState;

namespace {

// Metres added to the reach once a walk is over, so that one which ends a little short still
// counts. A press on the spot is measured with 0.
constexpr float kSlackAfterWalk = 0.35f;
// For so long auto mode passes over a thing that it walked to and could not reach or use.
constexpr double kSecondsAfterVainWalk = 10;
constexpr float kFarFromWhatHeWants = 5;
constexpr double kSecondsOfUse = 1.75;
constexpr double kSecondsOfOpening = 0.25;
constexpr float kRecoveryWhileSitting = 2;

// The clip for work with a tool; none where that tool is of no use for it.
const char* triggerOf(InteractionType work, RequiredInstrument tool) {
  using enum RequiredInstrument;
  const bool inside = work == InteractionType::WreckingInterior;
  // Mining and felling name their clip whatever the tool is. Whether he has a fit one is for
  // workWithTool to check.
  if (work == InteractionType::Mining) return "MiningTrigger";
  if (work == InteractionType::Felling) return "FellingTrigger";
  if (work == InteractionType::Throw) return tool == DevilsBrew || tool == EMPGrenade ? "ThrowTrigger" : nullptr;
  if (tool == CircularSaw) return inside ? "CircularSawWreckingInteriorTrigger" : "CircularSawWreckingTrigger";
  if (tool == FlameCutter) return inside ? "FlameCutterWreckingInteriorTrigger" : "FlameCutterWreckingTrigger";
  if (inside) return "InteriorWreckingTrigger";
  return textOf(tool).ends_with("Vizudoz") ? "VizuDozWreckingTrigger" : "AxeWreckingTrigger";
}

// The factor is stored before HomeHealthRecovery is called, so that this call already finds the
// new one.
void setRecoveryAtHome(float factor) {
  auto* medicine = HPManager::Instance.get();
  if (!medicine) return;
  medicine->sittingMultiplier = factor;
  medicine->HomeHealthRecovery(KnownStats::zaderadePerk_HomeHealthRecovery.live());
}

}  // namespace

// Asks the same question as walkUpTo, with the same arguments, so that what canUse lets through is
// also what he can set out for.
bool PlayerMainCharacterController::canWalkTo(const InteractionObject& thing) const {
  return placeToUse(thing, object().position(), navAgent->areas).has_value();
}

// The order of the checks matters: a press during work does no more than get him out of a seat,
// and nothing new begins until that work has ended.
void PlayerMainCharacterController::Interact() {
  if (is(State::Interacting)) {
    leaveSeat();
    return;
  }
  if (IsArriving || isDead()) return;
  InteractionObject* thing = chosenThing_;
  // Whoever wants the rock before him doesn't run off to a fire behind the house instead, but hears what he lacks.
  const bool isNear = thing && (thing->DistanceToPlayer <= kFarFromWhatHeWants ||
                                isInReach(*thing, object().position(), kSlackAfterWalk));
  // tellWhatIsLacking stands last, so it is asked just for the player's own press with nothing
  // near. A thing at 5 m is still near; one at 8 m and out of reach is not.
  const bool isRefused = !AutoFlag && !isNear && tellWhatIsLacking();
  if (isRefused) TapSounds::refuse();
  if (!thing || isRefused) return SetInteractionFlag(false);
  stopSneaking();
  awaitedBlow_.stop();
  if (is(State::Attacking)) {
    AttackFlag = false;
    if (AutoFlag) return;
    InteractionFlag = true;
    // A second press during the same blow finds the routine waiting and merely sets
    // InteractionFlag again.
    if (!awaitedUse_) awaitedUse_ = start(useAfterBlow());
    return;
  }
  // Whoever presses again in the middle of a search is not to wait for longer.
  const auto* box = dynamic_cast<const ContainerObject*>(thing);
  if (!thing->canInteract || (box && box->isBeingSearched())) return;

  // Must be worked out before the next line overwrites interactionObject, or the comparison would
  // hold for whatever he had been heading for. It spares a repeated press, such as those of auto
  // mode, from starting the same walk again.
  const bool isOnHisWay = IsMovingToInteract && is(State::Moving) && interactionObject == thing;
  interactionObject = thing;
  if (isInReach(*thing, object().position(), 0)) {
    beginWork(*thing);
  } else if (!isOnHisWay) {
    walkUpTo(*thing);
  }
}

// Whoever presses the button during a blow means what he can use after it. Has he let it go by then, that was a tap; a
// new blow or a step is a change of mind.
Routine PlayerMainCharacterController::useAfterBlow() {
  while (is(State::Attacking)) co_await nextFrame();
  if (!is(State::Idle)) co_return;
  // Read before Interact, because both walkUpTo and beginWork overwrite the flag.
  const bool isHeld = InteractionFlag;
  Interact();
  if (!isHeld) StopInteract();
}

void PlayerMainCharacterController::walkUpTo(InteractionObject& thing) {
  StopMovingToEnemy();
  // A new walk forgets a release that belonged to an earlier one. InteractionFlag stays down until
  // beginWork sets it on arrival.
  InteractionFlag = DelayedDisableInteractFlag = IsMovingToInteract = false;
  const auto goal = placeToUse(thing, object().position(), navAgent->areas);
  if (!goal) return;
  // Has to be set before MoveTo, since arriveAtThing takes a cleared flag for a walk that was
  // called off.
  IsMovingToInteract = true;
  movementController->OnDestinationReached.remove(this);
  // If no walk begins, arriveAtThing judges at once, with the slack, whether he stands close
  // enough.
  if (!movementController->MoveTo(goal->position, goal->stoppingDistance)) return arriveAtThing();
  movementController->OnDestinationReached.add(this, &PlayerMainCharacterController::arriveAtThing);
}

// Doesn't halt his legs: an arrival after this finds the flag cleared and starts nothing. A use
// that waits for the end of a blow is dropped too.
void PlayerMainCharacterController::StopMovingToInteractable() {
  IsMovingToInteract = false;
  awaitedUse_.stop();
}

void PlayerMainCharacterController::arriveAtThing() {
  movementController->OnDestinationReached.remove(this);
  InteractionObject* thing = IsMovingToInteract ? interactionObject.get() : nullptr;
  // IsMovingToInteract is still true here on purpose, because beginWork reads it to tell a walk
  // from a press on the spot.
  if (thing && thing->canInteract && isInReach(*thing, object().position(), kSlackAfterWalk)) return beginWork(*thing);
  IsMovingToInteract = false;
  if (thing && AutoFlag) leaveAlone(*thing, kSecondsAfterVainWalk);
}

// A button that was let go on the way is worth one stroke.
void PlayerMainCharacterController::StopInteract() {
  DelayedDisableInteractFlag = IsMovingToInteract;
  if (AutoFlag) DisableAuto();
  InteractionFlag = false;
}

void PlayerMainCharacterController::beginWork(InteractionObject& thing) {
  using enum InteractionType;
  movementController->Stop();
  movementController->SetIdle();
  // On the spot this is true, and a later release ends the work. After a walk it depends on the
  // button: let go on the way, DelayedDisableInteractFlag is true, the result is false, and
  // AttackCompleted ends the work after the first stroke.
  InteractionFlag = AutoFlag || !IsMovingToInteract || !DelayedDisableInteractFlag;
  IsMovingToInteract = false;
  LockInteractionTarget = true;
  // Whoever has heard somebody out, or read a notice, goes on to the next. A bench or a mirror he may want again.
  using enum InteractionTypeIcons;
  const bool isHeardOut = thing.InteractionTypeIcon == Dialoge_Talk || thing.InteractionTypeIcon == Search;
  // metresTo adds a metre to this thing while he stays within half a metre of heardFrom_, so a
  // neighbour about as near gets its turn.
  heardOut_ = isHeardOut ? &thing : nullptr;
  heardFrom_ = object().position();
  // A completion still pending from earlier work would otherwise clear the flags in the middle of
  // this one.
  cancelCalls(&PlayerMainCharacterController::PickUpOrInteractionCompleted);

  switch (thing.interactionType) {
    case PickUp:
      return pickUp(thing);
    case Interacting:
      playWork(thing, "ActivateTrigger");
      callLater(this, &PlayerMainCharacterController::PickUpOrInteractionCompleted, kSecondsOfUse);
      return thing.ApplyInteraction();
    case Chest:
      return search(thing);
    case None:
      LockInteractionTarget = InteractionFlag = false;
      return thing.ApplyInteraction();
    case InteractingELock:
      return playWork(thing, "ActivatePult");
    case Sit:
    case Sunbathing:
      return takeSeat(thing);
    default:
      return workWithTool(thing);
  }
}

// He faces the look-at point of the place where he stands, if it has one, or else the thing
// itself. The last argument is turned round: the movement controller is told not to turn him.
void PlayerMainCharacterController::playWork(InteractionObject& thing, NameHash trigger, bool holdsHim, bool turnsHim) {
  const InteractionPoint* stand = standPointAt(thing, object().position());
  Object* lookAt = stand && stand->LookAtPoint ? stand->LookAtPoint.get() : &thing.GetObjectPoint();
  movementController->Interact(&thing.object(), trigger, holdsHim, lookAt, !turnsHim);
}

void PlayerMainCharacterController::pickUp(InteractionObject& thing) {
  InteractionObject::ResetInventoryCheck();
  // A full bag ends it before the clip and before the thing is touched. In auto mode the message
  // still comes, but not the sound.
  if (!thing.CheckInventory()) {
    if (!AutoFlag) TapSounds::refuse();
    if (Status::Instance) Status::Instance->AddMessage(localisation().textOrTerm("Inventory/IsFull_Inventories"));
    LockInteractionTarget = InteractionFlag = false;
    return;
  }
  playWork(thing, "PickupTrigger");
  thing.ApplyInteraction();
}

// The search belongs to the thing, and ends when he walks off.
void PlayerMainCharacterController::search(InteractionObject& thing) {
  const auto* container = dynamic_cast<ContainerObject*>(&thing);
  // A container already searched opens quickly, as does a thing without a search time, which also
  // keeps the division below from meeting zero. With 4 seconds the speed is 0.25.
  if (thing.InteractionTime > 0 && (!container || !container->IsCheked)) {
    animator->setValue("InteractionSpeed", 1 / thing.InteractionTime);
    playWork(thing, "SurveyTrigger", false);
    // Both are released at once, so he may walk off and choose something else while the search
    // runs.
    LockInteractionTarget = InteractionFlag = false;
  } else {
    movementController->face(thing.GetObjectPoint().position());
    animator->setFlag("Interacting", true);
    callLater(this, &PlayerMainCharacterController::PickUpOrInteractionCompleted, kSecondsOfOpening);
  }
  thing.ApplyInteraction();
}

void PlayerMainCharacterController::workWithTool(InteractionObject& thing) {
  const Tool tool = findTool(thing.GetRequiredInstruments());
  const char* trigger = triggerOf(thing.interactionType, tool.kind());
  // Gives up if no clip fits the tool, or if one is needed and he has none. Work that needs no
  // tool goes on without an entry.
  if (!trigger || (!tool.item && thing.needsInstrument())) {
    LockInteractionTarget = InteractionFlag = false;
    return;
  }
  animator->setFlag("Interacting", true);
  playWork(thing, trigger);
  if (!tool.entry) return;
  ActivateInstument(*tool.entry);
  const bool inside = thing.interactionType == InteractionType::WreckingInterior;
  // Comes after ActivateInstument, which creates InstrumentObject on first use.
  if (tool.kind() == RequiredInstrument::FlameCutter && tool.entry->InstrumentObject)
    tool.entry->InstrumentObject->call(inside ? "StartLowAnimation" : "StartAnimation");
}

// ApplyInteraction is called here and again by getUp, so the seat hears of both his coming and his
// going.
void PlayerMainCharacterController::takeSeat(InteractionObject& seat) {
  const bool sits = seat.interactionType == InteractionType::Sit;
  animator->setFlag("Interacting", true);
  seat.ApplyInteraction();
  const InteractionPoint* stand = standPointAt(seat, object().position());
  if (stand && stand->LookAtPoint) navAgent->warp(stand->InteractionPosition->position());
  showWeapon(false);

  (sits ? isSitting : isSunbathing) = true;
  if (sits) setRecoveryAtHome(kRecoveryWhileSitting);
  playWork(seat, sits ? "SitTrigger" : "SunbathingTrigger", true, false);
  animator->setFlag(sits ? "Sitting" : "Sunbathing", true);
}

// True whenever he was seated, even just after getting up, since the two flags last until endWork.
bool PlayerMainCharacterController::leaveSeat() {
  if (isSitting) StopSitting();
  if (isSunbathing) StopSunbathing();
  return isSitting || isSunbathing;
}

void PlayerMainCharacterController::StopSitting() {
  setRecoveryAtHome(1);
  getUp("Sitting");
}

void PlayerMainCharacterController::StopSunbathing() {
  getUp("Sunbathing");
}

// The stick asks for it in every frame; the seat hears of it once.
void PlayerMainCharacterController::getUp(NameHash pose) {
  // The animator's flag, set by takeSeat, serves as the memory of whether he has already risen.
  if (!animator->flag(pose)) return;
  animator->setFlag(pose, false);
  InteractionFlag = false;
  if (interactionObject) interactionObject->ApplyInteraction();
}

// Unlike endWork, this neither hides a tool nor brings the weapon back.
void PlayerMainCharacterController::PickUpOrInteractionCompleted() {
  InteractionFlag = LockInteractionTarget = false;
  animator->setFlag("Interacting", false);
  if (is(State::Interacting) && !forcedOut) movementController->hitPerformed = true;
}

void PlayerMainCharacterController::AttackCompleted() {
  if (forcedOut || !is(State::Interacting)) return;
  InteractionObject* thing = interactionObject;
  // CanInteract is asked afresh after each stroke, as the tool may have broken or been used up by
  // it.
  const bool isUsable = thing && thing->isRunning() && thing->canInteract && CanInteract(thing);
  // A throw and a seat end after one round, even with the button held.
  const bool repeats = isUsable && thing->interactionType != InteractionType::Throw && !isSitting && !isSunbathing;
  if (!InteractionFlag || !repeats) endWork();
  showUseIcon(isUsable ? thing : nullptr);
}

// The seat flags fall here and not in getUp, so he counts as seated until the clip is through.
void PlayerMainCharacterController::endWork() {
  isSitting = isSunbathing = InteractionFlag = LockInteractionTarget = false;
  animator->setFlag("Interacting", false);
  movementController->hitPerformed = true;
  takeWeaponPose(false);
  HideInteractionItems();
  showWeapon(true);
}

void PlayerMainCharacterController::StartBuilding() {
  if (AutoFlag) DisableAuto();
  // A plan still waiting to be unrolled is replaced, so that two routines don't run side by side.
  buildingRoutine.stop();
  buildingRoutine = start(unrollPlan());
}

Routine PlayerMainCharacterController::unrollPlan() {
  while (!is(State::Idle) || IsArriving) co_await nextFrame();
  stopSneaking();
  if (currentBodyController) currentBodyController->showPlan(true);
  animator->setTrigger("BlueprintTrigger");
  animator->setFlag("Interacting", true);
  showWeapon(false);
}

void PlayerMainCharacterController::EndBuilding() {
  // Stopped first: a routine still waiting for him to be idle would otherwise unroll the plan
  // after building has ended.
  buildingRoutine.stop();
  if (currentBodyController) currentBodyController->showPlan(false);
  animator->setFlag("Interacting", false);
  showWeapon(true);
}
