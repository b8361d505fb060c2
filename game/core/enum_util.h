#pragma once

#include <stdexcept>

#include "engine/core/enumeration.h"
#include "game/core/exception_extention.h"

// Names from stored records and from outside as values.
class EnumUtil {
 public:
  // A name that no member has is reported and gives the value 0.
  template <Enumerated E>
  static E ToEnum(std::string_view value) {
    if (const auto found = parseEnum<E>(value)) return *found;
    ExceptionExtention::ShowException("Error convert to Enum", std::invalid_argument(std::string(value)));
    return E(0);
  }
};
