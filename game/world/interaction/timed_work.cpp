/*
 * Runs a timed job as a routine that advances each frame, tells the followers beside the thing and
 * moves the one shared progress bar. It ends either in done() or in breakOff(), which tells the
 * followers and never calls done().
 */
#include "game/world/interaction/timed_work.h"

#include "engine/core/clock.h"
#include "game/core/interaction/interaction_object.h"
#include "game/ui/hud/interaction_progress_ui.h"

namespace {

constexpr float kStepSeconds = 0.05f;
constexpr float kBarHeight = 1.6f;  // above the thing's foot, in metres

// There is one bar. It belongs to whoever began last.
PerRun<Ref<InteractionObject>> barOwner;

void hideBarOf(const InteractionObject& thing) {
  if (barOwner.get() == &thing) InteractionProgressUI::hide();
}

}  // namespace

void TimedWork::begin(std::function<void()> done) {
  routine_.stop();
  isRunning_ = true;
  barOwner = &thing_;
  routine_ = thing_.start(work(std::move(done)));
}

void TimedWork::breakOff() {
  // Breaking off idle work does nothing, so followers hear of a break only when work was under
  // way.
  if (!std::exchange(isRunning_, false)) return;
  routine_.stop();
  hideBarOf(thing_);
  for (auto* follower : thing_.object().findAll<EventOnDuringInteraction>()) follower->Break();
}

Routine TimedWork::work(std::function<void()> done) {
  float worked = 0;
  // The body runs before the test, so even an InteractionTime of zero takes one frame.
  do {
    // With steps of 0.05, 0.13 seconds of work are shown as 0.10.
    show(pace_ == Pace::GameSteps ? std::floor(worked / kStepSeconds) * kStepSeconds : worked);
    co_await nextFrame();
    worked += pace_ == Pace::GameSteps ? time().delta() : time().realDelta();
  } while (worked < thing_.InteractionTime);

  show(worked);
  // Cleared before done() runs, so whatever that calls sees the work as finished.
  isRunning_ = false;
  hideBarOf(thing_);
  done();
}

void TimedWork::show(float worked) const {
  const float progress = thing_.InteractionTime > 0 ? clamp01(worked / thing_.InteractionTime) : 1;
  for (auto* follower : thing_.object().findAll<EventOnDuringInteraction>()) follower->ChangedState(progress, worked);

  if (barOwner.get() == &thing_) InteractionProgressUI::show(thing_.GetPosition() + kUp * kBarHeight, progress);
}
