/*
 * Checks the way into the main menu and the player's name there. LoadMainMenu wakes its plugins in
 * turn and then opens the scene MainMenu; WindowsManager gives a new player a name and lets him
 * change it in a popup.
 */
#include "game/start/load_main_menu.h"

#include "engine/platform/device.h"
#include "engine/widgets/controls/text_input.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/services/ads_manager.h"
#include "game/start/license.h"
#include "game/start/windows_manager.h"
#include "tests/game_test.h"

using LoadMainMenuTest = GameTest;

TEST_F(LoadMainMenuTest, ServicesWakeOneAfterAnotherAndAMissingAdvertServiceHoldsNobody) {
  content("scenes/MainMenu.json", "[]");
  Object& object = createObject("Start");
  object.setActive(false);
  auto& start = object.add<LoadMainMenu>();
  for (const char* name : {"First", "Second"}) {
    start.plugins.emplace_back(&createObject(name));
    start.plugins.back()->setActive(false);
  }
  object.setActive(true);
  // The times add up: at 0.7 only the first plugin is awake, at 4.7 the menu is not yet open, at
  // 12.7 it is. No advert service is created here, so the wait for it must end by itself.
  advance(0.7);
  EXPECT_TRUE(start.plugins[0]->active());
  EXPECT_FALSE(start.plugins[1]->active());
  advance(4);
  EXPECT_NE(scenes().active().name(), "MainMenu");
  advance(8);
  EXPECT_EQ(scenes().active().name(), "MainMenu");
}

TEST_F(LoadMainMenuTest, NewPlayersGetANameOnce) {
  createObject("Menu").add<WindowsManager>();
  frame();
  const std::string name = PlayerPrefsExtend::GetString("PlayerName");
  // "Survivor" has eight letters, so a longer name has something added to it.
  EXPECT_TRUE(name.starts_with("Survivor") && name.size() > 8) << name;
  createObject("Menu").add<WindowsManager>();
  frame();
  EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), name);
}

TEST_F(LoadMainMenuTest, PlayersMayNameThemselves) {
  content("scenes/IntermediateScene.json", "[]");
  scenes().load("MainMenu");
  advance(0.1);
  findFirst<WindowsManager>()->NamePopUpRun();
  auto* field = findFirst<TextInput>();
  ASSERT_TRUE(field);
  field->setText("  Anna ");
  findObject("Confirm")->find<Button>()->tap();
  // The blanks around the typed name are cut off before it is stored.
  EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Anna");
  EXPECT_FALSE(findObject("name_popup"));
}
