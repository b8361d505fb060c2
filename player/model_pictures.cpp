/*
 * Turns the models of the world into surfaces for Ogre. What rests is merged by squares of ground
 * into shared meshes; what moves, has joints, is clear, is water or is seen by a later camera gets
 * a surface of its own. Each update lets the models change between the two, then merges the
 * changed cells anew and lights the surfaces. The shadow step works on the lists that update has
 * just filled, so it has to come after it. Pictures and cells point at each other without owning,
 * which is why a picture takes itself out of its cell before it goes.
 */
#include "player/model_pictures.h"

#include <OgreSceneManager.h>

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/layers.h"
#include "engine/looks/model.h"
#include "engine/looks/plain_mesh.h"
#include "engine/looks/silhouette.h"
#include "engine/physics/collider.h"
#include "engine/platform/all_cores.h"
#include "game/core/interaction/interaction_object.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "player/graphics.h"
#include "player/textures.h"

namespace {

constexpr float kCellSize = 8;      // metres
constexpr float kLargestMesh = 40;  // the ground is cut up, so that what lies out of sight costs nothing
constexpr float kMostParts = 16;    // along one side of it, or a whole island would be thousands
constexpr float kLargestTrifle = 1.3f;
constexpr float kSmallestPlainPart = 0.3f;
constexpr float kSmallestPlainPartOfGround = 0.6f;
constexpr float kPartOfMapInStep = 0.01f;  // as far as anybody gets from one picture to the next
constexpr const char* kPicturesOfWater[] = {"_BumpMap", "_RippleTex", "_ShoreTex", "_WiggleTex"};
constexpr float kFinestWater = 0.05f;
constexpr double kSwashPace = 0.9;  // of the foam that comes and goes, in radians a second
constexpr double kRestSeconds = 2;  // without a move until a thing counts as standing again

// Everything that a figure is made of: itself, its clothes, and what hangs on its joints.
Mesh wholeMesh(const Model& model, const Look& look) {
  Mesh mesh = look.mesh;
  for (const auto& [place, name] : model.worn) {
    const Look* worn = name.empty() ? nullptr : LookBook::shared().find(name);
    if (!worn) continue;
    const int joint = look.skeleton ? look.skeleton->joint(place) : -1;
    // Vertices from here on belong to the worn thing; the loop below ties just these to the joint.
    const std::size_t first = mesh.vertices.size();
    // Clothes with a skeleton of their own, and things whose joint isn't found, are added where
    // they were modelled. The rest is moved to the joint's place at rest, after its own grip.
    if (joint < 0 || worn->skeleton) {
      mesh.add(worn->mesh, Matrix());
      continue;
    }
    mesh.add(worn->mesh, Matrix::placement(look.skeleton->joints[joint].place, {}, kOne) * worn->grip);
    for (std::size_t vertex = first; vertex < mesh.vertices.size(); ++vertex)
      mesh.vertices[vertex].joint = static_cast<std::uint8_t>(joint);
  }
  // Comes last, so that it sees the clothes as well as the body.
  model.leaveOutMissing(mesh);
  return mesh;
}

bool canBeUsed(const Model& model) {
  return model.object().findAbove<InteractionObject>();
}

// A trifle is the only component of its object, has no collider and no use on or above it, and its
// longest side is under 1.3 metres. Plain pictures leave it out.
bool isTrifle(const Model& model) {
  const Vector3 size = model.bounds().size();
  const Object& object = model.object();
  const bool onlyStandsThere = object.components().size() == 1 && !object.findAbove<Collider>() && !canBeUsed(model);
  return onlyStandsThere && std::max({size.x, size.y, size.z}) < kLargestTrifle;
}

// Looks at the first material alone; null means that the model isn't water. The pointer is
// borrowed from the model.
const Material* waterOf(const Model& model) {
  const Material* material = model.materials.empty() ? nullptr : model.materials.front().get();
  return material && material->shader == "Water" ? material : nullptr;
}

void fillWater(Surface& surface, const Material& water, Textures& textures) {
  const auto number = [&](const char* name) { return water.number(name); };
  // Turns metres per repeat into repeats per metre. A scale of 4 gives 0.25; a scale of zero
  // counts as 0.05 and gives 20, so nothing is divided by zero.
  const auto perMetre = [&](const char* scale) { return 1 / std::max(number(scale), kFinestWater); };
  // Its pictures come round again after their scale.
  const auto drift = [&](const char* speed, float inMetre) {
    // Only the fraction of a repeat matters, and it is taken before the cast, while the number is
    // still exact. After 101 seconds at speed 0.3 and 0.5 repeats a metre the drift is 15.15,
    // which leaves 0.15.
    return static_cast<float>(std::fmod(::time().now() * number(speed) * inMetre, 1.0));
  };
  const Vector4 ways = water.vector("_WaveDirection"), foam = water.vector("_FoamColor"),
                fog = water.vector("_FogColor");
  const float wave = perMetre("_WaveScale"), crests = wave * number("_WaveFrequency"), glint = perMetre("_RippleScale");
  // Kept within one turn, which takes about 7 seconds at this pace, so that it doesn't lose
  // precision as the game runs on.
  const auto swash = static_cast<float>(std::fmod(::time().now() * kSwashPace, 2.0 * kPi));
  std::array<Ogre::TexturePtr, Materials::kPicturesOfWater> pictures;
  // A texture that is absent leaves a null pointer in its slot, so that the others keep their
  // places.
  std::ranges::transform(kPicturesOfWater, pictures.begin(), [&](const char* name) {
    Texture* texture = water.texture(name);
    const auto picture = texture ? texture->picture() : nullptr;
    return picture ? textures.get(picture) : Ogre::TexturePtr();
  });
  // Six values, as many as Materials::kValuesOfWater, told apart by their order alone.
  surface.setWater({Ogre::Vector4(ways.x, ways.y, ways.z, ways.w),
                    {crests, wave, glint, perMetre("_WiggleScale")},
                    {drift("_WaveSpeed", crests), drift("_RippleSpeed", glint), number("_WigglePower"), swash},
                    {foam.x, foam.y, foam.z, perMetre("_FoamScale")},
                    {fog.x, fog.y, fog.z, number("_FogPower")},
                    {number("_DepthFactor"), number("_Glossiness"), number("_Metallic"), 0}},
                   pictures);
}

// Seen from above, what is higher hides what is lower. Drawn first, it spares the pixels behind it their light.
void sortFromTop(Mesh& mesh) {
  // The height is stored negative, so that sorting upwards puts the highest first: tops at 0.5 and
  // 2 metres become -0.5 and -2, and the second triangle is drawn first. Equal heights keep their
  // old order through the index.
  std::vector<std::pair<float, std::size_t>> triangles;  // how deep it lies, and its first index
  for (std::size_t first = 0; first < mesh.indices.size(); first += 3) {
    const auto height = [&](std::size_t corner) { return mesh.vertices[mesh.indices[first + corner]].position.y; };
    triangles.emplace_back(-std::max({height(0), height(1), height(2)}), first);
  }
  std::sort(triangles.begin(), triangles.end());
  std::vector<std::uint32_t> indices;
  indices.reserve(mesh.indices.size());
  for (const auto& [depth, first] : triangles)
    indices.insert(indices.end(), &mesh.indices[first], &mesh.indices[first] + 3);
  mesh.indices = std::move(indices);
}

// Tells apart all that changes the shape: a "man" with a "cap" on his "head" and a lost "hand"
// becomes "man|head=cap|-hand". Models of the same name share buffers, so anything new that alters
// the mesh has to go in here too. The tint stays out, as each surface has its own.
std::string wholeName(const Model& model) {
  std::string name = model.look;
  for (const auto& [place, worn] : model.worn) name += "|" + place + "=" + worn;
  for (const std::string& joint : model.lost) name += "|-" + joint;
  return model.limb.empty() ? name : name + "|" + model.limb;
}

}  // namespace

