#pragma once

#include <functional>

namespace QuestRuntime {

// Runs the call once no message is being delivered and no quest is in the middle of a change; at once if that is so.
// What is saved then can be gone on with.
void whenSettled(std::function<void()> call);

// As long as it exists, a quest is changing.
class Unsettled {
 public:
  Unsettled();
  ~Unsettled();
  Unsettled(const Unsettled&) = delete;
};

}  // namespace QuestRuntime
