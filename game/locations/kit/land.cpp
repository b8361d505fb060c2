/*
 * Turns a plan into the ground of a place: an invisible floor to walk on, marks along the paths,
 * and tiles of mesh that reach past the outline. A shared LandShape answers every question about
 * the plan, so it has to exist before the other steps of creation run. Tiles are marked stale
 * first and built when a model asks for its mesh. Bare grounds enter themselves in a list for the
 * run, and on start they make the tiles around them stale, so that growth leaves them out.
 */
#include "game/locations/kit/land.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/physics/collider.h"
#include "game/core/names/tags.h"
#include "game/locations/kit/built_model.h"
#include "game/locations/kit/footing.h"
#include "game/locations/kit/kit.h"
#include "game/locations/kit/land_shape.h"
#include "game/locations/kit/land_tile.h"
#include "game/locations/kit/water_film.h"

REGISTER(Land)
REGISTER(BareGround)

namespace {

constexpr float kFloorStep = 0.5f;
constexpr float kFarthestSeen = 14;  // beyond the outline
constexpr float kEverywhere = 1000;
constexpr float kRoomToGrow = 1;
constexpr float kHurdleStep = 1.5f;

PerRun<std::vector<const BareGround*>> bareGrounds;

void addSquare(std::vector<Vector3>& triangles, Vector2 low, Vector2 high) {
  const Vector3 a{low.x, 0, low.y}, b{low.x, 0, high.y}, c{high.x, 0, high.y}, d{high.x, 0, low.y};
  // Both triangles run in the same turn, so their normals point up: the sides (0, 0, 1) and (1, 0,
  // 1) cross to (0, 1, 0).
  triangles.insert(triangles.end(), {a, b, c, a, c, d});
}

}  // namespace

void Land::onCreate() {
  Instance = this;
  shape_ = std::make_shared<LandShape>(plan);
  makeFloor();
  keepPathsFree();
  makeTiles();
  makeWaterMove();
}

// What one can walk on, in narrow strips. What falls beside it lies on a second floor that leads nowhere.
void Land::makeFloor() {
  const Vector2 low = shape_->low(), high = shape_->high();
  auto strips = std::make_shared<std::vector<Vector3>>();
  for (float z = low.y; z < high.y; z += kFloorStep) {
    std::optional<float> begin;
    // One step past the far side, isInside is false, which closes a strip that is still open
    // there. With x from 0 to 2 the last round is x = 2, and a strip begun at 0.5 ends at 2.
    for (float x = low.x; x < high.x + kFloorStep; x += kFloorStep) {
      const bool isInside = x < high.x && shape_->beyond({x + kFloorStep / 2, z + kFloorStep / 2}) < 0;
      if (isInside && !begin) begin = x;
      if (!isInside && begin) addSquare(*strips, {*std::exchange(begin, std::nullopt), z}, {x, z + kFloorStep});
    }
  }
  Object& floor = createObject("Floor", &object());
  floor.add<MeshCollider>().setTriangles(strips);
  floor.add<NavigationSurface>();
  if (const std::string& steps = Kit::ground(plan.ground).steps; !steps.empty()) {
    auto& footing = floor.add<Footing>();
    footing.size = {kEverywhere, kEverywhere};
    footing.steps = loadAsset<Sound>(steps);
  }

  Object& around = createObject("Floor around", &object());
  around.add<GroundKind>().isIgnored = true;
  auto& box = around.add<BoxCollider>();
  // The top lies at -0.51 + 0.5 = -0.01, a centimetre under the walkable floor, so wherever both
  // lie the real floor is met first.
  box.centre = {(low.x + high.x) / 2, -0.51f, (low.y + high.y) / 2};
  box.size = {high.x - low.x + 2 * kFarthestSeen, 1, high.y - low.y + 2 * kFarthestSeen};
}

// What chance puts into a location keeps away from decorations.
void Land::keepPathsFree() {
  Object& marks = createObject("Paths", &object());
  for (const Vector2 place : shape_->alongPaths(kHurdleStep)) {
    Object& mark = createObject("Path", &marks);
    mark.setTag(Tags::kDecorations);
    mark.setPosition({place.x, 0, place.y});
  }
}

