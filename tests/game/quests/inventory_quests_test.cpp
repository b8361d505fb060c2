/*
 * Plays quests that ask for, take and give what the player carries: things, stats and money. Each
 * test writes its quest as JSON, startQuest puts it active into the journal, and the test then
 * changes the bag, sends a message or sets a stat and reads the quest's state back. Changes to the
 * bag are followed by frame() before the state is read, while the stat test reads it straight
 * after the change. Rewards without room are looked for in the mails of the store saver.
 */
#include "game/core/saving/game_saver.h"
#include "game/quests/belongings.h"
#include "game/store/store_init.h"
#include "game/store/store_saver.h"
#include "quest_runtime/journal.h"
#include "tests/game/inventory/survivor.h"

namespace {

using QuestRuntime::Journal;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

class InventoryQuestsTest : public SurvivorTest {
 protected:
  // startQuest uses what Journal::find returns without a check, so the journal has to exist before
  // the test body runs.
  InventoryQuestsTest() { createObject("Journal").add<Journal>().listen(); }

  // The text is the inside of the JSON object, without its outer braces. The file is numbered by
  // the quests already in the journal, so a second quest in the same test gets quests/Trade1 and
  // leaves quests/Trade0 alone. A quest whose nodes ask for nothing, or for what is already there,
  // may be Successful by the time this returns.
  Quest* startQuest(const std::string& text) {
    const std::string file = "quests/Trade" + std::to_string(Journal::find("Player")->quests().size());
    content(file + ".json", "{" + text + "}");
    Quest* quest = Journal::find("Player")->add(loadAsset<Quest>(file));
    quest->setState(QuestState::Active);
    return quest;
  }
  // Counts the bag but not the hand: the hammer test gets 0 here while the quest still finds the
  // hammer.
  static uint32_t carried(ItemName item) { return Inventory::GetItemCount(item, false); }
};

TEST_F(InventoryQuestsTest, AQuestTakesWhatItAskedForAndPaysInThings) {
  Quest* quest = startQuest(R"(
    "actions": { "successful": [ { "Item": { "item": "Resources_Bamboo", "change": "take", "amount": 2 } },
                                 { "Item": { "item": "Heal_Bandages", "change": "give", "amount": 3 } } ] },
    "nodes": [
      { "id": "Any", "conditions": [ { "Items": { "items": ["Resources_Bamboo", "Food_Bananas"], "value": 1 } } ] },
      { "id": "Bring", "ends": "successful", "conditions": [ { "Item": { "item": "Resources_Bamboo", "value": 2 } } ] } ])");
  // "Any" wants one thing out of its two kinds, so a single banana passes it and "Bring" becomes
  // active.
  Inventory::AddItem(make(ItemName::Food_Bananas));
  frame();
  EXPECT_EQ(quest->node("Bring")->state(), QuestRuntime::NodeState::Active);
  // Three meet the demand for two. The quest then takes 2, which leaves 1, and gives the 3
  // bandages.
  Inventory::AddItem(make(ItemName::Resources_Bamboo, 3));
  frame();
  EXPECT_EQ(quest->state(), QuestState::Successful);
  EXPECT_EQ(carried(ItemName::Resources_Bamboo), 1u);
  EXPECT_EQ(carried(ItemName::Heal_Bandages), 3u);
}

TEST_F(InventoryQuestsTest, ThingsCountOnlyWhileTheyAreCarried) {
  Inventory::AddItem(make(ItemName::Resources_Bamboo, 3));
  Quest* quest = startQuest(R"("nodes": [ { "id": "Bring", "ends": "successful", "conditions": [
    { "Item": { "item": "Resources_Bamboo", "value": 3 } }, { "Message": { "message": "Arrived" } } ] } ])");
  // A part of the stack goes, and he arrives before anybody has heard of that.
  bag->itemAt(0)->currentStackSize = 2;
  // The stack was changed directly, so the quest last knew of 3. The message is the last thing it
  // waits for, and it has to count again at this moment to see that 2 are too few.
  QuestRuntime::send(bag, "Arrived");
  frame();
  EXPECT_EQ(quest->state(), QuestState::Active);
  // The message stays heard: the third piece is enough, without a second "Arrived".
  bag->itemAt(0)->currentStackSize = 3;
  frame();
  EXPECT_EQ(quest->state(), QuestState::Successful);
}

TEST_F(InventoryQuestsTest, WhoHoldsTheToolInHisHandNeedNotMakeAnother) {
  // With no conditions the quest succeeds as it starts, and the hammer goes into his empty hand
  // instead of the bag.
  startQuest(R"("nodes": [ { "id": "Success", "ends": "successful" } ],
    "actions": { "successful": [ { "Item": { "item": "Weapons_BoneHammer" } } ] })");
  ASSERT_EQ(carried(ItemName::Weapons_BoneHammer), 0u) << "it is not in the bag";
  const Quest* quest = startQuest(R"("nodes": [ { "id": "Pick", "ends": "successful",
    "conditions": [ { "Items": { "items": ["Weapons_BoneHammer", "Weapons_IronVizudoz"] } } ] } ])");
  EXPECT_EQ(quest->state(), QuestState::Successful);
}

