#pragma once

#include "engine/widgets/component_pool.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"
#include "game/core/records/cap_shop_item.h"
#include "game/inventory/slots/item_collection_slot_ui.h"

namespace Corvane::Inventory {

// A message to the player, with up to six things that come with it.
class MessageDialog : public ItemCollectionBase {
 public:
  Ref<Label> title;
  Ref<Label> description;
  Ref<Label> description2;
  Ref<Button> okButton;
  Dictionary<int, CapShopItem> itemsMsg;  // filled before it is shown

  UIWindow* window() const;
  void OkButtonClick();

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

  FIELDS(title, description, description2, okButton)

 private:
  void OnWindowShown();
  void OnWindowHidden();

  ComponentPool<ItemCollectionSlotUI> itemsPool;
};

}  // namespace Corvane::Inventory
