/*
 * Fills the icons and prices of materials and shows a tip while an icon is held. A press starts a
 * short wait, after which an event carries the item and the place of the icon to whoever shows the
 * tip; release or disabling takes it back. The price lines build on that same icon, so setItem has
 * to run before a hold has anything to show.
 */
#include "game/building/windows/building_resource_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/building/building_events.h"
#include "game/building/model/building_model.h"
#include "game/core/event_manager.h"
#include "game/inventory/items/inventory_item_base.h"

REGISTER(ShowResourceInformController)
REGISTER(BuildingResourceController)
REGISTER(RequiredResourceController)
REGISTER(BuildingResourceTipController)

namespace {

constexpr float kHoldSeconds = 0.25f;

}  // namespace

void ShowResourceInformController::setItem(Item& item) {
  resourceItem = &item;
  itemIcon->setSprite(item.icon());
}

void ShowResourceInformController::onPress(PointerEvent&) {
  markIcon->setActive(true);
  holding_ = start(hold());
}

void ShowResourceInformController::onRelease(PointerEvent&) {
  letGo();
}

Routine ShowResourceInformController::hold() {
  co_await realSeconds(kHoldSeconds);
  if (resourceItem) EventManager::TriggerEvent(UIEvent::SHOW_RESOURCE_INF, resourceItem.get(), object().position());
}

void ShowResourceInformController::letGo() {
  // The mark doubles as the sign that a press is under way, so a release followed by onDisable
  // sends one hide event. Letting go within the wait stops the routine before the tip is asked
  // for.
  if (!markIcon || !markIcon->active()) return;
  holding_.stop();
  markIcon->setActive(false);
  EventManager::TriggerEvent(UIEvent::HIDE_RESOURCE_INF);
}

void BuildingResourceController::FillItemInfo(const Row& requiredItem) {
  setItem(*requiredItem.item);
  const bool isEnough = BuildingModel::IsRequiredInventoryEnough(BuildingModel::Rows{requiredItem}, true);
  countEnoughText->object().setActive(isEnough);
  countNotEnoughText->object().setActive(!isEnough);
  (isEnough ? countEnoughText : countNotEnoughText)->setText(std::to_string(requiredItem.amount));
}

void BuildingResourceController::listIn(Object& container, const std::vector<Row>& rows) {
  // Old lines go first, so filling the same container again does not pile them up. This object is
  // the pattern for the copies and must not lie in the container itself.
  clearChildren(container);
  for (const Row& row : rows) instantiate(*this, &container).FillItemInfo(row);
}

void RequiredResourceController::FillItemInfo(Item& item, int amount, int countItems) {
  setItem(item);
  countText->setText(fmt::format("{}/{}", countItems, amount));
  // Exactly enough counts as enough: 3/3 takes enoughColour, 2/3 takes shortColour.
  countText->setColour(countItems >= amount ? enoughColour : shortColour);
}

void BuildingResourceTipController::ShowResourceItemTip(const InventoryItemBase& resourceItem, Vector3 position) {
  object().setActive(true);
  resourceName->setTerm(resourceItem.nameKeyLocalize());
  resourceDescription->setTerm(resourceItem.descriptionKeyLocalize());
  object().setPosition(position + Vector3{static_cast<float>(offsetX), static_cast<float>(offsetY), 0});

  // The prices of what is improved stand far on the right.
  const Vector2 end = needRectangle(object()).worldArea().high, room = windowSize();
  // The tip has to be in place before its area is measured. If its right edge lies at 2000 in a
  // window 1920 wide, it moves 80 to the left; an edge inside the window gives 0 and moves
  // nothing.
  object().setPosition(object().position() + Vector3{std::min(room.x - end.x, 0.f), std::min(room.y - end.y, 0.f), 0});
}
