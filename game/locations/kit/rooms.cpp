/*
 * Turns a list of rectangles and door places into a building. For each room onCreate makes a child
 * object in the room's middle, which gets a mesh, wall colliders, a footing, and then either a
 * lamp room with a solid floor or a patch of bare ground. Colliders and mesh both start from
 * wallsOf, which cuts a room's outline into metre pieces, so a gap for a door is the same in both.
 * Mesh places stay in the coordinates of the building until the room's middle is subtracted at the
 * end.
 */
#include "game/locations/kit/rooms.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/looks/shapes.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/physics/collider.h"
#include "engine/scenery/light.h"
#include "game/core/names/tags.h"
#include "game/locations/kit/built_model.h"
#include "game/locations/kit/footing.h"
#include "game/locations/kit/kit.h"
#include "game/locations/kit/land.h"

REGISTER(Rooms)

namespace {

constexpr float kHalfWall = 0.16f;
constexpr float kSolidHeight = 2.2f;
constexpr float kLowHeight = 0.75f;
constexpr float kFloorHeight = 0.017f;  // the thinnest carpet is thicker
constexpr Vector2 kThreshold{2.5f, 2.5f};
constexpr float kJoint = 0.025f;
constexpr float kLongestFloorStep = 0.5f;
constexpr float kCornerShade = 0.5f;
constexpr float kCornerReach = 1.1f;
// Up a wall: a dark foot, the lower colour, a stripe, the upper colour.
constexpr float kFootTop = 0.3f, kLowTop = 0.9f, kStripeTop = 1.02f;
constexpr float kWindowTop = 1.75f;

Vector3 onFloor(Vector2 place, float height = 0) {
  return {place.x, height, place.y};
}

Vector3 middleOf(const Room& room) {
  return onFloor((room.from + room.to) / 2);
}

// Counts in eighths of a metre, so places within one eighth share a number: {1.5, 2} gives 12 *
// 4099 + 16 = 49204. The second argument keeps draws for different purposes apart.
float chanceAt(Vector2 place, int what) {
  return scatter(what, roundedDown(place.x * 8) * 4099 + roundedDown(place.y * 8));
}

template <class Paint>
void addFlat(Mesh& mesh, Vector2 low, Vector2 high, float height, Paint colourAt) {
  const int columns = roundedUp((high.x - low.x) / kLongestFloorStep),
            rows = roundedUp((high.y - low.y) / kLongestFloorStep);
  if (columns < 1 || rows < 1) return;
  for (int row = 0; row <= rows; ++row) {
    for (int column = 0; column <= columns; ++column) {
      const Vector2 place{mix(low.x, high.x, static_cast<float>(column) / static_cast<float>(columns)),
                          mix(low.y, high.y, static_cast<float>(row) / static_cast<float>(rows))};
      // The vertex about to be added, and the one a row before it: with 3 columns a row has 4
      // vertices, so below is last - 4. In the first row it wraps around, but is not used there.
      const auto last = static_cast<std::uint32_t>(mesh.vertices.size()), below = last - columns - 1;
      mesh.vertices.emplace_back(MeshVertex{.position = onFloor(place, height)}).setColour(colourAt(place));
      if (row > 0 && column > 0)
        mesh.indices.insert(mesh.indices.end(), {below - 1, last - 1, last, below - 1, last, below});
    }
  }
}

// Darker at the foot, and stained in streaks.
void addBlock(Mesh& mesh, Vector2 middle, Vector2 size, float from, float to, Colour colour) {
  // addWall relies on this: it passes bands that may lie above the top of a low or fallen wall.
  if (to <= from) return;
  const std::size_t first = mesh.vertices.size();
  mesh.add(Shapes::box({size.x, to - from, size.y}), Matrix::placement(onFloor(middle, from), {}, kOne));
  for (std::size_t corner = first; corner < mesh.vertices.size(); ++corner) {
    const Vector3 at = mesh.vertices[corner].position;
    const float stain = hills(at.x * 0.9f + at.z * 0.9f, at.y * 0.7f + at.z * 0.2f, 41);
    mesh.vertices[corner].setColour(colour * ((0.78f + 0.3f * stain) * mix(0.5f, 1, at.y / kFootTop)));
  }
}

}  // namespace

