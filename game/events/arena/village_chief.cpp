/*
 * Answers a talk with the chief from the season's open deliveries. If the survivor has something
 * that is wanted, the delivery window opens; otherwise an alert lists what is still missing, or
 * shows the default message when nothing is.
 */
#include "game/events/arena/village_chief.h"

#include <fmt/format.h>

#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/npcs/exchanges/trader_triggers.h"
#include "game/quests/belongings.h"
#include "game/quests/quest_utilities.h"

REGISTER(Arena::VillageChiefQuestGiver_OnApplyInteraction)

namespace Arena {

void VillageChiefQuestGiver_OnApplyInteraction::SpeakWith() {
  // The controller is checked first because both CheckDeliveryTasks and wishes use it without
  // asking again.
  if (!BattlePassController::Instance || CheckDeliveryTasks()) return;
  const std::string wanted = wishes();
  QuestUtilities::ShowAllert(
      {wanted.empty() ? messageDefaultKey : replaced(localisation().textOrTerm(messageWishesKey), "{wishes}", wanted)});
}

std::string VillageChiefQuestGiver_OnApplyInteraction::wishes() {
  std::string list;
  for (const auto& [item, missing] : BattlePassController::Instance->openDeliveries()) {
    const auto* kind = Framework::Inventory::ItemManager::database()->item(item);
    // An item that the database doesn't know is left out of the list, and the comma depends on
    // what is already there, so none leads or trails.
    if (kind) list += fmt::format("{}{} × {}", list.empty() ? "" : ", ", kind->nameLocalize(), missing);
  }
  return list;
}

bool VillageChiefQuestGiver_OnApplyInteraction::CheckDeliveryTasks() {
  for (const auto& [item, missing] : BattlePassController::Instance->openDeliveries()) {
    if (countAtHand(item) == 0) continue;
    questTrigger->ShowWindow(static_cast<int>(item), missing);
    // The first match ends the search, so that one talk opens one window.
    return true;
  }
  return false;
}

}  // namespace Arena
