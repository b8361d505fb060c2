/*
 * Sends mini-bosses into gathering places by a countdown or for a clearing quest, and into places
 * of a won defence by a draw. InitStart takes up the countdown from the location's save, and
 * BossSpawnTimer counts it down and calls SpawnMiniBoss at its end. Spawning, a boss's death and a
 * finished quest all lead back to countDown, which keeps a single timer running. The boss's
 * QuestName ties it together: by it the death message, the count of enemies and turnBackUnseen
 * know who came by the countdown.
 */
#include "game/locations/spawners/mini_boss_spawners.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/events/cargo/reflection_wave_control.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/tracker/track_quest_group.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest.h"

REGISTER(ResourceLocationMiniBossSpawner)
REGISTER(EventLocationMiniBossSpawner)

namespace {

// What the location's save notes.
constexpr const char* kSpawned = "MiniBossSpawned";
constexpr const char* kNumber = "MiniBossSpawnedNumber";
constexpr const char* kSecondsLeft = "MiniBossSpawnDeltaTime";
constexpr const char* kDefence = "EventProgressionData";
constexpr const char* kTrue = "True";

constexpr const char* kClearingQuest = "LocationQuest_1_ThereWasNone";
constexpr const char* kOfCountdown = "MiniBossResourceLocation";
constexpr const char* kEnemyDead = "EnemyDeadForQuest";
constexpr const char* kSceneWithoutCountdown = "Second_Isle_Behind_the_bridge";

// A value of extraDelay that forbids the boss of the countdown altogether. It is compared only
// when the time is up; until then it is added like any other delay and takes off one second.
constexpr int kForbidden = -1;
constexpr float kCountdownStep = 5;
constexpr float kSecondsAfterQuest = 30;
constexpr float kSecondsUntilNextQuest = 1;
constexpr float kSecondsWhileAlive = 200;  // more than for the first
constexpr float kShortestNextSpawn = 120;
constexpr int kFastNumber = 4;
constexpr int kAliveForCleared = 2;
constexpr float kLeastDistance = 8;
constexpr float kReachOfBossToGround = 12;
constexpr float kSearchRange = 100;
constexpr float kSight = 15;

constexpr float kEventMissChance = 0.4f;
constexpr float kEventReachToGround = 5;
constexpr int kEventTiers = 3;

// Gives nothing both when the key is absent and when there is no location, so callers needn't tell
// the two apart.
std::optional<std::string> noted(const char* key) {
  const LocationManager* location = LocationManager::Instance;
  if (!location || !location->HasAdditionalData(key)) return std::nullopt;
  return location->GetAdditionalData(key);
}

void note(const char* key, const std::string& text) {
  if (LocationManager::Instance) LocationManager::Instance->SetAdditionalData(key, text);
}

int extraDelay() {
  return QuestsController::Instance ? QuestsController::Instance->GetTimeNotSpawnBoss() : 0;
}

// Where goesOnHere can't tell, the quest counts as going on elsewhere.
bool isToldToStay() {
  return playerJournal() && std::ranges::any_of(playerJournal()->quests(), [](const QuestRuntime::Quest* quest) {
           return TrackQuestGroup::isFollowed(quest->id) && goesOnHere(quest->id).value_or(false);
         });
}

template <class Test>
auto countEnemies(Test test) {
  // Without location settings the count is zero, which callers read as a place with no enemies.
  const LocationSettings* location = LocationSettings::Instance;
  if (!location) return std::ptrdiff_t();
  return std::ranges::count_if(location->EnemyBaseControllers,
                               [&](const auto& enemy) { return enemy && test(*enemy); });
}

bool isAlive(const BaseCharacterController& enemy) {
  return enemy.Health > 0 && !isExplosive(&enemy);
}

// Those who have come since he lingers here.
std::vector<EnemyCharacterController*> livingOfCountdown() {
  // The list is a separate one, so turnBackUnseen can remove enemies while it walks through it.
  std::vector<EnemyCharacterController*> found;
  const LocationSettings* location = LocationSettings::Instance;
  for (std::size_t place = 0; location && place < location->EnemyBaseControllers.size(); ++place) {
    auto* enemy = dynamic_cast<EnemyCharacterController*>(location->EnemyBaseControllers[place].get());
    if (enemy && enemy->QuestName == kOfCountdown && !enemy->isDead()) found.push_back(enemy);
  }
  return found;
}

bool isInSight(const EnemyCharacterController* enemy) {
  // Sight is mere distance here, under 15; walls don't matter. Without a hero nobody is in sight.
  return heroObject() && distance(enemy->object().position(), heroObject()->position()) < kSight;
}

// Only the exact tier counts. The result points into the list, or is null, and SpawnMiniBoss then
// falls back on its first ordinary entry.
const SpawnEnemyPrefab* ofHeroTier(const std::vector<SpawnEnemyPrefab>& list) {
  const auto found = std::ranges::find(list, GameManager::Instance->Tier(), &SpawnEnemyPrefab::tier);
  return found == list.end() ? nullptr : &*found;
}

EnemyCharacterController* letLoose(Object& pattern, Vector3 place, Object* parent) {
  auto* boss = instantiate(pattern, place, {}, parent).find<EnemyCharacterController>();
  if (!boss) return nullptr;
  standApart(boss->object());
  // He knows of the hero from the start and needn't discover him first.
  if (boss->movementController) boss->movementController->HeroSpotted();
  boss->rollLoot();
  return boss;
}

}  // namespace