// Borrows its mesh and placement, which have to stay in place until the merging is done.
struct PartOfCell {
  const Mesh* mesh;
  const Matrix* placement;
  Colour tint;
};

// What stands in a cell, ready for the graphics card.
struct MergedCell {
  // Runs on any core, so it may touch nothing but its own meshes and must keep away from the
  // graphics card. Placements and tints go into the vertices here, which is why a change of either
  // means a new merge.
  explicit MergedCell(const std::vector<PartOfCell>& parts) {
    Mesh mesh;
    for (const PartOfCell& part : parts) mesh.add(*part.mesh, *part.placement, part.tint);
    const Vector3 size = mesh.bounds().size();
    isLarge = std::max(size.x, size.z) > kLargestMesh;
    if (isLarge) {
      // Pieces are at least 8 metres wide, and wider when there would be more than 16 along a
      // side: 60 metres are cut by 8, 320 metres by 20.
      meshes = mesh.inCells(std::max(kCellSize, std::max(size.x, size.z) / kMostParts));
    } else {
      sortFromTop(mesh);
      meshes.push_back(std::move(mesh));
    }
  }

  std::vector<Mesh> meshes;
  bool isLarge;
};

struct ModelPictures::Cell {
  // Not owned. Each picture strikes itself off in leave().
  std::vector<ModelPicture*> members;
  std::vector<std::unique_ptr<Surface>> surfaces;  // several when a large model has been cut up
  int number = 0;
  // Either one has the cell merged anew at the next update. They are kept apart because only a
  // cell that gained something marks its surfaces as new casters.
  bool hasMore = false, hasLess = false;  // than in the last picture
};

