#pragma once

#include <optional>

#include "game/core/names/short_names.h"
#include "game/crafting/improving/item_list_window.h"

namespace Corvane::Inventory {

// Raises a box or a desk that stands at home to its next level.
class UpgradeDialog : public ItemListWindow {
 public:
  using Window = UIWindow;

  static inline PerRun<Ref<UpgradeDialog>> Instance;

  // What that kind of item becomes; none for the last of its line, and for all other things.
  static std::optional<int> targetOf(int itemID);

  Ref<Window> wndUI;       // that has opened it
  std::string uniqueName;  // of what stands there
  int itemID = -1;
  int itemIDNew = -1;
  Ref<CraftingBlueprint> currentBlueprint;  // of what it becomes

  Ref<Label> title;
  Ref<Label> description;
  Ref<Image> iconNow;
  Ref<Image> iconNext;
  Ref<Button> upgradeButton;

  void Open(Window* opener, const std::string& uniqueName, int itemID);
  bool CanUpgrade() const;
  void Upgrade();

  void onCreate() override;

  FIELDS(title, description, iconNow, iconNext, upgradeButton)
  OPERATIONS(Upgrade)

 protected:
  void OnWindowShown() override;

 private:
  Rows needs() const;
  Routine openSuccessor(Ref<Object> successor);
};

}  // namespace Corvane::Inventory
