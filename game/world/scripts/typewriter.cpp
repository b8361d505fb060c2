/*
 * Types out a list of lines, one at a time, on the panel of whoever speaks. Every change of line
 * goes through begin, which resolves the text, resets the count of letters and switches the
 * panels. onFrame then draws the typed part and advances the count until the line is complete.
 * Skipping and moving on only change that count or the index, and the next frame shows the result.
 */
#include "game/world/scripts/typewriter.h"

#include "engine/core/clock.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"

REGISTER(TypewriterEffectRegular)

namespace {

constexpr std::string_view kCursors[] = {"", "<", "_", "|", ">"};
constexpr float kStepsPerSecond = 30;

void showPanel(Label* message, Label* name, Object* portrait, bool shown) {
  for (Label* label : {message, name}) {
    if (!label) continue;
    label->object().setActive(shown);
    label->setText("");
  }
  setShown(portrait, shown);
}

}  // namespace

std::string TypewriterEffectRegular::typed(std::string_view line, int letters, std::string_view cursor) {
  std::u16string text = toUtf16(line);
  // Works on UTF-16 units, the same measure as lastLetter. Line breaks are kept so that the layout
  // holds: "Hello" with 2 letters and the cursor "_" gives "He_" and two blanks. The count must
  // not be negative, or the cast would make it huge.
  for (size_t place = static_cast<size_t>(letters); place < text.size(); ++place) {
    const bool isNext = static_cast<int>(place) == letters && !cursor.empty();
    if (text[place] != u'\n') text[place] = isNext ? static_cast<char16_t>(cursor.front()) : u' ';
  }
  return toUtf8(text);
}

void TypewriterEffectRegular::onStart() {
  HideAll(TypeCharacter::None);
  if (LaunchOnStart) StartTypewriter();
}

void TypewriterEffectRegular::HideAll(TypeCharacter character) {
  showPanel(messageHero, nameHero, imageHero, character == TypeCharacter::Hero);
  // Every value after Hero in the enum shares the NPC panel.
  showPanel(messageNPC, nameNPC, imageNPC, character > TypeCharacter::Hero);
}

void TypewriterEffectRegular::begin(size_t line) {
  // An index past the end changes nothing, so callers may pass one without checking.
  if (line >= multiStrings.size()) return;
  index_of_string = line;
  line_ = localisation().textOrTerm(multiStrings[line].text);
  letters_ = 0;
  isTyping_ = true;
  HideAll(multiStrings[line].character);
}

int TypewriterEffectRegular::lastLetter() const {
  // The index of the last letter, not the length: 4 for "Hello", and 0 for an empty line.
  return std::max(lengthIn16(line_) - 1, 0);
}

void TypewriterEffectRegular::StartTypewriter() {
  begin(index_of_string);
}

void TypewriterEffectRegular::SkipTypewriter() {
  // Goes to the last letter and not past it, so onFrame still types that one and ends the line
  // itself. A line that is further along is not set back.
  letters_ = std::max(letters_, static_cast<float>(lastLetter()));
}

void TypewriterEffectRegular::SkipOrNext() {
  towardZero(letters_) >= lastLetter() ? NextString() : SkipTypewriter();
}

void TypewriterEffectRegular::NextString() {
  const bool isLast = index_of_string + 1 >= multiStrings.size();
  // After the last line the index stays in range: that line is begun anew, and then the object is
  // hidden.
  begin(isLast ? index_of_string : index_of_string + 1);
  if (isLast) object().setActive(false);
}

void TypewriterEffectRegular::LastString() {
  // With no lines the subtraction wraps round to the largest size_t, which begin turns down.
  begin(multiStrings.size() - 1);
  SkipTypewriter();
}

void TypewriterEffectRegular::onFrame() {
  if (!isTyping_) return;
  const int letters = towardZero(letters_);
  Label* message = multiStrings[index_of_string].character == TypeCharacter::Hero ? messageHero : messageNPC;
  showText(message, typed(line_, letters, kCursors[clamp(pointer, 0, std::ssize(kCursors) - 1)]));
  // Judged by the count just drawn. "Hello" goes on at 4, where its last letter is still blank,
  // and stops once 5 has been drawn.
  isTyping_ = letters <= lastLetter();
  // With a timeOut of 3, 30 steps a second make 10 letters a second. Zero and less count as 1.
  letters_ += time().realDelta() * kStepsPerSecond / static_cast<float>(std::max(timeOut, 1));
}