// What is drawn of one model: a part of a cell's mesh, or a surface of its own.
class ModelPicture : public Drawn {
 public:
  explicit ModelPicture(ModelPictures& all) : all_(all) {}
  ~ModelPicture() override { leave(); }

  // Takes the picture out of wherever it is drawn, and does nothing if it is nowhere. The cell
  // keeps its old mesh until the next rebuild. The count of moving surfaces goes down here and up
  // in drawAlone, so a surface must not be dropped in any other way.
  void leave() {
    if (cell) {
      std::erase(cell->members, this);
      cell->hasLess = true;
    }
    if (surface) --all_.moving_;
    cell = nullptr;
    surface.reset();
  }

  const Model* model = nullptr;
  const Look* look = nullptr;
  std::string name;
  Colour tint;
  unsigned placement = 0;
  double lastMove = 0;
  // Index into the shown layers, or -1 when no camera sees the model.
  int camera = 0;
  // Lets a model that has just come, or has just changed its look, go into a cell at once instead
  // of waiting for the rest time.
  bool isNew = true;
  Ref<const Silhouette> silhouette;
  ModelPictures::Cell* cell = nullptr;
  std::unique_ptr<Surface> surface;
  // Keeps the thinned mesh alive, as the map of plain meshes holds it only weakly.
  std::shared_ptr<const Mesh> plainMesh;

 private:
  ModelPictures& all_;
};

ModelPictures::ModelPictures(Graphics& graphics) : graphics_(graphics) {}

// Pictures refer back to this object and its cells when they are destroyed, so they have to go
// before the members do.
ModelPictures::~ModelPictures() {
  for (Visual* visual : Shown<Visual>::all()) visual->drawn.reset();
}

void ModelPictures::update(const std::vector<int>& shownLayers, const std::vector<LampLight>& lamps) {
  // The lists hold bare pointers to surfaces that may be destroyed further down, so they are
  // emptied first. A caster counts as new from one update to the next.
  movingCasters_.clear();
  for (Surface* caster : newCasters_) caster->removeVisibilityFlags(kNewStandingShadow);
  newCasters_.clear();
  casters_ = {};
  shownLayers_ = shownLayers;
  for (Visual* visual : Shown<Visual>::all()) {
    auto* model = visual->drawn ? nullptr : dynamic_cast<Model*>(visual);
    if (!visual->drawn && !model) continue;
    if (model) model->drawn = std::make_unique<ModelPicture>(*this);
    // Null for a visual that something else draws; it is passed over.
    auto* picture = dynamic_cast<ModelPicture*>(visual->drawn.get());
    if (picture) follow(static_cast<Model&>(*visual), *picture);
    if (!picture || !picture->surface) continue;
    picture->surface->light(lamps);
    if (picture->surface->getVisibilityFlags() & kMovingShadow) movingCasters_.push_back(picture->surface.get());
  }
  // Waits until all models have been followed, so that a cell with many changes is merged once.
  // The lamps come after it, because the new surfaces need them too.
  rebuildChanged();
  casters_.anyMoves = moving_ > 0;
  for (auto& [place, cell] : cells_) {
    for (const auto& surface : cell->surfaces) surface->light(lamps);
  }
}

