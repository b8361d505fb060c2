/*
 * Requests only set a flag, so that one save at the end of the frame serves them all; leaving
 * saves even unasked. Listeners write their memory first, then come the key lists, which thus
 * include keys first used during that writing, and last the flush.
 */
#include "game/core/saving/saved_game.h"

#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/device.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/player_prefs_extend.h"

namespace {

constexpr double kSecondsToNextTry = 5;  // after the disk has refused

struct Door {
  bool isAsked = false;
  bool isWriting = false;
  bool isClosed = false;
  bool hasFailed = false;
  double notBefore = 0;
  Event<> saved;
};
PerRun<Door> door;

void save() {
  SavedGame::writeMemory();
  PlayerPrefsExtend::writeKeyLists();
  const bool failed = !storedSettings().flush();
  door.isAsked = failed;
  door.notBefore = failed ? time().realNow() + kSecondsToNextTry : 0;
  if (std::exchange(door.hasFailed, failed) != failed)
    showToast(localisation().textOrTerm(failed ? "Start/CannotSave" : "Start/SavedAgain"));
  // The callbacks are taken out before they run, so one that calls afterSave again waits for the
  // next save.
  if (!failed) std::exchange(door.saved, {})();
}

void saveIfAsked() {
  if (door.isAsked && time().realNow() >= door.notBefore) save();
}

const FrameSystem savingWhenAsked(Turn::End, &saveIfAsked);
const FrameSystem savingWhenLeft(Turn::Leave, &save);

}  // namespace

void SavedGame::askForSave() {
  door.isAsked = true;
}

void SavedGame::afterSave(std::function<void()> call) {
  door.saved.add(std::move(call));
  askForSave();
}

void SavedGame::writeMemory() {
  // isWriting stops a listener that calls back into here from starting the round again.
  if (door.isClosed || std::exchange(door.isWriting, true)) return;
  Writing();
  door.isWriting = false;
}

void SavedGame::close() {
  door.isClosed = true;
}

bool SavedGame::isClosed() {
  return door.isClosed;
}
