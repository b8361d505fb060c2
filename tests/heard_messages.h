#pragma once

#include <string>
#include <vector>

#include "quest_runtime/messages.h"

// What the quests would hear of one message, as "parameter" or "parameter:value".
class HeardMessages : public Referable, public QuestRuntime::MessageListener {
 public:
  explicit HeardMessages(std::string_view message) { QuestRuntime::listen(this, message); }

  void OnMessage(const QuestRuntime::Message& message) override {
    all.push_back(message.parameter + (message.values.empty() ? "" : ":" + message.value()));
  }

  std::vector<std::string> all;
};
