#include "game/quests/windows/give_quest_items_popup.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/translation.h"
#include "game/inventory/inventory_manager.h"
#include "game/quests/belongings.h"
#include "game/quests/windows/wanted_items.h"
#include "game/ui/popups/popup.h"

REGISTER(GiveQuestItemsPopup)

namespace {

constexpr float kWidthOfACard = 222;

}  // namespace

GiveQuestItemsPopup* GiveQuestItemsPopup::Open(std::vector<ItemSet> wanted) {
  Object* opened = Popup::open("popups/GiveQuestItemsPopup");
  auto* popup = opened ? opened->find<GiveQuestItemsPopup>() : nullptr;
  // Must be set before onStart() runs, since the cards are built there and not again.
  if (popup) popup->itemSets = std::move(wanted);
  return popup;
}

void GiveQuestItemsPopup::onStart() {
  closeButton->tapped.add(this, &GiveQuestItemsPopup::Close);
  closeBackgroundButton->tapped.add(this, &GiveQuestItemsPopup::Close);
  okButton->tapped.add(this, &GiveQuestItemsPopup::OnOk);
  noButton->tapped.add(this, &GiveQuestItemsPopup::OnNo);

  for (const ItemSet& wanted : itemSets) addRow(wanted);
  fitToItems();
  okButton->object().setActive(hasEverything());
  unactiveButton->setActive(!hasEverything());
}

void GiveQuestItemsPopup::addRow(const ItemSet& wanted) {
  const auto* kind = ItemManager::database()->item(wanted.item);
  if (!kind) return;
  const uint32_t held = countAtHand(*kind);
  const auto needed = static_cast<uint32_t>(std::max(wanted.amount, 0));
  showItemCard(instantiate(*itemSlotPrefab, itemsContainer), *kind, heldOfNeeded(shownOf(held, needed), needed));
}

// The frame grows where there are more things than it was made for.
void GiveQuestItemsPopup::fitToItems() {
  // Positive when the cards need more than the container has: 4 sets need 888, so a container 800
  // wide makes the frame 88 wider.
  const float lacking = static_cast<float>(itemSets.size()) * kWidthOfACard - needRectangle(*itemsContainer).width();
  Rectangle& frame = needRectangle(*itemsContainer->parent());
  if (lacking > 0) frame.setWidth(frame.width() + lacking);
}

// The same item may be asked for twice.
bool GiveQuestItemsPopup::hasEverything() const {
  return std::ranges::all_of(itemSets, [this](const ItemSet& wanted) {
    int inAll = 0;
    // Adds up all rows of the same item: with rows of 3 and 2, he needs 5, though 3 would satisfy
    // each row alone.
    for (const ItemSet& other : itemSets) inAll += other.item == wanted.item ? other.amount : 0;
    return std::cmp_greater_equal(countAtHand(wanted.item), inAll);
  });
}

void GiveQuestItemsPopup::OnOk() {
  // Counted again, because the buttons were set up once in onStart() and his things may have
  // changed since.
  if (_isClosing || !hasEverything()) return;
  // Listeners are called while the things are still in his possession.
  OnComplete();
  for (const auto& [item, amount] : itemSets)
    takeAtHand(*ItemManager::database()->item(item), static_cast<uint32_t>(std::max(amount, 0)));
  answer(true);
}

void GiveQuestItemsPopup::Close() {
  answer(false);
}

void GiveQuestItemsPopup::answer(bool hasPaid) {
  // Tests and sets the flag in one step, so a second tap while the popup closes gives no second
  // answer.
  if (std::exchange(_isClosing, true)) return;
  OnClose();
  onAnswered(hasPaid);
}
