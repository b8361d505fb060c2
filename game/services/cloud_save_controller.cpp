#include "game/services/cloud_save_controller.h"

#include "game/core/saving/settings_extension.h"
#include "game/services/gpg_load_save_controller.h"

void CloudSaveController::SaveGame(bool preSaveToLocal) {
  if (SettingsExtension::GetBool("FlagTutorial")) return;
  SaveToCloud::GPG_LoadSaveController::Instance().Save(
      SaveToCloud::DataPlayerPerfs::CreateCurrentState(preSaveToLocal));
}
