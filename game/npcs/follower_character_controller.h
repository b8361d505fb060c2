#pragma once

#include "game/characters/loot_character_controller.h"

class Camera;
namespace QuestRuntime {
class Quest;
}

// Somebody who goes with the survivor and fights beside him.
class FollowerCharacterController : public LootCharacterController {
 public:
  enum class State { General, QuestGraph };  // who leads him: the survivor, or a quest

  virtual void StopFollowMainCharacter() { EnabledAsTarget = false; }

  State FollowerState = State::General;
  bool EnabledAsTarget = false;  // enemies go for him, too
  bool isReanimating = false;
  bool CanUseItems = false;
  Ref<Camera> UICamera;  // shows him in his window
  std::string npcID;
  Ref<QuestRuntime::Quest> quest;
};
