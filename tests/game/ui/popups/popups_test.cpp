/*
 * Drives the HUD's popups, window keys, exit question, presents and tips through key presses, taps
 * and direct calls, then checks what is open, paid, said or saved. Opening and closing take time,
 * so the tests let some pass before they look at windows, and presents tied to a date are tested
 * by moving the wall clock. Where the game is restarted under the HUD, beginWith has to run again
 * before the HUD is used.
 */
#include <fmt/format.h>

#include "engine/audio/playing_sounds.h"
#include "engine/content/content.h"
#include "engine/platform/device.h"
#include "engine/storage/stored_settings.h"
#include "engine/widgets/plain_widgets.h"
#include "engine/widgets/translation.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/saving/game_saver.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/windows/box_ui.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/store.h"
#include "game/store/store_saver.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/ui/popups/exit_game.h"
#include "game/ui/popups/gift_for_social_popup.h"
#include "game/ui/popups/new_year_gift_popup.h"
#include "game/ui/popups/outside_links.h"
#include "game/ui/popups/tips_parts.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/full_disk.h"
#include "tests/game/ui/hud_test.h"

namespace {

using namespace std::chrono_literals;

TEST_F(HudTest, EachPressOfTheBackKeyClosesWhatLiesOnTop) {
  const ExitGame& exit = *findFirst<ExitGame>();
  hud().OpenBagWnd();
  hud().OnStore();
  const Ref<Object> lower = Popup::open("popups/TempUpdatePopup"), upper = Popup::open("popups/TempUpdatePopup");
  // Game time almost stands still from here, so closing may not wait for it. At the end the scale
  // has to be back at 1.
  time().setScale(0.01f);
  advance(0.3);
  EXPECT_EQ(OfferController::CountActivePopup, 2);

  // Lists the four layers from top to bottom: upper popup, lower popup, store, bag. A popup counts
  // as closed once its Ref has become null.
  const auto open = [&] {
    advance(0.3);
    return std::vector<bool>{upper != nullptr, lower != nullptr, Store::Instance->mainMenuStore->active(),
                             Framework::General::UI::isOpen<InventoryWindow>()};
  };
  // Each press turns one more entry false from the front: {false, true, true, true} after the
  // first, all false after the fourth.
  std::vector<bool> expected(4, true);
  for (std::size_t closed = 0; closed < expected.size(); ++closed) {
    press(Key::Escape);
    expected[closed] = false;
    EXPECT_EQ(open(), expected);
    EXPECT_FALSE(exit.Exit_popup->active());
  }
  EXPECT_EQ(OfferController::CountActivePopup, 0);
  EXPECT_FALSE(MenuExit::isAnyOpen());

  press(Key::Escape);
  EXPECT_TRUE(exit.Exit_popup->active());
  press(Key::Escape);
  EXPECT_FALSE(exit.Exit_popup->active());
  EXPECT_EQ(time().scale(), 1);
}

TEST_F(HudTest, WhoeverLeavesIsToldWhetherTheDiskHasHisGame) {
  openStoredSettings(std::filesystem::path(testing::TempDir()) / "farewell.db");
  const auto farewell = [this] {
    advance(0.1);
    // The term is compared and not the shown text, so the language in use makes no difference.
    return findObject("Frame/Text")->find<Translation>()->term();
  };
  press(Key::Escape);
  EXPECT_EQ(farewell(), "Exit_Popup/Text");
  press(Key::Escape);

  std::optional<FullDisk> full(std::in_place);
  storedSettings().setInt("Gold", 5);
  press(Key::Escape);
  const std::string sad = farewell();
  // The text is kept and the disk freed before the check. The popup stays open, and six seconds
  // later it has to show the usual words again.
  full.reset();
  EXPECT_EQ(sad, "Exit_Popup/NotSaved");
  advance(6);
  EXPECT_EQ(farewell(), "Exit_Popup/Text");
}

TEST_F(HudTest, AWindowsKeyOpensAndClosesItAndSoDoesTheBackKeyAndEachPressIsHeard) {
  Object& taps = createObject("Taps");
  taps.add<SoundSource>();
  Sound* const click = taps.add<TapSounds>().click = loadAsset<Sound>("sounds/click");
  // Counts the sounds now playing that use this click. To find 1 after the closing press, the
  // sound of the opening press must have ended.
  const auto clicks = [&] {
    return std::ranges::count(playingSounds(), click, [](const auto& playing) { return playing->sound.get(); });
  };
  for (const Key key : {Key::I, Key::C, Key::P, Key::O, Key::M}) {
    for (const Key closing : {key, Key::Escape}) {
      SCOPED_TRACE(textOf(key) + ", " + textOf(closing));
      press(key);
      EXPECT_EQ(clicks(), 1);
      advance(0.3);
      EXPECT_TRUE(MenuExit::isAnyOpen());
      press(closing);
      EXPECT_EQ(clicks(), 1);
      advance(0.3);
      // The test stops here on failure, because a window left open would upset the rounds that
      // follow.
      ASSERT_FALSE(MenuExit::isAnyOpen());
    }
  }

  // A letter that he writes is no command.
  hud().OpenSettingsWnd();
  part("Profile").setActive(true);
  part("userNameInputField").find<TextInput>()->select();
  press(Key::O);
  EXPECT_TRUE(hud().SettingsPanel->active());
}

TEST_F(HudTest, TheAnswersOfATalkHaveNumberKeys) {
  Object& row = *instantiate(*loadTemplate("windows/Talk"), &hud().object()).descendant("buttonRow");
  std::string answered;
  for (const char* answer : {"Yes", "No"}) {
    // The answer is captured by value because the loop variable moves on. If both buttons reacted,
    // the result would be "YesNo".
    plainButton(row, answer, answer).tapped.add([&answered, answer] { answered += answer; });
  }
  advance(0.1);
  press(Key::Digit2);
  EXPECT_EQ(answered, "No");
}

TEST_F(HudTest, WhoMeantToShutAnEmptiedBoxIsNotAskedWhetherToLeave) {
  using Framework::Inventory::BoxUI;
  restart();
  beginWith(R"({ "template": "World/Box_Crate", "position": [0, 0, 1.2] })");
  findFirst<Framework::Inventory::BoxTrigger>()->object().find<TriggerBase>()->UseFromHere();
  advance(0.3);
  BoxUI::Instance->TakeAll();
  advance(0.5);
  // The emptied box has closed by itself, so the next Escape finds no box to close. Coming so soon
  // it must not bring up the exit question; three seconds later it must.
  ASSERT_FALSE(Framework::General::UI::isOpen<BoxUI>());
  const ExitGame& exit = *findFirst<ExitGame>();
  press(Key::Escape);
  EXPECT_FALSE(exit.Exit_popup->active());
  advance(3);
  press(Key::Escape);
  EXPECT_TRUE(exit.Exit_popup->active());
}

TEST_F(HudTest, QuittingLeavesThePlaceFirstAndLosesNothing) {
  Bag::AddItem(make(ItemName::Heal_Bandages, 3));
  findFirst<ExitGame>()->Exit();
  // A second Exit before the next frame must not disturb the first. Leaving takes some frames, so
  // the loop below waits for up to 20.
  findFirst<ExitGame>()->Exit();
  for (int frames = 0; frames < 20 && !run().isQuitting(); ++frames) frame();
  EXPECT_TRUE(run().isQuitting());
  EXPECT_FALSE(scenes().find(kBareScene));

  restart();
  beginWith();
  EXPECT_EQ(Bag::GetItemCount(ItemName::Heal_Bandages, false), 3u);
}

TEST_F(GameTest, EveryWayOutLeavesTheGame) {
  for (const auto& [screen, deed] : {std::pair("ExitGameNoInternet", "Exit"), {"closedemo", "CloseDemo"}}) {
    // Doubled braces make fmt print single ones. The first round gives a Button whose onTapped is
    // "Exit", beside an ExitGameNoInternet.
    content("templates/Out.json", fmt::format(R"({{ "{}": {{}}, "Button": {{ "onTapped": "{}" }} }})", screen, deed));
    place<Button>("Out")->tap();
    advance(0.1);
    EXPECT_TRUE(run().isQuitting()) << screen;
    restart();
  }
}

TEST_F(HudTest, ThePresentForFollowingComesEveryThirdDayUntilItIsTaken) {
  EXPECT_FALSE(GiftForSocialPopup::TryShow());  // there is no page yet

  content("links.json", R"({ "facebook": "https://example.org/page", "discord": "https://example.org/chat" })");
  restart();
  beginWith();
  const auto comesAfter = [&](auto wait) {
    // Waits add up, since the clock moves on from where it stands: 71 hours is short of three
    // days, and 2 more make 73, just past 72.
    run().clock.setWall(run().clock.wall() + wait);
    const bool comes = GiftForSocialPopup::TryShow();
    advance(0.3);
    return comes;
  };
  const float gold = game().gold();
  ASSERT_TRUE(comesAfter(0h));
  Button& chat = *findFirst<GiftForSocialPopup>()->Discord_Button;
  chat.tap();
  // The second tap must not pay again: the chat gives 30 once, and the page below adds 20 to make
  // 50.
  chat.tap();
  advance(0.3);
  EXPECT_FALSE(GiftForSocialPopup::Active);
  EXPECT_EQ(game().gold(), gold + 30);

  EXPECT_FALSE(comesAfter(71h));
  ASSERT_TRUE(comesAfter(2h));
  findFirst<GiftForSocialPopup>()->FB_Button->tap();
  EXPECT_EQ(game().gold(), gold + 50);
  EXPECT_FALSE(comesAfter(500h));
}

TEST_F(HudTest, TheNewYearBringsOnePresentByMail) {
  using std::chrono::December, std::chrono::January, std::chrono::sys_days;
  // The days run forward, each taken at noon. Of these four only 7 January 2028 brings the
  // present, and 15 December of the same year is refused after it.
  for (const auto& [day, comes] : {std::pair(2026y / December / 14, false),
                                   {2027y / January / 8, false},
                                   {2028y / January / 7, true},
                                   {2028y / December / 15, false}}) {
    run().clock.setWall(sys_days(day) + 12h);
    EXPECT_EQ(NewYearGiftPopup::TryShow(), comes);
  }
  EXPECT_EQ(GameSaver::storeSaver->mails.size(), 2u);
}

TEST_F(HudTest, TipsSayWhatIsMissingAndWhereItComesFrom) {
  content("tips/tested.json", R"({ "class": "TipsPartsConfig",
    "setPartsList": [{ "uniqueName": "ATV", "iconSetParts": "Vehicle", "descriptionKey": "Menu/Ok" }],
    "LocationOfItemsList": [{ "ItemID": "Item_7", "DescriptionTerm": "Menu/Ok", "WorkbenchID": "Item_10" },
                            { "ItemID": "Item_10", "LocationsList": ["map/locations/Home"] }] })");
  TipsPartsController& tips = *TipsPartsController::Instance;
  tips.config = loadAsset<TipsPartsConfig>("tips/tested");
  // "ATV Upgrade 2" is matched by the shorter uniqueName "ATV", while no set fits "Bridge 1".
  EXPECT_FALSE(tips.CheckExistsTips("Bridge 1"));
  ASSERT_TRUE(tips.CheckExistsTips("ATV Upgrade 2"));

  // Each entry gives an item's number, the amount needed, the amount owned and a name. {7, 5, 2}
  // reads 2/5 with the 2 coloured, and {10, 5, 5} reads 5/5 without colour.
  tips.ShowTipsPopup(
      "ATV Upgrade 2",
      {{7, 5, 2, "Bottle"}, {10, 5, 5, "Can"}, {static_cast<uint32_t>(ItemName::Resources_Wood), 1, 0, "Wood"}});
  const auto rows = findEvery<LocationPart>();
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(rows[0]->NumberPart->text(), "<color=#FC5554FF>2</color>/5");
  EXPECT_TRUE(rows[0]->SubDescriptionBG->active() && !rows[0]->SubWorkbenchBG->active());
  EXPECT_EQ(rows[1]->NumberPart->text(), "5/5");
  EXPECT_EQ(rows[1]->places->text(), "Home");
  // Wood has no entry in the list above, yet its row must name the Forest.
  EXPECT_NE(rows[2]->places->text().find("Forest"), std::string::npos);
  EXPECT_FALSE(findFirst<TipsPartsPopup>()->ButtonStore->interactive());
}

}  // namespace
