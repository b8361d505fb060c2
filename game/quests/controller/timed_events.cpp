/*
 * Draws, starts and ends the timed events of the map, and answers how long they last and what they
 * lock. On entry to the map CheckRuntEventQuests sees whether an event may come, drawEvent picks
 * one by weight, and SpawnLocationEvent saves its dates, puts its place on the map and begins its
 * quest. A drawn event drops to weight 0 and sits out the round; when none is eligible, all
 * weights are filled again. Weights and dates are saved, so rounds and pauses outlast a run.
 * endEventsThatRanOut closes an event after its lifetime, but not while the survivor is in its
 * place.
 */
#include "game/quests/controller/timed_events.h"

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/core/draw_by_weight.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/json_helper.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/utility_date_time.h"
#include "game/core/share_manager.h"
#include "game/global_map/global_map.h"
#include "game/global_map/timed/dynamic_location_controller.h"
#include "game/global_map/timed/dynamic_locations_save.h"
#include "game/quests/callboard/callboard_controller.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_values.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

// Events of the map: which one comes next, and how long it lasts.

using QuestRuntime::NodeState;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;
using QuestTags::kTimeExpired;
using QuestTags::kTimeExpiredDelete;
using QuestTags::kTimeExpiredWithoutDelete;

// The weight of one event, as it is saved.
struct EventState {
  std::string questID;
  int weight = 0;

  FIELDS(questID, weight)
};

namespace {

using TagNames = std::initializer_list<const char*>;
// The order counts: expiryOf answers with the first tag that holds a date.
constexpr TagNames kEnds{kTimeExpired, kTimeExpiredWithoutDelete, kTimeExpiredDelete};

constexpr const char* kWeightsKey = "MiniQuestsSaveState";
constexpr const char* ConstMiniQuestsLastSpawn = "MiniQuestsLastSpawn";
constexpr const char* ConstMiniQuestsLastSpawnCompletionTime = "MiniQuestsLastSpawnCompletionTime";
constexpr StoredValue<bool> kFirstEventStarted{"MiniQuestsFirstEventStated"};
constexpr const char* kNeverTheFirstEvent = "Event_FallPoint";
// A refill gives every event this same weight, so differing weights from the list last for the
// first round only.
constexpr int kFullWeight = 10;

// Over these levels the next tier grows more likely with each.
struct TierChange {
  int firstLevel, lastLevel;
  Tier from, to;
};
// The ranges include both ends and must adjoin in rising order, as drawTier goes through them in
// turn.
constexpr TierChange kTierChanges[] = {{16, 25, Tier::T1, Tier::T2}, {26, 40, Tier::T2, Tier::T3}};
constexpr float kSurestLowerTier = 0.9f;

double secondsSince(const DateTime& date) {
  return (trustedUtcNow() - date).totalSeconds();
}

// A date that lies ahead was written by a clock that has been set back since: that event came long ago.
double secondsSinceSpawn(const DateTime& date) {
  // Up to an hour ahead is tolerated. A date ten minutes ahead gives −600 and counts as just
  // spawned; one two hours ahead gives −7200 and is measured from the empty date instead, which
  // makes it very old.
  const double since = secondsSince(date);
  return since < -kSecondsInHour ? secondsSince(DateTime()) : since;
}

// Level 10 gets T1 and level 41 gets T3 without a throw. In between, the chance of the lower tier
// shrinks: 5/10 at level 20, 7/15 at level 33.
Tier drawTier() {
  const int level = survivorLevel();
  for (const TierChange& change : kTierChanges) {
    if (level < change.firstLevel) return change.from;
    if (level > change.lastLevel) continue;
    const auto toGo = static_cast<float>(change.lastLevel - level);
    // The added one makes the share 9/10 at level 16 and 0 at level 25. At level 26 it would be
    // 14/15, which the cap lowers to 0.9.
    const auto span = static_cast<float>(change.lastLevel - change.firstLevel + 1);
    return dice().part() <= std::min(toGo / span, kSurestLowerTier) ? change.from : change.to;
  }
  return std::rbegin(kTierChanges)->to;
}

// The date in the first of these tags that a running quest has.
std::optional<DateTime> expiryOf(const Quest& quest, TagNames tags) {
  // A date left on a quest that is over or waiting must not count.
  if (quest.state() != QuestState::Active) return std::nullopt;
  for (const char* tag : tags) {
    if (const auto date = dateFromRecord(quest.tag(tag))) return date;
  }
  return std::nullopt;
}

// Several quests may share an id; the first that has such a date answers.
std::optional<DateTime> expiryIn(const QuestRuntime::Journal* journal, std::string_view questID, TagNames tags) {
  if (!journal) return std::nullopt;
  for (const Quest* quest : journal->quests()) {
    if (quest->id != questID) continue;
    if (const auto date = expiryOf(*quest, tags)) return date;
  }
  return std::nullopt;
}

// Whoever is there, or on his way, may finish it. The map has the dead at home already, though they may get up again.
bool holdsSurvivor(const ScenesNameEvent& event) {
  return scenes().active().name() == textOf(event.nameScene) ||
         GlobalMap::GlobalMap::CheckCurrentLocation(event.mapKey);
}

// The story may have had that place on the map until a moment ago. An event finds it new.
void forgetStay(GlobalMap::LocationNameKey place) {
  using GlobalMap::SaveSystem::GlobalMapSaver;
  // The place may be saved more than once, so it is removed until none is left. The save is
  // written only if something has gone.
  auto places = GlobalMapSaver::GetSave();
  bool isForgotten = false;
  while (places.RemoveLocation(place)) isForgotten = true;
  if (isForgotten) GlobalMapSaver::SaveData(places);
}

Routine showWhenMapIsReady() {
  // An event can also be spawned away from the map. Then there is nothing to show, and this ends
  // at once.
  const Ref<GlobalMap::GlobalMap> map = GlobalMap::GlobalMap::Instance.get();
  while (map && !map->IsInit) co_await nextFrame();
  if (map && map->DynamicLocationController) map->DynamicLocationController->SpawnEventLocations();
}

}  // namespace

