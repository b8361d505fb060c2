#pragma once

#include <vector>

#include "engine/widgets/component_pool.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/inventory_item_base.h"

namespace Framework::Inventory {

// The panel that tells about an item: its name with tier and state, its description, and what it does.
class InfoBoxUI : public Component {
 public:
  Ref<Object> container;  // where the rows stand
  Ref<Image> uiIcon;
  Ref<Label> uiName;
  Ref<Label> uiDescription;
  Ref<Image> uiTierIcon;
  std::vector<Ref<ItemCollectionBase>> collectionsToIgnore;
  bool showWhenHoveringSlot = false;
  bool showWhenClickSlot = false;
  bool showHideWindow = true;
  bool positionAtMouse = true;
  bool showItemInfo = true;
  bool showUsageRequirements = true;
  Colour usageRequirementToLowColor{1, 0, 0, 1};
  Colour usageRequirementHighEnoughColor{0, 1, 0, 1};
  Ref<Object> categoryBox;  // templates: a block of rows, and a row
  Ref<Object> infoRow;
  Event<> OnRepainted;

  virtual void HandleInfoBox(InventoryItemBase* forItem) = 0;
  virtual void HandleBorders();
  virtual void PositionInfoBox();
  virtual void Hide();
  virtual void Repaint(InventoryItemBase& item, const InventoryItemBase::InfoRows& itemInfo);
  virtual void DrawItemInfo(const InventoryItemBase& item, const InventoryItemBase::InfoRows& itemInfo);
  virtual void DrawUsageRequirements(const InventoryItemBase& item);

  UIWindow& window() const;
  InventoryItemBase* currentItem() const { return currentItem_; }

  void onFrame() override;

  FIELDS(container, uiIcon, uiName, uiDescription, uiTierIcon, collectionsToIgnore, showWhenHoveringSlot,
         showWhenClickSlot, showHideWindow, positionAtMouse, showItemInfo, showUsageRequirements,
         usageRequirementToLowColor, usageRequirementHighEnoughColor, categoryBox, infoRow)

 protected:
  Ref<InventoryItemBase> currentItem_;
  Area explained_;  // the slot on the screen that was asked about

 private:
  Label& addRow(Object& block, const std::string& title, const std::string& value);
};

// Puts a panel beside a point of the screen, where there is more room. It never leaves the screen.
void placeBesidePointer(Rectangle& panel, Vector2 pointer, Vector2 shift = {});
// Moves it sideways off what it explains, whose area is in pixels of the screen.
void keepOff(Rectangle& panel, const Area& explained);

}  // namespace Framework::Inventory
