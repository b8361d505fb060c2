/*
 * Edits a line of text letter by letter and shows it in a label with a blinking caret. select()
 * takes the selection of pointers() and starts the writing; from then on onFrame() hands typed
 * text to type() and keys to press(), which change the text through set(). When the selection has
 * gone elsewhere, onFrame() notices and finish() tells the listeners.
 */
#include "engine/widgets/controls/text_input.h"

#include "engine/core/run.h"
#include "engine/text/strings.h"

REGISTER(TextInput)

namespace {

constexpr double kBlinkSeconds = 0.5;

// Caret and limit count whole code points, so a letter of several bytes is never cut in two.
std::u32string lettersOf(std::string_view text) {
  std::u32string letters;
  while (!text.empty()) letters += takeLetter(text);
  return letters;
}

std::string textOf(const std::u32string& letters) {
  std::string text;
  for (const char32_t letter : letters) addLetter(text, letter);
  return text;
}

}  // namespace

bool TextInput::isSelected() const {
  return pointers().selected() == &object();
}

void TextInput::select() {
  if (!isInteractive()) return;
  pointers().select(&object());
  // Only this starts the writing; selecting the object through pointers() alone does not.
  writing_ = true;
  caret_ = static_cast<int>(lettersOf(text_).size());
  showText();
}

void TextInput::onTap(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  select();
}

void TextInput::onDisable() {
  Control::onDisable();
  // Cleared before the selection goes, so a disabled input keeps its text but does not tell
  // `finished`.
  writing_ = false;
  if (isSelected()) pointers().select(nullptr);
}

void TextInput::onFrame() {
  if (!writing_) return;
  if (!isSelected()) {
    finish();
    return;
  }
  type(input().typedText());
  const auto keys = input().typedKeys();
  for (const Key key : keys) press(key);
  showText();
}

bool TextInput::accepts(char32_t letter) const {
  if (letter < ' ') return false;
  const bool digit = letter >= '0' && letter <= '9';
  // Judges single letters, not the whole: "1-2." passes as well. Text from setText() is not
  // checked here.
  if (kind_ == TextKind::Number) return digit || letter == '-' || letter == '.';
  if (kind_ == TextKind::Letters) return letter > 127 || std::isalpha(static_cast<int>(letter));
  return true;
}

void TextInput::type(std::string_view typed) {
  if (typed.empty()) return;
  std::u32string letters = lettersOf(text_);
  for (const char32_t letter : lettersOf(typed)) {
    if (!accepts(letter) || (limit_ > 0 && static_cast<int>(letters.size()) >= limit_)) continue;
    letters.insert(letters.begin() + caret_++, letter);
  }
  set(textOf(letters), true);
}

void TextInput::press(Key key) {
  std::u32string letters = lettersOf(text_);
  const int end = static_cast<int>(letters.size());
  caret_ = clamp(caret_, 0, end);
  if (key == Key::Left && caret_ > 0) --caret_;
  if (key == Key::Right && caret_ < end) ++caret_;
  if (key == Key::Home) caret_ = 0;
  if (key == Key::End) caret_ = end;
  if (key == Key::Backspace && caret_ > 0) {
    letters.erase(--caret_, 1);
    set(textOf(letters), true);
  }
  if (key == Key::Delete && caret_ < end) {
    letters.erase(caret_, 1);
    set(textOf(letters), true);
  }
  // Only gives up the selection; finish() follows when onFrame() next runs.
  if (key == Key::Enter) pointers().select(nullptr);
}

void TextInput::finish() {
  // Cleared first, so that the caret vanishes from the label and a listener may call select() to
  // go on writing.
  writing_ = false;
  showText();
  onFinished(*this, text_);
  finished(text_);
}

void TextInput::set(std::string_view text, bool tells) {
  std::u32string letters = lettersOf(text);
  if (limit_ > 0 && static_cast<int>(letters.size()) > limit_) letters.resize(limit_);
  const std::string kept = textOf(letters);
  // Compared after the cut: with a limit of 3, "abcd" over "abc" changes nothing and tells nobody.
  if (kept == text_) return;
  text_ = kept;
  caret_ = clamp(caret_, 0, static_cast<int>(letters.size()));
  showText();
  if (!tells) return;
  onChanged(*this, text_);
  changed(text_);
}

void TextInput::showText() {
  if (label) {
    std::u32string shown = lettersOf(text_);
    if (kind_ == TextKind::Password) shown.assign(shown.size(), U'•');
    if (writing_) {
      // At 1.2 seconds the count is 2 and the bar is seen, at 1.7 it is 3 and a thin space holds
      // its place.
      const bool seen = static_cast<int>(time().realNow() / kBlinkSeconds) % 2 == 0;
      shown.insert(clamp(caret_, 0, static_cast<int>(shown.size())), 1, seen ? U'|' : U'\u2009');
    }
    label->setText(textOf(shown));
  }
  if (placeholder) placeholder->setEnabled(text_.empty() && !writing_);
}
