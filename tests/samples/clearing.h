#pragma once

#include "engine/core/component.h"
#include "quest_runtime/action.h"

// The clearing is a small scene that shows a line of quests at work: somebody asks for help, three times.

// Keeps the journal of the clearing from one visit to the next.
class ClearingJournal : public Component {
 public:
  void onCreate() override;
  void onStart() override;
  void onDisable() override;

  int startOrder() const override { return 1; }
};

// Talks to whoever comes near.
class ClearingPerson : public Component {
 public:
  void onAreaEnter(Collider& other) override;
};

// A place to reach, or a thing to take along.
class ClearingFind : public Component {
 public:
  void onAreaEnter(Collider& other) override;

  std::string message;  // a composite one
  bool isTaken = false;

  FIELDS(message, isTaken)
};

// Puts something into the survivor's hands.
class ClearingGiftQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::string joint;
  std::string look;

  FIELDS(joint, look)
};
