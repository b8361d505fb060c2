/*
 * Draws a pause between bounds first raised to zero or more; 60 and 30 give 60.
 */
#include "game/quests/givers/npc_quest_database.h"

#include <algorithm>

#include "engine/core/run.h"

int QuestEssence::launchDelay() {
  launchDelayMin = std::max(launchDelayMin, 0);
  launchDelayMax = std::max(launchDelayMax, 0);
  return launchDelayMax > launchDelayMin ? dice().below(launchDelayMin, launchDelayMax) : launchDelayMin;
}
