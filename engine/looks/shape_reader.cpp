/*
 * Reads from a record which shape to build and where its copies stand. readShape passes the
 * numbers on to the matching builder in Shapes, and readPlacements gives one matrix for each copy:
 * a single one, a row in equal steps, or a number strewn by chance. The same record, origin and
 * seed give the same result.
 */
#include "engine/looks/shape_reader.h"

#include "engine/looks/look_record.h"
#include "engine/looks/shapes.h"

namespace {

// The rise from one strewn copy to the next: copy 50 lies 0.01 higher than the first.
constexpr float kStrewRise = 0.0002f;

}  // namespace

Mesh readShape(LookRecord& record, const std::function<Colour(const std::string& name)>& colourOf) {
  const float bevel = record.number("bevel", 0), taper = record.number("taper", 1), rough = record.number("rough", 0);
  const int sides = record.whole("sides", 8), detail = record.whole("detail", 1), seed = record.whole("seed", 0);
  const float height = record.number("height", 1);
  // The first key found decides, in the order of these lines: a record with both a box and a ball
  // becomes a box.
  if (record.has("box")) return Shapes::box(record.vector("box"), bevel, taper);
  if (record.has("ball")) return Shapes::ball(record.vector("ball"), detail, rough, seed);
  if (record.has("lathe")) return Shapes::lathe(record.points("lathe"), sides, record.flag("smooth"));
  if (record.has("outline")) return Shapes::outline(record.points("outline"), height);
  if (record.has("cylinder")) {
    const auto size = record.numbers("cylinder", 2, 2);
    return Shapes::cylinder(size[0], size[1], sides, taper);
  }
  if (record.has("capsule")) {
    const auto size = record.numbers("capsule", 2, 2);
    return Shapes::capsule(size[0], size[1], sides);
  }
  if (record.has("tuft")) {
    const auto size = record.numbers("tuft", 3, 3);
    // The number of blades is read along with the sizes and cut to a whole one, so 5.9 makes 5.
    return Shapes::tuft(towardZero(size[0]), size[1], size[2], record.number("blade", 0.06f), seed);
  }
  if (record.has("patch")) {
    const auto size = record.numbers("patch", 2, 2);
    return Shapes::patch({size[0], size[1]}, sides, rough, seed);
  }
  if (record.has("field")) {
    const auto size = record.numbers("field", 2, 2);
    std::vector<Colour> colours;
    const LookRecord::Json* names = record.get("colours");
    // The field picks its colours by index, which needs at least one.
    if (!names || names->empty()) failAt(record.place(), "a field needs its colours");
    for (const LookRecord::Json& name : *names) colours.push_back(colourOf(name.get<std::string>()));
    return Shapes::field({size[0], size[1]}, record.number("cell", 2), colours, record.number("spread", 8), rough,
                         seed);
  }
  failAt(record.place(), "has no shape such as a box");
}

std::vector<Matrix> readPlacements(LookRecord& record, Vector3 origin, int seed) {
  const Vector3 at = origin + record.vector("at"), scale = record.vector("scale", kOne), turn = record.vector("turn");
  std::vector<Matrix> all{Matrix::placement(at, Rotation::fromEuler(turn), scale)};
  if (const LookRecord::Json* repeat = record.get("repeat")) {
    LookRecord row(*repeat, record.placeOf("repeat"));
    const Matrix step = Matrix::placement(row.vector("step"), Rotation::fromEuler(row.vector("turn")), kOne);
    // The count includes the first copy: from x = 1 with a step of 2 and a count of 3 they stand
    // at 1, 3 and 5. The step goes on the left, so its turn swings the copy about the origin,
    // place and all, and a row can bend into an arc.
    for (int left = row.whole("count", 2); left > 1; --left) all.push_back(step * all.back());
    row.finish();
  }
  const LookRecord::Json* strewn = record.get("strew");
  if (!strewn) return all;

  // Strewn copies take the place of the single one or the row.
  all.clear();
  LookRecord area(*strewn, record.placeOf("strew"));
  const auto size = area.numbers("area", 2, 2), sizes = area.numbers("sizes", 2, 2);
  // The area has no default, whereas without sizes each copy keeps the scale of the record.
  if (size.empty()) failAt(area.place(), "needs the width and depth of its \"area\"");
  const int count = area.whole("count", 10);
  for (int copy = 0; copy < count; ++copy) {
    // Depends only on the seed and the copy's number, so a higher count adds copies without moving
    // the earlier ones.
    const auto chance = [&](int what) { return scatter(seed + what, copy); };
    // Each a hair above the last one, so that flat ones can overlap.
    const float rise = static_cast<float>(copy) * kStrewRise;
    // Spread about the middle: a chance of 0.75 in a width of 4 lands 1 to the side.
    const Vector3 spot = at + Vector3{(chance(1) - 0.5f) * size[0], rise, (chance(2) - 0.5f) * size[1]};
    const float bigness = sizes.empty() ? 1 : mix(sizes[0], sizes[1], chance(3));
    // Only the turn about the upright axis is left to chance; the tilt is the same for each copy.
    const Rotation turned = Rotation::fromEuler({turn.x, turn.y + 360 * chance(4), turn.z});
    all.push_back(Matrix::placement(spot, turned, scale * bigness));
  }
  area.finish();
  return all;
}
