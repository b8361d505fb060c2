#pragma once

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

// Takes the container on its object out of the place for good, at either of two messages.
class BagQuestDestroyer : public Component, public QuestRuntime::MessageListener {
 public:
  void DestroyBag();
  void OnMessage(const QuestRuntime::Message&) override { DestroyBag(); }

  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string QuestMessage, SecondQuestMessage;

  FIELDS(QuestMessage, SecondQuestMessage)
  OPERATIONS(DestroyBag)
};
