#include "game/services/cloud_save_controller.h"

#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/services/gpg_load_save_controller.h"

namespace {

// The copy is of the moment that the disk has, and bears its date: after a crash it is not the newer of the two.
void sendCopy() {
  const int saved = GameManager::TimeLastSaveOnDevice();
  auto copy = SaveToCloud::DataPlayerPerfs::CreateCurrentState(false);
  if (saved > 0) copy.timeOfSave = saved;
  SaveToCloud::GPG_LoadSaveController::Instance().Save(copy);
}

}  // namespace

void CloudSaveController::SaveGame(bool preSaveToLocal) {
  if (Stored::kFlagTutorial.getOr(false)) return;
  if (preSaveToLocal && GameManager::Instance) GameManager::Instance->SaveInventory();
  SavedGame::afterSave(&sendCopy);
}
