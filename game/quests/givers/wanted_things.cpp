/*
 * Asks the traders, the radio tasks and the ferry in turn whether they want an item, and stops at
 * the first yes.
 */
#include "game/quests/givers/wanted_things.h"

#include "game/quests/givers/ferry_stops.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/quests/radio/quest_old.h"

bool isWantedForErrand(uint32_t item) {
  const TraderQuestsGiverBaseController* const traders[] = {AdventurerGiverController::Instance,
                                                            LarsonGiverController::Instance};
  // A trader who has not been created in this run is null and simply wants nothing.
  return std::ranges::any_of(traders, [item](const auto* who) { return who && who->IsFoundQuestItem(item); }) ||
         (QuestOld::Instance && QuestOld::Instance->IsFoundQuestItem(static_cast<ItemName>(item))) ||
         JohnnyForkBoat2WayController::IsQuestItem(item);
}
