/*
 * Shows reward stacks on the store's item cells, and rows of category signs. A slot keeps no stack
 * of its own: SetItem puts it into the cell, and the other methods read it back from there.
 */
#include "game/liveops/subscriptions/subscription_slots.h"

#include "engine/core/scene.h"
#include "engine/widgets/image.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/store/catalogue/pack_data.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"

namespace SubscriptionSystem {

REGISTER(SubscriptionOnceItemSlotUI)
REGISTER(CategoryView)

namespace {

constexpr Colour CLAIMED_ICON_TINT{0.45f, 0.45f, 0.45f, 1};
constexpr Colour kNoTint{1, 1, 1, 1};

}  // namespace

Item& SubscriptionOnceItemSlotUI::cell() const {
  return *object().find<Item>();
}

void SubscriptionOnceItemSlotUI::SetItem(const DailyRewardSystem::DR_StackItem& stack) {
  // The cell is given -1 for no item, where a stack has 0.
  cell().show(stack.idItem != 0 ? stack.idItem : -1, stack.count);
  ItemCollectionSlot::ShowRarity(cell().item(), tierImg, tierText, nullptr);
}

// Call it after SetItem, since the check mark depends on the item in the cell.
void SubscriptionOnceItemSlotUI::SetClaimed(bool claimed) {
  cell().itemIcon->setColour(claimed ? CLAIMED_ICON_TINT : kNoTint);
  checkMark->setActive(claimed && cell().item());
}

void SubscriptionOnceItemSlotUI::fly() const {
  if (!cell().item()) return;
  StoreItem line;
  line.item = static_cast<ItemName>(cell().itemID());
  Store::Instance->fly(line, object().position());
}

void CategoryView::fill(Object& row, const std::vector<SubscriptionItemCategory>& categories) {
  // Without this, each refill would add to the signs already there.
  clearChildren(row);
  // The category's number is its index in categorySprites, and at() throws when the list is too
  // short.
  for (const SubscriptionItemCategory category : categories)
    instantiate(*this, &row).image->setSprite(categorySprites.at(static_cast<std::size_t>(category)));
}

}  // namespace SubscriptionSystem
