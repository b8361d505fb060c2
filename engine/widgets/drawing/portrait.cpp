#include "engine/widgets/drawing/portrait.h"

#include <algorithm>

#include "engine/looks/view_from_above.h"
#include "engine/widgets/drawing/draw_list.h"

namespace {

constexpr int kSamples = 2;          // each way in a pixel, for smooth edges
constexpr float kFilled = 0.86f;     // of the sheet
constexpr float kLeastLight = 0.1f;  // black things must still stand out from their outline
constexpr float kExposure = 1.1f;

Bounds boundsOf(const Mesh& mesh, const Matrix& placement) {
  Bounds box{placement.point(mesh.vertices.front().position), {}};
  for (const MeshVertex& vertex : mesh.vertices) box.include(placement.point(vertex.position));
  return box;
}

// Its opacity is the part of the pixel that the model covers.
Colour colourAt(const DrawTexture& fine, int x, int y) {
  float sums[4] = {};
  for (int sample = 0; sample < kSamples * kSamples; ++sample) {
    const int place = (y * kSamples + sample / kSamples) * fine.width + x * kSamples + sample % kSamples;
    for (int channel = 0; channel < 4; ++channel) sums[channel] += fine.pixels[place * 4 + channel];
  }
  if (sums[3] == 0) return {0, 0, 0, 0};
  const auto lit = [&](float sum) { return clamp01(kLeastLight + sum / sums[3] * (kExposure - kLeastLight)); };
  return {lit(sums[0]), lit(sums[1]), lit(sums[2]), sums[3] / (255 * kSamples * kSamples)};
}

// Every pixel at the rim of the model spreads a disc.
std::vector<float> outlineOf(const std::vector<Colour>& model, int size, int width) {
  std::vector<float> cover(model.size());
  const auto isInside = [&](int x, int y) { return model[y * size + x].a > 0; };
  for (int y = width; y < size - width; ++y) {
    for (int x = width; x < size - width; ++x) {
      if (!isInside(x, y) || (isInside(x - 1, y) && isInside(x + 1, y) && isInside(x, y - 1) && isInside(x, y + 1)))
        continue;
      for (int down = -width; down <= width; ++down) {
        for (int across = -width; across <= width; ++across) {
          float& part = cover[(y + down) * size + x + across];
          part = std::max(part, clamp01(static_cast<float>(width) - static_cast<float>(std::hypot(across, down))));
        }
      }
    }
  }
  return cover;
}

}  // namespace

Pixels Portrait::draw(const Mesh& mesh, int size, int outline, const Colour& outlineColour) const {
  Pixels pixels(size, size);
  if (mesh.vertices.empty()) return pixels;

  // Laid down, the model shows from above what it would show from the front.
  const Matrix placement = Matrix::placement({}, Rotation::about(kRight, 90) * turn, stretch);
  const Bounds box = boundsOf(mesh, placement);
  const float metres = std::max(box.size().x, box.size().z) / kFilled;
  ViewFromAbove view(box.centre, {metres, metres}, static_cast<float>(size * kSamples) / metres);
  view.add(mesh, placement);

  const auto fine = view.picture();
  std::vector<Colour> model;
  for (int place = 0; place < size * size; ++place) model.push_back(colourAt(*fine, place % size, place / size));
  const std::vector<float> line = outlineOf(model, size, std::max(outline, 1));
  for (int place = 0; place < size * size; ++place) {
    std::uint8_t* pixel = pixels.at(place % size, place / size);
    blend(pixel, outlineColour, line[place]);
    blend(pixel, model[place].withAlpha(1), model[place].a);
  }
  return pixels;
}