void ResourceLocationMiniBossSpawner::onEnable() {
  QuestRuntime::listen(this, kEnemyDead);
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
}

bool ResourceLocationMiniBossSpawner::isAnyUponHero() {
  return std::ranges::any_of(livingOfCountdown(), isInSight);
}

void ResourceLocationMiniBossSpawner::turnBackUnseen() {
  for (EnemyCharacterController* enemy : livingOfCountdown()) {
    if (isInSight(enemy)) continue;
    enemy->Remove();
    destroy(&enemy->object());
    // The countdown begins anew only if somebody was really sent away. For several it is restarted
    // each time with the same length, so one timer remains.
    ResetBossSpawnTimer(TimeFirstSpawn);
  }
}

void ResourceLocationMiniBossSpawner::OnMessage(const QuestRuntime::Message& message) {
  // Only the death of a boss from the countdown starts the next one. This replaces the longer time
  // that SpawnMiniBoss set when he came.
  if (message.text == kEnemyDead && message.value() == kOfCountdown) {
    logInfo("StartCoroutine BossSpawnTimer {} {}", TimeNextSpawn, extraDelay());
    countDown(TimeNextSpawn + static_cast<float>(extraDelay()));
  }
  // Who takes up his own bag has finished nothing.
  if (HeroLootManager::leadsToBag(message.parameter)) return;
  if (message.text != QuestRuntime::kStateChanged || message.parameter.empty() || message.value(1) != "Successful")
    return;
  // He is hurried away, unless his next task goes on here. Then he has as long as one who has only just come.
  const auto hurry = [this] { ResetBossSpawnTimer(isToldToStay() ? TimeFirstSpawn : kSecondsAfterQuest); };
  // Whether he is to stay is asked when the second is over, since the following quest may not be
  // running before that. By default the result is 240 or 30 seconds, plus the extra delay.
  callLater(hurry, kSecondsUntilNextQuest);
}

