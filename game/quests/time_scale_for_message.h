#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "quest_runtime/messages.h"

// Lets the world all but stand still while anybody asks for it with "Pause Player".
class TimeScaleForMessage : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<TimeScaleForMessage>> Instance;

  // While he reads, or looks at his settings.
  static bool isHeld() { return Instance && !Instance->senderList.empty(); }

  void onCreate() override;
  void onFrame() override;

  float timeScaleQuests = 1;  // as it was last set here

 private:
  static constexpr float kSecondsBetweenCleanUps = 3;

  void OnMessage(const QuestRuntime::Message& message) override;
  void unpause();
  void setScale(float scale);

  std::vector<Ref<Object>> senderList;
  float timer = kSecondsBetweenCleanUps;
};
