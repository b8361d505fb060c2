#pragma once

#include "game/characters/loot_character_controller.h"
#include "game/quests/quest_helpers.h"
#include "quest_runtime/quest.h"

class Camera;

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

// Somebody who goes with the survivor and fights beside him.
class FollowerCharacterController : public LootCharacterController {
 public:
  enum class State { General, QuestGraph };  // who leads him: the survivor, or a quest

  virtual void SetQuestReference(QuestRuntime::Quest& owner, const FollowerSettings& settings) {
    quest = &owner;
    npcID = settings.npc_ID;
    StartHealth = settings.npc_StartHealth;
    for (auto* event : object().findAll<QuestGraphMessageEvent>()) event->parameterText = npcID;
  }
  virtual void StopFollowMainCharacter() { EnabledAsTarget = false; }

  State FollowerState = State::General;
  bool EnabledAsTarget = false;  // enemies go for him, too
  bool isReanimating = false;
  bool CanUseItems = false;
  Ref<Camera> UICamera;  // shows him in his window
  std::string npcID;
  Ref<QuestRuntime::Quest> quest;
};
