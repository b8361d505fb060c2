/*
 * Fills the parts of the journal from a quest: its row in the list, the strip of what it asks for
 * or pays, and the button that completes it for gold. A strip is emptied before each filling, and
 * its cells come from one prefab through addCell(). The skip button works in two steps: offer()
 * stores the quest's id and price, and a later SkipQuest() uses just these, so offer() must have
 * run first.
 */
#include "game/quests/windows/journal_widgets.h"

#include <fmt/format.h>

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/quests/actions/inventory_actions.h"
#include "game/quests/actions/reward_actions.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/quests/player_quests.h"
#include "game/quests/windows/quest_countdown.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/item_long_press.h"
#include "quest_runtime/journal.h"

REGISTER(QuestNameButton)
REGISTER(QuestItemsJournalController)
REGISTER(ButtonSkipQuest)
REGISTER(OpenShopFromQuestJournal)

using Framework::Inventory::InventoryItemBase;
using QuestRuntime::Journal;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

constexpr int kPriceOfFerryErrand = 10;
constexpr float kOpacityOfThePast = 0.6f;

const InventoryItemBase* itemOf(uint32_t id) {
  return Framework::Inventory::ItemManager::database()->item(static_cast<Framework::Inventory::ItemName>(id));
}

std::string numberAboveOne(int number) {
  return number > 1 ? toText(number) : "";
}

// Asks in a fixed order, and the first price above zero wins: the arena, then kPriceOfFerryErrand
// by the start of the id, then the raiders. A controller that doesn't exist counts as no price.
// Zero means that the quest can't be skipped, and offer() then hides the button.
int priceOfSkipping(const std::string& id) {
  const auto& arena = Arena::ArenaQuestGiverController::Instance;
  if (const int price = arena ? arena->GetAmountSkipFor(id) : 0; price > 0) return price;
  if (id.starts_with("JohnnyBoat2WayAdditional")) return kPriceOfFerryErrand;
  const auto& raiders = RaiderEventSystem::RaiderQuestGiverController::Instance;
  return raiders ? raiders->GetAmountSkipFor(id) : 0;
}

}  // namespace

void QuestNameButton::show(const Quest& quest, const std::string& mark, bool isSelected) {
  const bool isActive = quest.state() == QuestState::Active;
  object().setName(quest.id);
  object().find<Image>()->setSprite(isSelected ? "toggle_on" : isActive ? "button" : "toggle");
  title->setText(quest.title.filled(quest));
  title->setAlpha(isActive || isSelected ? 1 : kOpacityOfThePast);

  // A tag that is no number gives -1, and so no item. The icon then falls back to the quest's own,
  // and from there to "Note"; an id that the database doesn't know ends the same way.
  const int about = fromText<int>(quest.tag("itemID")).value_or(-1);
  const InventoryItemBase* item = about >= 0 ? itemOf(static_cast<uint32_t>(about)) : nullptr;
  icon->setSprite(item ? item->icon() : quest.icon.empty() ? "Note" : quest.icon);
  kind->setSprite(isActive ? mark : quest.state() == QuestState::Successful ? "check" : "close");
  // Zero switches the row's timer off and hides it, so a row that showed an active quest before
  // keeps no old countdown.
  timer->StartTimer(isActive && QuestsController::Instance ? QuestsController::Instance->GetTimeLeft(quest.id) : 0);
}

// Gives the cell back so that addItem() can attach the item's id for a long press; cells for gold,
// experience and mail don't get one.
Object& QuestItemsJournalController::addCell(const std::string& icon, const std::string& count) {
  Object& cell = instantiate(*prefab, &object());
  cell.child("Icon")->find<Image>()->setSprite(icon);
  cell.child("Count")->find<Label>()->setText(count);
  return cell;
}

void QuestItemsJournalController::addItem(uint32_t item, const std::string& count) {
  const InventoryItemBase* kind = itemOf(item);
  if (kind) addCell(kind->icon(), count).find<ItemLongPress>()->itemId = static_cast<int>(item);
}

