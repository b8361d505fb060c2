/*
 * Clicks faster than a window can react and checks that one deed is done and paid for once. Clicks
 * go through the pointer and the mouse button, frame by frame, so they reach whatever lies there,
 * even after the first click has changed the screen. The tests then compare gold, slots, points or
 * wood with the price of one deed, or look for a window opened by mistake.
 */
#include "engine/widgets/rectangle.h"
#include "game/core/player/player_quests.h"
#include "game/core/scene_scripts/windows_ui_trigger.h"
#include "game/crafting/perks/perks_init.h"
#include "game/npcs/window_trigger.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game/world/world_test.h"

namespace {

class FastClicksTest : public WorldTest {
 protected:
  void clickFastOn(const std::string& name) {
    // Half a second lets the window settle before the clicks, and the same again afterwards lets
    // late effects show before the caller checks.
    advance(0.5);
    Button* button = shownButton(name);
    ASSERT_TRUE(button && button->isInteractive()) << name;
    clickOn(button->object(), 4, 0.1);
    advance(0.5);
  }

  void clickOn(Object& widget, int clicks, double secondsBetween) {
    // The pointer is placed once, so later clicks hit the same spot even if the widget has moved
    // or gone.
    input().moveMouse(needRectangle(widget).worldArea().centre());
    for (; clicks > 0; --clicks) {
      input().pressMouse(MouseButton::Left);
      frame();
      input().releaseMouse(MouseButton::Left);
      // The press has already used a frame, so taking kFrame off keeps the clicks secondsBetween
      // apart.
      advance(secondsBetween - kFrame);
    }
  }
};

TEST_F(FastClicksTest, PayOnceWhereTheButtonStaysUnderTheHand) {
  beginWith(R"({ "name": "Caps", "CapTrigger": { "typeShop": "CapShop" } })");
  GameManager& game = *GameManager::Instance;
  game.SaveGold(500);
  findObject("Caps")->find<Corvane::Inventory::WindowTrigger>()->ShowWindow();
  clickFastOn("updateMenuButton");
  // Four clicks may cost 10 in all, 500 - 10 = 490, not 10 apiece.
  EXPECT_EQ(game.gold(), 490);
  closeWindows();

  int wear = 1;
  createObject("SmithNPC").add<WindowsUITrigger>().ApplyInteraction(RequiredInstrument::None, wear);
  const uint32_t before = Inventory::GetCountFillSlotsInventory();
  clickFastOn("withSupplementButton");
  EXPECT_EQ(Inventory::GetCountFillSlotsInventory(), before + 1);
  closeWindows();

  game.SetLVL(60);
  game.SetSkillPoints(3);
  PerksInit::Instance->OpenPerksWindow();
  clickFastOn("improveButton");
  EXPECT_EQ(game.skill_points(), 2);
}

TEST_F(FastClicksTest, BuildOnePieceForOnePriceAlsoByItsKey) {
  begin("Home");
  carry(ItemName::Resources_Wood, 20);
  press("buldingBtn");
  advance(1);
  clickOn(*findObject("Content/Floor"), 1, 0.5);
  const uint32_t price = 3;
  clickFastOn("confirmBtn");
  EXPECT_EQ(carried(ItemName::Resources_Wood), 20 - price);
  // Four quick presses of Enter may build one more piece: 20 - 3 = 17 after the clicks, then 17 -
  // 3 = 14.
  for (int presses = 0; presses < 4; ++presses) {
    input().pressKey(Key::Enter);
    frame();
    input().releaseKey(Key::Enter);
    advance(0.1);
  }
  EXPECT_EQ(carried(ItemName::Resources_Wood), 20 - 2 * price);
}

TEST_F(FastClicksTest, OpenNothingBeneathATalkThatIsOver) {
  beginWith();
  const auto& talk = QuestRuntime::QuestSettings::current().alerts();
  Object& bagButton = Status::Instance->BagButton->object();
  // At these gaps twenty clicks last about 3, 5 and 6.8 seconds, and the talk has to be over by
  // the last of them.
  for (const double secondsBetween : {0.15, 0.25, 0.34}) {
    for (const char* line : {"Good morning.", "Good night."}) alertPlayer(line);
    ASSERT_TRUE(happensWithin(5, [&] { return talk.isVisible(); }));
    clickOn(bagButton, 20, secondsBetween);
    EXPECT_FALSE(talk.isVisible());
    EXPECT_FALSE(MenuExit::isAnyOpen()) << secondsBetween;
    // After half a second without clicks, a single one must open a window again.
    advance(0.5);
    clickOn(bagButton, 1, 0.5);
    EXPECT_TRUE(MenuExit::isAnyOpen());
    closeWindows();
  }
}

}  // namespace
