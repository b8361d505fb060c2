#pragma once

#include <string>
#include <vector>

#include "engine/content/binding.h"
#include "engine/core/component.h"
#include "quest_runtime/quest.h"

// Small things by which people and places touch the quests.

// For those who keep their quests in a journal that they name themselves.
class QuestGraphHelper {
 public:
  using Quest = QuestRuntime::Quest;
  using Journal = QuestRuntime::Journal;

  static Quest* GetQuestFromJounral(const Journal* questJournal, std::string_view questID,
                                    QuestRuntime::QuestState questState);
  static void AddQuest(Journal& questJournal, const Quest& quest);  // and starts it, unless the journal has it
  static void RemoveQuest(Journal& questJournal, const Quest& quest);
  // Empty keys are left out.
  static void ShowAllert(std::vector<std::string> messagesKeys);
  static void ShowAllert(const std::string& message);
};

// Does what content has bound to it when a message comes: opens a door, shows a thing.
class QuestGraphMessageEvent : public Component, public QuestRuntime::MessageListener {
 public:
  void RunEvent();

  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string messageText;
  std::string parameterText;  // empty for any
  Binding onMessage;

  FIELDS(messageText, parameterText, onMessage)
  OPERATIONS(RunEvent)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
};

class QuestGraphMessageEventCave : public QuestGraphMessageEvent {};

// Lets the quests' windows and the traders' offers follow the language.
class QuestTextLocalizeBridge : public Component {
 public:
  void OnLocalize();

  void onEnable() override;
  void onDisable() override;
};

// Asks once whether the player wants to be shown around. Whoever asks again is told what he has answered.
class QuestionNeedsTraining : public Component {
 public:
  void AskNeedsTraining();

  OPERATIONS(AskNeedsTraining)
};
