/*
 * Turns a call of ShowWindow() on a trading partner into an open window. The barter triggers build
 * a Barter and pass it to TraderUI through offer(); the two for the grid choose a recipe and let
 * gridFor() lay it out in TraderUIC. Where there is nothing to trade, the wandering trader's
 * triggers alert the player, while the quest ones just open nothing.
 */
#include "game/npcs/exchanges/trader_triggers.h"

#include "engine/core/log.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/npcs/exchanges/barter.h"
#include "game/npcs/exchanges/trader_ui.h"
#include "game/npcs/exchanges/trader_ui_c.h"

REGISTER(Corvane::Inventory::BarterTrigger)
REGISTER(Corvane::Inventory::TraderTrigger)
REGISTER(Corvane::Inventory::QuestTrigger)
REGISTER(Corvane::Inventory::TraderTriggerC)
REGISTER(Corvane::Inventory::QuestTriggerC)

namespace Corvane::Inventory {

namespace {

constexpr const char* kNoTrade = "<Trader>Trader_NoTrade";

// None where there is no such window, or the recipe has no pattern to lay out.
TraderUIC* gridFor(BarterPartner partner, CraftingBlueprint* blueprint) {
  TraderUIC* grid = TraderUIC::Instance;
  if (!grid) logWarning("Trader trigger in scene, but no trader window found");
  // askFor() comes last because it already hides the window and changes its layout.
  return grid && blueprint && grid->askFor(partner, *blueprint) ? grid : nullptr;
}

}  // namespace

void BarterTrigger::offer(const Barter& barter) {
  TraderUI* traderUI = find<TraderUI>("Trader");
  if (!traderUI) return;
  // Hiding the window empties its barter, so the new one must be set afterwards.
  Framework::General::UI::windowOf(*traderUI)->Hide();
  traderUI->barter = barter;
  open(*traderUI);
}

void TraderTrigger::ShowWindow() {
  const auto barter = Barter::ofWanderingTrader();
  barter ? offer(*barter) : alertPlayer(kNoTrade);
}

void QuestTrigger::ShowWindow(int itemID, int amount) {
  const auto partner = parseEnum<BarterPartner>(uniqueName);
  if (partner == BarterPartner::Larson) return offer(Barter::ofLarson(itemID));
  // The amount is raised to at least 1 before the cast, as −1 would turn into 4294967295.
  if (partner == BarterPartner::BattlePassVillage)
    return offer(Barter::ofVillageChief(itemID, static_cast<uint32_t>(std::max(amount, 1))));
  if (const auto barter = Barter::ofAdventurer(itemID)) offer(*barter);
}

void TraderTriggerC::ShowWindow() {
  const TraderUIC* grid = gridFor(BarterPartner::Trader, offerOfWanderingTrader(AfterOffer::Rests));
  grid ? open(*grid) : alertPlayer(kNoTrade);
}

void QuestTriggerC::ShowWindow(int blueprintID) {
  CraftingBlueprint* recipe = blueprintNumbered(BlueprintCategory::Quest, blueprintID);
  if (const TraderUIC* grid = gridFor(BarterPartner::Quest, recipe)) open(*grid);
}

}  // namespace Corvane::Inventory