void Rooms::onCreate() {
  for (const Room& room : rooms) {
    Object& part = createObject(room.style, &object());
    part.setLocalPosition(middleOf(room));
    // The room is copied, so the function does not hang on the loop's reference; it does keep
    // this, which must be alive whenever it runs.
    part.add<BuiltModel>().build([this, room] { return meshOf(room); });
    makeSolid(room, part);

    const Vector2 size = room.to - room.from;
    auto& footing = part.add<Footing>();
    footing.size = size;
    footing.steps = loadAsset<Sound>(Kit::room(room.style).steps);
    if (isIndoors) {
      part.add<LightRoom>().size = size;
      auto& floor = part.add<BoxCollider>();
      floor.centre = {0, -0.5f, 0};
      floor.size = {size.x, 1, size.y};
    } else {
      part.add<BareGround>().size = size;
      part.setTag(Tags::kDecorations);
    }
  }
  if (isIndoors) return;
  // Nothing grows before a door, and chance puts nothing there: a place that a quest holds is not renewed, and whoever
  // found its door barred would never get in.
  for (const Vector2 door : doors) {
    Object& threshold = createObject("Threshold", &object());
    threshold.setLocalPosition(onFloor(door));
    threshold.setTag(Tags::kDecorations);
    threshold.add<BareGround>().size = kThreshold;
  }
}

// A place on an edge is in no room, so callers ask half a metre to one side of a wall. Where rooms
// overlap, the first in the list wins. The pointer leads into rooms and lasts until that list
// changes.
const Room* Rooms::roomAt(Vector2 place) const {
  const auto found = std::ranges::find_if(rooms, [&](const Room& room) {
    const Vector2 low = room.from, high = room.to;
    return place.x > low.x && place.x < high.x && place.y > low.y && place.y < high.y;
  });
  return found == rooms.end() ? nullptr : &*found;
}

// Side by side, each in the order of its metres.
std::vector<Rooms::Wall> Rooms::wallsOf(const Room& room) const {
  // A room from {0, 0} to {4, 3} gives 14 pieces: 4 along low z, 3 along low x, then the same on
  // the high sides. makeSolid needs the pieces of a side to follow one another.
  const Vector2 low = room.from, high = room.to;
  std::vector<Wall> walls;
  const auto add = [&](Vector2 middle, Vector2 inwards) {
    // A door at {2, 0} is half a metre from the middles at x 1.5 and 2.5 and opens both; those at
    // 0.5 and 3.5 are too far.
    const bool isDoor = std::ranges::any_of(doors, [&](Vector2 door) {
      return std::abs(dot(door - middle, inwards)) < kHalfWall && distance(door, middle) < 1;
    });
    walls.push_back({middle, inwards, !roomAt(middle - inwards / 2), isDoor});
  };
  for (const float side : {1.0f, -1.0f}) {
    for (float x = low.x + 0.5f; x < high.x; ++x) add({x, side > 0 ? low.y : high.y}, {0, side});
    for (float z = low.y + 0.5f; z < high.y; ++z) add({side > 0 ? low.x : high.x, z}, {side, 0});
  }
  return walls;
}

void Rooms::makeSolid(const Room& room, Object& part) const {
  Object& solid = createObject("Walls", &part);
  solid.add<GroundKind>();
  // The box that is still growing. A door or a turn to another side ends it, so one box serves a
  // whole stretch of wall.
  BoxCollider* run = nullptr;
  Vector2 inwards;
  for (const Wall& wall : wallsOf(room)) {
    if (wall.isDoor || wall.inwards != inwards) run = nullptr;
    inwards = wall.inwards;
    if (wall.isDoor) continue;
    const Vector3 along{std::abs(inwards.y), 0, std::abs(inwards.x)};
    if (run) {
      run->centre += along / 2;
      run->size += along;
      continue;
    }
    run = &solid.add<BoxCollider>();
    run->centre = onFloor(wall.middle, kSolidHeight / 2) - middleOf(room);
    run->size = along + Vector3{along.z * 2 * kHalfWall, kSolidHeight, along.x * 2 * kHalfWall};
  }
}

