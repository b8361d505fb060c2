#pragma once

#include "engine/core/per_run.h"
#include "engine/maths/vector2.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"

class Translation;

namespace Corvane::Inventory {

ENUM(StandType, None, Armor, Shooting)

// The window of a stand on which things are put on show: guns anywhere on a rack, armour each at its part of a dummy.
class StandUI : public ItemCollectionBase, public WindowBesideBag {
 public:
  static inline PerRun<Ref<StandUI>> Instance;

  StandUI() : WindowBesideBag(*this, {.drag = 70, .tap = 70}) { fillsUpStacks = true; }

  bool CanPut(const InventoryItemBase& item, int indexTo) const;
  void GiveAll();
  void TakeAll();  // what can be worn is put on, if its place is free

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(InventoryItemBase& item) override;

  void onCreate() override;

  // Of the stand that is open.
  std::string uniqueName;
  std::string standName;
  StandType standType = StandType::None;

  Ref<Translation> title;
  Ref<Object> weaponBackground;
  Ref<Object> armorBackground;
  // The middles of the slots, from the lower left corner.
  std::vector<Vector2> posItemsArmor{{230, 665}, {230, 495}, {230, 325}, {230, 155}};
  std::vector<Vector2> posItemsShooting{{120, 665}, {120, 495}, {120, 325}, {120, 155},
                                        {700, 665}, {700, 495}, {700, 325}, {700, 155}};

  FIELDS(title, weaponBackground, armorBackground, posItemsArmor, posItemsShooting)
  OPERATIONS(GiveAll, TakeAll)

 private:
  void arrange();
  bool putOnShow(InventoryItemBase& item);
};

}  // namespace Corvane::Inventory
