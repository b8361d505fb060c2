#pragma once

#include "engine/core/reflection.h"
#include "quest_runtime/quest.h"

// One quest of somebody's line of quests, and how many seconds pass before it begins.
struct QuestEssence {
  Ref<QuestRuntime::Quest> quest;
  int launchDelayMin = 0;
  int launchDelayMax = 3600;

  FIELDS(quest, launchDelayMin, launchDelayMax)
};
