#include "game/services/save_game_to_file.h"

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "game/services/data_player_perfs.h"

REGISTER(SaveGameToFile)

void SaveGameToFile::Save() {
  const std::string copy = SaveToCloud::DataPlayerPerfs::CreateCurrentState(false).SerializeToXML();
  if (!writeTextFile(dataFolder() / fileName, copy, Utf8Mark::Yes)) logError("Error saving file {}", fileName);
}
