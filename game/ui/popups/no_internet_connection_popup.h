#pragma once

#include "engine/widgets/controls/control.h"

// Tells the player that the game needs a connection here.
class NoInternetConnectionPopup : public Component {
 public:
  static void show();  // over all windows
  void OnClickOK() { object().setActive(false); }

  void onEnable() override;
  void onDisable() override;

  Ref<Button> _okButton;
  bool quitApp = false;  // when it is closed

  FIELDS(_okButton, quitApp)
  OPERATIONS(OnClickOK)
};