// The pointer leads into the list itself, so it must not be kept when the list changes;
// leaveOutStory empties it.
const ScenesNameEvent* QuestsController::eventOf(std::string_view questID) const {
  const auto found = std::ranges::find(scenesNameEventList, questID, &ScenesNameEvent::questID);
  return found == scenesNameEventList.end() ? nullptr : &*found;
}

void QuestsController::loadWeights() {
  const auto stored = readRecord(kWeightsKey, std::vector<EventState>(), JsonHelper::FromJson<EventState>);
  for (const EventState& state : stored) {
    for (ScenesNameEvent& event : scenesNameEventList) {
      if (event.questID == state.questID) event.weight = state.weight;
      // Comes after the saved weight is taken over, so that a refilled one can't let this event in
      // before another has been drawn.
      if (event.questID == kNeverTheFirstEvent && !kFirstEventStarted.get()) event.weight = 0;
    }
  }
}

void QuestsController::saveWeights() const {
  std::vector<EventState> states;
  for (const ScenesNameEvent& event : scenesNameEventList) states.push_back({event.questID, event.weight});
  PlayerPrefsExtend::SetString(kWeightsKey, JsonHelper::ToJson(states));
}

bool QuestsController::CheckRuntEventQuests(SceneName sceneName) {
  if (!questJournal) takeJournal();
  // Asked before anything is drawn, because a repair in there may begin a quest. True tells the
  // caller that this entry is taken.
  if (holdsEventsBack()) return true;

  loadWeights();
  const bool isInAnEvent = std::ranges::count(scenesNameEventList, sceneName, &ScenesNameEvent::nameScene) > 0;
  // drawEvent stands last because it changes weights and saves: it must not run during the pause.
  return isEventPauseOver() && !isInAnEvent && drawEvent();
}

bool QuestsController::drawEvent() {
  std::vector<ScenesNameEvent*> eligible;
  for (ScenesNameEvent& event : scenesNameEventList) {
    if (isEligible(event)) eligible.push_back(&event);
  }
  // Each has had its turn, so the next round begins.
  if (eligible.empty()) {
    // Reached as well when events with weight left are kept out by level, pause or a lock; they
    // are filled up too. Nothing is drawn now, so the new round starts with a later entry to the
    // map.
    for (ScenesNameEvent& event : scenesNameEventList) event.weight = kFullWeight;
    saveWeights();
    return false;
  }
  // isEligible has let through only weights above 0, so there is always something to draw from.
  ScenesNameEvent& drawn =
      *eligible[drawByWeight(eligible, [](const ScenesNameEvent* event) { return event->weight; })];
  SpawnLocationEvent(drawn.questID);
  drawn.weight = 0;  // also one that could not be spawned has had its turn
  kFirstEventStarted.set(true);
  saveWeights();
  return true;
}

