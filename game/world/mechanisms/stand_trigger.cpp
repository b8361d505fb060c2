/*
 * Keeps the items of a stand and shows them in the one shared stand window while it is open.
 * Opening fills the window first and listens to it afterwards; a change there copies the slots
 * back, marks the stand as changed for its saver and redraws it. Closing, from the trigger or from
 * the window, goes through OnTriggerUnUsed, which copies a last time before it empties the window.
 * The kinds of stand differ in VisualizeItems: one hangs up models, the other names the pieces
 * that a figure wears.
 */
#include "game/world/mechanisms/stand_trigger.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/looks/model.h"
#include "game/characters/weapon_controller.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/item_shape.h"

REGISTER(ItemWeaponStandConfiguration)
REGISTER(Corvane::Inventory::StandTrigger)
REGISTER(Corvane::Inventory::WeaponStandTrigger)
REGISTER(Corvane::Inventory::ArmorStandTrigger)

const ItemWeaponStandOffset* ItemWeaponStandConfiguration::GetOffset(WeaponSubtype weaponSubType) const {
  // Only an exact match counts; the caller has to deal with null.
  const auto found = std::ranges::find(configOffset, weaponSubType, &ItemWeaponStandOffset::weaponSubType);
  return found == configOffset.end() ? nullptr : &*found;
}

namespace Corvane::Inventory {

using Framework::General::UI::windowOf;

namespace {

constexpr int kPiecesOfArmour = 4;

}  // namespace

void StandTrigger::SetItems(Items items) {
  items_ = std::move(items);
  for (const auto& item : items_) {
    if (item) item->object().setParent(&object(), Keep::Local);
  }
}

std::string StandTrigger::shownName() const {
  if (!standName.empty()) return localisation().textOrTerm(standName);
  const auto* furniture = object().find<ItemShape>();
  return furniture && furniture->item ? furniture->item->nameLocalize() : "";
}

void StandTrigger::OnTriggerUsed(Player*) {
  StandUI* standUI = StandUI::Instance;
  if (!standUI) return logWarning("No Stand window set, yet there's a Stand object in the scene");
  // A second use while the window is open changes nothing. The flag goes up only once a window is
  // found, so a stand without one stays closed.
  if (std::exchange(isOpen_, true)) return;

  // Whatever lies on it is shown.
  items_.resize(std::max(items_.size(), static_cast<size_t>(standSize)));
  // A stand of size 1 that holds three items gets three slots, so none is cut off.
  standUI->Resize(static_cast<uint32_t>(items_.size()), true);
  standUI->SetItems(items_, false);
  standUI->uniqueName = uniqueName_;
  standUI->standName = shownName();
  standUI->standType = standType;

  const auto changed = [this](auto...) { CopyItemsFromStandCollection(); };
  standUI->OnSetItem.add(this, changed);
  standUI->OnMergedSlots.add(this, changed);
  standUI->OnUnstackedItem.add(this, changed);
  auto* window = windowOf(*standUI);
  // Who closes the window leaves the stand.
  window->OnHide.add(this, [this] {
    if (auto* trigger = object().find<TriggerBase>()) trigger->UnUse();
    OnTriggerUnUsed(nullptr);
  });
  window->Show();
}

void StandTrigger::OnTriggerUnUsed(Player*) {
  StandUI* standUI = StandUI::Instance;
  // Lowering the flag first lets the rest run once for each opening, even if both the trigger and
  // the window lead here.
  if (!std::exchange(isOpen_, false) || !standUI) return;
  // Must come before Clear, while the window still has the items. With the flag down already, it
  // also takes their objects back under the stand.
  CopyItemsFromStandCollection();
  // Listeners go before Clear, so that nothing it may raise can copy empty slots over the items
  // just taken.
  standUI->OnSetItem.remove(this);
  standUI->OnMergedSlots.remove(this);
  standUI->OnUnstackedItem.remove(this);
  standUI->Clear(false);
  auto* window = windowOf(*standUI);
  // Taken off before Hide, which would otherwise call back into this closing.
  window->OnHide.remove(this);
  window->Hide();
}

void StandTrigger::CopyItemsFromStandCollection() {
  const StandUI& standUI = *StandUI::Instance;
  for (uint32_t slot = 0; slot < items_.size(); ++slot) items_[slot] = standUI.itemAt(slot);
  // While the window is open only the references are copied; the objects are moved under the stand
  // when it closes.
  if (!isOpen_) SetItems(items_);
  if (auto* saver = object().find<ObjectSaverLoader>()) saver->objectWasChanged = true;
  VisualizeItems();
}

WeaponSubtype WeaponStandTrigger::GetCurrentWeaponSubtype(const InventoryItemBase& item) {
  // The first installed modification that switches the type and names a new one decides; later
  // ones are not looked at. With none, the item's own subtype holds.
  for (const WeaponModification installed : item.InstalledWeaponModifications()) {
    const auto effect = std::ranges::find(item.WeaponModifications, installed,
                                          &Framework::Inventory::WeaponModificationSettings::WeaponMod);
    if (effect == item.WeaponModifications.end()) continue;
    if (effect->SwitchWeaponType && !effect->NewWeaponType.empty()) return effect->NewWeaponSubtype;
  }
  return item.WeaponSubtype;
}

void WeaponStandTrigger::VisualizeItems() {
  for (size_t slot = 0; slot < Positions.size(); ++slot) {
    clearChildren(*Positions[slot]);
    // Positions beyond the items stay empty, and items beyond the positions get no model.
    const InventoryItemBase* weapon = slot < items().size() ? items()[slot].get() : nullptr;
    if (!weapon) continue;
    Object& model = instantiate(ItemShape::of(*weapon), Positions[slot]);
    if (auto* parts = model.find<IWeapon>()) parts->EnableModificationVisuals(weapon->InstalledWeaponModifications());
    // The model has been made beneath its position, so the search upwards can reach a
    // configuration on the rack too.
    const auto* hanging = model.findAbove<ItemWeaponStandConfiguration>();
    const ItemWeaponStandOffset* offset = hanging ? hanging->GetOffset(GetCurrentWeaponSubtype(*weapon)) : nullptr;
    // Without an offset for this subtype the weapon hangs exactly at its position, unturned.
    model.setLocalPosition(offset ? offset->positionOffset : Vector3());
    model.setLocalRotation(Rotation::fromEuler(offset ? offset->rotationOffset : Vector3()));
  }
}

ArmorStandTrigger::ArmorStandTrigger() {
  standType = StandType::Armor;
  standSize = kPiecesOfArmour;
}

void ArmorStandTrigger::VisualizeItems() {
  Object* dummy = object().child("Dummy");
  auto* figure = dummy ? dummy->find<Model>() : nullptr;
  if (!figure) return;
  // Emptied first, so that a piece taken off disappears. The key comes from the slot: slot 2 fills
  // "Piece2", and an empty slot leaves its key out.
  figure->worn.clear();
  for (size_t slot = 0; slot < items().size(); ++slot) {
    const InventoryItemBase* piece = items()[slot];
    if (piece) figure->worn["Piece" + std::to_string(slot)] = textOf(static_cast<ItemName>(piece->ID()));
  }
}

}  // namespace Corvane::Inventory
