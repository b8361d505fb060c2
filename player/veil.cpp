#include "player/veil.h"

#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreSimpleRenderable.h>

#include <array>
#include <cmath>

#include "engine/scenery/material.h"
#include "player/graphics.h"
#include "player/live_triangles.h"
#include "player/surface.h"
#include "player/textures.h"

namespace {

constexpr int kVeilSquares = 10;  // along one side
constexpr float kVeilSquare = 6;
constexpr float kMetresOfPicture = 16;  // after which one with a tiling of 1 comes round again
constexpr float kClearing = 0.012f;     // how fast it thickens around the survivor, or the middle of the picture

// What the game names the pictures of fog and of clouds, and how high these lie. The first picture is the layer itself,
// the second says where it is thick, and the third bends both.
struct VeilKind {
  std::array<const char*, 3> pictures, tilings;
  float height;
  float leftOnSurfaces;
};
constexpr VeilKind kFog{{"_FogTex", "_FogNoiseTex", "_FogWiggleTex"},
                        {"_FogTexTiling", "_FogNoiseTexTiling", "_FogWiggleTexTiling"},
                        0.7f,
                        0.6f};
constexpr VeilKind kClouds{{"_CloudsTex", "_CloudsMapTex", "_NoiseTex"}, {}, 5, 0};

struct VeilCorner {
  Vector3 place;
  float u = 0, v = 0;
  std::uint8_t colour[4];
};

}  // namespace

class Veil::Layer : public Ogre::SimpleRenderable {
 public:
  explicit Layer(Graphics& graphics) : triangles_(3) {
    setMaterial(graphics.materials().veil());
    setRenderQueueGroup(Ogre::RENDER_QUEUE_7);
    setVisibilityFlags(kSeen);
    mBox.setInfinite();
    graphics.scene().getRootSceneNode()->createChildSceneNode()->attachObject(this);
  }

  void spread(Vector3 centre, const FrameLight& light) {
    std::vector<VeilCorner> corners;
    std::vector<std::uint32_t> indices;
    for (std::uint32_t row = 0; row <= kVeilSquares; ++row) {
      for (std::uint32_t column = 0; column <= kVeilSquares; ++column) {
        const Vector3 away = Vector3{static_cast<float>(column), 0, static_cast<float>(row)} * kVeilSquare -
                             Vector3{1, 0, 1} * (kVeilSquares * kVeilSquare / 2);
        VeilCorner& corner = corners.emplace_back(VeilCorner{centre + away});
        const Vector2 toClearing = Vector2{corner.place.x, corner.place.z} - light.clearing;
        const float thick = light.groundFog.a * std::min(0.15f + toClearing.squaredLength() * kClearing, 1.0f);
        const float channels[] = {std::sqrt(light.groundFog.r), std::sqrt(light.groundFog.g),
                                  std::sqrt(light.groundFog.b), thick};
        for (int channel = 0; channel < 4; ++channel)
          corner.colour[channel] = static_cast<std::uint8_t>(clamp01(channels[channel]) * 255);
        if (row == kVeilSquares || column == kVeilSquares) continue;
        const std::uint32_t first = row * (kVeilSquares + 1) + column, next = first + kVeilSquares + 1;
        indices.insert(indices.end(), {first, next, next + 1, first, next + 1, first + 1});
      }
    }
    triangles_.write(corners.data(), corners.size(), indices.data(), indices.size());
    setRenderOperation(triangles_.operation());
  }

  Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return 0; }
  Ogre::Real getBoundingRadius() const override { return 0; }

 private:
  LiveTriangles triangles_;
};

Veil::Veil(Graphics& graphics) : graphics_(graphics), layer_(std::make_unique<Layer>(graphics)) {
  hide();
}

Veil::~Veil() = default;

void Veil::hide() {
  layer_->setVisible(false);
}

void Veil::update(FrameLight& light, Vector3 centre) {
  const Material& values = sharedShaderValues();
  const bool isFog = values.colour("_FogColor").a > 0;
  const VeilKind& kind = isFog ? kFog : kClouds;
  Ogre::Pass& pass = *graphics_.materials().veil()->getTechnique(0)->getPass(0);
  Ogre::Vector4 tilings[2];
  bool isShown = light.groundFog.a > 0;
  for (unsigned number = 0; number < kind.pictures.size() && isShown; ++number) {
    Texture* texture = values.texture(kind.pictures[number]);
    const auto picture = texture ? texture->picture() : nullptr;
    isShown = picture != nullptr;
    if (!picture) break;
    pass.getTextureUnitState(number)->setTexture(graphics_.textures().get(picture));
    const Vector4 tiling = isFog ? values.vector(kind.tilings[number]) : Vector4(1, 1, 0, 0);
    tilings[number / 2][number % 2 * 2] = tiling.x / kMetresOfPicture;
    tilings[number / 2][number % 2 * 2 + 1] = tiling.y / kMetresOfPicture;
  }
  layer_->setVisible(isShown);
  if (!isShown) return;

  const auto corners = pass.getVertexProgramParameters();
  corners->setNamedConstant("tilings", tilings[0]);
  corners->setNamedConstant("tilingOfBend", Ogre::Vector2(tilings[1].x, tilings[1].y));
  corners->setNamedConstant("drift",
                            Ogre::Vector2(std::fmod(light.fogDrift.x, 1.0f), std::fmod(light.fogDrift.y, 1.0f)));
  if (!isFog) light.clearing = {centre.x, centre.z};
  layer_->spread(centre.atHeight(kind.height), light);
  light.groundFog.a *= kind.leftOnSurfaces;
}
