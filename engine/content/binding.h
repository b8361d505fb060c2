#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

// Calls an operation as content means it: where a thing is asked for, a text names the nearest object from `from` on,
// or a stored asset. Answers whether any component had the operation.
bool callWith(Object& owner, std::string_view operation, const Argument& argument, const Object& from);

// What content binds to a button, an area or a signal: "Close", "Buy(3)", "Shop.Buy(wood)", or a list of such calls.
// An operation belongs to the nearest object from the bound component upwards that has it, or to the named object.
class Binding {
 public:
  struct Call {
    Call() = default;
    explicit Call(std::string_view text);

    std::string operation;
    std::string ownerName;
    Ref<Object> owner;  // none when content does not have it: then it is looked for at the call
    Argument argument;

    FIELDS(operation, ownerName, owner, argument)
  };

  Binding() = default;
  Binding(std::initializer_list<std::string_view> texts) : calls(texts.begin(), texts.end()) {}

  std::vector<Call> calls;

  // Calls whatever is bound, in its order. `value` is passed where content gives no argument.
  void operator()(const Component& from, const Argument& value = {}) const;
  bool empty() const { return calls.empty(); }

  FIELDS(calls)
};
