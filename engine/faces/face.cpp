/*
 * Paints a face by bending shapes from a common sheet into one person and laying them over each
 * other from back to front. onHead() and onBody() move the contour points, FacePainter scales them
 * to pixels, makes stencils of them and blends these with ink, light and shadow. The order counts,
 * since a shape within another is cut to the last one that was not. Dusk and grain go over
 * everything at the end. The two drawing methods choose the scale and the origin, and the
 * medallion adds its plate and ring.
 */
#include "engine/faces/face.h"

#include <cmath>

#include "engine/faces/face_features.h"
#include "engine/maths/rounding.h"
#include "engine/widgets/drawing/atlas.h"

REGISTER(Face)

namespace {

// Heights on the sheet.
constexpr float kBrowLine = 30;
constexpr float kEyeLine = 48;
constexpr float kCheekLine = 54;
constexpr float kJawLine = 72;
constexpr float kSheetHeight = 125;
constexpr Vector2 kNape{0, 76};

// Turning moves the middle of a round thing sideways and leaves its edges where they are.
constexpr float kTurnOfHead = 5.2f, kRadiusOfHead = 26;
constexpr float kTurnOfBody = 3.5f, kRadiusOfBody = 46;
constexpr float kEdgeOfNeck = 12, kTipOfShoulder = 40;

constexpr float kMedallionSpan = 88;
constexpr Vector2 kMedallionCentre{1, 52};
constexpr Colour kMedallionPlate{0.27f, 0.25f, 0.21f, 1}, kMedallionRing{0.07f, 0.06f, 0.05f, 1};
constexpr float kMedallionRingWidth = 3;

// The light comes from the upper right, and a cold one from behind.
constexpr Vector2 kAwayFromLight{-1, 0.42f};
constexpr Vector2 kCastShadow{-0.9f, 2};
constexpr float kStrengthOfCastShadow = 0.75f;
constexpr float kShadedPart = 0.15f, kDeepestShade = 7.5f;
constexpr float kLitEdge = 0.9f, kColdEdge = 0.8f;
constexpr Colour kColdLight{0.62f, 0.74f, 0.86f, 1};
constexpr float kStrengthOfColdLight = 0.3f;
constexpr float kInkWidth = 1.05f;
constexpr Colour kInk{0.1f, 0.07f, 0.06f, 1};
constexpr float kColourInInk = 0.16f;
constexpr float kDuskFrom = 84, kDuskAtFoot = 0.3f;  // the chest darkens, so that the eye goes to the face
constexpr float kPaperGrain = 0.035f;

float partBetween(float from, float to, float value) {
  return smoothStep(0, 1, partOfWay(from, to, value));
}

float turned(float x, float turn, float radius) {
  // With a turn of 5.2 and a radius of 26, 0 moves to 5.2, 13 to 16.9, and 26 stays. The maximum
  // keeps points beyond the radius from being pushed the other way.
  return x + turn * std::max(0.0f, 1 - x * x / (radius * radius));
}

Vector2 onHead(const Face& face, Vector2 point) {
  const float upperWidth = mix(face.brow, face.cheeks, partBetween(kBrowLine, kCheekLine, point.y));
  const float width = mix(upperWidth, face.jaw, partBetween(kCheekLine, kJawLine, point.y));
  // Nothing at the top of the sheet and full from the eyes down, so the crown moves less than the
  // face.
  const float turn = kTurnOfHead * partBetween(0, kEyeLine, point.y);
  // Stretches below the eyes alone: with a length of 1.1, a point at 72 goes to 48 + 24 * 1.1 =
  // 74.4.
  const float y = point.y > kEyeLine ? kEyeLine + (point.y - kEyeLine) * face.length : point.y;
  const Vector2 arm = Vector2{turned(point.x, turn, kRadiusOfHead) * width, y} - kNape;
  const float sine = std::sin(face.tilt * kPi / 180), cosine = std::cos(face.tilt * kPi / 180);
  // The tilt comes last and turns the finished head about the nape. As y grows downwards, a
  // positive angle carries the crown to the right, the way the face looks.
  return kNape + Vector2{arm.x * cosine - arm.y * sine, arm.x * sine + arm.y * cosine};
}

Vector2 onBody(const Face& face, Vector2 point) {
  // Near the middle the neck's width counts, from 40 outwards that of the shoulders, with a smooth
  // passage between. The tilt has no part here, so the body stays still under a tilted head.
  const float width = mix(face.neck, face.shoulders, partBetween(kEdgeOfNeck, kTipOfShoulder, std::abs(point.x)));
  const float turn = kTurnOfBody * partBetween(kJawLine, kSheetHeight, point.y);
  return {turned(point.x, turn, kRadiusOfBody) * width, point.y};
}

// The same speck for the same pixel, from -1 to 1.
float speckAt(int x, int y) {
  const unsigned mixed = (static_cast<unsigned>(x) * 374761393u + static_cast<unsigned>(y) * 668265263u);
  // The shift keeps the top eight bits, 0 to 255, which become -1 to 1. Unsigned numbers wrap when
  // they overflow, so large products do no harm.
  return static_cast<float>((mixed ^ mixed >> 13) * 1274126177u >> 24) / 127.5f - 1;
}

// Lays the shapes of a face over each other, and lights them.
class FacePainter {
 public:
  // `origin` is the pixel on which the sheet's (0, 0) lies.
  FacePainter(Pixels& pixels, Vector2 origin, float scale) : pixels_(pixels), origin_(origin), scale_(scale) {}

