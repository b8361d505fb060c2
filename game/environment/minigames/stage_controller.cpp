/*
 * Moves one spring-loaded pin of a lock and decides whether it can be fixed. InitStage has to come
 * first, as it records the resting height and spring length that later movement is measured
 * against. Taps lift an active pin, and onFrame lets it sink back while it is active or resetting.
 * TestStage fixes it when its open point is near enough to the line.
 */
#include "game/environment/minigames/stage_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/rectangle.h"
#include "game/core/if_present.h"

REGISTER(Minigames::LockPicking::Pin)
REGISTER(Minigames::LockPicking::StageController)

namespace Minigames::LockPicking {

namespace {

constexpr float kHighestPin = -10;
constexpr float kHardestSpring = 2;  // times its strength

// For a rectangle that is held at the top of the one above.
void hang(Rectangle& part, float top, float length) {
  part.setCorners({part.lowCorner().x, top - length}, {part.highCorner().x, top});
}

}  // namespace

float Pin::height() const {
  return PinTransform->highCorner().y;
}

void Pin::setHeight(float height) {
  // The height passed in places the upper edge; the rectangle's own height is its length, which
  // stays the same.
  hang(*PinTransform, height, PinTransform->height());
}

void Pin::split(float upperShare) {
  // With a whole of 100 and a share of 0.2, the upper part runs from 0 to -20 and the lower from
  // -20 to -100.
  const float whole = PinTransform->height(), upper = whole * upperShare;
  hang(*UpperPart, 0, upper);
  hang(*SubPart, -upper, whole - upper);
}

void Pin::show(const std::string& upperSprite, const std::string& lowerSprite) {
  UpperPartImage->setSprite(upperSprite);
  SubPartImage->setSprite(lowerSprite);
}

void StageController::InitStage(const StageInfo& info, Rectangle& line, bool isStageActive) {
  pinStartYPos = pin->height();
  springStartHeight = Spring->height();
  openLine = &line;
  pin->split(info.UpperPartPercentage / 100);
  pin->PinButton->tapped.add(this, &StageController::OnPinClick);
  putPin(pinStartYPos);
  isStageActive ? ActivateStage() : DisableStage(false);
}

void StageController::ActivateStage() {
  IsActive = true;
  logInfo("Activated listner");
  pin->PinButton->setInteractive(true);
  pin->show(ActiveUpperPart, ActiveBottomPart);
  setShown(Glow, true);
}

void StageController::DisableStage(bool reset) {
  IsActive = false;
  // A fall already under way goes on even when reset is false; FixStage therefore clears the flag
  // after this call, so that onFrame leaves the pin where it is.
  IsResetting = IsResetting || reset;
  pin->PinButton->setInteractive(false);
  pin->show(DisabledUpperPart, DisabledBottomPart);
  setShown(Glow, false);
}

void StageController::FixStage() {
  DisableStage(false);
  IsResetting = false;
  pin->show(FixedUpperPart, FixedBottomPart);
}

// In the units of the window, so that it is as hard on every screen.
bool StageController::isOnLine() const {
  return std::abs(openLine->toLocal(OpenPoint->object().position()).y) <= TestDelta;
}

bool StageController::TestStage() {
  if (!isOnLine()) return false;
  FixStage();
  return true;
}

void StageController::OnPinClick() {
  if (!IsActive) return;
  putPin(std::min(pin->height() + PinMoveOnTap, kHighestPin));
  Spring->setHeight(std::max(Spring->height() - PinMoveOnTap, 0.0f));
  setShown(Glow, false);
  lifted();
}

void StageController::onFrame() {
  if (!IsActive && !IsResetting) return;
  if (pin->height() > pinStartYPos) return sink(time().realDelta());
  setShown(Glow, IsActive);
}

void StageController::sink(float seconds) {
  // The ratio is 1 at full length and grows to 2 at half length, where the lower bound holds it
  // and keeps the divisor off zero. A spring of 100 pressed to 80 gives 1.25, so a strength of 5
  // sinks the pin 6.25 units a second.
  const float ratio = springStartHeight / std::max(Spring->height(), springStartHeight / kHardestSpring);
  const float positionChange = seconds * SpringStrength * ratio;
  putPin(std::max(pin->height() - positionChange, pinStartYPos));
  Spring->setHeight(std::min(Spring->height() + positionChange, springStartHeight));
}

void StageController::putPin(float height) {
  pin->setHeight(height);
  if (!Coil) return;
  // Its picture is squeezed into the room above the pin.
  Coil->setOffset({0, height / 2});
  // For a pin at -40 and a coil 80 long the scale is 0.5. The height has to stay below 0, or the
  // coil would vanish or turn over.
  Coil->object().setLocalScale({1, -height / Coil->height(), 1});
}

}  // namespace Minigames::LockPicking
