/*
 * Puts meshes on the graphics card and hands them to the renderer as surfaces with a placement, a
 * tint and lamps. A surface's material follows from its placement, its number of lamp places and
 * whether it is clear; the setters change these and then choose again, while tints and lamp values
 * travel as custom parameters. For each picture the renderer calls _updateRenderQueue, where the
 * active scheme decides whether a silhouette or the nearest clear faces are drawn besides. These
 * borrow triangles and joints from the surface that owns them.
 */
#include "player/surface.h"

#include <OgreCamera.h>
#include <OgreHardwareBufferManager.h>
#include <OgreMaterialManager.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>

#include <algorithm>
#include <cstddef>

#include "engine/scenery/light.h"

namespace {

constexpr std::size_t kSmallIndices = 65536;
constexpr float kFaintest = 0.01f;  // light that nobody would miss

// The order of drawing: scenery, figures with a silhouette and marks above the ground, water, effects, and last what
// has turned clear. Each silhouette comes one step before its figure. Of all that is clear the nearest faces are found
// first, one step before it, so that it lies over the world as one veil.
constexpr Ogre::uint8 kQueueOfFigures = 53;
// In Ogre's numbers: solid scenery 50, silhouettes 52, their figures 53, water 60, the nearest
// clear faces 79, clear things 80.
constexpr Ogre::uint8 kQueueOfWater = Ogre::RENDER_QUEUE_6, kQueueOfClear = Ogre::RENDER_QUEUE_8;

// An affine matrix has a fixed last row of 0, 0, 0, 1, so a placement can't carry a perspective.
Ogre::Affine3 affine(const Matrix& matrix) {
  return Ogre::Affine3(&matrix.cells[0][0]);
}

constexpr float kDoorStep = 0.35f;  // nobody comes that near to a wall
constexpr float kRoomReach = 50;    // up and down; the stages of figures in windows lie deeper

}  // namespace

std::optional<Bounds> roomOf(Vector3 place) {
  std::optional<Bounds> lit;
  for (const LightRoom* room : Shown<LightRoom>::all()) {
    // Half the size is turned with the room, and the signs are dropped below. A room of 6 by 4 has
    // halves 3 and 2; after a quarter turn it reaches 2 along x and 3 along z.
    const Vector3 turned = room->object().rotation() * Vector3{room->size.x / 2, 0, room->size.y / 2};
    const Bounds walls{room->object().position(), {std::abs(turned.x), kRoomReach, std::abs(turned.z)}};
    // A place inside is at distance 0. In a doorway two rooms can both be near enough, and the
    // answer is then one box around both; with none near it stays empty.
    if (distance(walls.nearestPoint(place), place) > kDoorStep) continue;
    if (!lit) lit = walls;
    lit->include(walls);
  }
  return lit;
}

LampLight::Values LampLight::values() const {
  // A squared distance times the fourth number is 1 at the end of the range, without a root: range
  // 5 gives 0.04, and 25 * 0.04 = 1. The range must not be 0.
  return {{place.x, place.y, place.z, 1 / (range * range)},
          {colour.r, colour.g, colour.b, 1},
          {room.centre.x, room.centre.z, room.halfSize.x, room.halfSize.z}};
}

