/*
 * Moves the survivor's standing with the raiders forward, one stored step at a time. Each public
 * step first goes through step(), and its effects on the map, quests and reputation follow only if
 * that succeeded. The way ends when forgetIfDue finds the camp closed for more than a day and sets
 * the standing back to None.
 */
#include "game/events/radio/raider_status.h"

#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/global_map/classic/passing_place.h"
#include "game/global_map/classic/threats.h"
#include "game/quests/radio/quest_old.h"
#include "game/services/game_analitics_manager.h"
#include "game/world/scene_effects.h"

namespace RadioRaiders {
namespace {

// Among the passing places of the older map.
constexpr int kTheirCamp = 4;
constexpr int kTheirTarget = 5;

// Changes nothing unless the standing is exactly from, so a second click can't pay or punish
// twice.
bool step(Standing from, Standing to) {
  if (kStatus.get() != from) return false;
  kStatus.set(to);
  SavedGame::askForSave();
  return true;
}

void letCampStay(int seconds) {
  Classic::PassingPlace::named(Classic::kRaiderCamp).setSecondsLeft(seconds);
}

}  // namespace

bool answerCall() {
  if (!step(Standing::None, Standing::CallAnswered)) return false;
  Classic::askForPlace(kTheirCamp);
  // 0 means that the camp hasn't closed, which keeps forgetIfDue from acting on the time of an
  // earlier camp.
  kCampClosedAt.set(0);
  GameManager::Instance->GenarateReputationShop();
  return true;
}

void takeTasks() {
  if (step(Standing::CallAnswered, Standing::TasksGiven) && QuestOld::Instance)
    QuestOld::Instance->GenerateRaidersStartedQuests();
}

void agreeToRaid() {
  if (!step(Standing::TasksDone, Standing::RaidAgreed)) return;
  Classic::askForPlace(kTheirTarget);
  letCampStay(kSecondsInDay);
  if (QuestOld::Instance) QuestOld::Instance->RaidersCloseCoordOpenShare();
  tellPlayer("Raiders/GoodLuck");
}

void share(int reputation) {
  if (!step(Standing::RaidAgreed, reputation > 0 ? Standing::Shared : Standing::Cheated)) return;
  if (reputation > 0) {
    GameManager::Instance->SetReputation(GameManager::Instance->Reputation() + reputation);
    GameAnaliticsManager::count(GameAnaliticsManager::reputation_earned, reputation);
  } else {
    // The cheated raiders' camp is left no time at all, in place of the day that agreeToRaid gave
    // it.
    letCampStay(0);
  }
  tellPlayer(reputation > 0 ? "Raiders/Raider_Notification2" : "Raiders/Raider_Notification1");
  if (QuestOld::Instance) QuestOld::Instance->RaidersShare();
}

bool forgetIfDue() {
  if (kStatus.get() == Standing::None) return false;
  const int now = currentDate();
  // If the clock was turned back, a closing time in the future is pulled to now, so the wait is
  // never longer than a day from here.
  if (kCampClosedAt.get() > now) kCampClosedAt.set(now);
  // Exactly one day after closing this still answers false; a second later it goes on.
  if (kCampClosedAt.get() <= 0 || now - kCampClosedAt.get() <= kSecondsInDay) return false;
  // Those who were on their way arrive first.
  Classic::settleThreats();
  kStatus.set(Standing::None);
  kCampClosedAt.set(0);
  return true;
}

}  // namespace RadioRaiders
