#pragma once

#include "engine/widgets/component_pool.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/records/cap_shop_item.h"
#include "game/inventory/slots/item_collection_slot_ui.h"

namespace Framework::General::UI {
class UIWindow;
}

namespace Corvane::Inventory {

// A message to the player, with up to six things that come with it.
class MessageDialog : public Framework::Inventory::ItemCollectionBase {
 public:
  Ref<Label> title;
  Ref<Label> description;
  Ref<Label> description2;
  Ref<Button> okButton;
  Dictionary<int, CapShopItem> itemsMsg;  // filled before it is shown

  Framework::General::UI::UIWindow* window() const;
  void OkButtonClick();

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

  FIELDS(title, description, description2, okButton)

 private:
  void OnWindowShown();
  void OnWindowHidden();

  ComponentPool<Framework::Inventory::ItemCollectionSlotUI> itemsPool;
};

}  // namespace Corvane::Inventory
