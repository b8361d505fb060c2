/*
 * Lets the survivor leave a scene by walking into an area, and hands what the next scene must know
 * over in stored values. An exit first checks who came, whether he meant it and whether his level
 * is enough. Then the inventory is saved, the way back stored, the quests told and the loader
 * called, in that order. When a scene starts, the same values are read again to find the parent
 * scene or the spot where he comes up. A second kind of area leads straight into another place of
 * the map.
 */
#include "game/locations/location_exit.h"

#include "engine/content/content.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/collider.h"
#include "engine/widgets/translation.h"
#include "game/building/building_assistant.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/names/tags.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/global_map.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/place_debts.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/popups/small_popups.h"
#include "quest_runtime/messages.h"

REGISTER(LocationExit)
REGISTER(LocationTransition)
REGISTER(ExitPointFromSubScene)
REGISTER(LocationRockInit)

namespace {

// Of his step, how much has to lead out of the place before somebody who has strayed into a way out means to leave.
constexpr float kPartThatLeadsOut = 0.5f;

bool isAtHome() {
  return scenes().active().name() == textOf(SceneName::Home);
}

bool isHerosObject(const Object* object) {
  return object && object->tag() == Tags::kPlayer;
}

// None where the survivor may enter.
std::optional<int> levelMissingFor(std::optional<SceneName> scene) {
  const SettingLocation* setting = scene ? GlobalSettingsLocations::settingOf(*scene) : nullptr;
  // An unknown scene, one without settings or a missing game manager bars nobody. With minLVL 5,
  // level 4 gets 5 back and level 5 gets none.
  if (!setting || !GameManager::Instance || GameManager::Instance->LVL() >= setting->minLVL) return std::nullopt;
  return setting->minLVL;
}

void tellNeeded(int level) {
  Object* popup = Popup::open("UI/GlobalMapPopups/need_lvl_popup");
  if (auto* notice = popup ? popup->find<Need_lvl_popup>() : nullptr)
    notice->locParams->setParameter("level", toText(level));
}

void reportExit() {
  GameAnaliticsManager* analytics = GameAnaliticsManager::Instance;
  if (!analytics) return;
  analytics->ExitLocation();
  // ExitFromLocation calls this before storeWayOn clears the flag. The other way round, the
  // tutorial events below would never be sent from here.
  if (!Stored::kFlagTutorial.get()) return;
  if (!analytics->rickTask) analytics->Tutorial("Rick_task_fail", "");
  analytics->Tutorial("finish", "");
}

}  // namespace

void LocationExit::onStart() {
  const BuildingAssistant* base = BuildingAssistant::Instance;
  // The obstacle shuts the way only at home, with nothing built and the first exit still ahead. In
  // any other case it is switched off.
  const bool hasToBuildFirst = base && base->GetAllBuldingsCount() == 0 && kIsHomeLocationFirstExit.get() && isAtHome();
  if (navMeshObstacle) navMeshObstacle->setEnabled(hasToBuildFirst);
  const std::string parent = Stored::kNameNextSceneParent.get();
  // storeWayOn left the parent's name on the way down. If none is stored, the target set in the
  // scene stays.
  if (GotoParentScene && !parent.empty()) SceneNameTo = parent;
}

void LocationExit::onAreaEnter(Collider& other) {
  if (!IsWork || LocationLoader::isChangingScene() || !isHerosObject(&other.object())) return;
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (PlayerMainCharacterController::IsArriving || (hero && hero->isDead())) return;
  const auto missing = isAtHome() ? std::nullopt : levelMissingFor(parseEnum<SceneName>(SceneNameTo));
  // Whoever steps back from a blow reads nothing about levels.
  isStrayedInto_ = hero && (hero->AutoFlag || hero->IsMovingToInteract || hero->IsMovingToAttack ||
                            (missing && hero->HuntingEnemiesCount > 0));
  // The flag is worked out anew whenever a call gets this far, so onAreaStay can try again until
  // he walks out of his own will. When the level notice below is shown the flag is false, so
  // standing there does not repeat it.
  if (isStrayedInto_) return;
  if (missing) return tellNeeded(*missing);
  if (isAtHome()) {
    if (navMeshObstacle) navMeshObstacle->setEnabled(false);
    kIsHomeLocationFirstExit.set(false);
  }
  Stored::kIsUndergroundLocation.remove();
  ExitFromLocation();
}

