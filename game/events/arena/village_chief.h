#pragma once

#include <string>

#include "game/core/interaction/interaction_object.h"

namespace Corvane::Inventory {
class QuestTrigger;
}

namespace Arena {

// The chief of the season's village. He takes what the season's tasks want delivered, one kind at a time.
class VillageChiefQuestGiver_OnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override { SpeakWith(); }
  void SpeakWith();
  bool CheckDeliveryTasks();  // true: his window has opened for something that the survivor carries

  Ref<Corvane::Inventory::QuestTrigger> questTrigger;
  std::string messageDefaultKey;
  std::string messageWishesKey;  // with {wishes}, while there are any

  FIELDS(questTrigger, messageDefaultKey, messageWishesKey)

 private:
  static std::string wishes();
};

}  // namespace Arena
