/*
 * Runs the cargo's side of a defence: the box itself, the enemies who go for it, and the display
 * above it. They meet through ReflectionWaveControl::Instance, which holds the phase and the
 * clock, so none of them keeps a copy. The box starts the waves once the hero is near, the enemies
 * choose between him and the box and wear its health down, and the display turns phase and time
 * left into colour and text.
 */
#include "game/events/cargo/cargo_box.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/navigation/navigation.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/building/windows/building_hint_controller.h"
#include "game/characters/base_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/events/cargo/reflection_wave_control.h"
#include "game/locations/loot_generator_settings.h"
#include "game/locations/spawners/spawning.h"
#include "game/services/game_analitics_manager.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/scene_effects.h"

REGISTER(DefendBoxControler)
REGISTER(AdditionalRefWaveEnemiesController)
REGISTER(ViewRefWave)

namespace {

constexpr float kReachToCargo = 2;
constexpr float kStopBeforeCargo = 0.3f;
constexpr float kDamagePerBlow = 5;
constexpr double kSecondsPerBlow = 1.5;

constexpr const char* kTasks[] = {"Cargo/Wave1", "Cargo/Wave2", "Cargo/Wave3"};

const Colour kColourOfPause{0, 1, 0, 1};
const Colour kColourOfFight{1, 0, 0, 1};

}  // namespace

// He has to be nearer than maxDistanceToPlayer: with 5.5, a hero at exactly 5.5 sets nothing off.
// awaitsHero then keeps the quests from hearing of the same cargo again while a wave is on.
void DefendBoxControler::onFrame() {
  ReflectionWaveControl* waves = ReflectionWaveControl::Instance;
  const Object* hero = heroObject();
  if (!waves || !hero || distance(hero->position(), object().position()) >= maxDistanceToPlayer) return;
  if (!waves->awaitsHero()) return;
  tellQuests(this, "Found:Cargo");
  tellQuests(this, "CargoFound:" + waves->QuestID);
  waves->FirstStart();
  logInfo("WaveStart");
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->StartEnemyWave();
}

// Only the model vanishes. The object and its Loot stay, since ChoiseLoot must still be able to
// fill and show it after the last wave.
void DefendBoxControler::TakeDamage(float amount) {
  health -= amount;
  if (isDestroyed()) setShown(modelBox, false);
}

void DefendBoxControler::ChoiseLoot() {
  if (!Loot) return;
  EnableLoot();
  // A tier without a table of its own gets the first one. With no tables at all the second
  // comparison is true as well, and nullptr is passed on.
  auto table = std::ranges::find(LootSettings, tierOfLevel(survivorLevel()), &LootLevelDepending::QuestTier);
  if (table == LootSettings.end()) table = LootSettings.begin();
  rollLootBelow(Loot->object(), table == LootSettings.end() ? nullptr : table->Generator.get());
  // For a defence that is already won, a later start calls EnableLoot alone and rolls nothing, so
  // the contents have to be stored now.
  Loot->Save();
}

void DefendBoxControler::EnableLoot() {
  setShown(modelBox, false);
  setShown(Loot.get(), true);
}

void DefendBoxControler::hideLoot() {
  setShown(modelBox, !isDestroyed());
  setShown(Loot.get(), false);
}

void DefendBoxControler::SetPremiumLoot() {
  auto* box = Loot ? Loot->object().find<BoxTrigger>() : nullptr;
  if (!box) return;
  for (const auto& item : PremiumLoot) box->AddItem(item->ID(), 1, 0);
}

// The hero counts as prey only if he is in range and can be reached. Without a box, or with a
// broken one, the hunt is on at any distance, as there is nothing else to go for.
void AdditionalRefWaveEnemiesController::HauntPlayer(BaseCharacterController& prey, float distanceToHunt) {
  DefendBoxControler* box = ReflectionWaveControl::Instance ? ReflectionWaveControl::Instance->load.get() : nullptr;
  const bool hasPrey = distanceToHunt <= SearchRange && characterController->isPathToPlayerAvailable();
  if (hasPrey || !box || box->isDestroyed()) {
    HeroSpotted();
    return EnemyMovementController::HauntPlayer(prey, distanceToHunt);
  }
  stopHunting();
  recoverFromAttack();
  CloseRangeAttack(false);
  if (!canWalk()) return;
  // At a distance of exactly 2 he strikes; beyond it he walks.
  distance(object().position(), box->object().position()) > kReachToCargo ? MoveToLoad(*box) : HitOnLoad(*box);
}

void AdditionalRefWaveEnemiesController::MoveToLoad(DefendBoxControler& box) {
  // While he is already on his way to a spot within reach of the box he is left alone; otherwise
  // each call would order a new path.
  if (State == CharacterState::Moving && distance(moveToPosition, box.object().position()) <= kReachToCargo) return;
  // To the side of it from which he comes, so that they don't all crowd one corner.
  const Vector3 side = (object().position() - box.object().position()).normalised();
  // The side has length 1, so with the box at (10, 0, 10) and him at (10, 0, 20) he heads for the
  // ground nearest to (10, 0, 11).
  const auto ground = navigation().nearest(box.object().position() + side, kReachToCargo);
  if (!ground || !MoveTo(*ground, kStopBeforeCargo)) ChangeState(CharacterState::Idle);
}

// Standing at the box, he takes 5 off it every 1.5 seconds at most. One attacker alone needs 400
// blows for the default 2000, about ten minutes.
void AdditionalRefWaveEnemiesController::HitOnLoad(DefendBoxControler& box) {
  ChangeState(CharacterState::Idle);
  if (time().now() < nextBlow_) return;
  nextBlow_ = time().now() + kSecondsPerBlow;
  face(box.object().position());
  Attack(&box.object(), AttacksCount);
  box.TakeDamage(kDamagePerBlow);
}

void ViewRefWave::ShowPopUpExit() {
  if (popUpExit) popUpExit->OnShow();
}

void ViewRefWave::onFrame() {
  using Phase = ReflectionWaveControl::Phase;
  const ReflectionWaveControl* waves = ReflectionWaveControl::Instance;
  if (!waves || !txtTimers) return;
  const Phase phase = waves->phase();
  // After the victory the plate stays until the loot has been looked into; with no loot it goes at
  // once.
  const bool isTaken = phase == Phase::Won && (!waves->load->Loot || waves->load->Loot->IsCheked);
  setShown(plate, phase != Phase::Waiting && !isTaken);
  if (task) {
    task->object().parent()->setActive(phase == Phase::Pause || phase == Phase::Fight);
    // CurrentWave stays within 0 to 2, even after the last wave, so it is a valid index here in
    // every phase.
    task->setTerm(kTasks[waves->refWaveData.CurrentWave]);
  }
  txtTimers->setColour(phase == Phase::Fight ? kColourOfFight : kColourOfPause);
  txtTimers->setText(phase == Phase::Won ? localisation().textOrTerm("Cargo/TakeMeAway")
                                         : fmt::format("{:.2f}", waves->secondsLeft()));
}
