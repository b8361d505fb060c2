#pragma once

#include "game/crafting/improving/item_list_window.h"

namespace Corvane::Inventory {

// The window of the upgrade station. It shows a thing with its values, and changes nothing about it.
class UpgradeUI : public ItemListWindow {
 public:
  static inline PerRun<Ref<UpgradeUI>> Instance;

  Ref<Label> upgradeItemName;
  Ref<Image> upgradeItemIcon;
  Ref<Object> statContainer;
  Ref<Object> statPrefab;
  Ref<Button> upgradeButton;
  Ref<Sound> repairAudioClip;

  bool CanUpgrade() const { return currentItem; }
  void Upgrade();
  void RepaintLayout();

  void onCreate() override;

  FIELDS(upgradeItemName, upgradeItemIcon, statContainer, statPrefab, upgradeButton, repairAudioClip)
  OPERATIONS(Upgrade)

 protected:
  void OnWindowShown() override;
};

}  // namespace Corvane::Inventory
