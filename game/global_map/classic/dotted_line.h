#pragma once

#include <string>

#include "engine/widgets/widget.h"

// A row of dots on the older map: the way that the survivor or a threat still has to go.
class DottedLine : public Widget {
 public:
  DottedLine() : Widget(false) {}

  // Both ends count from the middle of the widget. The dots count from the goal, so they lie still while it shortens.
  void draw(Vector3 goal, Vector3 traveller);
  void paint(Painter& painter) const override;

  std::string dot;  // an icon
  float size = 18;
  float every = 30;

  FIELDS(dot, size, every)

 private:
  Vector2 goal_;
  Vector2 traveller_;
};
