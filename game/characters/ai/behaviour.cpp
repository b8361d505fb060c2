/*
 * Runs a character's behaviour as a state machine. ExecuteBehaviour carries out the actions of the
 * current state and then asks its transitions, whose decisions pick the name of the state to
 * enter. Actions and decisions are const and keep no progress: that lies in the character and in
 * the Behaviour handed to them. Initialize has to come first, since it sets the character and
 * enters the start state.
 */
#include "game/characters/ai/behaviour.h"

#include "game/characters/ai/ai_character_controller.h"

REGISTER(AIBehaviour::Behaviour)
REGISTER(AIBehaviour::SearchForTarget)
REGISTER(AIBehaviour::MoveToTarget)
REGISTER(AIBehaviour::StepBack)
REGISTER(AIBehaviour::StayIdle)
REGISTER(AIBehaviour::AttackTarget)
REGISTER(AIBehaviour::IsHealthBelowThreshold)
REGISTER(AIBehaviour::IsTargetInAggressionRange)
REGISTER(AIBehaviour::IsTargetInCombatRange)

namespace AIBehaviour {

namespace {

constexpr float kOutOfReach = 3.5f;

}  // namespace

void DynamicState::InitializeActions(Behaviour& behaviour) const {
  for (const Action* action : Actions) action->Initialize(behaviour);
}

void DynamicState::ExecuteActions(Behaviour& behaviour) const {
  for (const Action* action : Actions) action->Execute(behaviour);
}

void DynamicState::CheckTransitions(Behaviour& behaviour) const {
  if (!behaviour.AllowStateTransition) return;
  for (const Transition& way : Transitions) {
    behaviour.TransitionToState(way.Decision->Decide(behaviour) ? way.trueStateName : way.falseStateName);
    // A name that no state has ends the behaviour, and a later transition must not start it again.
    if (!behaviour.currentState) return;
  }
}

std::shared_ptr<Behaviour> Behaviour::copy() const {
  auto own = std::make_shared<Behaviour>();
  own->startStateName = startStateName;
  own->IsActive = IsActive;
  // The states are copied, while the actions and decisions in them stay shared assets.
  // `currentState` is left out because it would point into the other one's list; Initialize sets
  // it.
  own->BehaviourStates = BehaviourStates;
  own->AllowStateTransition = AllowStateTransition;
  return own;
}

void Behaviour::Initialize(Character::AICharacterController& characterController) {
  characterController_ = &characterController;
  enter(startStateName);
}

Character::AICharacterController& Behaviour::CharacterController() const {
  return *characterController_;
}

void Behaviour::ExecuteBehaviour() {
  if (!IsActive || !currentState) return;
  const DynamicState& state = *currentState;
  state.ExecuteActions(*this);
  state.CheckTransitions(*this);
}

void Behaviour::TransitionToState(const std::string& newStateName) {
  // Naming the present state neither initialises its actions anew nor raises the event. An unknown
  // name does raise it, after the state has become null.
  if (newStateName.empty() || (currentState && currentState->stateName == newStateName)) return;
  enter(newStateName);
  OnStateChanged();
}

void Behaviour::enter(const std::string& stateName) {
  const auto found = std::ranges::find(BehaviourStates, stateName, &DynamicState::stateName);
  // Points into `BehaviourStates`, so that list must not change while the behaviour runs. Of two
  // states with one name the first is taken.
  currentState = found == BehaviourStates.end() ? nullptr : &*found;
  if (currentState) currentState->InitializeActions(*this);
}

void SearchForTarget::Execute(Behaviour& behaviour) const {
  behaviour.CharacterController().SearchForTarget();
}

void MoveToTarget::Execute(Behaviour& behaviour) const {
  auto& character = behaviour.CharacterController();
  if (character.AttackTarget) character.MoveTo(character.AttackTarget->object().position());
}

void StepBack::Execute(Behaviour& behaviour) const {
  auto& character = behaviour.CharacterController();
  if (!character.AttackTarget) return;
  const Vector3 target = character.AttackTarget->object().position();
  // A point 3.5 from the target, on his side of it and at its height. How far off he was does not
  // matter: from 2 he is led out to 3.5, from 5 in to it.
  character.MoveTo(target + (character.object().position() - target).atHeight(0).normalised() * kOutOfReach);
}

void StayIdle::Initialize(Behaviour& behaviour) const {
  // As if a clip had just ended, so that the first Execute starts one instead of waiting for an
  // end that never comes.
  behaviour.CharacterController().IsIdleCompleted = true;
}

void StayIdle::Execute(Behaviour& behaviour) const {
  auto& character = behaviour.CharacterController();
  if (!std::exchange(character.IsIdleCompleted, false)) return;
  character.Stop();
  character.StayIdle();
}

void AttackTarget::Initialize(Behaviour& behaviour) const {
  behaviour.CharacterController().IsAttackCompleted = true;
}

void AttackTarget::Execute(Behaviour& behaviour) const {
  auto& character = behaviour.CharacterController();
  if (!character.IsAttackCompleted) return;
  // After each blow the transitions get one turn, also when it has left him without a target.
  if (!std::exchange(behaviour.AllowStateTransition, true) || !character.IsTargetAvailableForCombat()) return;
  character.Stop();
  character.LookAt(character.AttackTarget->object().position());
  character.Attack();
  // Both go down together. While the blow lasts, neither another blow nor a transition gets
  // through; once the clip reports its end, the next Execute only opens the transitions, and the
  // one after that may strike again.
  character.IsAttackCompleted = behaviour.AllowStateTransition = false;
}

bool IsHealthBelowThreshold::Decide(Behaviour& behaviour) const {
  const auto& character = behaviour.CharacterController();
  // At a threshold of 0.25 and 100 health on the sheet, 24 is below it and 25 is not.
  return HealthThreshold * static_cast<float>(character.CharacterInfo->health) > static_cast<float>(character.health);
}

bool IsTargetInAggressionRange::Decide(Behaviour& behaviour) const {
  return behaviour.CharacterController().AttackTarget;
}

bool IsTargetInCombatRange::Decide(Behaviour& behaviour) const {
  return behaviour.CharacterController().IsTargetAvailableForCombat();
}

}  // namespace AIBehaviour
