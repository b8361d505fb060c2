#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

// One corner of a widget's triangle: pixels from the top left of the window, place in the texture, colour.
struct DrawVertex {
  float x, y;
  float u, v;
  std::uint32_t colour;  // bytes red, green, blue, alpha in memory; alpha not multiplied in
};

// Pixels of an atlas or a picture. Whoever changes them raises `version`; the player then uploads them again.
struct DrawTexture {
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> pixels;  // four bytes a pixel like a vertex colour, top row first
  unsigned version = 1;
  bool smooth = true;  // false keeps hard pixels when it is enlarged

  // For one that changes often: the version in which each band of rows last changed. Without them all of it has.
  static constexpr int kBandRows = 64;
  std::vector<unsigned> bandVersions;

  struct Rows {
    int first = 0;
    int end = 0;
  };
  Rows changedSince(unsigned older) const {
    if (bandVersions.empty()) return {0, height};
    Rows rows{height, 0};
    for (int band = 0; band < static_cast<int>(bandVersions.size()); ++band) {
      if (bandVersions[band] <= older) continue;
      rows.first = std::min(rows.first, band * kBandRows);
      rows.end = std::min(height, (band + 1) * kBandRows);
    }
    return rows;
  }
};

// Part of the window in pixels; nothing of a batch is drawn outside it.
struct DrawClip {
  int left = 0, top = 0, right = 0, bottom = 0;

  bool operator==(const DrawClip&) const = default;
};

// Triangles that share texture and clip rectangle.
struct DrawBatch {
  int texture = -1;  // place in DrawList::textures, or -1 for plain colour
  DrawClip clip;
  std::uint32_t firstIndex = 0;
  std::uint32_t indexCount = 0;
};

// All widgets of one frame as triangles, back to front. The widget layer fills it without a window; the player draws
// it. Few batches mean fast frames: plain colours can point at a white pixel of the glyph atlas and share its batch.
struct DrawList {
  std::vector<DrawVertex> vertices;
  std::vector<std::uint32_t> indices;
  std::vector<DrawBatch> batches;
  std::vector<std::shared_ptr<const DrawTexture>> textures;

  void clear() {
    vertices.clear();
    indices.clear();
    batches.clear();
    textures.clear();
  }
};
