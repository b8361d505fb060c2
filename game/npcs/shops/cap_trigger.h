#pragma once

#include "game/core/records/cap_shop_item.h"
#include "game/npcs/window_trigger.h"

namespace Corvane::Inventory {

// Stands on a trader who sells for money, and opens his shop.
class CapTrigger : public PointedOutTrigger {
 public:
  void ShowWindow() override;
  void OpenShop(int shop);  // another one than his own, by its number

  TypeShop typeShop = TypeShop::CapShop;

  FIELDS(typeShop)
  OPERATIONS(OpenShop)

 protected:
  const char* hintKey() const override;
  bool isIntroduced() const override;
};

}  // namespace Corvane::Inventory
