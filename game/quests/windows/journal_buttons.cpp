/*
 * Drives three buttons of the quest journal: an entry in its list, the skipping of a quest for
 * gold, and the way to the store. For a skip, offer() stores the quest's id and price, and
 * SkipQuest() later charges that stored price, so offer() has to run first. A paid skip marks the
 * quest successful and then refreshes the journal and its gold.
 */
#include "game/quests/windows/journal_buttons.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/events/arena/arena_quest_giver.h"
#include "game/events/raider_event/raider_quest_giver_controller.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/npcs/purse.h"
#include "game/quests/controller/timed_events.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/quests/tracker/active_quests_counter.h"
#include "game/quests/windows/quest_countdown.h"
#include "game/quests/windows/quest_journal_window.h"
#include "quest_runtime/journal.h"

REGISTER(QuestNameButton)
REGISTER(ButtonSkipQuest)
REGISTER(OpenShopFromQuestJournal)

using QuestRuntime::Journal;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

constexpr int kPriceOfFerryErrand = 10;
constexpr float kOpacityOfThePast = 0.6f;

// An errand for some item shows that item.
std::string iconOf(const Quest& quest) {
  // A tag that is absent or no number becomes -1; when no item is found for the id, the quest's
  // own icon is used, or "Note" if it has none.
  const auto* item = ItemManager::database()->item(fromText<int64_t>(quest.tag("itemID")).value_or(-1));
  if (item) return item->icon();
  return quest.icon.empty() ? "Note" : quest.icon;
}

// The first source with a price wins: the arena, then the id's prefix, then the raiders if their
// controller exists. Zero means that the quest cannot be skipped, and offer() hides the button.
int priceOfSkipping(const std::string& id) {
  if (const int price = Arena::ArenaQuestGiverController::GetAmountSkipFor(id); price > 0) return price;
  if (id.starts_with("JohnnyBoat2WayAdditional")) return kPriceOfFerryErrand;
  const auto& raiders = RaiderEventSystem::RaiderQuestGiverController::Instance;
  return raiders ? raiders->GetAmountSkipFor(id) : 0;
}

}  // namespace

void QuestNameButton::show(const Quest& quest, const std::string& mark, bool isSelected) {
  const bool isActive = quest.state() == QuestState::Active;
  object().setName(quest.id);
  // Selection outranks state, so a finished quest that is selected still gets "toggle_on".
  object().find<Image>()->setSprite(isSelected ? "toggle_on" : isActive ? "button" : "toggle");
  title->setText(quest.title.filled(quest));
  title->setAlpha(isActive || isSelected ? 1 : kOpacityOfThePast);
  icon->setSprite(iconOf(quest));
  // Past quests lose the mark of their kind: success shows "check", any other end or state shows
  // "close".
  kind->setSprite(isActive ? mark : quest.state() == QuestState::Successful ? "check" : "close");
  timer->StartTimer(isActive ? timeLeftOf(quest) : 0);
}

void ButtonSkipQuest::onCreate() {
  journalUI = object().findAbove<QuestJournalWindow>();
}

void ButtonSkipQuest::offer(const Quest& quest) {
  questID = quest.id;
  price = quest.state() == QuestState::Active ? priceOfSkipping(questID) : 0;
  countCoinsText->setText(toText(price));
  object().setActive(price > 0);
}

void ButtonSkipQuest::SkipQuest() {
  const Ref<Quest> quest = playerQuest(questID);
  // Looked up anew by id, since the quest may have ended or left the journal after offer().
  if (!quest || quest->state() != QuestState::Active) return;
  GameManager& game = *GameManager::Instance;
  // Payment comes before any change to the quest; if it fails, the quest stays active and the
  // store opens instead.
  if (!Corvane::Inventory::Purse::spendGold(price)) {
    journalUI->hide();  // the store would lie below it
    return game.OpenStore("Quests", "coins");
  }

  // Its last actions may take it out of the journal.
  quest->setState(QuestState::Successful);
  // The reference is tested again because setState() may have removed the quest.
  if (QuestRuntime::Node* last = quest ? quest->node("Success") : nullptr)
    last->setState(QuestRuntime::NodeState::True);
  journalUI->coinsText->RefreshGold();
  journalUI->refresh();
}

void OpenShopFromQuestJournal::OpenStore() {
  GameManager::Instance->OpenStore("", "coins");
  if (Journal* journal = playerJournal()) journal->hideWindow();
}