Mesh Rooms::meshOf(const Room& room) const {
  const RoomStyle& style = Kit::room(room.style);
  const std::vector<Wall> walls = wallsOf(room);
  Mesh mesh;
  addFloor(mesh, room, walls);
  for (const Wall& wall : walls) {
    if (!wall.isDoor) addWall(mesh, wall, style);
  }
  const Vector2 margin{0.5f, 0.5f};
  for (const Growth& litter : style.litter) {
    // Each piece lies a little higher than the one before, so that overlapping ones do not flicker
    // in one plane.
    float layer = kFloorHeight;
    for (const Sprout& sprout : sproutsOf(litter, room.from + margin, room.to - margin, 0)) {
      sprout.addTo(mesh, lookNamed(litter.look), onFloor(sprout.place, layer += 0.0003f));
    }
  }
  // Last, because light, stains and chance above are drawn from places in the building and so run
  // on from room to room.
  for (MeshVertex& vertex : mesh.vertices) vertex.position -= middleOf(room);
  return mesh;
}

void Rooms::addFloor(Mesh& mesh, const Room& room, const std::vector<Wall>& walls) const {
  const RoomStyle& style = Kit::room(room.style);
  const auto lightAt = [&](Vector2 place) {
    float nearest = kCornerReach;
    for (const Wall& wall : walls) {
      const Vector2 away = place - wall.middle;
      // How far the place lies past the ends of this metre, 0 if right in front of it. At 0.8
      // along and 0.4 away that is 0.3, which makes a distance of 0.5.
      const float beside = std::max(std::abs(away.x * wall.inwards.y + away.y * wall.inwards.x) - 0.5f, 0.0f);
      if (!wall.isDoor) nearest = std::min(nearest, Vector2{beside, dot(away, wall.inwards)}.length());
    }
    return smoothStep(1 - kCornerShade, 1, nearest / kCornerReach) * (0.86f + 0.2f * patches(place, 3, 43));
  };

  const Vector2 low = room.from, high = room.to;
  const auto within = [&](Vector2 place) {
    return Vector2{clamp(place.x, low.x, high.x), clamp(place.y, low.y, high.y)};
  };
  const auto joint = [&](Vector2 place) { return toneAt(style.floor, 0) * (0.62f * lightAt(place)); };
  // Both sides of the tile must be above 0, or these loops never end.
  for (float z = low.y; z < high.y; z += style.tile.y) {
    const float shift = style.tile.x > 2 * style.tile.y ? chanceAt({0, z}, 44) * style.tile.x : 0;
    for (float x = low.x - shift; x < high.x; x += style.tile.x) {
      const Vector2 corner = within({x, z}), inner = within({x + kJoint, z + kJoint});
      const Vector2 opposite = within(Vector2{x, z} + style.tile);
      const Colour tone = toneAt(style.floor, chanceAt({x, z}, 45));
      addFlat(mesh, inner, opposite, kFloorHeight, [&](Vector2 place) { return tone * lightAt(place); });
      // Joints fill the two low sides of the tile, which itself starts at inner, so the three
      // pieces do not overlap. Those clamped to no width are left out by addFlat.
      addFlat(mesh, corner, {opposite.x, inner.y}, kFloorHeight, joint);
      addFlat(mesh, {corner.x, inner.y}, {inner.x, opposite.y}, kFloorHeight, joint);
    }
  }
}

