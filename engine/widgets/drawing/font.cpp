/*
 * Opens the font files through FreeType and answers with advances, kerning and grey pixels.
 * `Font::face` keeps one shared Font for each weight; its `glyph` chooses the face that holds a
 * letter and remembers the choice, and advance, kerning and drawing all build on that. Measures
 * are read unscaled and divided by the em, whereas `draw` sets a pixel size and renders in the
 * face's single glyph slot. Slot, size and both maps are shared, so calls must not overlap.
 */
#include "engine/widgets/drawing/font.h"

#include <ft2build.h>

#include <array>
#include <stdexcept>
#include <string>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "engine/core/log.h"

namespace {

// The first file that exists gives the face; the next ones fill its gaps.
constexpr const char* kFontFolder = "/usr/share/fonts/truetype/";
constexpr std::array<const char*, 2> kPlainFiles = {"roboto/unhinted/RobotoCondensed-Regular.ttf",
                                                    "dejavu/DejaVuSans.ttf"};
constexpr std::array<const char*, 2> kBoldFiles = {"roboto/unhinted/RobotoCondensed-Bold.ttf",
                                                   "dejavu/DejaVuSans-Bold.ttf"};

// Started at the first call. If that throws, the static stays unset and the next call tries again.
FT_Library library() {
  static FT_Library loaded = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw std::runtime_error("FreeType does not start");
    return made;
  }();
  return loaded;
}

}  // namespace

// The order is the order of preference, and `Glyph::face` is a place in it.
struct Font::Faces {
  std::vector<FT_Face> all;
};

Font& Font::face(FontFace face) {
  static Font plain(FontFace::Plain);
  static Font bold(FontFace::Bold);
  return face == FontFace::Bold ? bold : plain;
}

Font::Font(FontFace face) : faces_(std::make_unique<Faces>()) {
  for (const char* file : face == FontFace::Bold ? kBoldFiles : kPlainFiles) {
    FT_Face loaded = nullptr;
    // Zero means success. A missing file is skipped, so places in `all` need not match those in
    // the file list.
    if (!FT_New_Face(library(), (std::string(kFontFolder) + file).c_str(), 0, &loaded)) faces_->all.push_back(loaded);
  }
  if (faces_->all.empty()) {
    logError("There is no font to write with: {} is missing.", kPlainFiles[0]);
    return;
  }
  const FT_Face main = faces_->all.front();
  const auto unit = static_cast<float>(main->units_per_EM);
  ascent_ = static_cast<float>(main->ascender) / unit;
  lineHeight_ = static_cast<float>(main->height) / unit;
}

// The library itself stays open, so the static fonts can still release their faces at the end of
// the program.
Font::~Font() {
  for (const FT_Face face : faces_->all) FT_Done_Face(face);
}

const Font::Glyph& Font::glyph(char32_t letter) {
  const auto known = glyphs_.find(letter);
  if (known != glyphs_.end()) return known->second;

  Glyph found{.advance = 0.5f};
  for (std::size_t place = 0; place < faces_->all.size(); ++place) {
    const FT_Face face = faces_->all[place];
    const unsigned index = FT_Get_Char_Index(face, letter);
    // Index 0 means the face lacks the letter. Only the last face may answer with it, which yields
    // its sign for missing letters.
    if (!index && place + 1 < faces_->all.size()) continue;
    // The defaults are remembered too, so a letter that fails to load is not tried again.
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE)) break;
    found = {.advance = static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM),
             .face = static_cast<int>(place),
             .index = index};
    break;
  }
  return glyphs_.emplace(letter, found).first->second;
}

float Font::kerning(char32_t left, char32_t right) {
  const Glyph first = glyph(left), second = glyph(right);
  if (first.face != second.face || !first.index || !second.index) return 0;
  const FT_Face face = faces_->all[first.face];
  if (!FT_HAS_KERNING(face)) return 0;

  // The left letter fills the upper 32 bits, so "AV" and "VA" have separate entries. A failed
  // lookup keeps the 0 stored here.
  const auto [known, isNew] = kernings_.emplace(std::uint64_t{left} << 32 | right, 0.0f);
  FT_Vector move{};
  if (isNew && !FT_Get_Kerning(face, first.index, second.index, FT_KERNING_UNSCALED, &move))
    known->second = static_cast<float>(move.x) / static_cast<float>(face->units_per_EM);
  return known->second;
}

Font::Drawing Font::draw(char32_t letter, int pixels, int quarters) {
  const Glyph known = glyph(letter);
  if (faces_->all.empty()) return {};
  const FT_Face face = faces_->all[known.face];
  if (FT_Set_Pixel_Sizes(face, 0, pixels) || FT_Load_Glyph(face, known.index, FT_LOAD_TARGET_LIGHT)) return {};
  // Outlines count in 64ths of a pixel, so three quarters are 48. The shift must come after
  // loading and before rendering.
  if (face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) FT_Outline_Translate(&face->glyph->outline, quarters * 16, 0);
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return {};

  const FT_Bitmap& bitmap = face->glyph->bitmap;
  Drawing drawing{.left = face->glyph->bitmap_left,
                  .top = face->glyph->bitmap_top,
                  .width = static_cast<int>(bitmap.width),
                  .height = static_cast<int>(bitmap.rows)};
  for (int row = 0; row < drawing.height; ++row) {
    // Rows may be padded, so the pitch leads to the next one, not the width.
    const std::uint8_t* line = bitmap.buffer + row * bitmap.pitch;
    drawing.cover.insert(drawing.cover.end(), line, line + drawing.width);
  }
  return drawing;
}
