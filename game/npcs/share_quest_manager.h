#pragma once

#include "engine/core/component.h"

ENUM(TypeQuest, adventure)

// The quest that goes with an offer of the adventurer. It stands on the object of the share manager.
class ShareQuestManager : public Component {
 public:
  virtual void AddQuest(TypeQuest typeQuest, int index, int durationSeconds, int percent, int needCountQuest) = 0;
  virtual void DeleteQuest() = 0;
};
