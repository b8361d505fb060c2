#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/reflection.h"
#include "engine/maths/colour.h"
#include "engine/maths/vector2.h"

struct DrawTexture;

// What the survivor has drawn on the sheet of the older map. Points count from its middle, y upwards.

struct SheetBlot {
  Vector2 at;
  Vector2 radii;

  FIELDS(at, radii)
};

// A wood, a moor, a lake: blots of one water colour that run together, and the signs that are drawn all over them.
struct SheetWash {
  Colour colour;  // its opacity is its strength
  std::vector<SheetBlot> blots;
  std::vector<std::string> signs;  // icons
  float every = 60;
  float size = 56;
  bool isWater = false;  // the signs of other washes keep off it

  FIELDS(colour, blots, signs, every, size, isWater)
};

// A track, a stream or the frame, drawn by hand through some points.
struct SheetLine {
  Colour colour;
  float width = 3;
  float dash = 0;  // the length of a dash and of a gap; 0 draws through
  std::vector<Vector2> through;

  FIELDS(colour, width, dash, through)
};

struct SheetSign {
  std::string icon;
  Vector2 at;
  float size = 56;

  FIELDS(icon, at, size)
};

struct SheetPlan {
  Colour paper;
  std::vector<SheetWash> washes;
  std::vector<SheetLine> lines;
  std::vector<SheetSign> signs;

  FIELDS(paper, washes, lines, signs)
};

// How it is drawn.
struct SheetHand {
  Vector2 size;
  Colour ink;
  float inkedFrom = 1;             // a wash of this strength gets a line around it
  std::vector<Vector2> clearings;  // where pictures and names will lie
};

// Answers a function that draws it. That needs nothing more of the game, so another thread may run it.
std::function<std::shared_ptr<const DrawTexture>()> sheetDrawing(SheetPlan plan, SheetHand hand);