MeshBuffers::MeshBuffers(const Mesh& mesh)
    : vertices_(std::make_unique<Ogre::VertexData>()),
      indices_(std::make_unique<Ogre::IndexData>()),
      bounds_(mesh.bounds()) {
  auto& manager = Ogre::HardwareBufferManager::getSingleton();
  auto& layout = *vertices_->vertexDeclaration;
  // The offsets follow MeshVertex, so a change there must be made here too. Bytes reach the shader
  // as 0 to 1, with 255 as 1, and that goes for normals as well.
  layout.addElement(0, offsetof(MeshVertex, position), Ogre::VET_FLOAT3, Ogre::VES_POSITION);
  layout.addElement(0, offsetof(MeshVertex, normal), Ogre::VET_UBYTE4_NORM, Ogre::VES_NORMAL);
  layout.addElement(0, offsetof(MeshVertex, colour), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
  const auto corners =
      manager.createVertexBuffer(sizeof(MeshVertex), mesh.vertices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  corners->writeData(0, corners->getSizeInBytes(), mesh.vertices.data(), true);
  vertices_->vertexBufferBinding->setBinding(0, corners);
  vertices_->vertexCount = mesh.vertices.size();

  // With 65535 vertices the highest index is 65534, which fits 16 bits; from 65536 vertices on,
  // indices take 32.
  const bool small = mesh.vertices.size() < kSmallIndices;
  const auto triangles =
      manager.createIndexBuffer(small ? Ogre::HardwareIndexBuffer::IT_16BIT : Ogre::HardwareIndexBuffer::IT_32BIT,
                                mesh.indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  if (small) {
    const std::vector<std::uint16_t> halves(mesh.indices.begin(), mesh.indices.end());
    triangles->writeData(0, triangles->getSizeInBytes(), halves.data(), true);
  } else {
    triangles->writeData(0, triangles->getSizeInBytes(), mesh.indices.data(), true);
  }
  indices_->indexBuffer = triangles;
  indices_->indexCount = mesh.indices.size();
}

MeshBuffers::~MeshBuffers() = default;

// The operation only points to the data, so these buffers must outlive whoever draws with it. A
// surface sees to that with its shared pointer.
Ogre::RenderOperation MeshBuffers::operation() const {
  Ogre::RenderOperation operation;
  operation.vertexData = vertices_.get();
  operation.indexData = indices_.get();
  operation.useIndexes = true;
  operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
  return operation;
}

// The same triangles and joints once more, with another material.
class Surface::Repeated : public Ogre::Renderable {
 public:
  // Custom parameters aren't passed on from the whole, so a silhouette can have its own colour.
  Repeated(Surface& whole, Ogre::MaterialPtr material) : whole_(whole), material_(std::move(material)) {}

  const Ogre::MaterialPtr& getMaterial() const override { return material_; }
  void getRenderOperation(Ogre::RenderOperation& operation) override { whole_.getRenderOperation(operation); }
  void getWorldTransforms(Ogre::Matrix4* transforms) const override { whole_.getWorldTransforms(transforms); }
  unsigned short getNumWorldTransforms() const override { return whole_.getNumWorldTransforms(); }
  Ogre::Real getSquaredViewDepth(const Ogre::Camera* eye) const override { return whole_.getSquaredViewDepth(eye); }
  const Ogre::LightList& getLights() const override { return whole_.getLights(); }

 private:
  Surface& whole_;
  Ogre::MaterialPtr material_;
};

Surface::Surface(Ogre::SceneManager& scene, const Materials& materials, std::shared_ptr<const MeshBuffers> buffers,
                 Materials::Placement placement)
    : materials_(materials), buffers_(std::move(buffers)), placement_(placement) {
  setRenderOperation(buffers_->operation());
  // For a solid surface setTint returns before it chooses a material, hence the next call. The
  // node must be attached before place, which uses it.
  setTint({});
  chooseMaterial();
  scene.getRootSceneNode()->createChildSceneNode()->attachObject(this);
  place({}, {}, buffers_->bounds());
}

Surface::~Surface() {
  Ogre::SceneNode* node = getParentSceneNode();
  node->detachObject(this);
  node->getCreator()->destroySceneNode(node);
}

// The node stays at the origin and the placements carry everything, so the box can be given in the
// world. Joints beyond kJoints are dropped.
void Surface::place(const Matrix& object, const std::vector<Matrix>& joints, const Bounds& bounds) {
  if (joints.empty()) placements_ = {affine(object)};
  if (!joints.empty()) {
    placements_.resize(std::min<std::size_t>(joints.size(), Materials::kJoints));
    for (std::size_t joint = 0; joint < placements_.size(); ++joint)
      placements_[joint] = affine(object * joints[joint]);
  }
  bounds_ = bounds;
  const Vector3 low = bounds.lowest(), high = bounds.highest();
  setBoundingBox(Ogre::AxisAlignedBox(low.x, low.y, low.z, high.x, high.y, high.z));
  getParentSceneNode()->needUpdate();
}

void Surface::setTint(Colour tint) {
  setCustomParameter(Materials::kTint, Ogre::Vector4(tint.r, tint.g, tint.b, tint.a));
  const bool isWater = placement_ == Materials::Placement::Water;
  const bool clear = isWater || (tint.a < 1 && !Materials::stands(placement_));
  // Fading from 0.5 to 0.4 changes only the parameter. Material, queue and nearest faces change
  // when the surface turns clear or solid.
  if (clear == clear_) return;
  clear_ = clear;
  chooseMaterial();
  setRenderQueueGroup(!clear ? queueWhileSolid_ : isWater ? kQueueOfWater : kQueueOfClear);
  nearestFaces_ = clear && !isWater ? std::make_unique<Repeated>(*this, materials_.nearestFaces(placement_)) : nullptr;
}

void Surface::drawAfterScenery() {
  queueWhileSolid_ = kQueueOfFigures;
  // While it is clear the queue is only remembered, and setTint returns to it once the surface is
  // solid.
  if (!clear_) setRenderQueueGroup(queueWhileSolid_);
}

void Surface::setSilhouette(Colour colour) {
  drawAfterScenery();
  if (placement_ != Materials::Placement::Jointed) return;
  hiddenPart_ = std::make_unique<Repeated>(*this, materials_.silhouette());
  hiddenPart_->setCustomParameter(Materials::kTint, Ogre::Vector4(colour.r, colour.g, colour.b, 1));
}

void Surface::_updateRenderQueue(Ogre::RenderQueue* queue) {
  SimpleRenderable::_updateRenderQueue(queue);
  const std::string& scheme = Ogre::MaterialManager::getSingleton().getActiveScheme();
  const bool isSeen =
      scheme != Materials::kShadowScheme && scheme != Materials::kMirrorScheme && scheme != Materials::kLitMirrorScheme;
  // One step before the figure, the scenery's depths are there but the figure's own are not, so it
  // can't hide its own silhouette.
  if (hiddenPart_ && showsHiddenPart_ && isSeen && !clear_)
    queue->addRenderable(hiddenPart_.get(), queueWhileSolid_ - 1);
  if (nearestFaces_ && scheme != Materials::kShadowScheme) queue->addRenderable(nearestFaces_.get(), kQueueOfClear - 1);
}

void Surface::setWater(const std::array<Ogre::Vector4, Materials::kValuesOfWater>& values,
                       const std::array<Ogre::TexturePtr, Materials::kPicturesOfWater>& pictures) {
  for (std::size_t value = 0; value < values.size(); ++value)
    setCustomParameter(Materials::kWater + value, values[value]);
  picturesOfWater_ = pictures;
}

// All water shares its materials, so its pictures go straight to the renderer.
bool Surface::preRender(Ogre::SceneManager*, Ogre::RenderSystem* renderer) {
  for (std::size_t number = 0; number < picturesOfWater_.size(); ++number) {
    const Ogre::TexturePtr& picture = picturesOfWater_[number];
    if (picture) renderer->_setTexture(Materials::kFirstPictureOfWater + number, true, picture);
  }
  return true;
}

// In the plain mirror a surface is drawn with the material for 0 lamps, whatever lamps_ says.
Ogre::Technique* Surface::getTechnique() const {
  const bool isMirrored = Ogre::MaterialManager::getSingleton().getActiveScheme() == Materials::kMirrorScheme;
  if (!isMirrored) return getMaterial()->getBestTechnique(0, this);
  // Only its own material is made ready by the renderer, and this one may never have been seen outside the water.
  const Ogre::MaterialPtr unlit = materials_.surface(placement_, 0, clear_);
  unlit->touch();
  return unlit->getBestTechnique(0, this);
}

void Surface::light(const std::vector<LampLight>& lamps) {
  // Those that add anything to see, the strongest first: if there are too many, the faintest are missed least.
  std::vector<std::pair<float, const LampLight*>> reaching;
  for (const LampLight& lamp : lamps) {
    const float away = distance(bounds_.nearestPoint(lamp.place), lamp.place) / lamp.range;
    if (away >= 1 || !lamp.room.touches(bounds_)) continue;
    // Light falls smoothly to 0 at the range. Halfway there, near is 0.75, and a lamp with
    // brightest channel 0.8 counts 0.5625 * 0.8 = 0.45. The negative sign lets an ascending sort
    // put the strongest first.
    const float near = 1 - away * away;
    const float light = near * near * std::max({lamp.colour.r, lamp.colour.g, lamp.colour.b});
    if (light > kFaintest) reaching.push_back({-light, &lamp});
  }
  std::sort(reaching.begin(), reaching.end());

  const int count = std::min(static_cast<int>(reaching.size()), Materials::kLamps);
  const bool mapped = materials_.mapsLamps(placement_);
  // The number of places is rounded up to one of a few sizes, so that a lamp more or less seldom
  // needs another material.
  const int places = count == 0 ? 0 : mapped || count > Materials::kFewLamps ? Materials::kLamps : Materials::kFewLamps;
  for (int place = 0; place < places && !mapped; ++place) {
    // Places left over get a black lamp, or earlier lamps would go on shining there. Its range of
    // 1 keeps the division in values() finite.
    const LampLight lamp = place < count ? *reaching[place].second : LampLight{{}, 1, {0, 0, 0, 0}};
    const auto& [where, colour, room] = lamp.values();
    setCustomParameter(Materials::kLampPlaces + place, where);
    setCustomParameter(Materials::kLampColours + place, colour);
    setCustomParameter(Materials::kLampRooms + place, room);
  }
  if (std::exchange(lamps_, places) != places) chooseMaterial();
}

// This replaces whatever placement there was, so it is for surfaces of the standing world, not for
// jointed figures or water.
void Surface::expectMovingShadows(bool expected) {
  const auto placement = expected ? Materials::Placement::World : Materials::Placement::Calm;
  if (std::exchange(placement_, placement) != placement) chooseMaterial();
}

void Surface::chooseMaterial() {
  setMaterial(materials_.surface(placement_, lamps_, clear_));
}

void Surface::getWorldTransforms(Ogre::Matrix4* transforms) const {
  std::copy(placements_.begin(), placements_.end(), transforms);
}

// Measured to the middle of the box, and from the camera's node, so the camera must be attached to
// one.
Ogre::Real Surface::getSquaredViewDepth(const Ogre::Camera* camera) const {
  return (camera->getParentNode()->_getDerivedPosition() - mBox.getCenter()).squaredLength();
}
