/*
 * Changes settings through the widgets of the settings window and checks that the game follows at
 * once and, for several of them, that a restart keeps them. The path runs from a toggle, slider or
 * text field to the running game and its stored values, then back to the toggles when the window
 * is opened anew. Display rate, heat and the opening of links come from the test's device, while
 * the gauge is tested from saved data alone.
 */
#include "engine/localisation/localisation.h"
#include "engine/platform/device.h"
#include "engine/platform/window.h"
#include "engine/widgets/controls/text_input.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/services/performance_adaptive_settings.h"
#include "game/services/player_rating_manager.h"
#include "game/ui/settings/set_phone_load.h"
#include "game/ui/settings/setting_toggles.h"
#include "game/ui/settings/settings_popup.h"
#include "tests/game/ui/hud_test.h"

namespace {

using _Game::Scripts::PerformanceScripts::CameraDistance;
using _Game::Scripts::PerformanceScripts::PerformanceSettingData;

TEST_F(HudTest, SettingsActAtOnceAndOutliveARestart) {
  hud().OpenSettingsWnd();
  frame();
  for (const char* option : {"QualityLow", "Rate30", "CameraCloser", "Russian"})
    part(option).find<Toggle>()->setOn(true);
  EXPECT_EQ(CameraController::Instance->FOV, 24);
  part("EffectsVolume").find<Slider>()->setPart(0.25f);
  auto& settings = *findFirst<SettingsPopup>();
  // The blank name comes second and must not replace the first.
  for (const char* name : {"Vera", "  "}) {
    settings.userNameInputField->setText(name);
    settings.OnSaveUserName();
  }
  EXPECT_EQ(hud().playerNameText->text(), "Vera");

  // The first pass checks the running game, the second what the restart has brought back. Both
  // passes end in a restart, so the toggles further down are read from a newly opened window too.
  for (const bool isRestarted : {false, true}) {
    SCOPED_TRACE(isRestarted);
    EXPECT_EQ(qualityLevel(), 0);
    EXPECT_EQ(targetFrameRate(), 30);
    EXPECT_EQ(PlayerPrefsExtend::GetString("PerformanceSettingDataKeyPP"),
              R"({"QualityIndex":0,"FPSValue":30,"CameraDistance":0})");
    EXPECT_EQ(localisation().language(), "Русский");
    EXPECT_EQ(AudioSettings::Instance->SoundVolume01(), 0.25f);
    restart();
    beginWith();
  }
  hud().OpenSettingsWnd();
  frame();
  for (const char* option : {"QualityLow", "Rate30", "CameraCloser", "Russian"}) {
    EXPECT_TRUE(part(option).find<Toggle>()->isOn()) << option;
  }
}

TEST_F(HudTest, ALanguageThatIsOneFileCanBeChosenAndWhatItLacksIsSaidInEnglish) {
  content("texts/deutsch.txt", "DefaultPattern/Yes\n  Deutsch: Ja");
  restart();
  beginWith();
  hud().OpenSettingsWnd();
  frame();
  part("Deutsch").find<Toggle>()->setOn(true);
  // Choosing one language has to switch the other's toggle off.
  EXPECT_FALSE(part("English").find<Toggle>()->isOn());
  EXPECT_EQ(localisation().find("DefaultPattern/Yes"), "Ja");
  // The German file holds only Yes, so No has to come from the English texts.
  EXPECT_EQ(localisation().find("DefaultPattern/No"), "No");
}

TEST_F(HudTest, TheDisplaySaysWhichRatesThereAreAndHeatLowersTheAutomaticOne) {
  device().displayRate = 120;
  hud().OpenSettingsWnd();
  frame();
  std::vector<int> offered;
  for (const ToggleFPS* rate : hud().SettingsPanel->findAllBelow<ToggleFPS>()) offered.push_back(rate->Value);
  // Apart from -1, the rates offered all divide the display's 120 evenly.
  EXPECT_EQ(offered, (std::vector{-1, 40, 60, 120}));

  const Colour marked = findFirst<SettingsPopup>()->TextColor;
  EXPECT_EQ(part("Rate60").findBelow<Label>()->colour(), marked);
  // The flag is set before heatChanged is called, so that whoever is told can read the new state.
  // The mark then has to move from 60 to 40 along with the rate.
  device().isHot = true;
  device().heatChanged();
  EXPECT_EQ(targetFrameRate(), 40);
  EXPECT_EQ(part("Rate40").findBelow<Label>()->colour(), marked);
  EXPECT_NE(part("Rate60").findBelow<Label>()->colour(), marked);
}

TEST_F(HudTest, WhoHasPagesOnTheWebFindsTheWayThereInTheSettings) {
  content("links.json", R"({ "storePage": "https://example.org/store", "privacyPolicy": "https://example.org/privacy",
    "otherGames": ["https://example.org/first", "https://example.org/second"], "partners": ["https://example.org/partner"] })");
  restart();
  beginWith();
  std::vector<std::string> opened;
  // Links are noted here by what follows their last slash, so one that ends in /privacy is kept as
  // "privacy".
  device().openLink = [&](const std::string& link) { opened.push_back(link.substr(link.rfind('/') + 1)); };
  hud().OpenSettingsWnd();
  frame();
  for (const char* tab : {"Help", "Partners"}) part(tab).setActive(true);
  EXPECT_TRUE(part("MoreGamesButton").active());
  // Two other games are listed, so the third button stays hidden.
  EXPECT_FALSE(part("InstallButton3").active());
  for (const char* button : {"_termsAndPrivacyButton", "InstallButton2", "firstPartnerButton"})
    part(button).find<Button>()->tap();
  EXPECT_EQ(opened, (std::vector<std::string>{"privacy", "second", "partner"}));

  part("_rateUsButton").find<Button>()->tap();
  frame();
  EXPECT_TRUE(findFirst<_Game::Scripts::RatingSystem::RateUsOnFivePopup>());
}

TEST_F(GameTest, TheGaugeWeighsQualityRateAndDistance) {
  using enum SetPhoneLoad::Level;
  using enum CameraDistance;
  const std::tuple<PerformanceSettingData, SetPhoneLoad::Level, float> cases[] = {{{-1, -1, Further}, High, 80},
                                                                                  {{1, 60, Further}, High, 70},
                                                                                  {{1, 30, Further}, Middle, 60},
                                                                                  {{0, 30, Closer}, Low, 40}};
  for (const auto& [settings, level, points] : cases) {
    PerformanceSettingData::SetSavedData(settings);
    EXPECT_EQ(SetPhoneLoad::current().level, level) << points;
    // A full gauge is 80 points: 70 points fill 0.875 of it and 40 points fill half. The points
    // also tell the cases apart in a failure message, as no two are alike.
    EXPECT_FLOAT_EQ(SetPhoneLoad::current().part, points / 80);
  }
}

}  // namespace
