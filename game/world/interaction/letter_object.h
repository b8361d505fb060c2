#pragma once

#include "game/core/interaction/interaction_object.h"

namespace QuestRuntime {
class Quest;
}

// A note that somebody has left. It goes into the journal.
class LetterObject : public InteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  // The journal would open over the wolves among which auto mode has picked it up.
  bool IgnoreAuto() const override { return true; }

  void onCreate() override;

  int noteID = 0;

  FIELDS(noteID)

 protected:
  virtual void afterReading();
};

// A note with which a quest begins.
class LetterObjectWithQuest : public LetterObject {
 public:
  void StartQuest();

  Ref<QuestRuntime::Quest> firstQuestt;

  FIELDS(firstQuestt)

 protected:
  void afterReading() override;
};
