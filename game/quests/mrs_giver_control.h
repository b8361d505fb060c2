#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "quest_runtime/messages.h"

class Scene;

// Stands between the quests and the world: it tells them where the survivor is and when a place has been cleared, and
// does what they ask of the game by message.
class MrsGiverControl : public Component, public QuestRuntime::MessageListener {
 public:
  // With a quest's id.
  static constexpr const char* kGiveQuest = "GiveQuest";      // nothing happens when he has it
  static constexpr const char* kLaunchQuest = "LaunchQuest";  // from its beginning

  static inline PerRun<Ref<MrsGiverControl>> Instance;

  void CheckQuests();
  void SendKilledAll();  // in a moment, and once until another enemy comes
  void SpawnLocationEvent(const std::string& nameScene);

  void onCreate() override { Instance = this; }
  void onEnable() override;
  void onDisable() override;

 private:
  using Message = QuestRuntime::Message;
  using Answer = std::pair<const char*, void (MrsGiverControl::*)(const Message&)>;
  static const std::vector<Answer>& answers();

  void OnMessage(const Message& message) override;
  void onSceneLoaded(Scene& scene);
  void onEnemyAdded(const Message&) { messageKilledAllSent = false; }
  void onEnemyDead(const Message&);
  void onDialogue(const Message&);
  void onLocationEvent(const Message& message) { SpawnLocationEvent(message.parameter); }
  void onBlockScene(const Message& message);
  void onUnblockScene(const Message&);
  void onTrainingAnswer(const Message& message);
  void onQuestGiven(const Message& message);
  void onQuestLaunched(const Message& message);
  void onBridgeWanted(const Message&);
  void onMainQuestWanted(const Message&);
  void onQuestChanged(const Message& message);

  bool messageKilledAllSent = false;
};
