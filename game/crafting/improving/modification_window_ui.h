#pragma once

#include "game/core/names/short_names.h"
#include "game/crafting/improving/item_list_window.h"
#include "game/crafting/improving/weapon_parts.h"

class SettingsForModificationWindow;
class Translation;

// One place for a part, below the weapon.
class UI_ModificationSlot : public Component {
 public:
  Ref<InventoryItemBase> choosenMod;  // what is shown there
  Ref<Image> icon;
  Ref<Button> button;
  Ref<Image> tierImg;
  Ref<Label> tierText;
  Ref<Image> tierIcon;

  void Repaint();

  FIELDS(icon, button, tierImg, tierText, tierIcon)
};

namespace Corvane::Inventory {

// The window in which parts are put on a weapon: first the weapon is chosen, then its parts. It is made when the table
// is used, and goes when it is closed.
class ModificationWindowUI : public ItemListWindow {
 public:
  enum class ChooseMode { selectWeapons, selectModificaions };

  static inline PerRun<Ref<ModificationWindowUI>> Instance;

  Ref<SettingsForModificationWindow> settings;
  Ref<Label> repairItemName;
  Ref<Translation> label;
  std::vector<Ref<UI_ModificationSlot>> slots{6};
  Ref<Object> emptyPage;
  Ref<Button> chooseWeaponButton;
  Ref<Button> backToChoseWeapon;
  Ref<Button> installModButton;
  // Damage, speed, range and durability.
  std::vector<Ref<Label>> baseValues{4};
  std::vector<Ref<Label>> changeValues{4};
  std::vector<Ref<Label>> resultValues{4};
  std::vector<Ref<Object>> lines{4};

  PartsChoice chooseModifications;

  void ShowPlayersWeaponsUI();
  void OnActiveModificationMode();
  void ShowPlayersModificationsUI();
  void OnChooseModification(Thing& addMod);
  void OnInstallChoosenModOnWeapon();
  void OnBackToWeapons();
  void RepaintCurrentWeapon();
  static Thing* GetInstalledItemInSlot(const Thing& weapon, WeaponModificationSlot slot);

  void onCreate() override;
  void onDestroy() override;

  FIELDS(settings, repairItemName, label, slots, emptyPage, chooseWeaponButton, backToChoseWeapon, installModButton,
         baseValues, changeValues, resultValues, lines)
  OPERATIONS(OnActiveModificationMode, OnInstallChoosenModOnWeapon, OnBackToWeapons)

 protected:
  void OnWindowShown() override { ShowPlayersWeaponsUI(); }

 private:
  void chooseWeapon(Thing* weapon);
  void takeBack(const Thing& part);
  void ActiveVisualMode(ChooseMode mode);
  void RepaintWeaponModelUI();
  void RepaintSlotsUI();
  void RepaintStatsUI();
  Thing* chosenFor(WeaponModificationSlot slot) const;

  ChooseMode mode_ = ChooseMode::selectWeapons;
  Ref<Object> cameraForVisual;
};

}  // namespace Corvane::Inventory