Routine ResourceLocationMiniBossSpawner::InitStart() {
  co_await locationIsReady(1);
  float left = TimeFirstSpawn;
  // An extra delay of 300 makes the first wait 240 + 300 = 540 and TimeNextSpawn 270. The next
  // wait is only ever set above 120 here, so a short first wait doesn't shorten it.
  if (const int extra = extraDelay(); extra > 0) {
    left += static_cast<float>(extra);
    if (left / 2 > kShortestNextSpawn) TimeNextSpawn = left / 2;
  }
  // The saved rest replaces the sum above, extra delay included. If it can't be read it counts as
  // zero, and the time is up at once.
  if (const auto stored = noted(kSecondsLeft)) left = fromText<float>(*stored).value_or(0);
  logInfo("zzz StartCoroutine BossSpawnTimer {}", left);
  countDown(left);

  // The quest to clear the place may be given a little later.
  if (!isQuestActive(kClearingQuest))
    co_await until([] { return QuestsController::Instance && QuestsController::Instance->wasGaveLocationQuest; });
  // Any boss that has come here sets this note, also one of the countdown, so the quest's boss
  // doesn't follow on a later visit.
  if (noted(kSpawned) != kTrue && LocationSettings::Instance && isQuestActive(kClearingQuest))
    co_await BossSpawnRoutine();
}

// Looks once a second and doesn't wait for the last enemy: he comes as soon as fewer than two are
// alive.
Routine ResourceLocationMiniBossSpawner::BossSpawnRoutine() {
  while (countEnemies(&isAlive) >= kAliveForCleared) co_await seconds(1);
  SpawnMiniBoss(kClearingQuest);
}

// Adds the extra delay itself, so callers pass the bare time.
void ResourceLocationMiniBossSpawner::ResetBossSpawnTimer(float newTime) {
  logInfo("zzz StartCoroutine BossSpawnTimer {} {}", newTime, extraDelay());
  countDown(newTime + static_cast<float>(extraDelay()));
}

void ResourceLocationMiniBossSpawner::countDown(float seconds) {
  // Tells SpawnMiniBoss that a countdown is in use here and has to be set again after a boss.
  hasCounted_ = true;
  // Two timers side by side would send two bosses. At the end of a countdown SpawnMiniBoss gets
  // here too and stops the very routine that called it, so that call must stay the last step of
  // BossSpawnTimer.
  bossSpawnTimer.stop();
  // One that is over at once may have started the next.
  if (const RoutineHandle begun = start(BossSpawnTimer(seconds))) bossSpawnTimer = begun;
}

Routine ResourceLocationMiniBossSpawner::BossSpawnTimer(float time) {
  // After a fight of the story he has as long as one who has only just come.
  while (time > 0 || StoryFight::isAnyDue()) {
    // A story fight that is due lifts the time back to at least TimeFirstSpawn at each step, so it
    // can't run out meanwhile. Otherwise 240 becomes 235, then 230, and so on.
    time = StoryFight::isAnyDue() ? std::max(time, TimeFirstSpawn) : time - kCountdownStep;
    // Noted before the wait, so the save already has the current step taken off: who leaves in the
    // first five seconds finds 235 on his return.
    note(kSecondsLeft, toText(towardZero(time)));
    co_await seconds(kCountdownStep);
  }
  const bool isForbidden = extraDelay() == kForbidden;
  logInfo("zzz StartCoroutine BossSpawnTimer flagDontSpawn{}", toText(isForbidden));
  // The countdown ends here without a successor. It begins again only when something calls
  // countDown, such as a finished quest.
  if (isForbidden || isQuestActive(kClearingQuest) || scenes().active().name() == kSceneWithoutCountdown) co_return;

  const auto isOfCountdown = [](BaseCharacterController& character) {
    const auto* enemy = dynamic_cast<EnemyCharacterController*>(&character);
    return enemy && enemy->QuestName == kOfCountdown;
  };
  // Asks for the name alone, not for health, so a dead one still in the list holds the next one
  // back too.
  if (countEnemies(isOfCountdown) == 0) SpawnMiniBoss(kOfCountdown);
}

