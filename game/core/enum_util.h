#pragma once

#include <stdexcept>

#include "engine/core/enumeration.h"
#include "game/core/exception_extention.h"

enum class Pack : int;

// Names from stored records and from outside as values. One that no member has is reported.
class EnumUtil {
 public:
  // The value 0 where there is no such member.
  template <Enumerated E>
  static E ToEnum(std::string_view value) {
    return convert(value, E(0));
  }
  // `Pack::_unknown` where there is no such pack; an empty name is no reason for a report.
  static Pack ToPack(std::string_view value);

 private:
  template <Enumerated E>
  static E convert(std::string_view value, E fallback) {
    if (const auto found = parseEnum<E>(value)) return *found;
    ExceptionExtention::ShowException("Error convert to Enum", std::invalid_argument(std::string(value)));
    return fallback;
  }
};
