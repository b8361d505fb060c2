/*
 * Settles where the survivor stands when a scene begins, and when its exits start to work. On
 * creation the component becomes the single Instance, shuts the exits, places him and starts a
 * short wait that opens them again. An active quest's point, a return from below and the scene's
 * usual point compete for him, and the stored bunker flag carries the return from below between
 * the two attempts at placing him. A separate check logs which things he can walk to.
 */
#include "game/locations/location_settings.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_manager.h"
#include "game/quest_scenes/hero_placing.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/world/scripts/passages.h"
#include "quest_runtime/journal.h"

REGISTER(LocationSettings)

namespace {

constexpr double kSecondsToOpenExits = 0.5;
constexpr float kReachOfGround = 2;

// The point is first moved to walkable ground within reach, and the path must then lead all the
// way there: one that ends partway counts as unreachable.
bool canReach(Vector3 from, Vector3 point, float reach, int areas) {
  const auto ground = navigation().nearest(point, reach, areas);
  NavigationPath path;
  return ground && navigation().findPath(from, *ground, path, areas) && path.status == PathStatus::Complete;
}

}  // namespace

void LocationSettings::onCreate() {
  // Only one may stand at a time, so the one of an earlier scene goes before this one takes its
  // place.
  if (Instance) destroy(Instance.get());
  Instance = this;
  if (sceneName == SceneName::_Unknow) sceneName = GameManager::ConvertToSceneName(object().scene()->name());
  // The exits stay shut until openExits has run, so that he can't leave while he is still being
  // placed.
  LocationExit::IsWork = false;
  if (auto* portal = object().find<SpawnNearPortalFX>()) portal->PortalFxOn();
  if (AlchimistQuestController::Instance) AlchimistQuestController::Instance->LocationSettings(*this);
  PlayerChangePosition(false);
}

void LocationSettings::onStart() {
  if (PlayerMainCharacterController::Instance)
    PlayerMainCharacterController::Instance->OnNewSceneLoaded(scenes().active());
}

void LocationSettings::PlayerChangePosition(bool isExitinigBunkerOption) {
  // When the manager sets his position itself, placing is skipped, but the exits still open.
  const bool standsAtReturnPoint = LocationManager::Instance && LocationManager::Instance->setHeroPosition;
  if (PlayerMainCharacterController::Instance && !standsAtReturnPoint) placeHero(isExitinigBunkerOption);
  start(openExits());
}

// Called with false when the scene begins, and with true once he is to step out of the bunker. On
// the first call a return from below leaves the stored flag set, unless FixBunkerEnter is on, so
// that the second call still knows where he came from. That second call prefers the quest's point,
// then BunkerEnterPosition, then the usual point.
void LocationSettings::placeHero(bool isExitinigBunkerOption) {
  const PlayerSpawnPositionData* ofQuest = GetPlayerQuestSpawnPositionDataIfExist();
  const bool isPlaced = ofQuest && ofQuest->PlayerSpawnPosition;
  if (isPlaced) MovePlayerToGivenPosition(*ofQuest->PlayerSpawnPosition, ofQuest->PlayerSpawnLookAt);

  // Who comes up from below is left to the scene's exit point, which asks again when it starts. Until then he waits at
  // the entrance, and not in the middle of whatever lies above the cave.
  const bool comesFromBelow = Stored::kBunkerEnter.get();
  if (comesFromBelow && !isExitinigBunkerOption) {
    if (!FixBunkerEnter && !isPlaced && PlayerSpawnPosition) putHeroOn(*PlayerSpawnPosition, nullptr);
    if (!FixBunkerEnter) return;
    // He goes straight to the usual place below, so the flag is used up here and openExits won't
    // place him again.
    Stored::kBunkerEnter.set(false);
  } else if (isPlaced) {
    return;
  } else if (comesFromBelow && BunkerEnterPosition) {
    return MovePlayerToGivenPosition(*BunkerEnterPosition, nullptr);
  }
  if (PlayerSpawnPosition) MovePlayerToGivenPosition(*PlayerSpawnPosition, PlayerSpawnLookAt);
}

void LocationSettings::MovePlayerToGivenPosition(const Object& spawnPositionTransform, const Object* lookAtTransform) {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero) return;
  auto* legs = hero->object().find<Agent>();
  // The agent is switched off while he is moved, as it would otherwise hold him to its own place
  // on the navigation mesh.
  if (legs) legs->setEnabled(false);
  // On a vehicle, the arrival puts him down.
  hero->CheckArrival();
  // An arrival or a bunker exit under way moves him itself, so the agent stays off and his
  // position is left alone.
  if (PlayerMainCharacterController::IsArriving || hero->isExitingBunker) return;

  const Vector3 point = spawnPositionTransform.position();
  // He is set on plain ground within 2 units of the point, or on the point itself where there is
  // none.
  const Vector3 place = navigation().nearest(point, kReachOfGround, kPlainGround).value_or(point);
  hero->object().setPosition(place);
  // The target is taken at his own height, so that he turns without tilting.
  if (lookAtTransform) hero->object().lookAt(lookAtTransform->position().atHeight(place.y));
  if (legs) legs->setEnabled(true);
}

Routine LocationSettings::openExits() {
  co_await realSeconds(kSecondsToOpenExits);
  // He has come up from below, and no exit point has asked for him.
  if (Stored::kBunkerEnter.get() && !LocationExit::IsWork && PlayerMainCharacterController::Instance) placeHero(true);
  LocationExit::IsWork = true;
}

// The journal's order decides between several active quests, and the list's order between several
// points of one quest. The result points into QuestSpawnPositions, so it must not outlive a change
// to that list.
const PlayerSpawnPositionData* LocationSettings::GetPlayerQuestSpawnPositionDataIfExist() const {
  const auto* journal = playerJournal();
  if (!journal) return nullptr;
  for (const QuestRuntime::Quest* quest : journal->quests()) {
    if (quest->state() != QuestRuntime::QuestState::Active) continue;
    for (const PlayerSpawnPositionData& point : QuestSpawnPositions) {
      if (point.QuestName == quest->id) return &point;
    }
  }
  return nullptr;
}

void LocationSettings::TestOfInteraction() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero) return;
  const Agent* legs = hero->object().find<Agent>();
  for (const InteractionObject* thing : Interactables) {
    if (!thing) continue;
    const auto isReached = [&](const Object* point) {
      return point && canReach(hero->object().position(), point->position(), thing->MaximumInteractionDistance,
                               legs ? legs->areas : kAllAreas);
    };
    const bool reachable =
        thing->InteractionPosition.empty()
            ? isReached(&thing->GetObjectPoint())
            : std::ranges::any_of(thing->InteractionPosition, isReached, &InteractionPoint::InteractionPosition);
    if (reachable) logInfo("{} is PathComplete", thing->object().name());
    if (!reachable) logError("{} is False", thing->object().name());
  }
}
