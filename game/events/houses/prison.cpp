/*
 * Builds the prison, mans it and ends the captivity when the hero leaves. The building number is
 * settled first, because both the plan and the guards' template are picked by it; whether the plan
 * was built anew then decides if guards are posted or the returning ones are looked up. The
 * capture's flag and number are stored values that last until he leaves. The guards' component
 * watches its first guard every frame and waits for the quest message that dismisses the living.
 */
#include "game/events/houses/prison.h"

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/captivity.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"
#include "game/events/houses/building_numbers.h"
#include "game/events/houses/prison_player_loot_box.h"
#include "game/events/houses/step_file.h"
#include "game/locations/location_exit.h"
#include "game/locations/scripts/external_loot_saver_by_key.h"
#include "game/locations/spawners/spawning.h"
#include "game/quest_scenes/npc_events.h"
#include "quest_runtime/quest.h"

REGISTER(PrisonLocationBehaviour)
REGISTER(PrisonEnemiesSpawnerBehaviour)

namespace {

constexpr StoredValue<int> kPrisonOfThisCapture{"OldBuildingNumberPrison", -1};
constexpr const char* kGuardsOfPrison = "PrisonLocationEnemiesPositions/PrisonEnemiesSpawner_";
constexpr const char* kNameOfGuards = "PrisonGuard";
constexpr float kReachToCellFloor = 2;
constexpr float kHeightOfTheDeadGuard = 0.27f;

bool isPrison(int number) {
  return Neighbor::NeighborLocationFileHelper::GetLocationFile(Neighbor::kPrisonPlans, number);
}

}  // namespace

void PrisonLocationBehaviour::onEnable() {
  LocationExit::PlayerLeftTheLocation.add(this, &PrisonLocationBehaviour::OnPlayerLeftTheLocation);
}

void PrisonLocationBehaviour::onDisable() {
  LocationExit::PlayerLeftTheLocation.remove(this);
}

void PrisonLocationBehaviour::onStart() {
  const int number = chooseBuilding();
  Object* guards = loadTemplate(kGuardsOfPrison + std::to_string(number));
  const bool isNew = build(Neighbor::kPrisonPlans, number);
  if (guards) instantiate(*guards, Vector3(), Rotation()).find<PrisonEnemiesSpawnerBehaviour>()->Init(isNew);
  if (Stored::kPrisonEventActive.get()) callLater(this, &PrisonLocationBehaviour::lockUp, 0);
}

int PrisonLocationBehaviour::chooseBuilding() {
  // A stored number with a plan wins; next comes the one drawn for this capture, so that he
  // returns to the same building; only then is a new one drawn.
  if (isPrison(Stored::kBuildingNumberPrison.get())) return Stored::kBuildingNumberPrison.get();
  if (!isPrison(kPrisonOfThisCapture.get())) {
    kPrisonOfThisCapture.set(PrisonLocationNumberHandler::GetRandomLocationNumber());
  }
  Stored::kBuildingNumberPrison.set(kPrisonOfThisCapture.get());
  return kPrisonOfThisCapture.get();
}

void PrisonLocationBehaviour::lockUp() {
  // With no cell, or no floor within 2 metres of it, he stays where he is.
  const auto floor = cell ? navigation().nearest(cell->position(), kReachToCellFloor) : std::nullopt;
  if (floor && heroObject()) heroObject()->find<Agent>()->warp(*floor);
}

void PrisonLocationBehaviour::OnPlayerLeftTheLocation() {
  // Must come before ClearSave: the box saves itself here, and while the prison event is active
  // that writes its contents under the very key being cleared.
  for (PrisonPlayerLootBox* box : findEvery<PrisonPlayerLootBox>()) box->sendQuestThingsAfterHim();
  ExternalLootSaverByKey::ClearSave(Stored::kLootTakenInPrison.key);
  Stored::kPrisonEventActive.remove();
  kPrisonOfThisCapture.remove();
  tellQuests(this, "Escaped:FromPrison");
  for (QuestRuntime::Quest* quest : activeQuestsLabelled(Captivity::kLabelOfQuests)) {
    const QuestRuntime::Node* escape = quest->node("Escape2");
    // Only quests whose escape step has begun are won; the rest stay as they are.
    if (escape && escape->state() != QuestRuntime::NodeState::Inactive)
      quest->setState(QuestRuntime::QuestState::Successful);
  }
}

