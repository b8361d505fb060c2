/*
 * Puts hostile characters into a location on a timer, by area or by level, starting in the onStart
 * of the component concerned. BotSpawn chooses an entry there, counts its delay down in onFrame
 * and asks isHeldBack before Spawn places him. EnemyStandUpController switches a ready-placed
 * enemy off, and its area trigger and then its clip lead to OnStand, which switches him on again.
 * The arena and outpost spawners pass a table to addToNewLocation, which uses it only in a new
 * location. HomesEnemyAggressiveHelper works on the object it sits on.
 */
#include "game/locations/spawners/extra_enemies.h"

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "engine/scenery/world_sprite.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/names/tier.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_spawn_settings.h"
#include "game/locations/map_marker.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/story/story_objects.h"
#include "game/world/resource_controller.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/quest.h"

REGISTER(BotSpawn)
REGISTER(EnemyStandUpController)
REGISTER(ArenaMinibossSpawner)
REGISTER(GraLocationSpawner)
REGISTER(HomesEnemyAggressiveHelper)

namespace {

using Hero = PlayerMainCharacterController;

constexpr float kGridStep = 20;
constexpr float kReachToGround = 5;
constexpr double kMinutesAfterHerosDeath = 15;
constexpr double kMinutesAfterBotsDeath = 30;
constexpr const char* kBotsDeath = "BotTimeDie";

constexpr int kFirstTierOfOutposts = 3;
constexpr float kSecondsUntilLoose = 3;

// From 1 to 5.
int tierByLevel() {
  // The clamp keeps the arena's index within its five tables, however low or high the level is.
  return static_cast<int>(std::clamp(tierOfLevel(survivorLevel()), Tier::T1, Tier::T5));
}

// A location that was visited before is left alone, so coming back doesn't add the same enemies
// twice. A null table is skipped without a word.
void addToNewLocation(LocationSpawnSettings* table, const std::vector<Ref<QuestRuntime::Quest>>& unlessActive) {
  LocationManager* location = LocationManager::Instance;
  if (table && location && location->isNew && !isAnyActive(unlessActive)) location->GenerateDynamicObjects(table);
}

}  // namespace

void BotSpawn::onStart() {
  if (GameManager::Instance) difficulty = GameManager::Instance->difficulty;
  if (difficulty == DifficultyType::None) difficulty = DifficultyType::Medium;
  const std::string& scene = scenes().active().name();
  // These two scenes override the chosen difficulty, which also brings in the wait after a bot's
  // death.
  if (scene == "GhostForest" || scene == "LastShelter") difficulty = DifficultyType::Hard;

  // There is no break, so a later match replaces an earlier one together with its delay. If
  // nothing fits, indexBot stays at -1 and onFrame does nothing.
  for (int place = 0; place < std::ssize(BotPrefabsArray); ++place) {
    const BotPrefab& bot = BotPrefabsArray[place];
    if (bot.difficulty != difficulty || survivorLevel() < bot.levelMin || survivorLevel() > bot.levelMax) continue;
    indexBot = place;
    timer = bot.spawnDelay;
  }
}

void BotSpawn::onFrame() {
  if (spawned || indexBot < 0) return;
  timer -= time().delta();
  if (timer > 0) return;
  if (isHeldBack()) {
    // The whole delay runs again before the next look, so he doesn't appear the moment the hold
    // ends.
    timer = BotPrefabsArray[indexBot].spawnDelay;
    return;
  }
  // Set before the draw: a lost draw is final for this component and isn't repeated in the next
  // frame.
  spawned = true;
  if (dice().between(0, 1) <= probabilitySpawn) Spawn(indexBot);
}

bool BotSpawn::isHeldBack() const {
  if (StoryFight::isAnyDue()) return true;
  // This time is compared with the local clock, the bot's death below with UTC, the clock
  // OnDeathBot writes it by. Mixing the two would shift the wait by the time zone.
  const DateTime herosDeath = Stored::kKilledBySurvivorAt.get().value_or(DateTime());
  if ((trustedLocalNow() - herosDeath).totalMinutes() < kMinutesAfterHerosDeath) return true;
  if (difficulty != DifficultyType::Hard) return false;
  return (trustedUtcNow() - GameManager::ReadTimestamp(kBotsDeath, DateTime())).totalMinutes() < kMinutesAfterBotsDeath;
}

