#pragma once

#include <string_view>

class Object;

namespace Corvane::Inventory {

// Moves parts of windows on screens that are not 16:9.
class Interface {
 public:
  static void StatRow(Object& window, std::string_view statName);
  static void CraftingItemDetailsResult(Object& container, int move);
  static void CraftingItemDetailsStat(Object& container, int move);
  static void CraftingItemDetailsRequired(Object& container, int move);
};

}  // namespace Corvane::Inventory
