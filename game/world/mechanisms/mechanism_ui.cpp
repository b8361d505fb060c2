/*
 * Shows which parts a repair needs, takes them from the bag and finishes the repair.
 * MechanismTrigger sets the name, blueprint, level and icon first; SetCraftingCategory then reads
 * the layout, clears and places the slots and sets the title. Each change of the parts collection
 * leads to RepaintLayout, which marks complete slots and enables the button. OnCraftButtonClicked
 * spends the parts and raises kFinished, on which the trigger does the rest.
 */
#include "game/world/mechanisms/mechanism_ui.h"

#include <algorithm>

#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/item_collection_slot_trader.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/quests/belongings.h"
#include "game/store/store.h"
#include "game/ui/popups/tips_parts.h"
#include "quest_runtime/library.h"

REGISTER(Corvane::Inventory::MechanismUI)

namespace Corvane::Inventory {

namespace {

constexpr float kOpacityOfAMissingPart = 0.6f;

ItemCollectionSlotTrader* widgetOf(const ItemCollectionBase& parts, uint32_t slot) {
  // Gives null for a slot with another kind of widget, and callers skip such a slot.
  return dynamic_cast<ItemCollectionSlotTrader*>(&parts.Item(slot));
}

}  // namespace

void MechanismUI::onCreate() {
  Instance = this;
  HandInWindow::onCreate();
}

void MechanismUI::onStart() {
  changesOf(*mainItemsCollection).add(this, &MechanismUI::RepaintLayout);
  if (fillButton) fillButton->tapped.add(this, &MechanismUI::OnFillButtonClicked);
  if (TipsPartsFindButton) TipsPartsFindButton->tapped.add(this, &MechanismUI::OnTipsPartsFindButtonClicked);
  if (TipsPartsFindStoreButton) {
    TipsPartsFindStoreButton->tapped.add(this, &MechanismUI::OnTipsPartsFindStoreButtonClicked);
  }
}

bool MechanismUI::AllowsDrag(const SlotDrag& drag) const {
  // A drag that ends outside the part slots may not start on one, so parts cannot be dragged back
  // out.
  if (!drag.endsOn<ItemCollectionSlotTrader>()) return !drag.startsOn<ItemCollectionSlotTrader>();
  const CurrentBlueprintItems* wanted = wantedIn(drag.end());
  if (!wanted || wanted->ID != drag.item->ID()) return false;
  // What counts is the stack before the drop: of 5 wanted, a slot with 4 still accepts and one
  // with 5 refuses.
  return !drag.endItem || drag.endItem->currentStackSize < static_cast<uint32_t>(wanted->amount);
}

bool MechanismUI::SendTapped(Item& item) {
  // A tap on a part that is already built in does nothing.
  return item.itemCollection != mainItemsCollection && HandInWindow::SendTapped(item);
}

void MechanismUI::SetCraftingCategory(CraftingCategory* category) {
  currentCategory = category;
  currentBlueprint = mechanismBlueprint;
  // The layout has to be read first, because handBackStrays judges the items by it and placeSlots
  // counts its parts.
  readLayoutOf(mechanismBlueprint);
  handBackStrays();
  placeSlots();
  showTitle();

  const bool waitsForPier = step().waitsForPier();
  setShown(blueprintCraftButton, !waitsForPier);
  setShown(needLVL, waitsForPier);
  if (needLVLText) needLVLText->setParameter("level", std::to_string(level));

  const bool hasTips = TipsPartsController::Instance && TipsPartsController::Instance->CheckExistsTips(uniqueName);
  setShown(TipsPartsFindButton, hasTips);
  setShown(TipsPartsFindStoreButton, hasTips && Store::sells());
}

// What an older recipe had asked for in a slot is the survivor's again.
void MechanismUI::handBackStrays() {
  for (const auto& item : mainItemsCollection->AllItems()) {
    const CurrentBlueprintItems* part = wantedIn(item->index);
    // An item goes back if its slot wants another part, or none at all.
    if (!part || part->ID != item->ID()) InventoryManager::AddItemAndRemove(item);
  }
}

void MechanismUI::placeSlots() {
  const size_t parts = currentBlueprintItems.size();
  // Takes the first arrangement with room for all parts. With lists of 6 and 8 places, 6 parts use
  // the first and 7 the second; more fall to posItems.
  const auto& places = parts <= posItems6.size() ? posItems6 : parts <= posItems8.size() ? posItems8 : posItems;
  for (uint32_t slot = 0; slot < mainItemsCollection->collectionSize(); ++slot) {
    auto* widget = widgetOf(*mainItemsCollection, slot);
    if (!widget) continue;
    widget->object().setActive(slot < parts);
    Rectangle& place = needRectangle(widget->object());
    place.setAnchor({0, 1});
    // A slot beyond the end of the list keeps the offset it had.
    if (slot < places.size()) place.setOffset(places[slot]);
  }
}

void MechanismUI::showTitle() {
  const bool makesSomething = mechanismBlueprint && !mechanismBlueprint->resultItems.empty();
  const Item* result = makesSomething ? mechanismBlueprint->resultItems.front().item.get() : nullptr;
  const std::string title = step().titleTerm();
  // The step's own title goes first, and the name of the blueprint's first result stands in only
  // when that is empty. The icon follows the same rule.
  showTerm(mechanismTitle, title.empty() && result ? result->nameKeyLocalize() : title);
  if (mechanismIcon) mechanismIcon->setSprite(icon.empty() && result ? result->icon() : icon);
}

uint32_t MechanismUI::builtIn(uint32_t slot) const {
  const Item* item = mainItemsCollection->itemAt(slot);
  const CurrentBlueprintItems* part = wantedIn(slot);
  // A wrong item counts as nothing built in, so it can neither complete a slot nor have its stack
  // limit changed.
  return item && part && item->ID() == part->ID ? item->currentStackSize : 0;
}

void MechanismUI::RepaintLayout() {
  for (uint32_t slot = 0; slot < mainItemsCollection->collectionSize(); ++slot) {
    if (const CurrentBlueprintItems* part = wantedIn(slot)) repaintSlot(slot, *part);
  }
  if (blueprintCraftButton) blueprintCraftButton->setInteractive(CanCraft());
}

void MechanismUI::repaintSlot(uint32_t slot, const CurrentBlueprintItems& part) {
  // A slot holds all that the repair needs of a part, however little a bag would stack of it.
  if (builtIn(slot) > 0) mainItemsCollection->itemAt(slot)->maxStackSize = static_cast<uint32_t>(part.amount);
  auto* widget = widgetOf(*mainItemsCollection, slot);
  if (!widget) return;
  // With 4 wanted, 3 built in leave the pictures at opacity 0.6 and the number in the colour for
  // missing parts; the fourth makes them opaque.
  const bool isComplete = builtIn(slot) >= static_cast<uint32_t>(part.amount);
  widget->amountInfo = std::to_string(part.amount);
  widget->Repaint();
  for (Image* picture : {widget->icon.get(), widget->iconInfo.get()}) {
    if (!picture) continue;
    picture->setSprite(part.icon);
    picture->setColour(picture->colour().withAlpha(isComplete ? 1 : kOpacityOfAMissingPart));
  }
  if (widget->amountText) widget->amountText->setColour(isComplete ? itemsAvailableColor : itemsNotAvailableColor);
}

bool MechanismUI::CanCraft() const {
  // A step that waits for the pier cannot be finished even with all its parts in place.
  return mechanismBlueprint && !step().waitsForPier() &&
         mainItemsCollection->CanRemoveItems(mechanismBlueprint->requiredItems);
}

void MechanismUI::OnCraftButtonClicked() {
  // Asked again at the click, so that parts are only removed when the whole list can be paid.
  if (!CanCraft()) return;
  for (const auto& [part, amount] : mechanismBlueprint->requiredItems)
    mainItemsCollection->RemoveItem(part->ID(), amount);
  if (currentCategory) InventoryManager::PlaySound(currentCategory->successAudioClip);
  // Raised while the window is still open and before it hides, since the triggers compare its
  // uniqueName with their own.
  EventManager::TriggerEvent(kFinished);
  if (window()) window()->Hide();
}

void MechanismUI::OnFillButtonClicked() {
  for (Collection* place : placesAtHand()) {
    for (const auto& item : place->AllItems()) {
      // Items that are not wanted are refused by SendTapped and passed over. Repainting after each
      // success raises the slot's stack limit, which a further stack of the same part may need.
      if (item && SendTapped(*item)) RepaintLayout();
    }
  }
}

std::string MechanismUI::CheckTipsWithout() const {
  std::string without;
  for (const auto& item : mainItemsCollection->AllItems()) {
    // The suffix depends on a part that already lies in the window. There is room for one: if both
    // parts are there, the one in the later slot decides.
    if (item->Is(ItemName::Resources_SteelDogAnchor)) without = " WithoutBrackets";
    if (item->Is(ItemName::Resources_BoatEngine)) without = " WithoutMotor";
  }
  return without;
}

std::string MechanismUI::tipsName() const {
  // Plain ATV steps share one set of tips under "ATV", while upgrades and other mechanisms use
  // their full name. With the engine built in, a plain step asks for "ATV WithoutMotor".
  const bool isPlainATV = uniqueName.starts_with("ATV") && !step().is(RepairStep::Of::ATVUpgrade);
  return (isPlainATV ? "ATV" : uniqueName) + CheckTipsWithout();
}

void MechanismUI::OnTipsPartsFindButtonClicked() {
  if (!TipsPartsController::Instance) return;
  std::vector<CurrentFindPart> parts;
  for (const auto& [slot, part] : currentBlueprintItems) {
    // Each entry carries both the amount wanted and the amount built in, so the popup can tell
    // what is still to be found.
    parts.push_back({part.ID, part.amount, builtIn(static_cast<uint32_t>(slot)), part.icon});
  }
  TipsPartsController::Instance->ShowTipsPopup(tipsName(), parts);
}

void MechanismUI::OnTipsPartsFindStoreButtonClicked() {
  if (TipsPartsController::Instance) TipsPartsController::Instance->ShowTipsStorePopup(tipsName());
}

// Whoever has seen what the bridge needs is sent for its brackets.
void MechanismUI::OnWindowHidden() {
  HandInWindow::OnWindowHidden();
  // A quest that the player already has is not given again, however often he closes the window.
  if (!step().is(RepairStep::Of::Bridge) || playerQuest(QuestIds::kSteelBrackets)) return;
  giveQuest(QuestRuntime::findQuest(QuestIds::kSteelBrackets));
  // The quest is looked up anew, so the flag is set only if giving it has worked.
  if (playerQuest(QuestIds::kSteelBrackets)) Stored::kSteelBracketsRepaired.set(true);
}

}  // namespace Corvane::Inventory
