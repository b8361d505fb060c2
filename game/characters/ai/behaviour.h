#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/content/asset.h"

namespace Character {
class AICharacterController;
}

// What a character with a sheet does, put together in content: states, what is done in each, and when the next begins.
namespace AIBehaviour {

class Behaviour;

// What a character does for as long as he is in a state.
class Action : public Asset {
 public:
  virtual void Initialize(Behaviour&) const {}  // its state begins
  virtual void Execute(Behaviour& behaviour) const = 0;
};

// A question whose answer leads him from one state to the next.
class Decision : public Asset {
 public:
  virtual bool Decide(Behaviour& behaviour) const = 0;
};

// The state for either answer; without a name it stays as it is.
struct Transition {
  Ref<AIBehaviour::Decision> Decision;
  std::string trueStateName;
  std::string falseStateName;

  FIELDS(Decision, trueStateName, falseStateName)
};

struct DynamicState {
  void InitializeActions(Behaviour& behaviour) const;
  void ExecuteActions(Behaviour& behaviour) const;
  // All of them, also after one has switched: the last switch holds.
  void CheckTransitions(Behaviour& behaviour) const;

  std::string stateName;
  std::vector<Ref<Action>> Actions;
  std::vector<Transition> Transitions;

  FIELDS(stateName, Actions, Transitions)
};

// Each character runs a copy of his own.
class Behaviour : public Asset {
 public:
  std::shared_ptr<Behaviour> copy() const;
  void Initialize(Character::AICharacterController& characterController);
  void ExecuteBehaviour();
  void TransitionToState(const std::string& newStateName);
  Character::AICharacterController& CharacterController() const;

  std::string startStateName;
  bool IsActive = true;
  std::vector<DynamicState> BehaviourStates;
  bool AllowStateTransition = true;  // a blow holds the state until it is over
  Event<> OnStateChanged;
  const DynamicState* currentState = nullptr;  // none after a name that no state has: it does nothing any more

  FIELDS(startStateName, IsActive, BehaviourStates, AllowStateTransition)

 private:
  void enter(const std::string& stateName);

  Ref<Character::AICharacterController> characterController_;
};

// He looks about for somebody to fight.
class SearchForTarget : public Action {
  void Execute(Behaviour& behaviour) const override;
};

// He goes after whom he has found.
class MoveToTarget : public Action {
  void Execute(Behaviour& behaviour) const override;
};

// He gets out of his target's reach.
class StepBack : public Action {
  void Execute(Behaviour& behaviour) const override;
};

// He stands still, from one idle clip to the next.
class StayIdle : public Action {
  void Initialize(Behaviour& behaviour) const override;
  void Execute(Behaviour& behaviour) const override;
};

// He strikes at his target.
class AttackTarget : public Action {
  void Initialize(Behaviour& behaviour) const override;
  void Execute(Behaviour& behaviour) const override;
};

// Whether he is badly hurt.
class IsHealthBelowThreshold : public Decision {
 public:
  bool Decide(Behaviour& behaviour) const override;

  float HealthThreshold = 0.25f;

  FIELDS(HealthThreshold)
};

// Whether his target is near enough to be hunted.
class IsTargetInAggressionRange : public Decision {
  bool Decide(Behaviour& behaviour) const override;
};

// Whether it is near enough to be struck.
class IsTargetInCombatRange : public Decision {
  bool Decide(Behaviour& behaviour) const override;
};

}  // namespace AIBehaviour
