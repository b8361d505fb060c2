/*
 * Plain data whose members are listed for reflection, so a new one has to go into FIELDS too; what
 * isn't set keeps its default, such as 100 health and `Injured`.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/enumeration.h"
#include "engine/core/reflection.h"

ENUM(FollowerDeathState, Dead, Injured)

// What a quest says of the follower whom it brings.
struct FollowerSettings {
  std::string npc_ID;
  std::string npc_LocalizationNameKey;
  int npc_StartHealth = 100;
  FollowerDeathState npc_DeathState = FollowerDeathState::Injured;
  bool npc_UseRagdoll = false;
  bool savePosition = false;
  std::vector<std::string> inactiveQuestMessages;

  FIELDS(npc_ID, npc_LocalizationNameKey, npc_StartHealth, npc_DeathState, npc_UseRagdoll, savePosition,
         inactiveQuestMessages)
};
