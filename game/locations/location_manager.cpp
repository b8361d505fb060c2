/*
 * Follows the survivor from location to location on the events of LocationLoader. When the old
 * scene is gone it saves that location, resets its own state and opens the save of the next; when
 * the new scene is there, enter fills it from the spawn table or restores what was saved. The open
 * save lives in GameSaver as two documents, one for the location and one for things that outlast
 * its renewal, and both are null outside of locations. The state methods at the end read and
 * change these documents in memory; SaveLocation and the Writing event have them saved.
 */
#include "game/locations/location_manager.h"

#include "engine/core/log.h"
#include "game/characters/hero/captivity.h"
#include "game/characters/hero/heros_corpse.h"
#include "game/core/game_manager.h"
#include "game/core/names/map_scenes.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_generation.h"
#include "game/locations/location_loader.h"
#include "game/locations/save/location_saver.h"
#include "game/locations/save/place_debts.h"
#include "game/quests/controller/quests_controller.h"
#include "game/services/cloud_save_controller.h"
#include "game/world/boxes/hard_won_boxes.h"
#include "quest_runtime/messages.h"

REGISTER(LocationManager)

namespace {

constexpr double kSecondsToLoadedMessage = 1;
constexpr int kBeforeTheOthers = -1;  // who hears of a new scene finds its location ready

// The methods that read or change a state come through here and throw when no location is open.
// The Has… methods test for the document first and answer false instead.
LocationSaver& location() {
  if (!GameSaver::locationSaver) throw std::logic_error("no location is open");
  return *GameSaver::locationSaver;
}

Dictionary<int, std::string>& nonRemovable() {
  if (!GameSaver::locationSaverNonRemovableObjects) throw std::logic_error("no location is open");
  return GameSaver::locationSaverNonRemovableObjects->nonRemovableObjects;
}

}  // namespace

void LocationManager::DebugLog(const std::string& text) {
  logInfo("### {}", text);
}

Wait LocationManager::initialisation() {
  // Looks at Instance anew at each test, so it can be awaited before the manager exists. Outside
  // of locations it goes on waiting until one has been entered and filled.
  return until([] { return Instance && Instance->isInitializationCompleted && Instance->isFilled_; });
}

void LocationManager::onCreate() {
  // The manager lives on across scenes, so a second one brought by a scene removes itself before
  // it has subscribed to anything.
  if (Instance) return destroy(this);
  Instance = this;
  keepAcrossScenes(object().root());
  GlobalSettingsLocations::Init();
  LocationLoader::PreviousSceneUnloaded.add(this, &LocationManager::onPreviousSceneUnloaded);
  LocationLoader::NextSceneLoaded.add(this, &LocationManager::onNextSceneLoaded, kBeforeTheOthers);
  // A save that is asked for elsewhere takes the location along this way, without a call of
  // SaveLocation.
  SavedGame::Writing.add(this, &LocationManager::write, SavedGame::kGather);
}

void LocationManager::SaveLocation() {
  if (!isInitializationCompleted || SavedGame::isClosed()) return;
  write();
  SavedGame::askForSave();
}

void LocationManager::write() {
  if (!isInitializationCompleted) return;
  // A place that is still being filled is left out, or the next visit would restore the half of
  // it. The things that outlast a renewal do not depend on the filling and are written regardless.
  if (GameSaver::locationSaver && isFilled_) GameSaver::locationSaver->Save();
  if (GameSaver::locationSaverNonRemovableObjects) GameSaver::locationSaverNonRemovableObjects->Save();
}

void LocationManager::onPreviousSceneUnloaded(Scene& loadingScreen) {
  // Has to stop first: a generation that ran on would place things for a location that is gone and
  // later mark the next one as filled.
  generation_.stop();
  // Needs the flags and documents of the old location, so it comes before they are reset below.
  SaveLocation();
  // Whoever has come to the place behind that screen, in its last moments, would go along to the next.
  for (Object* root : std::vector(loadingScreen.roots())) {
    if (root->findBelow<LocationSavingObject>(Inactive::Include)) destroy(root);
  }
  settingLocation = nullptr;
  GameSaver::locationSaver = nullptr;
  GameSaver::locationSaverNonRemovableObjects = nullptr;
  isInitializationCompleted = hasToldOfArrival = isNew = setHeroPosition = _isLoadFromSave = isFilled_ = false;

  Captivity::takeWhatReachedHim();
  // Has to come before open, which would otherwise load the prison's save before it is cleared.
  leavePrisonEvent();
  const SceneName next = GameManager::GetNextSceneName();
  // For the global map and the scenes without play no document is opened, and onNextSceneLoaded
  // then skips enter.
  if (!SceneFiles::isMap(textOf(next)) && !GameManager::unGameableSceneName().contains(next)) open(next);
}

