#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/vector2.h"
#include "engine/widgets/drawing/draw_list.h"

// A drawing of its own: four bytes a pixel, red, green, blue and opacity, the top row first.
struct Pixels {
  Pixels() = default;
  Pixels(int width, int height) : width(width), height(height), bytes(static_cast<std::size_t>(width) * height * 4) {}

  std::uint8_t* at(int x, int y) { return &bytes[(static_cast<std::size_t>(y) * width + x) * 4]; }
  const std::uint8_t* at(int x, int y) const { return const_cast<Pixels*>(this)->at(x, y); }

  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> bytes;
};

// Lays a colour over one pixel; `cover` is the part of it that is hit.
void blend(std::uint8_t* pixel, const Colour& colour, float cover);

// Where a drawing lies in the atlas, in parts of the whole.
struct AtlasPicture {
  Vector2 from;  // the upper left corner
  Vector2 to;
  int width = 0;  // in pixels
  int height = 0;
};

// The one texture of all widgets: letters, icons and the pieces of the theme, each drawn when it is first needed and
// for the size in which it is seen. So a window full of different things is still drawn in one go.
class Atlas {
 public:
  using Key = std::uint64_t;

  Atlas();

  const AtlasPicture* find(Key key) const;
  const AtlasPicture& add(Key key, const Pixels& pixels);
  // A place that is white, for plain colours.
  Vector2 white() const;

  // Grows when it had to begin anew: everything that was found in it before is void.
  unsigned generation() const { return generation_; }
  const std::shared_ptr<DrawTexture>& texture() const { return texture_; }

 private:
  struct Shelf {
    int top;
    int height;
    int used;
  };

  void begin(int size);
  bool place(int width, int height, int& x, int& y);
  void reachDownTo(int end);

  std::shared_ptr<DrawTexture> texture_;
  std::vector<Shelf> shelves_;
  std::unordered_map<Key, AtlasPicture> pictures_;
  unsigned generation_ = 0;
};

// The atlas of this program; what it holds stays true from one run to the next.
Atlas& atlas();
