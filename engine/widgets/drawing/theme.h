#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/reflection.h"
#include "engine/maths/colour.h"
#include "engine/widgets/drawing/icon_book.h"
#include "engine/widgets/rectangle.h"

class Painter;

// A plate that frames windows, buttons and slots. It keeps the thickness of its edge at every size.
struct Plate {
  Colour fill;
  Colour edge;
  float edgeWidth = 3;
  float corner = 10;          // how much of each corner is taken off
  bool cutCorners = true;     // straight, or else round
  Colour shine{1, 1, 1, 0};   // a line along the upper edge, inside
  Colour hollow{0, 0, 0, 0};  // a shadow along the upper edge, inside: the plate lies deeper than what is around it
  Colour shadow{0, 0, 0, 0};  // below the plate
  float shadowWidth = 0;
  float light = 0;    // how much brighter the top is than the bottom
  std::string grain;  // "metal" or "paper"
  float grainStrength = 0;
  Colour rivets{0, 0, 0, 0};

  FIELDS(fill, edge, edgeWidth, corner, cutCorners, shine, hollow, shadow, shadowWidth, light, grain, grainStrength,
         rivets)
};

// The look of all widgets: colours and plates by name.
class Theme {
 public:
  Dictionary<std::string, Colour> colours;
  Dictionary<std::string, Plate> plates;

  FIELDS(colours, plates)

  Colour colour(std::string_view name) const;

  // Draws a plate, or the icon of whatever has that name.
  // Scratches and stains begin at `grain`, so that like plates side by side don't look the same.
  void paint(Painter& painter, const std::string& sprite, const Area& where, const Colour& colour,
             Vector2 grain = {}) const;

 private:
  void paintPlate(Painter& painter, const std::string& name, const Plate& plate, const Area& where,
                  const Colour& colour, Vector2 grain) const;
  void paintGrain(Painter& painter, const Plate& plate, const Area& where, float alpha, Vector2 start) const;
};

// The theme and the icons of the game's content.
const Theme& theme();
const IconBook& iconBook();
// The icon of whatever has that name, in the atlas.
const AtlasPicture& iconPicture(std::string_view name, int pixels);
