/*
 * Draws the bust of a face into a texture on the first paint, and again only when its height in
 * pixels changes or setFace has dropped the old one.
 */
#include "engine/faces/face_picture.h"

#include "engine/faces/face.h"
#include "engine/maths/rounding.h"
#include "engine/widgets/drawing/painter.h"

REGISTER(FacePicture)

namespace {

constexpr int kLowestBust = 8, kHighestBust = 1000;  // pixels

}  // namespace

void FacePicture::setFace(Face* face) {
  face_ = face;
  drawn_.reset();
  changed();
}

void FacePicture::paint(Painter& painter) const {
  const Area where = rectangle().area();
  const int height = clamp(halfToEven(where.size().y * painter.scale()), kLowestBust, kHighestBust);
  if (face_ && (!drawn_ || drawn_->height != height)) {
    Pixels bust = face_->drawBust(height);
    drawn_ = std::make_shared<DrawTexture>();
    drawn_->width = bust.width;
    drawn_->height = bust.height;
    drawn_->pixels = std::move(bust.bytes);
  }
  // The texture's left and right edges change places to mirror the bust: looking left, it runs
  // from 1 to 0.
  const float left = looksLeft ? 1 : 0;
  if (drawn_) painter.picture(where, {left, 0}, {1 - left, 1}, shownColour());
}
