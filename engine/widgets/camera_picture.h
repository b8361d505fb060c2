#pragma once

#include "engine/scenery/texture.h"
#include "engine/widgets/widget.h"

// Shows on a canvas what a camera sees that draws into a texture: a figure in a window, a view from elsewhere.
class CameraPicture : public Widget {
 public:
  CameraPicture() : Widget(false) {}

  Ref<Texture> seen;  // the camera's target

  void paint(Painter& painter) const override;
  std::shared_ptr<const DrawTexture> texture() const override;

  FIELDS(seen)
};