// Finds which merged surfaces a moving shadow could fall on, by comparing boxes flat on the map.
// Depth is ignored, so a caster that lies behind a surface counts as well: that costs a little but
// loses no shadow.
void ModelPictures::expectShadows(const Matrix& toMap) {
  const auto onMap = [&](const Surface* thing) {
    const auto& [middle, reach] = thing->bounds();
    const auto extent = [&](int row) {
      const auto& cells = toMap.cells[row];
      // Half the width of a turned box is the sum of its half sides, each times the absolute value
      // in the row. With a row of 0.006, 0, -0.008 and half sides of 1 it is 0.014; without the
      // absolute values the sides would cancel out.
      return std::abs(cells[0]) * reach.x + std::abs(cells[1]) * reach.y + std::abs(cells[2]) * reach.z;
    };
    const Vector3 at = toMap.point(middle);
    return Bounds{{at.x, at.y, 0}, {extent(0), extent(1), 0}};
  };
  std::vector<Bounds> shadows;
  for (const Surface* caster : movingCasters_) {
    shadows.push_back(onMap(caster));
    shadows.back().halfSize += Vector3{kPartOfMapInStep, kPartOfMapInStep, 0};
  }
  for (const auto& [place, cell] : cells_) {
    for (const auto& surface : cell->surfaces) {
      const Bounds area = onMap(surface.get());
      surface->expectMovingShadows(std::ranges::any_of(shadows, [&](const Bounds& it) { return it.touches(area); }));
    }
  }
}

void ModelPictures::setPlain(bool plain) {
  if (std::exchange(plain_, plain) == plain) return;
  // Marks the cells as changed, though nothing has left them, so that the next update merges them
  // with the other meshes.
  for (auto& [place, cell] : cells_) cell->hasLess = true;
}

void ModelPictures::setMirroredLayers(int layers) {
  if (std::exchange(mirroredLayers_, layers) == layers) return;
  // The flag for the mirror is given when a cell's surfaces are made, so they have to be made
  // again.
  for (auto& [place, cell] : cells_) cell->hasLess = true;
}

bool ModelPictures::isMirrored(const Model& model) const {
  return (mirroredLayers_ >> model.object().layer() & 1) != 0;
}

// The first camera whose mask holds the layer wins: with masks 0b011 and 0b100, layer 2 gives 1.
int ModelPictures::cameraOf(int layer) const {
  const auto sees = [&](int layers) { return (layers >> layer & 1) != 0; };
  const auto found = std::find_if(shownLayers_.begin(), shownLayers_.end(), sees);
  return found == shownLayers_.end() ? -1 : static_cast<int>(found - shownLayers_.begin());
}

void ModelPictures::follow(Model& model, ModelPicture& picture) {
  followLooks(model, picture);
  const int camera = cameraOf(model.object().layer());
  // Flags and the right to be in a cell depend on the camera, so the picture starts again under
  // the new one.
  if (camera != picture.camera) picture.leave();
  picture.camera = camera;
  if (!picture.look || picture.look->mesh.empty() || camera < 0) return picture.leave();

  const unsigned placement = model.object().placementVersion();
  const bool moved = placement != picture.placement;
  picture.placement = placement;
  const double now = ::time().realNow();
  if (moved) picture.lastMove = now;

  // What moves leaves its cell, what rests goes back there.
  const bool mustMove = waterOf(model) || picture.look->skeleton || picture.tint.a < 1 || camera > 0;
  // In a cell, a thing rests until it moves. On its own, it has to stay still for more than 2
  // seconds: moved last at 10.0, it is still alone at 11.9 and joins a cell at 12.1. Otherwise a
  // thing that stops and starts would have its cell merged over and over.
  const bool rests = picture.isNew || (picture.cell ? !moved : now - picture.lastMove > kRestSeconds);
  picture.isNew = false;
  if (mustMove || !rests) {
    drawAlone(model, picture, moved);
  } else if (!picture.cell) {
    putIntoCell(model.object().position(), picture);
  }
}

