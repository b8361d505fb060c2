/*
 * Runs the bench's frame, then shows and scales the plants by the first slot of both collections,
 * and only when a count has changed.
 */
#include "game/crafting/production/crafting_layout_garden.h"

REGISTER(Corvane::Inventory::CraftingLayoutGarden)

namespace Corvane::Inventory {

void CraftingLayoutGarden::onFrame() {
  CraftingLayout::onFrame();
  const auto countIn = [](const auto& collection) {
    const auto* item = collection ? collection->itemAt(0) : nullptr;
    return item ? item->currentStackSize : 0;
  };
  const uint32_t growing = countIn(craftingItemsCollection), ripe = countIn(craftingRewardItemsCollection);
  if (growing == _itemsCount && ripe == _rewardsCount) return;
  _itemsCount = growing;
  _rewardsCount = ripe;
  for (uint32_t plant = 0; plant < yuccas.size(); ++plant) {
    if (!yuccas[plant]) continue;
    // Ripe plants come first: with 3 growing and 2 ripe, plants 0 and 1 are big, 2 to 4 small, the
    // rest hidden.
    yuccas[plant]->setLocalScale(plant < ripe ? bigYuccaScale : growthingYuccaScale);
    yuccas[plant]->setActive(plant < growing + ripe);
  }
}

}  // namespace Corvane::Inventory
