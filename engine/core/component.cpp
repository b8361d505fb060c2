/*
 * Takes a component through its life and keeps its routines and delayed calls. Switching, creating
 * and ending all meet in `updateRunning`, which compares the wanted state with `running_` and
 * calls hooks only on a change. Delayed calls are handed to the run's agenda, while the component
 * holds weak pointers to them for cancelling.
 */
#include "engine/core/component.h"

#include "engine/core/agenda.h"
#include "engine/core/log.h"
#include "engine/core/run.h"

REGISTER(Component)

Component::~Component() = default;

void Component::setEnabled(bool enabled) {
  enabled_ = enabled;
  updateRunning();
}

void Component::create() {
  if (created_) return;
  // Set before the hook, so a nested call returns at once.
  created_ = true;
  guarded("onCreate", this, [&] { onCreate(); });
}

void Component::updateRunning() {
  const bool wanted = created_ && enabled_ && object_->activeInScene();
  if (wanted == running_) return;
  // Set before the hooks, so that one which switches the component again starts from the new
  // state.
  running_ = wanted;
  if (!wanted) {
    if (started_) Run::current().frameLists.leave(*this);
    guarded("onDisable", this, [&] { onDisable(); });
    return;
  }

  guarded("onEnable", this, [&] { onEnable(); });
  // `onEnable` may have switched it off again; the nested call has then done the rest, and it must
  // not join the frames.
  if (!running_) return;
  if (started_) {
    Run::current().frameLists.join(*this);
  } else {
    Run::current().awaitStart(*this);
  }
}

void Component::end() {
  enabled_ = false;
  const bool created = std::exchange(created_, false);  // so that no hook can switch it on again
  updateRunning();
  if (created) guarded("onDestroy", this, [&] { onDestroy(); });
  stopRoutines();
  cancelCalls();
  endLife();
}

RoutineHandle Component::start(Routine routine) {
  if (!object_->activeInScene()) return {};
  const auto running = std::make_shared<RunningRoutine>(*this, std::move(routine));
  object_->keepRoutine(running);
  running->begin();
  return RoutineHandle(running);
}

void Component::stopRoutines() {
  // A copy, so the loop stays valid if stopping a routine changes the object's list.
  const auto routines = object_->routines_;
  for (const auto& routine : routines) {
    if (routine->owner() == this) routine->stop();
  }
}

void Component::callLater(std::string_view name, double seconds, WhenHidden whenHidden) {
  // Looked up now and not when the call is due, so an unknown name is logged at once and nothing
  // is scheduled.
  const Operation* operation = class_->operation(name);
  if (!operation) return logError("{} has no operation {} to call later", class_->name(), name);
  callLater([this, operation] { operation->call(this, {}); }, seconds, whenHidden);
}

void Component::schedule(std::function<void()> call, OperationKey key, double seconds, double interval,
                         WhenHidden whenHidden) {
  const auto delayed = std::make_shared<DelayedCall>();
  delayed->owner = this;
  delayed->call = std::move(call);
  delayed->key = key;
  delayed->interval = interval;
  delayed->due = time().now() + seconds;
  if (whenHidden == WhenHidden::Drop) delayed->hidings = object_->timesHidden();

  // Calls that are over leave expired pointers behind; clearing them here keeps the list from
  // growing.
  std::erase_if(calls_, [](const auto& entry) { return entry.expired(); });
  calls_.push_back(delayed);
  Run::current().agenda().afterGameTime(delayed, seconds);
}

void Component::cancelCalls() {
  for (const auto& entry : std::exchange(calls_, {})) {
    if (const auto call = entry.lock()) call->cancel();
  }
}

void Component::cancelCalls(const OperationKey& key) {
  for (const auto& entry : calls_) {
    const auto call = entry.lock();
    if (call && call->key == key) call->cancel();
  }
}

// A cancelled call can live on in the agenda until its time comes, so being alive is not enough to
// count as pending.
bool Component::awaitsCall(const OperationKey& key) const {
  return std::any_of(calls_.begin(), calls_.end(), [&](const auto& entry) {
    const auto call = entry.lock();
    return call && call->key == key && !call->cancelled();
  });
}
