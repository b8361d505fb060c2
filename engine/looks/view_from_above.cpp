/*
 * Paints meshes into a picture on the CPU. The constructor makes a clear picture and a height for
 * each pixel; `add` moves a mesh into picture space, drops triangles that face away and lights the
 * rest; `fill` paints them where nothing higher has been painted. `fadeEdges` then rewrites the
 * opacity alone, and a later `add` would paint fully opaque pixels over the fade.
 */
#include "engine/looks/view_from_above.h"

#include <algorithm>
#include <limits>

#include "engine/maths/rounding.h"
#include "engine/widgets/drawing/draw_list.h"

namespace {

constexpr Vector3 kToLight{-0.45f, 0.77f, 0.45f};
// Flat ground gets 0.55 + 0.62 * 0.77, about 1.03 of its own colour, and a face turned away from
// the light 0.55.
constexpr float kShadeLight = 0.55f;
constexpr float kSunLight = 0.62f;

// Twice the area of a triangle on the picture, with a sign.
float spanned(Vector3 a, Vector3 b, float x, float z) {
  return (b.x - a.x) * (z - a.z) - (b.z - a.z) * (x - a.x);
}

}  // namespace

ViewFromAbove::ViewFromAbove(Vector3 middle, Vector2 metres, float pixelsPerMetre)
    : upperLeft_(middle + Vector3{-metres.x / 2, 0, metres.y / 2}),
      pixelsPerMetre_(pixelsPerMetre),
      picture_(std::make_shared<DrawTexture>()) {
  picture_->width = std::max(1, roundedUp(metres.x * pixelsPerMetre));
  picture_->height = std::max(1, roundedUp(metres.y * pixelsPerMetre));
  // The lowest float lets the first triangle win at any height.
  heights_.assign(static_cast<std::size_t>(picture_->width) * picture_->height, std::numeric_limits<float>::lowest());
  picture_->pixels.assign(heights_.size() * 4, 0);
}

void ViewFromAbove::add(const Mesh& mesh, const Matrix& placement) {
  std::vector<Vector3> onPicture;
  onPicture.reserve(mesh.vertices.size());
  for (const MeshVertex& vertex : mesh.vertices) {
    const Vector3 at = placement.point(vertex.position) - upperLeft_;
    // Pixels across, but metres in y for the height test. Rows run down while z runs up, hence the
    // minus: for 10 by 10 metres about the origin at 4 pixels per metre, (0, 2, 0) lands at (20,
    // 2, 20).
    onPicture.push_back({at.x * pixelsPerMetre_, at.y, -at.z * pixelsPerMetre_});
  }
  for (std::size_t first = 0; first + 2 < mesh.indices.size(); first += 3) {
    const std::uint32_t* corner = &mesh.indices[first];
    // The first corner gives colour and light for the whole triangle.
    const MeshVertex& paint = mesh.vertices[corner[0]];
    const Vector3 facing = placement.direction(paint.direction()).normalised();
    // On a rounded edge one corner may look away while the others don't.
    const auto looksUp = [&](std::uint32_t index) {
      return placement.direction(mesh.vertices[index].direction()).y > 0;
    };
    if (facing.y <= 0 && !looksUp(corner[1]) && !looksUp(corner[2])) continue;
    fill({onPicture[corner[0]], onPicture[corner[1]], onPicture[corner[2]]}, paint,
         kShadeLight + kSunLight * std::max(dot(facing, kToLight), 0.0f));
  }
}

void ViewFromAbove::fill(const Vector3 (&corners)[3], const MeshVertex& paint, float light) {
  const auto& [a, b, c] = corners;
  const float whole = spanned(a, b, c.x, c.z);
  // Seen edge-on it covers nothing, and the shares below would divide by zero.
  if (whole == 0) return;
  const Vector3 low = lowest(a, lowest(b, c)), high = highest(a, highest(b, c));
  const int right = std::min(roundedDown(high.x), picture_->width - 1);
  const int bottom = std::min(roundedDown(high.z), picture_->height - 1);
  for (int row = std::max(roundedDown(low.z), 0); row <= bottom; ++row) {
    for (int column = std::max(roundedDown(low.x), 0); column <= right; ++column) {
      const float x = static_cast<float>(column) + 0.5f, z = static_cast<float>(row) + 0.5f;
      // Dividing by `whole` cancels the sign, so either winding works, and the three shares add up
      // to 1.
      const float ofA = spanned(b, c, x, z) / whole, ofB = spanned(c, a, x, z) / whole,
                  ofC = spanned(a, b, x, z) / whole;
      const std::size_t pixel = static_cast<std::size_t>(row) * picture_->width + column;
      const float height = a.y * ofA + b.y * ofB + c.y * ofC;
      // At equal height the later triangle wins.
      if (ofA < 0 || ofB < 0 || ofC < 0 || height < heights_[pixel]) continue;
      heights_[pixel] = height;
      for (int channel = 0; channel < 3; ++channel) {
        picture_->pixels[pixel * 4 + channel] =
            static_cast<std::uint8_t>(std::min(paint.colour[channel] * light, 255.0f));
      }
      picture_->pixels[pixel * 4 + 3] = 255;
    }
  }
}

void ViewFromAbove::fadeEdges(float metres) {
  constexpr float kStraight = 1, kDiagonal = 1.414f;
  const int width = picture_->width, height = picture_->height, line = width + 2;
  const float reach = metres * pixelsPerMetre_;
  // How far each pixel is from the nearest clear one. A clear frame runs round the picture.
  std::vector<float> ways(static_cast<std::size_t>(line) * (height + 2), 0);
  // The added 1 steps over the frame, so row and column -1 can be asked and read as clear.
  const auto wayAt = [&](int column, int row) { return &ways[static_cast<std::size_t>(row + 1) * line + column + 1]; };
  // Once down and once up again: each pixel asks those that have had their turn.
  const auto settle = [line](float* way, int back) {
    const float* before = way - back * line;
    *way = std::min(
        {*way, way[-back] + kStraight, before[0] + kStraight, before[-back] + kDiagonal, before[back] + kDiagonal});
  };

  std::uint8_t* pixels = picture_->pixels.data();
  const auto opacityAt = [&](int column, int row) -> std::uint8_t& {
    return pixels[(static_cast<std::size_t>(row) * width + column) * 4 + 3];
  };
  // Starting opaque pixels at `reach` caps their distance there. Pixels to the right and below
  // still hold 0 in this pass, so `settle` must not ask them yet.
  for (int row = 0; row < height; ++row) {
    for (int column = 0; column < width; ++column) {
      *wayAt(column, row) = opacityAt(column, row) ? reach : 0;
      settle(wayAt(column, row), 1);
    }
  }
  for (int row = height - 1; row >= 0; --row) {
    for (int column = width - 1; column >= 0; --column) {
      settle(wayAt(column, row), -1);
      // With 2 metres at 4 pixels per metre `reach` is 8: a pixel right beside a clear one gets
      // 255 / 8, cut to 31, and one at least 8 away keeps 255.
      opacityAt(column, row) = static_cast<std::uint8_t>(255 * *wayAt(column, row) / reach);
    }
  }
}
