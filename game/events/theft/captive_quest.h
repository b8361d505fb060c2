#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"
#include "quest_runtime/conditions.h"

// Stands in the home, and sends a stranger with a false promise to whoever has had a setback: to a robbed survivor, and
// to a beginner who has died.
class CaptiveQuestContoller : public Component {
 public:
  static inline PerRun<Ref<CaptiveQuestContoller>> Instance;
  static constexpr StoredValue<bool> kHasDied{"CaptiveQuest"};

  void RunCaptiveQuest();  // after a theft
  // After a death: for certain the first time, and later on the toss of a coin.
  void FirstStartOfQuest();
  void ActivateRandom();
  void SecondStartOfQuest();
  void DeleteKey();  // the death is forgotten

  void onCreate() override { Instance = this; }
  void onStart() override;

  Ref<QuestRuntime::Quest> firstOptionalQuest;

  FIELDS(firstOptionalQuest)
  OPERATIONS(RunCaptiveQuest, FirstStartOfQuest, ActivateRandom, SecondStartOfQuest, DeleteKey)

 private:
  void restartUnlessActive();
};

// Stands where the captive wakes, and tells his quest a moment after a message that it is time to escape.
class CaptiveQuestMessage : public Component, public QuestRuntime::MessageListener {
 public:
  void FirstMessage();
  void SecondMessage();

  void onEnable() override { QuestRuntime::listen(this, QuestMessage); }
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string QuestMessage;
  std::string secondMessage;  // an alert

  FIELDS(QuestMessage, secondMessage)
  OPERATIONS(FirstMessage, SecondMessage)

 private:
  void OnMessage(const QuestRuntime::Message&) override;
};

// He may escape, and it was the ambush of the quest that waits for it which has brought him there.
class EscapeOfCaptiveCondition : public QuestRuntime::MessageCondition {
 public:
  void prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) override;

 protected:
  void OnMessage(const QuestRuntime::Message& heard) override;
};
