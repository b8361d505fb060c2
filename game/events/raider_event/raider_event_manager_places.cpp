// The raiders' camp and the house to rob. They come and go only while the map is open, and never from under him.

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/saving/shared_values.h"
#include "game/crafting/benches/item_views.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/events/raider_event/raider_quest_giver_controller.h"
#include "game/global_map/global_map_handle.h"
#include "game/quests/windows/quest_herald.h"

namespace RaiderEventSystem {

namespace {

using GlobalMap::GlobalMapHandle;

constexpr int kLeastTimeOfCamp = 1800;  // with less left, it is put on the map anew beside the house

bool isMapOpen() {
  return GameManager::GetActiveSceneName() == SceneName::MapScene;
}

}  // namespace

// Counts from the camp's own coming until the house exists, then from that of the house. A camp
// made at 1000 has 6800 left at 5000; if the house comes at that moment, it has 10820. That is 20
// more than the house gets, so the camp outlasts it. The result goes negative once the time is
// over.
int RaiderEventManager::RaidCamp_TimeToDestroy() const {
  if (savedData.timeCreatedRobberyLocation == 0)
    return savedData.timeCreatedRaidCamp + TIME_LIVE_RAID_CAMP_1 - timeNow();
  return savedData.timeCreatedRobberyLocation + TIME_LIVE_RAID_CAMP_2 - timeNow();
}

int RaiderEventManager::RobberyLocation_TimeToDestroy() const {
  return savedData.timeCreatedRobberyLocation + TIME_LIVE_ROBBERY_LOCATION - timeNow();
}

LocationStatus RaiderEventManager::RaidCamp_GetStatus() const {
  using enum LocationStatus;
  // The flag is tested first because the creation time stays set after the camp has gone.
  if (savedData.wasRaidsCampDestroyed) return wasDestory;
  if (savedData.timeCreatedRaidCamp == 0)
    return savedData.offerStatus == RaiderOfferStatus::accepted ? needCreate : dontCreate;
  const bool isOver = RaidCamp_TimeToDestroy() <= 0 || savedData.wasDealWithRaidersFinished;
  // needDestroyAfterAWhile thus also covers a camp that is overdue but may not be hidden at the
  // moment; the next pass of watchMap asks again.
  return isOver && GlobalMapHandle::Instance().GetAbilityToHideRaiderLocation() ? needDestroy : needDestroyAfterAWhile;
}

LocationStatus RaiderEventManager::RobberyLocation_GetStatus() const {
  using enum LocationStatus;
  if (savedData.wasRobberyLocationDestroyed) return wasDestory;
  // Raiders_GiveCoordinats sets the flag read here. As settleOnMap calls it before settling the
  // house, both can happen in one pass.
  if (savedData.timeCreatedRobberyLocation == 0) return savedData.wereCoordinatesTaken ? needCreate : dontCreate;
  const bool isOver = RobberyLocation_TimeToDestroy() <= 0;
  return isOver && GlobalMapHandle::Instance().GetAbilityToHideRobberyLocation() ? needDestroy : needDestroyAfterAWhile;
}

// Ends by itself when the map closes or the deal is over, which settleOnMap may bring about.
// Skipping a pass while the herald is busy loses nothing, because what is due is worked out from
// stored times and flags, not counted in passes.
Routine RaiderEventManager::watchMap() {
  for (;;) {
    co_await seconds(1);
    if (!isMapOpen() || !IsActive()) co_return;
    if (QuestHerald::isQuiet()) settleOnMap();
  }
}

// Does whatever has fallen due. Answers whether the player was told something.
bool RaiderEventManager::settleOnMap() {
  // With all tasks done he is spared the way back to their camp.
  if (Raiders_NeedGiveCoordinates() && !savedData.wasDealWithRaidersFinished) Raiders_GiveCoordinats();
  settleRobberyLocation();
  // Asked before the demand is made, since Survivor_StartRevenge changes the very fields this
  // answer is drawn from.
  const bool isThreatened = Survivor_NeedStartRevenge();
  if (isThreatened) Survivor_StartRevenge();
  if (Survivor_GetStealStatus() == StealStatus::needToSteal) Survivor_StealItems();
  // The camp is settled before the raiders' theft is looked at, because its leaving may start
  // their hour. An hour begun in this pass still has 3600 to run, so the theft falls to a later
  // one.
  const bool hasNewsOfCamp = settleCamp();
  if (Raiders_GetStealStatus() == StealStatus::needToSteal) Raiders_StealBy();
  return isThreatened || hasNewsOfCamp;
}

bool RaiderEventManager::settleCamp() {
  const LocationStatus status = RaidCamp_GetStatus();
  if (status == LocationStatus::needDestroy) return RaidCamp_DestroyOnGlobalMap();
  if (status == LocationStatus::needCreate) RaidCamp_CreateOnGlobalMap();
  return status == LocationStatus::needCreate;
}

void RaiderEventManager::settleRobberyLocation() {
  const LocationStatus status = RobberyLocation_GetStatus();
  if (status == LocationStatus::needDestroy) RobberyLocation_DestroyOnGlobalMap();
  if (status == LocationStatus::needCreate) RobberyLocation_CreateOnGlobalMap();
}

void RaiderEventManager::RaidCamp_CreateOnGlobalMap() {
  DebugLog("Была на карте создана стоянка рейдеров");
  // A creation time other than 0 moves the status on from needCreate; without it the camp would be
  // made anew at each pass.
  savedData.timeCreatedRaidCamp = timeNow();
  GlobalMapHandle::Instance().ShowRaiderLocation(savedData.allyFaction);
  RaiderQuestGiverController::Instance->SetTimerForMainQuest(TIME_LIVE_RAID_CAMP_1);
  Save();
  if (Stored::kCurrentLocation.get() == textOf(GlobalMap::LocationNameKey::Home))
    QuestHerald::whenQuiet(scenes().active(), [this] { say({"Offer/PlaceOfMeet"}); });
}

// Whoever lets them leave with their tasks taken and nothing shared has cheated them. Answers whether he has.
bool RaiderEventManager::RaidCamp_DestroyOnGlobalMap() {
  DebugLog("Стоянка рейдеров удалена");
  GlobalMapHandle::Instance().HideRaiderLocation();
  savedData.wasRaidsCampDestroyed = true;
  // Worked out before Raiders_DoNotShareWith, which marks the deal as finished and would turn the
  // answer to false.
  const bool cheats = savedData.questStatus != RaiderQuestStatus::doNotTake && !savedData.wasDealWithRaidersFinished;
  if (cheats) Raiders_DoNotShareWith();
  // Also starts the hour for someone who refused the share earlier, in talk with the chief. If
  // that already led to an attack on his home, Raiders_GetStealStatus ignores the time set here.
  if (savedData.needStartRaidersRevenge) savedData.timeStartRaidersRevenge = timeNow();
  TryToFinishCurrentRaidEvent();
  return cheats;
}

void RaiderEventManager::RobberyLocation_CreateOnGlobalMap() {
  DebugLog("Была на карте создана рейд локация");
  // Has to be measured before the next line, after which the camp's time counts from the house and
  // would be 10820. A camp made at 1000 with the house coming at 10500 has 1000 + 10800 - 10500 =
  // 1300 left, less than 1800, so it is shown again.
  const bool isCampLeaving = RaidCamp_TimeToDestroy() < kLeastTimeOfCamp;
  savedData.timeCreatedRobberyLocation = timeNow();
  if (isCampLeaving) GlobalMapHandle::Instance().ShowRaiderLocation(savedData.allyFaction);
  GlobalMapHandle::Instance().ShowRobberyLocation(savedData.enemyFaction);
  Save();
}

void RaiderEventManager::RobberyLocation_DestroyOnGlobalMap() {
  DebugLog("Рейд локация была удалена");
  GlobalMapHandle::Instance().HideRobberyLocation();
  savedData.wasRobberyLocationDestroyed = true;
  TryToFinishCurrentRaidEvent();
}

void RaiderEventManager::DoActionsOnEnterRaiderCamp() {
  // A time other than 0 means he has been here during this deal, so the sound is played at the
  // first visit only.
  if (!IsActive() || savedData.timeFirstEnteredAtRaidCamp != 0) return;
  savedData.timeFirstEnteredAtRaidCamp = timeNow();
  Save();
  Corvane::Inventory::playSound("Audio/Raiders/Boom");
}

void RaiderEventManager::DoActionsOnEnterRobberyLocation() {
  if (!IsActive() || savedData.timeCreatedRobberyLocation == 0) return;
  DebugLog("Зашли на рейд локацию");
  // Two things hang on this flag: isShareDue, which lets him bring the share, and
  // Survivor_NeedStartRevenge, which brings the robbed man's demand.
  savedData.wasEnteringOnRobberyLocation = true;
  Save();
  RaiderQuestGiverController::Instance->SendMessage_EnterOnRobberyLocation();
}

}  // namespace RaiderEventSystem
