#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

enum class FontFace { Plain, Bold };

// Letters of one face with Latin and Cyrillic. What the face lacks, symbols above all, comes from a second one.
// All lengths count in parts of the font's size, so that texts measure the same on every screen.
class Font {
 public:
  static Font& face(FontFace face);

  float advance(char32_t letter) { return glyph(letter).advance; }
  // How much closer two letters stand than their advances say; negative as a rule.
  float kerning(char32_t left, char32_t right);
  float ascent() const { return ascent_; }
  float lineHeight() const { return lineHeight_; }

  // A letter as grey pixels, drawn for exactly this size, and for a pen that stands so many quarters of a pixel to the
  // right of a whole one.
  struct Drawing {
    int left = 0;  // from the pen to the first column
    int top = 0;   // from the base line up to the first row
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> cover;
  };
  Drawing draw(char32_t letter, int pixels, int quarters = 0);

  ~Font();

 private:
  struct Glyph {
    float advance = 0;
    int face = 0;
    unsigned index = 0;
  };
  struct Faces;

  explicit Font(FontFace face);
  const Glyph& glyph(char32_t letter);

  std::unique_ptr<Faces> faces_;
  std::unordered_map<char32_t, Glyph> glyphs_;
  std::unordered_map<std::uint64_t, float> kernings_;
  float ascent_ = 0.9f;
  float lineHeight_ = 1.2f;
};
