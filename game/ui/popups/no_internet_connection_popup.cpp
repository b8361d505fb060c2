/*
 * Keeps one notice under the popup parent, shows it again on demand, and ends the run when it is
 * disabled with quitApp set.
 */
#include "game/ui/popups/no_internet_connection_popup.h"

#include "engine/core/run.h"
#include "game/store/offers/offer_controller.h"
#include "game/ui/popups/popup.h"

REGISTER(NoInternetConnectionPopup)

void NoInternetConnectionPopup::show() {
  constexpr const char* kTemplate = "noInternet_popup";
  Object* popup = OfferController::popupParent().child(kTemplate);
  if (!popup) popup = Popup::open(kTemplate);
  // The next call looks for the copy by this name before it opens another.
  popup->setName(kTemplate);
  popup->setActive(true);
}

void NoInternetConnectionPopup::onEnable() {
  if (_okButton) _okButton->tapped.add(this, &NoInternetConnectionPopup::OnClickOK);
}

void NoInternetConnectionPopup::onDisable() {
  if (_okButton) _okButton->tapped.remove(this, &NoInternetConnectionPopup::OnClickOK);
  if (quitApp) Run::current().quit();
}
