#pragma once

#include "engine/widgets/widget.h"

class Face;

// Shows a face as a bust. That is too large for the atlas, so it has a texture of its own, drawn for the size in which
// it is seen.
class FacePicture : public Widget {
 public:
  FacePicture() : Widget(false) {}

  // The picture stays when the face itself is gone.
  void setFace(Face* face);

  void paint(Painter& painter) const override;
  std::shared_ptr<const DrawTexture> texture() const override { return drawn_; }

  bool looksLeft = false;

  FIELDS(looksLeft)

 private:
  Ref<Face> face_;
  mutable std::shared_ptr<DrawTexture> drawn_;
};
