/*
 * Keeps one code word with the date of its drawing in stored values, so repeated calls within the
 * day give the same word. GenereteKeyword draws from intiWords when the word is missing or too
 * old, and also shows it on the label.
 */
#include "game/npcs/deals/radio_message.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/widgets/label.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_value.h"

REGISTER(RadioMessage)

namespace {

constexpr StoredValue<std::string> KEY_KEYWORD_IN_BUNKER{"KEY_KEYWORD_IN_BUNKER"};
constexpr StoredValue<int> KEY_KEYWORD_IN_BUNKER_DAT{"KEY_KEYWORD_IN_BUNKER_DAT"};

}  // namespace

std::string RadioMessage::ofToday() {
  auto* panel = findFirst<RadioMessage>(Inactive::Include);
  return panel ? panel->GenereteKeyword() : "";
}

std::string RadioMessage::GenereteKeyword() {
  const int now = currentDate();
  // A stored date can lie ahead if the clock was set back; the word's day is then counted from
  // now.
  if (KEY_KEYWORD_IN_BUNKER_DAT.get() > now) KEY_KEYWORD_IN_BUNKER_DAT.set(now);
  if (KEY_KEYWORD_IN_BUNKER.get().empty() || secondsBetween(KEY_KEYWORD_IN_BUNKER_DAT.get(), now) >= kSecondsInDay) {
    KEY_KEYWORD_IN_BUNKER.set(dice().pick(intiWords));
    KEY_KEYWORD_IN_BUNKER_DAT.set(now);
    SavedGame::askForSave();
  }
  showText(keyWordInBunker, KEY_KEYWORD_IN_BUNKER.get());
  return KEY_KEYWORD_IN_BUNKER.get();
}

std::optional<std::string> RadioMessage::GetGeneretedKeyword() {
  return KEY_KEYWORD_IN_BUNKER.exists() ? std::optional(KEY_KEYWORD_IN_BUNKER.get()) : std::nullopt;
}

void RadioMessage::ClearGeneretedKeyword() {
  // Emptied, not removed: the empty word makes the next GenereteKeyword draw another, even on the
  // same day.
  if (KEY_KEYWORD_IN_BUNKER.exists()) KEY_KEYWORD_IN_BUNKER.set("");
}
