/*
 * Works out the scene in which the game begins, stores its name and brings up the loading screen.
 * SetStartParams() first waits for the bag, then goes one of two ways, for a plain start or for a
 * return after death. GetSceneName() weighs the special cases against the default it is given, and
 * a captivity under way overrules its choice. PickServer() comes last, because the name must be
 * final when it is stored.
 */
#include "game/locations/select_server.h"

#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "engine/storage/stored_settings.h"
#include "game/characters/hero/captivity.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/game_manager.h"
#include "game/core/names/map_scenes.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/global_map/classic/outing.h"
#include "game/global_map/free_energy_controller.h"
#include "game/global_map/global_map.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/journal.h"

REGISTER(SelectServer)

namespace {

constexpr double kSecondsBetweenLooks = 0.1;

bool isTutorial() {
  return Stored::kFlagTutorial.get();
}

// Whether what the survivor carried is still to come back from the saved game.
bool isBagAwaited() {
  // Where there is no loader at all, not even an inactive one, the wait ends at once.
  return !InventoryManager::wasInventoryLoaded && findFirst<ObjectSaverLoader>(Inactive::Include);
}

}  // namespace

Routine SelectServer::SetStartParams() {
  while (isBagAwaited()) co_await seconds(kSecondsBetweenLooks);
  // Rounding half to even turns 1.5 into 2 but 1.4 into 1, so the tutorial is over from level 1.5
  // on. This has to come before GetSceneName(), which sends anyone still in the tutorial to the
  // bunker.
  if (halfToEven(Stored::kLevel.get()) > 1) Stored::kFlagTutorial.set(false);

  GameManager* game = GameManager::Instance;
  if (GameManager::DoRestartHeroAfterDeath()) {
    restartAfterDeath();
  } else {
    const bool isTraining = Stored::kFlagTraining.get();
    const char* map = Classic::isOnOuting() ? SceneFiles::kClassicMap : SceneFiles::kMap;
    // Map or home is only the default here; GetSceneName() uses it if none of its special cases
    // applies.
    GetSceneName(isTraining ? map : SceneFiles::kHome);
    setStartParamsIsDone = true;
  }
  // Standing after both branches, this replaces whatever they chose, be it the bunker, the prison
  // or home.
  if (Captivity::kOnTheWayTo.exists()) SceneNameStr = textOf(Captivity::kOnTheWayTo.get());
  if (game) game->difficulty = DifficultyType::None;
  if (isTutorial()) FreeEnergyController::EnableFreeEnergyForNewPlayers();

  // Quests begin to hear when the bag is full and before the first scene speaks.
  for (QuestRuntime::Journal* journal : QuestRuntime::Journal::all()) journal->listen();
  PickServer();
}

void SelectServer::restartAfterDeath() {
  if (GameManager* game = GameManager::Instance) {
    game->recoverFully();
    // The mark is read before the next line removes it, so it raises the number for one restart
    // only.
    if (Resurrection::kDroneIsOnItsWay.get()) game->SetReanimator(game->reanimator() + 1);
    Resurrection::kDroneIsOnItsWay.remove();
    GetSceneName(Stored::kPrisonEventActive.get() ? textOf(SceneName::Prison) : SceneFiles::kHome);
    // The scene name has to be settled by now, since it is passed on here.
    Resurrection::makeReady(SceneNameStr);
  }
  QuestsController::clearLocationQuest = true;
  // Without this reset the next call of SetStartParams() would take the way after death again.
  GameManager::SetDoRestartHeroAfterDeath(false);
  GameManager::SetUniqueQuestItemAfterDeath("");
}

void SelectServer::GetSceneName(const std::string& defaultSceneName) {
  const std::string blocked = Stored::kBlockedSceneName.get();
  // The order of the tests is their rank: the tutorial goes before a homecoming still to be made,
  // that before a blocked scene, and the default comes last.
  if (isTutorial()) {
    SceneNameStr = textOf(SceneName::Military_bunker);
  } else if (storedSettings().getInt("FlagNotArrivedHome") == 1) {
    SceneNameStr = textOf(SceneName::Home);
  } else if (blocked.empty()) {
    SceneNameStr = defaultSceneName;
  } else {
    // He may not return there at once after dying there.
    if (const auto scene = parseEnum<SceneName>(blocked)) GlobalMap::GlobalMap::beginAt(*scene);
    SceneNameStr = textOf(SceneName::MapScene);
  }
}

void SelectServer::PickServer() {
  Stored::kNameNextScene.set(SceneNameStr);
  scenes().loadBeside(SceneFiles::kLoadingScreen);
}
