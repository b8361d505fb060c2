#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

namespace QuestRuntime {
class Quest;
}

// What is there, or gone, by the state of a quest.

// Only there while its quest is active. The quest can also have the location forget it.
class EventObject : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr const char* MESSAGE_ClearObjectSave = "MESSAGE_ClearObjectSave";

  static void leaveUnlessActive(Object& object, std::string_view questID);
  static void forget(const Object& object);

  void OnMessage(const QuestRuntime::Message& message) override;

  void onStart() override { leaveUnlessActive(object(), questID); }
  void onEnable() override { listen(this, MESSAGE_ClearObjectSave); }
  void onDisable() override { unlisten(this); }
  int startOrder() const override { return 1; }  // after its object has written its first record

  std::string questID;

  FIELDS(questID)
};

// No longer there once its quest has succeeded.
class DestroyerGameObject : public Component {
 public:
  void onCreate() override;

  bool flagSetInactive = false;  // only hidden
  std::string QuestID;

  FIELDS(flagSetInactive, QuestID)

 private:
  void check();
};

// The chief's wife is away while one of these quests needs her.
class ChiefWivesQuestController : public Component {
 public:
  void onStart() override { callLater(this, &ChiefWivesQuestController::check, 0); }

  std::vector<Ref<QuestRuntime::Quest>> questsShepherd;
  Ref<Object> ChiefWive;

  FIELDS(questsShepherd, ChiefWive)

 private:
  void check();
};

// Takes a sealed container away for good at either of two messages.
class SealedChestDestroyer : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message& message) override;

  void onEnable() override;
  void onDisable() override { unlisten(this); }

  std::string QuestMessage;
  std::string SecondQuestMessage;

  FIELDS(QuestMessage, SecondQuestMessage)
};

// A thing that some tasks need: where it stands, they can be offered.
class InterestPlaceQuestHelper : public Component {
 public:
  void onCreate() override;
  void onDestroy() override;

  std::vector<Ref<QuestRuntime::Quest>> questsCanActivate;

  FIELDS(questsCanActivate)
};
