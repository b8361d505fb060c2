#pragma once

#include "game/characters/loot_character_controller.h"
#include "game/quests/actions/follower_settings.h"
#include "game/quests/quest_helpers.h"
#include "quest_runtime/quest.h"

class Camera;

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
