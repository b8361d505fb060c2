#pragma once

#include "engine/animation/animator.h"
#include "engine/navigation/navigation_obstacle.h"

// The boat or the ATV with which the survivor comes to a place: it drives, or is pushed, along a straight line, and
// then stands there.
class VehicleController : public Component {
 public:
  void Arrive(Vector3 startPosition, Vector3 endPosition, float arriveTime, bool drive);
  void EnableObstacle();  // so that others walk around it
  void StartRoutine() { OnArriveStarted(); }
  void EndRoutine();
  Event<> OnArriveStarted;
  Event<> OnArriveStopped;

  void onStart() override;

  Ref<Animator> animator;
  Ref<Object> PlayerParentNode;  // the survivor's seat
  Ref<NavigationObstacle> NavObstacle;
  // Whether the survivor climbs down after it was driven, or pushed.
  bool UnmountDriveAnimation = false;
  bool UnmountPushAnimation = false;
  // Whether the next journey begins on foot: always, or after coming home.
  bool DisableArrivalOnEnd = false;
  bool DisableArrivalOnHome = true;

  FIELDS(animator, PlayerParentNode, NavObstacle, UnmountDriveAnimation, UnmountPushAnimation, DisableArrivalOnEnd,
         DisableArrivalOnHome)
  OPERATIONS(EnableObstacle, StartRoutine, EndRoutine)

 private:
  Routine move(Vector3 from, Vector3 to, float arriveTime);
  void joinLocation();

  bool drive = false;
};
