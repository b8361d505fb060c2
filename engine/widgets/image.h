#pragma once

#include "engine/widgets/layout.h"
#include "engine/widgets/widget.h"

// The way in which a partly filled picture grows.
ENUM(FillWay, Right, Left, Up, Down, Clockwise)

// A plate of the theme, the icon of whatever its sprite names, or a plain coloured area without one.
class Image : public Widget {
 public:
  Image() : Widget(true) {}

  // By name; an empty one shows a plain area.
  const std::string& sprite() const { return sprite_; }
  void setSprite(std::string_view sprite);

  // The part that is shown, from 0 to 1.
  float fill() const { return fill_; }
  void setFill(float part);
  FillWay fillWay() const { return fillWay_; }
  void paint(Painter& painter) const override;

  FIELDS(sprite_, fill_, fillWay_)

 private:
  void paintWhole(Painter& painter, const Area& where, const Colour& shown) const;

  std::string sprite_;
  float fill_ = 1;
  FillWay fillWay_ = FillWay::Right;
};
