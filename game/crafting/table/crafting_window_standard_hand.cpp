/*
 * Handles learning a blueprint and crafting it by hand. The button handler checks the choice and
 * passes the click on to the base class; the functions that take a CraftInfo check the needs and
 * the room, charge for a piece and hand it over. The amount field is shared with price(), so a
 * change to it must be followed by a refresh of the details.
 */
#include "engine/text/numbers.h"
#include "game/building/stock.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/crafting/table/products.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/player_deeds.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/hud/status.h"

// Learning blueprints, and making things by hand, piece by piece.

namespace Corvane::Inventory {

namespace {

// The first of some tools comes with a word on what it is for.
constexpr std::pair<int, const char*> kFirstUseHints[] = {{20, "EventShowMessage/AcquireStone_Tutorial"},
                                                          {3, "EventShowMessage/CutDownTree_Tutorial"}};

}  // namespace

void CraftingWindowStandard::OnLearnButtonClicked() {
  if (currentBlueprint && learn(*currentBlueprint)) {
    playSound("sounds/learn");
    Repaint();
  } else {
    // Shown when nothing is chosen as well as when learning is refused; the tap is counted in
    // either case.
    InventoryManager::langDatabase().craftingDontLearnBlueprint.Show({});
  }
  PlayerDeeds::TappedLearn();
}

// Asks for the needs of a single piece; CanRemoveRequiredItems() looks at the whole order.
bool CraftingWindowStandard::CanCraft() const {
  return currentBlueprint && !whyNotByHand(*currentBlueprint) && !waitsForFirstAxe(*currentBlueprint) &&
         Stock::forCrafting().has(currentBlueprint->requiredItems);
}

void CraftingWindowStandard::OnCraftButtonClicked() {
  // A running order skips the check, because the same button then cancels it, even if the stock is
  // used up by now.
  if (!progressContainer()->isCrafting() && !CanCraft()) return;
  ValidateCraftInputFieldAmount();
  CraftingWindowStandardUI::OnCraftButtonClicked();
  UpdateItemDetails();
}

void CraftingWindowStandard::ChangeAmount(int by) {
  if (!blueprintCraftAmountInput) return;
  // Clamped before the step, so a field reading 0 goes to 2 on plus one. The sum can still leave
  // the range, as 1 minus 1 does, so validation follows.
  blueprintCraftAmountInput->setText(toText(clamp(GetCraftInputFieldAmount(), 1, kMostAtOnce) + by));
  ValidateCraftInputFieldAmount();
  UpdateItemDetails();
}

bool CraftingWindowStandard::CanRemoveRequiredItems(CraftInfo& craftInfo) {
  return Stock::forCrafting().has(craftInfo.blueprint->requiredItems, static_cast<uint32_t>(craftInfo.craftAmount));
}

bool CraftingWindowStandard::CanAddItemsRewardItems(CraftInfo& craftInfo) {
  return hasRoomFor(craftInfo.blueprint->resultItems, craftInfo.blueprint->requiredItems);
}

void CraftingWindowStandard::RemoveRequiredCraftItemsAndCurrency(CraftInfo& craftInfo) {
  craftInfo.removedCraftItems = true;
  // Charges for one piece, although the check above covers craftAmount of them: an order of 5
  // needing 2 each is checked for 10 and charged 2 here.
  Stock::forCrafting().take(craftInfo.blueprint->requiredItems);
  InventoryManager::RemoveCurrency(craftInfo.blueprint->craftingCost, scansBank());
}

void CraftingWindowStandard::GiveCraftReward(CraftInfo& craftInfo) {
  const Blueprint& blueprint = *craftInfo.blueprint;
  const Item& product = productOf(blueprint);
  // Read before the handover, since the product may be the very axe that changes the answer. The
  // grid is then redrawn, as its dimming depends on it.
  const bool wasBeforeFirstAxe = !CanCraftAfterStoneAx();
  handOver(blueprint.resultItems);
  announceCraft(*this, product);
  showFirstUseHint(blueprint);
  // The field counts down only if the player is still looking at the blueprint being made. An
  // amount of 3 becomes 2, and the last piece leaves 1.
  if (blueprintCraftAmountInput && &blueprint == currentBlueprint) {
    blueprintCraftAmountInput->setTextSilently(toText(std::max(craftInfo.craftAmount - 1, 1)));
  }
  if (wasBeforeFirstAxe) Repaint();
  if (GameAnaliticsManager::Instance) {
    GameAnaliticsManager::Instance->CraftButtonTap(product.categoryName(), product.name(), "Ok");
  }
}

void CraftingWindowStandard::showFirstUseHint(const Blueprint& blueprint) {
  for (const auto& [id, term] : kFirstUseHints) {
    // Each hint has a stored flag under its own key, such as Inventory_HintCraft_20, so it is
    // given once.
    const std::string key = "Inventory_HintCraft_" + toText(id);
    if (id != blueprint._ID || PlayerPrefsExtend::GetInt(key) != 0) continue;
    PlayerPrefsExtend::SetInt(key, 1);
    if (Status::Instance) Status::Instance->AddQuestMessage(localisation().textOr(term, ""));
  }
}

}  // namespace Corvane::Inventory
