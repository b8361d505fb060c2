#pragma once

#include "game/inventory/items/item_name.h"
#include "game/ui/popups/popup.h"

class Translation;

// So many of an item, as a quest asks for them.
struct ItemSet {
  Framework::Inventory::ItemName item{};
  int amount = 0;

  FIELDS(item, amount)
};

// Asks the survivor to hand over some things. It takes all of them or none, and only then tells whoever has opened it.
class GiveQuestItemsPopup : public Popup {
 public:
  static GiveQuestItemsPopup* Open(std::vector<ItemSet> wanted);

  bool hasEverything() const;
  void OnOk();

  void onStart() override;

  Event<> OnComplete;
  std::vector<ItemSet> itemSets;

  Ref<Translation> titleText;
  Ref<Button> okButton;
  Ref<Button> noButton;
  Ref<Object> itemSlotPrefab;
  Ref<Object> itemsContainer;

  FIELDS(itemSets, titleText, okButton, noButton, itemSlotPrefab, itemsContainer)

 private:
  void addRow(const ItemSet& wanted);
};
