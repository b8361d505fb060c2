#pragma once

#include "game/core/interaction/interaction_object.h"
#include "quest_runtime/messages.h"

// Somebody whom the survivor has found in a place of interest: he has one thing to say, and a quest can make the place
// forget him.
class NPCFount : public EventOnApplyInteraction, public QuestRuntime::MessageListener {
 public:
  void OnApply() override;
  void OnMessage(const QuestRuntime::Message& message) override;

  void onEnable() override;
  void onDisable() override;
};
