#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Particles;

// What a scene tells the quests.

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
