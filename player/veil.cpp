#include "player/veil.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/maths/rounding.h"
#include "engine/scenery/material.h"
#include "engine/widgets/drawing/draw_list.h"
#include "player/live_batch.h"

namespace {

constexpr int kVeilSquares = 30;  // along one side
constexpr float kVeilSquare = 1.6f;
constexpr float kMetresOfPicture = 16;  // after which one with a tiling of 1 comes round again
constexpr float kBend = 0.25f;          // how far the third picture bends the others, in parts of them
constexpr float kClearing = 0.012f;     // how fast it thickens around the survivor, or the middle of the picture
constexpr float kFaintestVeil = 0.01f;

// What the game names the pictures of fog and of clouds, and how high these lie. The first picture is the layer itself,
// the second says where it is thick, and the third bends both.
struct VeilKind {
  std::array<const char*, 3> pictures, tilings;
  const char* colour;
  float height;
  float leftOnSurfaces;
};
constexpr VeilKind kFog{{"_FogTex", "_FogNoiseTex", "_FogWiggleTex"},
                        {"_FogTexTiling", "_FogNoiseTexTiling", "_FogWiggleTexTiling"},
                        "_FogColor",
                        0.7f,
                        0.6f};
constexpr VeilKind kClouds{{"_CloudsTex", "_CloudsMapTex", "_NoiseTex"}, {}, "_Color", 5, 0};

// One picture, laid side by side over the land.
struct Spread {
  std::shared_ptr<const DrawTexture> picture;
  Vector2 perMetre;
  Vector2 drift;

  // From 0 to 1.
  float at(Vector2 place, float bend) const {
    const auto pixel = [](float part, int size) { return wrap(part, 1) * static_cast<float>(size); };
    const float x = pixel(place.x * perMetre.x - drift.x + bend, picture->width),
                y = pixel(place.y * perMetre.y - drift.y + bend, picture->height);
    const int column = towardZero(x), row = towardZero(y);
    const auto grey = [&](int right, int down) {
      const int inside = (row + down) % picture->height * picture->width + (column + right) % picture->width;
      return static_cast<float>(picture->pixels[static_cast<std::size_t>(inside) * 4]) / 255;
    };
    const float right = x - static_cast<float>(column), down = y - static_cast<float>(row);
    return mix(mix(grey(0, 0), grey(1, 0), right), mix(grey(0, 1), grey(1, 1), right), down);
  }
};

}  // namespace

// Its pictures are read at the corners: for a software renderer each pixel of it would cost as much as one of the land.
class Veil::Layer : public LiveBatch {
 public:
  explicit Layer(Graphics& graphics) : LiveBatch(graphics, Materials::Effect::Covering) {}

  template <class Thickness>
  void spread(Vector3 centre, Colour colour, Thickness thicknessAt) {
    begin();
    // It hangs on the land, and not on the camera.
    const auto inSquares = [](float place) {
      return (std::floor(place / kVeilSquare) - kVeilSquares / 2.0f) * kVeilSquare;
    };
    const Vector3 first{inSquares(centre.x), centre.y, inSquares(centre.z)};
    for (std::uint32_t row = 0; row <= kVeilSquares; ++row) {
      for (std::uint32_t column = 0; column <= kVeilSquares; ++column) {
        const Vector3 place = first + Vector3{static_cast<float>(column), 0, static_cast<float>(row)} * kVeilSquare;
        addCorner(place, {}, colour.withAlpha(thicknessAt(Vector2{place.x, place.z})));
      }
    }
    for (std::uint32_t row = 0; row < kVeilSquares; ++row) {
      for (std::uint32_t column = 0; column < kVeilSquares; ++column) addSquare(row * (kVeilSquares + 1) + column);
    }
    finish();
  }

 private:
  // Unless there is nothing to see in it.
  void addSquare(std::uint32_t a) {
    const std::uint32_t b = a + kVeilSquares + 1, c = b + 1, d = a + 1;
    if (std::ranges::all_of(std::array{a, b, c, d}, [&](auto corner) { return corners_[corner].colour[3] == 0; }))
      return;
    indices_.insert(indices_.end(), {a, b, c, a, c, d});
  }
};

Veil::Veil(Graphics& graphics) : layer_(std::make_unique<Layer>(graphics)) {
  hide();
}

Veil::~Veil() = default;

void Veil::hide() {
  layer_->setVisible(false);
}

void Veil::update(FrameLight& light, Vector3 centre) {
  hide();
  if (light.groundFog.a < kFaintestVeil) return;
  const Material& values = sharedShaderValues();
  const bool isFog = values.colour(kFog.colour).a > 0;
  const VeilKind& kind = isFog ? kFog : kClouds;
  std::array<Spread, 3> layers;
  for (std::size_t number = 0; number < layers.size(); ++number) {
    Texture* texture = values.texture(kind.pictures[number]);
    const Vector4 tiling = isFog ? values.vector(kind.tilings[number]) : Vector4(1, 1, 0, 0);
    layers[number] = {texture ? texture->picture() : nullptr, Vector2{tiling.x, tiling.y} / kMetresOfPicture,
                      light.fogDrift * (number == 0 ? 2.0f : 1.0f)};
    if (!layers[number].picture) return;
  }

  const auto& [wisps, thick, bends] = layers;
  const Vector2 clearing = isFog ? light.clearing : Vector2{centre.x, centre.z};
  layer_->spread(centre.atHeight(kind.height), values.colour(kind.colour), [&](Vector2 place) {
    const float bend = bends.at(place, 0) * kBend;
    const float part = clamp01(wisps.at(place, bend) * thick.at(place, -bend) * 4 - 0.7f);
    return light.groundFog.a * part * std::min(0.15f + (place - clearing).squaredLength() * kClearing, 1.0f);
  });
  light.groundFog.a *= kind.leftOnSurfaces;
}
