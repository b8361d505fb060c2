#pragma once

#include <string>

#include "engine/core/dictionary.h"
#include "engine/core/enumeration.h"
#include "engine/core/per_run.h"
#include "game/tutorials/bag_tutorial.h"
#include "quest_runtime/messages.h"

ENUM(HospitalTutorialStep, TutorialInteraction, TutorialTakeAll, TutorialClose, TutorialBagOpen, TutorialChooseItem,
     TutorialUse)

// Teaches in the hospital how a bandage and a shirt are used, and shows where the machete has got to.
class HospitalTutorialManager : public BagTutorial, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<HospitalTutorialManager>> Instance;

  void SetHint(HospitalTutorialStep step);
  void ClickedChooseItemButton(InventoryItemBase* item);
  void ClickedUseButton();
  void ClickedTakeAllButton();
  void CleanAllInventoryHints(Object* obj, const std::string& methodName);
  void LoadSaving();
  void Save() const;

  void onCreate() override;  // begins to follow the player
  void onEnable() override;
  void onStart() override;
  void onDisable() override;

  Dictionary<HospitalTutorialStep, int> hospitalTutorialProgress;  // how often each was done
  std::string QuestMessage;                                        // either of these ends it
  std::string SecondQuestMessage;
  std::string QuestID;
  std::string saveKeyHospital = "HospitalTutorialProgressSaveKey";

  FIELDS(QuestMessage, SecondQuestMessage, QuestID, saveKeyHospital)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void bagShown() override;
  void bagHidden() override;
};
