/*
 * Checks the parts from which the inventory windows are built, on the bag that the shared fixture
 * sets up. Layout tests change the window or sheet size, or an item's width, let at least a frame
 * pass and then measure rectangles or scales. The message and sound tests ask for the same thing
 * twice and check what the second request does. Layout and sound results are read after time has
 * advanced, because they are not expected to hold straight after the call.
 */
#include "game/core/game_manager.h"
#include "game/core/windows/audio_manager.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/inventory/windows/message_dialog.h"
#include "game/ui/windows/page_height_fitter.h"
#include "tests/game/inventory/bag_test.h"

namespace {

using Corvane::Inventory::InventoryMain;
using Corvane::Inventory::MessageDialog;
using Corvane::Inventory::PageHeightFitter;

class WindowPartsTest : public BagTest {};

TEST_F(WindowPartsTest, EveryShapeOfScreenHasItsCanvas) {
  struct Case {
    Vector2 size;
    const char* canvas;
  };
  // The shape is judged by width over height, not by size. 2560 by 1600 (1.6) still uses the 16x9
  // canvas, and so does 1970 by 1000 (1.97), while 2160 by 1080 (exactly 2) is the first here to
  // get the 2n one.
  for (const Case& one : {Case{{1024, 768}, "Canvas_4x3"},
                          {{1920, 1080}, "Canvas_16x9"},
                          {{2560, 1600}, "Canvas_16x9"},
                          {{2160, 1080}, "Canvas_2n"},
                          {{2340, 1080}, "Canvas_2n"},
                          {{1970, 1000}, "Canvas_16x9"}}) {
    setWindowSize(one.size);
    EXPECT_EQ(InventoryMain::GetCanvasResourcesPath(), one.canvas) << one.size.x;
    ASSERT_TRUE(loadTemplate(one.canvas));
    EXPECT_TRUE(loadTemplate(one.canvas)->findBelow<InventoryWindow>(Inactive::Include));
  }
}

TEST_F(WindowPartsTest, TheSheetKeepsItsHeightWhenTheWindowGrowsWide) {
  // The window is 600 high, yet the root must still measure 1080 of its own units, so extra width
  // may not squeeze the sheet.
  setWindowSize({2000, 600});
  frame();
  EXPECT_NEAR(rectangleOf(*Inventory::instance->uiRoot)->height(), 1080, 1);
}

TEST_F(WindowPartsTest, ASecondBagIsNone) {
  instantiate(*loadTemplate("InventoryMain"));
  frame();
  EXPECT_EQ(findEvery<InventoryWindow>(Inactive::Include).size(), 1u);
  // The survivor must be the window the fixture already holds; if the newcomer replaced it,
  // references to the first would be left behind.
  EXPECT_EQ(InventoryWindow::Instance, window);
}

TEST_F(WindowPartsTest, ABigItemCoversTheSlotBesideIt) {
  windowNamed("Inventory").Show();
  Item& rifle = ItemManager::database()->item(ItemName::Weapons_AK74)->CreateCopy();
  // Slot names count from 1 and SetItem from 0, so index 1 is "Inventory 2" and its covered
  // neighbour is "Inventory 3". Strictly more than twice the single width means that the space
  // between the two slots is bridged as well.
  rifle.layoutSizeCols = 2;
  bag->SetItem(1, &rifle, true);
  advance(0.1);
  const auto width = [](const char* slot) { return rectangleOf(*findObject(slot, Inactive::Include))->width(); };
  EXPECT_GT(width("Inventory 2"), 2 * width("Inventory 1"));
  EXPECT_FALSE(findObject("Inventory 3", Inactive::Include)->active());
  bag->SetItem(1, nullptr, true);
  advance(0.1);
  EXPECT_TRUE(findObject("Inventory 3", Inactive::Include)->active());
}

TEST_F(WindowPartsTest, AMessageShowsItsFirstSixThingsOnce) {
  auto& message = *findFirst<MessageDialog>(Inactive::Include);
  // Eight entries are filled but six slots may light up. Closing with the button uses the list up,
  // so the second Show() has to find nothing left, or the same gifts would be announced again.
  for (int gift = 0; gift < 8; ++gift) message.itemsMsg[gift] = {.ID = gift, .amount = 2};
  const auto shown = [&] {
    int count = 0;
    for (const Object* slot : message.container->children()) count += slot->active();
    return count;
  };
  message.window()->Show();
  frame();
  EXPECT_EQ(shown(), 6);
  message.okButton->tap();
  EXPECT_FALSE(message.window()->isVisible());
  message.window()->Show();
  EXPECT_EQ(shown(), 0);
}

TEST_F(WindowPartsTest, APageOnlyShrinks) {
  Object& sheet = createObject("Sheet");
  Object& page = createObject("Page", &sheet);
  needRectangle(page).setOffset({100, -40});
  page.add<PageHeightFitter>();
  // The factor is the sheet's height over 1080, capped at 1: 810 gives 0.75, while 1620 would give
  // 1.5 and stays at 1. The offset is scaled from its first value each time; scaling the last
  // result would give 37.5 instead of 50 at height 540. Ending on 1080 shows that the page also
  // grows back.
  for (const auto& [height, factor] : {std::pair{1620.0f, 1.0f}, {810, 0.75f}, {540, 0.5f}, {1080, 1}}) {
    needRectangle(sheet).setSize({1920, height});
    frame();
    EXPECT_FLOAT_EQ(page.localScale().x, factor);
    EXPECT_FLOAT_EQ(needRectangle(page).offset().x, 100 * factor);
  }
}

TEST_F(WindowPartsTest, TheSameSoundIsHeardOnceAtATime) {
  using Framework::General::AudioManager;
  auto* click = loadAsset<Sound>("sounds/pickup");
  AudioManager::AudioPlayOneShot({click});
  AudioManager::AudioPlayOneShot({click});
  frame();
  frame();
  // Counts over every source below the manager, so a second copy of the sound would be found
  // whichever source played it.
  int playing = 0;
  for (const auto* source : AudioManager::instance->object().findAllBelow<SoundSource>())
    playing += source->isPlaying();
  EXPECT_EQ(playing, 1);
}

TEST_F(WindowPartsTest, NobodyChewsTwoThingsAtOnce) {
  using Framework::General::AudioManager;
  auto* bite = loadAsset<Sound>("sounds/eat");
  EXPECT_TRUE(AudioManager::PlayEatingFood(bite, 1));
  EXPECT_FALSE(AudioManager::PlayEatingFood(bite, 1));
  // Five seconds let the first bite end, after which the same call is accepted again.
  advance(5);
  EXPECT_TRUE(AudioManager::PlayEatingFood(bite, 1));
}

}  // namespace
