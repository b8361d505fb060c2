/*
 * Keeps the bag window's labels in step with the game manager and with the collections that loot
 * goes to. At the start it copies gold and radiation over, wires the buttons and subscribes to the
 * window's show and hide events and to the changes of those collections. After that a change in a
 * collection leads to `showCount`, while `onFrame` keeps the description of the pointed or chosen
 * item up to date. Showing the window refreshes everything and starts listening for damage; hiding
 * it stops that and saves the inventory and the location.
 */
#include "game/inventory/windows/inventory_window.h"

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/scroll_view.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/core/string_extension.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/table/item_uses.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/location_manager.h"
#include "game/ui/hud/status.h"

REGISTER(Corvane::Inventory::ItemCollectionContainer)
REGISTER(Corvane::Inventory::InventoryWindow)

namespace Corvane::Inventory {

using Framework::General::UI::isOpen;
using Framework::General::UI::windowOf;

namespace {

constexpr const char* kRadiationBar = "SliderRadiation";
constexpr const char* kNothingChosen = "Inventory/MoreRoom_Label";
constexpr const char* kColourOfName = "#ffb862";

void showNumber(Label* label, int number) {
  showText(label, std::to_string(number));
}

}  // namespace

bool ItemCollectionContainer::OverrideUseMethod(InventoryItemBase*) {
  return true;
}

void InventoryWindow::onCreate() {
  Instance = this;
}

void InventoryWindow::onStart() {
  if (const GameManager* game = GameManager::Instance) {
    SetGold(game->gold());
    SetRadiation(game->radiation(), false);
    EventManager::TriggerEvent(GameEvents::kLearnableChanged);
  }
  wireButtons();
  // Without a window around this component neither handler is added, so closing would save nothing
  // and the damage warning would never be listened for.
  if (UIWindow* window = windowOf(*this)) {
    window->OnShow.add(this, &InventoryWindow::WindowOnShow);
    window->OnHide.add(this, &InventoryWindow::WindowOnHide);
  }
  followCollections();
}

IStat* InventoryWindow::statOfPlayer(const StatDefinition* definition) const {
  auto* player = definition ? PlayerManager::inventoryPlayer() : nullptr;
  return player ? player->stats().Get(definition) : nullptr;
}

// Sets the currency in the inventory instead of adding to it: the whole present count is taken out
// before the new amount goes in. With 120 held and 75.5 passed, 120 is removed and 75.5 added,
// while the label shows 75, as the cast cuts the fraction off.
void InventoryWindow::SetGold(float amount) {
  showNumber(gold, static_cast<int>(amount));
  for (auto* currency : ItemManager::database()->currencies) {
    // The match is by name, and `currencyGold` is a listed field, so if no currency bears that
    // name only the label changes.
    if (currency->name() != currencyGold) continue;
    InventoryManager::RemoveCurrency({currency, InventoryManager::GetCurrencyCount(currency->ID, false)}, false);
    InventoryManager::AddCurrency({currency, amount});
  }
}

void InventoryWindow::SetRadiation(float radiation, bool fireEvents) {
  statRadiation.set(radiation, fireEvents);
  // The bar is searched for by name, hidden ones included, and then kept. While it isn't found,
  // each call searches again.
  if (!sliderRadiation) {
    const Object* bar = findObject(kRadiationBar, Inactive::Include);
    sliderRadiation = bar ? bar->find<Slider>() : nullptr;
  }
  const IStat* stat = statOfPlayer(statRadiation);
  if (!sliderRadiation || !stat) return;
  // The slider takes a share of the stat's current maximum: 30 out of 100 gives 0.3.
  sliderRadiation->setValue(radiation / stat->currentMaxValue());
  if (auto* text = sliderRadiation->object().findBelow<Label>(Inactive::Include)) {
    // The text on the bar goes by the game manager's radiation and not by the argument, so the new
    // value has to be stored there first for the two to agree.
    text->object().setActive(GameManager::Instance && GameManager::Instance->radiation() > 0);
  }
}

void InventoryWindow::followCollections() {
  // The list is read once, at the start; a collection that joins it later isn't followed. Only
  // additions need a handler of their own, the other changes just alter the count.
  for (Collection* collection : InventoryManager::GetLootToCollections()) {
    collection->OnAddedItem.add(this, &InventoryWindow::OnOnAddItem);
    collection->OnUnstackedItem.add(this, [this](auto...) { showCount(); });
    collection->OnUsedItem.add(this, [this](auto...) { showCount(); });
    collection->OnRemovedItem.add(this, [this](auto...) { showCount(); });
    collection->OnMergedSlots.add(this, [this](auto...) { showCount(); });
    collection->OnSorted.add(this, &InventoryWindow::showCount);
    collection->OnResized.add(this, [this](auto...) { showCount(); });
  }
}

// Some things tell their story when they are found.
void InventoryWindow::OnOnAddItem(const Collection::Items& items, uint32_t, bool) {
  if (isOpen<BoxUI>() && Status::Instance && scenes().active().name() != SceneFiles::kHome) {
    for (const auto& item : items) {
      // The key is made from the item's number: item 412 looks for "Item_Desc2/Item_412". Null
      // entries and items without such a text pass silently.
      const auto story = item ? localisation().find("Item_Desc2/Item_" + std::to_string(item->ID())) : std::nullopt;
      if (story && !story->empty()) Status::Instance->AddQuestMessage(*story);
    }
  }
  showCount();
}

// Shows filled slots over all slots, as in "12/30". The HUD is told even when this window has no
// label for it.
void InventoryWindow::showCount() {
  if (count) {
    count->setText(std::to_string(InventoryManager::GetCountFillSlotsInventory()) + "/" +
                   std::to_string(InventoryManager::GetCountSlotsInventory()));
  }
  if (Status::Instance) Status::Instance->UpdateCountInventory();
}

const InventoryWindow::Item* InventoryWindow::itemOfInterest() const {
  const ItemCollectionSlotUI* pointedAt = ItemCollectionSlotUI::currentlyHoveringSlot;
  // An empty slot under the mouse doesn't count, so the chosen item stays described while the
  // mouse crosses free cells.
  if (pointedAt && pointedAt->item()) return pointedAt->item();
  return ChosenSlot() ? ChosenSlot()->item() : nullptr;
}

void InventoryWindow::onFrame() {
  if (!about || !about->isRunning()) return;
  const Item* item = itemOfInterest();
  if (!item) return about->setText(localisation().textOr(kNothingChosen, ""));
  // Name and description serve as the key. As long as the label starts with them it is left alone;
  // another item breaks the match and has the text built anew.
  const std::string text =
      StringExtension::Bold(StringExtension::Color(item->nameLocalize(), kColourOfName)) + "\n" + item->description();
  // All recipes are searched for its use, which is done once for each thing.
  if (!about->text().starts_with(text)) about->setText(text + "\n" + Corvane::Inventory::lineOfUse(*item));
}

// Changes labels only. Unlike `SetGold` it leaves the currency in the inventory as it is.
void InventoryWindow::ShowMoney() {
  const GameManager* game = GameManager::Instance;
  if (!game) return;
  showNumber(gold, static_cast<int>(game->gold()));
  showNumber(cap, game->Cap());
  showNumber(credit, game->Credit());
  showNumber(arenaCredit, game->ArenaCredit());
  showNumber(arenaCredit2, game->ArenaCredit2());
}

void InventoryWindow::WindowOnShow() {
  EventManager::StartListening(GameEvents::kPlayerDamageTaken, this, &InventoryWindow::PlayerDamageTaken);
  showButtons();
  // The empty text no longer matches in `onFrame`, which makes it look up the use again even for
  // the same item.
  if (about) about->setText("");  // somebody else may want the chosen thing by now
  ShowMoney();
  setShown(goldButton, !Stored::kFlagTutorial.get());
  showCount();
  RebuildScrollAreas();
  // The second pass takes in what has changed in the layout after this call.
  callLater(this, &InventoryWindow::RebuildScrollAreas, 0);
}

void InventoryWindow::RebuildScrollAreas() {
  for (ScrollView* view : object().findAllBelow<ScrollView>(Inactive::Include)) {
    if (!view->content) continue;
    // The content is laid out before the scroll position is set, because that position depends on
    // the content's height.
    layoutNow(view->content->object());
    if (view->vertical) view->setVertical(1);
  }
}

// A bag that is closed is a bag that is saved.
void InventoryWindow::WindowOnHide() {
  // Listening ends before the warning is hidden, so no further hit can bring it back over a closed
  // bag.
  EventManager::StopListening(GameEvents::kPlayerDamageTaken, this, &InventoryWindow::PlayerDamageTaken);
  if (UIWindow* warning = InventoryManager::instance->playerDamageTaken) warning->Hide();
  if (GameManager::Instance) GameManager::Instance->SaveInventory();
  if (LocationManager::Instance) LocationManager::Instance->SaveLocation();
}

void InventoryWindow::PlayerDamageTaken() {
  UIWindow* warning = InventoryManager::instance->playerDamageTaken;
  // The bag's own window isn't checked for null: the subscription is made in `WindowOnShow`, which
  // runs only where there is one. A direct call needs it too.
  if (warning && !warning->isVisible() && windowOf(*this)->isVisible()) warning->Show();
}

}  // namespace Corvane::Inventory
