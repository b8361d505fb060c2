/*
 * Brings up and hides the strip of text in building mode through its animator, and widens the
 * reference size of a canvas when the screen is wider than usual.
 */
#include "game/building/windows/building_hint_controller.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/label.h"

REGISTER(BuildingHintController)
REGISTER(ExitLocationPopupController)
REGISTER(CustomCanvasScaler)

namespace {

constexpr float kWideningLag = 1.5f;  // the sheet grows more slowly than the screen

}  // namespace

void BuildingHintController::ShowBuildingHint(const std::string& text, float delay) {
  messText = text;
  if (delay <= 0) return ShowBuildingHintDelay();
  // The words wait in messText until then, so a later call also changes what a strip still on its
  // way will say.
  callLater(this, &BuildingHintController::ShowBuildingHintDelay, delay);
}

void BuildingHintController::ShowBuildingHintDelay() {
  hintText->setText(messText);
  object().find<Animator>()->setTrigger("show");
}

void BuildingHintController::HideBuildingHint() {
  object().find<Animator>()->play("Hidden");
}

void CustomCanvasScaler::onStart() {
  coef = normalCoef;
  ChangeScale();
}

void CustomCanvasScaler::onFrame() {
  const float shape = windowSize().x / windowSize().y;
  if (std::exchange(coef, shape) != shape) ChangeScale();
}

void CustomCanvasScaler::ChangeScale() {
  // With the defaults, a window of 2.5 to 1 adds 1536 * 0.5 / 1.5 = 512, which makes the sheet
  // 2560 wide; at 2 to 1 or narrower it stays 2048.
  const float more = normalScaleY * std::max(coef - normalCoef, 0.f) / kWideningLag;
  auto& canvas = *object().find<Canvas>();
  canvas.setReferenceSize({normalScaleX + more, normalScaleY}, canvas.matchHeight());
}
