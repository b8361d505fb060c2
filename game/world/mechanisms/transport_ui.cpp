/*
 * Runs the window of a vehicle: its baggage, its fuel, its next upgrade and the departure. The
 * vehicle's trigger fills in the public fields, and SetCraftingCategory turns them into grid,
 * picture and title. RepaintLayout draws the gauge and the buttons from the tank, after changes in
 * the collection beside it and after filling or pouring. Departure is the craft button: it saves
 * the vehicle, closes the window and then loads the map.
 */
#include "game/world/mechanisms/transport_ui.h"

#include <algorithm>

#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/dynamic_layout_group.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/world/mechanisms/repair_steps.h"

REGISTER(Corvane::Inventory::TransportUI)

namespace Corvane::Inventory {

namespace {

constexpr float kNeedleWhenEmpty = 49;  // degrees; as far to the other side when it is full
constexpr float kSecondsUntilDeparture = 0.5f;

// 6 slots make two rows of three, 8 two of four and 10 two of five; 3 or 4 fit in a single row of
// four.
int columnsFor(int baggageSize) {
  return baggageSize == 6 ? 3 : baggageSize > 8 ? 5 : 4;
}

}  // namespace

void TransportUI::onCreate() {
  Instance = this;
  CraftingWindowLayoutUI::onCreate();
}

void TransportUI::onStart() {
  // What lies at the tank decides which buttons can be used, so a change there repaints the
  // window.
  changesOf(*storeRewardUIItemsInCollection).add(this, &TransportUI::RepaintLayout);
  fillUpButton->tapped.add(this, &TransportUI::OnFillUpButtonClicked);
  pourOutButton->tapped.add(this, &TransportUI::OnPourOutButtonClicked);
  if (upgradeButton) upgradeButton->tapped.add(this, &TransportUI::OnUpgradeButtonClicked);
}

bool TransportUI::isEndOfRow(int index) const {
  // Counts from 0: with 10 slots the ends are 4 and 9. With 3 slots it is 2, the last slot, though
  // the row has four columns.
  return index == baggageSize - 1 || (index + 1) % columnsFor(baggageSize) == 0;
}

bool TransportUI::belongsAtTheTank(const InventoryItemBase& item) const {
  // Compared by ID, so another item of the same kind counts as well.
  const auto isIt = [&](const ItemCountRow& row) { return row.item && row.item->ID() == item.ID(); };
  return std::ranges::any_of(fuelItems, isIt) || std::ranges::any_of(tareItems, isIt);
}

// A big item must not stand over the end of a row, neither the dragged one nor the one that comes in exchange.
bool TransportUI::AllowsDrag(const SlotDrag& drag) const {
  // The target slot decides here: an item of size 2 dropped on slot 3 of 8 is refused, on slot 2
  // it is allowed.
  if (&drag.to() == mainItemsCollection) return drag.item->layoutSize() < 2 || !isEndOfRow(drag.model.endIndex);
  const bool takesBigOne = &drag.from() == mainItemsCollection && drag.endItem && drag.endItem->layoutSize() >= 2;
  // On the way out of the baggage, what comes in exchange would land where the drag began, so that
  // slot is tested.
  return !takesBigOne || !isEndOfRow(drag.model.startIndex);
}

// Fuel goes to the tank while there is room, and everything else into the baggage.
bool TransportUI::SendTapped(InventoryItemBase& item) {
  if (!LiesInBag(item)) return InventoryManager::AddItemAndRemove(&item);
  const auto& atTheTank = storeRewardUIItemsInCollection;
  // Fuel that finds no room at the tank falls through to the baggage.
  if (belongsAtTheTank(item) && atTheTank->CanAddItem(item)) return atTheTank->AddItemAndRemove(&item);
  return mainItemsCollection && mainItemsCollection->AddItemAndRemove(&item);
}

void TransportUI::SetCraftingCategory(CraftingCategory* category) {
  currentCategory = category;
  const Object& baggage =
      mainItemsCollection->container ? *mainItemsCollection->container : mainItemsCollection->object();
  // The same columns as in isEndOfRow; if the two differed, big items would be refused at the
  // wrong slots.
  if (auto* grid = baggage.find<Framework::Inventory::UI::DynamicLayoutGroup>())
    grid->SetColumnsCount(columnsFor(baggageSize));
  if (vehicleIcon) vehicleIcon->setSprite(icon);
  showTerm(vehicleTitle, "Transport_Popup/" + textOf(transport) + "_Title");
  setShown(upgradeButton, nextUpgrade());
}

void TransportUI::RepaintLayout() {
  const FuelTank gauge = tank();
  // Only one of the two buttons is active at a time, depending on whether the tank holds bottles.
  fillUpButton->object().setActive(!gauge.holdsBottles());
  fillUpButton->setInteractive(gauge.canFillUp());
  pourOutButton->object().setActive(gauge.holdsBottles());
  pourOutButton->setInteractive(gauge.canPourOut());

  // Runs from 49 degrees when empty through 0 when half full to -49 when full; a quarter full
  // gives 24.5.
  const float needle = mix(kNeedleWhenEmpty, -kNeedleWhenEmpty, gauge.level());
  if (gasArrow) gasArrow->setLocalRotation(Rotation::fromEuler({0, 0, needle}));
  if (gasSlider) gasSlider->setPart(gauge.level());
  // Halves go to the even number: 12.5 is shown as 12%.
  showText(gasPercent, std::to_string(halfToEven(gauge.level() * 100)) + "%");
  const bool canGo = gauge.fuel() > 0;
  blueprintCraftButton->setInteractive(canGo);
  showTerm(blueprintCraftButton->object().findBelow<Translation>(),
           canGo ? "Transport_Popup/Go_Button" : "Transport_Popup/NoFuel");
}

void TransportUI::OnFillUpButtonClicked() {
  tank().fillUp();
  RepaintLayout();
}

void TransportUI::OnPourOutButtonClicked() {
  tank().pourOut();
  RepaintLayout();
}

// A boat with 1 stored gets the first trigger, with 2 the second, with 0 or 3 none. The ATV gets
// one only while playerQuest finds its quest.
Object* TransportUI::nextUpgrade() const {
  const int done = transport == Transport::Boat                           ? Stored::kBoatRepaired.get() - 1
                   : transport == Transport::ATV && playerQuest(ATVQuest) ? Stored::kATVUpgrade.get()
                                                                          : -1;
  return done == 0 ? upgradeTrigger1.get() : done == 1 ? upgradeTrigger2.get() : nullptr;
}

// The mechanism stands in for the vehicle until its own window closes.
void TransportUI::OnUpgradeButtonClicked() {
  Object* upgrade = nextUpgrade();
  auto* trigger = upgrade ? upgrade->find<TriggerBase>() : nullptr;
  // Left before anything is hidden, so that without a mechanism the window and the vehicle stay as
  // they are.
  if (!trigger) return;
  window()->Hide();
  transportTrigger->setActive(false);
  // The mechanism has to be active before it is used.
  upgrade->setActive(true);
  trigger->UseFromHere();
}

void TransportUI::OnCraftButtonClicked() {
  GameManager* game = GameManager::Instance;
  // Asks the tank again and doesn't rely on the button's last repaint.
  if (!game || tank().fuel() <= 0) return;
  game->SaveTravelTransport(transport, uniqueName);
  window()->Hide();
  // The GameManager does the waiting and the call holds nothing of this window, which is closed by
  // then.
  game->callLater([game] { game->LoadScene(SceneFiles::kMap); }, kSecondsUntilDeparture);
}

}  // namespace Corvane::Inventory
