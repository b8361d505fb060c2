/*
 * Takes an act through its states and animates the hints that point to it. Play stores whom to
 * tell and enables the component, Pause disables it, and Complete calls the stored listener before
 * the act's own onComplete. The pulse and the shake both set isFeedbackOn while they run, and a
 * tap starts no shake as long as it is set.
 */
#include "game/environment/minigames/gameplay.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/widgets/widget.h"

REGISTER(Gameplay)

namespace {

constexpr float kSecondsOfPulse = 0.1f;
constexpr float kGrowthOfPulse = 0.1f;
constexpr float kSecondsOfShake = 0.12f;
constexpr float kShakes = 3;
constexpr Vector3 kWayOfShake{8, 0.8f, 0};
constexpr float kSecondsOfVanishing = 0.7f;
constexpr float kOpacityOfHelp = 0.8f;

}  // namespace

void Gameplay::Play(const std::string& toObject, const std::string& toFunction, bool fastForward) {
  // A paused act may be played again, and then reports to the newly given listener.
  if (gameplayStatus == Status::InProcess || gameplayStatus == Status::Complete) return;
  callbackObject = toObject;
  callbackFunction = toFunction;
  isFastForward = fastForward;
  gameplayStatus = Status::InProcess;
  setEnabled(true);
  onPlay();
}

void Gameplay::Pause() {
  if (gameplayStatus != Status::InProcess) return;
  setEnabled(false);
  gameplayStatus = Status::Pause;
  onPause();
}

void Gameplay::Complete() {
  if (gameplayStatus != Status::InProcess) return;
  // Pause acts only on an act in process, so it has to come before the status changes; onPause
  // therefore runs on completion too.
  Pause();
  // Set before the call, so a listener that asks for the status already finds Complete.
  gameplayStatus = Status::Complete;
  Object* listener = callbackObject.empty() || callbackFunction.empty() ? nullptr : findObject(callbackObject);
  if (listener) listener->call(callbackFunction);
  onComplete();
}

void Gameplay::OnTappedShow() {
  const bool shakes = feedbackMode == FeedbackMode::Vibration || feedbackMode == FeedbackMode::VibrationAndArrow;
  if (shakes && !isFeedbackOn) start(DoVibration());
}

Routine Gameplay::DoScale() {
  isFeedbackOn = true;
  const Vector3 size = moved().localScale();
  for (float part = 0; part < 1; part += time().realDelta() / kSecondsOfPulse) {
    // Halfway, at part 0.5, the size is 1.1 times the old one; then it shrinks back.
    moved().setLocalScale(size * (1 + kGrowthOfPulse * pingPong(part * 2, 1)));
    co_await nextFrame();
  }
  moved().setLocalScale(size);
  isFeedbackOn = false;
}

Routine Gameplay::DoVibration() {
  isFeedbackOn = true;
  const Vector3 place = moved().localPosition();
  for (float part = 0; part < 1; part += time().realDelta() / kSecondsOfShake) {
    moved().setLocalPosition(place + kWayOfShake * std::sin(part * kShakes * 2 * kPi));
    co_await nextFrame();
  }
  // The last frame rarely ends exactly on a full swing, so the old place is restored.
  moved().setLocalPosition(place);
  isFeedbackOn = false;
}

Routine Gameplay::HelpVanishing(Ref<Object> touchHelper) {
  // The helper may be destroyed between two frames, so it is tested before each use.
  for (float left = kSecondsOfVanishing; touchHelper && left > 0; left -= time().realDelta()) {
    // The alpha starts at 0.7 * 0.8 = 0.56 and falls evenly to nothing.
    for (Widget* widget : touchHelper->findAllBelow<Widget>()) widget->setAlpha(left * kOpacityOfHelp);
    co_await nextFrame();
  }
  if (touchHelper) destroy(touchHelper);
}
