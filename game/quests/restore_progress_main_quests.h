#pragma once

#include "engine/core/component.h"
#include "quest_runtime/quest.h"

// Brings a player's story back to the quest that the operators of the game name for him, after he has agreed: what
// comes before it counts as done, what comes after it is still to come.
class RestoreProgressMainQuests : public Component {
 public:
  void RequestConfirmed();
  void RequestReject();

  void onCreate() override;

  Ref<Object> confirmationPopup;
  Ref<QuestRuntime::Quest> quest_Bunker_Tutorial;

  FIELDS(confirmationPopup, quest_Bunker_Tutorial)
  OPERATIONS(RequestConfirmed, RequestReject)

 private:
  Routine ShowPopup();
};
