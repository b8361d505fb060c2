#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/maths/colour.h"
#include "engine/widgets/drawing/stencil.h"

// One shape of a face, on a sheet that is 100 wide and 125 high, with x = 0 in its middle.
struct FaceShape {
  Contours contours;
  Colour colour;
  int layer = 0;
  bool isOfBody = false;  // it stays where it is when the head tilts
  bool isSolid = false;   // it has an outline, a lit and a shaded side, and casts a shadow
  bool isWithin = false;  // it shows only on the last shape that is not
  float lineWidth = 0;    // without one it is filled
  Nib nib = Nib::Pen;
  float blur = 0;
};

// The shapes of the features that are named, from the back to the front. Unknown words are faults of the content.
std::vector<FaceShape> shapesOfFeatures(std::string_view names, const Dictionary<std::string, Colour>& colours);

// The same colour where the light does not fall: darker, and a little redder, so that skin stays alive.
Colour inShade(const Colour& colour);
Colour inLight(const Colour& colour);
