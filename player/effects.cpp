/*
 * Draws everything flat in the world: particles, lines, sprites, fog blocks and the dark spots
 * under models. In each frame update gathers them as four-cornered pieces, sorts these by order
 * and then from far to near, and hands each to the batch of its kind. They are made anew each time
 * because many turn towards the camera and their depth depends on it.
 */
#include "player/effects.h"

#include <algorithm>
#include <tuple>

#include "engine/looks/model.h"
#include "engine/looks/ragdoll.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/line.h"
#include "engine/scenery/particles.h"
#include "engine/scenery/world_sprite.h"
#include "engine/widgets/drawing/theme.h"
#include "player/graphics.h"
#include "player/live_batch.h"
#include "player/surface.h"
#include "player/textures.h"

namespace {

constexpr int kSpritePixels = 128;
constexpr float kPartOfWayInFront = 0.4f;  // from the camera; what stands in the world is lower than that
constexpr float kFogHeight = 0.7f;
constexpr float kPartOfDash = 0.6f;  // the rest is its gap
constexpr float kNearestDrop = 9;    // one that is nearer looks no larger

constexpr float kSpotDarkness = 0.26f;
// Without scaling, a foot that reaches 0.5 to one side gets a spot that reaches 0.5 * 1.3 + 0.22 =
// 0.87.
constexpr float kSpotGrowth = 1.3f, kSpotMargin = 0.22f, kSpotHeight = 0.045f;
constexpr float kHighestFloor = 0.45f, kLowestWithSpot = 0.35f, kWidestWithSpot = 2.5f;
// 0.75 is the cosine of about 41 degrees.
constexpr float kWidestView = 0.75f;  // the cosine from the middle of the picture to beyond its corners

// Known by its kind, so that nobody has to ask again in every frame.
class EffectPicture : public Drawn {
 public:
  // At most one kind is expected to match; for any other visual all three stay null, and update
  // draws nothing for it.
  explicit EffectPicture(Visual& visual)
      : particles(dynamic_cast<Particles*>(&visual)),
        line(dynamic_cast<Line*>(&visual)),
        sprite(dynamic_cast<WorldSprite*>(&visual)) {}

  Particles* particles;
  Line* line;
  WorldSprite* sprite;
};

constexpr float kStraight = 0.01f;

// What lies on the floor ends at the walls of its room, since there may be nothing beyond them. One half of a square's
// side is given, and what the picture shows at both its ends.
void cutAtWalls(const Bounds& room, Vector3& middle, Vector3& half, float& first, float& last) {
  // Only a side that runs along x or z can be cut by comparing one coordinate; a slanting one is
  // left whole.
  const bool isAlongX = std::abs(half.z) < kStraight;
  if (!isAlongX && std::abs(half.x) > kStraight) return;
  const auto along = [&](Vector3 vector) { return isAlongX ? vector.x : vector.z; };
  // Both walls are measured in half sides from the middle. With the middle at 3, a half of 2 and a
  // room from 0 to 4 they are -1.5 and 0.5, clamped to -1 and 0.5. The middle moves to 2.5 and the
  // half shrinks to 1.5, so the piece covers 1 to 4. A half that points backwards swaps the walls,
  // hence min and max. A piece wholly outside shrinks to nothing.
  const float wall = (along(room.lowest()) - along(middle)) / along(half),
              other = (along(room.highest()) - along(middle)) / along(half);
  const float low = clamp(std::min(wall, other), -1.0f, 1.0f), high = clamp(std::max(wall, other), -1.0f, 1.0f);
  middle += half * ((low + high) / 2);
  half = half * ((high - low) / 2);
  // Both new values are worked out from the old ones before either is assigned. In the example
  // above a picture from 0 to 1 now ends at 0.75: it is cropped, not squeezed.
  std::tie(first, last) = std::pair(mix(first, last, (low + 1) / 2), mix(first, last, (high + 1) / 2));
}

}  // namespace

