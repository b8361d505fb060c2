#pragma once

#include <string>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"

class Button;
class Translation;

namespace Framework::Inventory {

// The window with what lies in a chest.
class BoxUI : public ItemCollectionBase, public WindowBesideBag {
 public:
  static inline PerRun<Ref<BoxUI>> Instance;

  BoxUI() : WindowBesideBag(*this, {.drag = 40, .tap = 10, .useButton = 30}) { fillsUpStacks = true; }

  // Of the box that is open.
  std::string uniqueName;
  bool isLoot = false;
  bool isBuilding = false;  // stands at home
  bool isHisOwn = false;    // holds what he carried when he died or was captured
  bool isBox = false;       // and is a storage box of that kind, with a sticker
  int itemID = -1;
  std::vector<uint32_t> hisPockets;  // what he had in each of them then; 0 for an empty one
  Ref<ObjectSaverLoader> oSL;

  Ref<Translation> caption;
  Ref<Button> upgradeButton;  // only for a box that can become a bigger one

  void TakeAll();  // what can be worn is put on, if there is room for it
  void GiveAll();
  void Upgrade();

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool CarryOutDrag(const SlotDrag& drag) override;
  bool SendTapped(InventoryItemBase& item) override;
  void UseChosen(InventoryItemBase& item) override;

  void onCreate() override;

  FIELDS(caption, upgradeButton)
  OPERATIONS(TakeAll, GiveAll, Upgrade)

 private:
  Items thingsFromHisPockets() const;
  void fillHisPockets(const Items& fromPockets);
  void putOnWhatHeWore(const Items& fromPockets);
  void tellWhyNot(const InventoryItemBase* item) const;
  void endHintOfTheCar();
};

}  // namespace Framework::Inventory
