#include "game/scripts/widget_tweaks.h"

#include "engine/widgets/image.h"
#include "game/core/if_present.h"

REGISTER(OnOffObjectsButton)
REGISTER(SetZeroPosition)
REGISTER(FixBagFill)
REGISTER(ListenerEventTrigger)
REGISTER(WarningWindowView)

namespace {

constexpr int kFramesToSettle = 3;

}  // namespace

void OnOffObjectsButton::OnOff() {
  state = !state;
  setShown(gameObjectsList, state);
}

void SetZeroPosition::onFrame() {
  if (frame == kFramesToSettle) return;
  ++frame;
  object().setLocalPosition({});
}

void FixBagFill::onEnable() {
  needRectangle(object()).setCorners(offsetMin, offsetMax);
}

void ListenerEventTrigger::OnValueChange(bool state) {
  isActive = state;
  if (starImage && starSprites.size() >= 2) starImage->setSprite(starSprites[state]);
}