class Effects::Batch : public LiveBatch {
 public:
  using LiveBatch::LiveBatch;

  void add(const Piece& piece) {
    // Indices count from the start of the batch: the second piece has corners 4 to 7 and the
    // triangles 4, 5, 6 and 4, 6, 7. Corners 0 and 1 take the first colour, 2 and 3 the second,
    // which lets a line fade along its length.
    const auto first = static_cast<std::uint32_t>(corners_.size());
    for (int corner = 0; corner < 4; ++corner)
      addCorner(piece.corners[corner], piece.spots[corner], piece.colours[corner / 2]);
    for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices_.push_back(first + corner);
  }
};

// The effects have to stand in the order of Kind, since update uses a piece's kind as the index of
// its batch.
Effects::Effects(Graphics& graphics) : graphics_(graphics) {
  int kind = 0;
  for (const auto effect : {Materials::Effect::Covering, Materials::Effect::Glowing, Materials::Effect::Picture})
    batches_[kind++] = std::make_unique<Batch>(graphics, effect);
}

// Stands here because the unique_ptrs need the whole Batch to delete it.
Effects::~Effects() = default;

void Effects::update(const Camera& camera, float groundFog) {
  pieces_.clear();
  // Fog lies over them, and is brighter than the ground.
  const float spotDarkness = kSpotDarkness * (1 - groundFog) * (1 - groundFog);
  for (Visual* visual : Shown<Visual>::all()) {
    // A model must have its own Drawn before it first comes by here. Otherwise it would be given
    // an EffectPicture, count as an effect and never get a foot spot.
    if (!visual->drawn) visual->drawn = std::make_unique<EffectPicture>(*visual);
    const auto* effect = dynamic_cast<EffectPicture*>(visual->drawn.get());
    if (!camera.sees(visual->object().layer())) continue;
    if (const auto* model = effect ? nullptr : componentAs<Model>(visual)) addFootSpot(*model, camera, spotDarkness);
    if (!effect) continue;
    if (effect->particles) add(*effect->particles, camera);
    if (effect->line) add(*effect->line, camera);
    if (effect->sprite) add(*effect->sprite, camera);
  }
  addFogBlocks(camera);

  // What lies further away is covered by what is nearer.
  std::sort(pieces_.begin(), pieces_.end(),
            [](const Piece& a, const Piece& b) { return a.order != b.order ? a.order < b.order : a.depth > b.depth; });
  // All batches begin and finish, even with no pieces, so that none keeps those of the last frame.
  // The sorted order holds only within a batch, not between kinds.
  for (const auto& batch : batches_) batch->begin();
  for (const Piece& piece : pieces_) batches_[static_cast<int>(piece.kind)]->add(piece);
  for (const auto& batch : batches_) batch->finish();
  graphics_.materials().setEffectPicture(graphics_.textures().get(atlas().texture()));
}

// across and up are half sides. The corners run round the square, starting where both are
// subtracted, which is where extent.low is shown. Depth is measured along the view from the
// middle, so the whole square sorts as one.
void Effects::addSquare(Vector3 middle, Vector3 across, Vector3 up, Colour colour, const Camera& camera, int order,
                        Kind kind, const Extent& extent) {
  const auto& [low, high] = extent;
  pieces_.push_back({{middle - across - up, middle + across - up, middle + across + up, middle - across + up},
                     {low, {high.x, low.y}, high, {low.x, high.y}},
                     {colour, colour},
                     dot(middle - camera.object().position(), camera.object().forward()),
                     order,
                     kind});
}