void QuestItemsJournalController::ToDisplayQuestItems(const std::vector<QuestUtilities::JournalItem>& list) {
  clearChildren(object());
  for (const auto& [icon, owned, needed, item] : list) {
    // Owning 2 of 5 gives a reddish "2" before "/5"; 5 of 5 counts as enough and turns green.
    const std::string count =
        fmt::format("<color={}>{}</color>/{}", owned < needed ? "#e8705a" : "#a9cf6a", owned, needed);
    // A negative amount on either side leaves the number out but keeps the cell. The listed icon
    // only decides whether there is a cell: the picture itself comes from the database.
    if (!icon.empty()) addItem(item, owned < 0 || needed < 0 ? "" : count);
  }
}

void QuestItemsJournalController::DisplayQuestItems(const std::vector<QuestDealItemBase>& questItems) {
  std::vector<QuestUtilities::JournalItem> list;
  for (const auto& [item, amount] : questItems) {
    const auto owned = static_cast<int>(QuestUtilities::GetItemCount(item->ID(), false));
    list.push_back({item->icon(), owned, static_cast<int>(amount), item->ID()});
  }
  ToDisplayQuestItems(list);
}

void QuestItemsJournalController::showRewardOf(const Quest& quest) {
  // Cleared before the early return, so that a quest without actions for success leaves the strip
  // empty, not with the last quest's reward.
  clearChildren(object());
  const QuestRuntime::Actions* actions = quest.actions.find(QuestState::Successful);
  if (!actions) return;
  for (const auto& action : *actions) {
    if (const auto* thing = action.as<ItemAction>(); thing && thing->change == Handing::Give) {
      // A single piece stands without a number, three show "3". Gold and experience below show
      // theirs even when it is 1.
      addItem(static_cast<uint32_t>(thing->item), numberAboveOne(thing->amount.in(quest)));
    } else if (const auto* experience = action.as<ExperienceAction>()) {
      addCell("quest_experience", toText(experience->amount.in(quest)));
    } else if (const auto* gold = action.as<CoinsQuestAction>();
               gold && gold->m_operation == CoinsQuestAction::Change::Add) {
      addCell("Coin", toText(gold->m_value.in(quest)));
    } else if (action.as<SendItemsByMailQuestAction>() || action.as<SendLootByMailQuestAction>()) {
      addCell("Gift", "");
    }
  }
}

void ButtonSkipQuest::offer(const Quest& quest) {
  questID = quest.id;
  price = quest.state() == QuestState::Active ? priceOfSkipping(questID) : 0;
  countCoinsText->setText(toText(price));
  object().setActive(price > 0);
}

void ButtonSkipQuest::SkipQuest() {
  Journal* journal = playerJournal();
  // Looked up anew by id: since offer() the quest may have gone or ended, and then no gold is
  // taken.
  const Ref<Quest> quest = journal ? journal->quest(questID) : nullptr;
  if (!quest || quest->state() != QuestState::Active) return;
  GameManager& game = *GameManager::Instance;
  // Gold equal to the price is enough: at a price of 10, 10 pays and 9.5 leads to the store, with
  // the quest left as it was.
  if (game.gold() < static_cast<float>(price)) {
    journal->hideWindow();
    return game.OpenStore("Quests", "coins");
  }
  game.SaveGold(game.gold() - static_cast<float>(price));
  if (GameAnaliticsManager::Instance)
    GameAnaliticsManager::gold_spent.set(GameAnaliticsManager::gold_spent.get() + price);
  quest->setState(QuestState::Successful);
  // The quest is tested again, as the change of state may have removed it. One without a "Success"
  // node is done all the same.
  if (QuestRuntime::Node* last = quest ? quest->node("Success") : nullptr)
    last->setState(QuestRuntime::NodeState::True);
}

void OpenShopFromQuestJournal::OpenStore() {
  GameManager::Instance->OpenStore("", "coins");
  if (Journal* journal = playerJournal()) journal->hideWindow();
}
