#pragma once

#include <OgreRenderQueue.h>
#include <OgreSimpleRenderable.h>

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/looks/mesh.h"
#include "player/materials.h"

// Which of the pictures of a frame something is in: seen, casting shadows or mirrored as one that stands or one that
// moves.
enum PictureBits : std::uint32_t {
  kSeen = 1,
  kMovingShadow = 2,
  kNewStandingShadow = 4,
  kSeenByFurther = 8,
  kStandingShadow = 1u << 20,
  kMirroredStanding = 1u << 28,
  kMirroredMoving = 1u << 29
};

// Standing things are dealt into as many parts, since all their shadows at once would hold up the picture.
constexpr int kPartsOfShadows = 6;
constexpr std::uint32_t standingShadow(int part) {
  return std::uint32_t{kStandingShadow} << (part % kPartsOfShadows);
}

// The bit of a camera: the main one is number 0.
constexpr std::uint32_t seenBy(int camera) {
  return camera == 0 ? std::uint32_t{kSeen} : std::uint32_t{kSeenByFurther} << (camera - 1);
}

// The room in which something stands, if any. Carried through a door, a lamp lights both sides for a step.
std::optional<Bounds> roomOf(Vector3 place);

// A lamp as surfaces take it.
struct LampLight {
  Vector3 place;
  float range = 1;
  Colour colour;
  Bounds room{{}, {kNoWalls, kNoWalls, kNoWalls}};  // it lights nothing outside

  static constexpr float kNoWalls = 1000;

  // The same for a shader: where it is and how far it shines, its colour, and the middle and the size of its room.
  struct Values {
    Ogre::Vector4 place, colour, room;
  };
  Values values() const;
};

// A mesh in the memory of the graphics card. Things of the same looks share it.
class MeshBuffers {
 public:
  explicit MeshBuffers(const Mesh& mesh);
  ~MeshBuffers();

  Ogre::RenderOperation operation() const;
  const Bounds& bounds() const { return bounds_; }

 private:
  std::unique_ptr<Ogre::VertexData> vertices_;
  std::unique_ptr<Ogre::IndexData> indices_;
  Bounds bounds_;
};

// One drawn surface: buffers, the place or the joints that carry them, colour, and the lamps that reach it.
class Surface : public Ogre::SimpleRenderable {
 public:
  Surface(Ogre::SceneManager& scene, const Materials& materials, std::shared_ptr<const MeshBuffers> buffers,
          Materials::Placement placement);
  ~Surface() override;

  // One placement, or one for each joint. The bounds are those in the world.
  void place(const Matrix& object, const std::vector<Matrix>& joints, const Bounds& bounds);
  void setTint(Colour tint);
  void setWater(const std::array<Ogre::Vector4, Materials::kValuesOfWater>& values,
                const std::array<Ogre::TexturePtr, Materials::kPicturesOfWater>& pictures);
  // What comes after the scenery hides nothing of a figure that is to be seen through walls.
  void drawAfterScenery();
  // Draws it after the scenery, and what that hides of a figure in this colour.
  void setSilhouette(Colour colour);
  void showHiddenPart(bool shown) { showsHiddenPart_ = shown; }
  void light(const std::vector<LampLight>& lamps);
  // Whether a moving thing may throw its shadow on this part of the standing world.
  void expectMovingShadows(bool expected);
  const Bounds& bounds() const { return bounds_; }

  void _updateRenderQueue(Ogre::RenderQueue* queue) override;
  Ogre::Technique* getTechnique() const override;
  bool preRender(Ogre::SceneManager* scene, Ogre::RenderSystem* renderer) override;
  void getWorldTransforms(Ogre::Matrix4* transforms) const override;
  unsigned short getNumWorldTransforms() const override { return static_cast<unsigned short>(placements_.size()); }
  Ogre::Real getSquaredViewDepth(const Ogre::Camera* camera) const override;
  Ogre::Real getBoundingRadius() const override { return mBox.getHalfSize().length(); }

 private:
  class Repeated;

  void chooseMaterial();

  const Materials& materials_;
  std::shared_ptr<const MeshBuffers> buffers_;
  Materials::Placement placement_;
  std::vector<Ogre::Affine3> placements_{Ogre::Affine3::IDENTITY};
  Bounds bounds_;
  std::unique_ptr<Repeated> hiddenPart_;
  std::unique_ptr<Repeated> nearestFaces_;  // while it is clear
  std::array<Ogre::TexturePtr, Materials::kPicturesOfWater> picturesOfWater_;
  bool showsHiddenPart_ = true;
  Ogre::uint8 queueWhileSolid_ = Ogre::RENDER_QUEUE_MAIN;
  int lamps_ = 0;
  bool clear_ = false;
};
