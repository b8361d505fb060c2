#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/windows/info_box_ui.h"

namespace Corvane::Inventory {

// Tells about the item that the player asked for, and goes again by itself.
class InfoBox : public Framework::Inventory::InfoBoxUI {
 public:
  using Item = InventoryItemBase;
  static inline PerRun<Ref<InfoBox>> Instance;
  static constexpr float TIMER_SHOW = 5;  // seconds
  static constexpr int SORTING_ORDER_INFOBOX = 101;

  Ref<UIWindow> infoBoxClose;  // behind it, over the whole screen: a touch there closes it

  void HandleInfoBox(Item* forItem) override;
  void HandleInfoBox2(Item* forItem);
  void HandleInfoBoxPreview(Item* forItem, const std::vector<WeaponModification>& weaponMods, bool hideDisassemble);
  void Hide() override;
  // Lifts an object above what is around it.
  static void RaiseCanvas(Object& go, int sortingOrder, bool withRaycaster);

  void onCreate() override;
  void onLateFrame() override;

  FIELDS(infoBoxClose)
  OPERATIONS(Hide)

 private:
  void Show();

  float counter = 0;
  int showCounter = 0;
};

}  // namespace Corvane::Inventory
