/*
 * Passes a light along a chain of slots. PlayNextItem puts out its own link, writes the amount of
 * its slot and lights nextHighlight, whose clip then calls the method there in turn. The last link
 * has no next one and changes the crafting window instead: the disassemble button goes, and
 * craftToFurniture comes with its label.
 */
#include "game/inventory/slots/item_animation.h"

#include "engine/animation/animator.h"
#include "engine/widgets/controls/control.h"
#include "game/core/if_present.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/slots/item_collection_slot_ui.h"

REGISTER(Corvane::Inventory::ItemAnimation)

namespace Corvane::Inventory {

void ItemAnimation::highlight(bool on) {
  if (auto* animator = object().find<Animator>()) animator->setFlag("HighlightPlay", on);
}

// Its icon fades in, and its amount is only told when it lights up.
void ItemAnimation::showArrival() {
  const auto* slot = object().findAbove<ItemCollectionSlotUI>();
  if (!slot) return;
  if (auto* animator = slot->icon ? slot->icon->object().find<Animator>() : nullptr) animator->play("IconAlphaPlay");
  setShown(slot->amountText, false);
}

void ItemAnimation::PlayNextItem() {
  highlight(false);
  const auto* slot = object().findAbove<ItemCollectionSlotUI>();
  if (slot && slot->item() && slot->amountText)
    slot->amountText->setText(std::to_string(slot->item()->currentStackSize));
  if (nextHighlight) {
    nextHighlight->highlight(true);
    // What was there before keeps its icon and amount; only new things fade in.
    if (!nextHighlight->exists) nextHighlight->showArrival();
    return;
  }

  auto* window = CraftingWindowStandard::Instance.get();
  if (!window) return;
  setShown(window->disassembleButton, false);
  showTerm(window->craftToFurnitureText, "Inventory/ItemsSentToBackpack_Label");
  setShown(window->craftToFurniture, true);
}

}  // namespace Corvane::Inventory
