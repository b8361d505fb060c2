/*
 * Remembers the checkpoint last reached and moves the place of revival there. Entering one goes
 * from heroEntered to the controller, which stores the number and sets ReanimatePosition. On a
 * later visit load reads the number back and opens the doors up to it.
 */
#include "game/quest_scenes/checkpoints.h"

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/storage/stored_settings.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/ui/hud/status.h"

REGISTER(Checkpoint)
REGISTER(CheckpointController)

namespace {

constexpr float kSecondsUntilDoorsStandOpen = 1;
const std::vector<std::string> kHints = {"Notification_Messages/Checkpoint_Hint1",
                                         "Notification_Messages/Checkpoint_Hint2"};

}  // namespace

void Checkpoint::ActivateCheckpoint() {
  ActiveCheckpoint = true;
  for (const auto& door : Doors) {
    if (auto* animator = door ? door->find<Animator>() : nullptr) animator->setFlag("OpenDoor", true);
  }
}

void Checkpoint::heroEntered() {
  // Walking back through an active checkpoint neither repeats the hint nor stores its number: from
  // 3 back through an active 1, it stays 3.
  if (ActiveCheckpoint) return;
  ActivateCheckpoint();
  if (Status::Instance) Status::Instance->AddQuestMessage(dice().pick(kHints));
  if (auto* controller = object().findAbove<CheckpointController>()) controller->SetCurrentCheckpoint(CheckpointID);
}

void CheckpointController::onStart() {
  initRoutine = start(load());
}

void CheckpointController::Init() {
  storedSettings().setInt(key(), 0);
}

void CheckpointController::SetCurrentCheckpoint(int number) {
  currentCheckpoint = number;
  EnableCheckpoint();
}

void CheckpointController::EnableCheckpoint() {
  storedSettings().setInt(key(), currentCheckpoint);
  moveRevivalPoint();
}

void CheckpointController::moveRevivalPoint() const {
  LocationSettings* place = LocationSettings::Instance;
  // Numbers count from 1, so 2 means Checkpoints[1]; 0, or a number beyond the list, leaves the
  // revival point alone.
  if (!place || currentCheckpoint < 1 || currentCheckpoint > static_cast<int>(Checkpoints.size())) return;
  const Checkpoint* reached = Checkpoints[currentCheckpoint - 1];
  if (reached && reached->SpawnPoint) place->ReanimatePosition = reached->SpawnPoint;
}

Routine CheckpointController::load() {
  // isNew is read only after the location manager's initialisation has been awaited.
  co_await LocationManager::initialisation();
  if (LocationManager::Instance && LocationManager::Instance->isNew) {
    Init();
    co_return;
  }
  currentCheckpoint = storedSettings().getInt(key());
  // Comes before the pause, so that a death during that second already uses the right place.
  moveRevivalPoint();
  co_await seconds(kSecondsUntilDoorsStandOpen);
  for (int i = 0; i < currentCheckpoint && i < static_cast<int>(Checkpoints.size()); ++i) {
    // Called directly and not through heroEntered, so doors reopen without a hint and without
    // storing a lower number.
    if (Checkpoints[i]) Checkpoints[i]->ActivateCheckpoint();
  }
}
