/*
 * Sells goods for reputation. Opening fills the shelf from the game's stock, which is generated
 * when empty. Each repaint works out prices, sum and remainder from the current selection, and the
 * purchase tests the whole sum once before it hands over item by item.
 */
#include "game/npcs/shops/reputation_ui.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/services/game_analitics_manager.h"

REGISTER(Corvane::Inventory::ReputationUI)
REGISTER(Corvane::Inventory::ReputationTrigger)

namespace Corvane::Inventory {

namespace {

int reputationFor(const InventoryItemBase& item) {
  // The price covers the whole stack: 4 pieces at 15 cost 60.
  return item.ReputationCoins() * static_cast<int>(item.currentStackSize);
}

std::string reputationText(int amount) {
  return toText(amount) + " R";
}

}  // namespace

void ReputationUI::OnWindowShown() {
  GameManager& game = *GameManager::Instance;
  if (game.reputationShop.empty()) game.GenarateReputationShop();
  clearCounter();
  for (const auto& [cell, id] : game.reputationShop) putOnShelf(id, cell);
  RepaintLayout();
}

int ReputationUI::total() const {
  int sum = 0;
  for (const auto& item : selectedItemsCollection->AllItems()) sum += reputationFor(*item);
  return sum;
}

bool ReputationUI::canPay() const {
  // An empty selection sums to 0 and can't be exchanged.
  return total() > 0 && GameManager::Instance->Reputation() >= total();
}

void ReputationUI::RepaintLayout() {
  showPrices([](const InventoryItemBase& item) { return reputationText(reputationFor(item)); });
  exchangeButton->setInteractive(canPay());

  const int owned = GameManager::Instance->Reputation(), left = owned - total();
  reputation->setText(reputationText(owned));
  sumItems->setText(reputationText(total()));
  // The remainder only appears once something is chosen. With 100 owned and 130 chosen it reads
  // (-30 R), in the warning colour.
  reputationOst->setText(total() > 0 ? "(" + reputationText(left) + ")" : "");
  reputationOst->setColour(left < 0 ? itemsNotAvailableColor : itemsAvailableColor);
}

void ReputationUI::OnExchangeButtonClicked() {
  if (!canPay()) return;
  GameManager& game = *GameManager::Instance;
  for (const auto& item : selectedItemsCollection->AllItems()) {
    // Noted before the handover, which may change the stack that the price is reckoned from.
    const int price = reputationFor(*item), id = static_cast<int>(item->ID());
    // What can't be handed over is skipped without charge, and the rest is still tried. The
    // reputation can't run short on the way, because canPay has covered the full sum.
    if (!handOver(*item)) continue;
    game.SetReputation(game.Reputation() - price);
    game.RemoveItemReputationShop(id);
    GameAnaliticsManager::count(GameAnaliticsManager::reputation_spent, price);
    playSound("sounds/pickup");
  }
  // One request after the loop serves all the items.
  SavedGame::askForSave();
  RepaintLayout();
}

void ReputationTrigger::ShowWindow() {
  // Without such a shop in reach of find, nothing happens.
  if (const ReputationUI* reputationShop = find<ReputationUI>("ReputationShop")) open(*reputationShop);
}

}  // namespace Corvane::Inventory
