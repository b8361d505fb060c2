#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/tutorials/pointer_handler.h"
#include "game/world/scripts/goal_to_point.h"

// Lays a row of marks from the survivor to a goal, and lets the pointer follow them.
class WayPointsController : public Component {
 public:
  void CreatePath(Object* goal);
  std::vector<Vector3> GetPathCorners(Object* goal);  // throws when there is no way
  std::vector<Vector3> RemoveExcessPathCorners(const std::vector<Vector3>& corners) const;
  std::vector<Ref<GoalToPoint>> InstantiatePoints(const std::vector<Vector3>& corners);
  void ShowPointerToTarget(const std::vector<Ref<GoalToPoint>>& path);
  void SetPath();

  Ref<PointerHandler> pointer;
  Ref<GoalToPoint> pointTemplate;
  float minDistanceBetweenPoints = 1.5f;
  Ref<Object> testTarget;
  std::vector<Ref<GoalToPoint>> points;

  FIELDS(pointer, pointTemplate, minDistanceBetweenPoints, testTarget)
  OPERATIONS(SetPath)

 private:
  Routine blink(std::string name);

  Ref<Object> currentWay;
  std::vector<Ref<GoalToPoint>> currentPath;
};
