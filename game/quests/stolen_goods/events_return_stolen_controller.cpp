/*
 * Stages thefts from the home and hands their aftermath to StolenGoodsChain. CheckQuestState
 * drives it on entering a scene: at home it gives three quests in turn and then awaits a theft, on
 * the map it carries out one that is due. While a theft is awaited, onFrame keeps moving the
 * stored due date two hours ahead, so it can pass only once the timer has stopped running. A
 * running jammer calls the wait off and clears the chosen places.
 */
#include "game/quests/stolen_goods/events_return_stolen_controller.h"

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/platform/services.h"
#include "game/building/model/building_model.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/events/theft/home_theft.h"
#include "game/events/theft/theft_popups.h"
#include "game/global_map/push_controller.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/quests/controller/quests_controller.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/journal.h"

REGISTER(EventsReturnStolenController)

namespace {

constexpr int kLevelOfThefts = 18;
constexpr double kHoursAwayUntilTheft = 2;
constexpr double kDaysToPrepare = 3;
constexpr double kDaysAfterEmptyHome = 3;
constexpr double kDaysBetweenThefts = 7;

bool liesBack(const std::optional<DateTime>& date, double days) {
  // A missing date counts as not past. With 0 days this asks whether the date has passed; a date
  // in the future gives a negative span and so false.
  return date && (trustedUtcNow() - *date).totalDays() > days;
}

}  // namespace

void EventsReturnStolenController::onCreate() {
  Instance = this;
  CraftingLayout::OnGeneratorChanged.add(this, &EventsReturnStolenController::CheckGeneratorOn);
  ExitGame::Quitting.add(this, &EventsReturnStolenController::QuitGame);
}

void EventsReturnStolenController::onStart() {
  logInfo("## 01. Start EventsReturnStolenController {}", textOf(state()));
}

void EventsReturnStolenController::onFrame() {
  if (!timerOn) return;
  // Real time is counted, so a changed game speed doesn't alter the interval. With timerDef at 60,
  // a theft due at 14:00 is moved to about 14:01 a minute later.
  timer -= time().realDelta();
  if (timer >= 0) return;
  RefreshEventsAndNotification();
  timer = timerDef;
}

void EventsReturnStolenController::onPause(bool paused) {
  if (paused) NotificationEvent();
}

void EventsReturnStolenController::SaveState(State next) {
  kState.set(next);
  logInfo("## 01. Change ReturnStolenState {}", textOf(next));
}

bool EventsReturnStolenController::isJammerActive() {
  return HomeTheft::isJammed();
}

bool EventsReturnStolenController::CheckQuestState(SceneName sceneName) {
  if (GameManager::Instance->LVL() < kLevelOfThefts) return false;
  bool hasBegun = sceneName == SceneName::MapScene ? checkMap() : sceneName == SceneName::Home && checkHome();
  // Unlike ||, this also runs the call when a quest or theft has already begun, so bought
  // coordinates are looked at in either case.
  hasBegun |= openSecondPlaceIfBought(sceneName);

  // The thieves don't wait for ever for him to finish his jammer.
  if (state() == State::None && !isJammerActive() && liesBack(kFirstOperationBegan.get(), kDaysToPrepare)) awaitTheft();
  return hasBegun;
}

bool EventsReturnStolenController::checkMap() {
  // Read before the steps below change the state, so a state saved at the end of this method takes
  // effect at the next look at the map.
  const bool isAwaited = state() == State::ReturnStolenEvents;
  if (isAwaited && isJammerActive()) CheckGeneratorOn();
  const bool hasRobbed = isAwaited && !isJammerActive() && robIfDue();
  offerIfTheyGotAway();
  // A theft sets this date to its own time, so a new round opens more than seven days later,
  // whatever became of the last hunt. It stands after robIfDue, which may have just renewed the
  // date.
  if (liesBack(kEventTimeStart.get(), kDaysBetweenThefts)) SaveState(State::ReturnStolenEvents);
  return hasRobbed;
}

bool EventsReturnStolenController::robIfDue() {
  // Coming back too early starts the wait again. If the theft is due at 14:00, a look at the map
  // at 13:50 moves it to 15:50, while one at 14:05 goes on to the robbery. The id is empty after a
  // jammer has run, and then places must be chosen first.
  if (kEventId.get().empty() || !liesBack(kEventTimeStart.get(), 0)) {
    awaitTheft();
    return false;
  }
  if (!StealItems()) {
    kEventTimeStart.set(trustedUtcNow() + TimeSpan::ofDays(kDaysAfterEmptyHome));
    return false;
  }
  openFirstPlace();
  // From here on the date means when the theft happened, no longer when it is due; checkMap counts
  // its seven days from it.
  kEventTimeStart.set(trustedUtcNow());
  callOffTheft();
  return true;
}

