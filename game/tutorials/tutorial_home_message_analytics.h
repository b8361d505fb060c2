#pragma once

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

// Tells the statistics how far newcomers get at home and on the way to the sergeant's cache.
class TutorialHomeMessageAnalytics : public Component, public QuestRuntime::MessageListener {
 public:
  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
};
