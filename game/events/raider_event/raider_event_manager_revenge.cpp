// What cheated raiders and the robbed do to the survivor's home. A theft is decided wherever he is when its hour is
// over, and carried out when he next comes home.

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "game/building/building_assistant.h"
#include "game/core/game_manager.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/events/raider_event/raider_faction_helper.h"
#include "game/events/theft/captive_quest.h"
#include "game/events/theft/home_theft.h"
#include "game/events/theft/theft_popups.h"
#include "game/global_map/classic/threats.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_spawn_settings.h"
#include "game/npcs/purse.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/windows/quest_herald.h"
#include "game/store/offers/offer_controller.h"
#include "game/world/scene_effects.h"

namespace RaiderEventSystem {

namespace {

bool isAtHome() {
  return GameManager::GetActiveSceneName() == SceneName::Home && BuildingAssistant::Instance;
}

}  // namespace

// Means something only once the start is set; with 0 it would look long overdue, so
// Raiders_GetStealStatus tests for that first. A start of 1000 leaves 1600 at 3000 and falls due
// at 4600.
int RaiderEventManager::Raiders_GetTimeToRevenge() const {
  return savedData.timeStartRaidersRevenge + TIME_TO_RAID_REVENGE - timeNow();
}

bool RaiderEventManager::Raiders_NeedAttackAtHomeAfterAWhile() const {
  return Raiders_GetStealStatus() == StealStatus::needToStealAfterAWhile;
}

// An attack and a theft exclude each other: after an attack no theft is due, and after a theft the
// answer stays wasASteal, which Raiders_RevengeAtHome_Cor does not act on.
StealStatus RaiderEventManager::Raiders_GetStealStatus() const {
  if (!savedData.needStartRaidersRevenge || savedData.timeStartRaidersRevenge == 0 || savedData.wasThereRaidersAttack)
    return StealStatus::dontNeedToSteal;
  if (savedData.wasThereRaidersSteal) return StealStatus::wasASteal;
  return Raiders_GetTimeToRevenge() <= 0 ? StealStatus::needToSteal : StealStatus::needToStealAfterAWhile;
}

Routine RaiderEventManager::Raiders_RevengeAtHome_Cor() {
  DebugLog("Запущен таймер, скоро придут нас атаковать рейдеры");
  while (isAtHome() && (Raiders_NeedAttackAtHomeAfterAWhile() || !QuestHerald::isQuiet())) co_await seconds(1);
  // The loop also ends when he leaves home, so place and status are both asked again before
  // anybody is sent.
  const bool isThere = isAtHome() && !LocationLoader::isChangingScene();
  if (isThere && Raiders_GetStealStatus() == StealStatus::needToSteal) Raiders_AttackAtHome();
}

void RaiderEventManager::Raiders_AttackAtHome() {
  DebugLog("Атакован рейдерами рейдерами");
  const std::string& attackers = factionHelper->GetSettingsForHomeAttack(savedData.allyFaction);
  LocationManager::Instance->GenerateDynamicObjects(loadTemplate(attackers)->find<LocationSpawnSettings>());
  tellPlayer("Raiders/AttackOnHome");
  // Keeps the same hour from ending in a theft as well, once he is back on the map.
  savedData.wasThereRaidersAttack = true;
  TryToFinishCurrentRaidEvent();
}

void RaiderEventManager::Raiders_StealBy() {
  DebugLog("ограблен рейдерами");
  // Only notes the theft. The items are taken by StealAndShowItems when he is home.
  savedData.wasThereRaidersSteal = true;
  Save();
}

// Whoever has quit before he could answer is asked again.
bool RaiderEventManager::Survivor_NeedStartRevenge() const {
  // hasDemanded_ is not kept in savedData, so in a new run it is false and a demand whose hour is
  // still running is shown once more.
  const bool isAskedAgain = !hasDemanded_ && Survivor_GetStealStatus() == StealStatus::needToStealAfterAWhile;
  // Paying sets the start back to 0, which looks like a demand not yet made; wasPayedToSurvivor is
  // what stops a second one.
  return (savedData.timeStartSurvivorRevenge == 0 || isAskedAgain) && savedData.wasEnteringOnRobberyLocation &&
         !savedData.wasPayedToSurvivor;
}

void RaiderEventManager::Survivor_StartRevenge() {
  // A repeated demand keeps its first start, so starting the game again does not lengthen the
  // hour.
  if (savedData.timeStartSurvivorRevenge == 0) savedData.timeStartSurvivorRevenge = timeNow();
  hasDemanded_ = true;
  Save();
  QuestHerald::whenQuiet(*this, [this] { instantiate(*survivourWarningPopup, &OfferController::popupParent()); });
}

// A theft that has happened outweighs everything else. Otherwise a demand made at 2000 is a threat
// until 5599 and a theft from 5600 on, unless he has paid.
StealStatus RaiderEventManager::Survivor_GetStealStatus() const {
  if (savedData.wasThereSurvivorSteal) return StealStatus::wasASteal;
  if (savedData.timeStartSurvivorRevenge == 0 || savedData.wasPayedToSurvivor) return StealStatus::dontNeedToSteal;
  const bool isHourOver = timeNow() >= savedData.timeStartSurvivorRevenge + TIME_TO_SURVIVOR_REVENGE;
  return isHourOver ? StealStatus::needToSteal : StealStatus::needToStealAfterAWhile;
}

void RaiderEventManager::Survivor_StealItems() {
  DebugLog("ограблен Выжившим");
  savedData.wasThereSurvivorSteal = true;
  Save();
}

bool RaiderEventManager::Survivor_EnoughGoldForPayTo() {
  return GameManager::Instance->gold() >= PRICE_FOR_SURVIVOUR;
}

// True means that the popup may close, not that gold was spent: when the hour is over or nothing
// is owed, it charges nothing and still answers true.
bool RaiderEventManager::Survivor_PayTo() {
  // His demand may have been left open for longer than his patience lasts.
  if (Survivor_GetStealStatus() != StealStatus::needToStealAfterAWhile) return true;
  GameManager& game = *GameManager::Instance;
  if (!Survivor_EnoughGoldForPayTo()) {
    game.OpenStore("Map", "coins");
    return false;
  }
  DebugLog("Откупился от выжившего");
  Corvane::Inventory::Purse::spendGold(PRICE_FOR_SURVIVOUR);
  savedData.wasPayedToSurvivor = true;
  savedData.timeStartSurvivorRevenge = 0;
  TryToFinishCurrentRaidEvent();
  return true;
}

bool RaiderEventManager::isTheftToBeShown() const {
  return IsActive() && ((savedData.wasThereRaidersSteal && !savedData.wereShownItemsStolenByRaiders) ||
                        (savedData.wasThereSurvivorSteal && !savedData.wereShownItemsStolenBySurvivor));
}

Routine RaiderEventManager::findHomeRobbed() {
  // Boxes and walls have to stand before anybody can break in.
  co_await nextFrame();
  co_await until([] { return !LocationLoader::isChangingScene(); });
  while (isAtHome() && !QuestHerald::isQuiet()) co_await nextFrame();
  if (!isAtHome()) co_return;
  // Read before StealAndShowItems, which marks the thefts as shown and would make this false.
  const bool holdsQuestsBack = isTheftToBeShown();
  StealAndShowItems();
  if (holdsQuestsBack) {
    co_await nextFrame();
    // Quests are checked only after the popups about the theft have been closed.
    co_await until([] { return OfferController::CountActivePopup == 0; });
    if (QuestsController::Instance) QuestsController::Instance->CheckRunQuest();
  }
  // StealAndShowItems may have finished the deal, so IsActive is asked afresh.
  if (IsActive() && Raiders_GetStealStatus() != StealStatus::dontNeedToSteal) co_await Raiders_RevengeAtHome_Cor();
}

// All thieves who were there since his last visit, in one frame and with one list.
void RaiderEventManager::StealAndShowItems() {
  std::vector<RaidFactions> thieves;
  if (isTheftToBeShown()) {
    // The exchange reads the flag and sets it in one go, so a theft is shown once. It has to stand
    // behind the test for the theft: run without one, it would mark as shown a theft still to
    // come.
    if (savedData.wasThereRaidersSteal && !std::exchange(savedData.wereShownItemsStolenByRaiders, true)) {
      thieves.push_back(savedData.allyFaction);
      if (CaptiveQuestContoller::Instance) CaptiveQuestContoller::Instance->RunCaptiveQuest();
    }
    if (savedData.wasThereSurvivorSteal && !std::exchange(savedData.wereShownItemsStolenBySurvivor, true))
      thieves.push_back(savedData.enemyFaction);
    // Saves the flags even when the jammer ends the function below. The factions are already in
    // the list should the deal be finished here.
    TryToFinishCurrentRaidEvent();
  }
  // Those of the older map belong to no faction.
  if (Classic::Theft::takeOwed()) thieves.push_back(RaidFactions::None);
  if (thieves.empty()) return;

  const RaidFactions first = thieves.front();
  // With the jammer at work nothing is taken, yet the thefts count as dealt with. Only the first
  // thief is named, here as in the list of stolen items.
  if (HomeTheft::isJammed()) {
    return JammerProtectionPopup::show(factionHelper->GetIcon(first), factionHelper->GetWereAttackedByKey(first),
                                       factionHelper->GetJammerProtectionKey(first));
  }
  HomeTheft theft;
  for (const RaidFactions thief : thieves)
    thief == RaidFactions::None ? theft.byThiefOfOlderMap() : theft.byThiefOfIsland(DropItemsScheme::raiders);
  theft.remember();
  // Thieves who found nothing to take leave no popup.
  if (!theft.stolen().empty()) RaiderStealItemsPopup::show(theft.stolen(), factionHelper->GetWereAttackedByKey(first));
}

}  // namespace RaiderEventSystem
