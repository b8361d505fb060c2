/*
 * Builds models in code and works out where growth stands on a piece of ground. BuiltModel keeps a
 * function and runs it when its look is first asked for. sproutsOf chooses places from the seed,
 * the growth and the position, with patches gathering them into groups, and addTo puts a sprout
 * into a mesh.
 */
#include "game/locations/kit/built_model.h"

#include "engine/core/name_hash.h"
#include "engine/core/per_run.h"
#include "engine/looks/shapes.h"
#include "game/locations/kit/kit.h"

REGISTER(BuiltModel)

namespace {

// Across the picture, where long thin things lie calmest.
constexpr float kAcrossWind = -45, kStraysFromWind = 9;

// Counts builds, not models, so a model that is built again gets a new name as well.
PerRun<int> modelsBuilt;

}  // namespace

void BuiltModel::build(std::function<Mesh()> make) {
  make_ = std::move(make);
  // Moving it out leaves built_ empty, which makes shownLook build again. One earlier look is
  // held; the next replacement frees it.
  if (built_) replaced_ = std::move(built_);
  // The picture knows models by their names.
  look = "built " + std::to_string(++modelsBuilt);
}

const Look* BuiltModel::shownLook() const {
  // Before any call of build this returns nullptr.
  if (built_ || !make_) return built_.get();
  built_ = std::make_unique<Look>();
  built_->mesh = make_();
  built_->bounds = built_->mesh.bounds();
  return built_.get();
}

void Sprout::addTo(Mesh& mesh, const Look& look, Vector3 foot, float light) const {
  mesh.add(look.mesh, Matrix::placement(foot, Rotation::about(kUp, heading), kOne * size),
           Colour() * (brightness * light));
}

std::vector<Sprout> sproutsOf(const Growth& growth, Vector2 low, Vector2 high, int seed) {
  // Look and spacing go into the seed so that different growths on one ground don't share their
  // places; a spacing of 2 adds 200.
  seed += NameHash(growth.look).value % 9973 + towardZero(growth.every * 100);
  const bool laidByWind = Kit::isLaidByWind(growth.look);
  std::vector<Sprout> sprouts;
  // One in each square of a grid, anywhere in it.
  for (int row = roundedDown(low.y / growth.every); row <= roundedDown(high.y / growth.every); ++row) {
    // Squares are counted from the origin, not from low, so neighbouring pieces work out the same
    // sprout for a square they share.
    for (int column = roundedDown(low.x / growth.every); column <= roundedDown(high.x / growth.every); ++column) {
      // Each number passed as what gives the square another draw. The factor keeps squares of
      // different rows apart as long as a row has fewer than 4099 columns.
      const auto chance = [&](int what) { return scatter(seed + what, row * 4099 + column); };
      const Vector2 place =
          Vector2{static_cast<float>(column) + chance(1), static_cast<float>(row) + chance(2)} * growth.every;
      // The low border belongs to this piece and the high one to its neighbour, so no sprout
      // stands twice where they meet.
      if (place.x < low.x || place.y < low.y || place.x >= high.x || place.y >= high.y) continue;
      // A group is tallest in its middle, and frays out.
      const float inGroup = growth.share >= 1 ? 1 : (growth.share - patches(place, growth.group, seed)) / growth.share;
      // With a share of 0.5, a patch value of 0.2 gives 0.6 and the sprout stands; 0.45 gives 0.1,
      // and it stands only if the draw is at most a third.
      if (inGroup < 0.3f * chance(3)) continue;
      const float bigness = growth.share >= 1 ? chance(4) : 0.6f * chance(4) + 0.4f * inGroup;
      const float heading = laidByWind ? kAcrossWind + kStraysFromWind * (2 * chance(5) - 1) : 360 * chance(5);
      sprouts.push_back(
          {place, mix(growth.sizes.x, growth.sizes.y, bigness), heading, 1 + growth.vary * (2 * chance(6) - 1)});
    }
  }
  return sprouts;
}

const Look& lookNamed(const std::string& name) {
  if (const Look* look = LookBook::shared().find(name)) return *look;
  throw std::out_of_range("there is no look \"" + name + "\"");
}

float patches(Vector2 place, float size, int seed) {
  // Turned against each other and against the axes, so that no grid shows.
  const Vector2 wide = Vector2{place.x * 0.8f + place.y * 0.6f, place.y * 0.8f - place.x * 0.6f} / size;
  const Vector2 fine = Vector2{place.x * 0.96f - place.y * 0.28f, place.y * 0.96f + place.x * 0.28f} * (2.7f / size);
  const float mixed = 0.7f * hills(wide.x, wide.y, seed) + 0.3f * hills(fine.x, fine.y, seed + 1);
  // Spreads the mixture away from its middle, so that groups and gaps stand out: 0.7 becomes 0.84,
  // and 0.5 stays.
  return (mixed - 0.5f) * 1.7f + 0.5f;
}
