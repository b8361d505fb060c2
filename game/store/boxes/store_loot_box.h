#pragma once

#include "game/store/boxes/box_window.h"
#include "game/store/shop/pack_card.h"

// The window in which boxes are bought and opened, one at a time. The lucky box is opened in it, too.
class StoreLootBox : public BoxWindow {
 public:
  enum class Source { Bought, Lucky };

  void FillInfo(const std::string& packID, Source source = Source::Bought);
  void OpenLootBox();
  void Buy();
  void SendToMailbox();  // back to the contents, for the next one

  void onDisable() override { stopListening(); }

  Ref<Label> packNumber;
  Ref<Object> buyButton, openButton, upgradeButton;
  std::string luckyName, luckyIcon;  // in place of those of its pack

  FIELDS(packNumber, buyButton, openButton, upgradeButton, luckyName, luckyIcon)
  OPERATIONS(OpenLootBox, Buy, SendToMailbox)

 private:
  void stopListening();
  int boxesLeft() const;
  void UpdatePackNumber();
  Routine openOne(std::vector<StoreItem> won);

  Source source_ = Source::Bought;
  bool isOpened_ = false;
};

// The card of a box: what can be in it, and how many the player has.
class StoreLootBoxPreview : public PackCard {
 public:
  void OpenLootBox();
  bool isOfUse(const std::string& idShort) const override;

  Ref<Label> packNumber;
  Ref<Object> buyButton, openButton;

  FIELDS(packNumber, buyButton, openButton)
  OPERATIONS(OpenLootBox)

 private:
  void FillInfo() override;
  void UpdatePackNumber();
};
