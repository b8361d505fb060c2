/*
 * Builds scenes in which models can be looked at. The gallery picks looks by name and size, adds
 * up the floor that they need, lays them out in rows and then places the eye by the bounds of what
 * it has put there. The crowd scatters things and walkers over a field before an eye that stands
 * still. Both get their camera, sun and ground from the same helper, and differ in where they look
 * from.
 */
#include "player/gallery.h"

#include <optional>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/looks/shapes.h"
#include "engine/scenery/air.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/light.h"

namespace {

constexpr float kLargestShown = 8;  // metres; grounds and the like stay out
constexpr float kGap = 0.7f;
// A direction and not a place: it is stretched with the size of the whole and added to its centre.
constexpr Vector3 kViewedFrom{0, 1.6f, -1.5f};
constexpr int kWalkers = 30;

// Goes to and fro.
class Stroller : public Component {
 public:
  // Scaled by the length of the frame, so that the pace is 1.4 a second at any rate of frames.
  void onFrame() override { object().setPosition(object().position() + object().forward() * (1.4f * time().delta())); }
};

void openPlace(Vector3 eyePlace, Vector3 lookedAt) {
  Object& eye = createObject("Camera");
  eye.setPosition(eyePlace);
  eye.lookAt(lookedAt);
  eye.add<Camera>().fieldOfView = 40;
  Object& sun = createObject("Sun");
  sun.lookAt({-0.6f, -0.9f, 0.45f});
  auto& light = sun.add<Light>();
  light.kind = LightKind::Sun;
  light.colour = {1, 0.9f, 0.76f, 1};
  light.shadowStrength = 0.9f;
  createObject("Ground").add<Model>().look = "ground";
}

}  // namespace

REGISTER(Stroller)

void openGallery(const std::string& part) {
  std::vector<std::string> names;
  float area = 0;
  for (const auto& name : LookBook::shared().names()) {
    const Vector3 size = LookBook::shared().find(name)->bounds.size();
    // Height doesn't count here, so a tall, slim look stays in. The word "all" is never searched
    // for in the names.
    if (std::max(size.x, size.z) > kLargestShown || (part != "all" && name.find(part) == std::string::npos)) continue;
    names.push_back(name);
    area += (size.x + kGap) * (size.z + kGap);
  }

  // In rows from the left, each as deep as its deepest look, and about as wide as all of them are deep.
  const float width = 2.2f * std::sqrt(area);
  // An area of 100 gives rows 22 wide, from -11 to 11. Here x and z are the left and near edges of
  // the next look, and depth is that of the deepest in this row.
  float x = -width / 2, z = 0, depth = 0;
  std::optional<Bounds> whole;
  for (const auto& name : names) {
    const Vector3 size = LookBook::shared().find(name)->bounds.size();
    // A look wider than a whole row still gets its place, since it is put down after the break in
    // any case.
    if (x + size.x > width / 2) {
      x = -width / 2;
      z += depth + kGap;
      depth = 0;
    }
    Object& thing = createObject(name);
    thing.setPosition({x + size.x / 2, 0, z + size.z / 2});
    thing.setRotation(Rotation::fromEuler({0, 160, 0}));
    auto& model = thing.add<Model>();
    model.look = name;
    if (whole) whole->include(model.bounds());
    if (!whole) whole = model.bounds();
    x += size.x + kGap;
    depth = std::max(depth, size.z);
  }
  if (!whole) return logWarning("no look has \"{}\" in its name", part);
  // With a half diagonal of 10 the direction is stretched 7.4 times, which puts the eye about 16
  // metres away. The fixed part keeps it off small looks.
  openPlace(whole->centre + kViewedFrom * (0.62f * whole->halfSize.length() + 1.2f), whole->centre);
}

void openCrowd(int things) {
  openPlace({0, 30, -27}, {0, 0, -1});
  constexpr const char* kLooks[] = {"crate", "barrel", "tall_grass", "fence",  "bush",
                                    "rock",  "stump",  "grass",      "pallet", "tree"};
  const auto place = [](Object& object, int number) {
    const float far = scatter(1, number);
    // The field widens with the distance, like what the camera sees: 32 across at z = -14, where
    // far is 0, and 66 at z = 22, where it is 1.
    object.setPosition({(scatter(2, number) - 0.5f) * (32 + 34 * far), 0, 36 * far - 14});
    object.setRotation(Rotation::fromEuler({0, 360 * scatter(3, number), 0}));
  };
  for (int thing = 0; thing < things; ++thing) {
    Object& object = createObject("Thing");
    place(object, thing);
    object.add<Model>().look = kLooks[static_cast<std::size_t>(thing) % std::size(kLooks)];
  }
  for (int walker = 0; walker < kWalkers; ++walker) {
    Object& object = createObject("Walker");
    // Numbers go on where the things ended, so that no walker repeats the place of a thing.
    place(object, things + walker);
    object.add<Model>().look = walker % 2 ? "walker" : "survivor";
    object.add<Stroller>();
  }
}
