/*
 * Keeps the counts of tutorial steps as XML text under a key. Both directions pass through
 * `Data_Dictionary`, the form that is written and read.
 */
#pragma once

#include <string>

#include "game/core/saving/data_dictionary.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"

// How often a player has done each step of a tutorial. It belongs to his saved game.
template <class Step>
class TutorialProgress {
 public:
  static Dictionary<Step, int> fresh() {
    Dictionary<Step, int> none;
    // Gives each step an entry, so that one not yet done is found as 0 and not missing.
    for (const Step step : membersOf<Step>()) none[step] = 0;
    return none;
  }

  static Dictionary<Step, int> load(std::string_view key) {
    return readRecord(key, fresh(), [](std::string_view text) {
      return Data_Dictionary<Step, int>::Create(XMLHelper::Deserialize<Data_Dictionary<Step, int>>(text));
    });
  }

  static void save(std::string_view key, const Dictionary<Step, int>& progress) {
    PlayerPrefsExtend::SetString(key, XMLHelper::Serialize(Data_Dictionary<Step, int>::Create(progress)));
    SavedGame::askForSave();
  }
};