Vector3 ResourceLocationMiniBossSpawner::placeAwayFrom(Vector3 hero) const {
  std::vector<Vector3> places;
  for (const Object* point : spawnPoint) {
    if (point) places.push_back(point->position());
  }
  // Without spawn points the place is measured from the scene's origin, in the direction from the
  // hero to this object. With the object at the origin and the hero at (10, 0, 0) it is (-40, 0,
  // 0).
  if (places.empty()) return (object().position() - hero).normalised() * LocationRadius;

  const auto away = [hero](Vector3 place) { return distance(place, hero); };
  // Has to be found before the near points are erased, as it is the way out when none is left.
  // Points at 5 and 7 give the one at 7; of points at 5, 12 and 30, one of the last two is drawn.
  const Vector3 farthest = std::ranges::max(places, {}, away);
  std::erase_if(places, [&](Vector3 place) { return away(place) < kLeastDistance; });
  return places.empty() ? farthest : dice().pick(places);
}

void ResourceLocationMiniBossSpawner::SpawnMiniBoss(const std::string& questID) {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  // Before the location is ready nothing is spawned, noted or counted anew.
  if (!hero || !LocationManager::Instance || !LocationManager::Instance->isInitializationCompleted) return;

  const auto before = noted(kNumber);
  // The first boss has number 0, then come 1, 2, 3 and 4. Number 4 is the fast one and is saved as
  // 0, so the next is 1 again.
  int number = before ? fromText<int>(*before).value_or(0) + 1 : 0;
  const SpawnEnemyPrefab* kind = ofHeroTier(number == kFastNumber ? FastMiniBossPrefabList : MiniBossPrefabList);
  if (number == kFastNumber) number = 0;
  if (!kind && !MiniBossPrefabList.empty()) kind = &MiniBossPrefabList.front();
  if (!kind || !kind->Prefab) return;

  const auto ground =
      navigation().nearest(placeAwayFrom(hero->object().position()), kReachOfBossToGround, kPlainGround);
  // Nothing has been noted yet, so the number isn't used up by a failed attempt.
  if (!ground) return logError("MiniBoss wasn`t be spawned.");
  if (EnemyCharacterController* boss = letLoose(*kind->Prefab, *ground, &object())) {
    boss->QuestName = questID;
    if (boss->movementController) boss->movementController->SearchRange = kSearchRange;
  }
  note(kSpawned, kTrue);
  note(kNumber, toText(number));
  // By default 240 + 200 = 440 seconds, plus the extra delay, in case he isn't killed. The death
  // of a boss from the countdown cuts this short.
  if (hasCounted_) ResetBossSpawnTimer(TimeFirstSpawn + kSecondsWhileAlive);
}

void EventLocationMiniBossSpawner::onStart() {
  const auto progress = noted(kDefence);
  if (!progress || noted(kSpawned) == kTrue || !isRestoredLocation() || !BossSpawnPosition) return;
  const auto defence = fromJson<ReflectionWaveControl::RefWaveData>(*progress);
  // He comes in about six of ten cases. A lost draw isn't noted, so the next visit draws again.
  if (!defence.DefendCompleted || dice().between(0, 1) <= kEventMissChance) return;

  // Tiers outside 1 to 3 are pulled to the nearest end: tier 5 becomes 3 and takes place 2 in the
  // list.
  const auto place = static_cast<std::size_t>(clamp(static_cast<int>(defence.EventTier), 1, kEventTiers) - 1);
  Object* pattern = place < MiniBossPrefabsByTier.size() ? MiniBossPrefabsByTier[place].get() : nullptr;
  const Vector3 spot = BossSpawnPosition->position();
  // The ground is only a condition: he is put at the marked spot itself, not at the point found.
  if (pattern && navigation().nearest(spot, kEventReachToGround, kPlainGround)) letLoose(*pattern, spot, nullptr);
  // Noted even if the pattern or the ground was lacking, so a won draw is the last one here.
  note(kSpawned, kTrue);
}
