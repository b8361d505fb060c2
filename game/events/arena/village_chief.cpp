#include "game/events/arena/village_chief.h"

#include "game/inventory/inventory_manager.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/npcs/exchanges/trader_triggers.h"
#include "game/quests/quest_utilities.h"

REGISTER(Arena::VillageChiefQuestGiver_OnApplyInteraction)

namespace Arena {

void VillageChiefQuestGiver_OnApplyInteraction::SpeakWith() {
  if (BattlePassController::Instance && !CheckDeliveryTasks()) QuestUtilities::ShowAllert({messageDefaultKey});
}

bool VillageChiefQuestGiver_OnApplyInteraction::CheckDeliveryTasks() {
  for (const auto& [item, missing] : BattlePassController::Instance->openDeliveries()) {
    if (InventoryManager::GetItemCount(item, false) == 0) continue;
    questTrigger->ShowWindow(static_cast<int>(item), missing);
    return true;
  }
  return false;
}

}  // namespace Arena
