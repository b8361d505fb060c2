/*
 * Writes figures about the running game to the log: the names of enemies and loot, the number of
 * objects in each scene and in total, and where a turned point lies. The count also changes the
 * scene while it is on: enabling it appends a mark and a number to the names, and disabling it
 * walks all roots to cut them off again.
 */
#include "game/scripts/developers/reports.h"

#include "engine/core/log.h"
#include "engine/text/strings.h"
#include "game/core/names/tags.h"
#include "game/world/boxes/loot_generators.h"

REGISTER(FillTheTable)
REGISTER(TestCount)
REGISTER(PointRotationTest)

namespace {

constexpr const char* kCountMark = "_###_";

// Goes depth first. The name gets the number below the object, the result includes the object
// itself: one with two childless children is marked 2 and returns 3.
int countAndName(Object& object) {
  int below = 0;
  for (Object* child : object.children()) below += countAndName(*child);
  object.setName(object.name() + kCountMark + std::to_string(below));
  return below + 1;
}

void restoreNames(Object& object) {
  // Cuts at the last mark. Where there is none, `rfind` gives `npos` and `substr` keeps the whole
  // name, so objects made after the count stay as they are.
  object.setName(object.name().substr(0, object.name().rfind(kCountMark)));
  for (Object* child : object.children()) restoreNames(*child);
}

}  // namespace

void FillTheTable::Calculate() {
  std::vector<Object*> firstFloor = findAllByTag(Tags::kEnemy);
  for (const auto* loot : findEvery<InventoryItemPercentageLootGenerator>()) firstFloor.push_back(&loot->object());
  logInfo("==========First Floor=============");
  for (const Object* thing : firstFloor) logInfo("{}", replaced(thing->name(), "(Clone)", ""));
}

void TestCount::onEnable() {
  std::vector<Scene*> all = scenes().loaded();
  // Added by hand so that objects kept across scenes are counted as well; this component's own
  // root is one of them.
  all.insert(all.begin(), &scenes().persistent());
  int total = 0;
  for (const Scene* scene : all) {
    int count = 0;
    for (Object* root : scene->roots()) count += countAndName(*root);
    logInfo("На сцене {} GameObjects {}", scene->name(), count);
    total += count;
  }
  logInfo("Всего в игре GameObjects {}", total);
}

void TestCount::onDisable() {
  for (Object* root : allRoots()) restoreNames(*root);
}

Vector2 PointRotationTest::RotatePoint(Vector2 rPoint, Vector2 center, float rAngle) {
  // The angle is in degrees and the turn is about `center`. For {3, 1} about {1, 1} by 90 the arm
  // {2, 0} becomes {0, 2}, and the result is {1, 3}.
  const Vector2 arm = rPoint - center;
  const float cosine = std::cos(toRadians(rAngle)), sine = std::sin(toRadians(rAngle));
  return center + Vector2{arm.x * cosine - arm.y * sine, arm.x * sine + arm.y * cosine};
}

void PointRotationTest::onFrame() {
  nPoint = RotatePoint(Point, Pivot, Angle);
  logInfo("{}, {}", nPoint.x, nPoint.y);
}
