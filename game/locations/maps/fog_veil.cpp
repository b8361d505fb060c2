/*
 * Paints the fog as overlapping puffs strewn once over the widget's rectangle. In each late frame
 * the circles of the fog are compared with the copy kept here; if they differ, `part` sets a new
 * goal for each puff, and the thickness then moves there step by step. Painting only reads this
 * state and adds a drift that depends on the age. The shapes come from one small texture that is
 * drawn when it is first asked for.
 */
#include "game/locations/maps/fog_veil.h"

#include "engine/core/clock.h"
#include "engine/maths/random.h"
#include "engine/platform/window.h"
#include "engine/widgets/drawing/draw_list.h"
#include "engine/widgets/drawing/painter.h"

REGISTER(FogVeil)

namespace {

// Puffs are nearly twice as large as their spacing, so neighbours overlap and leave no gaps.
constexpr Vector2 kPuffsApart{170, 105};
constexpr Vector2 kPuffSize{330, 206};
constexpr float kSecondsToPart = 2.2f;
constexpr float kGivingWay = 110;  // how far a puff has drawn aside when it is gone
constexpr float kThinnestPuff = 0.04f;
constexpr float kPassingCloudSize = 1.5f;
constexpr float kPassingCloudOpacity = 0.3f;

constexpr int kPuffShapes = 4;
// Nearly the same proportions as `kPuffSize`, so a shape is not visibly stretched.
constexpr int kShapeWidth = 160, kShapeHeight = 100;
constexpr int kLobes = 7;

// A row of round lobes, highest in the middle, with a flat and shaded underside.
void drawPuffShape(std::uint8_t* pixel, Random& chance, const Colour& light, const Colour& shade) {
  Vector3 lobes[kLobes];  // x, y and radius in pixels
  for (int number = 0; number < kLobes; ++number) {
    const float along = static_cast<float>(number) / (kLobes - 1), swell = std::sin(along * kPi);
    // The lobes at both ends have radius 17 and lie at row 64. The middle one has 24.8 to 31.3 and
    // may lie up to 24 rows higher.
    const float radius = 17 + 13 * swell * chance.between(0.6f, 1.1f);
    lobes[number] = {mix(24, kShapeWidth - 24, along), 64 - swell * chance.between(0, 24), radius};
  }
  for (int y = 0; y < kShapeHeight; ++y) {
    for (int x = 0; x < kShapeWidth; ++x) {
      const Vector2 point{static_cast<float>(x), static_cast<float>(y)};
      float depth = 0;
      // How deep the pixel lies inside the lobe that covers it best; outside all lobes it stays 0,
      // which is transparent.
      for (const Vector3& lobe : lobes) depth = std::max(depth, lobe.z - distance(point, Vector2{lobe.x, lobe.y}));
      const Colour colour = lerp(light, shade, partOfWay(42, 92, point.y));
      // The rim fades in over 9 pixels of depth. Each channel has to lie between 0 and 1 to fit
      // its byte.
      for (const float channel : {colour.r, colour.g, colour.b, smoothStep(0, 1, depth / 9)})
        *pixel++ = static_cast<std::uint8_t>(channel * 255);
    }
  }
}

}  // namespace

void FogVeil::strewPuffs() {
  Random chance;
  const Area sheet = rectangle().area();
  // From the top down, so that each lies before the one behind it.
  for (float y = sheet.high.y; y > sheet.low.y - kPuffsApart.y; y -= kPuffsApart.y) {
    // Each row starts at a random shift of up to one spacing, so that the columns do not line up.
    for (float x = sheet.low.x - chance.part() * kPuffsApart.x; x < sheet.high.x + kPuffsApart.x; x += kPuffsApart.x) {
      // At most 0.3 of the spacing, which is 51 across and 31.5 up or down.
      const Vector2 astray = kPuffsApart * Vector2{chance.between(-0.3f, 0.3f), chance.between(-0.3f, 0.3f)};
      puffs_.push_back({.home = Vector2{x, y} + astray,
                        .size = chance.between(0.8f, 1.15f),
                        .phase = chance.between(0, 2 * kPi),
                        .shape = chance.index(kPuffShapes)});
    }
  }
}

void FogVeil::part() {
  const bool isFirst = puffs_.empty();
  if (isFirst) strewPuffs();
  points_ = fog->points;
  // The circles' middles are in world units and the puffs' homes in those of this widget, hence
  // the division below. The scale must not be zero.
  const float scale = object().worldScale().x;
  for (Puff& puff : puffs_) {
    // Becomes the distance to the nearest rim, but counts no further than the ring is wide. With a
    // ring of 10 and a radius of 50, a puff 56 away is 6 outside and gets a thickness of 0.6.
    float outside = fog->foggyRingSize;
    for (const auto& [middle, radius] : points_) {
      const Vector2 away = puff.home - Vector2{middle.x, middle.y} / scale;
      if (radius <= 0 || away.length() - radius >= outside) continue;
      outside = away.length() - radius;
      // Not reset when no circle is near, so a puff that closes in returns from the side to which
      // it went.
      puff.away = away.normalised();
    }
    puff.wanted = partOfWay(0, fog->foggyRingSize, outside);
    // Circles that are open from the start appear at once, without the puffs drawing aside.
    if (isFirst) puff.thickness = puff.wanted;
  }
}

