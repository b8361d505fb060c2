/*
 * A keypad on which taps and typed keys take the same road: onFrame hands typed characters to
 * type, which taps the matching button, and the button's handler calls press. That fills the
 * field, empties it or calls accept, which compares the entry with the password and, on a match,
 * locks the keypad, switches the linked objects and raises onUnlock. The buttons must stand in the
 * order of kKeys, because the place alone ties a button to its key and label.
 */
#include "game/world/scripts/code_lock.h"

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "engine/platform/input.h"
#include "engine/widgets/controls/text_input.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/ui/helpers/tap_sounds.h"

REGISTER(CodeLock)

namespace {

constexpr const char* kBack = "Back";
constexpr const char* kAccept = "Accept";
constexpr const char* kKeys[] = {"1", "2", "3", "4", "5", "6", "7", "8", "9", "0", "_", "#", kBack, kAccept};

std::string keyAt(size_t place) {
  // Buttons beyond the 14 keys of the table are named by their number: place 14 gives "15".
  return place < std::size(kKeys) ? kKeys[place] : std::to_string(place + 1);
}

}  // namespace

void CodeLock::onStart() {
  _InputField->setInteractive(false);
  _InputField->setLimit(static_cast<int>(password.size()));
  for (size_t place = 0; place < allButtons.size(); ++place) {
    allButtons[place]->countsEveryTap = true;
    allButtons[place]->tapped.add(this, [this, place] { press(keyAt(place)); });
  }
  showWords();
  // The language may have changed since.
  if (auto* window = Framework::General::UI::windowOf(*this)) window->OnShow.add(this, &CodeLock::showWords);
}

void CodeLock::onFrame() {
  const auto* window = Framework::General::UI::windowOf(*this);
  // Typing counts only while the window is visible and the lock is still shut.
  if (unlock || !window || !window->isVisible()) return;
  for (const char letter : input().typedText()) type(std::string_view(&letter, 1));
  if (input().wasPressed(Key::Backspace)) type(kBack);
  if (input().wasPressed(Key::Enter)) type(kAccept);
}

void CodeLock::type(std::string_view key) {
  // "3" is found at place 2 and taps the third button. A character that isn't in the table comes
  // out as 14, which the check below drops on a pad of 14 buttons.
  const auto place = static_cast<size_t>(std::ranges::find(kKeys, key) - std::begin(kKeys));
  if (place < allButtons.size()) allButtons[place]->tap();
}

void CodeLock::showWords() {
  // Left out once unlocked, so that opening the window again keeps the success message. Before
  // that it also clears a half-entered code.
  if (!unlock) say(defaultText, defaultColor);
  for (size_t place = 0; place < allButtons.size(); ++place) {
    auto* label = allButtons[place]->object().findBelow<Label>(Inactive::Include);
    showText(label, localisation().textOr("CodeLock/" + keyAt(place), keyAt(place)));
  }
}

void CodeLock::press(const std::string& key) {
  // Empties the whole entry, not just its last character.
  if (key == kBack) return say(defaultText, defaultColor);
  if (key == kAccept) return accept();
  // Keys beyond the password's length are dropped, and nothing is compared until Accept is
  // pressed.
  if (_InputField->text().size() < password.size()) _InputField->setText(_InputField->text() + key);
}

void CodeLock::accept() {
  if (_InputField->text() != password) {
    TapSounds::refuse();
    return say(error, errorColor);
  }
  // Set before onUnlock is raised, so that its listeners find the lock open and the objects
  // already switched.
  unlock = true;
  for (const auto& button : allButtons) button->setInteractive(false);
  say(success, successColor);
  setShown(objectsOn, true);
  setShown(objectsOff, false);
  onUnlock(*this);
}

void CodeLock::say(const std::string& text, Colour colour) {
  // The message is the field's placeholder, which is seen only while the field is empty.
  _InputField->setText("");
  if (!_InputField->placeholder) return;
  _InputField->placeholder->setText(localisation().textOr("CodeLock/" + text, text));
  _InputField->placeholder->setColour(colour);
}
