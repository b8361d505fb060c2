#pragma once

#include "engine/core/reflection.h"
#include "engine/maths/colour.h"
#include "engine/maths/matrix.h"
#include "engine/widgets/drawing/atlas.h"

struct Mesh;

// An icon that is the picture of a model, so that the two can never differ.
struct Portrait {
  // As large as fits, with a line around it that is so many pixels wide.
  Pixels draw(const Mesh& mesh, int size, int outline, const Colour& outlineColour) const;

  Rotation turn;           // without any, the model is seen from behind
  Vector3 stretch = kOne;  // makes thin things stout enough to be read
  float line = 1;          // how much of the usual outline it gets

  FIELDS(turn, stretch, line)
};
