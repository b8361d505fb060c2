/*
 * Writes the current state of the game as XML into the data folder and shows the player the full
 * path in a toast; when writing fails, he sees nothing and only the log tells.
 */
#include "game/services/save_game_to_file.h"

#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/device.h"
#include "engine/storage/files.h"
#include "game/services/data_player_perfs.h"

REGISTER(SaveGameToFile)

void SaveGameToFile::Save() {
  const std::string copy = SaveToCloud::DataPlayerPerfs::CreateCurrentState(false).SerializeToXML();
  const std::filesystem::path file = dataFolder() / fileName;
  if (!writeTextFile(file, copy, Utf8Mark::Yes)) return logError("Error saving file {}", fileName);
  showToast(localisation().filled(localisation().textOrTerm("Settings_Popup/File_Saved"), {{"file", file.string()}}));
}
