#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The picture over the game: bars, buttons, hints and messages. There is none outside the playable scenes.
class Status : public Component {
 public:
  static inline PerRun<Ref<Status>> Instance;

  virtual void AddExpInfo(int AddEXP) = 0;
  virtual void AddQuestMessage(const std::string& message) = 0;
  virtual void SetCountReanimator(int count) = 0;
  virtual void UpdateCountInventory() = 0;
  virtual void UpdateLocationName() = 0;
};
