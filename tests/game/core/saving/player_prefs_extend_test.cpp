/*
 * Checks the layer over the stored settings that keeps a list of keys for each kind of value. The
 * lists are themselves stored as text, so the tests look at them within a run, after a restart,
 * after damage and after a failed change. Many tests write to storedSettings() directly to get
 * past this layer and leave the lists out of step with the store.
 */
#include "game/core/saving/player_prefs_extend.h"

#include "engine/core/log.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/settings_extension.h"
#include "tests/game_test.h"

using Keys = std::vector<std::string>;
using Prefs = PlayerPrefsExtend;

using PlayerPrefsExtendTest = GameTest;

TEST_F(PlayerPrefsExtendTest, RemembersKeysByKindInOrderOfFirstUse) {
  EXPECT_EQ(Prefs::GetInt("Gold", 25), 25);
  EXPECT_EQ(Prefs::ListOfKeyInt(), Keys{}) << "reading what isn't there leaves no trace";
  Prefs::SetInt("Wood", 1);
  Prefs::SetInt("Gold", 5);
  // A second write changes the value but not the key's place in the list.
  Prefs::SetInt("Wood", 2);
  // One name may stand in two lists at once. DeleteKey() below takes it out of both.
  Prefs::SetString("Gold", "");
  EXPECT_EQ(Prefs::ListOfKeyInt(), (Keys{"Wood", "Gold"}));
  EXPECT_EQ(Prefs::ListOfKeyString(), Keys{"Gold"});

  // Written past the layer, the key exists but is not listed. Reading it through the layer adds
  // it.
  storedSettings().setFloat("HP", 80);
  EXPECT_TRUE(Prefs::HasKey("HP"));
  EXPECT_EQ(Prefs::ListOfKeyFloat(), Keys{});
  EXPECT_EQ(Prefs::GetFloat("HP"), 80);
  EXPECT_EQ(Prefs::ListOfKeyFloat(), Keys{"HP"});

  Prefs::DeleteKey("Gold");
  EXPECT_FALSE(Prefs::HasKey("Gold"));
  EXPECT_EQ(Prefs::ListOfKeyInt(), Keys{"Wood"});
  EXPECT_EQ(Prefs::ListOfKeyString(), Keys{});
}

TEST_F(PlayerPrefsExtendTest, RefusesMissingKeysAndValues) {
  std::string log;
  setLogListener([&](LogLevel, std::string_view line) { log += line; });
  Prefs::SetInt("", 1);
  // With an empty key even the caller's default of 7 is passed over.
  EXPECT_EQ(Prefs::GetFloat("", 7), 0);
  Prefs::SetString("Name", std::nullopt);
  // The listener refers to a local string and must not outlive it.
  setLogListener(nullptr);
  EXPECT_EQ(log,
            "PlayerPrefsExtend.SetInt : key is null"
            "PlayerPrefsExtend.GetFloat : key is null"
            "PlayerPrefsExtend.SetString : value is null");
  EXPECT_FALSE(Prefs::HasKey("Name"));
}

TEST_F(PlayerPrefsExtendTest, TheNextRunKnowsTheSavedKeys) {
  // The list is stored as XML, so a key with markup characters shows whether they are escaped.
  Prefs::SetInt("B & <b>", 1);
  Prefs::SetInt("A", 1);
  Prefs::SetInt("Gone", 1);
  Prefs::Save();
  // The saved list still names this key, but its value is gone, and the next run must drop it.
  storedSettings().remove("Gone");

  restart();
  // The first Save() has put the lists into the store as texts. Saving again shows that they don't
  // then get listed as strings of the game.
  Prefs::Save();
  EXPECT_EQ(Prefs::ListOfKeyInt(), (Keys{"B & <b>", "A"}));
  EXPECT_EQ(Prefs::ListOfKeyString(), Keys{}) << "the lists themselves are no part of the game";

  Prefs::DeleteAll();
  EXPECT_FALSE(Prefs::HasKey("A"));
  EXPECT_EQ(Prefs::ListOfKeyInt(), Keys{});
}

// An empty list in its place would lose every value of the next cloud copy.
TEST_F(PlayerPrefsExtendTest, UnreadableKeyListIsRebuiltFromTheStore) {
  Prefs::SetString("Name", "Anna");
  Prefs::SetString("Box", "wood");
  // A text that belongs to the device must not slip into the list when it is rebuilt.
  storedSettings().setText("userID", "this device");

  restart([] { storedSettings().setText("_listOfKeyString", "<ArrayOfString><string>Na"); });
  // The order of first use is lost with the list, so the keys come sorted by name. The damaged
  // text is kept under another key.
  EXPECT_EQ(Prefs::ListOfKeyString(), (Keys{"Box", "Name"}));
  EXPECT_EQ(storedSettings().getText("_listOfKeyString.unreadable1"), "<ArrayOfString><string>Na");
}

TEST_F(PlayerPrefsExtendTest, AFailedChangeOfTheWholeGameLeavesTheOldOne) {
  Prefs::SetString("Name", "Anna");
  // Fails at the worst moment, when the old values are deleted and a new one is already written.
  const auto restore = [] {
    Prefs::DeleteAll();
    Prefs::SetInt("Gold", 1);
    throw std::runtime_error("the copy is cut off");
  };
  EXPECT_THROW(Prefs::AllOrNothing(restore), std::runtime_error);
  EXPECT_EQ(Prefs::GetString("Name"), "Anna");
  EXPECT_EQ(Prefs::ListOfKeyString(), Keys{"Name"});
  EXPECT_EQ(Prefs::ListOfKeyInt(), Keys{});
}

TEST_F(PlayerPrefsExtendTest, ExtensionKeepsMoreKindsOfValues) {
  using Extension = SettingsExtension;
  Extension::SetBool("FlagTutorial", false);
  EXPECT_FALSE(Extension::GetBool("FlagTutorial", true));
  EXPECT_TRUE(Extension::GetBool("Hint_Mail", true));
  Prefs::SetInt("FlagTutorial", 2);
  EXPECT_FALSE(Extension::GetBool("FlagTutorial")) << "only 1 is true";

  Extension::SetLong("Killed", -8586000000000000000);
  EXPECT_EQ(Extension::GetLong("Killed"), -8586000000000000000);
  // The numbers are compared exactly, so their text must carry enough digits to give back the same
  // floats.
  Extension::SetVector3("Place", {0.1f, -2, 1e-7f});
  EXPECT_EQ(Extension::GetVector3("Place").x, 0.1f);
  EXPECT_EQ(Extension::GetVector3("Place").z, 1e-7f);
  Extension::SetIntArray("Shown", {5, -12, 26});
  EXPECT_EQ(Extension::GetIntArray("Shown"), (std::vector<int32_t>{5, -12, 26}));
  // An empty list, the separator inside a text, an empty text, a blank and markup must each come
  // back unchanged.
  for (const Keys& texts : {Keys{}, Keys{"a;b", "", " ", "<c>"}}) {
    Extension::SetStringArray("Texts", texts);
    EXPECT_EQ(Extension::GetStringArray("Texts"), texts);
  }

  // Two numbers are too few for a vector: the default is returned and the text is put aside.
  Prefs::SetString("Place", "1;2");
  EXPECT_EQ(Extension::GetVector3("Place", kUp), kUp);
  EXPECT_TRUE(Prefs::HasKey("Place.unreadable1"));
}
