#pragma once

#include <vector>

#include "game/store/catalogue/pack_data.h"
#include "game/store/shop/pack_window.h"

class Item;
class Sound;

// Shows what can be in a box and how likely each thing is, and makes a moment of its opening. By then the things are in
// the mail already: closing the window loses nothing.
class BoxWindow : public PackWindow {
 public:
  void OpenMailBoxWindow();

  Ref<Object> slotContainer;  // all that is shown before the opening
  Ref<Object> commonSlots, rareSlots;
  Ref<Object> winSlotContainer;  // and after it
  Ref<Object> winSlots;
  Ref<Item> slotTemplate, winSlotTemplate;
  Ref<Sound> rattle, winSound;

  FIELDS(slotContainer, commonSlots, rareSlots, winSlotContainer, winSlots, slotTemplate, winSlotTemplate, rattle,
         winSound)
  OPERATIONS(OpenMailBoxWindow)

 protected:
  void showContents(const std::string& packID);
  Routine reveal(std::vector<StoreItem> won);

 private:
  Routine passOverCells(const std::vector<StoreItem>& won);
  Routine bringOut(Object& cell, const StoreItem& line);
};