void FogVeil::onLateFrame() {
  // A fog that is not running is hidden by its alpha alone; the puffs go on moving underneath.
  setTint({1, 1, 1, fog && fog->isRunning() ? 1.0f : 0.0f});
  if (!fog) return;
  if (puffs_.empty() || fog->points != points_) part();
  age_ += time().realDelta();
  for (Puff& puff : puffs_)
    puff.thickness = moveTowards(puff.thickness, puff.wanted, time().realDelta() / kSecondsToPart);
  changed();
}

void FogVeil::paint(Painter& painter) const {
  if (!fog) return;
  for (const Puff& puff : puffs_) {
    if (puff.thickness < kThinnestPuff) continue;
    const float turn = puff.phase + age_ * fog->fogWaveSpeed;
    // Swings less up and down than sideways, and at 0.7 of the pace, so the path does not look
    // like a plain circle.
    const Vector2 drift = Vector2{std::sin(turn), 0.3f * std::cos(turn * 0.7f)} * fog->fogWaveIntensity;
    // A puff moves aside as it thins: at thickness 0.5 it is 55 away from its home.
    paintPuff(painter, puff.shape, puff.home + drift + puff.away * (kGivingWay * (1 - puff.thickness)), puff.size,
              puff.thickness * fog->cloudAlpha);
  }
  if (clouds) paintPassingClouds(painter);
}

void FogVeil::paintPassingClouds(Painter& painter) const {
  // Larger than the rectangle, so that the clouds wrap round out in the margin.
  const Area sky = rectangle().area().grown(kPuffSize.x);
  const Vector2 blown = Vector2{clouds->cloudScrollXSpeed, clouds->cloudScrollYSpeed} * age_;
  // Tilings of 4 and 2 give 8 clouds. At 0 the loop is skipped, and with it the division by
  // `count`.
  const int count = towardZero(clouds->cloudTilingX * clouds->cloudTilingY);
  for (int cloud = 0; cloud < count; ++cloud) {
    // The golden section spreads them without a pattern.
    const Vector2 start = sky.size() * Vector2{0.618f, 1 / static_cast<float>(count)} * static_cast<float>(cloud);
    const Vector2 place{wrap(start.x + blown.x, sky.size().x), wrap(start.y + blown.y, sky.size().y)};
    paintPuff(painter, cloud % kPuffShapes, sky.low + place, kPassingCloudSize, kPassingCloudOpacity);
  }
}

void FogVeil::paintPuff(Painter& painter, int shape, Vector2 middle, float size, float opacity) const {
  const Vector2 half = kPuffSize * (size / 2);
  const Vector2 onScreen = Vector2{object().position().x, object().position().y} + middle * painter.scale();
  // Skips a puff that lies wholly outside the window. At scale 1 and size 1, a window 960 wide
  // draws it up to 480 + 165 = 645 from the middle.
  const Vector2 offCentre = onScreen - windowSize() / 2, reach = windowSize() / 2 + half * painter.scale();
  if (std::abs(offCentre.x) > reach.x || std::abs(offCentre.y) > reach.y) return;

  // The shapes are stacked in one texture: shape 2 of 4 takes the heights from 0.5 to 0.75.
  const float top = static_cast<float>(shape) / kPuffShapes;
  const Colour colour = shownColour();
  painter.picture({middle - half, middle + half}, {0, top}, {1, top + 1.0f / kPuffShapes},
                  colour.withAlpha(colour.a * opacity));
}

std::shared_ptr<const DrawTexture> FogVeil::texture() const {
  // Made only once, so the colours are those that the fog has at this moment. Without a fog the
  // result is null, and a later call tries again.
  if (shapes_ || !fog) return shapes_;
  constexpr std::size_t kBytesOfShape = std::size_t{kShapeWidth} * kShapeHeight * 4;
  shapes_ = std::make_shared<DrawTexture>();
  shapes_->width = kShapeWidth;
  shapes_->height = kShapeHeight * kPuffShapes;
  shapes_->pixels.resize(kBytesOfShape * kPuffShapes);
  Random chance;
  const Colour shade = lerp(fog->fogTint, fog->edgeColor, fog->edgeOpacity);
  for (std::size_t shape = 0; shape < kPuffShapes; ++shape)
    drawPuffShape(&shapes_->pixels[shape * kBytesOfShape], chance, fog->fogTint, shade);
  return shapes_;
}