// It sets a thing on the ground, also where no light throws a shadow.
void Effects::addFootSpot(const Model& model, const Camera& camera, float darkness) {
  const Matrix& placement = model.object().toWorld();
  const Vector3 at = placement.position(), seen = at - camera.object().position();
  // The cheap tests come first: the thing must stand within 0.45 of height 0, above or below, and
  // in the camera's cone of view.
  if (std::abs(at.y) > kHighestFloor || dot(seen.normalised(), camera.object().forward()) < kWidestView) return;
  const Look* look = model.shownLook();
  if (!look || !model.castsShadow || model.localBounds().highest().y < kLowestWithSpot) return;
  const auto& [middle, reach] = look->foot;
  // No spot for a model without a foot, for a very wide one, or for one that leans more than about
  // 26 degrees.
  if (reach.x <= 0 || std::max(reach.x, reach.z) > kWidestWithSpot || placement.direction(kUp).normalised().y < 0.9f)
    return;
  // A loose ragdoll may lie away from where its model stands, so its spot goes under the centre of
  // its bounds instead. The order of -1 puts spots before the fog blocks, which have 0.
  const Ragdoll* bones = look->skeleton ? model.object().findAbove<Ragdoll>() : nullptr;
  addSquare(
      placement.point(bones && bones->isLoose() ? model.localBounds().centre : middle).atHeight(at.y + kSpotHeight),
      placement.direction(kRight) * (reach.x * kSpotGrowth + kSpotMargin),
      placement.direction(kForward) * (reach.z * kSpotGrowth + kSpotMargin), {0, 0, 0, darkness * model.tint.a}, camera,
      -1, Kind::Covering, {});
}

void Effects::add(const Particles& particles, const Camera& camera) {
  const Matrix& toWorld = particles.object().toWorld();
  const Rotation view = camera.object().rotation();
  for (const Particle& particle : particles.living()) {
    // Halved because addSquare wants half sides. A size of 0.2 with a growth of 3 is doubled at
    // half its life, which gives a half side of 0.2.
    const float size = particle.size * mix(1, particles.growth, particle.partOfLife()) / 2;
    const Vector3 place = particles.inWorld ? particle.position : toWorld.point(particle.position);
    const Kind kind = particles.glows ? Kind::Glowing : Kind::Covering;
    if (particles.streak > 0) {
      // A drop 4.5 ahead is drawn half as long and half as wide, so it looks like one at 9. Behind
      // the camera this is 0 and the square has no size.
      const float shown = clamp01(dot(place - camera.object().position(), view.forward()) / kNearestDrop);
      // The streak lies along the flight, from half its length behind the drop to half before it;
      // its width is at right angles to flight and view.
      const Vector3 along = particle.velocity * (particles.streak / 2 * shown);
      addSquare(place, cross(along, view.forward()).normalised() * (size * shown), along, particle.colour, camera,
                particles.drawOrder, kind, {});
      continue;
    }
    const Rotation turn = particles.facesCamera ? view * Rotation::about(kForward, particle.angles.z)
                                                : Rotation::fromEuler(particle.angles);
    addSquare(place, turn.right() * size, turn.up() * size, particle.colour, camera, particles.drawOrder, kind, {});
  }
}

void Effects::addFogBlocks(const Camera& camera) {
  const Material& values = sharedShaderValues();
  for (int block = 0; block < static_cast<int>(values.number("fCount")); ++block) {
    // The second number of the place is the world's z, and the sizes are full sides. Everything
    // comes from the values that the shaders share.
    const Vector4 place = values.list("fPos").at(block), size = values.list("fSize").at(block);
    const Rotation turn = Rotation::about(kUp, values.list("fRotation").at(block).x);
    addSquare({place.x, kFogHeight, place.y}, turn.right() * (size.x / 2), turn.forward() * (size.y / 2),
              values.colour("_FogColor"), camera, 0, Kind::Covering, {});
  }
}

