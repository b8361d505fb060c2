#include "game/inventory/windows/box_ui.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/upgrade_dialog.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/slots/item_collection_slot_ui_box.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/ui/popups/exit_game.h"

REGISTER(Framework::Inventory::BoxUI)

namespace Framework::Inventory {

using Corvane::Inventory::kMedicinePocket;
using Corvane::Inventory::PlaceToWear;
using Corvane::Inventory::UpgradeDialog;
using Framework::General::UI::windowOf;

namespace {

bool leavesBox(const SlotDrag& drag) {
  return drag.startsOn<ItemCollectionSlotUIBox>() && !drag.endsOn<ItemCollectionSlotUIBox>();
}

// Of one tier, a revolver with a few shots gone is still worth more than the new sword that was lent to him.
bool isBetterThan(const InventoryItemBase* worn, const EquippableInventoryItem& gear) {
  if (!worn || !gear.rarity || !worn->rarity) return false;
  const auto worth = [](const InventoryItemBase& item) {
    const float strength = statValue(item.stats, KnownStats::statDamage) + statValue(item.stats, KnownStats::statArmor);
    return std::tuple(item.rarity->ID, strength, item.DurabilityPercentage());
  };
  return worth(gear) > worth(*worn);
}

// Benches and locks look only into the bag: what they may ask for must not vanish into a pocket.
bool isUsedFromPocket(const InventoryItemBase& item) {
  using enum ItemNameCategory;
  return !item.isUniqueQuestItem &&
         std::ranges::any_of(std::array{Weapons, Heal, Food, CookedFood}, [&](auto kind) { return item.IsOf(kind); });
}

SkillbarUI* pocketsOfHero() {
  const InventoryPlayer* player = PlayerManager::inventoryPlayer();
  return player ? player->skillbarCollection.get() : nullptr;
}

bool isAmong(const BoxUI::Items& things, const InventoryItemBase* thing) {
  return std::ranges::count(things, thing, &Ref<InventoryItemBase>::get) > 0;
}

// For what finds no room in the bag.
bool putIntoPocket(InventoryItemBase& item) {
  if (!isUsedFromPocket(item)) return false;
  SkillbarUI* pockets = pocketsOfHero();
  if (pockets && item.IsOf(ItemNameCategory::Heal) && pockets->RoomAt(kMedicinePocket, item) >= item.currentStackSize)
    return item.itemCollection->SwapOrMerge(item.index, pockets, kMedicinePocket);
  for (uint32_t pocket = 0; pockets && pocket < SkillbarUI::kPockets; ++pocket) {
    if (pockets->RoomAt(pocket, item) >= item.currentStackSize) return pockets->AddItemAndRemove(&item);
  }
  return false;
}

}  // namespace

void BoxUI::onCreate() {
  Instance = this;
  ItemCollectionBase::onCreate();
  // What a quest gives only once stays with him, but for the boxes at home: all others are renewed with their place.
  _canAddItemToCollectionConditionals.emplace_back([this](const auto& item) {
    const bool comesFromHim = item.itemCollection && item.itemCollection != this;
    return isBuilding || !item.isUniqueQuestItem || !comesFromHim;
  });
  if (!upgradeButton || !windowOf(*this)) return;
  windowOf(*this)->OnShow.add(
      this, [this] { upgradeButton->object().setActive(UpgradeDialog::targetOf(itemID).has_value()); });
}

void BoxUI::Upgrade() {
  if (UpgradeDialog::Instance) UpgradeDialog::Instance->Open(windowOf(*this), uniqueName, itemID);
}

bool BoxUI::AllowsDrag(const SlotDrag& drag) const {
  return drag.suitsMedicinePocket();
}

// What can be worn is put on, and medicine finds its own pocket.
bool BoxUI::CarryOutDrag(const SlotDrag& drag) {
  if (!leavesBox(drag)) return false;
  if (Corvane::Inventory::PutOnByItself(*drag.item)) return true;
  if (!drag.item->IsOf(ItemNameCategory::Heal) || !dynamic_cast<SkillbarUI*>(&drag.to())) return false;
  const uint32_t before = drag.item->currentStackSize;
  InventoryManager::SetCurrentSkillbarItem(drag.item, kMedicinePocket);
  return !drag.item || drag.from().itemAt(drag.start()) != drag.item || drag.item->currentStackSize != before;
}

bool BoxUI::SendTapped(InventoryItemBase& item) {
  if (item.itemCollection == this || CanAddItem(item)) return AddItemAndRemove(&item);
  tellWhyNot(&item);
  return false;
}

void BoxUI::UseChosen(InventoryItemBase& item) {
  if (Corvane::Inventory::TellIfBroken(item)) return;
  auto* equippable = dynamic_cast<EquippableInventoryItem*>(&item);
  const EquippableSlot* place = equippable ? PlaceToWear(*equippable, false) : nullptr;
  if (place && !equippable->extendBySlots) {
    item.itemCollection->SwapOrMerge(item.index, place->characterCollection(), place->index(), true);
  } else if (place || !equippable) {
    item.Use();
  }
}

void BoxUI::TakeAll() {
  const bool wasEmpty =
      isEmpty() && std::ranges::none_of(currenciesGroup.all(), [](const auto& money) { return money.amount > 0; });
  for (const CurrencyDecorator& money : std::vector(currenciesGroup.all())) {
    if (money.amount > 0 && InventoryManager::AddCurrency(money)) SetCurrencyAmount(*money.currency, 0);
  }
  PlayerDeeds::BeganTakingAll();
  if (isHisOwn) {
    const Items fromPockets = thingsFromHisPockets();
    fillHisPockets(fromPockets);
    putOnWhatHeWore(fromPockets);
  }
  for (const auto& item : AllItems()) {
    if (!item || item->itemCollection != this) continue;
    const uint32_t id = item->ID();
    if (Corvane::Inventory::PutOnByItself(*item)) {
      PlayerDeeds::TookAndPutOn(id);
    } else if (!InventoryManager::CanAddItem(*item) && putIntoPocket(*item)) {
      continue;
    } else if (InventoryManager::AddItemAndRemove(item)) {
      const InventoryItemBase* lying = item ? item.get() : InventoryManager::FindItemInventory(id);
      PlayerDeeds::TookIntoBag(id, lying ? lying->index : 0);
    }
  }
  PlayerDeeds::TookAll();
  endHintOfTheCar();
  // Whoever presses again at his own emptied box is done with it.
  if (isEmpty() && (isLoot || wasEmpty)) {
    if (auto* window = windowOf(*this)) window->Hide();
    MenuExit::noteClosedByItself();
  }
}

// For each of his pockets, none where it was empty. Of several stacks of a kind, those from his pockets lie last.
BoxUI::Items BoxUI::thingsFromHisPockets() const {
  Items things(std::min<std::size_t>(hisPockets.size(), SkillbarUI::kPockets));
  const Items items = AllItems();
  for (std::size_t pocket = things.size(); pocket-- > 0;) {
    const auto layThere = [&](const auto& item) { return item->ID() == hisPockets[pocket] && !isAmong(things, item); };
    const auto stack = std::find_if(items.rbegin(), items.rend(), layThere);
    if (stack != items.rend()) things[pocket] = *stack;
  }
  return things;
}

// What he has put into a pocket since then stays there.
void BoxUI::fillHisPockets(const Items& fromPockets) {
  SkillbarUI* pockets = pocketsOfHero();
  for (uint32_t pocket = 0; pockets && pocket < fromPockets.size(); ++pocket) {
    if (fromPockets[pocket] && !pockets->itemAt(pocket)) SwapOrMerge(fromPockets[pocket]->index, pockets, pocket);
  }
}

// What he wore lies behind what he carried, so all others of its kind are spares, and stay that. His backpack has to be
// on his back before all the rest finds room, and since his death he may have made do with less.
void BoxUI::putOnWhatHeWore(const Items& fromPockets) {
  std::vector<const EquippableSlot*> places;
  const Items items = AllItems();
  for (auto item = items.rbegin(); item != items.rend(); ++item) {
    auto* gear = dynamic_cast<EquippableInventoryItem*>(item->get());
    const EquippableSlot* place = gear && !gear->IsBroken() ? PlaceToWear(*gear, false) : nullptr;
    if (!place || isAmong(fromPockets, gear) || std::ranges::count(places, place)) continue;
    places.push_back(place);
    if (Corvane::Inventory::PutOnByItself(*gear) || !isBetterThan(place->item(), *gear)) continue;
    UseChosen(*gear);
    place->characterCollection()->FitInventory();
  }
}

// The first time, arrows point at the button.
void BoxUI::endHintOfTheCar() {
  if (uniqueName != "box_car" || Stored::kTakeAllHintSeen.get()) return;
  Stored::kTakeAllHintSeen.set(true);
  EventManager::TriggerEvent("TakeAllFromCarEvent");
  for (Component* part : object().findAllBelow<Component>(Inactive::Include)) {
    if (part->object().name() == "ArrowTakeAll") part->object().setActive(false);
  }
}

void BoxUI::GiveAll() {
  const auto isGiven = [this](const auto& item) { return item && Accepts(*item); };
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) {
    Items given = bag->AllItems();
    std::erase_if(given, std::not_fn(isGiven));
    for (const auto& item : given) {
      if (item && CanAddItem(*item)) AddItemAndRemove(item);
    }
    fillStacksWith(given);
  }
  PlayerDeeds::GaveAll();
  const bool isAnyLeft = std::ranges::any_of(InventoryManager::GetItemInventory(), isGiven);
  if (!canPutItemsInCollection || (isAnyLeft && FindFirstEmptySlot() < 0)) tellWhyNot(nullptr);
}

void BoxUI::tellWhyNot(const InventoryItemBase* item) const {
  const char* reason = !canPutItemsInCollection  ? "Inventory/BoxOnlyGives_Label"
                       : item && !Accepts(*item) ? "Inventory/StaysWithYou_Label"
                                                 : "Inventory/BoxIsFull_Label";
  TapSounds::refuse();
  InventoryManager::langDatabase().collectionFull.Show({"", "", localisation().textOrTerm(reason)});
}

}  // namespace Framework::Inventory
