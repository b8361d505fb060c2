#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/dictionary.h"

namespace SaveToCloud {

// A copy of the whole saved game that can travel: to the cloud, to the game server or into a file.
class DataPlayerPerfs {
 public:
  // As the game stands now; what is still in memory can be saved first.
  static DataPlayerPerfs CreateCurrentState(bool preSaveLocal);

  // Compressed text. An empty or unreadable one gives none.
  std::string SerializeToXML() const;
  static std::optional<DataPlayerPerfs> CreateFromXML(std::string_view text);

  // Puts the copy in the place of the saved game, all of it or nothing; what belongs to the device stays. False after a
  // failure, which leaves the old game.
  bool RewritePlayerPerfs() const;

  int timeOfSave = 0;  // as GameManager::CurrentDate
  Dictionary<std::string, float> listFloat;
  Dictionary<std::string, std::string> listString;
  Dictionary<std::string, int> listInt;
};

}  // namespace SaveToCloud
