#pragma once

#include "engine/widgets/rectangle.h"

namespace Corvane::Inventory {

// Shrinks a page on sheets that are lower than the one it was made for.
class PageHeightFitter : public Component {
 public:
  float referenceHeight = 1080;

  void onCreate() override;
  void onLateFrame() override;

  FIELDS(referenceHeight)

 private:
  Ref<Rectangle> _rt;
  Vector2 _basePosition;
  Vector3 _baseScale;
};

}  // namespace Corvane::Inventory
