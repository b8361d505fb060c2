/*
 * Gives the survivor items, money, stats and experience for a quest, or takes them from him.
 * Running an action first works out its amount, stops if that is zero or less, and then calls the
 * give or take of its kind. Items have more steps, because a repeating node hands out only what is
 * left of a supply, and what has no room goes to the mail box. Names of currencies and stats are
 * checked in prepare, before anything is given.
 */
#include "game/quests/actions/inventory_actions.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/log.h"
#include "game/characters/hero/experience_levels.h"
#include "game/core/game_manager.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/items/inventory_item_utility.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/quests/actions/reward_actions.h"
#include "game/quests/belongings.h"
#include "game/quests/story/supplies.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/quest.h"

REGISTER(HandingAction)
REGISTER(ItemAction)
REGISTER(CurrencyAction)
REGISTER(StatAction)
REGISTER(ExperienceAction)

using Framework::Inventory::CurrencyDecorator;
using Framework::Inventory::CurrencyDefinition;
using Framework::Inventory::InventoryItemUtility;

namespace {

// The least amount of experience is rounded down to a multiple of this.
constexpr int kStepOfExperience = 50;
constexpr const char* kNothingLacks = "Story/Supplies_Enough";

// A pack must not wait in the mail for the room that it would make. True when he wears it now; the one that he wore
// lies in it.
bool shoulder(InventoryItemBase& kind) {
  using Framework::Inventory::BagInventoryItem;
  auto* pack = dynamic_cast<BagInventoryItem*>(&kind);
  auto* worn = dynamic_cast<BagInventoryItem*>(InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag, 0));
  // Only a larger pack is put on. One of the same size as the worn one is handed over like any
  // other item.
  if (!pack || (worn && worn->extendBySlots >= pack->extendBySlots)) return false;
  auto* character = pack->GetBestEquipToCollection();
  if (!character) return false;

  // The order matters: the worn pack leaves its place before the new one takes it, and goes into
  // the bag only after FitInventory has fitted that to the new pack.
  if (worn) character->RemoveItem(worn);
  pack->Equip(*pack->GetBestEquipSlot(*character));
  character->FitInventory();
  if (worn) InventoryManager::AddItem(worn);
  InventoryManager::langDatabase().itemPutOn.Show({pack->nameLocalize(), pack->description()});
  return true;
}

// What a node gives together with it as often as he comes for it; none where it comes once.
const QuestRuntime::Actions* givenAgainAndAgainWith(const ItemAction& gift, const QuestRuntime::Quest& quest) {
  for (const QuestRuntime::Node& node : quest.nodes) {
    // Only the actions for the True state of a repeating node count, and the gift is found by its
    // address, so an equal copy wouldn't match.
    const auto* gifts = node.repeat ? node.actions.find(QuestRuntime::NodeState::True) : nullptr;
    if (gifts && std::ranges::any_of(*gifts, [&](const auto& other) { return other.get() == &gift; })) return gifts;
  }
  return nullptr;
}

// Said by the first of them, before any has come.
bool isToSayThatNothingLacks(const ItemAction& gift, const QuestRuntime::Actions& gifts,
                             const QuestRuntime::Quest& quest) {
  for (const auto& other : gifts) {
    const auto* thing = other.as<ItemAction>();
    if (thing && thing->amountIn(quest) > 0) return false;
  }
  const auto first = std::ranges::find_if(gifts, [](const auto& other) { return !!other.template as<ItemAction>(); });
  // There is always a first one, since the caller passes a list that holds the gift itself.
  return first->get() == &gift;
}

bool hasRoomFor(ItemName item, int number) {
  return InventoryManager::CanAddItem({ItemManager::database()->item(item), static_cast<uint32_t>(number)});
}

}  // namespace

void HandingAction::run(QuestRuntime::Quest& quest) {
  const int number = amountIn(quest);
  if (number <= 0) return;
  // `Complete` gives, too: by now the amount should be only what he lacks, which
  // ItemAction::amountIn sees to for items.
  change == Handing::Take ? take(number) : give(number);
}

void ItemAction::run(QuestRuntime::Quest& quest) {
  const auto* gifts = change == Handing::Take ? nullptr : givenAgainAndAgainWith(*this, quest);
  // Whatever is taken, or given by a node that doesn't repeat, needs none of the care below.
  if (!gifts) return HandingAction::run(quest);
  const int number = amountIn(quest);
  if (number <= 0) {
    if (isToSayThatNothingLacks(*this, *gifts, quest)) tellPlayer(kNothingLacks);
    return;
  }
  // Asked before handing over, because that fills the bag and would change the answer.
  const bool fits = hasRoomFor(item, number);
  // If some of it already waits in the mail he is only warned, so coming back again and again
  // can't pile up more there.
  if (!fits && countInMail(item) > 0) return warnThatBagIsFull();
  HandingAction::run(quest);
  // What went by mail is not counted as supplied.
  if (fits) countAsSupplied(quest, item);
}

