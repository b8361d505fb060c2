/*
 * Keeps each journal slot as one string among the settings, under the key base and the slot's
 * number, such as Save1 for slot 1; writing and removing also call Save at once.
 */
#include "game/quests/journal_storage.h"

#include "engine/storage/stored_settings.h"
#include "game/core/saving/player_prefs_extend.h"

bool JournalStorage::has(int slot) const {
  return PlayerPrefsExtend::HasKey(keyOf(slot));
}

std::string JournalStorage::read(int slot) const {
  return PlayerPrefsExtend::GetString(keyOf(slot));
}

void JournalStorage::write(int slot, const std::string& text) {
  PlayerPrefsExtend::SetString(keyOf(slot), text);
  PlayerPrefsExtend::Save();
}

void JournalStorage::remove(int slot) {
  PlayerPrefsExtend::DeleteKey(keyOf(slot));
  PlayerPrefsExtend::Save();
}

void JournalStorage::keepAside(int slot, const std::string&) {
  storedSettings().keepAside(keyOf(slot), "it is no saved journal");
}
