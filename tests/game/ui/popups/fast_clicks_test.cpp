#include "engine/widgets/rectangle.h"
#include "game/core/scene_scripts/windows_ui_trigger.h"
#include "game/crafting/perks/perks_init.h"
#include "game/npcs/window_trigger.h"
#include "tests/game/world/world_test.h"

namespace {

class FastClicksTest : public WorldTest {
 protected:
  void clickFastOn(const std::string& name) {
    advance(0.5);
    Button* button = shownButton(name);
    ASSERT_TRUE(button && button->isInteractive()) << name;
    input().moveMouse(needRectangle(button->object()).worldArea().centre());
    for (int clicks = 0; clicks < 4; ++clicks) {
      input().pressMouse(MouseButton::Left);
      frame();
      input().releaseMouse(MouseButton::Left);
      advance(0.1);
    }
    advance(0.5);
  }
};

TEST_F(FastClicksTest, PayOnceWhereTheButtonStaysUnderTheHand) {
  beginWith(R"({ "name": "Caps", "CapTrigger": { "typeShop": "CapShop" } })");
  GameManager& game = *GameManager::Instance;
  game.SaveGold(500);
  findObject("Caps")->find<Corvane::Inventory::WindowTrigger>()->ShowWindow();
  clickFastOn("updateMenuButton");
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

}  // namespace
