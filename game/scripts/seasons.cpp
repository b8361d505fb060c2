/*
 * Gives the hero a light for as long as the controller exists, and runs a popup that begins
 * closed. Each of the two takes its Instance only when that is still free.
 */
#include "game/scripts/seasons.h"

#include "engine/widgets/controls/control.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"

REGISTER(HelloweenController)
REGISTER(HelloweenPopup)

namespace {

void setFlashlight(bool on) {
  if (auto* hero = PlayerMainCharacterController::Instance.get()) hero->FlashlightState(on, on);
}

}  // namespace

void HelloweenController::onCreate() {
  setFlashlight(true);
  if (!Instance) Instance = this;
}

void HelloweenController::onDestroy() {
  setFlashlight(false);
}

void HelloweenPopup::onCreate() {
  if (!Instance) Instance = this;
  for (Button* button : {closeButton.get(), takeButton.get()}) {
    if (button) button->tapped.add(this, &HelloweenPopup::onClose);
  }
}

// Hides just the container, not this component's object. onStart comes here as well.
void HelloweenPopup::onClose() {
  setShown(container, false);
}
