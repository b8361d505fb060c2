/*
 * Spawns enemies at a ritual for as long as a quest's node is active. The loop in call() waits for
 * the location, and then in each round checkNode() brings startSpawn and the effects into line
 * with the node, and spawnOne() adds a copy if too few are alive. The node is polled, so a change
 * takes effect only at the next round, up to delay seconds later.
 */
#include "game/quest_scenes/ritual_spawner.h"

#include "game/characters/camera/camera_controller.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/spawners/spawning.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/quest.h"

REGISTER(QuestRottenPrayers3Controller)

namespace {

constexpr float kReachToRitual = 5;
constexpr float kPauseBeforeRitual = 0.5f;

}  // namespace

Routine QuestRottenPrayers3Controller::call() {
  co_await locationIsReady(kPauseBeforeRitual);
  while (true) {
    if (checkNode()) spawnOne();
    co_await seconds(delay);
  }
}

// Whether somebody is called now. A step may also be taken back before it is done.
bool QuestRottenPrayers3Controller::checkNode() {
  const QuestRuntime::Quest* quest = heroObject() ? playerQuest(QuestID) : nullptr;
  const QuestRuntime::Node* node = quest ? quest->node(Node) : nullptr;
  if (!node) return false;
  using enum QuestRuntime::NodeState;
  // A node that is True hides the effects even if nothing was started here. An Inactive one only
  // ends a ritual that is running, such as one begun by StartWave() before its step.
  if (node->state() == True || (node->state() == Inactive && startSpawn)) StopSpawn();
  if (node->state() == Active && !startSpawn) StartSpawn();
  return startSpawn;
}

void QuestRottenPrayers3Controller::spawnOne() {
  const auto called = restoredEnemies();
  // The dead don't count, so with a countSpawn of 2 each one killed makes room for another at a
  // later round.
  if (std::ranges::count_if(called, [](auto* enemy) { return !enemy->isDead(); }) >= countSpawn) return;
  Object* copy = spawnAt(GetCurrentTemplate(), KadavrSpawnPosition, kReachToRitual, EnemyContainer);
  if (!copy) return;
  for (auto* enemy : copy->findAllBelow<EnemyCharacterController>()) {
    enlist(*enemy);
    sendHunting(*enemy);
  }
  if (generateLoot) rollLootBelow(*copy, nullptr);
}

Object* QuestRottenPrayers3Controller::GetCurrentTemplate() const {
  // Searched from the back, so the order of the entries matters. With levels 30, 20, 10 and a
  // survivor of level 15, 10 is passed over and 20 is taken; at level 30 none is left.
  const auto own = std::ranges::find_if(SpawnEntryArray.rbegin(), SpawnEntryArray.rend(),
                                        [](const SpawnEntry& entry) { return entry.HeroLVL > survivorLevel(); });
  return own == SpawnEntryArray.rend() ? nullptr : own->Template.get();
}

void QuestRottenPrayers3Controller::StartSpawn() {
  startSpawn = true;
  EffectsState(true);
}

void QuestRottenPrayers3Controller::StopSpawn() {
  startSpawn = false;
  EffectsState(false);
}

void QuestRottenPrayers3Controller::EffectsState(bool state) {
  setShown(Effects, state);
}

void QuestRottenPrayers3Controller::FindCultists() {
  tellQuests(this, QuestID + ":FindCultists");
}

void QuestRottenPrayers3Controller::ZoomCamera() {
  CameraController* camera = CameraController::Instance;
  // While the camera is still on the effects, another call would double the offset once more.
  if (!camera || !Effects || camera->target == Effects) return;
  camera->target = Effects;
  camera->offset = camera->offset * 2;
  callLater(
      [camera = Ref<CameraController>(camera)] {
        // The camera may be gone by the time this runs, hence the Ref. Halving takes back the
        // doubling above.
        if (!camera) return;
        camera->target = heroObject();
        camera->offset = camera->offset / 2;
      },
      delayZoomCamera);
}
