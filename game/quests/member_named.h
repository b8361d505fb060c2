#pragma once

#include <optional>
#include <string_view>

#include "engine/core/enumeration.h"

// The item or scene that a quest's text names, letter for letter. Unlike `parseEnum` it takes no number for a name.
template <Enumerated E>
std::optional<E> memberNamed(std::string_view text) {
  for (const auto& member : enumerationOf(E()).members()) {
    if (member.text == text) return static_cast<E>(member.value);
  }
  return std::nullopt;
}
