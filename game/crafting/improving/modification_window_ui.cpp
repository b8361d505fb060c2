/*
 * Lets the player choose a weapon, try parts on it and install them. Showing the window lists the
 * weapons, and the buttons lead from there to the parts and back. currentItem holds the weapon,
 * chooseModifications the parts picked but not yet installed, and mode_ tells which list is shown.
 * Handlers change this state first and then reach RepaintCurrentWeapon, which redraws marks,
 * buttons, model, slots and numbers from it, so a new action has to keep that order.
 */
#include "game/crafting/improving/modification_window_ui.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/looks/model.h"
#include "engine/widgets/translation.h"
#include "game/characters/weapon_controller.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_rules.h"
#include "game/crafting/improving/settings_for_modification_window.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/slot_drag.h"
#include "quest_runtime/messages.h"

REGISTER(UI_ModificationSlot)
REGISTER(Corvane::Inventory::ModificationWindowUI)

using Settings = SettingsForModificationWindow;

void UI_ModificationSlot::Repaint() {
  ItemCollectionSlot::ShowRarity(choosenMod, tierImg, tierText, tierIcon);
}

namespace Corvane::Inventory {

namespace {

// With no weapon the first four entries of sequenceSlots are shown (Barrel, Tactical, Optics,
// Receiver), while Stock and Underbarrel stay hidden.
constexpr size_t kPlacesWithoutWeapon = 4;
constexpr float kEmptyPlaceAlpha = 0.3f;
constexpr Vector3 kStage(0, 0.86f, 2);  // metres that its camera sees, in the weapon's own axes
constexpr Vector3 kRoomForParts(0, 0.1f, 0.4f), kMiddleOfParts(0, 0.05f, 0.01f);
// The order has to match baseValues, changeValues, resultValues and lines, which RepaintStatsUI
// reads by the same index.
constexpr float WeaponStats::*kRows[] = {&WeaponStats::damage, &WeaponStats::attackSpeed, &WeaponStats::attackRange,
                                         &WeaponStats::durability};

// Pistol or rifle, it is as large as the picture allows; and it stays where it is when parts come on.
void fillStageWith(WeaponController& weapon) {
  Object& thing = weapon.object();
  const Bounds own = thing.find<Model>()->localBounds();
  // The tighter of length and height decides, with fixed room added for parts. Half sizes of 0.3
  // along z and 0.1 along y give min(2 / 1.0, 0.86 / 0.3), so the scale is 2.
  const float scale =
      std::min(kStage.z / (2 * own.halfSize.z + kRoomForParts.z), kStage.y / (2 * own.halfSize.y + kRoomForParts.y));
  thing.setLocalScale(kOne * scale);
  thing.setLocalRotation(weapon.weaponModificationTableCameraRotation);
  thing.setLocalPosition(weapon.weaponModificationTableCameraPosition - (own.centre + kMiddleOfParts) * scale);
}

bool hasFreePlace(const InventoryItemBase* weapon) {
  return weapon && weapon->InstalledWeaponModifications().size() < weapon->AvailableWeaponModificationSlots.size();
}

}  // namespace

void ModificationWindowUI::onCreate() {
  ItemListWindow::onCreate();
  // Hiding ends the window's life. Instance is cleared only while it still points here, so that a
  // newer window keeps its entry.
  window()->OnHide.add(this, [this] {
    if (Instance == this) Instance = nullptr;
    destroy(&object());
  });
  if (chooseWeaponButton) chooseWeaponButton->tapped.add(this, &ModificationWindowUI::OnActiveModificationMode);
  if (backToChoseWeapon) backToChoseWeapon->tapped.add(this, &ModificationWindowUI::OnBackToWeapons);
  if (installModButton) installModButton->tapped.add(this, &ModificationWindowUI::OnInstallChoosenModOnWeapon);
}

void ModificationWindowUI::onDestroy() {
  // The camera is made with the InventoryManager's object as its parent, not this window's, so it
  // has to be destroyed separately.
  if (cameraForVisual) destroy(cameraForVisual);
}

void ModificationWindowUI::ShowPlayersWeaponsUI() {
  const Items weapons = carried([](const Thing& thing) { return !thing.AvailableWeaponModificationSlots.empty(); });
  listToChoose(weapons, [this](Thing& weapon) {
    chooseWeapon(&weapon);
    InventoryManager::PlaySound(settings->clipChooseWeapon);
  });
  // The mode has to be set before chooseWeapon, because the repaint in there marks things by
  // mode_.
  ActiveVisualMode(ChooseMode::selectWeapons);
  showTerm(label,
           weapons.empty() ? "Inventory/Modification/NotItems_Description" : "Inventory/Modification/Description");
  setShown(emptyPage, weapons.empty());
  // Coming back from the parts keeps the weapon already chosen. Otherwise the first carried one is
  // taken, or null when there is none.
  chooseWeapon(currentItem || weapons.empty() ? currentItem : weapons.front());
}

void ModificationWindowUI::chooseWeapon(Thing* weapon) {
  currentItem = weapon;
  // The choice starts anew even if the weapon is the same, so parts that were picked but not
  // installed are dropped.
  chooseModifications = PartsChoice(weapon);
  RepaintCurrentWeapon();
}

void ModificationWindowUI::OnActiveModificationMode() {
  if (!currentItem) return;
  ShowPlayersModificationsUI();
  InventoryManager::PlaySound(settings->clipShowModifications);
}

// Needs a currentItem, which the filter dereferences; OnActiveModificationMode checks for it
// beforehand.
void ModificationWindowUI::ShowPlayersModificationsUI() {
  const Items parts =
      carried([this](const Thing& thing) { return LiesInBag(thing) && PartsChoice::fits(thing, *currentItem); });
  listToChoose(parts, [this](Thing& part) { OnChooseModification(part); });
  showTerm(label,
           parts.empty() ? "Inventory/Modification/NoParts_Description" : "Inventory/Modification/Parts_Description");
  ActiveVisualMode(ChooseMode::selectModificaions);
  RepaintCurrentWeapon();
}

void ModificationWindowUI::OnChooseModification(Thing& addMod) {
  if (!chooseModifications.add(addMod)) return;
  RepaintCurrentWeapon();
  InventoryManager::PlaySound(settings->clipChooseModification);
}

void ModificationWindowUI::takeBack(const Thing& part) {
  chooseModifications.remove(part);
  RepaintCurrentWeapon();
  InventoryManager::PlaySound(settings->clipCancelModification);
}

void ModificationWindowUI::OnInstallChoosenModOnWeapon() {
  // If nothing gets installed, nothing is repainted, played or reported. After a success the parts
  // are listed again, so that the list follows what the bag now holds.
  if (!chooseModifications.install()) return;
  showChangeOf(*currentItem);
  ShowPlayersModificationsUI();
  InventoryManager::PlaySound(settings->clipnIstallModification);
  QuestRuntime::send(this, "WeaponModificationInstalled");
}

void ModificationWindowUI::OnBackToWeapons() {
  ShowPlayersWeaponsUI();
  InventoryManager::PlaySound(settings->clipShowWeapons);
}

void ModificationWindowUI::ActiveVisualMode(ChooseMode mode) {
  mode_ = mode;
  setShown(chooseWeaponButton, mode == ChooseMode::selectWeapons);
  setShown(backToChoseWeapon, mode == ChooseMode::selectModificaions);
  setShown(installModButton, mode == ChooseMode::selectModificaions);
}

void ModificationWindowUI::RepaintCurrentWeapon() {
  // Marks go by address, not by kind, so of two separate but equal parts only the one picked is
  // marked.
  mark([this](const Thing& thing) {
    return mode_ == ChooseMode::selectWeapons
               ? &thing == currentItem
               : std::ranges::count(chooseModifications.parts(), &thing, &Ref<Thing>::get) > 0;
  });
  if (chooseWeaponButton) chooseWeaponButton->setInteractive(hasFreePlace(currentItem));
  if (installModButton) installModButton->setInteractive(chooseModifications.canInstall());
  showText(repairItemName, currentItem ? currentItem->nameLocalize() : "");
  RepaintWeaponModelUI();
  RepaintSlotsUI();
  RepaintStatsUI();
}

void ModificationWindowUI::RepaintWeaponModelUI() {
  if (!cameraForVisual && settings->cameraPrefab) {
    cameraForVisual = &instantiate(*settings->cameraPrefab, &InventoryManager::instance->object());
  }
  if (!cameraForVisual) return;
  Object& parentForWeaponModel = *cameraForVisual->children().front();
  clearChildren(parentForWeaponModel);
  if (!currentItem) return;
  WeaponController& model = WeaponController::make(*currentItem, parentForWeaponModel);
  for (const auto& part : chooseModifications.parts()) {
    if (part) model.EnableModificationVisual(part->WeaponModificationType);
  }
  fillStageWith(model);
}

// The weapon records only the kinds of its installed parts, so an item from the database stands in
// for each: the first with that kind and the weapon's own rarity. Null means an empty place, or
// that the database has no such item.
ModificationWindowUI::Thing* ModificationWindowUI::GetInstalledItemInSlot(const Thing& weapon,
                                                                          WeaponModificationSlot slot) {
  const auto& installed = weapon.InstalledWeaponModifications();
  // Optionals are compared here, so a kind for which matchModSlots gives nullopt matches no slot.
  const auto kind = std::ranges::find(installed, std::optional(slot), &Settings::matchModSlots);
  if (kind == installed.end()) return nullptr;
  for (Thing* part : ItemManager::database()->items) {
    if (part && part->WeaponModificationType == *kind && part->rarity == weapon.rarity) return part;
  }
  return nullptr;
}

ModificationWindowUI::Thing* ModificationWindowUI::chosenFor(WeaponModificationSlot slot) const {
  for (const auto& part : chooseModifications.parts()) {
    if (part && Settings::matchModSlots(part->WeaponModificationType) == slot) return part;
  }
  return nullptr;
}

void ModificationWindowUI::RepaintSlotsUI() {
  for (size_t place = 0; place < std::min(slots.size(), std::size(Settings::sequenceSlots)); ++place) {
    UI_ModificationSlot& view = *slots[place];
    const WeaponModificationSlot slot = Settings::sequenceSlots[place];
    setShown(&view, currentItem ? std::ranges::count(currentItem->AvailableWeaponModificationSlots, slot) > 0
                                : place < kPlacesWithoutWeapon);
    const Ref<Thing> chosen = chosenFor(slot);
    // A picked part is shown in place of an installed one until it is taken back; with no weapon
    // the place stays empty.
    view.choosenMod = chosen || !currentItem ? chosen.get() : GetInstalledItemInSlot(*currentItem, slot);
    view.icon->setSprite(view.choosenMod ? view.choosenMod->icon() : settings->weaponModificationSlotDisable.at(place));
    view.icon->setAlpha(view.choosenMod ? 1 : kEmptyPlaceAlpha);
    view.object().find<Image>()->setSprite(chosen            ? "slot_chosen"
                                           : view.choosenMod ? settings->fillContainerIcon
                                                             : settings->emptyContainerIcon);
    view.Repaint();
    // What is installed can't be taken off.
    view.button->tapped.clear();
    // The old handlers are cleared first, or they would pile up with each repaint and take back
    // parts picked earlier. The Ref is captured by value because chosen ends with this pass of the
    // loop.
    if (chosen) view.button->tapped.add(this, [this, chosen] { takeBack(*chosen); });
  }
}

void ModificationWindowUI::RepaintStatsUI() {
  const WeaponStats current = currentItem ? GetStatsOfWeapon(*currentItem) : WeaponStats();
  const WeaponStats change = chooseModifications.change();
  for (size_t row = 0; row < std::size(kRows); ++row) {
    // With 20 now and a change of 2.5 the row reads 20, +2.5 and 22.5. With a change of 0 only the
    // first number stays visible.
    const float now = current.*kRows[row], by = change.*kRows[row];
    showText(baseValues[row], fmt::format("{:.4g}", now));
    showText(changeValues[row], fmt::format("{:+.4g}", by));
    showText(resultValues[row], fmt::format("{:.4g}", now + by));
    if (resultValues[row]) resultValues[row]->setColour(now + by < 0 ? settings->redColor : settings->greenColor);
    setShown(changeValues[row], by != 0);
    setShown(resultValues[row], by != 0);
    setShown(lines[row], by != 0);
  }
}

}  // namespace Corvane::Inventory
