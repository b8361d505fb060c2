/*
 * Opens a mini-game's window from a lock in the world and carries its result back.
 * ApplyInteraction creates the window, listens to it and starts its clock. The end of the game
 * arrives first and, if won, frees and saves the chest; the window's opened event follows later
 * and opens that chest.
 */
#include "game/environment/minigames/mini_game_lock.h"

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/saving/saved_game.h"
#include "game/environment/minigames/mini_game_timer_controller.h"
#include "game/environment/minigames/mini_game_window.h"
#include "game/world/interaction/container_object.h"
#include "game/world/scene_effects.h"

REGISTER(MiniGameLock)
REGISTER(LockpickObject)
REGISTER(SafelockObject)

MiniGameLock::MiniGameLock() {
  interactionType = InteractionType::Chest;
  InteractionTypeIcon = InteractionTypeIcons::Wrench_Craft;
  ignoreAuto = true;
}

void MiniGameLock::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  // Set before the early returns, so the caller reads no wear in any case.
  instrumentDurabilityLoss = 0;
  if (window_ || !canInteract) return;
  Object* stored = loadTemplate(windowPath());
  if (!stored) return logError("There is no template {}", windowPath());

  window_ = instantiate(*stored).find<Minigames::MiniGameWindow>();
  window_->OnMiniGameCompleted.add(this, &MiniGameLock::onGameEnded);
  window_->opened.add(this, &MiniGameLock::openChest);
  window_->StartMiniGame({});
  auto& timer = *window_->Timer;
  // This has to follow StartMiniGame, where a Locker sets the same timer to 1800 seconds; the
  // later call counts.
  timer.InitTimer(secondsToOpen, *window_);
  timer.start(timer.TimerRoutine());
}

void MiniGameLock::onGameEnded(bool isWon) {
  // The lock keeps its state after a loss, so it can be tried again.
  if (!isWon) return tellPlayer("Minigames/TooSlow");
  // Before Save, since write records canInteract, which this clears.
  showUnlocked();
  Save();
  if (LockedChest) {
    LockedChest->canInteract = true;
    LockedChest->Save();
  }
  DoActionsOnApplyInteraction();
  SavedGame::askForSave();
}

void MiniGameLock::showUnlocked() {
  canInteract = false;
  setShown(LockedLook, false);
}

// Who has worked on the lock for so long does not have to search as well.
void MiniGameLock::openChest() {
  if (!LockedChest) return;
  LockedChest->markAsSearched();
  LockedChest->ApplyInteraction();
}

void MiniGameLock::write(Resource_LocationDataSO& record) const {
  record.canInteract = canInteract;
}

void MiniGameLock::read(const Resource_LocationDataSO& record) {
  // A record of a lock that is still closed changes nothing here.
  if (!record.canInteract) showUnlocked();
}
