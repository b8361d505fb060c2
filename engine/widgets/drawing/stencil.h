#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/maths/vector2.h"

// One line of a drawing, with its curves cut into short straight pieces. y runs downwards.
struct Contour {
  std::vector<Vector2> points;
  bool isClosed = false;
};
using Contours = std::vector<Contour>;

// Reads a path: M, L, Q, C and Z as in drawings everywhere; O is an ellipse (x, y, across, down) and R a rectangle
// (x, y, width, height).
Contours contoursOf(std::string_view path);

// A pen draws an even line; a brush is set down and lifted, so that its line is thin at both ends.
enum class Nib { Pen, Brush };

// How much of each pixel a shape covers. It is only as large as the shape.
class Stencil {
 public:
  Stencil() = default;
  // Contours and widths are in pixels.
  static Stencil filled(const Contours& shape);
  static Stencil stroked(const Contours& shape, float width, Nib nib = Nib::Pen);
  Stencil blurred(int radius) const;

  GridPoint low() const { return low_; }
  GridPoint size() const { return size_; }

  // From 0 to 1, anywhere.
  float at(GridPoint pixel) const {
    const GridPoint place = pixel - low_;
    const bool isInside = place.x >= 0 && place.y >= 0 && place.x < size_.x && place.y < size_.y;
    return isInside ? static_cast<float>(cover_[place.y * size_.x + place.x]) / 255 : 0;
  }

  // Calls `paint(pixel, cover)` for all that it covers of a picture of that size, when it is moved so far.
  template <class Paint>
  void forEachPixel(GridPoint picture, GridPoint moved, Paint paint) const {
    const GridPoint first = low_ + moved;
    for (int y = std::max(0, first.y); y < std::min(picture.y, first.y + size_.y); ++y) {
      for (int x = std::max(0, first.x); x < std::min(picture.x, first.x + size_.x); ++x) {
        const std::uint8_t cover = cover_[(y - first.y) * size_.x + x - first.x];
        if (cover) paint(GridPoint{x, y}, static_cast<float>(cover) / 255);
      }
    }
  }

 private:
  Stencil(GridPoint low, GridPoint size);
  static Stencil around(const Contours& shape, float margin);
  void addLine(Vector2 from, Vector2 to, float radiusFrom, float radiusTo);
  void blurAlong(int radius, int lines, int lineStep, int length, int step);

  GridPoint low_;
  GridPoint size_;
  std::vector<std::uint8_t> cover_;
};
