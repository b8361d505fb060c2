#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/matrix.h"
#include "engine/widgets/drawing/atlas.h"
#include "engine/widgets/drawing/text_block.h"
#include "engine/widgets/rectangle.h"

// Turns what widgets show into triangles. A widget paints in its own measure; the painter knows where that lies in the
// window, cuts off what must not be seen, and keeps edges on whole pixels.
class Painter {
 public:
  explicit Painter(DrawList& list);

  // For the next widget. `toWindow` gives pixels from the lower left corner.
  void begin(const Matrix& toWindow, const Area& seen, float opacity);

  // Pixels for one unit.
  float scale() const { return scale_; }

  void area(const Area& where, const Colour& colour) { area(where, colour, colour); }
  void area(const Area& where, const Colour& top, const Colour& bottom) { area(where, {top, top, bottom, bottom}); }
  // From the upper left corner on, clockwise.
  void area(const Area& where, const std::array<Colour, 4>& corners);
  // Part of a drawing from the atlas; `from` and `to` are places in it, the upper left one first.
  void picture(const Area& where, Vector2 from, Vector2 to, const Colour& colour);
  void picture(const Area& where, const AtlasPicture& drawing, const Colour& colour) {
    picture(where, drawing.from, drawing.to, colour);
  }
  // One line of a text; the corner is the upper left one of the whole text.
  void text(const TextBlock& block, const TextBlock::TextLine& line, Vector2 corner, const Colour& colour);

  // Until the next widget, shows only what lies on the inner side of a line. The way points along it, the inner side is
  // to its right.
  void cut(Vector2 point, Vector2 way);
  void endCuts(std::size_t left);
  std::size_t cuts() const { return cuts_.size(); }

 private:
  struct Corner {
    Vector2 place;  // pixels from the upper left corner of the window
    Vector2 picture;
    Colour colour;
  };
  struct Cut {
    Vector2 inwards;
    float distance;
  };

  Vector2 toWindow(Vector2 point) const;
  void letter(const TextBlock::Letter& letter, Vector2 corner, const Colour& colour);
  void quad(std::array<Corner, 4> corners);
  void polygon(std::span<const Corner> corners);
  std::vector<Corner> cutOff(const std::vector<Corner>& corners, const Cut& cut) const;

  DrawList& list_;
  float windowHeight_;
  Matrix placement_;
  float scale_ = 1;
  bool upright_ = true;
  float opacity_ = 1;
  std::vector<Cut> cuts_;
};
