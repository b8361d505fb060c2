/*
 * Decides, when the map opens, whether a place with a condition is shown. Init holds the common
 * rule and asks each kind of place through isOpen, end and closed. A place that holds the
 * survivor, or a bag that still lasts, is shown whatever its condition says. Only the season's
 * village does anything when it is closed: it mails back what was left there.
 */
#include "game/global_map/timed/gated_locations.h"

#include "engine/core/scene.h"
#include "game/building/model/building_model.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/crafting/table/table_lines.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/timed/timed_places.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_record.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/store/store_mail_box.h"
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
  const bool isNeeded = GlobalMap::holdsSurvivor(*loc) || GlobalMap::endOfBagAt(*loc) > currentDate();
  // The condition of the ?: is the whole of `isNeeded || isOpen()`. So closed() can't empty the
  // village while the survivor is in it or his bag still lasts.
  isNeeded || isOpen() ? EnableLoc() : closed();
}

void GatedLocation::EnableLoc() {
  // A place kept on only for the survivor or a bag gets no countdown when end() gives none.
  GlobalMap::showPlace(*loc, end());
}

bool UnusualDynamicLocations::isOpen() const {
  using QuestRuntime::QuestState;
  const auto* journal = playerJournal();
  // Without a journal the place stays closed, even for a survivor of high enough level.
  if (!journal) return false;
  const QuestRuntime::Quest* quest = journal->quest(questID);
  // A first quest that is in the journal in some other state still rules out the alternative; the
  // level can open the place all the same.
  if (!quest && !questID_alternative.empty()) quest = journal->quest(questID_alternative);
  const bool wasTold = quest && (quest->state() == QuestState::Active || quest->state() == QuestState::Successful);
  return wasTold || GameManager::Instance->LVL() >= minHeroLVL;
}

bool PrisonLocationManager::isOpen() const {
  return Stored::kPrisonEventActive.get();
}

bool BattlePassDynamicLocations::isOpen() const {
  // The season is asked first because that also makes sure that Instance isn't null.
  return isSeasonActive() &&
         BattlePassController::Instance->NeedShowBattlepassVillage() == loc->GetConfiguration()->sceneToLoad;
}

std::optional<int> BattlePassDynamicLocations::end() const {
  if (!isSeasonActive()) return std::nullopt;
  // The season ends at a date of the local clock, but the map counts in currentDate, so the
  // seconds left are carried over: 90 left at 1000 give 1090. Once none are left there is no end.
  const int left = towardZero((Stored::kSeasonEnd.get().value_or(DateTime()) - localNow()).totalSeconds());
  return left > 0 ? std::optional(currentDate() + left) : std::nullopt;
}

void BattlePassDynamicLocations::closed() const {
  using Corvane::Inventory::ObjectSaverLoader;
  const auto village = parseEnum<BuildingSceneName>(textOf(loc->GetConfiguration()->sceneToLoad));
  auto* mail = findFirst<StoreMailBox>(Inactive::Include);
  // Returns before anything is taken out, so without a mail box the things stay stored for a later
  // opening of the map.
  if (!village || !mail) return;
  for (const auto& store : BuildingModel::of(*village)->GetBuiltFurniture()) {
    const bool isBox = store->BuildingInventoryItem()->isBox;
    for (const auto& stack : ObjectSaverLoader::GetSaved(store->uniqueName, isBox)) {
      mail->sendBack({stack.ID, 0, stack.amount, stack.durability, stack.repair, stack.weaponModsList});
      // Each stack is cut from the store once mailed; otherwise every later opening of the map
      // would send it again.
      ObjectSaverLoader::CutItemFromSaved(store->uniqueName, stack.ID, stack.amount, 0, isBox);
    }
    for (const auto& thing : Corvane::Inventory::thingsOnLines(store->uniqueName)) mail->sendBack(thing);
    // Comes after the things on the lines have been read and mailed, since it drops the work they
    // belong to.
    ObjectSaverLoader::ForgetWorkOf(store->uniqueName);
  }
}