bool EventsReturnStolenController::checkHome() {
  // At most one quest is begun per visit. With the first one Successful and the second
  // WaitingToStart, the second begins; a quest in another state, such as one under way, holds up
  // those after it.
  for (const char* operation : kHomeOperations) {
    const auto state = QuestsController::Instance->GetJournalQuestState(operation);
    if (state == QuestRuntime::QuestState::Successful) continue;
    if (state != QuestRuntime::QuestState::WaitingToStart) return false;
    StartQuest(operation);
    // This compares pointers, not text, which works because operation is taken from the same
    // array.
    if (operation == kHomeOperations[0]) kFirstOperationBegan.set(trustedUtcNow());
    logInfo("## 01. Start {}", operation);
    return true;
  }
  // Reached when the three quests are Successful. Later states are left alone, or a visit home
  // would throw a running hunt back to waiting.
  if (state() == State::None) {
    logInfo("## 01. Start Robbery");
    awaitTheft();
  }
  return false;
}

void EventsReturnStolenController::awaitTheft() {
  // The state has to be saved first, since RefreshEventsAndNotification just cancels the reminder
  // in other states.
  SaveState(State::ReturnStolenEvents);
  RefreshEventsAndNotification();
  timerOn = true;
  timer = timerDef;
}

void EventsReturnStolenController::callOffTheft() {
  services().notifications->cancel(notificationId);
  timerOn = false;
}

void EventsReturnStolenController::RefreshEventsAndNotification() {
  if (state() != State::ReturnStolenEvents) return services().notifications->cancel(notificationId);
  const DateTime due = trustedUtcNow() + TimeSpan::ofHours(kHoursAwayUntilTheft);
  // This draws the places anew as well as moving the date. When no place is eligible, the stored
  // choice and date stay.
  if (!chooseEvents(due)) return;
  NotificationEvent();
  logInfo("## 01. Refresh ReturnStolenEventTimeStart {}", toText(due));
}

void EventsReturnStolenController::NotificationEvent() {
  if (state() != State::ReturnStolenEvents) return logInfo("## 01. NotificationEvent state {}", textOf(state()));
  const auto due = kEventTimeStart.get();
  if (!due) return;
  // The reminder is set from the stored date: at 13:00 a theft due at 14:00 gives 3600 seconds.
  // Pausing and quitting come here too, without moving the date.
  const double seconds = (*due - trustedUtcNow()).totalSeconds();
  logInfo("## 01. NotificationEvent {} _timeSpanStart {}", toText(*due), seconds);
  if (seconds < 0) return;
  logInfo("## 01. Restart Notification Event Stolen {} start {}", seconds, toText(*due));
  scheduleReminder(notificationId, seconds, "ReturnStolenStartEvent_Title", "ReturnStolenStartEvent_Message");
}

// When the jammer has stopped, the next look at the map chooses anew.
void EventsReturnStolenController::CheckGeneratorOn() {
  logInfo("## 01. Return Stolen CheckGeneratorOn ");
  if (state() != State::ReturnStolenEvents || !isJammerActive()) return;
  // The timer must stop as well, or onFrame would soon choose new places and undo the clearing
  // below.
  callOffTheft();
  kEventId.set("");
  kSecondEventId.set("");
}

bool EventsReturnStolenController::StealItems() {
  const auto& home = GameManager::Instance->BuildingDataModel;
  BuildingItems boxes = home ? home->GetBuiltFurniture() : BuildingItems();
  // Leaves only boxes that aren't safe boxes. Without a building model the list is empty, and
  // nothing is stolen.
  std::erase_if(boxes, [](const auto& piece) {
    const CraftingBlueprint* kind = piece->BuildingInventoryItem();
    return !kind || !kind->isBox || kind->isSafeBox;
  });
  const auto stolen = DropItemsHelper::DropFrom(boxes, DropItemsScheme::eventLooting);
  if (stolen.empty()) {
    logInfo("Not enough loot at the home location");
    return false;
  }
  HomeTheft::remember(stolen);
  RaiderStealItemsPopup::show(stolen, "Notification_Messages/ReturnStolenStartEvent_Title");
  return true;
}

void EventsReturnStolenController::ResetFirstPhase() {
  kState.remove();
  kFirstOperationBegan.remove();
  for (const char* operation : kHomeOperations) playerJournal()->remove(operation);
}

void EventsReturnStolenController::ResetSecondPhase() {
  // Ten days back is beyond both the due check and the seven days between thefts, so the next look
  // at the map needn't wait.
  kEventTimeStart.set(trustedUtcNow() - TimeSpan::ofDays(10));
  SaveState(State::ReturnStolenEvents);
  MaraudersCoordinatesBought.set(0);
  for (const auto* events : {&EventsSecondChanceList, &EventsList}) {
    for (const ScenesNameEvent& event : *events) playerJournal()->remove(event.questID);
  }
}
