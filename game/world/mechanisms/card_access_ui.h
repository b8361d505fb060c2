#pragma once

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"

class Button;
class DoorObject;
class Image;

namespace Framework::Inventory {

// The card reader of a door: one slot, and a button that opens for the right card and keeps it. The slot only shows
// what the survivor holds to it; the card stays in his bag until then, so it is his however the window closes.
class CardAccessUI : public ItemCollectionBase, public WindowBesideBag {
 public:
  static inline PerRun<Ref<CardAccessUI>> Instance;

  CardAccessUI();

  void SetAccessCardID(const InventoryItemBase* cardItem, DoorObject& door);
  void CheckCard();
  InventoryItemBase* currentItem() const { return itemAt(0); }

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool CarryOutDrag(const SlotDrag& drag) override;
  bool SendTapped(InventoryItemBase& item) override;

  void onCreate() override;

  Ref<Image> Item_icon;  // the card that is expected, faint in the empty slot
  Ref<Button> OpenButton;
  Ref<Image> Preview;
  Dictionary<std::string, std::string> locationsPreview;  // a picture for some scenes

  FIELDS(Item_icon, OpenButton, Preview, locationsPreview)

 private:
  void hold(InventoryItemBase* card);
  bool isRightCard() const;
  void OnCloseWindow();

  uint32_t correctID = 0;
  Ref<DoorObject> interactedDoor;
};

}  // namespace Framework::Inventory
