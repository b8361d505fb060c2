/*
 * Checks the round trip of a saved game: CreateCurrentState gathers the preferences,
 * SerializeToXML makes one text of them, CreateFromXML reads it and RewritePlayerPerfs writes it
 * back.
 */
#include "game/services/data_player_perfs.h"

#include "engine/text/encodings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "tests/game_test.h"

using SaveToCloud::DataPlayerPerfs;
using DataPlayerPerfsTest = GameTest;

TEST_F(DataPlayerPerfsTest, RestoredGameIsTheCopyAndTheDeviceStaysItself) {
  PlayerPrefsExtend::SetFloat("Gold", 1234.5f);
  PlayerPrefsExtend::SetString("PlayerName", "Анна & <Ко>");
  PlayerPrefsExtend::SetInt("Level", 3);
  PlayerPrefsExtend::SetFloat("Level", 4);  // the key has changed its kind
  const std::string copy = DataPlayerPerfs::CreateCurrentState(false).SerializeToXML();

  // What changes after the copy must be undone: Gold returns from 0 to 1234.5 and New disappears.
  // The two records written straight to the settings must survive.
  PlayerPrefsExtend::SetInt("New", 1);
  PlayerPrefsExtend::SetFloat("Gold", 0);
  storedSettings().setText("userID", "device-7");
  storedSettings().setInt("notifications_requested", 1);
  const auto state = DataPlayerPerfs::CreateFromXML(copy);
  ASSERT_TRUE(state);
  EXPECT_TRUE(state->RewritePlayerPerfs());

  restart();
  EXPECT_EQ(PlayerPrefsExtend::GetFloat("Gold"), 1234.5f);
  EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Анна & <Ко>");
  EXPECT_EQ(PlayerPrefsExtend::GetFloat("Level"), 4);
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("New"));
  EXPECT_EQ(storedSettings().getText("userID"), "device-7");
  EXPECT_EQ(storedSettings().getInt("notifications_requested"), 1);
}

TEST_F(DataPlayerPerfsTest, DamagedCopiesAreRefusedWhole) {
  // One key stands here with no value beside it. Lists of unequal length refuse the whole copy,
  // although its timeOfSave could be read.
  const std::string unevenLists = packed(
      "<Data_PlayerPerfs><timeOfSave>5</timeOfSave><listFloat><keys><string>Gold</string></keys><values/></listFloat>"
      "</Data_PlayerPerfs>");
  for (const std::string& text : {std::string(), std::string("no copy"), unevenLists}) {
    EXPECT_FALSE(DataPlayerPerfs::CreateFromXML(text)) << text;
  }
}
