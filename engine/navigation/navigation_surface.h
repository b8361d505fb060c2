#pragma once

#include "engine/core/component.h"
#include "engine/navigation/navigation_shape.h"
#include "engine/physics/physics.h"

// Makes walkable ground of a scene: of all solid colliders on its layers, as they stand when the mesh is built. Moving
// bodies, characters and obstacles don't count. The mesh is built when it is first needed.
class NavigationSurface : public Component {
 public:
  int layers = kSeenLayers;
  bool onlyBelow = false;  // this object and its children instead of everything that is loaded

  // Builds it anew from what is there now; unchanged parts are kept.
  void Build();

  void onEnable() override;
  // By now the scene is complete.
  void onStart() override { Build(); }
  void onDisable() override;

  std::vector<NavigationShape> shapes() const;

  FIELDS(layers, onlyBelow)
  OPERATIONS(Build)
};

// What kind of ground an object is, with all below it.
class GroundKind : public Component {
 public:
  int area = kNotWalkable;  // or a number from 0, plain ground, to 15
  bool isIgnored = false;   // as if it were not there

  FIELDS(area, isIgnored)
};
