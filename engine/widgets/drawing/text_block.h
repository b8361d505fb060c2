#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/vector2.h"
#include "engine/widgets/drawing/font.h"

struct TextStyle {
  float size = 28;
  bool bold = false;
  bool tags = true;  // understands <b>, <i>, <color=#…>, <size=…> and <mspace=…>
  bool wraps = true;
  float lineSpacing = 1;

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A text broken into lines, with the place of each letter. Wraps at blanks, or inside a word that is too long.
class TextBlock {
 public:
  struct Letter {
    char32_t letter;
    FontFace face;
    float size;
    Vector2 pen;    // on the base line, from the upper left corner of the text; y runs upwards
    Colour colour;  // white where no tag says otherwise
    int place;      // in the text, in bytes
  };
  struct TextLine {
    std::size_t first;  // among the letters
    std::size_t count;
    float width;
    float top;
    float height;
  };

  TextBlock() = default;
  // A width of 0 or less has no end.
  TextBlock(std::string_view text, const TextStyle& style, float width);

  const std::vector<Letter>& letters() const { return letters_; }
  const std::vector<TextLine>& lines() const { return lines_; }
  Vector2 size() const { return size_; }
  // Whether a word was too long for the width.
  bool breaksWords() const { return breaksWords_; }

 private:
  void breakLines(const TextStyle& style, float width);

  std::vector<Letter> letters_;
  std::vector<TextLine> lines_;
  Vector2 size_;
  bool breaksWords_ = false;
};

// The text as it reads on the screen, without its tags.
std::string withoutTags(std::string_view text);
