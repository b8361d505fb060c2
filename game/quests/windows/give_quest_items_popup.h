#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/windows/base_popup.h"

class Button;
class Translation;

// So many of an item, as a quest asks for them.
struct ItemSet {
  ItemName item{};
  int amount = 0;

  FIELDS(item, amount)
};

// Asks the survivor to hand over some things. It takes all of them or none.
class GiveQuestItemsPopup : public BasePopup {
 public:
  static GiveQuestItemsPopup* Open(std::vector<ItemSet> wanted);

  bool hasEverything() const;
  void OnOk();
  void OnNo() { Close(); }
  void Close();

  void onStart() override;

  Event<> OnComplete;  // he has agreed, and has everything
  std::vector<ItemSet> itemSets;

  Ref<Translation> titleText;
  Ref<Button> closeButton, closeBackgroundButton, okButton, noButton;
  Ref<Object> unactiveButton;  // in place of OK while something is missing
  Ref<Object> itemSlotPrefab;
  Ref<Object> itemsContainer;

  FIELDS(itemSets, titleText, closeButton, closeBackgroundButton, okButton, noButton, unactiveButton, itemSlotPrefab,
         itemsContainer)
  OPERATIONS(OnNo)

 protected:
  virtual uint32_t shownOf(uint32_t held, uint32_t /*needed*/) const { return held; }
  virtual void onAnswered(bool /*hasPaid*/) {}  // once, as it begins to close

 private:
  void answer(bool hasPaid);
  void fitToItems();
  void addRow(const ItemSet& wanted);

  bool _isClosing = false;
};
