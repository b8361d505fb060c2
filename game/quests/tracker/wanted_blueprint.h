#pragma once

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

namespace QuestRuntime {
class Node;
}

// Once a quest asks for something that can be made, the window for blueprints opens on it: nobody looks for a radio
// among two hundred plans.
class WantedBlueprint : public Component, public QuestRuntime::MessageListener {
 public:
  void onStart() override;

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  static bool openOn(const QuestRuntime::Node& step);
};
