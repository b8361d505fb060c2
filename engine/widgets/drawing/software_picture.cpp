/*
 * Paints a draw list into an ordinary picture in memory and can write that picture out as a PNG.
 * The ground colour goes down first, then the triangles batch by batch, each blended over what is
 * already there, so the order of the list decides what lies on top. Each batch gets a Rasteriser
 * of its own, which holds the clip and the texture, while the picture is shared by all of them. In
 * between, colours are four floats from 0 to 255, with the opacity last and not yet multiplied
 * into the others.
 */
#include "engine/widgets/drawing/software_picture.h"

#include <png.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace {

using Parts = std::array<float, 4>;

// The lowest byte comes first, in the same order as the bytes of a pixel: 0x80FF0000 gives 0, 0,
// 255 and an opacity of 128.
Parts partsOf(std::uint32_t colour) {
  return {static_cast<float>(colour & 255), static_cast<float>(colour >> 8 & 255),
          static_cast<float>(colour >> 16 & 255), static_cast<float>(colour >> 24)};
}

// Mixes the four nearest pixels, as a graphics card does.
Parts sample(const DrawTexture& texture, float u, float v) {
  // Pixel centres lie at halves, hence the shift. In a texture 4 wide, a u of 0.5 gives 1.5, so
  // columns 1 and 2 count half each.
  const float x = u * static_cast<float>(texture.width) - 0.5f, y = v * static_cast<float>(texture.height) - 0.5f;
  const float left = std::floor(x), top = std::floor(y);
  Parts sum{};
  for (int corner = 0; corner < 4; ++corner) {
    const int dx = corner & 1, dy = corner >> 1;
    const float weight = (dx ? x - left : 1 - x + left) * (dy ? y - top : 1 - y + top);
    if (weight <= 0) continue;
    // At the rim a neighbour may lie outside: a u of 0 gives -0.5 and a left column of -1, which
    // becomes column 0 again.
    const int column = clamp(static_cast<int>(left) + dx, 0, texture.width - 1);
    const int row = clamp(static_cast<int>(top) + dy, 0, texture.height - 1);
    const std::uint8_t* pixel = &texture.pixels[(static_cast<std::size_t>(row) * texture.width + column) * 4];
    for (int part = 0; part < 4; ++part) sum[part] += weight * static_cast<float>(pixel[part]);
  }
  return sum;
}

class Rasteriser {
 public:
  // The clip is cut to the picture here, so that the loops in `triangle` need no further check
  // before they write. The right and bottom limits are themselves outside.
  Rasteriser(Pixels& picture, const DrawClip& clip, const DrawTexture* texture)
      : picture_(picture),
        texture_(texture),
        left_(std::max(0, clip.left)),
        top_(std::max(0, clip.top)),
        right_(std::min(picture.width, clip.right)),
        bottom_(std::min(picture.height, clip.bottom)) {}

  void triangle(const DrawVertex& a, const DrawVertex& b, const DrawVertex& c) {
    // Twice the area, with a sign that depends on which way round the corners run. Dividing by it
    // makes the weights positive inside for both ways; a triangle without area would divide by
    // zero.
    const float area = edge(a, b, c.x, c.y);
    if (area == 0) return;
    const auto [lowX, highX] = std::minmax({a.x, b.x, c.x});
    const auto [lowY, highY] = std::minmax({a.y, b.y, c.y});
    const int fromX = std::max(left_, static_cast<int>(std::floor(lowX)));
    const int toX = std::min(right_, static_cast<int>(std::ceil(highX)));
    const int fromY = std::max(top_, static_cast<int>(std::floor(lowY)));
    const int toY = std::min(bottom_, static_cast<int>(std::ceil(highY)));
    const Parts colours[3] = {partsOf(a.colour), partsOf(b.colour), partsOf(c.colour)};

    for (int y = fromY; y < toY; ++y) {
      for (int x = fromX; x < toX; ++x) {
        // A pixel counts as covered when its centre is. The three weights add up to 1 and say how
        // near it is to each corner.
        const float px = static_cast<float>(x) + 0.5f, py = static_cast<float>(y) + 0.5f;
        const float wa = edge(b, c, px, py) / area, wb = edge(c, a, px, py) / area, wc = edge(a, b, px, py) / area;
        // A pixel on a shared edge belongs to one triangle only.
        if (!covers(wa, b, c, area) || !covers(wb, c, a, area) || !covers(wc, a, b, area)) continue;
        Parts shown;
        for (int part = 0; part < 4; ++part)
          shown[part] = colours[0][part] * wa + colours[1][part] * wb + colours[2][part] * wc;
        if (texture_) {
          const Parts seen = sample(*texture_, a.u * wa + b.u * wb + c.u * wc, a.v * wa + b.v * wb + c.v * wc);
          for (int part = 0; part < 4; ++part) shown[part] *= seen[part] / 255;
        }
        lay(picture_.at(x, y), shown);
      }
    }
  }

