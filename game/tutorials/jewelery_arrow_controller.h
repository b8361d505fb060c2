#pragma once

#include <string>

#include "engine/core/enumeration.h"
#include "engine/core/per_run.h"
#include "game/tutorials/bag_tutorial.h"
#include "quest_runtime/messages.h"

ENUM(JeweleryStep, JeweleryTakeAll, JeweleryChooseItem, JeweleryUse)

// Shows how an old pirate map is found in a chest and unfolded.
class JeweleryArrowController : public BagTutorial, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<JeweleryArrowController>> Instance;

  void SetHint(JeweleryStep step);
  void ClickedChooseItemButton(InventoryItemBase* item);
  void ClickedUseButton() { clearHints(); }
  void ClickedTakeAllButton();
  void CleanAllInventoryHints(Object* obj, const std::string& methodName);

  void onCreate() override;  // begins to follow the player
  void onEnable() override;
  void onDisable() override;

  std::string QuestMessage;        // changes nothing
  std::string SecondQuestMessage;  // ends it
  std::string QuestID;

  FIELDS(QuestMessage, SecondQuestMessage, QuestID)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void bagShown() override;
};
