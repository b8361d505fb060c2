/*
 * Makes offerings in the stone head's window and reads both the bag and the quest's counters
 * afterwards. What is laid out leaves the bag, but it is CheckItems that hands it to the quest;
 * hiding the window without it gives the things back. The order of showing, tapping, checking and
 * hiding is therefore what is being tried.
 */
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/quest_scenes/stone_head_ui.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game/npcs/trading_test.h"

namespace {

using Framework::Inventory::StoneHeadUI;
using enum ItemName;

// He lays out more than is wanted, in two goes, and something that nobody has asked for.
TEST_F(TradingTest, APlaceTakesWhatItsQuestStillNeedsAndNoMore) {
  openMarket();
  const QuestRuntime::Quest* quest = playerJournal()->restart(QuestRuntime::findQuest("Side_Sign"));
  const auto stillNeeded = [&](ItemName thing) {
    const auto* counter = quest->counter("Side_Sign_" + std::to_string(static_cast<int>(thing)));
    return static_cast<uint32_t>(counter->max - counter->value());
  };
  const auto open = [&] {
    // The amounts are worked out at each opening, so the second one asks for 4 sandstones where
    // the first asked for 6.
    StoneHeadUI::Instance->SetCorrectID(
        {{ItemManager::database()->item(Resources_Sandstone), stillNeeded(Resources_Sandstone)},
         {ItemManager::database()->item(Resources_Wood), stillNeeded(Resources_Wood)}},
        "Side_Sign", false, "", "");
    Framework::General::UI::windowOf(*StoneHeadUI::Instance)->Show();
  };
  const auto layOut = [] {
    for (const auto& thing : bag().AllItems()) StoneHeadUI::Instance->SendTapped(*thing);
  };

  give(Resources_Sandstone, 2);
  give(Heal_Bandages, 1);
  open();
  layOut();
  StoneHeadUI::Instance->CheckItems();
  EXPECT_EQ(stillNeeded(Resources_Sandstone), 4u);
  EXPECT_EQ(has(Heal_Bandages), 1u);

  give(Resources_Sandstone, 7);
  give(Resources_Wood, 2);
  layOut();
  EXPECT_EQ(has(Resources_Wood), 0u);
  Framework::General::UI::windowOf(*StoneHeadUI::Instance)->Hide();
  EXPECT_EQ(has(Resources_Wood), 2u);  // he has thought better of it

  open();
  layOut();
  StoneHeadUI::Instance->CheckItems();
  Framework::General::UI::windowOf(*StoneHeadUI::Instance)->Hide();
  EXPECT_EQ(stillNeeded(Resources_Sandstone), 0u);
  EXPECT_EQ(stillNeeded(Resources_Wood), 0u);
  // Of the 7 given later the quest took the 4 it lacked, and 3 stay his.
  EXPECT_EQ(has(Resources_Sandstone), 3u);
}

}  // namespace
