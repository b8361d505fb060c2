#pragma once

#include "game/core/names/short_names.h"
#include "game/core/not_built.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Framework::Inventory {

// The window in which things are handed over for a quest.
class StoneHeadUI : public ItemCollectionBase, public WindowBesideBag {
 public:
  static inline PerRun<Ref<StoneHeadUI>> Instance;

  virtual void SetCorrectID(const Rows&, const std::string& /*questName*/, bool /*hideFon*/,
                            const std::string& /*replaceFon*/, const std::string& /*title*/) {
    notBuilt("StoneHeadUI::SetCorrectID");
  }

  StoneHeadUI() : WindowBesideBag(*this, {.tap = 50, .useButton = 10}) {}

  bool SendTapped(InventoryItemBase& item) override;
  void UseChosen(InventoryItemBase& item) override;
};

}  // namespace Framework::Inventory
