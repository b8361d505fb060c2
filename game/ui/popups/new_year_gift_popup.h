#pragma once

#include "engine/core/dictionary.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"
#include "game/inventory/items/item_name.h"
#include "game/ui/popups/popup.h"

class Item;

// The present for the new year: once, between 15 December and 7 January. It is in the mail before the popup is read.
class NewYearGiftPopup : public Popup {
 public:
  static inline PerRun<bool> Active;  // while it is open
  static constexpr StoredValue<int> WasGiftGiven_21_22{"WasGiftGivenForNewYear_21_22"};

  static bool give();  // by mail, once; its badge tells of it where no window does
  static bool TryShow();

  void onStart() override;

  Ref<Item> itemPrefab;
  Ref<Object> itemsContainer_4;
  Dictionary<ItemName, int> gifts;

  FIELDS(itemPrefab, itemsContainer_4, gifts)

 private:
  void onClosed() override { Active = false; }
};