void Land::makeTiles() {
  // Tiles sit on a grid fixed to the world, not to the corner of the plan. Were a tile 8 wide, a
  // low of 3 would give floor(-21 / 8) = -3 and a first middle at -20.
  const auto firstMiddle = [](float low) {
    return (std::floor((low - kFarthestSeenOnWater) / kTileSize) + 0.5f) * kTileSize;
  };
  const Vector2 last = shape_->high() + Vector2{1, 1} * (kFarthestSeenOnWater + kTileSize / 2);
  for (float z = firstMiddle(shape_->low().y); z < last.y; z += kTileSize) {
    for (float x = firstMiddle(shape_->low().x); x < last.x; x += kTileSize) {
      const float farthest = shape_->isNearestToWater({x, z}) ? kFarthestSeenOnWater : kFarthestSeen;
      // Half a tile is added because the distance is taken from the middle, while the near side
      // may still be in sight.
      if (shape_->beyond({x, z}) > farthest + kTileSize / 2) continue;
      Object& tile = createObject("Tile", &object());
      tile.setPosition({x, 0, z});
      tiles_.push_back({&tile.add<BuiltModel>(), {x, z}});
      dress(tiles_.size() - 1);
    }
  }
}

// One film for all water of a place.
void Land::makeWaterMove() {
  const auto water = std::ranges::find_if(shape_->edges(), [](const Edge* edge) { return !edge->film.empty(); });
  if (water == shape_->edges().end()) return;
  const Object& film = instantiate(*loadTemplate((*water)->film), &object());
  // The shape is captured by value, so the film can still be built from it whenever the model
  // asks.
  if (auto* surface = film.findBelow<BuiltModel>()) surface->build([shape = shape_] { return waterFilm(*shape); });
}

void Land::dress(std::size_t tile) {
  tiles_[tile].isStale = true;
  // The index is captured and not the address of the tile, since tiles_ still grows while the
  // first ones are dressed.
  tiles_[tile].model->build([this, tile] { return meshOf(tile); });
}

// Whoever looks at one tile is about to look at all of them, so those that have changed are made together.
Mesh Land::meshOf(std::size_t tile) {
  if (tiles_[tile].isStale) {
    std::vector<Tile*> stale;
    std::vector<Vector2> middles;
    for (Tile& each : tiles_) {
      // Reading the mark also clears it, so the next model that asks finds its mesh waiting and
      // skips the work.
      if (!std::exchange(each.isStale, false)) continue;
      stale.push_back(&each);
      middles.push_back(each.middle);
    }
    std::vector<Mesh> meshes = landTiles(*shape_, middles);
    // landTiles answers in the order of the middles, and that is the order of stale.
    for (std::size_t made = 0; made < meshes.size(); ++made) stale[made]->mesh = std::move(meshes[made]);
  }
  // The mesh is handed over, not copied. A second call without dress in between returns an empty
  // one.
  return std::exchange(tiles_[tile].mesh, {});
}

bool Land::isFertile(Vector3 place) const {
  return !shape_->isPaved({place.x, place.z}) &&
         std::ranges::none_of(bareGrounds, [&](const BareGround* bare) { return bare->covers(place, kRoomToGrow); });
}

void Land::dressAnew(const Bounds& where) {
  for (std::size_t tile = 0; tile < tiles_.size(); ++tile) {
    const Vector2 middle = tiles_[tile].middle;
    // The model is a Ref and is checked first, so a tile whose model has gone is passed over.
    if (tiles_[tile].model && where.touches({{middle.x, 0, middle.y}, kOne * (kTileSize / 2)})) dress(tile);
  }
}

std::vector<const BareGround*> BareGround::touching(const Bounds& where) {
  std::vector<const BareGround*> found;
  std::ranges::copy_if(bareGrounds, std::back_inserter(found),
                       [&](const BareGround* bare) { return bare->bounds().touches(where); });
  return found;
}

bool BareGround::covers(Vector3 place, float margin) const {
  // Turning back by the rotation alone leaves metres as they are, so scale is applied to the size
  // and the margin stays in metres. A size of 2 at scale 1.5 with margin 1 reaches 2.5 from the
  // centre. Height plays no part.
  const Vector3 own = object().rotation().inverse() * (place - object().toWorld().point(centre));
  const Vector3 scale = object().worldScale();
  return std::abs(own.x) < size.x * scale.x / 2 + margin && std::abs(own.z) < size.y * scale.z / 2 + margin;
}

Bounds BareGround::bounds() const {
  // Half the diagonal encloses the rectangle at any heading: 2 by 2 gives 1.41, and 2.41 with the
  // metre added.
  return {object().toWorld().point(centre), kOne * (size.length() * object().worldScale().x / 2 + 1)};
}

void BareGround::onEnable() {
  // The list holds bare pointers, so onDisable has to take this one out before the component goes.
  // It is entered before onStart, or the tiles dressed there would not find it.
  bareGrounds.push_back(this);
}

// By now it stands where it is meant to.
void BareGround::onStart() {
  if (Land::Instance) Land::Instance->dressAnew(bounds());
}

// The grass is back with the next visit.
void BareGround::onDisable() {
  std::erase(bareGrounds, this);
}
