#include <gmock/gmock.h>

#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/paged_list.h"
#include "engine/widgets/image.h"
#include "game/store/item_cell.h"
#include "game/core/event_manager.h"
#include "game/core/saving/game_saver.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/quests/tracker/active_quests_counter.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/windows/callboard_dynamic_content.h"
#include "game/quests/windows/journal_widgets.h"
#include "game/quests/windows/quest_countdown.h"
#include "game/quests/windows/reward_popups.h"
#include "game/store/store_saver.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "quest_runtime/windows/journal_window.h"
#include "tests/location_test.h"

namespace {

using Framework::Inventory::ItemName;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

class TrackerAndJournalTest : public LocationTest {
 protected:
  // A quest that waits for ever, with the members that the test gives it.
  void write(const std::string& id, const std::string& members) {
    content("quests/" + id + ".json",
            R"({ "title": "T", )" + members +
                R"(, "nodes": [{ "id": "Success", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  }
  static QuestRuntime::Journal& journal() { return *QuestsController::Instance->questJournal; }
  Quest& give(const std::string& id) {
    QuestsController::Instance->AddQuest(QuestRuntime::findQuest(id));
    frame();
    return *journal().quest(id);
  }
  static Object& widget(const std::string& path) { return *findObject(path, Inactive::Include); }
  static std::string tracked(const std::string& pages) {
    const auto& list = *widget(pages).find<TrackQuestGroup>()->scrollSnap;
    return list.page(list.selected())->find<TrackQuestPanel>()->DescriptionText->text();
  }
  static float gold() { return GameManager::Instance->gold(); }
};

TEST_F(TrackerAndJournalTest, TheTrackerCountsAlongAndRemembersWhatWasSeen) {
  write("Road",
        R"("labels": ["Main"], "texts": { "active": { "hud": ["Wood\n{InventoryItemCount_Resources_Wood}/5"] } })");
  write("Errand", R"("labels": ["Side", "Craft"], "texts": { "active": { "journal": ["First", "Errand"] } })");
  write("Other", R"("labels": ["Side"])");
  beginWith();
  give("Road");
  Framework::Inventory::InventoryManager::AddItem(
      Corvane::Inventory::ItemRecord{.ID = static_cast<int>(ItemName::Resources_Wood), .amount = 2}.create());
  frame();
  EXPECT_EQ(tracked("MainPages"), "Wood 2/5");
  EXPECT_TRUE(widget("QuestButton/imageGlow").active());
  EXPECT_FALSE(widget("CallboardTab").active());

  give("Errand");
  give("Other");
  EXPECT_EQ(tracked("SidePages"), "Errand");
  EXPECT_EQ(widget("SideTab").find<TrackQuestToggle>()->counterText->text(), "2");
  restart();
  beginWith();
  EXPECT_TRUE(widget("SideTab/questGlow").active());
  widget("SideTab").find<Toggle>()->setOn(true);
  frame();
  widget("SidePages").find<TrackQuestGroup>()->turnPage();

  restart();
  beginWith();
  EXPECT_FALSE(widget("SideTab/questGlow").active());
  EXPECT_TRUE(widget("SidePages").active());
  EXPECT_EQ(tracked("SidePages"), "T");
  for (const char* id : {"Errand", "Other"}) journal().remove(id);
  frame();
  EXPECT_TRUE(widget("MainPages").active()) << "an empty tab gives way";
}

TEST_F(TrackerAndJournalTest, SkippingTakesGoldOnlyForAQuestThatItEnds) {
  write("JohnnyBoat2WayAdditional1", R"("labels": ["Side"])");
  beginWith();
  Quest& quest = give("JohnnyBoat2WayAdditional1");
  journal().showWindow();
  auto& skip = *findFirst<ButtonSkipQuest>();
  GameManager::Instance->SaveGold(9);
  skip.SkipQuest();
  EXPECT_EQ(quest.state(), QuestState::Active);
  GameManager::Instance->SaveGold(25);
  skip.SkipQuest();
  skip.SkipQuest();
  EXPECT_EQ(quest.state(), QuestState::Successful);
  EXPECT_EQ(gold(), 15);
}

TEST_F(TrackerAndJournalTest, TalkAndRewardWaitForTheirTurnAndEachBonusIsPaidOnce) {
  write("Paid", R"("actions": { "successful": [{ "Alert": { "contents": ["<Owen>Thanks"] } },
    { "SendLootByMailQuestAction": { "lootTable": "LevelDependingSettings/Provisions" } }] })");
  beginWith();
  auto& talk = QuestRuntime::QuestSettings::current().alerts();
  journal().showWindow();
  give("Paid").setState(QuestState::Successful);
  advance(1);
  EXPECT_FALSE(talk.isVisible());
  journal().hideWindow();
  frame();
  EXPECT_EQ(talk.speaker() + ": " + talk.bodyText(), "Owen: Thanks");
  EXPECT_FALSE(findFirst<ShowQuestRewardsToMail_Popup>());
  talk.next();
  advance(1);

  auto* popup = findFirst<ShowQuestRewardsToMail_Popup>();
  ASSERT_TRUE(popup);
  EXPECT_EQ(popup->items->children().size(), 3u);
  GameSaver::storeSaver->ClearMails();
  GameManager::Instance->SaveGold(60);
  for (int twice = 0; twice < 2; ++twice) {
    popup->OnClickBuyItemForGold();
    EventManager::TriggerEvent("ReclamaQuestReward");
  }
  EXPECT_EQ(gold(), 35);
  ASSERT_EQ(GameSaver::storeSaver->mails.size(), 2u);
  const Object& claimed = popup->additionalItemForGold->itemIcon->object();
  advance(1);
  EXPECT_GT(claimed.localScale().x, 1.2f) << "it pulses, though the game waits";
  advance(1.5);
  EXPECT_EQ(claimed.localScale(), kOne);
  popup->ClosePopup();
  advance(1);
  EXPECT_FALSE(findFirst<ShowQuestItemsToMail_Popup>()) << "a delivery is shown once";
}

TEST_F(GameTest, TheJournalsCountdownsReadAsDaysOrAsAClock) {
  content("templates/Timer.json", R"({ "label": "", "QuestButtonTimer": { "timeLeftText": "Timer" } })");
  auto* timer = place<QuestButtonTimer>("Timer");
  const std::pair<double, const char*> cases[] = {{90000, "1d 01h 00m"}, {4000, "01:06:40"}, {59, "00:59"}, {0, ""}};
  for (const auto& [seconds, text] : cases) {
    timer->StartTimer(seconds);
    EXPECT_EQ(timer->timeLeftText->text(), text);
  }
}

TEST_F(GameTest, TheNoticeBoardHasAPageForEachNotice) {
  content("templates/Board.json", R"({ "pages": "", "CallboardDynamicContent": { "scrollSnap": "Board" } })");
  auto* board = place<CallboardDynamicContent>("Board");
  board->Remove(0);
  board->Add({AnnouncementType::Red, "", "Gone", "", "First"});
  board->Add({AnnouncementType::None, "", "From level {[level]}", "", "Second"});
  board->Remove(0);
  ASSERT_EQ(board->scrollSnap->count(), 1);
  EXPECT_EQ(board->scrollSnap->page(0)->find<AnnouncementPanel>()->DescriptionText->text(), "From level 10");
}

}  // namespace
