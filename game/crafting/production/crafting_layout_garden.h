#pragma once

#include <limits>
#include <vector>

#include "game/crafting/production/crafting_layout.h"

namespace Corvane::Inventory {

// A garden that shows what grows in it, and what is ripe.
class CraftingLayoutGarden : public CraftingLayout {
 public:
  Vector3 growthingYuccaScale = kOne * 0.2f;
  Vector3 bigYuccaScale = kOne * 0.6f;
  std::vector<Ref<Object>> yuccas;

  void onFrame() override;

  FIELDS(growthingYuccaScale, bigYuccaScale, yuccas)

 private:
  static constexpr uint32_t kUnset = std::numeric_limits<uint32_t>::max();

  uint32_t _rewardsCount = kUnset;
  uint32_t _itemsCount = kUnset;
};

}  // namespace Corvane::Inventory
