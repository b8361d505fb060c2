#pragma once

#include <vector>

#include "engine/core/component.h"

class Toggle;

// Small parts of the store's canvas.

// On the toggle of a tab: shows its goods while it is on.
class StoreCategory : public Component {
 public:
  void SwitchCategory(bool value);

  void onCreate() override;

  Ref<Object> categoryList;

  FIELDS(categoryList)
};

// The tabs within one tab.
class StoreSubcategoriesControll : public Component {
 public:
  void OnSubcategory(int category);

  std::vector<Ref<Toggle>> subcategories;

  FIELDS(subcategories)
  OPERATIONS(OnSubcategory)
};

// Marks a popup that closes with the store, and when the tab changes.
class ExitStorePopup : public Component {};

// Has a word more to say while the double experience runs.
class SpeedUpWindow : public Component {
 public:
  void onEnable() override;

  Ref<Object> description;

  FIELDS(description)
};

// Offers what the shepherd needs from the day that the alchemist has sent the survivor to him.
class SetActivePanelForShepherd : public Component {
 public:
  void onEnable() override;

  Ref<Object> button;

  FIELDS(button)
};

class HideReanimatorIcon : public Component {
 public:
  void HideReanimator() { object().setActive(false); }

  OPERATIONS(HideReanimator)
};

// Lets what lies on it stand over its edge.
class BorderMask : public Component {
 public:
  void onEnable() override;
};
