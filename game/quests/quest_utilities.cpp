#include "game/quests/quest_utilities.h"

#include "quest_runtime/quest_settings.h"

void QuestUtilities::ShowAllert(const std::vector<std::string>& messagesKeys) {
  QuestRuntime::Contents contents;
  for (const std::string& key : messagesKeys) {
    contents.emplace_back(std::make_unique<QuestRuntime::BodyContent>(key));
  }
  QuestRuntime::showAlert("", std::move(contents));
}
