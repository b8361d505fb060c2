/*
 * Pays quest rewards: loot drawn for the survivor's tier, gold, and blueprints. The two mail
 * actions draw a list of things, keep it in static lists that all instances of the action share,
 * and pass it to deliver. That sends each thing as money, as a plain item or as an item with
 * modifications, and then saves the store. Gold from the coins action skips this path and goes
 * straight to the game manager.
 */
#include "game/quests/actions/reward_actions.h"

#include "engine/content/content.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "game/core/game_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/windows/lang_database.h"
#include "game/locations/loot_generator_settings.h"
#include "game/npcs/purse.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/reward_delivery.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"

REGISTER(SendItemsByMailQuestAction)
REGISTER(SendLootByMailQuestAction)
REGISTER(CoinsQuestAction)
REGISTER(LearnBlueprintQuestAction)

namespace {

using Corvane::Inventory::TypeShopCurrency;
using Reward = std::vector<MailItemInfo>;
namespace Purse = Corvane::Inventory::Purse;

constexpr const char* kUsualPremiumTable = "LevelDependingSettings/DefaultPremiumLootTable";

const LootGeneratorSettings* TierBaseSpawn(const LootLevelDependingSettings& loots) {
  // Without a game manager the tier is None. If there is no table for the tier, draw returns an
  // empty reward.
  return loots.tableFor(GameManager::Instance ? GameManager::Instance->Tier() : Tier::None);
}

Reward draw(const LootLevelDependingSettings& loots) {
  const LootGeneratorSettings* table = TierBaseSpawn(loots);
  if (!table) return {};
  Reward reward;
  for (const auto& item : table->GetLootID())
    reward.push_back({item->ID(), item->currentStackSize, item->InstalledWeaponModifications()});
  return reward;
}

Reward onlyThe(std::size_t place, const Reward& offers) {
  // A place past the end gives an empty reward: from a single offer, place 0 gives that offer and
  // place 1 nothing.
  return place < offers.size() ? Reward{offers[place]} : Reward();
}

void countEarned(TypeShopCurrency money, int amount) {
  using Analytics = GameAnaliticsManager;
  // Only these three currencies are counted; others are received without a count.
  if (money == TypeShopCurrency::Gold) Analytics::count(Analytics::gold_earned, amount);
  if (money == TypeShopCurrency::Caps) Analytics::count(Analytics::cap_earned, amount);
  if (money == TypeShopCurrency::Credits) Analytics::count(Analytics::credit_earned, amount);
}

void deliverOne(const MailItemInfo& thing) {
  const int id = static_cast<int>(thing.ID), amount = static_cast<int>(thing.stackSize);
  // Money is sorted out first, so it goes into the purse and never into the mail.
  if (const auto money = Purse::moneyIn(static_cast<ItemName>(id))) {
    countEarned(*money, amount);
    return Purse::receive(*money, amount);
  }
  // Plain things take the common delivery. Those with modifications go to the mail box directly,
  // with the modifications passed along as numbers.
  if (thing.modificators.empty()) return RewardDelivery::Send({id, amount});
  std::vector<int> modifications;
  for (const WeaponModification part : thing.modificators) modifications.push_back(static_cast<int>(part));
  Store::Instance->mailBoxData->NewMailItem(id, amount, false, modifications);
}

}  // namespace

void deliver(const Reward& reward) {
  for (const MailItemInfo& thing : reward) deliverOne(thing);
  // One save covers the whole reward.
  Store::Instance->Save();
}

void SendItemsByMailQuestAction::run(QuestRuntime::Quest&) {
  if (!lootTable) return;
  const Reward reward = draw(*lootTable);
  // He is still to be told of what he expects in his bag.
  std::erase_if(lastLoot, [](const MailItemInfo& thing) { return !thing.didNotFit; });
  // Entries kept from before come first. If A did not fit and B did, a new draw of C leaves A and
  // C in the list.
  lastLoot.insert(lastLoot.end(), reward.begin(), reward.end());
  // Only the new draw is delivered, not the older entries that lastLoot still holds.
  deliver(reward);
}

void SendLootByMailQuestAction::run(QuestRuntime::Quest&) {
  if (!lootTable) return;
  // Here the list is replaced outright, with nothing kept from the last run.
  lastLoot = draw(*lootTable);
  // The loaded table stays in the field, so later runs of this action do not load it again.
  if (!premiumLootTable) premiumLootTable = loadAsset<LootLevelDependingSettings>(kUsualPremiumTable);
  if (premiumLootTable) {
    // Both extras come from a single draw, its first and second things. They are only stored here
    // as offers; deliver below gets lastLoot alone.
    const Reward offers = draw(*premiumLootTable);
    lastLootExtra = onlyThe(0, offers);
    lastLootMoney = onlyThe(1, offers);
  }
  deliver(lastLoot);
}

void CoinsQuestAction::run(QuestRuntime::Quest& quest) {
  const int amount = m_value.in(quest);
  const bool adds = m_operation == Change::Add;
  // Analytics gets the amount as it stands for both directions, and only the gold itself takes the
  // sign. Subtracting 50 from 30 counts 50 as spent and saves -20, as there is no lower limit.
  GameAnaliticsManager::count(adds ? GameAnaliticsManager::gold_earned : GameAnaliticsManager::gold_spent, amount);
  GameManager::Instance->SaveGold(GameManager::Instance->gold() + static_cast<float>(adds ? amount : -amount));
}

void LearnBlueprintQuestAction::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) {
  // Reported here, before the quest runs, because run uses the blueprint without a check.
  if (!craftingBlueprint) fault("a blueprint is needed");
}

void LearnBlueprintQuestAction::run(QuestRuntime::Quest&) {
  GameManager::Instance->AddSpecialBlueprint(craftingBlueprint->_ID);
  const std::string name = craftingBlueprint->nameLocalize();
  const std::string news = formatText(localisation().textOrTerm("Inventory/BlueprintLearned_Label"), name);
  InventoryManager::langDatabase().collectionFull.Show({name, craftingBlueprint->description(), news});
}
