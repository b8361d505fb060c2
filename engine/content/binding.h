#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

// What content binds to a button, an area or a signal: "Close", "Buy(3)", "Shop.Buy(wood)", or a list of such calls.
// An operation belongs to the nearest object from the bound component upwards that has it, or to the named object.
class Binding {
 public:
  struct Call {
    std::string operation;
    std::string ownerName;
    Ref<Object> owner;  // none when that object is in another scene: then it is looked for at the call
    Argument argument;

    FIELDS(operation, ownerName, owner, argument)
  };

  std::vector<Call> calls;

  // Calls whatever is bound, in its order. `value` is passed where content gives no argument.
  void operator()(const Component& from, const Argument& value = {}) const;
  bool empty() const { return calls.empty(); }

  FIELDS(calls)
};
