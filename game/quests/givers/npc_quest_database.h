#pragma once

#include "engine/core/reflection.h"
#include "quest_runtime/library.h"

// One quest of somebody's line of quests, and how many seconds pass before it begins.
struct QuestEssence {
  int launchDelay();  // drawn anew each time, and less than the upper bound

  Ref<QuestRuntime::Quest> quest;
  int launchDelayMin = 0;
  int launchDelayMax = 3600;

  FIELDS(quest, launchDelayMin, launchDelayMax)
};

// The quests that somebody gives one after the other.
struct NpcQuestDatabase {
  std::string questLineName;  // also the key under which the last one that he gave is stored
  bool isQuestRepeat = false;
  Ref<QuestRuntime::Database> questDatabase;
  std::vector<QuestEssence> questList;

  FIELDS(questLineName, isQuestRepeat, questDatabase, questList)
};
