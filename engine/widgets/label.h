#pragma once

#include "engine/widgets/drawing/text_block.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/widget.h"

ENUM(TextAlign, Left, Centre, Right)
ENUM(TextPlace, Top, Middle, Bottom)

// A text. It wraps inside its rectangle, and what finds no room below is left out unless it may stand over the edge.
class Label : public Widget, public Measured {
 public:
  Label() : Widget(false) {}

  const std::string& text() const { return text_; }
  void setText(std::string_view text);

  float size() const { return size_; }
  void setSize(float size);
  void setBold(bool bold);
  void setAlign(TextAlign align, TextPlace place);
  // Shrinks the text, down to `smallest`, until it fits.
  void setFits(bool fits, float smallest = 14);
  // Whether "<b>" and the like are instructions; texts from outside are shown as they are.
  void setTags(bool tags);

  // What it takes to show the whole text: in one line, and at the present width.
  float wantedWidth() const;
  float wantedHeight() const;
  bool isCutOff() const;
  // As it is shown now.
  const TextBlock& block() const;
  float shownSize() const;

  Need need(Axis axis) const override;
  void paint(Painter& painter) const override;
  void onFieldsWritten() override;

  FIELDS(text_, size_, bold_, align_, place_, wraps_, fits_, smallest_, spills_, shadow_, lineSpacing_, tags_)

 private:
  void textChanged();
  TextStyle style(float size) const;
  TextBlock measured(float width) const;

  std::string text_;
  float size_ = 28;
  bool bold_ = false;
  TextAlign align_ = TextAlign::Left;
  TextPlace place_ = TextPlace::Middle;
  bool wraps_ = true;
  bool fits_ = false;
  float smallest_ = 14;
  bool spills_ = false;
  bool shadow_ = false;  // dark behind the letters, for texts that stand over the world
  float lineSpacing_ = 1;
  bool tags_ = true;

  // The broken text and the size of the rectangle it was broken for.
  struct Shown {
    TextBlock block;
    Vector2 room;
    float size = 0;
    bool known = false;
  };
  mutable Shown shown_;

  // What layouts ask for again and again; below 0 while it is not measured.
  struct Wanted {
    float width = -1;
    float height = -1;
    float room = 0;  // the width that the height is for
  };
  mutable Wanted wanted_;
};
