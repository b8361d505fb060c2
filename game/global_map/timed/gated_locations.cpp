#include "game/global_map/timed/gated_locations.h"

#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/timed/timed_places.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "quest_runtime/journal.h"

REGISTER(GatedLocation)
REGISTER(UnusualDynamicLocations)
REGISTER(PrisonLocationManager)
REGISTER(BattlePassDynamicLocations)

namespace {

bool isSeasonActive() {
  return BattlePassController::Instance &&
         BattlePassController::Instance->GetBattlePassState() == BattlePassState::Active;
}

}  // namespace

void GatedLocation::Init() {
  if (GlobalMap::holdsSurvivor(*loc) || GlobalMap::endOfBagAt(*loc) > currentDate() || isOpen()) EnableLoc();
}

void GatedLocation::EnableLoc() {
  GlobalMap::showPlace(*loc, end());
}

bool UnusualDynamicLocations::isOpen() const {
  using QuestRuntime::QuestState;
  const auto* journal = playerJournal();
  if (!journal) return false;
  const QuestRuntime::Quest* quest = journal->quest(questID);
  if (!quest && !questID_alternative.empty()) quest = journal->quest(questID_alternative);
  const bool wasTold = quest && (quest->state() == QuestState::Active || quest->state() == QuestState::Successful);
  return wasTold || GameManager::Instance->LVL() >= minHeroLVL;
}

bool PrisonLocationManager::isOpen() const {
  return Stored::kPrisonEventActive.get();
}

bool BattlePassDynamicLocations::isOpen() const {
  return isSeasonActive() &&
         BattlePassController::Instance->NeedShowBattlepassVillage() == loc->GetConfiguration()->sceneToLoad;
}

std::optional<int> BattlePassDynamicLocations::end() const {
  if (!isSeasonActive()) return std::nullopt;
  const int left = towardZero((Stored::kSeasonEnd.get().value_or(DateTime()) - localNow()).totalSeconds());
  return left > 0 ? std::optional(currentDate() + left) : std::nullopt;
}
