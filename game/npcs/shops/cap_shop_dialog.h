#pragma once

#include "engine/core/per_run.h"
#include "game/core/records/cap_shop_item.h"
#include "game/npcs/trader_dialog.h"

namespace Corvane::Inventory {

// A shopkeeper says why he won't. The adventurer adds how long her share still runs.
class CapShopDialog : public TraderDialog {
 public:
  static inline PerRun<Ref<CapShopDialog>> Instance;

  void Show(TypeShop shop, std::string_view term);

  void onCreate() override { Instance = this; }
  void onFrame() override;

  TypeShop typeShop = TypeShop::CapShop;
  Ref<Label> timerText;  // on an object that is only shown with it

  FIELDS(timerText)
};

}  // namespace Corvane::Inventory
