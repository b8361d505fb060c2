/*
 * Includes the members of Pack, which the header only declares.
 */
#include "game/core/enum_util.h"

#include "game/core/names/pack.h"

Pack EnumUtil::ToPack(std::string_view value) {
  return value.empty() ? Pack::_unknown : convert(value, Pack::_unknown);
}