  void paint(const Face& face) {
    for (FaceShape& shape : shapesOfFeatures(face.features, face.colours)) {
      for (Contour& contour : shape.contours) {
        for (Vector2& point : contour.points)
          point = origin_ + (shape.isOfBody ? onBody(face, point) : onHead(face, point)) * scale_;
      }
      paint(shape);
    }
    finish();
  }

 private:
  GridPoint size() const { return {pixels_.width, pixels_.height}; }
  // Steps are whole pixels and can round to nothing in small pictures: 0.9 at a scale of 0.5 is
  // 0.45, so 0.
  GridPoint inPixels(Vector2 way) const { return {halfToEven(way.x * scale_), halfToEven(way.y * scale_)}; }

  void paint(const FaceShape& shape) {
    const float width = shape.lineWidth * scale_;
    Stencil stencil = width > 0 ? Stencil::stroked(shape.contours, width, shape.nib) : Stencil::filled(shape.contours);
    if (shape.blur > 0) stencil = stencil.blurred(halfToEven(shape.blur * scale_));
    // Set before anything is laid, because lay() and castShadow() both read it.
    isWithin_ = shape.isWithin;

    if (shape.isSolid) {
      // Shadow, ink, then the shape itself: the shape covers the inner half of the ink line, and
      // about half of kInkWidth stays visible outside the edge.
      castShadow(stencil);
      const Colour ink = lerp(kInk, shape.colour, kColourInInk);
      lay(Stencil::stroked(shape.contours, width + kInkWidth * scale_, shape.nib), [&](GridPoint) { return ink; });
      layLit(stencil, shape.colour);
    } else {
      lay(stencil, [&](GridPoint) { return shape.colour; });
    }
    // Shapes within others don't replace the ground, so several in a row are cut to the same one.
    // The ground must therefore be painted before them.
    if (!shape.isWithin) ground_ = std::move(stencil);
  }

  template <class ColourAt>
  void lay(const Stencil& stencil, ColourAt colourAt) {
    stencil.forEachPixel(size(), {}, [&](GridPoint pixel, float cover) {
      blend(pixels_.at(pixel.x, pixel.y), colourAt(pixel), isWithin_ ? cover * ground_.at(pixel) : cover);
    });
  }

