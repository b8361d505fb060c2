#pragma once

#include <string_view>

class Referable;

// Logs the exception that is being handled, with the class it came from and what that was doing.
void reportFailure(std::string_view action, const Referable* owner);

// The border around every hook, handler and step of a routine: what one throws is logged, and the game goes on.
template <class Call>
void guarded(std::string_view action, const Referable* owner, Call&& call) {
  try {
    call();
  } catch (...) {
    reportFailure(action, owner);
  }
}
