/*
 * Holds small behaviours of single widgets that don't depend on each other. The clock is the only
 * one with a routine, which runs from onEnable to onDisable.
 */
#include "game/scripts/widget_tweaks.h"

#include "engine/core/calendar.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"

REGISTER(OnOffObjectsButton)
REGISTER(SetZeroPosition)
REGISTER(FixBagFill)
REGISTER(ListenerEventTrigger)
REGISTER(WarningWindowView)
REGISTER(DateUpdater)

namespace {

constexpr int kFramesToSettle = 3;

}  // namespace

void OnOffObjectsButton::OnOff() {
  state = !state;
  setShown(gameObjectsList, state);
}

void SetZeroPosition::onFrame() {
  // The position is reset in the first three frames; from the fourth on, the widget may move.
  if (frame == kFramesToSettle) return;
  ++frame;
  object().setLocalPosition({});
}

void FixBagFill::onEnable() {
  needRectangle(object()).setCorners(offsetMin, offsetMax);
}

void ListenerEventTrigger::OnValueChange(bool state) {
  isActive = state;
  // The state is the index: false takes sprite 0, true takes sprite 1.
  if (starImage && starSprites.size() >= 2) starImage->setSprite(starSprites[state]);
}

Routine DateUpdater::tick() {
  const Ref<Label> timeDate = object().find<Label>();
  // Read only once, since the label later holds a finished time and date without placeholders.
  if (timeDate && pattern_.empty()) pattern_ = timeDate->text();
  while (timeDate) {
    const DateTime now = trustedLocalNow();
    const std::string clock = toText(now, localisation().textOr("DefaultPattern/Time", kLongTime));
    timeDate->setText(formatText(pattern_, clock, toText(now, kLongDate)));
    co_await realSeconds(1);
  }
}
