#pragma once

#include "engine/core/component.h"
#include "engine/core/scene.h"

// What developers put into a scene to read something in the log.

// Lists the scene's enemies and loot in the log.
class FillTheTable : public Component {
 public:
  void Calculate();

  void onStart() override { callLater(this, &FillTheTable::Calculate, 5); }

  OPERATIONS(Calculate)
};

// Logs how many objects there are. While it is on, each name ends in the number of objects below it.
class TestCount : public Component {
 public:
  void onCreate() override { keepAcrossScenes(object().root()); }
  void onEnable() override;
  void onDisable() override;
};

// Logs where a point comes to lie when it is turned.
class PointRotationTest : public Component {
 public:
  static Vector2 RotatePoint(Vector2 rPoint, Vector2 center, float rAngle);

  Vector2 Point, Pivot, nPoint;
  float Angle = 0;

  void onFrame() override;

  FIELDS(Point, Pivot, Angle)
};
