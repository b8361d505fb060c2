#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Agent;
class Animator;

// The legs of somebody whom a quest sends about: he runs to a point and tells when he is there, follows the survivor,
// strolls from point to point or lies down.
class NpcMovementController : public Component {
 public:
  MEMBER_ENUM(MovmentState, Idle, RunToPoint, WalkToPoint, FollowForCharacter, Patrolling)

  void RunToPoint(Object& target);
  void MoveToPoint(Object& target);  // he stands there at once
  void FollowForMainCharacter();
  void Patrolling(float delay);
  void Stop();
  void SetLaying(bool state);
  // What a saved state says; he stops where its target is gone.
  void ChangeMovementBehaviour(MovmentState state, const std::string& targetName);

  void SetPatrolPoints(const std::vector<std::string>& names);  // after those that he has
  void ResetPatrolPoints(const std::vector<std::string>& names);
  void ClearPatrolPointList() { patrolPoints.clear(); }

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  Ref<Object> exclamationNote;  // shown while he waits
  std::vector<Ref<Object>> patrolPoints;
  float patrolDelay = 5;  // his longest pause
  MovmentState currMovmentState = MovmentState::Idle;
  Ref<Object> targetPoint;

  FIELDS(exclamationNote, patrolPoints, patrolDelay, currMovmentState)
  OPERATIONS(FollowForMainCharacter, Patrolling, Stop, SetLaying)

 private:
  void SetDestination(Object& target);
  bool isWalkedAround() const;
  Routine patrol(float delay);

  Ref<Animator> anim;
  Ref<Agent> navAgent;
  RoutineHandle patrollingRoutine;
};
