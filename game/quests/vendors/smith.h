#pragma once

#include <optional>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/vendors/wish_list.h"
#include "quest_runtime/messages.h"
#include "quest_runtime/quest.h"

struct SavingSmithData {
  int ordered_ID = -1;  // of the recipe
  int orderTime = 0;
  bool isUnKnown = true;
  QuestRuntime::QuestState findQuestState = QuestRuntime::QuestState::WaitingToStart;
  QuestRuntime::QuestState orderQuestState = QuestRuntime::QuestState::WaitingToStart;

  FIELDS(ordered_ID, orderTime, isUnKnown, findQuestState, orderQuestState)
  REQUIRED(ordered_ID, orderTime)
};

// The smith of the town. He makes what is in his catalogue on the spot, without plan or bench, for its materials and
// some gold; for more gold he adds what is missing. An order only puts the list of materials into the journal.
class Smith : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<Smith>> Instance;

  std::vector<const CraftingBlueprint*> catalogue() const;
  static int priceOf(const CraftingBlueprint& recipe);  // with the materials that the survivor lacks
  bool sell(const CraftingBlueprint& recipe);

  const CraftingBlueprint* ordered() const;
  void order(const CraftingBlueprint& recipe);
  void cancelOrder();
  // Puts the order into the journal, or drops it when it is five days old. None where there is none left.
  QuestRuntime::Quest* Start_OrderQuest();
  std::optional<WishList> requestOf(const QuestRuntime::Quest& quest) const;

  void onCreate() override { Instance = this; }
  void onStart() override;

  std::vector<ItemName> craftingItemsCatalog;
  Ref<QuestRuntime::Quest> smithOrderQuest, findSmithQuest;

  FIELDS(craftingItemsCatalog, smithOrderQuest, findSmithQuest)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void tellOrder();          // in the language of now
  Routine StartFindQuest();  // once it is quiet, and unless he is known
  void greet();
  void CompliteFindQuestAndAlert();
  void SaveToPP() const;

  SavingSmithData saving;
  bool isAlerted = false;
};
