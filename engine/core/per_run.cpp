/*
 * Links every RunState into one list while it lives, so that resetAll reaches them all.
 */
#include "engine/core/per_run.h"

namespace {

// Needs no constructor to run, so static states of any source file can link themselves in.
constinit RunState* firstState = nullptr;

}  // namespace

RunState::RunState() : next_(firstState) {
  firstState = this;
}

RunState::~RunState() {
  for (RunState** state = &firstState; *state; state = &(*state)->next_) {
    if (*state != this) continue;
    *state = next_;
    return;
  }
}

void RunState::resetAll() {
  for (RunState* state = firstState; state; state = state->next_) state->reset();
}

void ReferenceOfRun::reset() {
  reference_ = {};
}

void EventOfRun::reset() {
  event_ = {};
}
