/*
 * Values what the survivor lays into the share window, pays him credits for it and tells the
 * raider event manager whether he shared. Each stack is valued by its kind, the values add up to
 * coins, and the coins decide both the level and the reward. The window's text, its button and the
 * payment use the same calculations, so what is shown is what is paid. The things have to stay in
 * the window until the payment has been reported.
 */
#include "game/events/raider_event/raider_share_loot_ui.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/maths/rounding.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/npcs/purse.h"
#include "game/services/game_analitics_manager.h"

REGISTER(Corvane::Inventory::RaiderShareLootUI)
REGISTER(Corvane::Inventory::RaiderShareTrigger)

namespace Corvane::Inventory {

namespace {

using RaiderEventSystem::RaiderEventManager;

// The part of a thing's worth that they count.
constexpr std::pair<ItemNameCategory, float> kLikings[] = {
    {ItemNameCategory::Trash, 0}, {ItemNameCategory::Heal, 0.2f},        {ItemNameCategory::Resources, 0.6f},
    {ItemNameCategory::Food, 1},  {ItemNameCategory::CollectiveFood, 1}, {ItemNameCategory::CookedFood, 1}};
constexpr float kLikingOfTheRest = 0.7f;

bool isShareDue() {
  return RaiderEventManager::Instance && RaiderEventManager::Instance->isShareDue();
}

}  // namespace

void RaiderShareLootUI::onCreate() {
  Instance = this;
  ShareWindow::onCreate();
}

// The first entry of `kLikings` that fits decides, so their order matters for an item of several
// kinds. Each stack is rounded down by itself: a healing one worth 9 gives 1.8 and counts as 1.
int RaiderShareLootUI::Evaluation(const InventoryItemBase& stack) {
  const auto* liking = std::ranges::find_if(kLikings, [&](const auto& kind) { return stack.IsOf(kind.first); });
  return roundedDown((liking == std::end(kLikings) ? kLikingOfTheRest : liking->second) * worthOf(stack));
}

int RaiderShareLootUI::TotalSumExchange() const {
  int sum = 0;
  for (const InventoryItemBase* item : AllItems()) sum += Evaluation(*item);
  return sum;
}

int RaiderShareLootUI::GetLevelState(int coins) {
  return coins > 0 ? levelOf(static_cast<float>(coins)) : -1;
}

// With the default numbers, and a level of at least 1, 7 coins give 270 + 37 = 307, as 37.5 is
// rounded down; from 20 coins on the limit of 470 holds.
int RaiderShareLootUI::creditsFor(int coins) const {
  if (GetLevelState(coins) < 1) return 0;
  return std::min(maxReward, minReward + roundedDown(koef * static_cast<float>(coins - rewardStartCoinsValue)));
}

void RaiderShareLootUI::RepaintLayout() {
  const RaiderEventManager* deal = RaiderEventManager::Instance;
  if (!deal) return;
  const std::string terms = "Raiders/" + textOf(deal->GetAllyFaction());
  const int coins = TotalSumExchange(), level = GetLevelState(coins);
  raiderFactionIcon->setSprite(deal->GetAllyFactionIcon());
  raiderFactionName->setTerm(terms + "/Name");
  description->setTerm(level < 0 ? terms + "/ShareTime" : terms + "/Share/" + toText(level));
  creditsIncrease->setText("+" + toText(creditsFor(coins)));
  shareButton->setInteractive(level > 0);
}

void RaiderShareLootUI::ShareButtonCliked() {
  const int coins = TotalSumExchange(), credits = creditsFor(coins);
  // Asked again at the click, since the deal may have moved on while the window was open. Positive
  // credits also imply a level of at least 1.
  if (credits > 0 && isShareDue()) {
    logInfo("### Передаем уровень {0}!", GetLevelState(coins));
    Purse::receive(TypeShopCurrency::Credits, credits);
    Analytics(credits, coins);
    // Only after the analytics, which still read the stacks; the level below comes from the coins
    // counted before.
    RemoveItemsFromCollection();
    RaiderEventManager::Instance->Raiders_ShareWith(GetLevelState(coins));
  }
  close();
}

void RaiderShareLootUI::NotShareButtonCliked() {
  if (isShareDue()) RaiderEventManager::Instance->Raiders_DoNotShareWith();
  close();
}

// Each stack is told with its part of the credits, and the last one with what is left of them.
void RaiderShareLootUI::Analytics(int rewardSum, int totalCoins) const {
  if (!GameAnaliticsManager::Instance) return;
  GameAnaliticsManager::count(GameAnaliticsManager::credit_earned, rewardSum);
  int creditsLeft = rewardSum, coinsLeft = totalCoins;
  for (const InventoryItemBase* item : AllItems()) {
    const int coins = Evaluation(*item);
    if (coins < 1) continue;
    coinsLeft -= coins;
    // Division rounds down, so the stack that brings `coinsLeft` to 0 takes the remainder: 307
    // credits for stacks of 3, 3 and 1 coins become 131, 131 and 45. This needs `totalCoins` to be
    // the sum of the same evaluations.
    const int credits = coinsLeft == 0 ? creditsLeft : coins * rewardSum / totalCoins;
    creditsLeft -= credits;
    GameAnaliticsManager::Instance->ChangeItemsForCaps(item->name(), static_cast<int>(item->currentStackSize),
                                                       "Credits", credits);
  }
}

void RaiderShareTrigger::ShowWindow() {
  const RaiderShareLootUI* raiderUI = find<RaiderShareLootUI>("RaiderShareLoot");
  if (raiderUI && isShareDue()) open(*raiderUI);
}

}  // namespace Corvane::Inventory
