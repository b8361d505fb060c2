/*
 * Runs a popup from its opening clip to its destruction. onStart counts it and plays the opening
 * clip; ClosePopup starts the closing one, whose call to OnEndClosePopupAnimation takes it out of
 * the count and destroys the object.
 */
#include "game/ui/popups/popup.h"

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/widget_group.h"
#include "game/core/game_manager.h"
#include "game/core/player/audio_settings.h"
#include "game/store/offers/offer_controller.h"
#include "game/ui/popups/exit_game.h"

REGISTER(Popup)

Object* Popup::open(std::string_view templatePath) {
  Object* stored = loadTemplate(templatePath);
  return stored ? &instantiate(*stored, &OfferController::popupParent()) : nullptr;
}

void Popup::onCreate() {
  // A template may bring its own index or calls; these two lines fill in for one that does not.
  if (!object().find<MenuExit>()) object().add<MenuExit>().index = MenuExit::kPopups;
  if (!object().find<PopupExit>()) object().add<PopupExit>().onExit = {"ClosePopup"};
}

void Popup::onStart() {
  // A popup closed before its start must not enter the count.
  if (closing_) return;
  for (Button* button : {close_Button, backgroundClose_Button}) {
    if (button) button->tapped.add(this, &Popup::ClosePopup);
  }

  counted_ = true;
  ++OfferController::CountActivePopup;
  if (!animator) animator = object().find<Animator>();
  if (animator) animator->play("OfferPopupOpen");
}

void Popup::ClosePopup() {
  if (std::exchange(closing_, true)) return;
  // The next press of the back key is for what lies below.
  if (auto* menu = object().find<MenuExit>()) menu->setEnabled(false);
  if (auto* group = object().find<WidgetGroup>()) group->setInteractive(false);
  onClosing();
  // Without an animator, or before the start, no closing clip is there to call the two methods
  // below, so they are called directly.
  if (animator && counted_) return animator->play("OfferPopupClose");
  OnOpenPopupAnimation();
  OnEndClosePopupAnimation();
}

void Popup::OnOpenPopupAnimation() {
  if (!audioSource) return;
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(audioSource);
  audioSource->play();
}

void Popup::OnEndClosePopupAnimation() {
  leaveCount();
  if (GameManager::Instance) GameManager::Instance->StartEventsQuests();
  destroy(&object());
}

void Popup::leaveCount() {
  // Both the end of closing and onDestroy come here; the flag lets only the first of them lower
  // the count and call onClosed.
  if (!std::exchange(counted_, false)) return;
  --OfferController::CountActivePopup;
  onClosed();
}