// A change of the looks starts afresh; a change of the colour alone goes to its own surface.
void ModelPictures::followLooks(Model& model, ModelPicture& picture) {
  const bool isPlain = model.worn.empty() && model.lost.empty() && model.limb.empty();
  // Most of the work is spared for a model without extras, as its name is compared without
  // building a string.
  const bool sameName = isPlain ? picture.name == model.look : picture.name == wholeName(model);
  const Colour tint = model.shownTint();
  // A tint is baked into a cell's mesh, so a new one takes the picture out. As its name is the
  // same it isn't new, and with lastMove set below it is drawn alone until the colour has been
  // still for 2 seconds.
  if (!sameName || (picture.tint != tint && !picture.surface)) {
    picture.leave();
    picture.isNew = !sameName;
    picture.name = wholeName(model);
    picture.look = model.shownLook();
    picture.model = &model;
  }
  if (picture.tint == tint) return;
  picture.tint = tint;
  picture.lastMove = ::time().realNow();
  if (picture.surface) picture.surface->setTint(tint);
}

void ModelPictures::putIntoCell(Vector3 place, ModelPicture& picture) {
  picture.leave();
  // Rounding down keeps the squares equal on both sides of zero: x of 17 falls into 2, x of -3
  // into -1. The position alone decides, so a mesh may reach beyond its cell.
  auto& cell = cells_[{roundedDown(place.x / kCellSize), roundedDown(place.z / kCellSize)}];
  if (!cell) {
    cell = std::make_unique<Cell>();
    // The map already counts the entry made above, so the first cell gets 1.
    cell->number = static_cast<int>(cells_.size());
  }
  cell->members.push_back(&picture);
  cell->hasMore = true;
  picture.cell = cell.get();
}

void ModelPictures::drawAlone(const Model& model, ModelPicture& picture, bool moved) {
  const Material* water = waterOf(model);
  const bool isFirst = !picture.surface;
  if (isFirst) {
    // Leaves the cell before the surface is made, or the model would stay in the merged mesh and
    // be drawn twice.
    picture.leave();
    picture.surface = std::make_unique<Surface>(graphics_.scene(), graphics_.materials(), buffers(model),
                                                water                    ? Materials::Placement::Water
                                                : picture.look->skeleton ? Materials::Placement::Jointed
                                                                         : Materials::Placement::Moving);
    picture.surface->setTint(picture.tint);
    picture.silhouette = model.object().findAbove<Silhouette>();
    if (picture.silhouette) picture.surface->setSilhouette(picture.silhouette->colour);
    if (model.object().layer() == static_cast<int>(Layer::Hint)) picture.surface->drawAfterScenery();
    ++moving_;
  }
  if (picture.silhouette)
    picture.surface->showHiddenPart(picture.silhouette->isEnabled() && !CutSceneManager::isShowing());
  // Done at each update, since the drift goes on while the water itself stays put.
  if (water) fillWater(*picture.surface, *water, graphics_.textures());
  // What fades gives up its shadow on the way.
  const bool isSolid = !water && picture.camera == 0;
  picture.surface->setVisibilityFlags(seenBy(picture.camera) | (isSolid && model.castsShadow ? kMovingShadow : 0u) |
                                      (isSolid && isMirrored(model) ? kMirroredMoving : 0u));
  // A figure with joints can change its pose while its object stays where it is, so it is placed
  // each time.
  if (isFirst || moved || picture.look->skeleton)
    picture.surface->place(model.object().toWorld(), model.pose(), model.bounds());
}

