/*
 * Lets the survivor lay the wanted things into a grid, slot by slot, and trades them for one fixed
 * payment. askFor() must succeed before the window opens, since it sets the partner and the recipe
 * that the later steps read. RepaintLayout() then compares every slot with the recipe, and trade()
 * takes the goods, started either by the button or through QuestFinished().
 */
#include "game/npcs/exchanges/trader_ui_c.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/slots/item_collection_slot_trader.h"
#include "game/quests/radio/quest_old.h"
#include "game/quests/windows/wanted_items.h"

REGISTER(Corvane::Inventory::TraderUIC)

namespace Corvane::Inventory {

namespace {

constexpr float kOpacityOfWhatIsMissing = 0.5f;

}  // namespace

void TraderUIC::onCreate() {
  Instance = this;
  HandInWindow::onCreate();
}

void TraderUIC::onStart() {
  // Without a reward widget the window neither listens here nor paints in RepaintLayout().
  if (reward) changesOf(*mainItemsCollection).add(this, &TraderUIC::RepaintLayout);
}

bool TraderUIC::askFor(BarterPartner who, CraftingBlueprint& blueprint) {
  window()->Hide();
  partner_ = who;
  currentBlueprint = &blueprint;
  readLayoutOf(&blueprint);
  // Fails for a recipe without a pattern and for one larger than the grid: 10 entries do not fit
  // into 9 slots.
  return !currentBlueprintItems.empty() && currentBlueprintItems.size() <= mainItemsCollection->collectionSize();
}

// What is paid depends on the partner alone, not on the recipe.
TraderUIC::Item& TraderUIC::payment() const {
  const bool isTask = partner_ == BarterPartner::Quest;
  return *ItemManager::database()->item(isTask ? ItemName::Food_CookedMeat : ItemName::Clothes_AssaultPants);
}

void TraderUIC::RepaintLayout() {
  if (!reward) return;
  const bool isTask = partner_ == BarterPartner::Quest;
  iconTrader->setSprite(isTask ? "Face_Adventurer" : "Face_Trader");
  nameTrader->setTerm(isTask ? "Trader/RadioAdventurer_Name" : "Trader/Trader_Name");
  for (uint32_t slot = 0; slot < mainItemsCollection->collectionSize(); ++slot) repaintSlot(slot);
  showItemCard(*reward, payment(), "1");
  blueprintCraftButton->setInteractive(CanTrade());
}

void TraderUIC::repaintSlot(uint32_t slot) {
  auto& widget = dynamic_cast<ItemCollectionSlotTrader&>(mainItemsCollection->Item(slot));
  const CurrentBlueprintItems* wanted = wantedIn(slot);
  // Slots the recipe leaves empty are switched off; the rest of the method reads wanted and needs
  // it to be there.
  widget.object().setActive(wanted);
  if (!wanted) return;

  // std::cmp_greater_equal compares by value even if one side is signed. A stack of 3 where 5 are
  // wanted is not complete, so the icon stays half faint.
  const bool isComplete = widget.item() && std::cmp_greater_equal(widget.item()->currentStackSize, wanted->amount);
  widget.amountInfo = toText(wanted->amount);
  widget.Repaint();
  widget.iconInfo->setSprite(wanted->icon);
  widget.iconInfo->setAlpha(isComplete ? 1 : kOpacityOfWhatIsMissing);
  widget.amountText->setColour(isComplete ? itemsAvailableColor : itemsNotAvailableColor);
}

bool TraderUIC::CanTrade() const {
  return currentBlueprint && mainItemsCollection->CanRemoveItems(currentBlueprint->requiredItems);
}

// What lies in the grid goes only when the payment has found room.
bool TraderUIC::trade() {
  // The order matters: AddItem() already hands over the payment, so it may run only once the goods
  // are known to be there.
  if (!CanTrade() || !InventoryManager::AddItem(&payment())) return false;
  for (const auto& [kind, amount] : currentBlueprint->requiredItems)
    mainItemsCollection->RemoveItem(kind->ID(), amount);
  playSound("sounds/craft");
  SavedGame::askForSave();
  if (partner_ == BarterPartner::Quest && QuestOld::Instance) QuestOld::Instance->QuestFinish();
  return true;
}

// Only the button's way saves the trader and hides the window; QuestFinished() does neither
// itself.
void TraderUIC::OnCraftButtonClicked() {
  if (!trade()) return;
  GameManager::Instance->SaveTrader(textOf(partner_), 0);
  window()->Hide();
}

void TraderUIC::QuestFinished() {
  if (partner_ == BarterPartner::Quest) trade();
}

}  // namespace Corvane::Inventory
