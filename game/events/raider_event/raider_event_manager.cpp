// One deal after the other: when it is offered, how it is taken or turned down, and when it is over.

#include "game/events/raider_event/raider_event_manager.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/core/capped_sum.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/events/raider_event/raider_faction_helper.h"
#include "game/events/raider_event/raider_popups.h"
#include "game/events/raider_event/raider_quest_giver_controller.h"
#include "game/global_map/global_map_handle.h"
#include "game/global_map/map_values.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/windows/quest_herald.h"
#include "game/store/offers/offer_controller.h"

REGISTER(RaiderEventSystem::RaiderEventManager)

namespace RaiderEventSystem {

namespace {

// These three are stored apart from the deal's record, so renewRecord doesn't touch them.
constexpr StoredValue<bool> kWasEverOffered{"RaiderOfferCreated"};
constexpr StoredDate kLastDenial{"Raiders_timeLastDenialOffer"};
constexpr StoredValue<int> kDenialsInMonth{"Raiders_numberDenialOfferInMonth"};
constexpr int kDenialsTakenLightly = 3;
constexpr float kSecondsUntilQuests = 0.6f;

}  // namespace

void RaiderEventManager::onCreate() {
  if (Instance) {
    logError("RaiderEventManager must be a Singletion!");
    // The first manager stays across scenes, so one that comes with a later scene removes itself
    // before it can load anything.
    return destroy(this);
  }
  Instance = this;
  keepAcrossScenes(object());
  Load();
}

void RaiderEventManager::DebugLog(std::string_view message) {
  logInfo("$#$ {}", message);
}

int RaiderEventManager::timeNow() const {
  // The deal's start, end and pause are measured on this shifted clock. Adding days or hours
  // brings the end of the pause nearer, and lowering them again looks to CanBeStartRaiderEvent
  // like a clock that has gone back.
  return currentDate() + addedDays * kSecondsInDay + addedHours * kSecondsInHour;
}

void RaiderEventManager::Load() {
  RaiderEventSaver& saver = RaiderEventSaver::Create();
  // Load answers false both for no record and for an unreadable one. Asking for the key tells them
  // apart, so a new game has nothing to clear away.
  const bool wasSaved = PlayerPrefsExtend::HasKey(RaiderEventSaver::keySavingPP);
  const bool isRead = saver.Load();
  timeLastStart = saver.savedData.timeLastStart;
  timeLastEnd = saver.savedData.timeLastEnd;
  savedData = saver.savedData.data;
  // A deal that can't be read is over. Its quests go once the journal is there.
  if (wasSaved && !isRead) callLater(clearAway, 0);
}

void RaiderEventManager::Save() {
  RaiderEventSaver& saver = RaiderEventSaver::Create();
  saver.savedData = {timeLastStart, timeLastEnd, savedData};
  saver.Save();
  SavedGame::askForSave();
}

RaidFactions RaiderEventManager::GetRandomEnemyFactionTo(RaidFactions allyFaction) {
  // No chance is involved: Smuggler gets AGR, and any other ally gets Smuggler, so the enemy is
  // never the ally that was passed in.
  return allyFaction == RaidFactions::Smuggler ? RaidFactions::AGR : RaidFactions::Smuggler;
}

const std::string& RaiderEventManager::GetAllyFactionIcon() const {
  return factionHelper->GetIcon(savedData.allyFaction);
}

const std::string& RaiderEventManager::GetAllyFactionIconForQuestJournal() const {
  return factionHelper->GetIconForQuestJournal(savedData.allyFaction);
}

void RaiderEventManager::ShowAllert(const std::vector<std::string>& lines,
                                    const std::vector<AlertButtonData>& buttons) const {
  std::vector<std::string> terms;
  // The lines are only parts of terms; the helper turns each into the one for the chief of the
  // allied faction.
  for (const std::string& line : lines) terms.push_back(factionHelper->lineOfChief(savedData.allyFaction, line));
  QuestUtilities::ShowAllert(terms, buttons);
}

void RaiderEventManager::say(const std::vector<std::string>& lines) const {
  ShowAllert(lines, {});
}

bool RaiderEventManager::DoActionsOnEnterAtHome() {
  const bool begins = CanBeStartRaiderEvent();
  // A deal that begins now makes its own announcement, so the reminder of an open offer is left to
  // later visits.
  if (begins) {
    StartRaiderEvent();
  } else if (IsActive()) {
    if (savedData.offerStatus == RaiderOfferStatus::offered) callAtHome(&RaiderEventManager::CreateOfferAlert);
    if (Raiders_GetStealStatus() == StealStatus::needToSteal) Raiders_StealBy();
  }
  // Home and map share this one routine. The old one is stopped first, so that two never run side
  // by side.
  watch_.stop();
  watch_ = start(findHomeRobbed());
  // True also when no deal begins but a theft still has to be shown.
  return begins || isTheftToBeShown();
}

bool RaiderEventManager::DoActionsOnEnterOnGlobalMap() {
  if (!IsActive()) return false;
  // Comes before the watch and settleOnMap, so a deal that is over puts nothing more on the map.
  if (NeedFinishCurrentRaiderEvent()) {
    FinishCurrentRaiderEvent();
    return false;
  }
  watch_.stop();
  watch_ = start(watchMap());
  const bool isTold = settleOnMap();
  if (savedData.questStatus == RaiderQuestStatus::inProccesing) savedData.showingGiveQuestItemPopup = true;
  return isTold;
}

bool RaiderEventManager::CanBeStartRaiderEvent() {
  const int now = timeNow();
  // A clock that has gone back ends the deal, and the pause begins anew.
  if (now < timeLastStart || now < timeLastEnd) {
    if (IsActive()) clearAway();
    // With the clock at 900 and an end at 1000, the start becomes 899 and the end 900. The start
    // then lies before the end, so no deal is running, and the whole pause counts from 900.
    timeLastStart = now - 1;
    timeLastEnd = now;
    Save();
  }
  const bool isBadMoment =
      HeroLootManager::isAnyBagWaiting() || (QuestsController::Instance && QuestsController::Instance->wantsQuiet());
  // The pause is over as soon as a full TIME_COOLDOWN_AFTER_RAID has passed since the last end. A
  // waiting bag or a journal that wants quiet merely puts the start off, since nothing is stored
  // for it.
  return GameManager::Instance->LVL() >= minLvlForStart && !IsActive() && !isBadMoment &&
         now - TIME_COOLDOWN_AFTER_RAID >= timeLastEnd;
}

void RaiderEventManager::beginNow() {
  timeLastStart = timeNow();
  // A deal runs while its start is later than the last end. If the last one ended in this very
  // second, say at 500, the end moves to 499 so that the new deal counts as running.
  timeLastEnd = std::min(timeLastEnd, timeLastStart - 1);
}

void RaiderEventManager::renewRecord() {
  // Fields that aren't named here fall back to their defaults, which wipes every time and flag of
  // the earlier deal. The flag for the next raid is copied from the old record before that is
  // overwritten.
  savedData = {.allyFaction = GetRandomAllyFaction(),
               .enemyFaction = GetRandomEnemyFactionTo(GetRandomAllyFaction()),
               .offerStatus = RaiderOfferStatus::offered,
               .addQuestsToBeforeNextRaid = savedData.addQuestsToBeforeNextRaid};
}

void RaiderEventManager::StartRaiderEvent() {
  DebugLog("### Рейд был начат");
  beginNow();
  renewRecord();
  // Must follow renewRecord, which chooses the faction.
  MapValues::kCampFaction.set(savedData.allyFaction);
  // Read before the flag is set below: the very first offer asks yes or no at once, and later ones
  // are just announced. An offer still open at the next visit is asked by DoActionsOnEnterAtHome.
  callAtHome(kWasEverOffered.get() ? &RaiderEventManager::announceOffer : &RaiderEventManager::CreateOfferAlert);
  kWasEverOffered.set(true);
  Save();
}

// Whoever leaves before they get a word in is asked when he comes back.
void RaiderEventManager::callAtHome(void (RaiderEventManager::*speak)() const) {
  // Nothing is lost by keeping silent, because the status stays at offered and the next visit home
  // tries again.
  if (HeroLootManager::isAnyBagWaiting()) return;
  QuestHerald::whenQuiet(scenes().active(), [this, speak] { (this->*speak)(); });
}

void RaiderEventManager::announceOffer() const {
  say({"Offer_second/01_in"});
}

void RaiderEventManager::CreateOfferAlert() const {
  using Listener = RaiderEventQuestMessageListener;
  ShowAllert({"Offer/01_in"}, {{"DefaultPattern/No", redButtonIcon, Listener::MESSAGE, Listener::PARAMETR_Diniel},
                               {"DefaultPattern/Yes", greenButtonIcon, Listener::MESSAGE, Listener::PARAMETR_Accept}});
}

void RaiderEventManager::Raiders_CreateWarning_1() {
  instantiate(*raiderWarningPopup, &OfferController::popupParent());
}

void RaiderEventManager::Raiders_AcceptOffer() {
  // Accepting twice would otherwise wipe the progress of the running deal and hand out its quests
  // anew.
  if (savedData.offerStatus == RaiderOfferStatus::accepted && IsActive()) return;
  DebugLog("Рейд был принят");
  // The new record says offered, so the status has to be set to accepted after it and before Save.
  renewRecord();
  beginNow();
  savedData.offerStatus = RaiderOfferStatus::accepted;
  Save();
  // Accepting once wipes out the refusals counted this month.
  kDenialsInMonth.remove();

  RaiderQuestGiverController& giver = *RaiderQuestGiverController::Instance;
  // A main quest left from before goes first, so that the journal doesn't hold two.
  giver.DeleteMainQuest();
  giver.GiveMainQuest();
  giver.DeleteRaidQuests();
  // At home he is only told where to find them.
  if (GameManager::GetActiveSceneName() == SceneName::Home) return say({"Offer/02_in", "Offer/03_in"});
  say({"Offer/02_in"});
  // Away from home the quests follow by themselves, a moment after the chief's line.
  callLater(this, &RaiderEventManager::Raiders_GiveQuests, kSecondsUntilQuests);
}

void RaiderEventManager::Raiders_DenialOffer() {
  DebugLog("Рейд был отклонен");
  // The refusal is noted before the deal is closed; closing doesn't depend on the count.
  CheckNumberDenialOffer();
  FinishCurrentRaiderEvent();
}

bool RaiderEventManager::CheckNumberDenialOffer() {
  const DateTime now = trustedUtcNow(), last = kLastDenial.get().value_or(DateTime());
  kLastDenial.set(now);
  // The first refusal of a month only clears the count. The second makes it 1, and the fifth makes
  // it 4, the first value above the limit, so the answer is then true. Without a stored date the
  // default one is compared.
  if (last.year() != now.year() || last.month() != now.month()) {
    kDenialsInMonth.remove();
    return false;
  }
  kDenialsInMonth.set(cappedSum(kDenialsInMonth.get(), 1));
  return kDenialsInMonth.get() > kDenialsTakenLightly;
}

bool RaiderEventManager::NeedFinishCurrentRaiderEvent() const {
  const RaiderEventData& deal = savedData;
  if (!IsActive()) return false;
  if (deal.offerStatus == RaiderOfferStatus::denial) return true;

  // The raiders are even if no revenge was ever set, if they have attacked, or if he has been
  // shown what they stole. A revenge that is set but not yet carried out keeps the deal open.
  const bool areRaidersEven =
      deal.timeStartRaidersRevenge == 0 || deal.wasThereRaidersAttack || deal.wereShownItemsStolenByRaiders;
  // If he never took the quest, the camp's end is enough. If he did, he must also have shared or
  // refused, and the raiders must be even.
  const bool isCampDone = deal.wasRaidsCampDestroyed && (deal.questStatus == RaiderQuestStatus::doNotTake ||
                                                         (deal.wasDealWithRaidersFinished && areRaidersEven));
  // Having entered the robbed house leaves a debt, which ends by paying or once the stolen things
  // were shown to him. The theft alone isn't enough, so the deal can't close before he has seen
  // the loss.
  const bool isVictimEven = !deal.wasEnteringOnRobberyLocation || deal.wasPayedToSurvivor ||
                            (deal.timeStartSurvivorRevenge != 0 && deal.wereShownItemsStolenBySurvivor);
  const bool isHouseDone = !deal.wereCoordinatesTaken || deal.wasRobberyLocationDestroyed;
  // All three must hold: with the camp gone and the raiders even, a robbery location still on the
  // map keeps the deal running.
  return isCampDone && isVictimEven && isHouseDone;
}

void RaiderEventManager::TryToFinishCurrentRaidEvent() {
  // Either way the record is written, since finishing saves too. Changes to savedData made before
  // the call are therefore kept.
  NeedFinishCurrentRaiderEvent() ? FinishCurrentRaiderEvent() : Save();
}

void RaiderEventManager::FinishCurrentRaiderEvent() {
  DebugLog("Рейд ивент завершен");
  // The fresh record says offered again, but that has no effect while no deal runs, as the status
  // is acted on only after IsActive. Renewing here drops the old progress and keeps the flag for
  // the next raid.
  renewRecord();
  // Even a deal that began in this same second is over, since its start is then no longer after
  // its end.
  timeLastEnd = timeNow();
  // Saved before the quests and places are removed, so the stored deal is already over when that
  // begins.
  Save();
  clearAway();
}

// Whatever a deal has put into the journal and on the map.
void RaiderEventManager::clearAway() {
  // Uses the quest giver without a check, so it must exist by now. That is why Load puts this call
  // off instead of making it while the manager is being created.
  RaiderQuestGiverController::Instance->DeleteMainQuest();
  RaiderQuestGiverController::Instance->DeleteRaidQuests();
  GlobalMap::GlobalMapHandle::Instance().HideRaiderLocation();
  GlobalMap::GlobalMapHandle::Instance().HideRobberyLocation();
}

}  // namespace RaiderEventSystem
