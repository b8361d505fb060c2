#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <utility>

#include "engine/storage/stored_settings.h"
#include "game/core/saving/player_prefs_extend.h"

// Reads a record of the saved game with `reader`. A missing or empty one gives the fallback; so does one that can't be
// read, which is then kept aside.
template <class Record, class Read>
Record readRecord(std::string_view key, Record fallback, Read reader) {
  const std::string text = PlayerPrefsExtend::GetString(key);
  if (text.empty()) return fallback;
  try {
    return reader(text);
  } catch (const std::exception& error) {
    storedSettings().keepAside(key, error.what());
    return fallback;
  }
}
