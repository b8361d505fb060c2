/*
 * Checks when parts of the HUD fade and when they come back, and that cards and notices keep out
 * of each other's way. Fading is read from the opacity of a part's widget group, mostly after 12
 * seconds in which nothing concerned that part. The tests then change a cause, such as a new item,
 * low health, an enemy, a held key, a quest or a hint, and look again. Quests and stored minutes
 * alter how far things fade, so a new case should begin from a known state of both.
 */
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/widget_group.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/quests/windows/quest_herald.h"
#include "game/ui/helpers/button_keys.h"
#include "game/ui/hud/status.h"
#include "game/ui/hud/upper_card.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game/ui/hud_test.h"

namespace {

class QuietHudTest : public HudTest {
 protected:
  // A hint keeps what stands beside it from fading, so the one for walking is put away before each
  // test.
  QuietHudTest() { hud().DisableJoysticHint(); }  // he knows how to walk

  // Needs a widget group on the named part itself, and counts any opacity below 1 as faint.
  static bool isFaint(std::string_view name) { return part(name).find<WidgetGroup>()->opacity() < 1; }
};

TEST_F(QuietHudTest, WhatNothingHappensToStepsBackAndIsThereAtOnceWhenItIsNeeded) {
  input().moveMouse({640, 360});
  advance(12);
  ASSERT_TRUE(isFaint("BagButton") && isFaint("QuestButton") && isFaint("AttackButton"));
  // The key's plate has a group of its own, which goes down to 0 while the button merely turns
  // pale.
  const auto* key = part("BagButton").findBelow<KeyCap>()->object().find<WidgetGroup>();
  EXPECT_EQ(key->opacity(), 0) << "its plate would be seen, and not what it says";

  Bag::AddItem(ItemName::Resources_Wood);
  Bag::AddItem(ItemName::Heal_Bandages);
  advance(0.2);
  EXPECT_FALSE(isFaint("BagButton"));
  EXPECT_EQ(key->opacity(), 1);
  // A new item wakes the bag alone; the quest button has no reason to come back.
  EXPECT_TRUE(isFaint("QuestButton"));

  game().SaveHunger(10, true);
  // Twelve seconds are enough to fade a part that has nothing to say, so the plate is still bright
  // only because hunger is at 10.
  advance(12);
  EXPECT_FALSE(isFaint("Plate")) << "the alarm blinks until he has eaten";

  ASSERT_TRUE(isFaint("pocketButtonUIMedicine"));
  game().SaveHP(20, true);
  advance(0.2);
  EXPECT_FALSE(isFaint("pocketButtonUIMedicine")) << "he needs a bandage";

  // One hunting enemy brings back both buttons within a single frame, without the 0.2 seconds
  // allowed above.
  PlayerMainCharacterController::Instance->HuntingEnemiesCount = 1;
  frame();
  EXPECT_FALSE(isFaint("QuestButton") || isFaint("AttackButton"));
}

TEST_F(QuietHudTest, TheSmallMapStaysWhileHeWalks) {
  input().moveMouse({640, 360});
  // The key is held for the whole 12 seconds, so he keeps walking; the count towards fading can
  // begin only after the release.
  input().pressKey(Key::W);
  advance(12);
  EXPECT_FALSE(isFaint("Corner"));
  input().releaseKey(Key::W);
  advance(12);
  EXPECT_TRUE(isFaint("Corner"));
}

TEST_F(QuietHudTest, NothingStepsBackBeforeTheFirstLessonsAreOver) {
  input().moveMouse({640, 360});
  giveQuest(QuestRuntime::findQuest("Bunker_Tutorial"));
  advance(12);
  EXPECT_FALSE(isFaint("BagButton") || isFaint("AttackButton"));
  // With the tutorial quest finished, the hint is the one thing left that holds the attack button.
  // Both have to be gone before the last check finds it faint.
  playerQuest("Bunker_Tutorial")->setState(QuestRuntime::QuestState::Successful);
  Status::Instance->EnableSneakHint();
  advance(12);
  EXPECT_FALSE(isFaint("AttackButton")) << "a hint stands beside it";
  Status::Instance->DisableSneakHint();
  advance(12);
  EXPECT_TRUE(isFaint("BagButton") && isFaint("AttackButton"));
}

TEST_F(QuietHudTest, ANewcomerCanStillReadWhatHasSteppedBack) {
  input().moveMouse({640, 360});
  const auto opacity = [] { return part("BagButton").find<WidgetGroup>()->opacity(); };
  giveQuest(QuestRuntime::findQuest("Main_MeetJill"));
  advance(12);
  // While this quest runs the button may fade to half at most; once it is done, it sinks below
  // 0.2.
  EXPECT_GE(opacity(), 0.5f);
  playerQuest("Main_MeetJill")->setState(QuestRuntime::QuestState::Successful);
  advance(12);
  EXPECT_LT(opacity(), 0.2f);
}

TEST_F(QuietHudTest, WhoHasPlayedAnHourSeesAKeyOnlyUnderTheMouse) {
  input().moveMouse({640, 360});
  const Object& plate = *part("BagButton").findBelow<KeyCap>()->plate;
  advance(1);
  EXPECT_TRUE(plate.active());
  // The stored 59 minutes plus the 61 seconds that follow complete the hour, after which the plate
  // hides until the mouse is over the button.
  PlayerPrefsExtend::SetInt("MinutesWithKeys", 59);
  advance(61);
  EXPECT_FALSE(plate.active());
  input().moveMouse(rectangleOf(part("BagButton"))->worldArea().centre());
  frame();
  EXPECT_TRUE(plate.active());
}

TEST_F(QuietHudTest, CardsAtTheUpperEdgeMakeWayForEachOther) {
  Object& sheet = createObject("Sheet");
  sheet.add<Canvas>();
  // Builds a card of 300 × 100 with the given order. The lowest order gets the uppermost place, so
  // target (0) stands above clock (1), and clock above banner (2).
  const auto place = [&](int order) -> Rectangle& {
    Object& card = createObject("Card", &sheet);
    Rectangle& where = needRectangle(card);
    where.setSize({300, 100});
    card.add<UpperCard>().order = order;
    return where;
  };
  Rectangle &banner = place(2), &clock = place(1), &target = place(0);
  frame();
  frame();
  // Heights grow upwards, so the lower edge of one card must be above the upper edge of the next.
  EXPECT_GT(target.worldArea().low.y, clock.worldArea().high.y);
  EXPECT_GT(clock.worldArea().low.y, banner.worldArea().high.y);
  target.object().setActive(false);
  clock.object().setActive(false);
  frame();
  // With the other two switched off, nothing pushes the banner down and it returns to the edge.
  EXPECT_EQ(banner.offset(), Vector2());
}

TEST_F(QuietHudTest, NoticesLeaveTheBannerOfAFinishedTaskInSight) {
  Object& banner = QuestHerald::Instance->banner->object();
  banner.setActive(true);
  for (const char* item : {"Bat", "Jacket", "Boots", "Backpack"})
    Bag::langDatabase().itemPutOn.Show({std::string(item), std::string()});
  advance(0.2);
  const Area done = rectangleOf(banner)->worldArea();
  const auto& rows = findFirst<Framework::Inventory::NoticeWindow>()->notices->children();
  EXPECT_EQ(rows.size(), 4u);
  for (const Object* row : rows) {
    const Area said = rectangleOf(*row)->worldArea();
    // Each row has to lie wholly above the banner or wholly below it; sharing a height is not
    // allowed even if they are apart sideways.
    EXPECT_TRUE(said.low.y > done.high.y || said.high.y < done.low.y);
  }
}

TEST_F(QuietHudTest, NoticesOverAWindowNeitherCoverEachOtherNorLeaveThePicture) {
  using Framework::Inventory::NoticeWindow;
  // The short wait in here means that the notices come one after another and not in the same
  // frame.
  const auto lacks = [this](const char* wanted) {
    Bag::langDatabase().craftingDontHaveRequiredItems.Show(
        {std::string("10 × Sheet metal"), std::string(), std::string(wanted)});
    advance(0.2);
  };
  lacks("Bat");
  // The first notice is already up when the window opens, and three longer ones follow over it, so
  // both cases are covered.
  press(Key::I);
  for (const char* wanted : {"Reinforced workbench", "Reinforced front door", "Reinforced yard gate"}) lacks(wanted);
  Object& window = findFirst<NoticeWindow>()->object();
  std::vector<Area> shown;
  for (const Label* text : window.findAllBelow<Label>()) {
    // The label's parent is measured, since the plate around the text must not overlap or stick
    // out either.
    const Area area = rectangleOf(*text->object().parent())->worldArea();
    EXPECT_EQ(area.cut({{}, windowSize()}).size(), area.size()) << text->text();
    for (const Area& other : shown) EXPECT_EQ(area.cut(other).size().x, 0) << text->text();
    shown.push_back(area);
  }
  // Without this the loop would also pass if there were no notices at all.
  EXPECT_GT(shown.size(), 1u);
}

}  // namespace
