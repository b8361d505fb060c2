#pragma once

#include <functional>

#include "quest_runtime/owned.h"
#include "quest_runtime/text.h"

namespace QuestRuntime {

// Tells what is wrong in a quest file, at the place of whatever is being checked.
using Fault = std::function<void(std::string_view what)>;

// What a quest does when it, or one of its nodes, enters a state. The game adds its own: quest files name the class.
class Action : public Referable {
 public:
  virtual void run(Quest& quest) = 0;

  // Once, when the whole quest is read: makes itself ready and tells which of its names are wrong.
  virtual void prepare(const Quest&, const Fault&) {}
};

using Actions = std::vector<Owned<Action>>;

// Runs them in their order, if there are any. One of them may change the list that it stands in.
void runAll(const Actions* actions, Quest& quest);

}  // namespace QuestRuntime
