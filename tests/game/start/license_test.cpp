/*
 * Checks the first screen: the licence, the connection, and the parameters that are read from a
 * list of addresses before the game goes on. Here begin() builds a License with its popups, and
 * next_ becomes active when the player is let through. What he answered about tracking is gathered
 * in consents_. Where parameters matter, server_ plays the web, and the test waits for the result
 * instead of a fixed time.
 */
#include "game/start/license.h"

#include "engine/web/web.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/start/version.h"
#include "game/ui/popups/exit_game_if_need_update.h"
#include "tests/game_test.h"
#include "tests/loopback_server.h"

namespace {

class LicenseTest : public GameTest {
 protected:
  // The first screen, with whatever addresses the start-up file may have.
  License& begin(std::vector<std::string> addresses = {}) {
    next_ = &createObject("Next");
    Object& object = createObject("License");
    // License must not wake before its popups, the next screen and the addresses are set and the
    // listener is added.
    object.setActive(false);
    License& license = object.add<License>();
    const auto page = [&](const char* name) {
      Object& made = createObject(name);
      made.setActive(false);
      return &made;
    };
    license.licensePopupPage1 = page("Agreement");
    license.errorPopUp = page("No connection");
    license.needUpdatePopUp = page("Update");
    license.needUpdatePopUp->add<ExitGameIfNeedUpdate>();
    license.CanvasGP = next_;
    license.urlParamsArray = std::move(addresses);
    License::e_onTrackingResolved.add([this](bool consent) { consents_.push_back(consent); });
    object.setActive(true);
    return license;
  }

  std::string parameters(const std::string& items) { return R"({"items":[)" + items + "]}"; }

  LoopbackServer server_;
  Object* next_ = nullptr;
  std::vector<bool> consents_;
};

TEST_F(LicenseTest, NewPlayerIsAskedOnceAndGoesOn) {
  License& first = begin();
  // Without a saved name the player counts as new, and the tutorial is switched on as soon as the
  // screen starts.
  EXPECT_TRUE(SettingsExtension::GetBool("FlagTutorial"));
  advance(0.6);
  EXPECT_TRUE(first.licensePopupPage1->active());
  EXPECT_FALSE(next_->active());
  first.LicenseAgree();
  advance(0.1);
  EXPECT_TRUE(next_->active());
  EXPECT_EQ(consents_, std::vector{true});

  PlayerPrefsExtend::SetString("PlayerName", "Anna");
  // Now there is a name but no flag, as for someone who has played before. The fallback of true in
  // the last check shows that a false was really stored.
  PlayerPrefsExtend::DeleteKey("FlagTutorial");
  restart();
  const License& second = begin();
  advance(0.6);
  EXPECT_FALSE(second.licensePopupPage1->active());
  EXPECT_FALSE(SettingsExtension::GetBool("FlagTutorial", true));
}

// A refusal is reported as false and still opens the next screen, but it is not remembered as an
// answer: after a restart the agreement is shown again.
TEST_F(LicenseTest, WhoRejectsPlaysWithoutConsentAndIsAskedAgain) {
  begin().LicenseReject();
  advance(0.1);
  EXPECT_TRUE(next_->active());
  EXPECT_EQ(consents_, std::vector{false});
  restart();
  const License& again = begin();
  advance(0.6);
  EXPECT_TRUE(again.licensePopupPage1->active());
}

TEST_F(LicenseTest, NothingGoesOnWithoutAConnection) {
  License& license = begin();
  license.LicenseAgree();
  // No time passes between the agreement and the loss of the connection, so License meets the loss
  // before it can go on. Once the connection is back, it continues without another tap.
  web().setReachable(false);
  advance(1);
  EXPECT_TRUE(license.errorPopUp->active());
  EXPECT_FALSE(next_->active());
  web().setReachable(true);
  advance(0.1);
  EXPECT_TRUE(next_->active());
}

TEST_F(LicenseTest, FirstReadableFileCountsAndBeginsTheSeason) {
  server_.pages["/broken"] = "<html>";
  // The same key twice makes a file unreadable as a whole, just like broken text.
  server_.pages["/twice"] = parameters(R"({"key":"a","value":"1"},{"key":"a","value":"2"})");
  server_.pages["/good"] = parameters(R"({"key":"BP_SeasonNumberS20","value":"7"},
      {"key":"BP_StartDateS20","value":"2026-05-01 10:00:00"},{"key":"BP_EndDateS20","value":"soon"},
      {"key":"min_ver_android_main","value":"1.0.0"})");
  server_.pages["/unused"] = parameters(R"({"key":"BP_SeasonNumberS20","value":"8"})");
  // Progress of an earlier season, which has to go when season 7 begins.
  PlayerPrefsExtend::SetInt("BP_Level", 12);
  // The addresses are tried in order: the first has no page, the next two cannot be used, the
  // fourth counts. The season is 7 and not 8, so the fifth has no effect.
  begin({server_.address("/missing"), server_.address("/broken"), server_.address("/twice"), server_.address("/good"),
         server_.address("/unused")})
      .LicenseAgree();
  EXPECT_TRUE(happensMeanwhile([this] { return next_->active(); }));
  EXPECT_EQ(PlayerPrefsExtend::GetString("BP_SeasonNumber"), "7");
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("BP_Level"));
  EXPECT_TRUE(PlayerPrefsExtend::HasKey("BP_StartDate"));
  // "soon" is no date, so nothing is stored for the end, while the good start date beside it is
  // kept.
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("BP_EndDate"));
}

TEST_F(LicenseTest, TooOldAGameStopsAtTheStoresDoor) {
  server_.pages["/params"] = parameters(R"({"key":"min_ver_android_main","value":"99.0"},
      {"key":"msg_android_main","value":"<b>Old</b> {0}"},{"key":"url_android_main","value":"https://store.test/"})");
  License& license = begin({server_.address("/params")});
  license.LicenseAgree();
  ASSERT_TRUE(happensMeanwhile([&] { return license.needUpdatePopUp->active(); }));
  // Another second shows that the player is held here and not merely delayed.
  advance(1);
  EXPECT_FALSE(next_->active());
  const auto* screen = license.needUpdatePopUp->find<ExitGameIfNeedUpdate>();
  // The message arrives as it was sent, with its tags and the {0} untouched.
  EXPECT_EQ(screen->msg_text, "<b>Old</b> {0}");
  EXPECT_EQ(screen->url_app_store, "https://store.test/");
}

TEST(License, ComparesEachPartOfAVersionByItself) {
  // Parts are compared as numbers: 9 is less than 10, though as text "1.9.5" would come after
  // "1.10.0".
  EXPECT_TRUE(License::NeedUpdate("1.9.5", "1.10.0"));
  // A larger first part does not settle the matter: 0 is less than 5 in the second, so an update
  // is asked for.
  EXPECT_TRUE(License::NeedUpdate("2.0.0", "1.5.0"));
  // The parts that the shorter version lacks, here .0.9, do not ask for an update.
  EXPECT_FALSE(License::NeedUpdate("2.5", "2.5.0.9"));
}

}  // namespace
