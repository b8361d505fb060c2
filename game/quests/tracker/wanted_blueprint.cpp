/*
 * Selects the crafting blueprint that the player's current quest step calls for. On starting it
 * searches the steps that are active already, and afterwards it reacts to each message that a step
 * has become active. Both ways end in openOn(), which turns the step's conditions into items,
 * looks for a listed blueprint that makes one of them and leaves its id with GameManager. A step
 * without such an item changes nothing, so the earlier choice stays.
 */
#include "game/quests/tracker/wanted_blueprint.h"

#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/quests/actions/game_conditions.h"
#include "game/quests/actions/inventory_conditions.h"
#include "quest_runtime/conditions.h"
#include "quest_runtime/journal.h"

REGISTER(WantedBlueprint)

namespace {

using Corvane::Inventory::Blueprint;
using Corvane::Inventory::productOf;

// What would meet the condition, each as good as the others.
std::vector<ItemName> thingsFor(const QuestRuntime::Condition& condition, const QuestRuntime::Quest& quest) {
  std::vector<ItemName> things;
  const auto addMade = [&](const std::string& message, const std::string& parameter) {
    // The parameter may hold tags, so it is filled from the quest first; a text that names no item
    // is dropped.
    const auto item = parseEnum<ItemName>(QuestRuntime::filled(parameter, quest));
    if (item && message == "Craft") things.push_back(*item);
  };
  if (const auto* heard = dynamic_cast<const QuestRuntime::MessageCondition*>(&condition)) {
    addMade(heard->message, heard->parameter);
  } else if (const auto* counted = dynamic_cast<const QuestRuntime::CounterCondition*>(&condition)) {
    // A counter may listen to several messages, and each "Craft" among them adds its item. The
    // quest must have the counter, as the pointer is used unchecked.
    for (const auto& heard : quest.counter(counted->counter)->messages) addMade(heard.message, heard.parameter);
  } else if (const auto* owned = dynamic_cast<const FrameworkInventoryHomeItemQuestCondition*>(&condition)) {
    things.push_back(owned->m_itemName);
  } else if (const auto* standing = dynamic_cast<const BuildingCounterQuestCondition*>(&condition)) {
    // Buildings are asked for by their own name, so the item comes from what the building's
    // blueprint produces; without a blueprint nothing is added.
    if (const Blueprint* piece = InventoryManager::GetBuildingBlueprint(standing->itemName))
      things.push_back(static_cast<ItemName>(productOf(*piece).ID()));
  }
  // Stays empty for other kinds of condition, and the caller then goes on to the next one.
  return things;
}

const Blueprint* listedBlueprint(ItemName thing) {
  for (const auto& tab : ItemManager::database()->craftingCategories) {
    for (const Blueprint* blueprint : Corvane::Inventory::blueprintsForTab(*tab)) {
      // The first match in the order of the tabs wins; a blueprint that no crafting tab lists is
      // not found.
      if (productOf(*blueprint).Is(thing)) return blueprint;
    }
  }
  return nullptr;
}

}  // namespace

// A game that goes on has its steps already.
void WantedBlueprint::onStart() {
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
  for (const QuestRuntime::Quest* quest : playerJournal()->quests()) {
    if (quest->state() != QuestRuntime::QuestState::Active) continue;
    for (const QuestRuntime::Node& node : quest->nodes) {
      // Ends the whole search at the first step that yields a blueprint, so the journal's order
      // decides between several quests.
      if (node.state() == QuestRuntime::NodeState::Active && openOn(node)) return;
    }
  }
}

void WantedBlueprint::OnMessage(const QuestRuntime::Message& message) {
  const QuestRuntime::Quest* quest = playerQuest(message.parameter);
  // The message carries the quest's id as its parameter, the node's id as value 0 and the new
  // state's text as value 1.
  const QuestRuntime::Node* node = quest ? quest->node(message.value(0)) : nullptr;
  if (node && message.value(1) == textOf(QuestRuntime::NodeState::Active)) openOn(*node);
}

bool WantedBlueprint::openOn(const QuestRuntime::Node& step) {
  for (const auto& condition : step.conditions) {
    for (const ItemName thing : thingsFor(*condition, step.quest())) {
      const Blueprint* blueprint = listedBlueprint(thing);
      if (!blueprint) continue;
      // The first condition with a listed blueprint decides, and the remaining ones are not looked
      // at.
      GameManager::Instance->selectCraftBlueprint = blueprint->_ID;
      return true;
    }
  }
  return false;
}
