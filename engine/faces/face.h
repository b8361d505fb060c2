#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "engine/maths/colour.h"

struct Pixels;

// Somebody's head and shoulders, drawn in ink and colour from a few words: "square_head tired_eyes beard apron".
// Features are drawn from the front and for one common skull, so that any fits any other; the proportions below then
// bend the whole into this person, and turn him a little to the right. content/faces/README.md lists the features.
class Face : public Component {
 public:
  static constexpr float kWidthOfBust = 0.8f;  // in parts of its height

  Pixels drawBust(int height) const;
  // The head alone, on a round plate.
  Pixels drawMedallion(int size) const;

  std::string features;
  Dictionary<std::string, Colour> colours;  // in place of the common ones

  // 1 is common; a tenth more or less is plain to see.
  float brow = 1;
  float cheeks = 1;
  float jaw = 1;
  float length = 1;  // from the eyes to the chin
  float neck = 1;
  float shoulders = 1;
  float tilt = 0;  // degrees; forwards if positive

  FIELDS(features, colours, brow, cheeks, jaw, length, neck, shoulders, tilt)
};