bool QuestsController::isEventPauseOver() const {
  const DateTime last = UtilityDateTime::GetDateTimeFromPrefs(ConstMiniQuestsLastSpawn);
  // Without a saved end the event counts as having had no length, and the plain pause applies.
  const DateTime end = storedDate(ConstMiniQuestsLastSpawnCompletionTime).value_or(last);
  // The longer of the two holds. With a pause of 40 minutes, an event of 1800 seconds blocks the
  // next for 2400, and one of 3600 seconds for its full hour.
  return secondsSinceSpawn(last) > std::max<double>(minutesAfterSpawn * kSecondsInMinute, (end - last).totalSeconds());
}

bool QuestsController::isEligible(const ScenesNameEvent& event) const {
  // Two waits apply: the weight keeps it out for the round, and minutesAfterSpawnScene, 240 by
  // default, keeps it out for four hours even if a new round has begun.
  if (event.weight <= 0 || secondsSinceSpawn(event.lastSpawn) < minutesAfterSpawnScene * kSecondsInMinute) return false;
  const int level = GameManager::Instance->LVL();
  if (level < event.heroLVL || (event.heroLVLMax >= 1 && level > event.heroLVLMax)) return false;
  // The mere presence of the stopping quest is enough, whatever its state, while the starting
  // quest below has to be successful.
  if (GetActualQuest(event.stopAfterQuestID) || (event.notStartedAfterReparedATV && Stored::kHasATV.get()))
    return false;
  if (!event.startAfterQuestID.empty() && !isQuestSuccessful(event.startAfterQuestID)) return false;

  // The witch is in distress only while she has an offer.
  if (event.questID == "Event_WitchInDistress" && ShareManager::Instance && ShareManager::Instance->CurrentShare() == 0)
    return false;
  return !isKeptOut(event);
}

void QuestsController::SpawnLocationEvent(const std::string& questID) {
  // Leaves dates and weights as they are, so a wrong id costs no pause.
  if (questDatabase && !questDatabase->quest(questID)) return logError("There is no quest {} for an event", questID);

  // One moment serves for all dates below, so the saved end lies exactly one lifetime after the
  // spawn.
  const DateTime now = trustedUtcNow();
  const ScenesNameEvent* spawned = nullptr;
  for (ScenesNameEvent& event : scenesNameEventList) {
    if (event.questID != questID) continue;
    event.weight = 0;
    event.lastSpawn = now;
    spawned = &event;
  }

  // A quest that is no event counts for the pause too, but has neither a lifetime nor a place.
  const int lifetime = spawned ? spawned->secondsSceneActivity : 0;
  UtilityDateTime::SetDateTimeToPrefs(ConstMiniQuestsLastSpawn, now);
  UtilityDateTime::SetDateTimeToPrefs(ConstMiniQuestsLastSpawnCompletionTime, now + TimeSpan::ofSeconds(lifetime));
  // onEnable reads the date under the quest's id back into lastSpawn in the next run.
  for (const std::string& name : {spawned ? textOf(spawned->nameScene) : "", questID})
    UtilityDateTime::SetDateTimeToPrefs(Stored::eventSpawnKey(name), now);

  if (spawned && spawned->mapKey != GlobalMap::LocationNameKey::None) {
    // Must come before the place is added anew, or traces of an earlier stay would remain in it.
    forgetStay(spawned->mapKey);
    DynamicLocationsSpawnList::AddLocationToList(spawned->mapKey, currentDate(), lifetime);
  }
  if (spawned && spawned->nameScene == SceneName::Adventurer)
    QuestRuntime::sendComposite(this, "ShowLocation:SaltyWitch:" + toText(lifetime));
  beginEventQuest(questID);
  // Comes last: the place has to be on the list before the map shows it. The map may still be
  // loading, hence a routine.
  start(showWhenMapIsReady());
}

void QuestsController::beginEventQuest(const std::string& questID) {
  // Events come round again, so the copy from last time and the mark of its deletion have to go
  // before it can begin afresh.
  questJournal->remove(questID);
  std::erase(questJournal->deletedIds(), questID);
  if (!questDatabase) return;
  // Drawn once and used twice, so that the stored tier and that of the quest agree.
  const std::string tier = textOf(drawTier());
  Stored::kTempEventTier.set(tier);
  begin(questDatabase->quest(questID), tier);
}

void QuestsController::StartSelectedEvent(int index) {
  // With an empty list nothing happens; in a filled one an index past the end throws.
  if (!scenesNameEventList.empty()) SpawnLocationEvent(scenesNameEventList.at(index).questID);
}

