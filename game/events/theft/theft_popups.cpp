/*
 * Shows what a theft came to: a list of the stolen stacks, or word that the thieves failed. The
 * list is merged first, then given a slot for each entry and a frame that grows by whole rows.
 * With a BuildingAssistant present, the start of the hunt is also noted as a debt when the popup
 * opens, and onClosed settles it.
 */
#include "game/events/theft/theft_popups.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/translation.h"
#include "game/building/building_assistant.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/locations/save/place_debts.h"

REGISTER(RaiderStealItemsPopup)
REGISTER(JammerProtectionPopup)

namespace {

constexpr const char* kHuntBegins = "ReturnStolenByRaiders:StartEvents";

}  // namespace

RaiderStealItemsPopup* RaiderStealItemsPopup::show(const HomeStores::Stacks& items, const std::string& headerTerm) {
  auto* popup = open("raiders/popups/StolenItems")->find<RaiderStealItemsPopup>();
  popup->header->setTerm(headerTerm);
  popup->list(merged(items));
  // Whoever quits at this sight still gets his chance.
  popup->owesHunt_ = BuildingAssistant::Instance.get() != nullptr;
  if (popup->owesHunt_) PlaceDebts::owe(popup, kHuntBegins);
  return popup;
}

// Stacks of 5 and 7 of one stackable kind become a single entry of 12, at the place of the first.
// Kinds with a stack size of 1 keep an entry for each piece. The sum is not held to the maximum
// stack size.
HomeStores::Stacks RaiderStealItemsPopup::merged(const HomeStores::Stacks& items) {
  HomeStores::Stacks listed;
  for (const auto& stack : items) {
    const auto same = std::ranges::find(listed, stack.ID, &Corvane::Inventory::ItemsLooting::ID);
    if (same != listed.end() && stack.kind().maxStackSize > 1) {
      same->amount += stack.amount;
    } else {
      listed.push_back(stack);
    }
  }
  return listed;
}

void RaiderStealItemsPopup::list(const HomeStores::Stacks& items) {
  for (const auto& stack : items) {
    Object& slot = instantiate(*itemSlotPrefab, itemsContainer);
    slot.descendant("icon")->find<Image>()->setSprite(stack.kind().icon());
    slot.descendant("amountText")->find<Label>()->setText(toText(stack.amount));
  }
  // The frame is laid out for one row.
  const Grid& grid = *itemsContainer->find<Grid>();
  // With 4 columns, 4 items need no further row and 5 need one. The maximum keeps an empty list
  // from giving -1 in a grid of one column, which would shrink the frame.
  const int moreRows = std::max(static_cast<int>(items.size()) - 1, 0) / grid.columns();
  Rectangle& frame = *container->find<Rectangle>();
  frame.setHeight(frame.height() + static_cast<float>(moreRows) * (grid.cellSize().y + grid.spacing().y));
}

void RaiderStealItemsPopup::onClosed() {
  // Without a debt the quests are told at once. With one, they are told only if the popup is
  // really closing and the debt could be taken back; otherwise it stays with PlaceDebts.
  if (!owesHunt_ || (isClosing() && PlaceDebts::takeBack(kHuntBegins))) tellQuests(this, kHuntBegins);
}

void JammerProtectionPopup::show(const std::string& icon, const std::string& headerTerm,
                                 const std::string& descriptionTerm) {
  auto& popup = *open("raiders/popups/JammerProtection")->find<JammerProtectionPopup>();
  popup.iconRaider->setSprite(icon);
  popup.header->setTerm(headerTerm);
  popup.description->setTerm(descriptionTerm);
}