void PrisonEnemiesSpawnerBehaviour::Init(bool isNew) {
  if (isNew) {
    for (const PrisonEnemiesData* guard : {&FirstSecurity, &SecondSecurity, &ThirdSecurity, &FourthSecurity})
      post(*guard);
    layOutTheDead();
  } else {
    findThoseOnDuty();
  }
  // The one at the cell looks no farther than his feet.
  for (EnemyCharacterController* guard : guards_) {
    // Known by his range, not his place in the list, so this works for posted and returning guards
    // alike. With a radius of 2 a range of 2 matches and 8 does not; of several matches the last
    // stays.
    if (guard->movementController->SearchRange <= FirstSecurity.SearchRadius) first_ = guard;
  }
  if (AGR_Interacting && first_)
    talk_ = &instantiate(*AGR_Interacting, first_->object().position(), first_->object().rotation(), &object());
  QuestRuntime::listen(this, NpcEvents::MESSAGE_NpcDealComplete);
}

void PrisonEnemiesSpawnerBehaviour::post(const PrisonEnemiesData& guard) {
  if (!guard.CharacterController || !guard.Position) return;
  Object& made =
      instantiate(*guard.CharacterController, guard.Position->position(), guard.Position->rotation(), &object());
  auto& enemy = *made.find<EnemyCharacterController>();
  enemy.rollLoot();
  enemy.movementController->isHunting = false;
  enemy.movementController->SearchRange = guard.SearchRadius;
  guards_.emplace_back(&enemy);
}

// They have come back with the place.
void PrisonEnemiesSpawnerBehaviour::findThoseOnDuty() {
  for (EnemyCharacterController* enemy : findEvery<EnemyCharacterController>()) {
    // Guards are told from other enemies by their name key. The dead are left out, so none of them
    // can become the first.
    if (enemy->LocalizationNameKey == kNameOfGuards && !enemy->isDead()) guards_.emplace_back(enemy);
  }
}

void PrisonEnemiesSpawnerBehaviour::layOutTheDead() {
  if (!DeathSecurity.CharacterController) return;
  const auto wholeBetween = [](float from, float to) {
    // The bounds are cut to whole numbers before the draw: 2.7 counts as 2.
    return static_cast<float>(dice().below(static_cast<int>(from), static_cast<int>(to)));
  };
  const Vector3 place{wholeBetween(DeathSecurityStart.x, DeathSecurityEnd.x), kHeightOfTheDeadGuard,
                      wholeBetween(DeathSecurityStart.z, DeathSecurityEnd.z)};
  rollLootBelow(instantiate(*DeathSecurity.CharacterController, place, Rotation(), &object()), nullptr);
}

// Nobody talks to a guard who has drawn his weapon.
void PrisonEnemiesSpawnerBehaviour::onFrame() {
  if (!talk_) return;
  // This is final: the reference is emptied as the object goes, and nothing makes it again if he
  // calms down.
  if (!first_ || first_->isDead() || first_->movementController->isHunting)
    destroy(std::exchange(talk_, nullptr).get());
}

void PrisonEnemiesSpawnerBehaviour::OnMessage(const QuestRuntime::Message& message) {
  if (message.parameter != questID) return;
  for (const auto& guard : guards_) {
    // The dead stay lying. Once the first guard is gone, onFrame takes away the talk object too,
    // which hangs on this object and not on him.
    if (!guard || guard->isDead()) continue;
    guard->Remove();
    destroy(&guard->object());
  }
  alertPlayer("Houses/Guards_Bribed");
}