// A new place changes all cells at once, so the cores share the merging. Only one of them may talk to the graphics
// card.
void ModelPictures::rebuildChanged() {
  std::vector<Cell*> changed;
  std::vector<std::vector<PartOfCell>> parts;
  for (auto& [place, cell] : cells_) {
    if (!cell->hasMore && !cell->hasLess) continue;
    changed.push_back(cell.get());
    parts.emplace_back();
    for (ModelPicture* member : cell->members) {
      // Trifles remain members, so they come back when the picture is no longer plain.
      if (plain_ && isTrifle(*member->model)) continue;
      // Has to be called here and not while merging, because it writes to a map that the cores
      // would share.
      const Mesh& mesh = plain_ ? plainMesh(*member) : member->look->mesh;
      parts.back().push_back({&mesh, &member->model->object().toWorld(), member->tint});
    }
  }
  std::vector<std::optional<MergedCell>> merged(changed.size());
  // Each core fills only the slot of its own cell, so no lock is needed.
  onAllCores(changed.size(), [&](std::size_t cell) { merged[cell].emplace(parts[cell]); });
  for (std::size_t cell = 0; cell < changed.size(); ++cell) show(*changed[cell], *merged[cell]);
}

void ModelPictures::show(Cell& cell, const MergedCell& merged) {
  cell.surfaces.clear();
  const bool hasMore = std::exchange(cell.hasMore, false), hasLess = std::exchange(cell.hasLess, false);
  casters_.anyCame |= hasMore;
  casters_.anyWent |= hasLess;
  const bool isInWater = !merged.isLarge && std::ranges::any_of(cell.members, [&](const auto* member) {
    return isMirrored(*member->model);
  });
  // Pieces count on from the cell's number: three pieces of cell 5 get 5, 6 and 7.
  int part = cell.number;
  for (const Mesh& mesh : merged.meshes) {
    // Happens when all members have left or are trifles in a plain picture.
    if (mesh.empty()) continue;
    cell.surfaces.push_back(std::make_unique<Surface>(
        graphics_.scene(), graphics_.materials(), std::make_shared<MeshBuffers>(mesh), Materials::Placement::World));
    cell.surfaces.back()->setVisibilityFlags(kSeen | standingShadow(part++) | (hasMore ? kNewStandingShadow : 0u) |
                                             (isInWater ? kMirroredStanding : 0u));
    if (hasMore) newCasters_.push_back(cell.surfaces.back().get());
    // The ground comes after all that stands on it.
    if (!merged.isLarge) cell.surfaces.back()->setRenderQueueGroup(Ogre::RENDER_QUEUE_4);
  }
}

const Mesh& ModelPictures::plainMesh(ModelPicture& picture) {
  const Mesh& whole = picture.look->mesh;
  // Berries tell that a bush is ripe.
  if (canBeUsed(*picture.model)) return whole;
  auto& known = plainMeshes_[picture.name];
  picture.plainMesh = known.lock();
  if (picture.plainMesh) return *picture.plainMesh;
  const Vector3 size = picture.look->bounds.size();
  // Only the ground it covers counts, not the height: something 12 metres wide loses parts under
  // 0.6, a bush of 2 metres those under 0.3.
  const float smallest = std::max(size.x, size.z) > kCellSize ? kSmallestPlainPartOfGround : kSmallestPlainPart;
  // The picture takes hold of the mesh first and the map gets its weak pointer from there. Given
  // to the map alone, the mesh would be gone at once.
  known = picture.plainMesh = std::make_shared<Mesh>(withoutSmallParts(whole, smallest));
  return *picture.plainMesh;
}

// Models of the same whole name share one set of buffers. The map holds it weakly, so it is freed
// with its last user and built again when next asked for.
std::shared_ptr<const MeshBuffers> ModelPictures::buffers(const Model& model) {
  auto& known = buffers_[wholeName(model)];
  auto buffers = known.lock();
  if (!buffers) known = buffers = std::make_shared<MeshBuffers>(wholeMesh(model, *model.shownLook()));
  return buffers;
}
