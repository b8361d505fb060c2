#pragma once

#include "engine/core/per_run.h"
#include "quest_runtime/messages.h"

class Particles;
namespace QuestRuntime {
class Quest;
}

// What ties the objects of a scene to the state of the quests.

// Footprints that form one by one behind somebody unseen, who walks the path of the mover on this object.
class FootStepMark : public Component {
 public:
  void StartMoving() { start(walk()); }

  Ref<Particles> _particleSystemL;
  Ref<Particles> _particleSystemR;
  float Delay = 0;         // between two prints
  std::string messageStr;  // for the quests, when the trail begins

  FIELDS(_particleSystemL, _particleSystemR, Delay, messageStr)
  OPERATIONS(StartMoving)

 private:
  Routine walk();
  void step();

  bool footLeft = false;  // has stepped last
};

// Says by its name that its object was switched on, as at the end of a cutscene.
class FireEvent : public Component {
 public:
  static inline PerRun<Event<const std::string&>> EventHasHappend;

  void onEnable() override { EventHasHappend(uniqueName); }

  std::string uniqueName;

  FIELDS(uniqueName)
};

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

// Calls the enemies of a quest to the home, and lets it go on where they are found dead.
class HomeMobsController : public Component {
 public:
  void SpawnMobs();

  void onStart() override;
  int startOrder() const override { return 1; }  // after the enemies have joined the location

  std::string QuestID;
  std::string QuestNode;
  std::string QuestMessage;
  std::string QuestMessageSecond;

  FIELDS(QuestID, QuestNode, QuestMessage, QuestMessageSecond)
  OPERATIONS(SpawnMobs)
};

// The container that the sea has brought. A quest opens it, and it stays open until its beach is made anew.
class SeaGifts_OpenContainer : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message& message) override;

  void onStart() override;
  void onDisable() override { unlisten(this); }

  std::string stringKey = "SeaGifts_OpenContainer";  // the message, and the stored value

  FIELDS(stringKey)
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
