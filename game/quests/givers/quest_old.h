#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The tasks that come over the radio.
class QuestOld : public Component {
 public:
  static inline PerRun<Ref<QuestOld>> Instance;

  // Counts a kill for the tasks that ask for one of that kind.
  virtual void RaiderQuestKillFinish(const std::string& enemyName) = 0;
  virtual void QuestFinish() {}         // what the adventurer asked for was handed in
  virtual void ClearQuestsRaiders() {}  // their camp has left the older map
};
