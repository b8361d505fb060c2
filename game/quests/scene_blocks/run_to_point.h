#pragma once

#include <string>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"

class Agent;

// Runs somebody to a named point when a quest can't go on without it. It takes his legs over for good, tries other
// ways when he is stuck, and in the end puts him there.
class QuestNpcReliableRunToPoint : public Component, public QuestRuntime::MessageListener {
 public:
  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string TakeControlMessage = "GS_Escaped";
  std::string NpcName = "GS_Lisa";
  std::string AfterTakeControlMessage = "Zaderadel:RunRun";
  float RunSpeed = 4;
  float ArriveDistance = 0.6f;
  float StuckTime = 2;
  int MaxRepaths = 3;

  FIELDS(TakeControlMessage, NpcName, AfterTakeControlMessage, RunSpeed, ArriveDistance, StuckTime, MaxRepaths)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
  void sendTo(const std::string& pointName);
  void takeControl();
  Routine run(std::string pointName, Vector3 point);
  bool headFor(Vector3 target);
  void putOn(Vector3 target);
  void showRunning(bool isRunning);

  Ref<Agent> agent_;
  RoutineHandle running_;
};
