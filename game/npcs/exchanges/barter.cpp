/*
 * Builds and carries out exchanges of things for things or money. The static functions fill a
 * Barter with what one partner asks and pays, and Trade then checks it, swaps the goods through
 * changeHands and tells the partner's side about it. What an errand pays depends on the place
 * named in the giver's current quest. Trade reads the errands' ids before the swap and acts on
 * them after it, and that order has to stay.
 */
#include "game/npcs/exchanges/barter.h"

#include "engine/localisation/localisation.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/share_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/windows/lang_database.h"
#include "game/locations/global_settings_locations.h"
#include "game/quests/belongings.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/services/game_analitics_manager.h"
#include "quest_runtime/messages.h"
#include "quest_runtime/quest.h"

namespace Corvane::Inventory {

namespace {

constexpr const char* kWanderer = "Trader";
constexpr int kOfferIsDue = 1, kOfferStands = 2;

// By the place where the thing lies; none without an errand that names a place.
std::optional<int> payOfErrand(const TraderQuestsGiverBaseController* giver, int SettingLocation::*pay) {
  const QuestRuntime::Quest* errand = giver ? giver->GetCurrentTraderQuest() : nullptr;
  const std::string place = errand ? errand->tag("location") : "";
  // Without a place the caller uses its own amount. A place that is named but has no setting pays
  // the default of SettingLocation instead.
  if (place.empty()) return std::nullopt;
  const auto* setting = GlobalSettingsLocations::settingOf(parseEnum<SceneName>(place).value_or(SceneName::_Unknow));
  return setting ? setting->*pay : SettingLocation().*pay;
}

// The thing was for that one, and ends no other.
std::string errandOf(const TraderQuestsGiverBaseController* giver) {
  const QuestRuntime::Quest* errand = giver ? giver->GetCurrentTraderQuest() : nullptr;
  return errand ? errand->id : "";
}

ItemAmountRow rowOf(ItemName item, int amount) {
  return {ItemManager::database()->item(item), static_cast<uint32_t>(amount)};
}

// Nothing for an unknown item.
std::vector<ItemAmountRow> askingFor(int itemID, uint32_t amount) {
  InventoryItemBase* kind = ItemManager::database()->item(int64_t{itemID});
  return kind ? std::vector{ItemAmountRow{kind, amount}} : std::vector<ItemAmountRow>();
}

// The last errand of some shares puts their goods on the adventurer's shelf.
void countForShare() {
  ShareManager* shares = ShareManager::Instance;
  // Share 0 means that none is running, so nothing is counted.
  if (!shares || shares->CurrentShare() == 0) return;
  shares->SetCountQuest(shares->CountQuest() + 1);
  const bool bringsGoods = shares->CurrentShare() == 2 || shares->CurrentShare() == 3;
  // Tested for equality, so the shelf is filled by the errand that reaches SHARE_TASK and not
  // again by those that go beyond it.
  if (bringsGoods && shares->CountQuest() == shares->SHARE_TASK)
    GameManager::Instance->GenarateTheShop(GameManager::Instance->capShop, TypeShop::CapShop);
}

}  // namespace

CraftingBlueprint* blueprintNumbered(BlueprintCategory category, int id) {
  const auto all = InventoryManager::GetBlueprints(category);
  const auto found = std::ranges::find(all, id, &CraftingBlueprint::_ID);
  return found == all.end() ? nullptr : *found;
}

CraftingBlueprint* offerOfWanderingTrader(AfterOffer after) {
  GameManager& game = *GameManager::Instance;
  const int state = game.GetTrader(kWanderer);
  if (state != kOfferIsDue && state != kOfferStands) return nullptr;
  // Looked up afresh on each call, because GenerateTrader may change traderBlueprintID.
  const auto offer = [&game] { return blueprintNumbered(BlueprintCategory::Trader, game.traderBlueprintID); };
  // An offer that is due is drawn in either mode. One that stands but whose blueprint can't be
  // found is replaced only for HasNext; for Rests the result is null.
  if (state == kOfferIsDue || (!offer() && after == AfterOffer::HasNext)) game.GenerateTrader(kWanderer);
  return offer();
}

void tellThatBagIsFull(const InventoryItemBase& forWhat) {
  InventoryManager::langDatabase().collectionFull.Show(
      {forWhat.nameLocalize(), forWhat.description(),
       localisation().textOr("Inventory/IsFull_Inventories", "Inventories")});
}

std::optional<Barter> Barter::ofWanderingTrader() {
  const CraftingBlueprint* offer = offerOfWanderingTrader(AfterOffer::HasNext);
  if (!offer) return std::nullopt;
  return Barter{BarterPartner::Trader, offer->requiredItems, rowOf(ItemName::Resources_GoldBar, 1)};
}

std::optional<Barter> Barter::ofAdventurer(int itemID) {
  // cmp_equal compares by value across signed and unsigned types, so a negative itemID can't match
  // a large unsigned ID.
  const auto isAskedFor = [itemID](const ItemAmountRow& row) { return std::cmp_equal(row.item->ID(), itemID); };
  for (const CraftingBlueprint* recipe : InventoryManager::GetBlueprints(BlueprintCategory::Quest)) {
    // A recipe without a result has nothing to pay with and is passed over; the first that fits
    // wins.
    if (recipe->resultItems.empty() || std::ranges::none_of(recipe->requiredItems, isAskedFor)) continue;
    ItemAmountRow pay = recipe->resultItems.front();
    pay.amount =
        pay.item->Is(ItemName::Resources_Cap) ? static_cast<uint32_t>(CalculateCap(static_cast<int>(pay.amount))) : 1;
    return Barter{BarterPartner::Quest, recipe->requiredItems, pay};
  }
  return std::nullopt;
}

Barter Barter::ofLarson(int itemID) {
  Barter barter{BarterPartner::Larson, askingFor(itemID, 1), {}};
  // For an unknown item both sides stay empty, and CanTrade then refuses.
  if (!barter.gives.empty()) barter.gets = rowOf(ItemName::Resources_Credit, CalculateCredit());
  return barter;
}

Barter Barter::ofVillageChief(int itemID, uint32_t amount) {
  // Nothing is given in return here; the delivery is only reported, in Trade.
  return {BarterPartner::BattlePassVillage, askingFor(itemID, amount), {}};
}

int Barter::CalculateCap(int withoutErrand) {
  return payOfErrand(AdventurerGiverController::Instance, &SettingLocation::capsForErrand).value_or(withoutErrand);
}

int Barter::CalculateCredit() {
  // Unlike the caps there is no recipe to fall back on, so the default setting decides.
  return payOfErrand(LarsonGiverController::Instance, &SettingLocation::creditsForErrand)
      .value_or(SettingLocation().creditsForErrand);
}

std::optional<TypeShopCurrency> Barter::money() const {
  return gets.item ? Purse::moneyIn(static_cast<ItemName>(gets.item->ID())) : std::nullopt;
}

bool Barter::CanTrade() const {
  // Needed because all_of is true for an empty list, and Trade takes the first row without asking
  // again.
  if (gives.empty()) return false;
  // The chief takes a delivery in parts.
  if (partner == BarterPartner::BattlePassVillage) return countAtHand(*gives[0].item) > 0;
  return std::ranges::all_of(gives, [](const ItemAmountRow& row) { return countAtHand(*row.item) >= row.amount; });
}

bool Barter::changeHands(const std::vector<ItemAmountRow>& given) const {
  const auto currency = money();
  // Money is left out of the exchange and goes to the purse afterwards, so a full bag can't block
  // it.
  const auto things = gets.item && !currency ? std::vector{gets} : std::vector<ItemAmountRow>();
  // The exchange comes first: if it fails, no money is paid, nothing is counted and no save is
  // asked for.
  if (!exchangeAtHand(given, things)) {
    // Where nothing was to be received, the failure stays without a message.
    if (gets.item) tellThatBagIsFull(*gets.item);
    return false;
  }
  if (currency) {
    Purse::receive(*currency, static_cast<int>(gets.amount));
    const bool isCaps = currency == TypeShopCurrency::Caps;
    GameAnaliticsManager::count(isCaps ? GameAnaliticsManager::cap_earned : GameAnaliticsManager::credit_earned,
                                static_cast<int>(gets.amount));
  }
  SavedGame::askForSave();
  return true;
}

bool Barter::Trade(Component& sender) const {
  if (!CanTrade()) return false;
  std::vector<ItemAmountRow> given = gives;
  ItemAmountRow& first = given.front();
  // Only a delivery to the chief can shrink here, since CanTrade has made sure of the full amount
  // for the others. If he asks for 10 and the survivor holds 4, then 4 change hands. The reference
  // points into the copy, so the report below names 4 as well.
  first.amount = std::min(first.amount, countAtHand(*first.item));
  // Asked before it changes hands: what he carries tells which errand it is for.
  const std::string jills = errandOf(AdventurerGiverController::Instance),
                    larsons = errandOf(LarsonGiverController::Instance);
  // The partners' side starts only after a successful swap, so a refused trade closes no errand
  // and draws no new offer.
  if (!changeHands(given)) return false;

  switch (partner) {
    case BarterPartner::Trader:
      // The used offer is replaced at once.
      GameManager::Instance->GenerateTrader(kWanderer);
      break;
    case BarterPartner::Quest:
      // The id is empty if she had no current errand; the message is sent and the share counted
      // all the same.
      QuestRuntime::send(&sender, "CloseScavengerQuest", jills);
      countForShare();
      break;
    case BarterPartner::Larson:
      QuestRuntime::send(&sender, "CloseLarsonQuest", larsons);
      break;
    case BarterPartner::BattlePassVillage:
      // Item 12 delivered four times over gives "DailyTaskDelivery:12:4", with the amount really
      // handed over and not the one asked for.
      QuestRuntime::sendComposite(&sender, fmt::format("DailyTaskDelivery:{}:{}", first.item->ID(), first.amount));
      break;
  }
  return true;
}

}  // namespace Corvane::Inventory
