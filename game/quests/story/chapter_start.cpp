/*
 * Puts the player at a chapter or main quest as if he had played up to it. beginChapter walks the
 * chapters in order, gathers what the earlier steps would have brought, hands it out with the
 * chapter's gear, and leaves the journal to skipStoryTo. That marks the earlier quests as won and
 * starts the wanted one. It relies on the order of chapters() and on a running GameManager and
 * QuestsController.
 */
#include "game/quests/story/chapter_start.h"

#include <stdexcept>

#include "engine/content/content.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/quests/actions/inventory_actions.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/story/chapters.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"

namespace {

const ContentTable<Dictionary<std::string, Dictionary<std::string, int>>> leftByQuests("story/left_by_quests");

// The next quest may count on them. What he wears and heals himself with comes with the chapter.
void giveMaterialsPaidBy(const std::string& quest) {
  const QuestRuntime::Quest* asset = QuestRuntime::findQuest(quest);
  const QuestRuntime::Actions* rewards = asset ? asset->actions.find(QuestRuntime::QuestState::Successful) : nullptr;
  if (!rewards) return;
  for (const auto& reward : *rewards) {
    const auto* gift = reward.as<ItemAction>();
    const InventoryItemBase* kind = gift ? ItemManager::database()->item(gift->item) : nullptr;
    // Skips what can't be found in the item database, and also what can be worn or heals, which
    // would otherwise be given on top of the chapter's gear.
    if (!kind || dynamic_cast<const EquippableInventoryItem*>(kind) || kind->IsOf(ItemNameCategory::Heal)) continue;
    for (int given = 0; given < gift->amountIn(*asset); ++given) InventoryManager::AddItem(gift->item);
  }
}

}  // namespace

void countAsDone(const QuestRuntime::Quest& asset, QuestRuntime::Journal& journal) {
  QuestRuntime::Quest* done = journal.add(&asset);
  if (!done) return;
  // Set without informing, so a long row of skipped quests isn't announced one after another.
  done->setState(QuestRuntime::QuestState::Successful, QuestRuntime::Inform::No);
  if (const auto* left = leftByQuests().find(asset.id)) {
    // Restores the stored numbers that the quest would have left behind; a quest without an entry
    // in the table leaves none.
    for (const auto& [key, value] : *left) PlayerPrefsExtend::SetInt(key, value);
  }
}

// Piece by piece, since a pack that he puts on makes room for the rest.
void fitOutFor(const Chapter& chapter) {
  for (const auto& [kind, amount] : chapter.gear) {
    for (int given = 0; given < amount; ++given) InventoryManager::AddItem(kind);
    // One piece of a kind is put on, however many were added. If none is found in the inventory,
    // this step is skipped.
    if (InventoryItemBase* item = InventoryManager::FindItemInventory(kind)) Corvane::Inventory::PutOnByItself(*item);
  }
}

// The quest must be one of the chapters' steps, as beginChapter makes sure; otherwise the loops
// would mark the whole story as done and start nothing.
void skipStoryTo(std::string_view quest) {
  QuestRuntime::Journal& journal = *QuestsController::Instance->questJournal;
  for (const Chapter& chapter : chapters()) {
    for (const StoryStep& step : chapter.quests) {
      const QuestRuntime::Quest* asset = QuestRuntime::findQuest(step.quest);
      if (!asset) throw std::runtime_error("the quest " + step.quest + " can't be loaded");
      // An old entry goes first, for the target too, so that replaying a quest doesn't meet its
      // former state.
      journal.remove(step.quest);
      if (step.quest == quest) return QuestsController::Instance->AddQuest(asset);
      countAsDone(*asset, journal);
    }
  }
}

void beginChapter(std::string_view chapterOrQuest) {
  int experience = 0, adrenaline = 0;
  std::string before;
  for (const Chapter& chapter : chapters()) {
    for (const StoryStep& step : chapter.quests) {
      // A chapter's id matches at its first step. If q1 and q2 of one chapter bring 100 and 150
      // experience and q3 opens the next, either that next chapter's id or q3 gives 250, with q2
      // as the quest before; q2 itself gives 100 and the first chapter's gear.
      if (chapter.id != chapterOrQuest && step.quest != chapterOrQuest) {
        experience += step.experience;
        for (const auto& plan : step.plans) GameManager::Instance->AddSpecialBlueprint(plan->_ID);
        const int* paid = step.items.find(ItemName::Heal_Adrenaline);
        // Overwritten, not added up: just the step right before the target counts, and one that
        // pays none sets it back to 0.
        adrenaline = paid ? *paid : 0;
        before = step.quest;
        continue;
      }
      GameManager::Instance->AddExperience(experience);
      // The gear comes before the loose items, since a pack put on here makes room for them.
      fitOutFor(chapter);
      for (int given = 0; given < adrenaline; ++given) InventoryManager::AddItem(ItemName::Heal_Adrenaline);
      giveMaterialsPaidBy(before);
      return skipStoryTo(step.quest);
    }
  }
  throw std::invalid_argument(std::string(chapterOrQuest) + " is neither a chapter nor a main quest");
}
