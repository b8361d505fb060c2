#pragma once

#include "game/store/boxes/box_window.h"

// The window in which a present is opened. It leads on to the mail by itself.
class GiftLootBox : public BoxWindow {
 public:
  void FillInfo(const std::string& packID);
  void OpenGiftLootBox();

  Ref<Object> recaiveGiftButton;

  FIELDS(recaiveGiftButton)
  OPERATIONS(OpenGiftLootBox)

 private:
  Routine unwrap(std::vector<StoreItem> won);
};
