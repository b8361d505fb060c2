/*
 * Paints the item of a slot and lets a toggle choose it. Repaint derives everything from item():
 * modifications, the filled or empty look, the weapon size, the cooldown and the buttons. The same
 * slot shows other items later, so whatever showItem switches on, showEmpty has to switch off or
 * replace. The static Show methods take their widgets as arguments, so that other kinds of slot
 * can use them too.
 */
#include "game/inventory/slots/item_collection_slot.h"

#include <algorithm>
#include <cmath>

#include "engine/core/scene.h"
#include "engine/widgets/drawing/theme.h"
#include "game/core/if_present.h"
#include "game/core/utility.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/inventory/windows/inventory_window.h"

REGISTER(Corvane::Inventory::ItemCollectionSlot)

namespace Corvane::Inventory {

namespace {

constexpr float kWeaponSlotHeight = 140, kBigWeaponSlotHeight = 280;
constexpr Vector2 kWeaponIcon{100, 95}, kBigWeaponIcon{245, 100};
constexpr float kBigItemScale = 1.5f;
constexpr float kUpright = 90;  // degrees

}  // namespace

void ItemCollectionSlot::onStart() {
  ItemCollectionSlotUI::onStart();
  if (!toggle) toggle = object().find<Toggle>();
  Object* bag = toggle ? findObject("Inventory", Inactive::Include) : nullptr;
  if (!bag) return;
  // Without an object named Inventory in the scene the toggle stays unconnected, and a tap on it
  // calls no Click.
  toggle->changed.add(this, [this](bool) { Click(); });
  if (auto* group = bag->find<ToggleGroup>()) toggle->setGroup(group);
}

// A choice ends with its window, or the next tap would use something up.
void ItemCollectionSlot::onDisable() {
  ItemCollectionSlotUI::onDisable();
  if (!toggle || !toggle->isOn()) return;
  if (ToggleGroup* group = toggle->group()) group->switchAllOff(false);
  // Silently, as changed leads to Click, and closing a window is no tap.
  toggle->setOnSilently(false);
}

void ItemCollectionSlot::Repaint() {
  RepaintModifications();
  item() ? showItem() : showEmpty();
  if (HoldsWeaponsUpright()) fitToWeapon();
  RepaintCooldown();
  // The buttons are for what lies there now.
  if (toggle && toggle->isOn() && InventoryWindow::Instance) showButtons(true);
  // Comes last, so that listeners find the slot fully painted.
  RepaintAction();
}

void ItemCollectionSlot::showItem() {
  showAmount();
  SetActive(amountBg, item()->currentStackSize != 1);
  showText(itemName, item()->nameLocalize());
  SetActive(itemName, true);
  SetActive(icon2, false);
  SetActive(amountText2, false);
  if (icon) {
    icon->setSprite(item()->icon());
    icon->object().setLocalScale(kOne * (item()->layoutSize() >= 2 ? kBigItemScale : 1));
  }
  SetActive(icon, true);
  ShowRarity(item(), tierImg, tierText, tierIcon);
  SetActive(questIcon, item()->isUniqueQuestItem);
  if (auto* plate = object().find<Image>(); plate && !spriteBg2.empty()) plate->setSprite(spriteBg2);
  ShowStrength(item(), sliderStrength, hideSliderWhenFull);
  ShowRepairs(item(), sliderRepair, hideSliderWhenFull);
  SetActive(brokenObject, item()->DurabilityPercentage() <= 0);
}

void ItemCollectionSlot::showEmpty() {
  showAmount();
  SetActive(amountBg, false);
  SetActive(itemName, false);
  showSecondPicture();
  if (auto* plate = object().find<Image>(); plate && !spriteBg1.empty()) plate->setSprite(spriteBg1);
  // The second picture goes first: while icon2 has a sprite, the start icon stays hidden.
  const bool pictured = icon2 && !icon2->sprite().empty();
  const bool shown = !disableIconWhenEmpty && !startIconSprite.empty() && !pictured;
  if (icon && shown) icon->setSprite(startIconSprite);
  SetActive(icon, shown);
  ShowRarity(nullptr, tierImg, tierText, tierIcon);
  SetActive(questIcon, false);
  SetActive(sliderStrength, false);
  SetActive(sliderRepair, false);
  SetActive(brokenObject, false);
}

void ItemCollectionSlot::showSecondPicture() {
  SetActive(icon2, icon2 && !icon2->sprite().empty());
  SetActive(amountText2, true);
}

// Rarity 0 stands for none and hides the plate. Rarity 4 with a tierText shows the plate and the
// numeral IV; kBestRarity with a tierIcon shows plate and icon but no numeral. A null item is
// allowed and hides all three.
void ItemCollectionSlot::ShowRarity(const Item* item, Image* tierImg, Label* tierText, Image* tierIcon) {
  const uint32_t rarity = item && item->rarity ? item->rarity->ID : 0;
  const bool isBest = rarity == kBestRarity;
  if (tierImg && rarity) tierImg->setColour(item->rarity->color);
  SetActive(tierImg, rarity != 0 && (tierText || isBest));
  showText(tierText, Corvane::Utility::ToRoman(static_cast<int>(rarity)));
  SetActive(tierText, item && !(isBest && tierIcon));
  SetActive(tierIcon, isBest);
}

// How much is left of it.
void ItemCollectionSlot::ShowStrength(const Item* item, Slider* bar, bool hideWhenFull) {
  if (!bar) return;
  float most = 0;
  const auto* durability = InventoryWindow::Instance ? InventoryWindow::Instance->statDurability.get() : nullptr;
  // Only the first matching stat counts. A value of 99.6 with 20 additional durability makes most
  // 120. durability() counts wear, so at 50 the bar stands at 70; more wear than most gives 0, not
  // less.
  for (const auto& stat : item->stats) {
    if (!stat.isOf(durability)) continue;
    most = std::nearbyint(stat.floatValue()) + static_cast<float>(item->AdditionalDurability());
    break;
  }
  const float left = std::max(most - static_cast<float>(item->durability()), 0.0f);
  bar->setRange(0, most);
  bar->setValue(left);
  if (auto* shown = bar->filled ? bar->filled->object().find<Image>() : nullptr) {
    shown->setColour(lerp(theme().colour("bad"), theme().colour("good"), bar->part()));
  }
  SetActive(bar, most != 0 || !hideWhenFull);
}

// How often it was repaired.
void ItemCollectionSlot::ShowRepairs(const Item* item, Slider* bar, bool hideWhenFull) {
  // A slot without this bar is passed over. With a bar the item must not be null, which is why
  // showEmpty hides the bars itself.
  if (!bar) return;
  bar->setRange(0, static_cast<float>(item->maxRepair));
  bar->setValue(static_cast<float>(item->repair));
  // 2 repairs out of 5 show the bar; 5 out of 5 hide it, as do 0 out of 0, unless hideWhenFull is
  // off.
  SetActive(bar, bar->value() != bar->most() || !hideWhenFull);
}

bool ItemCollectionSlot::HoldsWeaponsUpright() const {
  const auto* place = object().find<EquippableSlot>();
  // A place that takes weapons is upright by itself. Other slots follow the windows open beside
  // the bag, but those of the bag keep their size.
  if (place && !place->equipmentTypes.empty() && place->IsFor(EquipmentName::Weapon)) return true;
  return itemCollection() && itemCollection()->collectionName != kBagCollection &&
         std::ranges::any_of(WindowBesideBag::AllOpen(), &WindowBesideBag::HoldsWeaponsUpright);
}

// As high as the weapon needs it, which stands upright.
void ItemCollectionSlot::fitToWeapon() {
  if (!icon) return;
  const bool isBig = item() && item()->layoutSize() == 2;
  needRectangle(object()).setHeight(isBig ? kBigWeaponSlotHeight : kWeaponSlotHeight);
  icon->rectangle().setAnchor({0.5f, 0.5f});
  icon->rectangle().setOffset({});
  // The size is that of the lying icon: 245 by 100 turned by 90 degrees stands 100 wide and 245
  // high, before the scale that showItem set.
  icon->rectangle().setSize(isBig ? kBigWeaponIcon : kWeaponIcon);
  icon->object().setLocalRotation(isBig ? Rotation::about({0, 0, 1}, kUpright) : Rotation());
}

// Only a chosen slot counts down. Food and medicine can't be taken twice within a second.
void ItemCollectionSlot::RepaintCooldown() {
  if (!toggle || !toggle->isOn()) return cooldownVisualizer.HideAll();
  const Item* shown = item();
  const bool isConsumed =
      shown && (shown->IsOf(ItemNameCategory::Food) || shown->IsOf(ItemNameCategory::CollectiveFood) ||
                shown->IsOf(ItemNameCategory::CookedFood) || shown->IsOf(ItemNameCategory::Heal));
  if (!isConsumed) return ItemCollectionSlotUI::RepaintCooldown();
  if (!shown->isInCooldown2()) return cooldownVisualizer.HideAll();
  // Drawn as a part of one: a factor of 0.25 leaves 0.75.
  cooldownVisualizer.Repaint(1 - shown->cooldownFactor2(), 1);
}

}  // namespace Corvane::Inventory
