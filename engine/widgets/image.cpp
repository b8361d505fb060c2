#include "engine/widgets/image.h"

REGISTER(Image)

void Image::setSprite(std::string_view sprite) {
  if (sprite_ == sprite) return;
  sprite_ = sprite;
  contentChanged();
}

void Image::setFill(float part) {
  part = clamp01(part);
  if (fill_ == part) return;
  fill_ = part;
  changed();
}

void Image::setFillWay(FillWay way) {
  fillWay_ = way;
  changed();
}

void Image::setKeepsShape(bool keeps) {
  keepsShape_ = keeps;
  changed();
}

Need Image::need(Axis) const {
  return {};
}
