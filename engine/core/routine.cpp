/*
 * Drives coroutines from wait to wait. A RunningRoutine resumes the innermost waiting handle; the
 * next co_await comes back through the promise to await, and putDown enters the wait in the agenda
 * until keep goes on with it. The ticket rises whenever a wait is entered or given up, and
 * running_ keeps stop from destroying a coroutine whose code is still executing.
 */
#include "engine/core/routine.h"

#include <algorithm>

#include "engine/core/agenda.h"
#include "engine/core/run.h"

void Routine::promise_type::wait(Wait what, Handle waiting) {
  runner->await(std::move(what), waiting);
}

RunningRoutine::RunningRoutine(Component& owner, Routine routine) : owner_(&owner), routine_(std::move(routine)) {
  if (!routine_.handle_) return;
  routine_.handle_.promise().runner = this;
  waiting_ = routine_.handle_;
}

// Separate from the constructor because proceed calls shared_from_this, which needs the owning
// shared_ptr to exist.
void RunningRoutine::begin() {
  if (waiting_) {
    proceed();
  } else {
    ended_ = true;
  }
}

void RunningRoutine::keep() {
  proceed();
}

bool RunningRoutine::isReady() {
  if (wait_.what != Wait::For::Condition) return true;
  bool ready = false;
  // The condition may stop its own routine. With running_ set, stop only marks it, and the
  // clean-up waits until the condition has returned.
  running_ = true;
  try {
    ready = wait_.condition();
  } catch (...) {
    // What it asks about is gone: it would fail in every frame to come.
    reportFailure("condition of a routine", owner_);
    ended_ = true;
  }
  running_ = false;
  if (ended_) end();
  return ready;
}

void RunningRoutine::proceed() {
  if (ended_ || paused_) return;
  const auto self = shared_from_this();  // a routine may stop itself
  running_ = true;
  // Emptied before resuming, since the next co_await stores its handle here.
  std::exchange(waiting_, nullptr).resume();
  running_ = false;

  const auto routine = routine_.handle_;
  if (routine && routine.done() && routine.promise().failure)
    guarded("routine", owner_, [&] { std::rethrow_exception(routine.promise().failure); });
  if (ended_ || !routine || routine.done()) end();
}

void RunningRoutine::await(Wait wait, std::coroutine_handle<> waiting) {
  waiting_ = waiting;
  wait_ = std::move(wait);
  if (!ended_) putDown();
}

void RunningRoutine::putDown() {
  ++ticket;
  Agenda& agenda = Run::current().agenda();
  const auto self = shared_from_this();
  switch (wait_.what) {
    case Wait::For::GameSeconds:
      due_ = time().now() + wait_.amount;
      return agenda.afterGameTime(self, wait_.amount);
    case Wait::For::RealSeconds:
      due_ = time().realNow() + wait_.amount;
      return agenda.afterRealTime(self, wait_.amount);
    case Wait::For::EndOfFrame:
      return agenda.at(Agenda::When::EndOfFrame, self);
    case Wait::For::PhysicsStep:
      return agenda.at(Agenda::When::PhysicsStep, self);
    case Wait::For::NextFrame:
    case Wait::For::Condition:
      return agenda.at(Agenda::When::NextFrame, self);
  }
}

void RunningRoutine::stop() {
  ended_ = true;
  ++ticket;
  // One that stops itself goes on to its next wait and is cleaned up there.
  if (!running_) end();
}

void RunningRoutine::end() {
  ended_ = true;
  ++ticket;
  waiting_ = nullptr;
  const auto self = shared_from_this();
  // Assignment swaps, so routine_ is already empty while the temporary destroys the coroutine and
  // its locals, even if a destructor among them calls stop.
  guarded("clean-up of a routine", owner_, [&] { routine_ = Routine(); });
}

void RunningRoutine::pause() {
  if (paused_ || ended_) return;
  paused_ = true;
  ++ticket;
  // Keeps only the rest: seconds(2) begun at 10 is due at 12, a pause at 11.5 leaves 0.5, and a
  // resume at 20 makes it due at 20.5.
  if (wait_.what == Wait::For::GameSeconds) wait_.amount = std::max(due_ - time().now(), 0.0);
  if (wait_.what == Wait::For::RealSeconds) wait_.amount = std::max(due_ - time().realNow(), 0.0);
}

void RunningRoutine::resume() {
  if (!paused_ || ended_) return;
  paused_ = false;
  if (waiting_) putDown();
}

bool RoutineHandle::done() const {
  const auto routine = routine_.lock();
  return !routine || routine->ended();
}

void RoutineHandle::stop() {
  if (const auto routine = routine_.lock()) routine->stop();
}

void RoutineHandle::pause() {
  if (const auto routine = routine_.lock()) routine->pause();
}

void RoutineHandle::resume() {
  if (const auto routine = routine_.lock()) routine->resume();
}