 private:
  static float edge(const DrawVertex& from, const DrawVertex& to, float x, float y) {
    return (to.x - from.x) * (y - from.y) - (to.y - from.y) * (x - from.x);
  }

  // A weight of exactly 0 means that the centre lies on the edge. Two triangles that lie on either
  // side of an edge run along it in opposite directions once the sign of the area is evened out,
  // so only one of them passes the test: left and top edges count, right and bottom ones don't.
  // Otherwise a translucent square would show its diagonal, blended twice.
  static bool covers(float weight, const DrawVertex& from, const DrawVertex& to, float area) {
    if (weight != 0) return weight > 0;
    const float dx = area > 0 ? to.x - from.x : from.x - to.x, dy = area > 0 ? to.y - from.y : from.y - to.y;
    return dy < 0 || (dy == 0 && dx > 0);
  }

  // Leaves the fourth byte alone, so the picture keeps the opacity it had. The added half rounds
  // to the nearest value, since the cast cuts off.
  static void lay(std::uint8_t* pixel, const Parts& colour) {
    const float alpha = colour[3] / 255;
    for (int part = 0; part < 3; ++part) {
      const float mixed = colour[part] * alpha + static_cast<float>(pixel[part]) * (1 - alpha);
      pixel[part] = static_cast<std::uint8_t>(clamp(mixed + 0.5f, 0.0f, 255.0f));
    }
  }

  Pixels& picture_;
  const DrawTexture* texture_;
  int left_, top_, right_, bottom_;
};

}  // namespace

Pixels drawInSoftware(const DrawList& list, int width, int height, const Colour& ground) {
  Pixels picture(width, height);
  for (std::size_t pixel = 0; pixel < picture.bytes.size(); pixel += 4) {
    picture.bytes[pixel + 3] = 255;
    blend(&picture.bytes[pixel], ground.withAlpha(1), 1);
  }
  for (const DrawBatch& batch : list.batches) {
    // A negative number stands for no texture; then the colours of the corners are used alone.
    const DrawTexture* texture = batch.texture < 0 ? nullptr : list.textures[batch.texture].get();
    Rasteriser rasteriser(picture, batch.clip, texture);
    // Three indices make a triangle, so the count has to be a multiple of three.
    for (std::uint32_t index = batch.firstIndex; index < batch.firstIndex + batch.indexCount; index += 3) {
      rasteriser.triangle(list.vertices[list.indices[index]], list.vertices[list.indices[index + 1]],
                          list.vertices[list.indices[index + 2]]);
    }
  }
  return picture;
}

bool writePng(const Pixels& pixels, const std::string& file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(pixels.width);
  image.height = static_cast<png_uint_32>(pixels.height);
  image.format = PNG_FORMAT_RGBA;
  // The first 0 keeps the samples as they are, and the second says that the rows follow each other
  // without gaps. libpng answers with 0 when it fails.
  return png_image_write_to_file(&image, file.c_str(), 0, pixels.bytes.data(), 0, nullptr);
}
