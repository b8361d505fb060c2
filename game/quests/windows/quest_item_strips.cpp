/*
 * Fills rows of cells, each with an icon and a small text, for what a quest needs and for what it
 * gives. The filling methods first clear their container and then make one copy of the prefab per
 * entry, so they can be called again with new data. Needed things come with their counts, or are
 * counted here from the inventory. Rewards are collected from the quest's actions for success and
 * merged by icon before a cell is made. Both ways end in fill(), which sets icon, count and long
 * press.
 */
#include "game/quests/windows/quest_item_strips.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/plain_widgets.h"
#include "game/core/string_extension.h"
#include "game/inventory/items/item_database.h"
#include "game/quests/actions/inventory_actions.h"
#include "game/quests/actions/reward_actions.h"
#include "game/quests/story/story_reward.h"
#include "game/store/item_long_press.h"
#include "quest_runtime/quest.h"

REGISTER(QuestItemsJournalController)
REGISTER(QuestRewardStrip)

using QuestRuntime::Quest;

namespace {

constexpr float kHeightOfOrder = 200;
constexpr Vector2 kCellOfOrder{150, 150}, kSpacingOfOrder{30, 0};
// Given to cells that stand for no item in the database, such as experience or coins.
constexpr int kNoItem = -1;

// An empty count is hidden. A long press tells what the item is.
void fill(Object& cell, const std::string& icon, const std::string& count, int item = kNoItem) {
  cell.child("Icon")->find<Image>()->setSprite(icon);
  // Inactive labels are searched too, so that a count whose object is switched off is still found.
  Label& label = *cell.findBelow<Label>(Inactive::Include);
  label.setText(count);
  label.object().setActive(!count.empty());
  // Set even for kNoItem, so that no id from the prefab stays behind. Cells without a long press
  // are left as they are.
  if (auto* details = cell.find<ItemLongPress>()) details->itemId = item;
}

std::string ownedOfNeeded(int owned, int needed) {
  // A negative number on either side means that there is nothing to count, and fill() then hides
  // the label. Otherwise 3 of 5 gives "3/5" with the 3 in the first colour, and 5 of 5 takes the
  // second. The needed number is left uncoloured.
  if (owned < 0 || needed < 0) return "";
  return StringExtension::Color(toText(owned), owned < needed ? "#e8705a" : "#a9cf6a") + "/" + toText(needed);
}

struct Gift {
  std::string icon;
  int amount;
  int item;
};

// The story's own reward and that of the quest may hold the same kind.
void addGiftsOf(const QuestRuntime::Action& action, const Quest& quest, std::vector<Gift>& gifts) {
  // The icon is the key: 50 and then 30 under "Coin" become one cell of 80, which keeps the item
  // id of the first. An amount of zero or less opens no cell.
  const auto add = [&gifts](const std::string& icon, int amount, int item = kNoItem) {
    const auto same = std::ranges::find(gifts, icon, &Gift::icon);
    if (same != gifts.end()) {
      same->amount += amount;
    } else if (amount > 0) {
      gifts.push_back({icon, amount, item});
    }
  };
  if (dynamic_cast<const StoryRewardAction*>(&action)) {
    // This action stands for parts that depend on the quest, so each part is sorted by the same
    // rules into the same list.
    for (const auto& part : StoryRewardAction::partsFor(quest)) addGiftsOf(*part, quest, gifts);
  } else if (const auto* thing = dynamic_cast<const ItemAction*>(&action)) {
    const auto* kind = ItemManager::database()->item(thing->item);
    // An item that the database does not know is left out, and so is one that the action does not
    // give.
    if (kind && thing->change == Handing::Give)
      add(kind->icon(), thing->amount.in(quest), static_cast<int>(kind->ID()));
  } else if (const auto* experience = dynamic_cast<const ExperienceAction*>(&action)) {
    add("quest_experience", experience->amountIn(quest));
  } else if (const auto* gold = dynamic_cast<const CoinsQuestAction*>(&action)) {
    if (gold->m_operation == CoinsQuestAction::Change::Add) add("Coin", gold->m_value.in(quest));
  } else if (dynamic_cast<const SendItemsByMailQuestAction*>(&action) ||
             dynamic_cast<const SendLootByMailQuestAction*>(&action)) {
    // What the mail holds is not told here. One such action shows a gift without a number, two
    // show the same gift with "2".
    add("Gift", 1);
  } else if (dynamic_cast<const LearnBlueprintQuestAction*>(&action)) {
    add("Blueprint", 1);
  }
}

}  // namespace

void QuestItemsJournalController::ToDisplayQuestItems(const std::vector<QuestUtilities::JournalItem>& list) {
  clearChildren(object());
  for (const auto& [icon, owned, needed, item] : list) {
    if (!icon.empty())
      fill(instantiate(*prefab, &object()), icon, ownedOfNeeded(owned, needed), static_cast<int>(item));
  }
}

void QuestItemsJournalController::DisplayQuestItems(const std::vector<QuestDealItemBase>& questItems,
                                                    const std::string& parentName, LayoutHint& parentLE) {
  clearChildren(object());
  // The strip is already cleared at this point, so an empty list leaves it empty and the height of
  // the room unchanged.
  if (questItems.empty())
    return logWarning("QuestItemsJournalController.DisplayQuestItems(questItems == null || questItems.Length == 0 )");

  Object& grid = AddParent(parentName);
  for (const QuestDealItemBase& questItem : questItems) FillDataQuestItem(questItem, instantiate(*prefab, &grid));
  parentLE.least.y = kHeightOfOrder;
  // The largest index puts the room behind its siblings.
  parentLE.object().setSiblingIndex(std::numeric_limits<int>::max());
}

Object& QuestItemsJournalController::AddParent(const std::string& parentName) {
  Rectangle& room = plainArea(object(), parentName);
  room.fill();
  Grid& grid = room.object().add<Grid>();
  grid.setCellSize(kCellOfOrder);
  grid.setSpacing(kSpacingOfOrder);
  grid.setAlign({0.5f, 0.5f});
  return room.object();
}

void QuestItemsJournalController::FillDataQuestItem(const QuestDealItemBase& questItem, Object& cell) {
  const uint32_t id = questItem.item->ID();
  const auto owned = static_cast<int>(QuestUtilities::GetItemCount(id, false));
  fill(cell, questItem.item->icon(), ownedOfNeeded(owned, static_cast<int>(questItem.amount)), static_cast<int>(id));
}

void QuestItemsJournalController::onDisable() {
  clearChildren(object());
}

void QuestRewardStrip::showRewardOf(const Quest* quest) {
  clearChildren(*cells);
  std::vector<Gift> gifts;
  // Without a quest, or without actions for its success, the list stays empty and the strip is
  // hidden below.
  if (const QuestRuntime::Actions* actions =
          quest ? quest->actions.find(QuestRuntime::QuestState::Successful) : nullptr) {
    for (const auto& action : *actions) addGiftsOf(*action, *quest, gifts);
  }
  // A single thing shows no number, since fill() hides an empty count.
  for (const auto& [icon, amount, item] : gifts)
    fill(instantiate(*prefab, cells), icon, amount > 1 ? toText(amount) : "", item);
  object().setActive(!gifts.empty());
}
