/*
 * Types texts into labels by the clock. `print` queues a line, `onFrame` shows as many letters as
 * are due and drops finished lines, and `finish` completes whatever is left.
 */
#include "game/environment/terminal/terminal_printer.h"

#include <utility>

#include "engine/audio/sound.h"
#include "engine/audio/sound_source.h"
#include "engine/core/clock.h"
#include "engine/maths/rounding.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"

REGISTER(TerminalPrinter)

void TerminalPrinter::print(Label& label, std::string text, Pace pace) {
  // A label has one line at most; two would overwrite each other's text.
  std::erase_if(lines_, [&](const Line& line) { return line.label == &label; });
  label.setText("");
  lines_.push_back({&label, std::move(text), time().realNow() + pace.secondsBefore, pace.secondsPerLetter});
}

void TerminalPrinter::onFrame() {
  for (Line& line : lines_) {
    // Counted from the clock, since several letters can be due in one frame.
    const int due = roundedUp((time().realNow() - line.firstLetter) / line.secondsPerLetter);
    if (due <= line.typed) continue;
    line.typed = std::min(due, lengthIn16(line.text));
    showText(line.label, sliceIn16(line.text, 0, line.typed));
    chatter();
  }
  std::erase_if(lines_, [](const Line& line) { return line.typed == lengthIn16(line.text); });
}

void TerminalPrinter::chatter() {
  auto* source = object().find<SoundSource>();
  // Waits until the last sound has run out, so that lines typed together do not pile up sounds.
  if (!source || !charPrint || time().realNow() < quietAt_) return;
  source->playOnce(charPrint);
  quietAt_ = time().realNow() + charPrint->length();
}

void TerminalPrinter::finish() {
  for (const Line& line : std::exchange(lines_, {})) showText(line.label, line.text);
}
