#pragma once

#include "engine/maths/vector2.h"
#include "engine/scenery/texture.h"

// Soft spots, the round cells of foam, or the web of light that lies on the bottom of shallow water.
ENUM(PatternKind, Patches, Cells, Web)

// A grey picture that a few numbers describe. It has no seams, so it can be laid side by side without end.
class Pattern : public Texture {
 public:
  std::shared_ptr<DrawTexture> picture() override;

  PatternKind kind = PatternKind::Patches;
  Vector2 cells{6, 6};  // across and down: whole numbers
  float sharpness = 1;  // above 1 only the brightest spots are left
  int seed = 0;

  FIELDS(kind, cells, sharpness, seed)
};
