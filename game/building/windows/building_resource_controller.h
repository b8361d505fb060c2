#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/widgets/controls/pointer.h"
#include "game/core/names/short_names.h"

class Image;
class Label;
class Translation;

// The icon of a material. Held down for a moment, it has the tip about it shown.
class ShowResourceInformController : public Component, public PointerListener {
 public:
  using Item = InventoryItemBase;

  void onPress(PointerEvent& event) override;
  void onRelease(PointerEvent& event) override;
  void onDisable() override { letGo(); }

  Ref<Image> itemIcon;
  Ref<Object> markIcon;  // around it while it is held

  FIELDS(itemIcon, markIcon)

 protected:
  void setItem(Item& item);

 private:
  Routine hold();
  void letGo();

  Ref<Item> resourceItem;
  RoutineHandle holding_;
};

// One line of a price: how many it takes, in the colour of whether the survivor has them.
class BuildingResourceController : public ShowResourceInformController {
 public:
  using Row = ItemAmountRow;

  void FillItemInfo(const Row& requiredItem);
  // Fills a container with one copy of this for each row.
  void listIn(Object& container, const std::vector<Row>& rows);

  Ref<Label> countEnoughText, countNotEnoughText;

  FIELDS(countEnoughText, countNotEnoughText)
};

// What a repair takes of one material, and how much of that he has with him.
class RequiredResourceController : public ShowResourceInformController {
 public:
  void FillItemInfo(Item& item, int amount, int countItems);

  Ref<Label> countText;
  Colour enoughColour, shortColour;

  FIELDS(countText, enoughColour, shortColour)
};

// Name and use of a material, beside its icon.
class BuildingResourceTipController : public Component {
 public:
  void ShowResourceItemTip(const InventoryItemBase& resourceItem, Vector3 position);

  Ref<Translation> resourceName, resourceDescription;
  int offsetX = 20, offsetY = 40;

  FIELDS(resourceName, resourceDescription, offsetX, offsetY)
};