// Whoever is taken to the prison finds it new, and has nothing with him but what quests have left to one who died
// there.
void LocationManager::leavePrisonEvent() {
  if (!Stored::kPrisonEventActive.get()) return;
  if (!Stored::kNeedClearPrisonLocationSave.exists()) {
    // Nobody is held who has woken somewhere else.
    if (GameManager::GetNextSceneName() == SceneName::Home) Stored::kPrisonEventActive.remove();
    return;
  }
  Stored::kBuildingNumberPrison.remove();
  LocationSaver::ClearSave(SceneName::Prison);
  // Removed so that the clearing happens once; kPrisonEventActive stays, and ends when he is next
  // on his way to Home.
  Stored::kNeedClearPrisonLocationSave.remove();
  InventoryManager::RemoveAllItemsInventoryWithoutQuestItems();
  InventoryManager::RemoveAllCurrentEquippableItemsWithoutQuestItems();
}

// Each early return before the saver exists leaves GameSaver::locationSaver null, and the scene is
// then treated as no location.
void LocationManager::open(SceneName sceneName) {
  if (!GlobalSettingsLocations::Instance) return;
  settingLocation = GlobalSettingsLocations::Instance->GetSettingLocation(sceneName);
  if (!settingLocation) return;
  GameSaver::locationSaver = LocationSaver::Create(*settingLocation);
  if (!GameSaver::locationSaver) return;
  // Decides between the two ways of enter: what could be loaded is restored, anything else is
  // generated as new.
  _isLoadFromSave = location().Load();
  GameSaver::locationSaverNonRemovableObjects = LocationSaverNonRemoveObjects::Create(*settingLocation);
  // Its result is not kept: whether a place counts as new depends on the location's own save.
  if (GameSaver::locationSaverNonRemovableObjects) GameSaver::locationSaverNonRemovableObjects->Load();
}

void LocationManager::onNextSceneLoaded(Scene& scene) {
  if (GameSaver::locationSaver) enter(scene);
  // What stands in the scene listens from its own start on.
  callLater([this] { LocationManagerInit(); }, 0);
  // These lists outlive the scene. Entries whose component is gone, or that do not bear the
  // player's tag, are dropped.
  std::erase_if(ActiveBaseCharatersList, [](const auto& one) { return !one || one->object().tag() != Tags::kPlayer; });
  ActiveInteractionObjectsList.clear();
}

void LocationManager::enter(Scene& scene) {
  const std::string name = textOf(location().sceneName);
  if (Captivity::kOnTheWayTo.get() == location().sceneName) {
    // The mark is taken away before he wakes, so that a later visit to the same place is an
    // ordinary one.
    Captivity::kOnTheWayTo.remove();
    Captivity::wakeThere();
  }
  for (Object* root : scene.roots()) LocationSavingObject::makeStatic(*root, name);
  // Goes out before anything has been generated or restored, unlike LocationManagerLoaded, which
  // comes at least a second later.
  QuestRuntime::sendComposite(this, "LocationManagerPreLoaded:" + name + ":1");

  if (GameManager::DoRestartHeroAfterDeath()) {
    // Lowered at once, so that one death costs the inventory and the quests of the location a
    // single time.
    GameManager::SetDoRestartHeroAfterDeath(false);
    GameManager::SetUniqueQuestItemAfterDeath("");
    if (GameManager::Instance) GameManager::Instance->DeleteInventory();
    if (QuestsController::Instance) QuestsController::Instance->DeactiveteLocationQuests();
  }

  isNew = !_isLoadFromSave;
  if (isNew) {
    // Runs on over later frames, so isFilled_ is set at its end and not here. A restored place is
    // complete as soon as restore returns.
    generation_ = start(generate());
  } else {
    restore();
    isFilled_ = true;
  }
  // Done for new places too: this is how such things come back after the location itself has been
  // renewed.
  recreateAll(true);
  // Set after the restoring, so that a SaveLocation called from within it writes nothing. It is in
  // time for generate, which waits at least a frame before it saves.
  isInitializationCompleted = true;
  start(tellLoaded(name, isNew));
  CloudSaveController::SaveGame(true);
}