// Tries nine points, the spawner's own and eight around it, from the farthest to the nearest. With
// the hero right at the spawner, the four corners (about 28.3 away) come first, then the four
// sides (20), then the middle.
void BotSpawn::Spawn(int index) {
  const Vector3 hero = Hero::Instance ? Hero::Instance->object().position() : object().position();
  std::vector<PosPoint> posList;
  for (const float x : {-kGridStep, 0.0f, kGridStep}) {
    for (const float z : {-kGridStep, 0.0f, kGridStep}) {
      const Vector3 point = object().position() + Vector3{x, 0, z};
      posList.push_back({point, distance(point, hero)});
    }
  }
  std::ranges::stable_sort(posList, std::greater(), &PosPoint::distance);

  std::optional<Vector3> place;
  for (const PosPoint& point : posList) {
    // Once a place is found the remaining points are passed over, so the farthest one with plain
    // ground within 5 wins.
    if (!place) place = navigation().nearest(point.pos, kReachToGround, kPlainGround);
  }
  // With no ground at any of the nine points he is put at the spawner itself.
  Object& bot = instantiate(*BotPrefabsArray[index].prefab, place.value_or(object().position()), {});
  standApart(bot);
  if (auto* character = bot.find<BaseCharacterController>()) character->OnDeath.add(this, &BotSpawn::OnDeathBot);
}

void BotSpawn::OnDeathBot(BaseCharacterController*) {
  // Only the hard difficulty reads this time in isHeldBack, so only there is it written.
  if (difficulty == DifficultyType::Hard) GameManager::WriteTimestamp(kBotsDeath, trustedUtcNow());
}

void EnemyStandUpController::onStart() {
  controller = StandUpAnimator->object().findBelow<BaseCharacterController>();
  if (LocationManager::Instance)
    LocationManager::Instance->LocationManagerInit.add(this, &EnemyStandUpController::DestroyOnInitialization);
  if (controller) wake(false);
}

// Switches movement, animation, radar sprite and map marker together, so that a lying enemy
// doesn't give himself away. One who is dead is left as he is. The caller makes sure that
// controller is set.
void EnemyStandUpController::wake(bool awake) {
  if (controller->isDead()) return;
  controller->MovementController()->setEnabled(awake);
  if (controller->animator) controller->animator->setEnabled(awake);
  const ResourceController* radar = controller->GetResourceController();
  if (radar && radar->spriteMarker) radar->spriteMarker->setEnabled(awake);
  auto* marker = controller->object().find<MapMarker>();
  if (marker && awake) marker->show();
  if (marker && !awake) marker->hide();
}

void EnemyStandUpController::onFrame() {
  BaseMovementController* movement = controller ? controller->MovementController() : nullptr;
  if (!movement || movement->isEnabled()) return;
  // His movement is switched off while he lies, so the distance to the hero is kept up to date
  // from here.
  if (Hero::Instance)
    movement->distanceToPlayer = distance(Hero::Instance->object().position(), controller->object().position());
  // If he dies while he is getting up, the clip is stopped.
  if (used && movement->IsDead()) StandUpAnimator->setEnabled(false);
}

void EnemyStandUpController::onAreaEnter(Collider& other) {
  if (!isHero(other) || used || !controller || controller->isDead()) return;
  // The trigger is set only once, even if the hero leaves the area and comes back before the clip
  // has ended.
  used = true;
  StandUpAnimator->setTrigger("StandUp");
}

void EnemyStandUpController::OnStand() {
  if (!controller) return;
  // With the movement enabled again, onFrame returns early and leaves the distance to it.
  wake(true);
  StandUpAnimator->setEnabled(false);
}

void EnemyStandUpController::DestroyOnInitialization() {
  LocationManager::Instance->LocationManagerInit.remove(this);
  // When onStart found no enemy below the animator, the whole object goes.
  if (!controller) destroy(&object());
}

void ArenaMinibossSpawner::onStart() {
  callLater(
      [this] {
        LocationSpawnSettings* tables[] = {settingsTierT1, settingsTierT2, settingsTierT3, settingsTierT4,
                                           settingsTierT5};
        // Tiers count from 1 and the array from 0, so tier 3 takes tables[2], which is
        // settingsTierT3.
        addToNewLocation(tables[tierByLevel() - 1], questsShepherd);
      },
      0);
}

void GraLocationSpawner::onStart() {
  callLater(
      [this] {
        // The lowest table asked for is that of tier 3: a survivor of tier 1 gets
        // "GeneratedObjectsLevelGRA_Outposts_T3_EnemyNoQuest", one of tier 5 the table with T5.
        const int tier = std::max(tierByLevel(), kFirstTierOfOutposts);
        const std::string table = "GeneratedObjectsLevelGRA_Outposts_T" + toText(tier) + "_EnemyNoQuest";
        addToNewLocation(loadAsset<LocationSpawnSettings>(table), events);
      },
      0);
}

void HomesEnemyAggressiveHelper::onStart() {
  callLater(this, &HomesEnemyAggressiveHelper::turnLoose, kSecondsUntilLoose);
}

void HomesEnemyAggressiveHelper::turnLoose() {
  if (auto* movement = object().find<EnemyMovementController>()) {
    movement->goesAsFarAsHeCan = true;
    movement->HeroSpotted();
  }
  if (auto* saving = object().find<LocationSavingObject>()) {
    // The saved state has to be removed while the component still exists. Destroying it afterwards
    // keeps it from saving him again.
    saving->RemoveSavedState();
    destroy(saving);
  }
}
