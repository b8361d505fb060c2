/*
 * Holds calls back while messages are delivered or quests change, and checks both again before it
 * runs one.
 */
#include "quest_runtime/settled.h"

#include <utility>
#include <vector>

#include "engine/core/failure.h"
#include "engine/core/per_run.h"
#include "quest_runtime/messages.h"

namespace QuestRuntime {

namespace {

// Counts nested changes, so only the end of the outermost one releases the calls.
PerRun<int> changes;
PerRun<std::vector<std::function<void()>>> waiting;

}  // namespace

Unsettled::Unsettled() {
  ++changes;
}

Unsettled::~Unsettled() {
  if (--changes > 0) return;
  // The list is emptied first, because a call may start another change and add to it. Going
  // through `whenSettled` again makes later calls wait for that change.
  for (auto& call : std::exchange(static_cast<std::vector<std::function<void()>>&>(waiting), {}))
    guarded("call after a quest's change", nullptr, [&] { whenSettled(std::move(call)); });
}

void whenSettled(std::function<void()> call) {
  if (isDelivering()) {
    afterDelivery([call = std::move(call)]() mutable { whenSettled(std::move(call)); });
  } else if (changes > 0) {
    waiting.push_back(std::move(call));
  } else {
    call();
  }
}

}  // namespace QuestRuntime
