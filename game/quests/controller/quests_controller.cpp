/*
 * Sets the quest controller up and makes the decisions that its other parts ask for. Enabling it
 * reads the spawn dates of the events and takes the journal; starting it loads the weights, mends
 * older saved games and sets off the watch that ends events in time. The entry into a scene then
 * turns to checkHome at home and to holdsEventsBack on the map, and a derived controller can
 * answer both in its own way. LaunchQuest is another way in: it starts a quest by its id, at once
 * or after a delay.
 */
#include "game/quests/controller/quests_controller.h"

#include "engine/core/log.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/utility_date_time.h"
#include "game/core/share_manager.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/locations/location_loader.h"
#include "game/locations/save/place_debts.h"
#include "game/quests/mrs_giver_control.h"
#include "game/quests/quest_values.h"
#include "game/quests/stolen_goods/return_stolen_by_raiders_controller.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest_settings.h"

REGISTER(QuestsController)

namespace {

constexpr int kLevelOfLocationQuests = 7;
constexpr double kSecondsBetweenExpiries = 1;
constexpr const char* kOpensScience = "Main_SigmaExperiment";
constexpr const char* kScienceQuests[] = {"LocationQuest_8_ForTheScience", "LocationQuest_7_RoutineMoppingUp"};

}  // namespace

void QuestsController::onCreate() {
  Instance = this;
  LoadBlockedSaveSeneQuestList();
}

void QuestsController::onEnable() {
  // lastSpawn is not among the FIELDS of an event, so it has to be read here. CheckScenesActivity
  // below would otherwise take a running event for one long over and end it.
  for (ScenesNameEvent& event : scenesNameEventList)
    event.lastSpawn = UtilityDateTime::GetDateTimeFromPrefs(Stored::eventSpawnKey(event.questID));
  takeJournal();
  CheckScenesActivity();
}

void QuestsController::onStart() {
  resume();
  // The handler removes itself on its first call, so the repair is tried once, after the first
  // place has taken over.
  LocationLoader::PreviousSceneUnloaded.add(this, &QuestsController::repairArenaMain);
  skipHomeTutorial();
  start(watchEvents());
}

// The older controller's onStart calls this alone, without the repairs and the watch.
void QuestsController::resume() {
  takeJournal();
  loadWeights();
  CheckSceneQuestListFromBlockSave();
}

// True makes CheckRunQuest stop there and report the entry as taken.
bool QuestsController::isEntryClaimed(SceneName sceneName) {
  const auto& stolen = ReturnStolenByRaidersController::Instance;
  return stolen && stolen->CheckQuestState(sceneName);
}

// The first days come before the story, and the story before what lies beside it.
bool QuestsController::checkHome() {
  // A first quest that is running holds back the rest of the story, the side quests and the
  // crafts.
  const Quests starting = firstQuestsOf(startingQuestsNewHomeList);
  if (isAnyActive(starting)) return false;
  if (const Quest* next = nextOf(starting)) {
    logInfo("Start quest {}", next->id);
    begin(next);
    return true;
  }
  // ChoiseQuest also returns false while a quest of its list is running, so a running main quest
  // leaves room for a side quest or a craft. The result is false even when one begins here, since
  // true stands for the first quests alone.
  if (ChoiseQuest(mainQuestsList) || ChoiseQuest(sideQuestsOnHomeList)) return false;
  if (GetActualQuest(QuestIds::kOpensCraftQuests)) continueCraftQuests();
  return false;
}

bool QuestsController::isOffered(const Quest& quest) const {
  const bool isKnownYet = !std::ranges::count(kScienceQuests, quest.id) || isQuestSuccessful(kOpensScience);
  return isKnownYet && GameManager::Instance && GameManager::Instance->LVL() >= kLevelOfLocationQuests;
}

bool QuestsController::wantsQuiet() const {
  const auto forbidsEvents = [](const auto& option) { return option.flagNotStartEvents && isActive(option.quest); };
  return std::ranges::any_of(mainQuestsList, forbidsEvents);
}

bool QuestsController::holdsEventsBack() {
  // This runs even when the story wants quiet. A repair of the steel brackets has just begun a
  // quest, so this entry to the map brings no event.
  repairRaidersCraft();
  if (wantsQuiet() || repairSteelBrackets()) return true;
  repairArenaClearing();
  return false;
}

bool QuestsController::isKeptOut(const ScenesNameEvent& event) const {
  // The witch receives guests only while she has no offer.
  const bool hasOffer = ShareManager::Instance && ShareManager::Instance->CurrentShare() != 0;
  return (hasOffer && event.nameScene == SceneName::Adventurer) || CheckQuestLockLocation(event.nameScene);
}

bool QuestsController::CheckQuestLockLocation(SceneName sceneName) const {
  // Events without a scene carry _Unknow. They must not lock one another out, so it is never
  // locked.
  return sceneName != SceneName::_Unknow &&
         (isHeldByStory(sceneName) || IsActiveEventOnLocation(sceneName) || isHeldByNotice(sceneName));
}

// An event also runs out where no countdown is to be seen.
Routine QuestsController::watchEvents() {
  for (;;) {
    co_await realSeconds(kSecondsBetweenExpiries);
    endEventsThatRanOut();
  }
}

void QuestsController::LaunchQuest(std::string questID, float delay) {
  start(launch(std::move(questID), delay));
}

// Without a delay it comes before this frame is saved, so that no saved game stands between two quests.
Routine QuestsController::launch(std::string questID, float delay) {
  const std::string debt = std::string(MrsGiverControl::kLaunchQuest) + ":" + questID;
  // The debt is noted before the wait. If it is gone afterwards, the quest was started elsewhere
  // and must not start twice.
  if (delay > 0) PlaceDebts::owe(this, debt);
  const Wait pause = delay > 0 ? seconds(delay) : endOfFrame();
  co_await pause;
  // Whoever has left the place meanwhile has the quest already.
  if (delay > 0 && !PlaceDebts::takeBack(debt)) co_return;
  for (const auto& database : QuestRuntime::QuestSettings::current().databases) {
    const Quest* asset = database->quest(questID);
    if (!asset || !questJournal) continue;
    // A copy from an earlier attempt goes first, so that the quest starts from its beginning. The
    // first database that has the id is enough.
    questJournal->remove(questID);
    begin(asset);
    break;
  }
}

void QuestsController::LaunchBubble(QuestRuntime::Text bubble, float delay) {
  const auto show = [bubble] {
    // Looked up when the delay is over, as the status display may have come or gone meanwhile.
    if (Status::Instance) Status::Instance->AddQuestMessage(bubble.raw());
  };
  callLater(show, delay);
}

void QuestsController::leaveOutStory() {
  Stored::kFlagTutorial.set(false);
  Stored::kFlagTutorialHome.set(false);
  for (const Quest* quest : questJournal->initialQuests) questJournal->remove(quest->id);
  startingQuestsNewHomeList.clear();
  mainQuestsList.clear();
  scenesNameEventList.clear();
  locationQuestsList.clear();
  if (AlchimistQuestController::Instance) AlchimistQuestController::Instance->toEnableAlchemist = false;
  sideQuestsOnHomeList.clear();
  // The largest int is a level that no survivor reaches.
  if (const auto& raiders = RaiderEventSystem::RaiderEventManager::Instance)
    raiders->minLvlForStart = std::numeric_limits<int>::max();
}
