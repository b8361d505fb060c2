/*
 * Lets developers try out a map: buttons redraw the fog, switch it or load a scene, and one finger
 * drags the camera. The button handlers are added once and stay attached while their component is
 * off, which is why each tap asks `isEnabled` first. The camera is placed late in the frame,
 * always measured from where the touch began.
 */
#include "game/scripts/developers/map_trials.h"

#include "engine/core/scene.h"
#include "engine/platform/input.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/label.h"
#include "game/locations/maps/fog_of_war.h"

REGISTER(FogWndController)
REGISTER(DebugFogController)
REGISTER(DebugLocationsContoller)
REGISTER(CameraMoverTest)

namespace {

constexpr float kPixelsToDrag = 5;
constexpr Vector2 kReachOfCamera{380, 130};

}  // namespace

void FogWndController::onCreate() {
  if (updateFogBtn)
    updateFogBtn->tapped.add(this, [this] {
      if (isEnabled()) FogOfWar::UpdateFogMapAction();
    });
}

void DebugFogController::onStart() {
  // All three are needed, since `toggle` uses them without testing them again.
  if (!onOffFogBtn || !onOffFogBtnText || !fogOfWarPE2D) return;
  // The first text is kept as the stem, so that a new mark replaces the old one instead of
  // following it: "Fog" becomes "Fog-" and then "Fog+".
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
  // With no finger down the start is forgotten, so that no drag goes on from an old touch.
  if (input().touches().empty() || !input().touches().front().isDown()) return startTouch.reset();
  const Touch& finger = input().touches().front();
  // This comes before the start is noted: a touch that begins on a widget leaves `startTouch`
  // empty and can't drag the camera, even when it slides off.
  if (pointers().isOverWidget()) return;
  if (finger.phase == Touch::Phase::Began) {
    startTouch = finger.position;
    startCameraPosition = object().position();
    isDraging = false;
  }
  if (!startTouch) return;
  const Vector2 swipeDelta = finger.position - *startTouch;
  // Once it is a drag it stays one until the next touch begins, even if the finger comes back to
  // within 5 pixels of its start.
  isDraging = isDraging || swipeDelta.length() > kPixelsToDrag;
  if (!isDraging) return;
  // With `dragSpeed` at 100, a swipe of 200 pixels is 2 units on the ground. It is turned by the
  // camera's yaw alone, so that a tilted camera keeps its height, and subtracted, so that the map
  // seems to go with the finger.
  const Vector3 way = Vector3{swipeDelta.x, 0, swipeDelta.y} / static_cast<float>(dragSpeed);
  const Vector3 place = startCameraPosition - Rotation::about(kUp, object().rotation().euler().y) * way;
  object().setPosition({clamp(place.x, -kReachOfCamera.x, kReachOfCamera.x), place.y,
                        clamp(place.z, -kReachOfCamera.y, kReachOfCamera.y)});
}
