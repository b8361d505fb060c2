/*
 * Separate helpers for trying out maps: buttons for the fog and for a test scene, a camera drag, a
 * logged rotation and a count of objects. The tap handlers ask isEnabled() themselves, so a
 * disabled component ignores its button. The count is written into the objects' names on enabling
 * and cut off again on disabling.
 */
#include "game/locations/maps/map_test_scripts.h"

#include "engine/core/log.h"
#include "engine/platform/input.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/label.h"
#include "game/locations/maps/fog_of_war.h"

REGISTER(FogWndController)
REGISTER(DebugFogController)
REGISTER(DebugLocationsContoller)
REGISTER(CameraMoverTest)
REGISTER(PointRotationTest)
REGISTER(TestCount)

namespace {

constexpr float kPixelsToDrag = 5;
constexpr Vector2 kReachOfCamera{380, 130};
constexpr const char* kCountMark = "_###_";

// Returns the count with the object itself, but writes the one without it. A parent of two leaves
// gets 2 in its name and returns 3; each leaf gets 0 and returns 1.
int countAndName(Object& object) {
  int below = 0;
  for (Object* child : object.children()) below += countAndName(*child);
  object.setName(object.name() + kCountMark + std::to_string(below));
  return below + 1;
}

void restoreNames(Object& object) {
  // Where a name has no mark, rfind() gives npos and substr() keeps the whole name, so objects
  // made in the meantime are left as they are.
  object.setName(object.name().substr(0, object.name().rfind(kCountMark)));
  for (Object* child : object.children()) restoreNames(*child);
}

}  // namespace

void FogWndController::onCreate() {
  if (updateFogBtn)
    updateFogBtn->tapped.add(this, [this] {
      if (isEnabled()) FogOfWar::UpdateFogMapAction();
    });
}

void DebugFogController::onStart() {
  // toggle() uses all three unchecked, so nothing is connected unless all are set.
  if (!onOffFogBtn || !onOffFogBtnText || !fogOfWarPE2D) return;
  // Kept as the stem, so that the signs replace each other instead of piling up.
  onOffFogName = onOffFogBtnText->text();
  onOffFogBtn->tapped.add(this, &DebugFogController::toggle);
}

void DebugFogController::toggle() {
  if (!isEnabled()) return;
  fogOfWarPE2D->setEnabled(!fogOfWarPE2D->isEnabled());
  onOffFogBtnText->setText(onOffFogName + (fogOfWarPE2D->isEnabled() ? "+" : "-"));
}

void DebugLocationsContoller::onCreate() {
  if (goToFogMapBtn)
    goToFogMapBtn->tapped.add(this, [this] {
      if (isEnabled()) scenes().load("MapTest2D");
    });
}

void CameraMoverTest::onLateFrame() {
  if (input().touches().empty() || !input().touches().front().isDown()) return startTouch.reset();
  const Touch& finger = input().touches().front();
  // A drag that passes over a widget pauses and keeps its start. A touch that began on one has no
  // start and moves nothing.
  if (pointers().isOverWidget()) return;
  if (finger.phase == Touch::Phase::Began) {
    startTouch = finger.position;
    startCameraPosition = object().position();
    isDraging = false;
  }
  if (!startTouch) return;
  const Vector2 swipeDelta = finger.position - *startTouch;
  // Once past 5 pixels it remains a drag, even if the finger returns to where it began.
  isDraging = isDraging || swipeDelta.length() > kPixelsToDrag;
  if (!isDraging) return;
  // Measured from the start of the touch, so no error adds up over the frames. At a dragSpeed of
  // 100, 200 pixels to the right are 2 metres, and the camera goes the opposite way.
  const Vector3 way = Vector3{swipeDelta.x, 0, swipeDelta.y} / static_cast<float>(dragSpeed);
  const Vector3 place = startCameraPosition - Rotation::about(kUp, object().rotation().euler().y) * way;
  object().setPosition({clamp(place.x, -kReachOfCamera.x, kReachOfCamera.x), place.y,
                        clamp(place.z, -kReachOfCamera.y, kReachOfCamera.y)});
}

Vector2 PointRotationTest::RotatePoint(Vector2 rPoint, Vector2 center, float rAngle) {
  const Vector2 arm = rPoint - center;
  const float cosine = std::cos(toRadians(rAngle)), sine = std::sin(toRadians(rAngle));
  // (1, 0) turned by 90 degrees about the origin comes to (0, 1).
  return center + Vector2{arm.x * cosine - arm.y * sine, arm.x * sine + arm.y * cosine};
}

void PointRotationTest::onFrame() {
  nPoint = RotatePoint(Point, Pivot, Angle);
  logInfo("{}, {}", nPoint.x, nPoint.y);
}

void TestCount::onEnable() {
  std::vector<Scene*> all = scenes().loaded();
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