void Effects::add(const Line& line, const Camera& camera) {
  const Vector3 eye = camera.object().position();
  const Matrix toWorld = line.inWorld ? Matrix() : line.object().toWorld();
  const std::size_t count = line.points.size();
  // Four points make three parts, or four when closed, the last leading back to the first. Fewer
  // than two make none.
  const std::size_t parts = count < 2 ? 0 : line.closed ? count : count - 1;
  // The offset counts in dashes, so changing it makes the pattern run along the line.
  float passed = line.textureOffset.x * line.dash;
  for (std::size_t part = 0; part < parts; ++part) {
    const Vector3 from = toWorld.point(line.points[part]), to = toWorld.point(line.points[(part + 1) % count]);
    // The ribbon turns its width to the viewer.
    const Vector3 side = cross(to - from, eye - from).normalised() / 2;
    const auto addStretch = [&](float first, float last) {
      // Width and colour follow the number of parts, not their length: the middle of the second of
      // four parts is at 1.5 / 4 = 0.375, however long each is.
      const float begin = (static_cast<float>(part) + first) / static_cast<float>(parts);
      const float end = (static_cast<float>(part) + last) / static_cast<float>(parts);
      const Vector3 a = lerp(from, to, first), before = side * mix(line.startWidth, line.endWidth, begin);
      const Vector3 b = lerp(from, to, last), after = side * mix(line.startWidth, line.endWidth, end);
      pieces_.push_back({{a - before, a + before, b + after, b - after},
                         {{0, -1}, {0, 1}, {0, 1}, {0, -1}},
                         {lerp(line.startColour, line.endColour, begin), lerp(line.startColour, line.endColour, end)},
                         dot((from + to) / 2 - eye, camera.object().forward()),
                         line.drawOrder,
                         Kind::Covering});
    };
    if (line.dash <= 0) {
      addStretch(0, 1);
      continue;
    }
    const float length = distance(from, to);
    // Starts with the dash that the last corner cut through. With a dash of 1 and 2.3 passed it
    // begins at -0.3 and ends at 0.3, and the next begins at 0.7. With 2.7 passed it would end at
    // -0.1, before this part, and is left out.
    for (float dash = -wrap(passed, line.dash); dash < length; dash += line.dash) {
      const float end = dash + line.dash * kPartOfDash;
      if (end > 0) addStretch(partOfWay(0, length, dash), partOfWay(0, length, end));
    }
    // Carried on to the next part, so that the pattern doesn't start afresh at each corner.
    passed += length;
  }
}

void Effects::add(const WorldSprite& sprite, const Camera& camera) {
  const Rotation turn = sprite.facesCamera ? camera.object().rotation() : sprite.object().rotation();
  const Vector3 scale = sprite.object().worldScale();
  Kind kind = Kind::Covering;
  Extent extent;
  if (!sprite.sprite.empty()) {
    const AtlasPicture& picture = iconPicture(sprite.sprite, kSpritePixels);
    kind = Kind::Picture;
    // The two heights change places, so that to.y is shown at the lower edge of the square.
    extent = {{picture.from.x, picture.to.y}, {picture.to.x, picture.from.y}};
  }
  // Drawn smaller and nearer it looks the same, and nothing stands before it.
  const float nearer = sprite.isInFront ? kPartOfWayInFront : 1;
  const Vector3 eye = camera.object().position();
  // A sprite 10 away and 2 wide is drawn 4 away and 0.8 wide, which fills the same angle.
  Vector3 middle = lerp(eye, sprite.object().position(), nearer);
  Vector3 across = turn.right() * (sprite.size.x * scale.x / 2 * nearer),
          up = turn.up() * (sprite.size.y * scale.y / 2 * nearer);
  // Facing straight up or down, within 0.01. Only such a sprite is cut, once along each of its
  // sides; where roomOf finds no room it stays whole.
  const bool lies = !sprite.isInFront && std::abs(turn.forward().y) > 1 - kStraight;
  if (const auto room = lies ? roomOf(middle) : std::nullopt) {
    cutAtWalls(*room, middle, across, extent.low.x, extent.high.x);
    cutAtWalls(*room, middle, up, extent.low.y, extent.high.y);
  }
  addSquare(middle, across, up, sprite.colour, camera, sprite.drawOrder, kind, extent);
}
