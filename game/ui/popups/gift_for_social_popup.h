#pragma once

#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"
#include "game/ui/popups/popup.h"

class Label;

// Offers gold for following the game elsewhere: every third day at most, until the player has done it.
class GiftForSocialPopup : public Popup {
 public:
  static inline PerRun<bool> Active;  // while it is open
  // Two days after it was last shown. Its offer ends a day before that, and it may come again a day after.
  static constexpr StoredValue<int> TimeOfEndCooldown{"GiftForSocialPopupTimeLastShow"};

  static bool TryShow();

  void onStart() override;

  Ref<Label> _timer;
  Ref<Button> FB_Button, Discord_Button;

  FIELDS(_timer, FB_Button, Discord_Button)

 private:
  Routine BeginTimer();
  void onClosed() override { Active = false; }
};

// Its tile in the store, for as long as the offer runs.
class GiftSocialPreviewPrefab : public Component {
 public:
  void OnClose();

  void onStart() override;

  Ref<Label> itemTimeLeft;
  Ref<Button> FB_Button, VK_Button;

  FIELDS(itemTimeLeft, FB_Button, VK_Button)

 private:
  Routine BeginTimer();
};
