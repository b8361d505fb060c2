#include "game/quests/actions/reward_actions.h"

#include "engine/content/content.h"
#include "engine/localisation/localisation.h"
#include "game/core/game_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/windows/lang_database.h"
#include "game/locations/loot_generator_settings.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"

REGISTER(SendItemsByMailQuestAction)
REGISTER(SendLootByMailQuestAction)
REGISTER(CoinsQuestAction)
REGISTER(LearnBlueprintQuestAction)

namespace {

using Reward = std::vector<MailItemInfo>;

constexpr const char* kUsualPremiumTable = "LevelDependingSettings/DefaultPremiumLootTable";
enum : uint32_t {
  kReanimator = 28,
  kGold = 270,
  kExperienceDays = 271,
  kCap = 348,
  kCredit = 458,
  kArenaCredit = 817,
  kArenaCredit2 = 844
};

void addTo(const StoredValue<int>& counter, int amount) {
  if (GameAnaliticsManager::Instance) counter.set(counter.get() + amount);
}

const LootGeneratorSettings* TierBaseSpawn(const LootLevelDependingSettings& loots) {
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
  return place < offers.size() ? Reward{offers[place]} : Reward();
}

void deliverOne(const MailItemInfo& thing) {
  GameManager& game = *GameManager::Instance;
  const int amount = static_cast<int>(thing.stackSize);
  switch (thing.ID) {
    case kExperienceDays:
      return Store::Instance->AddXP(amount);
    case kGold:
      addTo(GameAnaliticsManager::gold_earned, amount);
      return game.SaveGold(game.gold() + static_cast<float>(amount));
    case kReanimator:
      return game.SetReanimator(game.reanimator() + amount);
    case kCap:
      addTo(GameAnaliticsManager::cap_earned, amount);
      return game.SetCap(game.Cap() + amount);
    case kCredit:
      addTo(GameAnaliticsManager::credit_earned, amount);
      return game.SetCredit(game.Credit() + amount);
    case kArenaCredit:
      return game.SetArenaCredit(game.ArenaCredit() + amount);
    case kArenaCredit2:
      return game.SetArenaCredit2(game.ArenaCredit2() + amount);
  }
  std::vector<int> modifications;
  for (const WeaponModification part : thing.modificators) modifications.push_back(static_cast<int>(part));
  Store::Instance->mailBoxData->NewMailItem(static_cast<int>(thing.ID), amount, false, modifications);
}

}  // namespace

void deliver(const Reward& reward) {
  for (const MailItemInfo& thing : reward) deliverOne(thing);
  Store::Instance->Save();
}

void SendItemsByMailQuestAction::run(QuestRuntime::Quest&) {
  if (!lootTable) return;
  const Reward reward = draw(*lootTable);
  // He is still to be told of what he expects in his bag.
  std::erase_if(lastLoot, [](const MailItemInfo& thing) { return !thing.didNotFit; });
  lastLoot.insert(lastLoot.end(), reward.begin(), reward.end());
  deliver(reward);
}

void SendLootByMailQuestAction::run(QuestRuntime::Quest&) {
  if (!lootTable) return;
  lastLoot = draw(*lootTable);
  if (!premiumLootTable) premiumLootTable = loadAsset<LootLevelDependingSettings>(kUsualPremiumTable);
  if (premiumLootTable) {
    const Reward offers = draw(*premiumLootTable);
    lastLootExtra = onlyThe(0, offers);
    lastLootMoney = onlyThe(1, offers);
  }
  deliver(lastLoot);
}

void CoinsQuestAction::run(QuestRuntime::Quest& quest) {
  const int amount = m_value.in(quest);
  const bool adds = m_operation == Change::Add;
  addTo(adds ? GameAnaliticsManager::gold_earned : GameAnaliticsManager::gold_spent, amount);
  GameManager::Instance->SaveGold(GameManager::Instance->gold() + static_cast<float>(adds ? amount : -amount));
}

void LearnBlueprintQuestAction::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) {
  if (!craftingBlueprint) fault("a blueprint is needed");
}

void LearnBlueprintQuestAction::run(QuestRuntime::Quest&) {
  GameManager::Instance->AddSpecialBlueprint(craftingBlueprint->_ID);
  InventoryManager::langDatabase().collectionFull.Show({craftingBlueprint->nameLocalize(),
                                                        craftingBlueprint->description(),
                                                        localisation().textOrTerm("Inventory/BlueprintLearned_Label")});
}
