/*
 * Carries the hunt after a theft, shared by the two controllers that derive from it. chooseEvents
 * stores a first and a second place, openFirstPlace opens the first, and its quest then ends in a
 * win, which closes the hunt, or in an offer of coordinates that openSecondPlaceIfBought redeems.
 * Each subclass keeps its own state behind isAt and moveTo, but the chosen ids and dates lie under
 * keys common to both.
 */
#include "game/quests/stolen_goods/stolen_goods_chain.h"

#include <algorithm>

#include "engine/core/run.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/quests/controller/quests_controller.h"
#include "game/store/offers/offers_condition.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

REGISTER(StolenGoodsChain)

namespace {

constexpr double kSecondsBetweenPlaces = 4000;
constexpr StoredDate kSecondEventTimeStart{"ReturnStolenSecondEventTimeStart"};

const ScenesNameEvent* eventCalled(const std::vector<ScenesNameEvent>& events, const std::string& questID) {
  const auto found = std::ranges::find(events, questID, &ScenesNameEvent::questID);
  return found == events.end() ? nullptr : &*found;
}

}  // namespace

void StolenGoodsChain::onEnable() {
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
}

// The result points into listEvents, so it holds only as long as that list isn't changed.
const ScenesNameEvent* StolenGoodsChain::GetNewEvent(const std::vector<ScenesNameEvent>& listEvents,
                                                     SceneName excludedSceneName) {
  std::vector<const ScenesNameEvent*> eligible;
  for (const ScenesNameEvent& event : listEvents) {
    const bool hasBegun = event.startAfterQuestID.empty() || isQuestSuccessful(event.startAfterQuestID);
    // The two limits differ: the starting quest must be won, while the stopping quest ends the
    // event as soon as the player has it, in whatever state.
    const bool hasEnded = !event.stopAfterQuestID.empty() && playerQuest(event.stopAfterQuestID);
    if (hasBegun && !hasEnded && event.nameScene != excludedSceneName) eligible.push_back(&event);
  }
  return eligible.empty() ? nullptr : dice().pick(eligible);
}

void StolenGoodsChain::StartQuest(const std::string& questId) {
  if (!questDatabase || !playerJournal()) return;
  playerJournal()->remove(questId);
  giveQuest(questDatabase->quest(questId));
}

bool StolenGoodsChain::chooseEvents(const DateTime& firstStart) {
  const ScenesNameEvent* first = GetNewEvent(EventsList, SceneName::_Unknow);
  if (!first) return false;
  kEventId.set(first->questID);
  // Must follow the saving of the first id, from which it reads the scene that the second place
  // has to avoid.
  chooseSecondEvent();
  kEventTimeStart.set(firstStart);
  kSecondEventTimeStart.set(firstStart + TimeSpan::ofSeconds(kSecondsBetweenPlaces));
  return true;
}

void StolenGoodsChain::chooseSecondEvent() {
  const ScenesNameEvent* first = eventCalled(EventsList, kEventId.get());
  const ScenesNameEvent* second = GetNewEvent(EventsSecondChanceList, first ? first->nameScene : SceneName::_Unknow);
  // An empty id stands for no second place; openSecondPlaceIfBought then tries once more to choose
  // one.
  kSecondEventId.set(second ? second->questID : "");
}

void StolenGoodsChain::openFirstPlace() {
  // A second place of an earlier theft would hold the goods of this one, too.
  for (const ScenesNameEvent& event : EventsSecondChanceList) {
    if (isQuestActive(event.questID)) playerQuest(event.questID)->setState(QuestRuntime::QuestState::Failed);
  }
  QuestsController::Instance->SpawnLocationEvent(kEventId.get());
  // Until this step noticeWin ignores quest changes, so an older result of the same quest isn't
  // taken for a win while the place is being opened.
  moveTo(Hunt::FirstPlace);
  SavedGame::askForSave();
}

// At once: when its place has gone, a quest that was won reads like one that was missed.
void StolenGoodsChain::noticeWin() {
  if (!isAt(Hunt::FirstPlace) || !isQuestSuccessful(kEventId.get())) return;
  // A win also withdraws the charge for the coordinates, as there is nobody left to chase.
  OffersCondition::ChargeMaraudersCoordinates.set(0);
  moveTo(Hunt::Over);
}

void StolenGoodsChain::offerIfTheyGotAway() {
  // A win has to be sorted out first: its quest is no longer active either, and would otherwise
  // lead to the offer.
  noticeWin();
  if (!isAt(Hunt::FirstPlace) || kEventId.get().empty() || isQuestActive(kEventId.get())) return;
  OffersCondition::noteMaraudersGotAway();
  moveTo(Hunt::Offer);
}

bool StolenGoodsChain::openSecondPlaceIfBought(SceneName sceneName) {
  const int bought = MaraudersCoordinatesBought.get();
  if (sceneName == SceneName::MainMenu || !isAt(Hunt::Offer) || bought <= 0) return false;
  // Leaving Offer before the place opens limits a theft to one second place, however many
  // coordinates are in stock.
  moveTo(Hunt::Over);
  // The stored id may be empty or no longer in the list, so it is chosen again here.
  if (!eventCalled(EventsSecondChanceList, kSecondEventId.get())) chooseSecondEvent();
  if (kSecondEventId.get().empty()) return false;
  // Paid only once a place is known: a stock of 2 becomes 1, but stays 2 if none was eligible.
  MaraudersCoordinatesBought.set(bought - 1);
  QuestsController::Instance->SpawnLocationEvent(kSecondEventId.get());
  SavedGame::askForSave();
  return true;
}
