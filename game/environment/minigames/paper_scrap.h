#pragma once

#include <vector>

#include "engine/widgets/widget.h"

class Label;

// What is left of a sheet between its tears, with its part of the writing. Scraps that share two corners have the same
// ragged edge between them, so they fit.
class PaperScrap : public Widget {
 public:
  PaperScrap() : Widget(true) {}

  void onCreate() override;
  void paint(Painter& painter) const override;

  // From the middle of the writing, clockwise and without a dent. Its rectangle is the box around them.
  std::vector<Vector2> corners;
  Ref<Label> writing;  // of the whole sheet, from its upper left corner

  FIELDS(corners, writing)

 private:
  Vector2 middle_;               // of the box, on the sheet
  std::vector<Vector2> shape_;   // the corners, from there
  std::vector<Vector2> ragged_;  // the same with all that lies between them
};
