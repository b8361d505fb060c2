/*
 * Draws items in cells and sends reward icons flying across the screen. The fillers of Item all
 * end in show, which stores the id and the weapon's parts and then repaints every widget from
 * them. A flying icon is made by fly, set going by StartEffect, moved in onFrame, and destroys
 * itself.
 */
#include "game/store/item_cell.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/slots/weapon_marks.h"
#include "game/store/catalogue/pack_data.h"

REGISTER(Item)
REGISTER(MoveScaleEffect)

namespace {

constexpr float kArrived = 5;

}  // namespace

InventoryItemBase* Item::item() const {
  return ItemManager::database()->item(int64_t{itemID_});
}

// Copies are added to what the container already holds; a caller that fills it again has to clear
// it first.
void Item::SetDatasContainer(Object& container, std::span<const StoreItem> storeItems) {
  container.setActive(true);
  for (const StoreItem& line : storeItems) instantiate(*this, &container).SetItemFromStoreItem(line);
}

void Item::SetItemFromStoreItem(const StoreItem& storeItem) {
  show(static_cast<int>(storeItem.item), storeItem.number, storeItem.weaponMods);
}

void Item::show(int id, int number, std::vector<WeaponModification> parts) {
  itemID_ = id;
  weaponMods = std::move(parts);
  const auto* shown = item();
  // The cell may have shown something else before, so an unknown item must also wipe the old icon,
  // number and star.
  itemIcon->setSprite(shown ? shown->icon() : "nothing");
  showText(itemNumber, shown && number > 1 ? toText(number) : "");
  if (shown) showTerm(itemName, shown->nameKeyLocalize());
  setShown(star, shown && shown->rarity && shown->rarity->ID == Corvane::Inventory::kBestRarity);
  RepaintModifications();
}

void Item::RepaintModifications() {
  // Old marks go before the early return below, or they would stay when the cell changes to an
  // item without slots.
  if (modificationsParent) clearChildren(*modificationsParent);
  if (!item() || item()->AvailableWeaponModificationSlots.empty()) return;
  if (!modificationsParent)
    modificationsParent =
        &instantiate(*loadTemplate(Framework::Inventory::kWeaponMarksTemplate), itemIcon->object().parent());
  Framework::Inventory::addWeaponMarks(*modificationsParent, weaponMarks(*item(), weaponMods));
}

void MoveScaleEffect::fly(const Image& icon, const Object& to) {
  fly(icon.sprite(), icon.object().position(), to);
}

void MoveScaleEffect::fly(std::string_view sprite, Vector3 from, const Object& to) {
  Canvas& canvas = *Canvas::around(to);
  MoveScaleEffect& flying = instantiate(*loadAsset<MoveScaleEffect>("UI/Store/FlyingReward"), &canvas.object());
  flying.object().find<Image>()->setSprite(sprite);
  flying.object().setPosition(from);
  // The speed is scaled with the canvas, so 1000 becomes 1500 at a scale of 1.5 and the flight
  // looks equally fast on each screen.
  flying.StartEffect(to.position(), flying.speed_move * canvas.scale());
}

// The goal is a position taken once; the icon does not follow a target that moves later.
void MoveScaleEffect::StartEffect(Vector3 _stopPos, float _speed_move) {
  stopPos = _stopPos;
  speed_move = _speed_move;
  move = true;
}

void MoveScaleEffect::onFrame() {
  if (!move) return;
  object().setLocalScale(moveTowards(object().localScale(), stopScale, speed_scale * time().realDelta()));
  object().setPosition(moveTowards(object().position(), stopPos, speed_move * time().realDelta()));
  // The distance alone decides the arrival, whether or not the scaling has finished.
  if (distance(object().position(), stopPos) >= kArrived) return;
  move = false;
  InPlace();
  destroy(&object());
}

// An icon that is hidden on its way is removed without moving on to its arrival.
void MoveScaleEffect::onDisable() {
  destroy(&object());
}
