/*
 * Paints the camera's target over the widget's whole rectangle and hands out the target's shared
 * pixels, so that the drawn triangles get a texture of their own; without a target it does
 * neither.
 */
#include "engine/widgets/camera_picture.h"

#include "engine/widgets/drawing/draw_list.h"
#include "engine/widgets/drawing/painter.h"

REGISTER(CameraPicture)

void CameraPicture::paint(Painter& painter) const {
  if (seen) painter.picture(rectangle().area(), {0, 0}, {1, 1}, shownColour());
}

// A single clear pixel until the player program draws there.
std::shared_ptr<const DrawTexture> CameraPicture::texture() const {
  if (!seen) return nullptr;
  if (!seen->pixels) {
    seen->pixels = std::make_shared<DrawTexture>();
    seen->pixels->width = seen->pixels->height = 1;
    seen->pixels->pixels.assign(4, 0);
  }
  return seen->pixels;
}