// A room builds its own half of a wall, and all of one that has no room behind it.
void Rooms::addWall(Mesh& mesh, const Wall& wall, const RoomStyle& style) const {
  const Vector2 along{std::abs(wall.inwards.y), std::abs(wall.inwards.x)}, across{along.y, along.x};
  const Vector3 facing = object().rotation() * onFloor(wall.inwards);
  // In a building that is not turned, these are the walls at low x and high z, whose inward
  // normals {1, 0} and {0, -1} both give 1.
  const bool facesCamera = facing.x - facing.z > 0;
  const float whole = facesCamera || !wall.isOuter ? style.height : kLowHeight;
  const Vector2 middle = wall.middle + wall.inwards * (wall.isOuter ? 0 : kHalfWall / 2);
  const float thickness = wall.isOuter ? 2 * kHalfWall : kHalfWall;
  const bool hasWindow = wall.isOuter && facesCamera && chanceAt(wall.middle, 46) < style.windows;

  // A ruin comes down in steps of half a metre.
  const int pieces = style.ruin > 0 ? 2 : 1;
  float lowest = whole;
  for (int piece = 0; piece < pieces; ++piece) {
    const float width = 1 / static_cast<float>(pieces);
    const Vector2 at = middle + along * ((static_cast<float>(piece) + 0.5f) * width - 0.5f);
    const Vector2 size = along * width + across * thickness;
    // Measured on the line of the wall, without the shift of an inner one, so that rooms of one
    // style on both sides break off at the same height. With a height of 2.4, a ruin of 1 and a
    // patch of 0.5, fallen is 0.4 and the top 1.44, rounded to 1.5.
    const float fallen =
        style.ruin * clamp01(patches(at - wall.inwards * dot(at - wall.middle, wall.inwards), 3.5f, 47) * 1.8f - 0.5f);
    float top = std::max(std::round(whole * (1 - fallen) / 0.15f) * 0.15f, kFootTop);
    // What is above the window is built first; then top drops to 0.9 at most, which leaves the
    // opening up to 1.75 and keeps lowest too small for fittings on a wall higher than a metre.
    if (hasWindow) {
      if (top > kWindowTop + 0.1f) addBlock(mesh, at, size, kWindowTop, top, style.wall);
      if (top > kWindowTop + 0.1f) addBlock(mesh, at, size + across * 0.03f, top, top + 0.06f, style.top);
      top = std::min(top, kLowTop);
    }
    addBlock(mesh, at, size, 0, kFootTop, style.lowWall);
    addBlock(mesh, at, size, kFootTop, std::min(top, kLowTop), style.lowWall);
    addBlock(mesh, at, size, kLowTop, std::min(top, kStripeTop), style.stripe);
    addBlock(mesh, at, size, kStripeTop, top, style.wall);
    addBlock(mesh, at, size + across * 0.03f, top, top + 0.06f, style.top);
    lowest = std::min(lowest, top);
  }

  addPosts(mesh, wall, style, lowest);
  if (facesCamera && lowest >= whole - 0.1f) addFittings(mesh, wall, style);
}

// Posts close the corners, and frame the doors.
void Rooms::addPosts(Mesh& mesh, const Wall& wall, const RoomStyle& style, float height) const {
  const Vector2 along{std::abs(wall.inwards.y), std::abs(wall.inwards.x)};
  for (const float end : {-0.5f, 0.5f}) {
    const Vector2 at = wall.middle + along * end, next = wall.middle + along * (2 * end);
    const bool atCorner = roomAt(next + wall.inwards / 2) != roomAt(wall.middle + wall.inwards / 2);
    const bool atDoor = std::ranges::any_of(doors, [&](Vector2 door) { return distance(door, next) < 0.9f; });
    if (!atCorner && !atDoor) continue;
    // The last term differs for each of the four directions, from 0.41 to 0.43 in all for outer
    // walls, so that posts of two walls on one corner have no faces in the same plane.
    const Vector2 post =
        Vector2{1, 1} * (2 * kHalfWall + (wall.isOuter ? 0.1f : 0.08f) + 0.01f * dot(wall.inwards, {1, 0.5f}));
    addBlock(mesh, at, post, 0, height + 0.08f, style.lowWall);
    addBlock(mesh, at, post, height + 0.08f, height + 0.14f, style.top);
  }
}

void Rooms::addFittings(Mesh& mesh, const Wall& wall, const RoomStyle& style) const {
  const Matrix onWall = Matrix::placement(onFloor(wall.middle + wall.inwards * kHalfWall),
                                          Rotation::looking(onFloor(-wall.inwards)), kOne);
  // Those that run along the whole wall are there in any case; of the others one at most.
  float drawn = chanceAt(wall.middle, 48);
  // With shares of 0.2 and 0.3 a draw of 0.35 misses the first, is lowered to 0.15 and takes the
  // second; then it is below 0 and no other is taken.
  for (const Fitting& fitting : style.fittings) {
    if (fitting.share >= 1 || (drawn >= 0 && drawn < fitting.share)) mesh.add(lookNamed(fitting.look).mesh, onWall);
    if (fitting.share < 1) drawn -= fitting.share;
  }
}