Routine LocationManager::generate() {
  co_await LocationGeneration::fill(settingLocation->GetActualSpawnSettings());
  // What was placed last starts in the next frame, and saves itself then.
  co_await nextFrame();
  // Comes between filling and saving, so that the first save already holds the changed boxes.
  makeHardWonBoxesWorthIt();
  // Has to precede SaveLocation, as write passes over a location that is not filled.
  isFilled_ = true;
  SaveLocation();
}

void LocationManager::GenerateDynamicObjects(LocationSpawnSettings* spawnSettings) {
  start(LocationGeneration::fill(spawnSettings));
}

// Takes the name by value, because the routine outlives the local string in enter. The message
// ends in 0 for a generated place and in 1 for a restored one.
Routine LocationManager::tellLoaded(std::string sceneName, bool wasGenerated) {
  co_await endOfFrame();
  // Counted in the game's time, so the message is held back while that stands still.
  co_await seconds(kSecondsToLoadedMessage);
  PlaceDebts::payThoseOfLastRun();
  hasToldOfArrival = true;
  QuestRuntime::sendComposite(this, "LocationManagerLoaded:" + sceneName + (wasGenerated ? ":0" : ":1"));
}

int LocationManager::GetNewId() {
  if (GameSaver::locationSaver) return location().GetNewId();
  logError("Error generate id");
  // 0 stands for no id: recreate refuses a record that bears it.
  return 0;
}

int LocationManager::GetTierDiffucult() const {
  // Places without an entry on the map count as tier 1.
  if (!settingLocation || !settingLocation->mapLocationConfiguration) return 1;
  return static_cast<int>(settingLocation->mapLocationConfiguration->difficulty);
}

void LocationManager::SetReturnPointFrom(const Object& returnPoint, GlobalMap::LocationNameKey key,
                                         const Object* lockAtPoint) {
  if (!GameSaver::locationSaver) return;
  // Replaces an earlier point. Without an object to look at the flag is false, and the zero vector
  // is then not used.
  location().dataReturnPoint = {returnPoint.position(), key, lockAtPoint != nullptr,
                                lockAtPoint ? lockAtPoint->position() : Vector3()};
}

void LocationManager::CreateHeroCorpse() {
  if (GameSaver::locationSaverNonRemovableObjects) HerosCorpseHelperLocationManager::Create();
}

void LocationManager::DeleteHerosCorpse() {
  HerosCorpseHelperLocationManager::Delete();
}

bool LocationManager::HasStateObjectDynamic(int id) const {
  return GameSaver::locationSaver && location().dynamicObjects.contains(id);
}

void LocationManager::SetStateObjectDynamic(int id, const std::string& data) {
  location().dynamicObjects[id] = data;
}

std::string LocationManager::GetStateObjectDynamic(int id) const {
  return location().dynamicObjects.at(id);
}

void LocationManager::ClearObjectDynamic(int id) {
  // Erasing is enough here, since a dynamic object comes back from its record alone.
  location().dynamicObjects.erase(id);
}

bool LocationManager::HasStateNonRemoveObject(int id) const {
  return GameSaver::locationSaverNonRemovableObjects && nonRemovable().contains(id);
}

void LocationManager::SetStateNonRemoveObject(int id, const std::string& data) {
  nonRemovable()[id] = data;
}

std::string LocationManager::GetStateNonRemoveObject(int id) const {
  return nonRemovable().at(id);
}

void LocationManager::ClearNonRemoveObject(int id) {
  nonRemovable().erase(id);
}

bool LocationManager::HasStateObjectStatic(int id) const {
  return GameSaver::locationSaver && location().staticObjects.contains(id);
}

void LocationManager::SetStateObjectStatic(int id, const std::string& data) {
  location().staticObjects[id] = data;
}

std::string LocationManager::GetStateObjectStatic(int id) const {
  // An entry without a value marks an object that is gone. It reads as an empty text, while an id
  // without any entry must not be asked for.
  return location().staticObjects.at(id).value_or("");
}

void LocationManager::ClearObjectStatic(int id) {
  // The entry is emptied and not erased, because the scene brings the object along at every load.
  // Without an entry it would count as untouched and stand there again; with an empty one
  // HasStateObjectStatic is still true.
  location().staticObjects[id] = std::nullopt;
}

bool LocationManager::HasAdditionalData(const std::string& dataKey) const {
  return GameSaver::locationSaver && location().additionalData.contains(dataKey);
}

void LocationManager::SetAdditionalData(const std::string& dataKey, const std::string& data) {
  location().additionalData[dataKey] = data;
}

std::string LocationManager::GetAdditionalData(const std::string& dataKey) const {
  return location().additionalData.at(dataKey);
}