void QuestsController::CheckScenesActivity() {
  if (!questJournal) return;
  endEventsThatRanOut();
  for (Quest* quest : questJournal->quests()) {
    // This is for quests with a date of their own. The two other end tags don't send a quest back
    // here, and it makes no difference where the survivor is.
    const auto expiry = expiryOf(*quest, {kTimeExpired});
    if (expiry && secondsSince(*expiry) > 0) quest->setState(QuestState::WaitingToStart);
  }
}

void QuestsController::endEventsThatRanOut() {
  for (const ScenesNameEvent& event : scenesNameEventList) {
    Quest* quest = GetActualQuest(event.questID);
    // Failed and successful events go back to waiting too, once their time is over.
    if (!quest || quest->state() == QuestState::WaitingToStart) continue;
    // An event of 1800 seconds is still alive at exactly 1800. If he is in its place, it is left
    // alone and looked at again on the next check.
    if (secondsSinceSpawn(event.lastSpawn) <= event.secondsSceneActivity || holdsSurvivor(event)) continue;
    // The nodes are reset with the quest, so that no step goes on running under a quest that
    // waits.
    for (QuestRuntime::Node& node : quest->nodes) node.setState(NodeState::Inactive);
    quest->setState(QuestState::WaitingToStart);
  }
}

void QuestsController::DeactiveEventWhenMovingOnMap() {
  for (const ScenesNameEvent& event : scenesNameEventList) {
    // An event he has not reached stays on the map until its time runs out.
    if (event.clearWhenMoveOnMap && isQuestActive(event.questID) &&
        GetNodeState(event.questID, "Location") == NodeState::True)
      GetActualQuest(event.questID)->setState(QuestState::Failed);
  }
}

// The same list of scenes works both ways: here a running main quest keeps events out of them, and
// in ChoiseQuest an event running there makes the quest wait.
bool QuestsController::isHeldByStory(SceneName sceneName) const {
  const auto locks = [&](const QuestStartOption& option) {
    return isActive(option.quest) && std::ranges::count(option.scenesStoppingEventsList, sceneName);
  };
  return std::ranges::any_of(mainQuestsList, locks);
}

bool QuestsController::isHeldByNotice(SceneName scene) {
  return CallboardController::Instance && CallboardController::Instance->locksScene(scene);
}

double timeLeftOf(const Quest& quest) {
  // The quest's own date comes first. Without one the controller is asked by id, which covers
  // events that have only a spawn date and a lifetime.
  if (const auto expiry = expiryOf(quest, kEnds)) return -secondsSince(*expiry);
  return QuestsController::Instance ? QuestsController::Instance->GetTimeLeft(quest.id) : 0;
}

double QuestsController::GetTimeLeft(std::string_view questID) const {
  if (const auto expiry = expiryIn(questJournal, questID, kEnds)) return -secondsSince(*expiry);
  const ScenesNameEvent* event = eventOf(questID);
  // Not cut off at 0: an event of 1800 seconds gives 1200 after ten minutes and −200 after 2000
  // seconds.
  return event ? event->secondsSceneActivity - secondsSince(event->lastSpawn) : 0;
}

DateTime QuestsController::GetTimeExpired(std::string_view questID) const {
  if (const auto expiry = expiryIn(questJournal, questID, {kTimeExpired, kTimeExpiredWithoutDelete})) return *expiry;
  const ScenesNameEvent* event = eventOf(questID);
  // The extra second matches endEventsThatRanOut, which acts only when more than the lifetime has
  // passed. With 1800 seconds this date lies at 1801, when the event is really over.
  return event ? event->lastSpawn + TimeSpan::ofSeconds(event->secondsSceneActivity + 1) : DateTime();
}

int QuestsController::GetTimeNotSpawnBoss() const {
  int delay = 0;
  bool isForbidden = false;
  const auto heed = [&](const auto& entry) {
    // Delays don't add up; the longest counts. With 60 and 120 the answer is 120, but a single
    // quest that forbids the boss turns it into −1.
    delay = std::max(delay, entry.addTimeForSpawnBoss);
    isForbidden |= entry.flagNotSpawnBoss;
  };
  for (const ScenesNameEvent& event : scenesNameEventList) {
    if (isQuestActive(event.questID)) heed(event);
  }
  for (const QuestStartOption& option : mainQuestsList) {
    if (isActive(option.quest)) heed(option);
  }
  return isForbidden ? -1 : delay;
}