void LocationExit::onAreaStay(Collider& other) {
  const PlayerMovementController* legs = PlayerMovementController::Instance;
  if (!isStrayedInto_ || !legs) return;
  const Vector3 out = -object().forward();
  // Straight out gives 1, 45 degrees aside about 0.71, sideways 0. More than 0.5 means within 60
  // degrees of the way out, and then all checks of onAreaEnter run again.
  if (dot(legs->movementVector().normalised(), out) > kPartThatLeadsOut) onAreaEnter(other);
}

void LocationExit::onAreaExit(Collider& other) {
  if ((isHerosObject(&other.object()) || isHerosObject(other.object().parent())) && isAtHome())
    kIsHomeLocationFirstExit.set(false);
}

void LocationExit::ExitFromLocation() {
  if (flagSaved || LocationLoader::isChangingScene()) return;
  flagSaved = true;
  GameManager* game = GameManager::Instance;
  if (game) game->SaveInventory();
  reportExit();

  // The quests hear of it when all is stored, and before the loader does.
  const std::string here = scenes().active().name();
  storeWayOn(here);
  tellOfLeaving(*this, SceneNameTo);
  if (!ExitName.empty() && LocationManager::Instance) Stored::kExitName.set(here, ExitName);

  // Shared by all exits, so the others fall silent too before the listeners and the loader run.
  IsWork = false;
  PlayerLeftTheLocation();
  if (LocationLoader::Instance) LocationLoader::Instance->LoadSceneByName(SceneNameTo);
}

void LocationExit::tellOfLeaving(Component& sender, const std::string& whereTo) {
  PlaceDebts::payAll();  // what has happened here comes before his farewell
  const std::string leaving = QuestMessages::kLeftLocation + scenes().active().name();
  QuestRuntime::sendComposite(&sender, leaving);
  // A quest can wait for him to leave at all, or to leave for one certain target.
  QuestRuntime::sendComposite(&sender, leaving + " To " + whereTo);
  if (GameManager::Instance) GameManager::Instance->CurrentNeighbor.clear();
}

void LocationExit::storeWayOn(const std::string& here) const {
  Stored::kFlagTutorial.set(false);
  if (ChangeNextSceneEnterPosition) Stored::kBunkerEnter.set(true);
  if (ContinueChimLab) Stored::kContinueChimLab.set(true);
  // Has to come after the line above, which it overrides for this one way.
  if (here == "bunker_03_floor1" && SceneNameTo == "Taun_City") Stored::kContinueChimLab.set(false);
  if (GotoSubScene || GotoParentScene) {
    // Going down, this scene is stored as the parent, and onStart of an exit below reads it to
    // lead back. Going up blanks both names. If both flags are set, going up wins; with neither,
    // the stored names stay as they were.
    Stored::kNameNextSceneParent.set(GotoParentScene ? "" : here);
    Stored::kNameNextSceneSub.set(GotoParentScene ? "" : SceneNameTo);
  }
}

void LocationExit::OffNavmeshObstacleOnWalls() {
  for (NavigationObstacle* wall : walls) {
    if (wall) wall->setEnabled(false);
  }
}

void LocationTransition::onAreaEnter(Collider& other) {
  if (!isTransitionActive || !moveToLocation || LocationLoader::isChangingScene() || !isHerosObject(&other.object()))
    return;
  if (const auto missing = levelMissingFor(moveToLocation->sceneToLoad)) return tellNeeded(*missing);

  Stored::kIsUndergroundLocation.set(true);
  if (LocationManager::Instance && returnPoint) {
    LocationManager::Instance->SetReturnPointFrom(*returnPoint, moveToLocation->nameKey, lookAtPoint);
  }
  GlobalMap::GlobalMap::SetCurrentLocationInfo(GlobalMap::GlobalMap::GetCurrentLocationInfo());
  QuestRuntime::send(this, textOf(moveToLocation->sceneToLoad));
  if (GameManager::Instance) GameManager::Instance->LoadScene(GameManager::Scenes().at(moveToLocation->sceneToLoad));
}

void ExitPointFromSubScene::onStart() {
  LocationSettings* settings = LocationSettings::Instance;
  // The flag comes from an exit with ChangeNextSceneEnterPosition. Without it he is not moved
  // here.
  if (!settings || !Stored::kBunkerEnter.get()) return;
  settings->BunkerEnterPosition = &object();
  settings->PlayerChangePosition(true);
}

void LocationRockInit::onCreate() {
  if (!GameManager::Instance) return;
  const bool isHard = GameManager::Instance->difficulty == DifficultyType::Hard;
  // Rocks are only switched off here, so on hard they stay as the scene has them.
  if (Rocks && !isHard) Rocks->setActive(false);
  setShown(ExitLocation, !isHard);
  setShown(ExitLocationLarge, isHard);
}
