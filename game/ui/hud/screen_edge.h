#pragma once

#include "engine/widgets/widget.h"

// A glow along the edges of its rectangle that fades inwards.
class ScreenEdge : public Widget {
 public:
  ScreenEdge() : Widget(false) {}

  void paint(Painter& painter) const override;

  float depth = 160;

  FIELDS(depth)
};