int ItemAction::amountIn(const QuestRuntime::Quest& quest) const {
  const int whole = HandingAction::amountIn(quest);
  // With 5 to complete and 3 owned this is 2. With 7 owned it is -2, and then run gives nothing.
  if (change == Handing::Complete) return whole - static_cast<int>(countOwned(item));
  const bool comesAgain = change == Handing::Give && givenAgainAndAgainWith(*this, quest);
  return comesAgain ? static_cast<int>(suppliesLeft(quest, item, whole)) : whole;
}

void ItemAction::give(int number) {
  const InventoryManager::Rows rows = {{ItemManager::database()->item(item), static_cast<uint32_t>(number)}};
  // The bag of the dead is not saved.
  const bool isAlive = !GameManager::DoRestartHeroAfterDeath();
  // Tried before asking for room, since a pack that is put on needs none in the bag.
  if (isAlive && number == 1 && shoulder(*ItemManager::database()->item(item))) return;
  if (isAlive && InventoryManager::CanAddItems(rows)) {
    InventoryManager::AddItems(InventoryItemUtility::RowsToItems(rows, true));
    // Like all that he makes or finds: whoever has bare hands doesn't look for the axe in his bag.
    InventoryItemBase* given = number == 1 ? InventoryManager::FindItemInventory(item) : nullptr;
    if (given) Corvane::Inventory::PutOnByItself(*given);
  } else if (Store::Instance && Store::Instance->mailBoxData) {
    Store::Instance->mailBoxData->NewMailItem(static_cast<int>(item), number, true, {});
    SendItemsByMailQuestAction::lastLoot.push_back(
        {static_cast<uint32_t>(item), static_cast<uint32_t>(number), {}, true});
  } else {
    // In this case nothing is handed over, and the log is the only trace of it.
    logError("there is no room for {} {}, and no mail box", number, textOf(item));
  }
}

// What a quest has lent him it finds in his boxes, too.
void ItemAction::take(int number) {
  // Counted before anything is taken, or the difference would be wrong. With 5 to take and 3 on
  // him, 2 are left to fetch from home, but only for a unique quest item. If he carries enough it
  // is zero or less, and the boxes aren't touched.
  const int64_t inBoxes = number - countOnHim(item);
  takeFromHim(item, static_cast<uint32_t>(number));
  if (inBoxes > 0 && ItemManager::database()->item(item)->isUniqueQuestItem)
    takeFromHome(item, static_cast<uint32_t>(inBoxes));
}

// The name has to match exactly; null means that there is no such currency.
CurrencyDefinition* findCurrency(std::string_view name) {
  const auto& all = ItemManager::database()->currencies;
  const auto found = std::find_if(all.begin(), all.end(), [&](const auto* known) { return known->singleName == name; });
  return found == all.end() ? nullptr : *found;
}

void CurrencyAction::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) {
  // Neither give nor take checks the currency again, so a wrong name has to be reported here.
  if (!findCurrency(currency)) fault(fmt::format("there is no currency \"{}\"", currency));
}

void CurrencyAction::give(int number) {
  InventoryManager::AddCurrency({findCurrency(currency), static_cast<float>(number)});
}

void CurrencyAction::take(int number) {
  InventoryManager::RemoveCurrency({findCurrency(currency), static_cast<float>(number)}, false);
}

void StatAction::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) {
  if (!ItemManager::database()->stat(stat)) fault(fmt::format("there is no stat \"{}\"", stat));
}

void StatAction::give(int number) {
  auto* player = PlayerManager::inventoryPlayer();
  // Without a player, or where he lacks the stat, a warning is all that happens. Taking comes here
  // as well, with a negative number.
  auto* value = player ? player->stats().Get(ItemManager::database()->stat(stat)) : nullptr;
  if (!value) return logWarning("nobody has the stat {} to change", stat);
  value->ChangeCurrentValueRaw(static_cast<float>(number), true);
}

int ExperienceAction::amountIn(const QuestRuntime::Quest& quest) const {
  const int whole = HandingAction::amountIn(quest);
  const GameManager* game = GameManager::Instance;
  // Only what is given is raised to the least amount; an amount to take, or one of zero or less,
  // stays as it is.
  if (change == Handing::Take || whole <= 0 || !game) return whole;
  const float least = leastOfLevel * ExperienceLevels::need(game->LVL());
  // If a level needs 4700 and leastOfLevel is 0.05, the least is 235, rounded down to 200. A
  // reward of 120 then becomes 200, while one of 300 stays.
  return std::max(whole, static_cast<int>(least / kStepOfExperience) * kStepOfExperience);
}

void ExperienceAction::give(int number) {
  if (!GameManager::Instance) return logWarning("there is nobody to give {} experience to", number);
  GameManager::Instance->AddExperience(number);
}