  // A pixel is in the shade where a step away from the light leaves the shape, and lit where a step towards it does.
  void layLit(const Stencil& stencil, const Colour& colour) {
    const float across = static_cast<float>(std::min(stencil.size().x, stencil.size().y)) / scale_;
    // The step grows with the narrower side: a shape 20 across gets 3, and from 50 on it stays at
    // 7.5.
    const GridPoint toShade = inPixels(kAwayFromLight * std::min(across * kShadedPart, kDeepestShade));
    const GridPoint toLight = inPixels(Vector2{1, -1} * kLitEdge), toCold = inPixels({-kColdEdge, 0});
    const Colour shaded = inShade(colour), lit = inLight(colour);
    lay(stencil, [&](GridPoint pixel) {
      // Shade is mixed in after light, so it wins in thin places where both steps leave the shape.
      const Colour warm = lerp(lerp(lit, colour, stencil.at(pixel + toLight)), shaded, 1 - stencil.at(pixel + toShade));
      return lerp(warm, kColdLight, (1 - stencil.at(pixel + toCold)) * kStrengthOfColdLight);
    });
  }

  void castShadow(const Stencil& stencil) {
    stencil.forEachPixel(size(), inPixels(kCastShadow), [&](GridPoint pixel, float cover) {
      // Within another shape the shadow is cut to the ground as well, or it would fall outside it.
      const float strength = cover * kStrengthOfCastShadow * (isWithin_ ? ground_.at(pixel) : 1);
      multiply(pixel, lerp(Colour(), inShade({}), strength));
    });
  }

  void finish() {
    for (int y = 0; y < pixels_.height; ++y) {
      // Goes back from the pixel row to the sheet, so the dusk begins at the same place of the
      // chest at any size: at row 168 for a scale of 2.
      const float dusk = partBetween(kDuskFrom, kSheetHeight, (static_cast<float>(y) - origin_.y) / scale_);
      for (int x = 0; x < pixels_.width; ++x)
        multiply({x, y}, Colour() * (1 - dusk * kDuskAtFoot + speckAt(x, y) * kPaperGrain));
    }
  }

  void multiply(GridPoint place, const Colour& by) {
    std::uint8_t* pixel = pixels_.at(place.x, place.y);
    // Three bytes are changed and the fourth, the opacity, is left alone. The grain can raise a
    // factor above 1, hence the limit of 255 before the cast.
    for (const float factor : {by.r, by.g, by.b}) {
      *pixel = static_cast<std::uint8_t>(std::min(255.0f, static_cast<float>(*pixel) * factor));
      ++pixel;
    }
  }

  Pixels& pixels_;
  Vector2 origin_;
  float scale_;     // pixels for one unit of the sheet
  Stencil ground_;  // the last shape that was not within another
  bool isWithin_ = false;
};

}  // namespace

Pixels Face::drawBust(int height) const {
  Pixels pixels(halfToEven(static_cast<float>(height) * kWidthOfBust), height);
  // The sheet's x = 0 lies in the middle of the picture. A height of 250 gives a width of 200 and
  // a scale of 2.
  FacePainter(pixels, {static_cast<float>(pixels.width) / 2, 0}, static_cast<float>(height) / kSheetHeight)
      .paint(*this);
  return pixels;
}

Pixels Face::drawMedallion(int size) const {
  const float radius = static_cast<float>(size) / 2, scale = static_cast<float>(size) / kMedallionSpan;
  Pixels pixels(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) blend(pixels.at(x, y), kMedallionPlate, 1);
  }
  // Puts kMedallionCentre in the middle of the plate: for a size of 176 the scale is 2 and the
  // origin (86, -16).
  FacePainter(pixels, Vector2{radius, radius} - kMedallionCentre * scale, scale).paint(*this);

  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const Vector2 middle{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
      const float inside = radius - distance(middle, {radius, radius});
      // At a scale of 2 the ring is full up to 5 pixels from the rim and gone at 6, which smooths
      // its inner edge.
      blend(pixels.at(x, y), kMedallionRing, clamp01(kMedallionRingWidth * scale - inside));
      // Written last, over whatever opacity the blending left: the corners become transparent and
      // the rim fades over one pixel.
      pixels.at(x, y)[3] = static_cast<std::uint8_t>(clamp01(inside) * 255);
    }
  }
  return pixels;
}
