#pragma once

#include "game/core/interaction/interaction_object.h"
#include "quest_runtime/quest_giver.h"

// A wounded man who asks for everything on somebody else's behalf. In each talk the quests hear what the survivor has
// brought along, and a single quest that already runs needs no words.
class QuestGiverFellowInMisery : public QuestRuntime::QuestGiver {
 public:
  void CheckQuestConditions();

  void onStart() override;

 protected:
  void showMostRelevant() override;

 private:
  Routine restorePose();
};

class FellowInMiseryInteraction : public InteractionObject {
 public:
  FellowInMiseryInteraction();

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  void onCreate() override;

  Ref<QuestGiverFellowInMisery> questGiver;
};
