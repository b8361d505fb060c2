/*
 * Shows one barter and carries it out. A trigger sets barter and opens the window; OnWindowShown()
 * then starts listening to the bags and paints partner and goods, and a change in a bag paints the
 * goods again. Trade() hands the work to Barter and afterwards decides what the counter shows
 * next. Hiding the window ends the listening and drops the barter, so it has to be set anew before
 * every opening.
 */
#include "game/npcs/exchanges/trader_ui.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/share_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/quests/belongings.h"
#include "game/quests/windows/wanted_items.h"

REGISTER(Corvane::Inventory::TraderUI)

namespace Corvane::Inventory {

namespace {

struct PartnerProfile {
  const char* face;
  const char* name;
  const char* greetings;  // their terms end with 1, 2, …
  int greetingCount;
};

// A partner not named in a case falls to the village, where the scene decides between two faces.
// greetingCount must match the number of terms, as showPartner() draws from 1 up to it.
PartnerProfile profileOf(BarterPartner partner) {
  constexpr const char* kVillageGreetings = "BattlePass/BattlePassVillage/Exchange_Window/Msg_";
  switch (partner) {
    case BarterPartner::Trader:
      return {"Face_Trader", "Trader/Trader_Name", "Trader/Trader/Msg_", 4};
    case BarterPartner::Quest:
      return {"Face_Jill", "Trader/Adventurer_Name", "Trader/Adventurer/Msg_", 3};
    case BarterPartner::Larson:
      return {"Face_Larson", "Larson/Trader_Name", "Larson/Exchange_Window/Msg_", 3};
    default:
      if (GameManager::GetActiveSceneName() == SceneName::BattlepassChristmas)
        return {"Anna_Markus_icon", "NPCs/AnnaMarkusNameColor", kVillageGreetings, 3};
      return {"Keala_icon", "NPCs/VillageChiefNameColor", kVillageGreetings, 3};
  }
}

}  // namespace

void TraderUI::onStart() {
  UIWindow& window = *Framework::General::UI::windowOf(*this);
  window.OnShow.add(this, &TraderUI::OnWindowShown);
  window.OnHide.add(this, &TraderUI::OnWindowHidden);
}

void TraderUI::OnWindowShown() {
  // Added at each showing and removed at each hiding, so that a hidden window does not repaint on
  // bag changes.
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections())
    changesOf(*bag).add(this, &TraderUI::RepaintLayout);
  showPartner();
  RepaintLayout();
}

void TraderUI::OnWindowHidden() {
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) changesOf(*bag).remove(this);
  barter = {};
}

void TraderUI::showPartner() {
  const PartnerProfile profile = profileOf(barter.partner);
  iconTrader->setSprite(profile.face);
  nameTrader->setTerm(profile.name);

  const ShareManager* shares = ShareManager::Instance;
  const bool countsForShare = barter.partner == BarterPartner::Quest && shares && shares->CurrentShare() != 0;
  // A running share replaces the adventurer's usual greeting. Otherwise the number drawn ends the
  // term: 3 for the wandering trader gives "Trader/Trader/Msg_3".
  messageText->setTerm(countsForShare ? "Trader/Adventurer/Msg_Share"
                                      : profile.greetings + toText(dice().whole(1, profile.greetingCount)));
}

void TraderUI::RepaintLayout() {
  // The cards are built anew each time, so the old ones must go first or they would pile up.
  clearChildren(*container);
  for (const auto& [kind, amount] : barter.gives) {
    const uint32_t held = countAtHand(*kind);
    showItemCard(instantiate(*itemSlotPrefab, container), *kind, heldOfNeeded(held, amount));
  }

  clearChildren(*rewardItemsContainer);
  if (barter.gets.item)
    showItemCard(instantiate(*itemSlotPrefab, rewardItemsContainer), *barter.gets.item, toText(barter.gets.amount));
  setShown(rewardSide, barter.partner != BarterPartner::BattlePassVillage);
  tradeButton->setInteractive(barter.CanTrade());
}

void TraderUI::Trade() {
  // The quests hear of it, and may close this window meanwhile.
  const Barter made = barter;
  if (!made.Trade(*this)) return;
  // A barter that brings no money plays a sound instead of showing coins received.
  const auto money = made.money();
  money ? Purse::showReceiving(*money, rewardItemsContainer->position()) : playSound("sounds/craft");

  // The adventurer has nothing more to say, the wandering trader has his next offer, the others an empty counter.
  if (made.partner == BarterPartner::Quest) return Framework::General::UI::windowOf(*this)->Hide();
  barter = {made.partner, {}, {}};
  // If the wandering trader has no further offer, the empty barter from the line before stays.
  if (made.partner == BarterPartner::Trader) barter = Barter::ofWanderingTrader().value_or(barter);
  RepaintLayout();
}

}  // namespace Corvane::Inventory
