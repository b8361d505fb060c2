// The talk with their chief: tasks, the way to the house, and their share.

#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/events/raider_event/raider_faction_helper.h"
#include "game/events/raider_event/raider_quest_giver_controller.h"
#include "game/events/raider_event/raider_share_loot_ui.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "game/quests/windows/quest_herald.h"
#include "game/store/offers/offers_condition.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/windows/journal_window.h"

namespace RaiderEventSystem {

namespace {

// Fetched through Instance at each call, so a callback that runs later, such as the one in
// Raiders_GiveQuests, needs to capture nothing.
RaiderQuestGiverController& questGiver() {
  return *RaiderQuestGiverController::Instance;
}

}  // namespace

// The checks follow the stages of a deal and the first that fits wins: offer open, deal closed,
// tasks not yet taken, tasks open, way to the house owed, share owed. The find-and-bring task is
// asked about before the general check for open tasks, since otherwise the reminder to come back
// would hide the window in which he hands the items over.
void RaiderEventManager::Raiders_SpeakWith() {
  if (savedData.offerStatus != RaiderOfferStatus::accepted) return CreateOfferAlert();
  if (savedData.wasDealWithRaidersFinished) return say({"ThatIsAll"});
  if (savedData.questStatus == RaiderQuestStatus::doNotTake) return Raiders_GiveQuests();
  if (questGiver().IsActiveQuest_FindAndBring()) return Raiders_CreateGiveQuestItemPopup();
  if (questGiver().AreActiveQuests()) return say({"Quest/CompleteAndComeBack"});
  if (Raiders_NeedGiveCoordinates()) return Raiders_GiveCoordinats();
  if (!isShareDue()) return say({"GoodLuckMessage"});
  if (auto* chief = findFirst<Corvane::Inventory::RaiderShareTrigger>()) chief->ShowWindow();
}

void RaiderEventManager::Raiders_GiveQuests() {
  DebugLog("Взяли квесты");
  // From here on an empty list of tasks counts as all tasks done, and a camp that leaves without
  // its share counts as cheated.
  savedData.questStatus = RaiderQuestStatus::inProccesing;
  Save();

  RaiderQuestGiverController& giver = questGiver();
  // Clears the old tasks before the new ones are given; the other way round it would take these
  // away too.
  giver.DeleteRaidQuests();
  giver.GiveQuest_Killing(giver.questsData_Killing);
  giver.GiveQuest_Item(giver.questsData_Crafting);
  giver.GiveQuest_Item(giver.questsData_FindAndBring);
  std::vector<std::string> lines{"AboutRaidAgainst/" + factionHelper->GetPrefix(savedData.enemyFaction) + "/01_in",
                                 "Quest/GiveMessage", "Quest/CompleteAndComeBack"};
  // Set by CompleteDealsWithRaiders when a deal ended without a proper share. The price is two
  // more killing tasks, and the chief says so.
  if (savedData.addQuestsToBeforeNextRaid) {
    giver.GiveQuest_Killing(giver.questsData_Killing_Dop1);
    giver.GiveQuest_Killing(giver.questsData_Killing_Dop2);
    lines.emplace_back("AddPenaltyQuestsBeforeRaid");
  }
  giver.StartQuestHow(savedData.allyFaction);
  giver.SendMessage_GiveQuest();
  say(lines);
  // Not before the chief has finished.
  QuestHerald::whenQuiet(scenes().active(), [] {
    playerJournal()->window().firstQuest = playerQuest(questGiver().questsData_Killing.quest->id);
    playerJournal()->showWindow();
  });
}

void RaiderEventManager::Raiders_CreateGiveQuestItemPopup() {
  const ItemPack wanted = questGiver().GetItemPack_FindAndBring();
  // The task is completed by the popup's OnComplete, not by opening it. Open may give no popup,
  // hence the check.
  if (auto* popup = GiveQuestItemsPopup::Open({{static_cast<ItemName>(wanted.itemId), wanted.count}}))
    popup->OnComplete.add(&questGiver(), &RaiderQuestGiverController::CompleteQuestFindAndBring);
}

// The test of questStatus matters: before any tasks are given none are active either, and he would
// get the way to the house for nothing.
bool RaiderEventManager::Raiders_NeedGiveCoordinates() const {
  return !savedData.wereCoordinatesTaken && savedData.questStatus != RaiderQuestStatus::doNotTake &&
         !questGiver().AreActiveQuests();
}

// Setting wereCoordinatesTaken turns RobberyLocation_GetStatus to needCreate, so the house appears
// the next time the map is settled. It also makes Raiders_NeedGiveCoordinates false, which keeps
// settleOnMap from giving them again every second.
void RaiderEventManager::Raiders_GiveCoordinats() {
  DebugLog("Дали координаты");
  savedData.wereCoordinatesTaken = true;
  savedData.questStatus = RaiderQuestStatus::complete;
  Save();
  OffersCondition::noteRaidersPath();
  // When the coordinates are bought, tasks may still be open; they go here.
  questGiver().DeleteRaidQuests();
  questGiver().SendMessage_GiveCoordinates();
  say({"GiveCoordinates/01", "GiveCoordinates/02"});
}

void RaiderEventManager::Raiders_BuyCoordinates() {
  DebugLog("Купили координаты");
  Raiders_GiveCoordinats();
}

bool RaiderEventManager::isShareDue() const {
  return IsActive() && savedData.wasEnteringOnRobberyLocation && !savedData.wasDealWithRaidersFinished;
}

// How much he has shared only decides what the window pays him.
void RaiderEventManager::Raiders_ShareWith(int) {
  DebugLog("Поделился с рейдерами");
  // With a start of 0, Raiders_GetStealStatus answers dontNeedToSteal.
  savedData.timeStartRaidersRevenge = 0;
  CompleteDealsWithRaiders(true);
}

// At home the attack comes at once, and its flag rules out a later theft. Anywhere else the
// revenge waits until RaidCamp_DestroyOnGlobalMap starts its hour.
void RaiderEventManager::Raiders_DoNotShareWith() {
  DebugLog("Не поделился/мало поделился с рейдерами. Будут грабить");
  CompleteDealsWithRaiders(false);
  if (GameManager::GetActiveSceneName() == SceneName::Home) Raiders_AttackAtHome();
}

void RaiderEventManager::CompleteDealsWithRaiders(bool isGood) {
  // This also ends the camp's stay early: RaidCamp_GetStatus takes a finished deal as over,
  // whatever time is left.
  savedData.wasDealWithRaidersFinished = true;
  savedData.needStartRaidersRevenge = savedData.addQuestsToBeforeNextRaid = !isGood;
  Save();
  questGiver().SendMessage_ShareWithRaiders();
  questGiver().DeleteMainQuest();
  questGiver().DeleteRaidQuests();
  say({isGood ? "ShareFinishedOut/yes" : "ShareFinishedOut/no"});
}

}  // namespace RaiderEventSystem
