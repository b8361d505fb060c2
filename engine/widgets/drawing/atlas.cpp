/*
 * Packs many small pictures into one square texture, in rows called shelves. Users ask find()
 * first and add() what is missing; add() gets a place, copies the pixels and raises the versions
 * by which changedSince() finds the rows to upload. When the texture is full, begin() starts a new
 * one without the old pictures and raises the generation, which makes earlier places void.
 */
#include "engine/widgets/drawing/atlas.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr int kFirstSize = 2048;  // ordinary play needs it, and growing there costs a frame that is felt
constexpr int kLargestSize = 4096;
constexpr int kGap = 1;  // keeps neighbours out of each other's smoothed edges
constexpr int kWhite = 4;

}  // namespace

void blend(std::uint8_t* pixel, const Colour& colour, float cover) {
  const float alpha = clamp01(colour.a * cover), below = static_cast<float>(pixel[3]) / 255;
  // Colours are stored without opacity multiplied in, hence the division by `whole` below; where
  // that is 0 there is nothing to divide by. Half-covering white over opaque black gives 128.
  const float whole = alpha + below * (1 - alpha);
  if (whole <= 0) return;
  const float parts[3] = {colour.r, colour.g, colour.b};
  for (int part = 0; part < 3; ++part) {
    const float old = static_cast<float>(pixel[part]) / 255;
    const float mixed = (parts[part] * alpha + old * below * (1 - alpha)) / whole;
    pixel[part] = static_cast<std::uint8_t>(clamp01(mixed) * 255 + 0.5f);
  }
  pixel[3] = static_cast<std::uint8_t>(whole * 255 + 0.5f);
}

Atlas& atlas() {
  static Atlas only;
  return only;
}

Atlas::Atlas() {
  begin(kFirstSize);
}

void Atlas::begin(int size) {
  ++generation_;
  pictures_.clear();
  shelves_.clear();
  // A new object instead of a cleared one: whoever still holds the old texture keeps its pixels
  // unchanged.
  texture_ = std::make_shared<DrawTexture>();
  texture_->width = texture_->height = size;
  // Reserved in full, so that later growth in reachDownTo() does not move the pixels.
  texture_->pixels.reserve(static_cast<std::size_t>(size) * size * 4);
  texture_->bandVersions.assign((size - 1) / DrawTexture::kBandRows + 1, 0);

  int x = 0, y = 0;
  // Must be the first placing after the shelves are cleared: white() counts on this block lying in
  // the corner at 0, 0.
  place(kWhite, kWhite, x, y);
  for (int row = 0; row < kWhite; ++row)
    std::memset(&texture_->pixels[(static_cast<std::size_t>(y + row) * size + x) * 4], 255, kWhite * 4);
}

Vector2 Atlas::white() const {
  const float middle = kWhite / 2.0f / static_cast<float>(texture_->width);
  return {middle, middle};
}

const AtlasPicture* Atlas::find(Key key) const {
  const auto found = pictures_.find(key);
  return found == pictures_.end() ? nullptr : &found->second;
}

// Drawings of like height stand beside each other on a shelf.
bool Atlas::place(int width, int height, int& x, int& y) {
  const int size = texture_->width;
  Shelf* best = nullptr;
  for (Shelf& shelf : shelves_) {
    // A drawing 30 high accepts shelves from 30 to 44, so low ones do not waste the space of high
    // ones.
    const bool fits = shelf.height >= height && shelf.height <= height + height / 3 + 4 && shelf.used + width <= size;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  if (!best) {
    const int top = shelves_.empty() ? 0 : shelves_.back().top + shelves_.back().height + kGap;
    if (top + height > size || width > size) return false;
    best = &shelves_.emplace_back(Shelf{top, height, 0});
    reachDownTo(std::min(top + height + kGap, size));
  }
  x = best->used;
  y = best->top;
  best->used += width + kGap;
  return true;
}

// Most of it stays empty for long. What lies below the last shelf takes neither memory nor time.
void Atlas::reachDownTo(int end) {
  // Rounds up to whole bands: 70 rows need 2 bands, which is 128 rows. The new bytes are 0, thus
  // transparent.
  const int bands = (end - 1) / DrawTexture::kBandRows + 1;
  const auto rows = static_cast<std::size_t>(std::min(bands * DrawTexture::kBandRows, texture_->height));
  if (rows * texture_->width * 4 <= texture_->pixels.size()) return;
  texture_->pixels.resize(rows * texture_->width * 4);
  ++texture_->version;
  for (int band = 0; band < bands; ++band) {
    // Version 0 marks a band not reached before; the others keep theirs and are not uploaded
    // again.
    if (texture_->bandVersions[band] == 0) texture_->bandVersions[band] = texture_->version;
  }
}

const AtlasPicture& Atlas::add(Key key, const Pixels& pixels) {
  int x = 0, y = 0;
  while (!place(pixels.width, pixels.height, x, y)) {
    const int size = texture_->width;
    begin(std::min(size * 2, kLargestSize));
    if (size == kLargestSize && !place(pixels.width, pixels.height, x, y)) return pictures_[key];
  }

  const int size = texture_->width;
  const std::size_t line = static_cast<std::size_t>(pixels.width) * 4;
  // Row by row, because a line of the texture is longer than one of the picture.
  for (int row = 0; row < pixels.height; ++row)
    std::copy_n(&pixels.bytes[row * line], line, &texture_->pixels[(static_cast<std::size_t>(y + row) * size + x) * 4]);
  // Raised before the bands take it over, or they would not count as newer than the last upload.
  // Ten rows from row 60 touch two bands.
  ++texture_->version;
  for (int row = y; row < y + pixels.height; ++row)
    texture_->bandVersions[row / DrawTexture::kBandRows] = texture_->version;

  const float part = 1 / static_cast<float>(size);
  const Vector2 from{static_cast<float>(x) * part, static_cast<float>(y) * part};
  const Vector2 extent{static_cast<float>(pixels.width) * part, static_cast<float>(pixels.height) * part};
  // The reference outlasts later additions, but not begin(), which clears the map.
  return pictures_[key] = {from, from + extent, pixels.width, pixels.height};
}