TEST_F(InventoryQuestsTest, WhatDoesNotFitComesByMail) {
  place<StoreInit>("UI/StoreMain");
  // A reference, so each check below sees the mails as they are by then.
  const auto& mails = GameSaver::storeSaver->mails;
  // The text stops before the amount, and each call below completes it with its own number.
  const std::string reward = R"("nodes": [ { "id": "Success", "ends": "successful" } ],
    "actions": { "successful": [ { "Item": { "item": "Weapons_Ax", "amount": )";
  startQuest(reward + "1 } } ] }");
  EXPECT_TRUE(mails.empty());
  // The lot is not split: all 100 go into one mail and none into the bag.
  startQuest(reward + "100 } } ] }");
  ASSERT_EQ(mails.size(), 1u);
  EXPECT_EQ(mails[0]->count, 100);
  EXPECT_EQ(ItemName(mails[0]->idItem), ItemName::Weapons_Ax);
  EXPECT_EQ(carried(ItemName::Weapons_Ax), 0u) << "the first is in his hand, and none of the others in the bag";
}

TEST_F(InventoryQuestsTest, WhatMayBeTakenAgainIsNotSentAfterAFullBagEachTime) {
  place<StoreInit>("UI/StoreMain");
  // "repeat" with an empty "next" lets the node answer each "Found" anew without leading the quest
  // on.
  startQuest(R"("nodes": [ { "id": "Crate", "repeat": true, "next": [],
    "conditions": [ { "Message": { "message": "Found", "parameter": "Crate" } } ],
    "actions": { "true": [ { "Item": { "item": "Heal_Bandages", "amount": 2 } } ] } } ])");
  const auto search = [this] {
    QuestRuntime::send(bag, "Found", "Crate");
    frame();
  };
  // Fills the bag until not even one more axe fits, which leaves no slot for bandages either.
  while (Inventory::CanAddItem({ItemManager::database()->item(ItemName::Weapons_Ax), 1}))
    Inventory::AddItem(make(ItemName::Weapons_Ax));
  // The first search mails 2 bandages and the next two add nothing; sent each time, they would
  // come to 6.
  for (int times = 0; times < 3; ++times) search();
  EXPECT_EQ(countInMail(ItemName::Heal_Bandages), 2);
  bag->RemoveItem(bag->itemAt(0));
  search();
  EXPECT_EQ(carried(ItemName::Heal_Bandages), 2u) << "he has made room";
}

TEST_F(InventoryQuestsTest, StatsAreWaitedForAndChanged) {
  Quest* quest = startQuest(R"("nodes": [
    { "id": "Hurt", "conditions": [ { "Stat": { "stat": "HP", "mode": "atMost", "value": 40 } } ] },
    { "id": "Success", "ends": "successful" } ],
    "actions": { "successful": [ { "Stat": { "stat": "HP", "amount": 25 } } ] })");
  auto* health = player->stats().Get(ItemManager::database()->stat("HP"));
  ASSERT_TRUE(health);
  // One above the limit of 40, so the node must still wait.
  health->SetCurrentValueRaw(41, true);
  EXPECT_EQ(quest->state(), QuestState::Active);
  // 30 passes the node, the quest succeeds at once and its reward adds 25, which makes 55.
  health->SetCurrentValueRaw(30, true);
  EXPECT_EQ(quest->state(), QuestState::Successful);
  EXPECT_EQ(health->currentValue(), 55);
}

TEST_F(InventoryQuestsTest, MoneyInTheBagIsAskedForTakenAndGiven) {
  const auto money = [] { return Inventory::GetCurrencyCount(ItemManager::database()->currencies.front()->ID, false); };
  const Quest* quest = startQuest(R"("nodes": [
    { "id": "Pay", "conditions": [ { "Currency": { "currency": "Gold", "value": 5 } } ],
      "actions": { "true": [ { "Currency": { "currency": "Gold", "change": "take", "amount": 5 } } ] } },
    { "id": "Change", "ends": "successful" } ],
    "actions": { "successful": [ { "Currency": { "currency": "Gold", "change": "give", "amount": 2 } } ] })");
  // 4 is short of 5, so the quest is still active when the second round begins. With 3 more he has
  // 7, pays 5 and gets 2 back, which leaves 4.
  for (const int purse : {4, 3}) {
    EXPECT_EQ(quest->state(), QuestState::Active);
    Inventory::AddCurrency({ItemManager::database()->currencies.front(), static_cast<float>(purse)});
    frame();
  }
  EXPECT_EQ(quest->state(), QuestState::Successful);
  EXPECT_EQ(money(), 4);
}

}  // namespace
