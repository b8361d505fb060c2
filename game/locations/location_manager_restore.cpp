/*
 * Rebuilds a saved location in the order that restore sets: the hero goes back to his return
 * point, the stored things are made again from their records, physics runs until they have
 * settled, and a frame later new enemies may join. enter also calls recreateAll on its own for the
 * things that outlast a renewal, in new places as well. The documents in GameSaver are the source,
 * and a record that is broken or has expired is taken out of them on the way.
 */
#include "engine/content/content.h"
#include "engine/content/record_values.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/physics/physics.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/global_map.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_generation.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_spawn_settings.h"
#include "game/locations/save/location_saver.h"
#include "game/quests/time_scale_for_message.h"

namespace {

// Together with the step below this is 67 × 0.03, or about two seconds of falling.
constexpr int kSettlingSteps = 67;
constexpr float kSettlingStep = 0.03f;
constexpr int kLevelOfNewEnemies = 6;
constexpr float kPercentThatIsFew = 15;

Object* parentFor(const Object& stored) {
  if (stored.tag() == Tags::kEnemy) return GameManager::GetParentOfTag(Tags::kEnemy);
  // Things with other tags get no parent.
  return stored.tag() == Tags::kResource ? GameManager::GetParentOfTag("Resources") : nullptr;
}

}  // namespace

void LocationManager::restore() {
  moveHeroToReturnPoint();
  recreateAll(false);
  SimulatePhysic();
  // They keep their distance from him, so he has to stand where he comes in.
  callLater(this, &LocationManager::addEnemiesWhenFew, 0);
}

// The point serves once, whether it counts or not.
void LocationManager::moveHeroToReturnPoint() {
  // Taken out before the tests, so a point that does not fit is used up as well.
  const auto point = std::exchange(GameSaver::locationSaver->dataReturnPoint, std::nullopt);
  const auto* past = GlobalMap::GlobalMap::GetPastLocationInfo();
  const auto* current = GlobalMap::GlobalMap::GetCurrentLocationInfo();
  if (!point || !past || !PlayerMainCharacterController::Instance) return;
  if (current) logInfo("Past = {}, Current = {}", textOf(past->nameKey), textOf(current->nameKey));
  // The point holds for the way back from the place it was set for. If he left for a cave but now
  // comes from elsewhere, he stays at the usual entrance.
  if (past->nameKey != point->keyLocation) return;

  Object& hero = PlayerMainCharacterController::Instance->object();
  auto* legs = hero.find<Agent>();
  // Navigation is off during the jump and starts again from the new position.
  if (legs) legs->setEnabled(false);
  hero.setPosition(point->returnPoint);
  // The target is raised or lowered to his own height, so that he turns without tilting.
  if (point->useLockAt) hero.lookAt(point->lookAtPoint.atHeight(point->returnPoint.y));
  if (legs) legs->setEnabled(true);
  setHeroPosition = true;
  Stored::kBunkerEnter.set(false);  // he has come up
  LocationExit::IsWork = true;
}

// A record that can't be read costs its own thing, and no other.
void LocationManager::recreateAll(bool nonRemovable) {
  const auto& kept = GameSaver::locationSaverNonRemovableObjects;
  if (nonRemovable && !kept) return;
  auto& states = nonRemovable ? kept->nonRemovableObjects : GameSaver::locationSaver->dynamicObjects;
  const LocationDocument& document = nonRemovable ? static_cast<LocationDocument&>(*kept) : *GameSaver::locationSaver;

  // Works on a copy, because records are erased from the dictionary while the loop runs.
  const std::vector<std::pair<int, std::string>> saved(states.begin(), states.end());
  for (const auto& [id, state] : saved) {
    try {
      recreate(id, state, nonRemovable);
    } catch (const std::exception& error) {
      // The text of the error goes to the document before the record is erased, after which the
      // next save no longer contains it.
      document.keepAside(error.what());
      states.erase(id);
    }
  }
}

void LocationManager::recreate(int id, const std::string& state, bool nonRemovable) {
  const PlacedLocationDataSO record = readPlacement(state);
  // 0 is what GetNewId gives on failure, so neither the key nor the record may bear it. The two
  // are not compared; the key is the one that counts.
  if (record.ID == 0 || record.namePrefab.empty() || id == 0) {
    throw RecordError(
        fmt::format("Id of saved state = {}; NamePrefab = {}; Id of object {};", record.ID, record.namePrefab, id));
  }
  // The save may come from anywhere: it makes only what is meant to be saved with a location.
  Object* stored = loadTemplate(record.namePrefab);
  if (!stored || !stored->find<LocationSavingObject>()) throw RecordError("no location holds a " + record.namePrefab);

  Object& made = instantiate(*stored, record.position, record.rotation, parentFor(*stored));
  LocationSavingObject& saving = *made.find<LocationSavingObject>();
  // Set before Load, so that the object has its id while it reads its state, and once more
  // afterwards, since the record carries an ID of its own.
  saving.SetID(id);
  saving.isNonRemove = nonRemovable;
  try {
    if (auto* owner = made.find<ISaveable>()) owner->Load(state);
  } catch (...) {
    // The half-loaded object goes at once; the error travels on to recreateAll, which drops the
    // record.
    destroyNow(&made);
    throw;
  }
  saving.SetID(id);
  saving.NeedFirstInit = true;
  // 0 or less means that the thing does not expire. With an expiry of 10 it is still there on date
  // 10 and gone on date 11, together with its record.
  if (saving.timeExpired <= 0 || saving.timeExpired >= GameManager::CurrentDate()) return;
  saving.RemoveSavedState();
  destroyNow(&made);
}

// What has fallen lies still by the time the survivor sees it.
void LocationManager::SimulatePhysic() {
  // The game's time stands still while the steps run in one go, within this call. Afterwards it
  // gets the scale that quests ask for, or 1, and not the one it had before.
  time().setScale(0);
  for (int step = 0; step < kSettlingSteps; ++step) physics().step(kSettlingStep);
  time().setScale(TimeScaleForMessage::Instance ? TimeScaleForMessage::Instance->timeScaleQuests : 1);
}

// A place that was cleared does not stay safe.
void LocationManager::addEnemiesWhenFew() {
  if (!GameManager::Instance || GameManager::Instance->LVL() < kLevelOfNewEnemies) return;
  const SceneName scene = GameSaver::locationSaver->sceneName;
  const auto enemies = GameManager::GetParentOfTag(Tags::kEnemy)->findAllBelow<EnemyCharacterController>();
  // An enemy counts as living while its controller is enabled.
  const auto living = static_cast<float>(std::ranges::count_if(enemies, &Component::isEnabled));
  const auto placed = static_cast<float>(PlayerPrefsExtend::GetInt(LocationGeneration::placedEnemiesKey(scene)));
  // With 20 placed, 3 living give 4.01 / 21.01, about 19 percent, and nobody comes; 2 give about
  // 14 percent, and new ones do. With none living the share is not asked, as 0 of 0 placed would
  // come out as 100 percent.
  if (living > 0 && (living + 1.01f) / (placed + 1.01f) * 100 > kPercentThatIsFew) return;
  // A scene without such a table gets no new enemies.
  if (auto* table = loadAsset<LocationSpawnSettings>("AdditionalSpawn/" + textOf(scene) + "_AddSpawn")) {
    LocationGeneration generation(*table);
    generation.findHurdles();
    generation.SpawnEnemies();
  }
}
