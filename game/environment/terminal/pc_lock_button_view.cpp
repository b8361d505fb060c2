/*
 * Writes a terminal action as a numbered line and scrolls it when it is too long for its label.
 * Each change of text goes through UpdateText, which keeps the full line in defaultText and starts
 * the scrolling anew.
 */
#include "game/environment/terminal/pc_lock_button_view.h"

#include <utility>

#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "game/environment/terminal/terminal_actions.h"

REGISTER(PCLockButtonView)

namespace {

constexpr float kSecondsToRead = 1;  // at each end of a text that runs
constexpr float kSecondsPerRunningLetter = 0.075f;

}  // namespace

void PCLockButtonView::show(TerminalAction& shown, int number) {
  action = &shown;
  caption_ = std::to_string(number) + ". " + shown.ActionName.raw();
  describe((shown.NeedUpdate ? shown.UpdateDescription : shown.ActionDescription).raw());
}

void PCLockButtonView::describe(const std::string& description) {
  UpdateText(description.empty() ? caption_ : caption_ + " - " + description);
}

void PCLockButtonView::ToggleDescription() {
  if (action && !action->ButtonPressDescription.empty()) describe(action->ButtonPressDescription.raw());
}

void PCLockButtonView::UpdateText(std::string text) {
  defaultText = std::move(text);
  CheckTextOverrflow();
}

void PCLockButtonView::CheckTextOverrflow() {
  // The old routine has to end first, or two would be cutting the same label.
  textFlow.stop();
  text2->setText(defaultText);
  textFlow = start(flow());
}

Routine PCLockButtonView::flow() {
  co_await realSeconds(kSecondsToRead);
  while (text2->isCutOff()) {
    co_await realSeconds(kSecondsToRead);
    // Letters are dropped from the front until the rest fits. The check for empty text ends this
    // even if the label still reports a cut.
    while (text2->isCutOff() && !text2->text().empty()) {
      text2->setText(sliceIn16(text2->text(), 1));
      co_await realSeconds(kSecondsPerRunningLetter);
    }
    co_await realSeconds(kSecondsToRead);
    // With the full line back, the outer loop runs again; a line that fits lets the routine end.
    text2->setText(defaultText);
  }
}
