/*
 * Decides when the boat lies at the pier and when one is put into the cove. Both stops first set a
 * passenger ashore, then go by the same stored values for trips and the bridge. The pier is
 * settled once at its start, while the cove waits for the message that its location has loaded.
 * Unasked visits are spaced by a stored date, which moves on when a visit is taken.
 */
#include "game/quests/givers/ferry_stops.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/spawners/spawning.h"
#include "game/quest_scenes/hero_placing.h"
#include "game/quests/givers/fetch_tags.h"
#include "game/world/mechanisms/ferryman.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/journal.h"

REGISTER(JohnnyForkBoat2WayController)
REGISTER(JohnnyBoad2WayController2Isle)

namespace {

constexpr StoredDate kJohnnysNextVisit{"JohnnyBoat2WayNextVisit", StoredDate::Form::Text};
constexpr double kDaysBetweenVisits = 2;
constexpr float kSecondsUntilJohnnyCalls = 4;

bool bridgeStands() {
  return Stored::kBridgeRepaired.get() == 1;
}

// His first visit is due as soon as the bridge stands, and nobody waits for a date that a wrong clock has set.
bool takeVisitIfDue() {
  const DateTime now = trustedLocalNow(), following = now + TimeSpan::ofDays(kDaysBetweenVisits);
  const auto next = kJohnnysNextVisit.get();
  // The stored date holds him back only if it lies within the next two days. One for tomorrow
  // does; one that has passed, lies five days ahead or is missing makes the visit due.
  if (!bridgeStands() || (next && *next >= now && *next <= following)) return false;
  kJohnnysNextVisit.set(following);
  return true;
}

void setPassengerDown(const Object* ashore) {
  if (!ashore || !JohnnyFork2WayObject::kIsAboard.get()) return;
  // Cleared at once, so that a later start does not move the hero again.
  JohnnyFork2WayObject::kIsAboard.set(false);
  putHeroOn(*ashore, nullptr);
}

}  // namespace

bool JohnnyForkBoat2WayController::IsQuestItem(uint32_t id) {
  const auto asksForIt = [id](const QuestRuntime::Quest* quest) {
    // Compares by value across signs, so the -1 of a quest without an item matches no id. A plain
    // comparison would turn it into 4294967295.
    return quest->giver == QuestGiverID && quest->state() == QuestRuntime::QuestState::Active &&
           std::cmp_equal(FetchTags::itemOf(*quest), id);
  };
  return playerJournal() && std::ranges::any_of(playerJournal()->quests(), asksForIt);
}

void JohnnyForkBoat2WayController::onStart() {
  // Comes before the level check, so that a passenger is put ashore even if the rest is skipped.
  setPassengerDown(ashore);
  if (survivorLevel() < minLVLBegin) return;
  const auto& trips = JohnnyFork2WayObject::kTripsLeft;
  trips.set(std::clamp(trips.get(), 0, JohnnyFork2WayObject::MaxCountTravel));

  // The visit is asked for first because asking also writes the next date. The two-day rhythm thus
  // goes on even when the boat is repaired or he has business here.
  const bool comesBy = takeVisitIfDue() && Stored::kBoatRepaired.get() != 1;
  const bool hasBusiness = trips.get() > 0 || isNeeded();
  if (!comesBy && !hasBusiness) return;
  for (const Ref<Object>& part : objectsOn) setShown(part, true);
  // Nobody expects him, and he does not stay.
  if (!hasBusiness) callLater([] { tellPlayer("Ferry/HasCome"); }, kSecondsUntilJohnnyCalls);
}

bool JohnnyForkBoat2WayController::isNeeded() const {
  if (isQuestActive(questID_OptionalJohnnyBoat2Way)) return true;
  // Once the guardian's quest has succeeded, the bridge alone decides; while it runs, one of the
  // two optional quests must run too.
  if (isQuestSuccessful(questID_RiftGuardian)) return !bridgeStands();
  return isQuestActive(questID_RiftGuardian) && (isQuestActive(questID_Optional1) || isQuestActive(questID_Optional2));
}

void JohnnyBoad2WayController2Isle::onStart() {
  setPassengerDown(ashore);
}

void JohnnyBoad2WayController2Isle::onEnable() {
  listen(this, "LocationManagerLoaded", textOf(SceneName::Second_Isle_Smugglers_bay));
}

void JohnnyBoad2WayController2Isle::OnMessage(const QuestRuntime::Message&) {
  // A spawn point with children already has its boat, so a repeated message adds no second one.
  if (!boatTemplate || !pointSpawn || !pointSpawn->children().empty()) return;
  const bool cameWithHim = GameManager::Instance && GameManager::Instance->travelTransport == Transport::JohnysBoat;
  if (cameWithHim || !bridgeStands() || JohnnyFork2WayObject::kTripsLeft.get() > 0)
    instantiate(*boatTemplate, pointSpawn);
}
