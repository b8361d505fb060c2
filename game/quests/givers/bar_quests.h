#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/quest_series.h"

// The orders of somebody at the town's bar, one after the other. His series of quests is the chain: an opening, some
// favours, and tasks, which come round again when the last is done. A gate is a quest that only waits, and keeps the
// step behind it shut meanwhile. How far he has got, the journal alone knows.
class BarQuestChain : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr const char* MESSAGE_BAR_QUESTS = "BarQuests";
  virtual const char* speakParameter() const = 0;  // with which that message means him

  void onCreate() override;
  void onEnable() override;
  void onDisable() override { unlisten(this); }
  void onStart() override;

  Ref<QuestRuntime::QuestSeries> chain;
  Ref<Object> exclamationNote;  // shown while he has something new

  FIELDS(chain, exclamationNote)

 private:
  struct Step {
    Ref<QuestRuntime::Quest> quest;
    Ref<QuestRuntime::Quest> gate;  // none where it follows at once
  };

  void OnMessage(const QuestRuntime::Message& message) override;
  void followJournal(const QuestRuntime::Message& change) const;
  void InitQuestsFromJournal() const;
  void ReactivateQuests() const;
  const Step* currentStep() const;  // none while he has nothing
  void answer();
  void shutGateAfter(std::string_view questID) const;
  void startMissingGates() const;
  void updateNote() const;

  std::vector<Step> steps_;  // the opening first
};

// The barman, who has no gates: he always needs something.
class BarmenQuestHelper : public BarQuestChain {
 public:
  static constexpr const char* PARAMETR_SPEAK_WITH_BARMEN = "SpeakWithBarmen";
  const char* speakParameter() const override { return PARAMETR_SPEAK_WITH_BARMEN; }
};

// Harry, who plays cards.
class HarryQuestHelper : public BarQuestChain {
 public:
  static constexpr const char* PARAMETR_SPEAK_WITH_HARRY = "SpeakWithHarry";
  const char* speakParameter() const override { return PARAMETR_SPEAK_WITH_HARRY; }

  void onEnable() override;

  std::string QuestMessage;  // starts those of his quests that were left waiting

  FIELDS(QuestMessage)
};

// Jean, who dresses the end of the world.
class JeanQuestHelper : public BarQuestChain {
 public:
  static constexpr const char* PARAMETR_SPEAK_WITH_JEAN = "SpeakWithJean";
  const char* speakParameter() const override { return PARAMETR_SPEAK_WITH_JEAN; }
};

// Jim, who invents.
class JimQuestHelper : public BarQuestChain {
 public:
  static constexpr const char* PARAMETR_SPEAK_WITH_JIM = "SpeakWithJim";
  const char* speakParameter() const override { return PARAMETR_SPEAK_WITH_JIM; }
};
