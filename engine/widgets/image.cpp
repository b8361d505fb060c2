#include "engine/widgets/image.h"

#include <cmath>

#include "engine/widgets/drawing/painter.h"
#include "engine/widgets/drawing/theme.h"

REGISTER(Image)

namespace {

constexpr float kGrainSteps = 1.7f;

// To the right of the way from the middle in that direction lies what comes later on a clock.
Vector2 clockHand(float turn) {
  return {std::sin(turn * 2 * kPi), std::cos(turn * 2 * kPi)};
}

}  // namespace

void Image::setSprite(std::string_view sprite) {
  if (sprite_ == sprite) return;
  sprite_ = sprite;
  contentChanged();
}

void Image::setFill(float part) {
  part = clamp01(part);
  if (std::exchange(fill_, part) != part) changed();
}

void Image::paint(Painter& painter) const {
  const Colour shown = shownColour();
  if (shown.a <= 0 || fill_ <= 0) return;
  const Area where = rectangle().area();
  if (fill_ >= 1) return paintWhole(painter, where, shown);

  if (fillWay_ == FillWay::Clockwise) {
    // Each half of the clock has straight edges.
    for (const float from : {0.0f, 0.5f}) {
      if (fill_ <= from) break;
      painter.cut(where.centre(), clockHand(from));
      painter.cut(where.centre(), -clockHand(std::min(fill_, from + 0.5f)));
      paintWhole(painter, where, shown);
      painter.endCuts(painter.cuts() - 2);
    }
    return;
  }
  const Vector2 end = where.low + where.size() * fill_, start = where.high - where.size() * fill_;
  if (fillWay_ == FillWay::Right) painter.cut(end, {0, -1});
  if (fillWay_ == FillWay::Left) painter.cut(start, {0, 1});
  if (fillWay_ == FillWay::Up) painter.cut(end, {1, 0});
  if (fillWay_ == FillWay::Down) painter.cut(start, {-1, 0});
  paintWhole(painter, where, shown);
}

void Image::paintWhole(Painter& painter, const Area& where, const Colour& shown) const {
  if (sprite_.empty()) return painter.area(where, shown);
  // Its place among its neighbours tells plates apart, and stays when a list is scrolled.
  const Vector3 place = object().localPosition();
  theme().paint(painter, sprite_, where, shown, {place.x * kGrainSteps, place.y * kGrainSteps});
}
