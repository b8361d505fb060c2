#include "game/locations/maps/fog_veil.h"

#include "engine/widgets/drawing/draw_list.h"
#include "engine/widgets/drawing/painter.h"

REGISTER(FogVeil)

namespace {

constexpr float kUnitsInPixel = 8;
constexpr float kUnitsInCloud = 260;

// Soft patches between -1 and 1.
float billow(Vector2 at) {
  return std::sin(at.x + 1.7f * std::sin(at.y * 0.8f)) * std::sin(at.y * 1.3f + 1.4f * std::sin(at.x * 0.6f));
}

}  // namespace

void FogVeil::onLateFrame() {
  setTint({1, 1, 1, fog && fog->isRunning() ? 1.0f : 0.0f});
  if (!fog || fog->points == points_) return;
  points_ = fog->points;
  scale_ = object().worldScale().x;
  picture_ = nullptr;
  changed();
}

void FogVeil::paint(Painter& painter) const {
  if (fog) painter.picture(rectangle().area(), {0, 0}, {1, 1}, shownColour());
}

Colour FogVeil::colourAt(Vector2 place) const {
  float outside = kUnitsInCloud;  // how far from the nearest circle
  for (const auto& [middle, radius] : points_)
    outside = std::min(outside, distance(Vector2(middle.x, middle.y) / scale_, place) - radius);
  const float cloud = billow(place / kUnitsInCloud * 3) * 0.6f + billow(place / kUnitsInCloud * 8) * 0.4f;
  const float depth = clamp01((outside + cloud * fog->fogWaveIntensity) / fog->foggyRingSize);
  const Colour shaded = fog->fogTint * (1 + 0.1f * cloud * fog->cloudAlpha);
  return lerp(shaded, fog->edgeColor, (1 - depth) * fog->edgeOpacity).withAlpha(depth * fog->fogTint.a);
}

std::shared_ptr<const DrawTexture> FogVeil::texture() const {
  if (picture_ || !fog) return picture_;
  const Vector2 size = rectangle().size();
  picture_ = std::make_shared<DrawTexture>();
  picture_->width = std::max(1, roundedDown(size.x / kUnitsInPixel));
  picture_->height = std::max(1, roundedDown(size.y / kUnitsInPixel));
  for (int row = 0; row < picture_->height; ++row) {
    for (int column = 0; column < picture_->width; ++column) {
      const Vector2 fromCorner = Vector2(static_cast<float>(column), static_cast<float>(row)) * kUnitsInPixel;
      const Colour colour = colourAt({fromCorner.x - size.x / 2, size.y / 2 - fromCorner.y});
      for (const float channel : {colour.r, colour.g, colour.b, colour.a})
        picture_->pixels.push_back(static_cast<std::uint8_t>(clamp01(channel) * 255));
    }
  }
  return picture_;
}
