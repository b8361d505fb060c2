/*
 * Keeps the smith's trade: a catalogue of recipes with prices, one order that the player can note
 * as a quest, and the search for the smith himself. Order and search are saved in one record,
 * while prices and lists are worked out anew on each call. Messages drive the search: the radio
 * starts it, and arriving at the smith's ends it and brings a greeting.
 */
#include "game/quests/vendors/smith.h"

#include "engine/content/json_records.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/maths/rounding.h"
#include "game/core/game_clock.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/stored_record.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_database.h"
#include "game/quests/windows/quest_herald.h"

REGISTER(Smith)

using QuestRuntime::QuestState;

namespace {

constexpr const char* keySavingPP = "keySavingPP";
constexpr const char* kNearSmith = "SmithTrigger";
constexpr const char* kOnTheRadio = "SmithOnTheRadio";
constexpr int questLifeLimit = 5 * kSecondsInDay;
constexpr int kSmithsGreetings = 5;

void letSmithSay(const std::string& line) {
  QuestUtilities::ShowAllert({"<Smith>Alchemist/Smith/Alerts/" + line});
}

}  // namespace

void Smith::onStart() {
  saving = readRecord(keySavingPP, SavingSmithData{}, fromJson<SavingSmithData>);
  localisation().changed.add(this, &Smith::tellOrder);
  for (const char* news : {kNearSmith, kOnTheRadio, "SmithHasFound"}) QuestRuntime::listen(this, news);
}

void Smith::SaveToPP() const {
  PlayerPrefsExtend::SetString(keySavingPP, toJson(saving));
}

std::vector<const CraftingBlueprint*> Smith::catalogue() const {
  std::vector<const CraftingBlueprint*> recipes;
  // Products without a blueprint are left out, so the list may be shorter than the catalogue of
  // names.
  for (const ItemName product : craftingItemsCatalog) {
    if (const auto* recipe = Corvane::Inventory::blueprintOf(*ItemManager::database()->item(product)))
      recipes.push_back(recipe);
  }
  return recipes;
}

int Smith::priceOf(const CraftingBlueprint& recipe) {
  int price = halfToEven(recipe.resultItems.front().item->Coins());
  // Only ingredients that the player lacks are charged, each row rounded up by itself. A product
  // of 100 coins with missing rows worth 12.5 and 3.2 costs 100 + 13 + 4 = 117.
  for (const ItemAmountRow& row : WishList(recipe.requiredItems).missing) price += roundedUp(WishList::valueOf(row));
  return price;
}

bool Smith::sell(const CraftingBlueprint& recipe) {
  if (!WishList(recipe.requiredItems).settle({recipe.resultItems.front().item, 1}, priceOf(recipe))) return false;
  // Buying the ordered thing fulfils the order. The addresses are compared, so the recipe has to
  // be the very object that catalogue() gives.
  if (ordered() == &recipe) cancelOrder();
  return true;
}

// Null if nothing is ordered, and also if the saved id is no longer in the catalogue.
const CraftingBlueprint* Smith::ordered() const {
  for (const CraftingBlueprint* recipe : catalogue()) {
    if (recipe->_ID == saving.ordered_ID) return recipe;
  }
  return nullptr;
}

void Smith::order(const CraftingBlueprint& recipe) {
  // Only notes the order, replacing an earlier one; the quest itself is made by Start_OrderQuest.
  saving.ordered_ID = recipe._ID;
  saving.orderTime = currentDate();
  saving.orderQuestState = QuestState::Active;
  SaveToPP();
}

void Smith::cancelOrder() {
  // -1 stands for no order.
  saving.ordered_ID = -1;
  saving.orderTime = 0;
  saving.orderQuestState = QuestState::WaitingToStart;
  SaveToPP();
  dropQuest(smithOrderQuest);
}

QuestRuntime::Quest* Smith::Start_OrderQuest() {
  const CraftingBlueprint* recipe = ordered();
  // The five days run from the order, and renewing the quest doesn't extend them: after four days
  // it starts again, after five the order is cancelled.
  if (!recipe || secondsBetween(saving.orderTime, currentDate()) >= questLifeLimit) {
    cancelOrder();
    return nullptr;
  }
  QuestRuntime::Quest* quest = renewQuest(smithOrderQuest);
  // Fills in the text between renewing and activating, since tellOrder needs a quest that the
  // player holds.
  tellOrder();
  quest->setState(QuestState::Active);
  return quest;
}

void Smith::tellOrder() {
  QuestRuntime::Quest* quest = playerQuest(smithOrderQuest->id);
  const CraftingBlueprint* recipe = ordered();
  if (!quest || !recipe) return;
  quest->setTag("{0}", WishList::inWords(recipe->requiredItems, "\n{0} ({1});"));
  quest->setTag("{resultItemName}", recipe->resultItems.front().item->nameLocalize());
}

std::optional<WishList> Smith::requestOf(const QuestRuntime::Quest& quest) const {
  if (quest.id != smithOrderQuest->id || !ordered()) return std::nullopt;
  return WishList(ordered()->requiredItems);
}

void Smith::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == kOnTheRadio) {
    start(StartFindQuest());
  } else {
    // Of the three subjects listened for, only SmithHasFound is left for the second branch.
    message.text == kNearSmith ? greet() : CompliteFindQuestAndAlert();
  }
}

void Smith::greet() {
  // The introduction is given once per save, as the flag is written back. Later greetings are
  // picked at random, and isAlerted stops them from repeating at every approach.
  if (std::exchange(saving.isUnKnown, false)) {
    letSmithSay("Greeting_0");
    SaveToPP();
  } else if (!isAlerted) {
    letSmithSay("Greeting_" + std::to_string(dice().whole(1, kSmithsGreetings)));
  }
  isAlerted = true;
}

Routine Smith::StartFindQuest() {
  while (!QuestHerald::isQuiet()) co_await nextFrame();
  // Checked after the wait, because the hero may have met the smith in the meantime. The second
  // condition keeps a repeated radio message from starting the search again.
  if (!saving.isUnKnown || saving.findQuestState != QuestState::WaitingToStart) co_return;
  letSmithSay("FindSmith");
  renewQuest(findSmithQuest)->setState(QuestState::Active);
  saving.findQuestState = QuestState::Active;
  SaveToPP();
}

void Smith::CompliteFindQuestAndAlert() {
  // The message comes with every arrival, so only a running search may be completed.
  if (saving.findQuestState != QuestState::Active) return;
  letSmithSay("SmithHasFound");
  saving.findQuestState = QuestState::Successful;
  SaveToPP();
  dropQuest(findSmithQuest);
}
