#include "game/ui/popups/no_internet_connection_popup.h"

#include "engine/core/run.h"

REGISTER(NoInternetConnectionPopup)

void NoInternetConnectionPopup::onEnable() {
  if (_okButton) _okButton->tapped.add(this, &NoInternetConnectionPopup::OnClickOK);
}

void NoInternetConnectionPopup::onDisable() {
  if (_okButton) _okButton->tapped.remove(this, &NoInternetConnectionPopup::OnClickOK);
  if (quitApp) Run::current().quit();
}
