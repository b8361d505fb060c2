// Small tasks in locations that were just filled.

#include "engine/core/run.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_manager.h"
#include "game/locations/maps/ground_markers.h"
#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/journal.h"

using QuestRuntime::Quest;

namespace {

constexpr float kSecondsBetweenLooks = 0.5f;

// Nobody asks the same of him twice running, if there is anything else to do.
PerRun<std::string> lastAsked;

// Ids are compared and not pointers, because quests from the journal are looked for among the
// assets of the lists. Empty places in a list are passed over.
bool lists(const QuestsController::Quests& quests, const std::string& id) {
  return std::ranges::any_of(quests, [&](const Quest* quest) { return quest && quest->id == id; });
}

std::string tierOfLocation() {
  // Without a location manager the tier is that of difficulty 1.
  return textOf(static_cast<Tier>(LocationManager::Instance ? LocationManager::Instance->GetTierDiffucult() : 1));
}

}  // namespace

// Waits until a task can be shown, then leaves at the first reason against one. Of the tasks for
// this place it strikes out those not open to him now and begins one of the rest by chance.
Routine QuestsController::offerLocationQuest(float delay) {
  co_await seconds(delay);
  co_await LocationManager::initialisation();  // what can be done here goes by what there is
  while (IsQuestsUIActive()) co_await seconds(kSecondsBetweenLooks);

  // The scene and the running quests are read only after the waiting, since they may have changed
  // in the meantime.
  const SceneName scene = GameManager::GetActiveSceneName();
  const auto* ground = findFirst<GroundLocationMarkerBehaviour>();
  const bool isBusy = IsActiveEventOnLocation(scene) ||
                      std::ranges::any_of(GetLocationQuests(), [&](const Quest* quest) { return isActive(quest); });
  // The comparison goes by the order of the scene names: those before MapScene get no task. Nor
  // does a location that is not new, or one where an event or another location task is running.
  if (scene < SceneName::MapScene || !LocationManager::Instance->isNew || isBusy || (ground && ground->IsNotShow()))
    co_return;

  const Quests* forThisPlace = locationQuestsFor(scene);
  if (!forThisPlace) co_return;
  // A copy, so that the striking out below leaves the configured list whole.
  Quests offered = *forThisPlace;
  std::erase_if(offered, [&](Quest* quest) {
    // A quest in the list with conditions must also be in the list of completed ones. In the first
    // alone it is struck out; in both, or in neither, it stays.
    const bool cannotBeDoneHere = lists(locationQuestsWithConditionForStart, quest->id) &&
                                  !lists(locationQuestsCompletedConditionForStart, quest->id);
    return cannotBeDoneHere || !isOffered(*quest) || !quest->offer.isOpen(*quest);
  });
  // With A and B open and A asked last, only B is left. With A alone it may come again, because
  // otherwise there would be nothing to offer.
  if (offered.size() > 1) std::erase_if(offered, [](const Quest* quest) { return quest->id == lastAsked; });
  if (offered.empty()) co_return;
  const Quest* drawn = dice().pick(offered);
  wasGaveLocationQuest = begin(drawn, tierOfLocation());
  lastAsked = drawn->id;
}

// The type of the scene is asked first; the two named scenes with lists of their own count only
// when it does not fit. Null means that the place has no tasks at all.
const QuestsController::Quests* QuestsController::locationQuestsFor(SceneName scene) const {
  const GlobalSettingsLocations* registry = GlobalSettingsLocations::Instance;
  if (registry && registry->GetTypeSceneName(scene) == TypeScene::afterMoving) return &locationQuestsList;
  if (scene == SceneName::Military_bunker) return &locationQuestForBunker;
  return scene == SceneName::Singing_Caves ? &locationQuestForSingingCave : nullptr;
}

// These are the journal's entries, in whatever state they are, so callers that want a running one
// still have to ask. The list is a separate one, and striking from it leaves the journal alone.
std::vector<Quest*> QuestsController::GetLocationQuests() const {
  std::vector<Quest*> quests = questJournal ? questJournal->quests() : std::vector<Quest*>();
  std::erase_if(quests, [&](const Quest* quest) {
    return !lists(locationQuestsList, quest->id) && !lists(locationQuestForSingingCave, quest->id) &&
           !lists(locationQuestForBunker, quest->id);
  });
  return quests;
}

bool QuestsController::IsActiveEventOnLocation(SceneName sceneName) const {
  return std::ranges::any_of(scenesNameEventList, [&](const auto& event) {
    return event.nameScene == sceneName && isQuestActive(event.questID);
  });
}

void QuestsController::DeactiveteLocationQuests() {
  // The waiting offer is stopped first, or it could begin a new task after the old ones were
  // removed.
  checkLocationQuest.stop();
  if (locationQuestsList.empty()) return;
  // Removing from the journal inside the loop works because GetLocationQuests() returns a list of
  // its own. Without a journal that list is empty and the pointer is not used.
  for (const Quest* quest : GetLocationQuests()) questJournal->remove(quest);
  DeactiveEventWhenMovingOnMap();
}

// Begins the task at once, without the waiting and the conditions of offerLocationQuest(). An
// index outside the list is refused by at().
void QuestsController::StartSelectedLocationQuestEditor(int index) {
  begin(locationQuestsList.at(index), tierOfLocation());
}
