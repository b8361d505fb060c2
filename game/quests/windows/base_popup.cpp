/*
 * Plays a popup's opening and closing clips and counts it in OfferController::CountActivePopup
 * while it is up. OnClose() starts the closing clip and leaves the count at once; the object
 * itself goes when the clip reports its end.
 */
#include "game/quests/windows/base_popup.h"

#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "game/core/player/audio_settings.h"
#include "game/store/offers/offer_controller.h"

REGISTER(BasePopup)

void BasePopup::onCreate() {
  counted_ = true;
  ++OfferController::CountActivePopup;
  if (!animator) animator = object().find<Animator>();
  animator->play("OfferPopupOpen");
}

void BasePopup::OnClose() {
  animator->play("OfferPopupClose");
  leaveCount();
}

void BasePopup::OnOpenPopupAnimation() {
  if (!audioSource) return;
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(audioSource);
  audioSource->play();
}

void BasePopup::OnEndClosePopupAnimation() {
  destroy(&object());
}

// Hidden, it would never see the end of its clip.
void BasePopup::onDisable() {
  leaveCount();
  destroy(&object());
}

void BasePopup::leaveCount() {
  // Clears the flag as it reads it, so OnClose() followed by onDisable() subtracts one, not two.
  if (std::exchange(counted_, false)) --OfferController::CountActivePopup;
}
